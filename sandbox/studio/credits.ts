// points: one ledger behind every balance that the app shows
import dayjs from 'dayjs'
import {
  type CreditPackage,
  type CreditRecord,
  creditRecharge,
  creditsRecord,
  myCredit,
  myCreditPage,
  pointsPay,
} from '@/api/studio/painting'
import { sameId, type Id } from '@/utils/text/id'
import { answer, pageOf, Refusal } from '../answers'
import { marksBy } from '../marks'
import { sell } from '../orders/platformOrder'
import { catalogue } from '../shopping/catalogue'
import { world } from '../world'
import { ago } from '../clock'

/** `type`: 0 received, 1 spent, 2 frozen. */
type Move = CreditRecord & { type: 0 | 1 | 2 }

const move = (type: Move['type'], account: number, businessCodeTitle: string, daysAgo = 0): Move => ({
  type,
  account,
  businessCodeTitle,
  createTime: ago(daysAgo),
})
export const ledger = world<{ of: Record<string, Move[]> }>({
  full: () => ({
    of: {
      1002: [
        move(1, 6, 'AI绘画', 1),
        move(0, 20, '邀请好友', 2),
        move(1, 2, '智能扩写', 2),
        move(2, 10, '一键创作', 3),
        move(0, 120, '积分充值', 4),
        move(0, 10, '注册赠送', 5),
      ],
    },
  }),
  empty: () => ({ of: {} }),
})

/** All have had their points for registering. */
const movesOf = (userId: Id) => (ledger.of[userId] ??= [move(0, 10, '注册赠送')])
const sum = (userId: Id, type: Move['type']) =>
  movesOf(userId)
    .filter(row => row.type === type)
    .reduce((total, { account }) => total + account, 0)
export const accountOf = (userId: Id) => {
  const unusableAccount = sum(userId, 2)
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
answer(creditsRecord, (query, { user }) =>
  pageOf(
    movesOf(user.userId).filter(
      ({ type, createTime }) =>
        type === Number(query.type) &&
        dayjs(createTime).year() === Number(query.year) &&
        dayjs(createTime).month() + 1 === Number(query.month),
    ),
    query,
  ),
)

const task = (code: string, title: string, introduceText: string, finished = false) => ({
  code,
  title,
  introduceText,
  finished,
  imgUrl: '',
})
answer(myCreditPage, (_, { user }) => ({
  myCredit: accountOf(user.userId),
  newHandBusiness: [
    task('N001', '注册', '注册成功即送10积分', true),
    task('N002', '实名认证', '完成实名认证送20积分', user.authenticationStatus === 1),
  ],
  creditBusiness: [
    task('Y001', '邀请好友', '每邀请一位好友送20积分'),
    task(
      'Y002',
      '发布作品',
      '分享一个作品送5积分',
      catalogue.works.some(({ userId }) => sameId(userId, user.userId)),
    ),
    task('Y003', '浏览广场', '每日浏览广场送2积分'),
    task(
      'Y004',
      '点赞作品',
      '每日点赞送1积分',
      marksBy('like', user.userId).some(({ time }) => dayjs().isSame(time, 'day')),
    ),
    task('Y005', '找画师', '向画师咨询一次送5积分'),
  ],
}))

const pack = (id: number, price: number, credit: number, creditGive: number, isCheck: 0 | 1 = 0): CreditPackage => ({
  id,
  productId: 95,
  price,
  credit,
  creditGive,
  totalCredit: credit + creditGive,
  isCheck,
})
const packages = [pack(951, 10, 100, 5), pack(952, 30, 300, 30, 1), pack(953, 68, 680, 100), pack(954, 128, 1280, 300)]
sell('积分充值', packages, ({ totalCredit }, userId, quantity) => earn(userId, totalCredit * quantity, '积分充值'))
answer(creditRecharge, () => packages)

/** Works that wait to be paid with points. */
export const bills = world<{ open: Map<string, { points: number; start: () => void }> }>({
  full: () => ({ open: new Map() }),
  empty: () => ({ open: new Map() }),
})
answer(pointsPay, ({ orderId }, { user }) => {
  const bill = bills.open.get(String(orderId))
  if (!bill) return new Refusal(4008, '订单已支付')
  if (!spend(user.userId, bill.points, '一键创作')) return new Refusal(10018, '积分不足')
  bills.open.delete(String(orderId))
  bill.start()
  return null
})
