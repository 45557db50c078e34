export interface HomeQuery {
  inviteCode?: string
  /** The area of the exam that the exam practice begins with. */
  areaCode?: string | number
  /** The text of an answer that the user wants to expand. */
  daan?: string
  /** 1 after the user has uploaded a question set: the training then begins with the sets of the community. */
  nav?: string | number
  /** The number of the tab of the exam practice to open, counted from -1. */
  nav_xz?: string | number
}
