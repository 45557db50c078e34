// The figures of the partner programme, and the record of a member. All pages use these functions, so that they show the same numbers.
import { partition } from 'es-toolkit'
import type { Id } from '@/utils/text/id'
import type { Account } from '../accounts'
import { now } from '../clock'
import * as book from './commissions'
import * as people from './members'

type Entries = book.Commission[]
const { salesOf, sumSales, sumCommissions: total } = book

/** A member or a commission, with the time when it was created, so that figures can count it by day. */
export interface DatedRow {
  createTime: string
}
export const today = () => now().slice(0, 10)
export const thisMonth = () => now().slice(0, 7)
/** The rows of one day or one month. `time` is the first part of a date, such as "2026-05". */
export const rowsOfPeriod = <Of extends DatedRow>(rows: Of[], time = today()) =>
  rows.filter(({ createTime }) => createTime.startsWith(time))
export const countRows = (rows: DatedRow[]) => rows.length
/** Computes a figure twice, for all rows and for today's. `all` and `today` are the names of the two fields in the answer. */
export const computeTotalAndToday = <Of extends DatedRow, All extends string, Today extends string>(
  rows: Of[],
  all: All,
  today: Today,
  value: (rows: Of[]) => number = countRows,
) => ({ [all]: value(rows), [today]: value(rowsOfPeriod(rows)) }) as Record<All | Today, number>

/** Returns all sums that the wallet with a partner's commissions can show. */
export function walletFiguresOf(entries: Entries) {
  const [free, frozen, paid] = [book.COMMISSION_WITHDRAWABLE, book.COMMISSION_FROZEN, book.COMMISSION_PAID_OUT].map(
    state => entries.filter(entry => entry.state === state),
  ) as [Entries, Entries, Entries]
  const sales = salesOf(entries)
  return {
    ...computeTotalAndToday(entries, 'totalCommission', 'todayCommission', total),
    ...computeTotalAndToday(free, 'availableCommission', 'todayAvailableCommission', total),
    ...computeTotalAndToday(frozen, 'frozenCommission', 'todayFrozenCommission', total),
    ...computeTotalAndToday(sales, 'totalSaleroom', 'todaySaleroom', sumSales),
    ...computeTotalAndToday(sales, 'totalSalesVolume', 'todaySalesVolume', sumSales),
    ...computeTotalAndToday(sales, 'totalOrderCount', 'todayOrderCount'),
    ...computeTotalAndToday(sales, 'totalOrder', 'todayOrder'),
    salesVolume: sumSales(sales),
    thawCommission: total(free),
    noWithdrawalCommission: total(free),
    withdrawnCommission: total(paid),
  }
}

export function profileOf({ userId, nickName, headImg, mobile, number, standing, createTime }: Account) {
  const standingName = people.STANDING_NAMES[standing]!
  return { userId, nickName, headImg, mobile, number: `${number}`, standing, standingName, createTime }
}
export function teamCountsOf(userId: Id) {
  const team = people.teamOf(userId)
  const [direct, indirect] = partition(team, member => people.invitationLevelOf(member, userId) === 1)
  return {
    ...computeTotalAndToday(team, 'userTotal', 'todayUserTotal'),
    ...computeTotalAndToday(team, 'fansNumber', 'fansNumberToday'),
    ...computeTotalAndToday(team, 'userTotalNumber', 'userTodayNumber'),
    ...computeTotalAndToday(direct, 'totalDirectNumber', 'todayDirectNumber'),
    ...computeTotalAndToday(indirect, 'totalIndirectNumber', 'todayIndirectNumber'),
    totalNumber: team.length,
    directNumber: direct.length,
    invitationNumber: direct.length,
    indirectNumber: indirect.length,
    cityNumber: people.filterByStanding(team, people.STANDING_CITY_PARTNER).length,
    promoterNumber: people.filterByStanding(team, people.STANDING_PROMOTER).length,
  }
}
export function memberRecordOf(member: Account) {
  const { userId, standing, realName } = member
  const [entries, inviter] = [book.commissionsOf(userId), people.memberOf(member.inviter)]
  const [direct, indirect, byCode] = [1, 2, 3].map(source => total(entries.filter(entry => entry.source === source)))
  return {
    ...profileOf(member),
    ...teamCountsOf(userId),
    ...walletFiguresOf(entries),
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
    puserCode:
      standing === people.STANDING_PROMOTER && inviter?.standing === people.STANDING_CITY_PARTNER
        ? `C${inviter.userId}`
        : undefined,
  }
}
