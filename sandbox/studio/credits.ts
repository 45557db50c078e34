// Points (积分). Every balance in the app is computed from the entries in this ledger.
import dayjs from 'dayjs'
import * as calls from '@/api/studio/painting'
import type { Id } from '@/utils/text/id'
import { visitorAccount, userOf, type Account } from '../accounts'
import { answer, pageOf, Refusal } from '../answers'
import { offerPacks } from '../orders/platformOrder'
import { createSandboxData } from '../sandboxData'
import { ago } from '../clock'

/** An entry in a user's list of points. `type`: 0 received, 1 spent, 2 frozen. */
type LedgerEntry = calls.CreditRecord & { type: 0 | 1 | 2 }

const entry = (type: LedgerEntry['type'], account: number, businessCodeTitle: string, daysAgo = 0): LedgerEntry => ({
  type,
  account,
  businessCodeTitle,
  createTime: ago(daysAgo),
})
export const pointsLedger = createSandboxData<{ of: Record<string, LedgerEntry[]> }>({
  full: () => ({
    of: {
      1002: [
        entry(1, 60, 'AI论文'),
        entry(1, 6, 'AI绘画', 1),
        entry(1, 120, 'AI论文', 1),
        entry(0, 20, '邀请好友', 2),
        entry(1, 2, '智能扩写', 2),
        entry(2, 10, '一键创作', 3),
        entry(1, 60, 'AI论文', 5),
        entry(0, 360, '积分充值', 6),
        entry(0, 20, '实名认证', 159),
        entry(0, 10, '注册赠送', 160),
      ],
    },
  }),
  empty: () => ({ of: {} }),
})

/**
 * Returns all changes of a user's points, the newest first. The oldest entries are the points for registering and, if the user has passed
 * the identity check, for this check.
 */
function entriesOf(userId: Id) {
  const { authenticationStatus, createTime } = userOf(userId) ?? visitorAccount
  const firstEntries = [...(authenticationStatus ? [entry(0, 20, '实名认证')] : []), entry(0, 10, '注册赠送')]
  return (pointsLedger.of[userId] ??= firstEntries.map(row => ({ ...row, createTime })))
}
const sum = (userId: Id, type: LedgerEntry['type']) =>
  entriesOf(userId)
    .filter(row => row.type === type)
    .reduce((total, { account }) => total + account, 0)
export const pointsAccountOf = (userId: Id) => {
  const unusableAccount = sum(userId, 2)
  const usableAccount = sum(userId, 0) - sum(userId, 1) - unusableAccount
  return { usableAccount, unusableAccount, totalAccount: usableAccount + unusableAccount }
}
export const pointsBalanceOf = (userId: Id) => pointsAccountOf(userId).usableAccount
export const addPoints = (userId: Id, points: number, title: string) =>
  void entriesOf(userId).unshift(entry(0, points, title))
/** Returns false when the user has too few points. */
export function spendPoints(userId: Id, points: number, title: string) {
  if (pointsBalanceOf(userId) < points) return false
  entriesOf(userId).unshift(entry(1, points, title))
  return true
}

answer(calls.myCredit, (_, { user }) => pointsAccountOf(user.userId))
answer(calls.creditsRecord, (query, { user }) =>
  pageOf(
    entriesOf(user.userId).filter(
      ({ type, createTime }) =>
        type === Number(query.type) &&
        dayjs(createTime).year() === Number(query.year) &&
        dayjs(createTime).month() + 1 === Number(query.month),
    ),
    query,
  ),
)

/** The tasks for which users get points, either once or every day. */
const tasks = [
  { code: 'N001', title: '注册', introduceText: '注册成功即送10积分', points: 10, move: '注册赠送' },
  { code: 'N002', title: '实名认证', introduceText: '完成实名认证送20积分', points: 20 },
  { code: 'Y001', title: '邀请好友', introduceText: '每邀请一位好友送20积分', points: 20 },
  { code: 'Y002', title: '发布作品', introduceText: '分享一个作品送5积分', points: 5 },
  { code: 'Y003', title: '浏览广场', introduceText: '每日浏览广场送2积分', points: 2, daily: true },
  { code: 'Y004', title: '点赞作品', introduceText: '每日点赞送1积分', points: 1, daily: true },
  { code: 'Y005', title: '找画师', introduceText: '向画师咨询一次送5积分', points: 5 },
]
type Task = (typeof tasks)[number]
const isDone = (userId: Id, { title, move = title, daily }: Task) =>
  entriesOf(userId).some(
    ({ businessCodeTitle, createTime }) => businessCodeTitle === move && (!daily || dayjs().isSame(createTime, 'day')),
  )
/** Gives a user the points for a task that he has done. He gets them only the first time, or the first time each day. */
export function rewardTask({ userId }: Pick<Account, 'userId'>, title: string) {
  const task = tasks.find(task => task.title === title)!
  if (userId && !isDone(userId, task)) addPoints(userId, task.points, title)
}
answer(calls.myCreditPage, (_, { user }) => {
  const [newHandBusiness, creditBusiness] = ['N', 'Y'].map(kind =>
    tasks
      .filter(({ code }) => code.startsWith(kind))
      .map(task => ({ ...task, imgUrl: '', finished: isDone(user.userId, task) })),
  )
  return { myCredit: pointsAccountOf(user.userId), newHandBusiness: newHandBusiness!, creditBusiness: creditBusiness! }
})

const pack = (
  id: number,
  price: number,
  credit: number,
  creditGive: number,
  isCheck: 0 | 1 = 0,
): calls.CreditPackage => ({
  id,
  productId: 95,
  price,
  credit,
  creditGive,
  totalCredit: credit + creditGive,
  isCheck,
})
const packages = [pack(951, 10, 100, 5), pack(952, 30, 300, 30, 1), pack(953, 68, 680, 100), pack(954, 128, 1280, 300)]
offerPacks('积分充值', packages, ({ totalCredit }, userId, quantity) =>
  addPoints(userId, totalCredit * quantity, '积分充值'),
)
answer(calls.creditRecharge, () => packages)

/**
 * Works that users have ordered but not paid for yet, by the id of the order. When the user pays the `points`, `start` begins to make the
 * work.
 */
export const unpaidWorks = createSandboxData<{ open: Map<string, { points: number; start: () => void }> }>(() => ({
  open: new Map(),
}))
answer(calls.pointsPay, ({ orderId }, { user }) => {
  const bill = unpaidWorks.open.get(String(orderId))
  if (!bill) return new Refusal(4008, '订单已支付')
  if (!spendPoints(user.userId, bill.points, '一键创作')) return new Refusal(10018, '积分不足')
  unpaidWorks.open.delete(String(orderId))
  bill.start()
})
