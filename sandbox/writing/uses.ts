// how often a user may still use a paid tool
import { checkBatch, checks, useEquity, usePoints } from '@/api/writing/document'
import { myBriefcaseNum, myShenLunNum, pointsExchangeAiNum } from '@/api/writing/packUses'
import type { Id } from '@/utils/text/id'
import { answer, Refusal, type Caller } from '../answers'
import { balanceOf, spend } from '../studio/credits'
import { world } from '../world'
import { now } from '../clock'

const PRICE = 10
const A_DAY = 30
/** `tools`: uses left by user and tool, one for free, for members some each day; `paid`: payments so far, so that a double one shows. */
export const uses = world<{
  tools: Record<string, number>
  paid: Record<string, number>
  packs: Record<string, number>
  /** Who has bought uses for essays. */
  buyers: Id[]
}>(() => ({ tools: {}, paid: {}, packs: { '0:1002': 3, '1:1002': 3 }, buyers: [] }))

const gate = ({ key, count = 1 }: { key: string; count?: number }, { user }: Caller) => {
  const isVip = Number(user.memberlevel) > 1
  const mine = `${key}:${user.userId}${isVip ? `:${now().slice(0, 10)}` : ''}`
  const left = (uses.tools[mine] ??= isVip ? A_DAY : 1)
  if (left >= count) {
    uses.tools[mine] = left - Number(count)
    return null
  }
  const isPay = balanceOf(user.userId) >= PRICE * count
  return new Refusal(7003, '次数不足', {
    title: isVip ? '次数不足' : '开通会员',
    content: isVip ? `今天的${A_DAY}次不够了，明天恢复` : '当前次数已经用完，<b>开通VIP</b>可获取更多次数',
    vipText: `${A_DAY}次/日`,
    isRecharge: true,
    isVip,
    isPay,
    payText: isPay ? `支付${PRICE * count}积分` : '积分不足',
  })
}
answer(checks, gate)
answer(checkBatch, gate)
answer(useEquity, gate)
answer(usePoints, ({ key, count = 1 }, { user }) => {
  if (!spend(user.userId, PRICE * count, '工具使用')) return new Refusal(10018, '积分不足')
  uses.paid[key] = (uses.paid[key] ?? 0) + 1
})

// --- packs: 0 essays, 1 documents ---
const at = (type: 0 | 1, userId: Id) => `${type}:${userId}`
export const packOf = (type: 0 | 1, userId: Id) => uses.packs[at(type, userId)] ?? 0
export const addToPack = (type: 0 | 1, userId: Id, count: number) => {
  uses.packs[at(type, userId)] = packOf(type, userId) + count
}
/** False without enough uses left. */
export function takeFromPack(type: 0 | 1, userId: Id, count = 1) {
  if (packOf(type, userId) < count) return false
  addToPack(type, userId, -count)
  return true
}
answer(myShenLunNum, (_, { user }) => packOf(0, user.userId))
answer(myBriefcaseNum, (_, { user }) => packOf(1, user.userId))
answer(pointsExchangeAiNum, ({ type, exchangeNum }, { user }) => {
  if (!(exchangeNum > 0) || !spend(user.userId, exchangeNum * (type ? 99 : 50), '兑换次数'))
    return new Refusal(10018, '积分不足')
  addToPack(type, user.userId, exchangeNum)
})
