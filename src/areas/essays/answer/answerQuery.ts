export interface AnswerViewItem {
  id: string | number
  /** 1: the answer is shared in the community (答案社区). */
  share: 0 | 1
}
export interface AnswerQuery {
  /** The author of the answer: one of `EssayAnswerAuthor`. */
  type: string | number
  /** The answer to show: an `AnswerViewItem` as JSON text. */
  item: string
  /** Set when the page was opened from a shared link. */
  isShare?: string | number
}
