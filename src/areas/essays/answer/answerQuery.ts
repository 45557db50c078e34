export interface AnswerViewItem {
  id: string | number
  /** 1: the answer is shared in the community (答案社区). */
  share: 0 | 1
}
export interface AnswerQuery {
  /** One of `WrittenBy`. */
  type: string | number
  /** An `AnswerViewItem` as JSON text. */
  item: string
  /** The page was opened from a shared link. */
  isShare?: string | number
}
