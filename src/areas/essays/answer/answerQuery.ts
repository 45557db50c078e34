/** A saved answer. */
export interface AnswerViewItem {
  id: string | number
  /** 1 once it stands in the community. */
  share: 0 | 1
}
export interface AnswerQuery {
  /** `WrittenBy` the user or the platform. */
  type: string | number
  /** An `AnswerViewItem` as JSON text. */
  item: string
  /** It was opened from a shared link. */
  isShare?: string | number
}
