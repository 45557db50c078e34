import type { LedgerRoute } from '@/areas/partners/queries'
import type { CommissionLedgerQuery } from '@/api/partners/commissions'
import type { StandingOption } from '@/api/partners/members'
import { noSpan, type DateSpan } from '@/components/filters/dateSpan'
import type { FilterField } from '@/components/filters/useFilter'
import { ALL, businessField, sortField, unlessAll } from '@/areas/partners/services/businessTypes'
import { dayTimes, todaySpan } from '@/areas/partners/services/memberFilter'
import { isTrue } from '@/areas/partners/services/teamQuery'

export interface LedgerConditions {
  standing: number | ''
  number: string
  mobile: string
  status: number
  days: DateSpan
  timeSort: 0 | 1 | ''
  orderType: number
}
export const wholeLedger = (): LedgerConditions => ({
  standing: '',
  number: '',
  mobile: '',
  status: ALL,
  days: noSpan(),
  timeSort: 0,
  orderType: ALL,
})
const numberOr = <None>(text: string | number | undefined, none: None) =>
  text === undefined || text === '' || Number.isNaN(Number(text)) ? none : Number(text)
/** The conditions that the page before asks for. */
export const openedLedger = ({ standing, status, today }: LedgerRoute): LedgerConditions => ({
  ...wholeLedger(),
  standing: numberOr(standing, ''),
  status: numberOr(status, ALL),
  days: isTrue(today) ? todaySpan() : noSpan(),
})

const STATES = ['可提现', '冻结', '提现中', '提现成功', '审核通过', '审核不通过', '退单']
/** A team's ledger is searched by who gets the commission, one's own by who won the buyer. */
export function ledgerFields(team: boolean, standings: StandingOption[]): FilterField[] {
  const who = team ? '收益人' : '推荐人'
  const standing: FilterField = {
    key: 'standing',
    kind: 'choice',
    label: '身份',
    options: standings.map(({ id, name }) => ({ id, value: name })),
  }
  return [
    ...(team ? [standing] : []),
    { key: 'number', kind: 'text', label: `${who}编码`, hint: `请输入${who}编码`, number: true },
    { key: 'mobile', kind: 'text', label: `${who}手机号`, hint: `请输入${who}手机号`, number: true },
    {
      key: 'status',
      kind: 'choice',
      always: true,
      label: '佣金状态',
      options: [{ id: ALL, value: '全部' }, ...STATES.map((value, id) => ({ id, value }))],
    },
    { key: 'days', kind: 'days', label: '佣金分配时间', startText: '佣金分配开始时间', endText: '结束时间' },
    sortField('佣金分配时间排序'),
    businessField,
  ]
}

/** What the ledger is asked for. `productType` is empty at first, and left out for "全部". */
export function ledgerBody(
  { team, userId, new: isNew, isSettleAccounts, all }: LedgerRoute,
  { standing, number, mobile, status, days, timeSort, orderType }: LedgerConditions,
  productType: string | number | undefined,
): Omit<CommissionLedgerQuery, 'page' | 'limit'> {
  return {
    ...(productType !== undefined && { productType }),
    new: String(isNew) === '2',
    standing: isTrue(team) ? standing : '',
    timeSort,
    number,
    mobile,
    ...dayTimes(days),
    memberlevel: [],
    commissionStatus: unlessAll(status),
    orderType: unlessAll(orderType),
    ...(userId && { userId }),
    ...(isTrue(isSettleAccounts) && { settleAccounts: true as const }),
    ...(isTrue(all) && { all: true as const }),
  }
}
