export interface MembersQuery {
  userId?: string | number
  new?: boolean | string
  number?: string
  today?: boolean | string
  standing?: string | number
  vip?: string | number
}
