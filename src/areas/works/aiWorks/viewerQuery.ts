/** The address fields of the viewer for AI works. Without any of them, it shows the list that another page has passed on. */
export interface AiWorkViewerQuery {
  /** With `plaza`, recommended works follow the works of the list. */
  plaza?: boolean | string
  /** With `keyWord`, the viewer shows the works that a search for this text finds. `shareTpye` decides how they are sorted. */
  keyWord?: string
  shareTpye?: number | string
  /** With `workId`, the viewer shows all works of the user `lookUserId`, beginning with this work. */
  workId?: string | number
  lookUserId?: string | number
  /** With `today`, the viewer shows today's works, beginning with the work `workId`. */
  today?: boolean | string
  /** 1 if the works are the user's own, another value if they are another user's. */
  is_self?: number | string
  /** The tab of the user's works from which he has opened the viewer. */
  tabText?: string
}
