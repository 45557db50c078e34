// the wallet: balance, red packets and commissions over three months
import dayjs from 'dayjs'
import { getDictionaryItems } from '@/api/common'
import type { RedPacketEntry } from '@/api/finance'
import { getCommissionManagement, type CommissionEntry } from '@/api/invitation'
import { getRedPacketDetail, myWallet } from '@/pages_invoice/api/wallet'
import { answer, pageOf } from './answers'
import { fen, redPackets } from './products'
import { world } from './world'

const ago = (months: number, day: number) => dayjs().subtract(months, 'month').date(day)

/** Red packets that are used or expired; those that one can still use are with the products. */
const spent = (): (RedPacketEntry & { received: string })[] =>
  [1, 2, 1, 3, 2, 1].map((status, index) => {
    const received = ago(index >> 1, 3 + index * 2)
    return {
      id: 40 + index,
      status,
      statusName: ['可使用', '已使用', '已过期', '已冻结'][status]!,
      name: ['新人红包', '开店红包', '好友助力红包'][index % 3]!,
      title: '全场服务可用',
      transactionAmount: [5, 18, 8.8][index % 3]!,
      useOrderAmount: [50, 100, 88][index % 3]!,
      expirationDate: received.add(1, 'month').format('YYYY-MM-DD'),
      useCategoryId: 0,
      received: received.format('YYYY-MM'),
    }
  })
const earned = (): CommissionEntry[] =>
  Array.from({ length: 13 }, (_, index) => ({
    id: 880 - index,
    businessName: ['商品推广', '会员推广', '咨询推广'][index % 3]!,
    businessNo: `YJ2026${String(100880 - index)}`,
    commission: [12.5, 29.9, 3][index % 3]!,
    createTime: ago(Math.floor(index / 5), 20 - (index % 5) * 4).format('YYYY-MM-DD 10:24:08'),
  }))
const purse = world<{
  packets: Record<string, ReturnType<typeof spent>>
  commissions: Record<string, CommissionEntry[]>
}>({
  full: () => ({ packets: { 1002: spent() }, commissions: { 1002: earned() } }),
  empty: () => ({ packets: {}, commissions: {} }),
})

const packetsOf = (userId: string | number) => [
  ...(redPackets.of[userId] ?? []).map(packet => ({
    ...packet,
    status: 0,
    statusName: '可使用',
    useCategoryId: 0,
    received: dayjs().format('YYYY-MM'),
  })),
  ...(purse.packets[userId] ?? []),
]
const total = (amounts: unknown[]) => amounts.reduce<number>((sum, amount) => sum + fen(amount as number), 0) / 100

answer(myWallet, (_, { user }) => ({
  authenticationStatus: user.authenticationStatus,
  realName: user.realName,
  balance: purse.packets[user.userId] ? 128.5 : 0,
  income: total(packetsOf(user.userId).map(({ transactionAmount }) => transactionAmount)),
  commission: total((purse.commissions[user.userId] ?? []).map(({ commission }) => commission)),
}))
answer(getRedPacketDetail, ({ yearMonth, ...query }, { user }) =>
  pageOf(
    packetsOf(user.userId).filter(({ received }) => !yearMonth || received === yearMonth),
    query,
  ),
)
answer(getCommissionManagement, ({ startTime, endTime, ...query }, { user }) => {
  const rows = (purse.commissions[user.userId] ?? []).filter(
    ({ createTime }) => (!startTime || createTime! >= startTime) && (!endTime || createTime! <= endTime),
  )
  return { ...pageOf(rows, query), totalAmount: total(rows.map(({ commission }) => commission)) }
})

/** The lists that the platform keeps under a name; each subject adds its own. */
export const dictionary: Record<string, { text: string; values: string }[]> = {
  PROMOTION_ACTIVITY: [{ text: '会员推广活动', values: '1' }],
}
answer(getDictionaryItems, ({ dictionaryType }) => dictionary[dictionaryType] ?? [])
