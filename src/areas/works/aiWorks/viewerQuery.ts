/** The address fields of the viewer for AI works. Without any of them, it shows the list that another page has passed on. */
export interface ViewerQuery {
  /** If this is set, recommended works follow the list. */
  plaza?: boolean | string
  /** Shows the results of this search, in the order `shareTpye`. */
  keyWord?: string
  shareTpye?: number | string
  /** Shows all works of the user `lookUserId`, beginning with this one. */
  workId?: string | number
  lookUserId?: string | number
  /** If this is set, the viewer shows today's works. `workId` is then the first one. */
  today?: boolean | string
  /** 1 if the works are the user's own, another value if they are another user's. */
  is_self?: number | string
  /** The tab of the user's works from which he has opened the viewer. */
  tabText?: string
}
