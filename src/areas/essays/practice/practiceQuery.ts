export interface PracticeQuery {
  /** The id of the question set. */
  id: string | number
  /** The code of the province or city whose exam the user practises for; 10 for the national exam. */
  areaCode: string | number
  /** The id of the user who has uploaded the question set. `share` says whether he has shared the set. */
  userId?: string | number
  share?: string | number
}
