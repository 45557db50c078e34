export interface HomeQuery {
  inviteCode?: string
  /** The exam that it is about. */
  areaCode?: string | number
  /** An answer to expand. */
  daan?: string
  /** 1 after a question was uploaded: it stands among those of the community. */
  nav?: string | number
  /** The tab, counted from -1. */
  nav_xz?: string | number
}
