// what everybody reads of the programme: each list and each figure is a view of some people and of what was earned
import type { Endpoint } from '@/api/endpoint'
import type { PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'
import type { Account } from '../accounts'
import { answer, type Given, type Paged, pageOf, Refusal } from '../answers'
import { between, newestFirst } from '../clock'
import * as book from './commissions'
import { during, type Row, thisMonth } from './figures'
import * as people from './members'

export interface View {
  /** Whom it is about. */
  member: Account
  people: Account[]
  entries: book.Earning[]
}
type Scope = (user: Account) => View | undefined
const all: Scope = member =>
  member.admin ? { member, people: people.everybody(), entries: book.commissions.entries } : undefined
/** Somebody with all below him, and what he has earned himself. */
const own = (member: Account): View => ({
  member,
  people: people.teamOf(member.userId),
  entries: book.commissionsOf(member.userId),
})
/** All for an administrator. */
const most = (user: Account) => all(user) ?? own(user)
/** Those whom somebody looks after, and what they have earned. */
function team(member: Account): View {
  const { people } = most(member)
  return { member, people, entries: book.earnedBy(people) }
}
/** The same for those alone who have a standing. */
const partners: Scope = user => (user.standing ? team(user) : undefined)
/** Who came by himself, which is everybody without a standing, and what these have earned. */
function natural(user: Account): View | undefined {
  const people = all(user)?.people.filter(({ standing }) => !standing)
  return people && { member: user, people, entries: book.earnedBy(people) }
}
/** What a call tells of. */
export const scope = { own, most, team, partners, all, natural }

export const denied = () => new Refusal(30001, '无权限访问')
/** Answers from what the caller may see, or from the view of one member whom he names and may read of. */
export function tell<Body, Data, More>(
  endpoint: Endpoint<Body, Data, More>,
  scope: Scope,
  give: (view: View, body: Body, user: Account) => Given<NoInfer<Data>>,
) {
  answer(endpoint, (body, { user }) => {
    const { puserId, userId = puserId } = (body ?? {}) as { userId?: Id; puserId?: Id }
    const seen = scope(user)
    const view = seen && Number(userId) ? people.mayRead(user, userId) && own(people.personOf(userId)) : seen
    return view ? give(view, body, user) : denied()
  })
}

/** Likewise a list, from which the call gets the page that it asks for. */
export const tellPage = <Body extends Paged, Of, More>(
  endpoint: Endpoint<Body, PageResult<Of>, More>,
  scope: Scope,
  rows: (view: View, body: Body) => NoInfer<Of>[],
) => tell(endpoint, scope, (view, body) => pageOf(rows(view, body), body))

// --- of which time ---
export interface Period {
  startTime?: string
  endTime?: string
  today?: boolean
  /** This month's alone. */
  new?: boolean | string
  /** 1: the oldest first. */
  timeSort?: 0 | 1 | ''
}
export function ofPeriod<Of extends Row>(rows: Of[], { startTime, endTime, timeSort, ...only }: Period) {
  const asked = only.today ? during(rows) : String(only.new) === 'true' ? during(rows, thisMonth()) : rows
  const found = newestFirst(asked.filter(between(startTime, endTime)))
  return timeSort === 1 ? found.reverse() : found
}
