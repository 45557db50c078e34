/** Without a query the viewer shows the list that was handed over. */
export interface ViewerQuery {
  /** Any value: recommended works follow the list. */
  plaza?: boolean | string
  /** What a search finds, in the order `shareTpye`. */
  keyWord?: string
  shareTpye?: number | string
  /** One work among all of `lookUserId`'s. */
  workId?: string | number
  lookUserId?: string | number
  /** Any value: today's works, after `workId`. */
  today?: boolean | string
  /** 1: the user's own works; anything else: another's. */
  is_self?: number | string
  /** The tab of the user's works that one comes from. */
  tabText?: string
}
