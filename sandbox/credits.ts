// points: one ledger behind every balance that the app shows
import dayjs from 'dayjs'
import { creditsRecord, myCredit, type CreditRecord } from '@/api/painting'
import { answer, pageOf } from './answers'
import { world } from './world'

/**
 * Keeps point movements in one list per user and works out balances from it on demand, so no
 * stored total can drift from the history. New movements go to the front, which keeps the list
 * newest first.
 */
type Id = string | number
/** `type`: 0 received, 1 spent, 2 frozen. */
type Move = CreditRecord & { type: 0 | 1 | 2 }

const move = (type: Move['type'], account: number, businessCodeTitle: string, daysAgo = 0): Move =>
  ({ type, account, businessCodeTitle, createTime: dayjs().subtract(daysAgo, 'day').format('YYYY-MM-DD HH:mm:ss') })
export const ledger = world<{ of: Record<string, Move[]> }>({
  full: () => ({ of: { 1002: [move(1, 6, 'AI绘画', 1), move(0, 20, '邀请好友', 2), move(1, 2, '智能扩写', 2), move(2, 10, '一键创作', 3), move(0, 120, '积分充值', 4), move(0, 10, '注册赠送', 5)] } }),
  empty: () => ({ of: {} }),
})

/**
 * Stores the new list on first use, even for a mere read. Without the assignment, `earn` and
 * `spend` would add to a list that the ledger never sees.
 */
const movesOf = (userId: Id) => ledger.of[userId] ??= []
const sum = (userId: Id, type: Move['type']) => movesOf(userId).filter(row => row.type === type).reduce((total, { account }) => total + account, 0)
export const accountOf = (userId: Id) => {
  const unusableAccount = sum(userId, 2)
  // Frozen points leave the usable part but stay in the total: with the `full` data, user 1002 has
  // 150 - 8 - 10 = 132 usable, 10 frozen and 142 in total.
  const usableAccount = sum(userId, 0) - sum(userId, 1) - unusableAccount
  return { usableAccount, unusableAccount, totalAccount: usableAccount + unusableAccount }
}
export const balanceOf = (userId: Id) => accountOf(userId).usableAccount
export const earn = (userId: Id, points: number, what: string) => void movesOf(userId).unshift(move(0, points, what))
/** False when the balance does not reach. */
export function spend(userId: Id, points: number, what: string) {
  if (balanceOf(userId) < points) return false
  movesOf(userId).unshift(move(1, points, what))
  return true
}

answer(myCredit, (_, { user }) => accountOf(user.userId))
// dayjs counts months from 0, hence the 1 added before comparing.
answer(creditsRecord, (query, { user }) => pageOf(movesOf(user.userId).filter(({ type, createTime }) =>
  type === Number(query.type) && dayjs(createTime).year() === Number(query.year) && dayjs(createTime).month() + 1 === Number(query.month)), query))
