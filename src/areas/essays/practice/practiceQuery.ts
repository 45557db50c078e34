export interface PracticeQuery {
  /** The id of the question set. */
  id: string | number
  /** The area of the exam that the user practises for. */
  areaCode: string | number
  /** The id of the user who has uploaded the set, and whether he has shared it. */
  userId?: string | number
  share?: string | number
}
