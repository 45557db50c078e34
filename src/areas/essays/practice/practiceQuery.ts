export interface PracticeQuery {
  /** The id of the question set. */
  id: string | number
  /** The code of the province or city whose exam the user practises for; 10 for the national exam. */
  areaCode: string | number
  /** The id of the user who has uploaded the set, and whether he has shared it. */
  userId?: string | number
  share?: string | number
}
