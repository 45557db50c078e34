import type { Id } from '@/utils/text/id'

/** A boolean in the query of a page. The page receives the text "true" or "false", because the address of a page contains only text. */
type Flag = boolean | string

// --- commissions and sales ---
/** With `new` 2 the page lists only new commissions, with any other value all commissions. */
export interface CommissionListQuery {
  team?: Flag
  userId?: Id
  standing?: Id
  status?: Id
  today?: Flag
  new?: Flag | number
  isSettleAccounts?: Flag
  all?: Flag
  shopCommission?: Flag
}
/** With `new` 1 the page lists only new sales, with any other value all sales. `variable` is a type of product. */
export interface SalesPageQuery {
  admin?: Flag
  team?: Flag
  userId?: Id
  today?: Flag
  new?: Flag | number
  variable?: Id
  standing?: Id
  shopCommission?: Flag
}
/** `withdraw` changes nothing, because the wallet always opens with the commissions that can be withdrawn. */
export interface WalletPageQuery {
  team?: Flag
  withdraw?: Id
}
/** `commissionType` is a `CommissionKindSummary` as JSON. Without `userId`, the page shows the commissions of the signed-in user. */
export interface CommissionKindQuery {
  commissionType: string
  userId?: Id
}

// --- members ---
/**
 * The page shows the team of the member `id`, or all members with the role `standing`. `standingInfo` contains the name and the role of the
 * member `id` and the size of his team, as JSON.
 */
export interface TeamPageQuery {
  id?: Id
  standing?: Id
  today?: Flag
  standingInfo?: string
  lookTeam?: string
}
export interface TeamMembersQuery {
  userId?: Id
  new?: Flag
  number?: string
  today?: Flag
  standing?: Id
  vip?: Id
}
export interface InvitedUsersQuery {
  mySelf?: Flag
  userId?: Id
  number?: string
  current?: Id
  new?: Flag
  today?: Flag
}
export type AllUsersQuery = Pick<InvitedUsersQuery, 'today' | 'new' | 'number'>
/** `userSource` 1: the partner has recruited this member himself. 2: one of his members did. */
export interface MemberQuery {
  userId: Id
  userSource?: Id
}
export interface OtherMemberQuery {
  hisId: Id
}
/** The page shows the members with the role `standing`. With `today`, its figures are those of today. */
export interface MembersWithRoleQuery {
  standing?: Id
  today?: Flag
}
/**
 * `type` 1 lists members whom the partner has recruited himself, 2 those whom his members have recruited. Without `userId`, the partner is
 * the signed-in user.
 */
export interface RecruitedMembersQuery {
  type?: Id
  userId?: Id
}
export interface ShopsQuery {
  standing?: Id
  isMy?: Flag
  isToday?: Flag
}

// --- becoming a partner ---
/**
 * With the role of a partner as `standing`, the page only explains the rules. `isjoin` 1 hides the navigation bar on the page of the
 * products, until the user opens the marketing centre.
 */
export interface BecomePartnerQuery {
  standing?: Id
  title?: string
  isjoin?: Id
}
/** `flag`: the user may apply for more cities. `code` is his role in the partner plan. */
export interface PartnerCitiesQuery {
  team?: Id
  flag?: Flag
  code?: string
}

/** A service to promote. `code` is its promotion code. `code` and `id` are set when the service is in the user's promotion cart. */
export interface ServicePageQuery {
  serviceId: Id
  dataType: Id
  code?: string
  id?: Id
}
