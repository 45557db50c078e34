/** The members of one level of the partner programme; `today`: what today has brought. */
export interface LevelQuery {
  standing?: string | number
  today?: string | boolean
}
