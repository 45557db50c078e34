import type { Id } from '@/utils/text/id'

/** In an address it is the word "true" or "false". */
type Flag = boolean | string

// --- commissions and sales ---
/** `new` 2 asks for new entries alone; any other value asks for all. */
export interface LedgerRoute {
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
/** `new` 1 asks for new sales alone, any other value for all; `variable` is a type of product. */
export interface SalesRoute {
  admin?: Flag
  team?: Flag
  userId?: Id
  today?: Flag
  new?: Flag | number
  variable?: Id
  standing?: Id
  shopCommission?: Flag
}
/** `withdraw` asks for what can be withdrawn, with which the wallet always opens. */
export interface WalletRoute {
  team?: Flag
  withdraw?: Id
}
/** A kind of commission: the JSON text of `Kind`. Without a user: the reader's own. */
export interface KindQuery {
  commissionType: string
  userId?: Id
}

// --- members ---
/** Whose team: that of the member `id`, or of everybody of one standing. `standingInfo`: JSON text about him. */
export interface TeamRoute {
  id?: Id
  standing?: Id
  today?: Flag
  standingInfo?: string
  lookTeam?: string
}
export interface MembersQuery {
  userId?: Id
  new?: Flag
  number?: string
  today?: Flag
  standing?: Id
  vip?: Id
}
export interface FansQuery {
  mySelf?: Flag
  userId?: Id
  number?: string
  current?: Id
  new?: Flag
  today?: Flag
}
export type UsersQuery = Pick<FansQuery, 'today' | 'new' | 'number'>
/** `userSource`: he is bound 1 directly, 2 indirectly. */
export interface MemberQuery {
  userId: Id
  userSource?: Id
}
export interface HisQuery {
  hisId: Id
}
/** The members of one level of the programme; `today`: what today has brought. */
export interface LevelQuery {
  standing?: Id
  today?: Flag
}
/** `type`: 1 whom the partner has won himself, 2 whom these have won. Without a user: the reader's own. */
export interface DataCenterQuery {
  type?: Id
  userId?: Id
}
export interface ShopsQuery {
  standing?: Id
  isMy?: Flag
  isToday?: Flag
}

// --- becoming a partner ---
/** `standing`: a member's, who only reads the rules. `isjoin` 1 hides the bar of the products for a while. */
export interface JoinQuery {
  standing?: Id
  title?: string
  isjoin?: Id
}
/** `flag`: the user may ask for more cities; `code`: his identity in the plan. */
export interface CityQuery {
  team?: Id
  flag?: Flag
  code?: string
}

/** A service to promote. `code`, the promotion code, and `id` belong to an entry of the cart. */
export interface ServiceRoute {
  serviceId: Id
  dataType: Id
  code?: string
  id?: Id
}
