// How often each user can still use the paid writing tools.
import { checkBatch, checks, useEquity, usePoints } from '@/api/writing/document'
import { myBriefcaseNum, myShenLunNum, pointsExchangeAiNum } from '@/api/writing/packUses'
import type { Id } from '@/utils/text/id'
import { answer, Refusal, type RequestSender } from '../answers'
import { pointsBalanceOf, spendPoints } from '../studio/credits'
import { createSandboxData } from '../sandboxData'
import { now } from '../clock'

const PRICE = 10
const USES_A_DAY = 30
/**
 * `tools` contains how often each user can still use a tool for free: once, or 30 times a day if he is a member. `paid` counts the payments
 * with points for each tool, so that a test notices if the app pays twice. `packs` contains how many more essays and documents the AI will
 * write for each user, because he has paid in advance.
 */
export const toolUses = createSandboxData<{
  tools: Record<string, number>
  paid: Record<string, number>
  packs: Record<string, number>
  /** The users who have bought a pack for essays. They can read the essay papers that are locked for others. */
  buyers: Id[]
}>(() => ({ tools: {}, paid: {}, packs: { '0:1002': 3, '1:1002': 3 }, buyers: [] }))

const countUse = ({ key, count = 1 }: { key: string; count?: number }, { user }: RequestSender) => {
  const isVip = Number(user.memberlevel) > 1
  const counterKey = `${key}:${user.userId}${isVip ? `:${now().slice(0, 10)}` : ''}`
  const usesLeft = (toolUses.tools[counterKey] ??= isVip ? USES_A_DAY : 1)
  if (usesLeft >= count) {
    toolUses.tools[counterKey] = usesLeft - Number(count)
    return null
  }
  const isPay = pointsBalanceOf(user.userId) >= PRICE * count
  return new Refusal(7003, '次数不足', {
    title: isVip ? '次数不足' : '开通会员',
    content: isVip ? `今天的${USES_A_DAY}次不够了，明天恢复` : '当前次数已经用完，<b>开通VIP</b>可获取更多次数',
    vipText: `${USES_A_DAY}次/日`,
    isRecharge: true,
    isVip,
    isPay,
    payText: isPay ? `支付${PRICE * count}积分` : '积分不足',
  })
}
answer(checks, countUse)
answer(checkBatch, countUse)
answer(useEquity, countUse)
answer(usePoints, ({ key, count = 1 }, { user }) => {
  if (!spendPoints(user.userId, PRICE * count, '工具使用')) return new Refusal(10018, '积分不足')
  toolUses.paid[key] = (toolUses.paid[key] ?? 0) + 1
})

// --- texts of the AI that users pay for in advance: type 0 is essays (申论), type 1 official documents (公文包) ---
const packKey = (type: 0 | 1, userId: Id) => `${type}:${userId}`
/** How many more essays or documents the AI will write for the user. He has already paid for them. */
export const countPrepaidAiTexts = (type: 0 | 1, userId: Id) => toolUses.packs[packKey(type, userId)] ?? 0
export const addPrepaidAiTexts = (type: 0 | 1, userId: Id, count: number) => {
  toolUses.packs[packKey(type, userId)] = countPrepaidAiTexts(type, userId) + count
}
/** Returns false if the user hasn't paid for enough essays or documents. */
export function spendPrepaidAiTexts(type: 0 | 1, userId: Id, count = 1) {
  if (countPrepaidAiTexts(type, userId) < count) return false
  addPrepaidAiTexts(type, userId, -count)
  return true
}
answer(myShenLunNum, (_, { user }) => countPrepaidAiTexts(0, user.userId))
answer(myBriefcaseNum, (_, { user }) => countPrepaidAiTexts(1, user.userId))
answer(pointsExchangeAiNum, ({ type, exchangeNum }, { user }) => {
  if (!(exchangeNum > 0) || !spendPoints(user.userId, exchangeNum * (type ? 99 : 50), '兑换次数'))
    return new Refusal(10018, '积分不足')
  addPrepaidAiTexts(type, user.userId, exchangeNum)
})
