export interface EssayHomeQuery {
  inviteCode?: string
  /** The code of the province or city whose exam the page shows first; 10 for the national exam. */
  areaCode?: string | number
  /** The text of an answer that the user wants to expand. */
  daan?: string
  /** 1 after the user has uploaded a question set: the training then begins with the question sets that users have uploaded. */
  nav?: string | number
  /** The number of the tab that opens first. The leftmost tab has the number -1, the next one 0. */
  nav_xz?: string | number
}
