export interface PracticeQuery {
  /** The set. */
  id: string | number
  /** Of the exam that it was chosen for. */
  areaCode: string | number
  /** Who has uploaded it, and whether he has shared it. */
  userId?: string | number
  share?: string | number
}
