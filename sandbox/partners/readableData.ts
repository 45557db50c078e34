// Selects the data of the partner programme that a user may read: some members and some commissions. Most lists and figures of the
// programme are computed from this data.
import type { Endpoint } from '@/api/endpoint'
import type { PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'
import type { Account } from '../accounts'
import { answer, type AnswerData, type PageRequest, pageOf, Refusal } from '../answers'
import { createdBetween, newestFirst } from '../clock'
import * as book from './commissions'
import { rowsOfPeriod, type DatedRow, thisMonth } from './figures'
import * as people from './members'

export interface ReadablePartnerData {
  /** The member whose data this is. */
  member: Account
  people: Account[]
  entries: book.Commission[]
}
type Scope = (user: Account) => ReadablePartnerData | undefined
const all: Scope = member =>
  member.admin ? { member, people: people.allMembers(), entries: book.commissions.entries } : undefined
/** Returns the members of a user's team, and the commissions that this user has earned himself. */
const own = (member: Account): ReadablePartnerData => ({
  member,
  people: people.teamOf(member.userId),
  entries: book.commissionsOf(member.userId),
})
/** All data for an administrator. Other users get only their own data. */
const allOrOwn = (user: Account) => all(user) ?? own(user)
/** The members of a user's team, or all members for an administrator, and the commissions that these members have earned. */
function team(member: Account): ReadablePartnerData {
  const { people } = allOrOwn(member)
  return { member, people, entries: book.commissionsEarnedBy(people) }
}
/** Like `team`, but only for users who have a role (`standing`) in the partner programme. */
const partners: Scope = user => (user.standing ? team(user) : undefined)
/** Returns the users who have no role in the partner programme, with their commissions. Only administrators get this data. */
function withoutStanding(user: Account): ReadablePartnerData | undefined {
  const people = all(user)?.people.filter(({ standing }) => !standing)
  return people && { member: user, people, entries: book.commissionsEarnedBy(people) }
}
/**
 * Functions that select the data for an answer. Each returns the data that the signed-in user may read, or undefined if he may read none.
 */
export const dataSelectors = { own, allOrOwn, team, partners, all, withoutStanding }

export const createAccessRefusal = () => new Refusal(30001, '无权限访问')
/**
 * Declares the answer of an endpoint, which is computed from the data that the signed-in user may read. If the request names another member
 * whose data the user may read, the answer is computed from that member's data.
 */
export function answerFromReadableData<Body, Data, More>(
  endpoint: Endpoint<Body, Data, More>,
  scope: Scope,
  give: (view: ReadablePartnerData, body: Body, user: Account) => AnswerData<NoInfer<Data>>,
) {
  answer(endpoint, (body, { user }) => {
    const { puserId, userId = puserId } = (body ?? {}) as { userId?: Id; puserId?: Id }
    const callerView = scope(user)
    const view =
      callerView && Number(userId) ? people.canReadMember(user, userId) && own(people.personOf(userId)) : callerView
    return view ? give(view, body, user) : createAccessRefusal()
  })
}

/**
 * Declares the answer of an endpoint for a list that is loaded page by page. `rows` computes the whole list from the data that the
 * signed-in user may read.
 */
export const answerPageFromReadableData = <Body extends PageRequest, Of, More>(
  endpoint: Endpoint<Body, PageResult<Of>, More>,
  scope: Scope,
  rows: (view: ReadablePartnerData, body: Body) => NoInfer<Of>[],
) => answerFromReadableData(endpoint, scope, (view, body) => pageOf(rows(view, body), body))

// --- periods ---
export interface Period {
  startTime?: string
  endTime?: string
  today?: boolean
  /** Whether only the rows of this month are requested. */
  new?: boolean | string
  /** 1 sorts the rows by time, the oldest first. */
  timeSort?: 0 | 1 | ''
}
export function filterByPeriod<Of extends DatedRow>(rows: Of[], { startTime, endTime, timeSort, ...only }: Period) {
  const rowsInPeriod = only.today
    ? rowsOfPeriod(rows)
    : String(only.new) === 'true'
      ? rowsOfPeriod(rows, thisMonth())
      : rows
  const found = newestFirst(rowsInPeriod.filter(createdBetween(startTime, endTime)))
  return timeSort === 1 ? found.reverse() : found
}
