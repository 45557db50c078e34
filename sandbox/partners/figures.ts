// what the programme counts, and what it tells of somebody: the same on every page
import { partition } from 'es-toolkit'
import type { Id } from '@/utils/text/id'
import type { Account } from '../accounts'
import { now } from '../clock'
import * as book from './commissions'
import * as people from './members'

type Entries = book.Earning[]
const { salesOf, sold, total } = book

/** People and earnings alike. */
export interface Row {
  createTime: string
}
export const today = () => now().slice(0, 10)
export const thisMonth = () => now().slice(0, 7)
/** Those of a day or of a month. */
export const during = <Of extends Row>(rows: Of[], time = today()) =>
  rows.filter(({ createTime }) => createTime.startsWith(time))
export const count = (rows: Row[]) => rows.length
/** A figure of some rows, of all and of today's, each under its name. */
export const both = <Of extends Row, All extends string, Today extends string>(
  rows: Of[],
  all: All,
  today: Today,
  value: (rows: Of[]) => number = count,
) => ({ [all]: value(rows), [today]: value(during(rows)) }) as Record<All | Today, number>

/** Every sum of what was earned. */
export function walletOf(entries: Entries) {
  const [free, frozen, paid] = [book.FREE, book.FROZEN, book.PAID].map(state =>
    entries.filter(entry => entry.state === state),
  ) as [Entries, Entries, Entries]
  const sales = salesOf(entries)
  return {
    ...both(entries, 'totalCommission', 'todayCommission', total),
    ...both(free, 'availableCommission', 'todayAvailableCommission', total),
    ...both(frozen, 'frozenCommission', 'todayFrozenCommission', total),
    ...both(sales, 'totalSaleroom', 'todaySaleroom', sold),
    ...both(sales, 'totalSalesVolume', 'todaySalesVolume', sold),
    ...both(sales, 'totalOrderCount', 'todayOrderCount'),
    ...both(sales, 'totalOrder', 'todayOrder'),
    salesVolume: sold(sales),
    thawCommission: total(free),
    noWithdrawalCommission: total(free),
    withdrawnCommission: total(paid),
  }
}

export function whoIs({ userId, nickName, headImg, mobile, number, standing, createTime }: Account) {
  const standingName = people.IDENTITIES[standing]!
  return { userId, nickName, headImg, mobile, number: `${number}`, standing, standingName, createTime }
}
export function countsOf(userId: Id) {
  const team = people.teamOf(userId)
  const [direct, indirect] = partition(team, member => people.bindingOf(member, userId) === 1)
  return {
    ...both(team, 'userTotal', 'todayUserTotal'),
    ...both(team, 'fansNumber', 'fansNumberToday'),
    ...both(team, 'userTotalNumber', 'userTodayNumber'),
    ...both(direct, 'totalDirectNumber', 'todayDirectNumber'),
    ...both(indirect, 'totalIndirectNumber', 'todayIndirectNumber'),
    totalNumber: team.length,
    directNumber: direct.length,
    invitationNumber: direct.length,
    indirectNumber: indirect.length,
    cityNumber: people.ofStanding(team, people.CITY).length,
    promoterNumber: people.ofStanding(team, people.PROMOTER).length,
  }
}
export function recordOf(member: Account) {
  const { userId, standing, realName } = member
  const [entries, inviter] = [book.commissionsOf(userId), people.memberOf(member.inviter)]
  const [direct, indirect, byCode] = [1, 2, 3].map(source => total(entries.filter(entry => entry.source === source)))
  return {
    ...whoIs(member),
    ...countsOf(userId),
    ...walletOf(entries),
    id: userId,
    commission: total(entries),
    invitationCommission: direct!,
    totalDirectCommission: direct!,
    indirectCommission: indirect!,
    totalIndirectCommission: indirect!,
    otherCommission: byCode!,
    authenticationStatus: member.authenticationStatus,
    cardName: realName,
    username: realName,
    vip: !!Number(member.memberlevel),
    parentId: inviter?.userId,
    parentNumber: inviter && String(inviter.number),
    parentMobile: inviter?.mobile,
    realName: inviter?.nickName,
    userCode: standing ? `C${userId}` : undefined,
    puserCode: standing === people.PROMOTER && inviter?.standing === people.CITY ? `C${inviter.userId}` : undefined,
  }
}
