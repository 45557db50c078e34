// The wallet with its balance and red packets
import { sameId } from '@/utils/text/id'
import { sumYuan } from '@/utils/text/money'
import dayjs from 'dayjs'
import { getDictionaryItems } from '@/api/basics'
import * as calls from '@/api/funds'
import { answer, answerPage, requireRow, Refusal } from '../answers'
import { commissionsOf, COMMISSION_WITHDRAWABLE, sumCommissions } from '../partners/commissions'
import { redPackets, type RedPacket } from '../shopping/products'
import { createSandboxData } from '../sandboxData'

export const redPacketWithdrawals = createSandboxData<{
  cashedOut: (calls.RedPacketCashOutRequest & { userId: string | number; paid: string | number })[]
}>(() => ({ cashedOut: [] }))

const packetsOf = (userId: string | number) => redPackets.of[userId] ?? []
const STATES = ['可使用', '已使用', '已过期', '已冻结', '已提现']
/** Returns a red packet as a row of a list. It is valid for ninety days. */
const packetRow = (packet: RedPacket): calls.RedPacketEntry & { received: string } => ({
  useCategoryId: 0,
  received: dayjs(packet.expirationDate).subtract(90, 'day').format('YYYY-MM-DD'),
  ...packet,
  statusName: STATES[packet.status]!,
})

/**
 * Returns the amounts that the user can spend or withdraw: his red packets (`income`), his commissions, and the sum of both (`balance`).
 */
answer(calls.myWallet, (_, { user }) => {
  const usable = packetsOf(user.userId).filter(({ status }) => !status)
  const income = sumYuan(usable.map(({ transactionAmount }) => transactionAmount))
  const commission = sumCommissions(commissionsOf(user.userId).filter(({ state }) => state === COMMISSION_WITHDRAWABLE))
  const { authenticationStatus, realName } = user
  return { authenticationStatus, realName, income, commission, balance: sumYuan([income, commission]) }
})
answerPage(calls.getRedPacketDetail, ({ yearMonth }, { user }) =>
  packetsOf(user.userId)
    .map(packetRow)
    .filter(({ received }) => received.startsWith(yearMonth ?? '')),
)

// --- the red packets as the shop area shows them ---
answerPage(calls.getActivityRedEnvelope, ({ type }, { user }) =>
  packetsOf(user.userId)
    .map(packetRow)
    .filter(({ status }) => (type === 1) === (status === 0)),
)
const packetOf = (userId: string | number, id: unknown) => requireRow(packetsOf(userId), id, '红包不存在')
answer(calls.getRedPacketInfo, ({ id }, { user }) => {
  const { received, expirationDate, ...record } = packetRow(packetOf(user.userId, id))
  return {
    ...record,
    createTime: `${received} 00:00:00`,
    expirationTime: `${expirationDate} 23:59:59`,
    updateTime: record.status === 1 ? `${received} 15:30:00` : undefined,
  }
})
/** Withdraws the full amount of a red packet. Then the user can't pay with this red packet any more. */
answer(calls.withdrawalApplication, (request, { user }) => {
  const packet = packetOf(user.userId, request.redPacketId)
  if (packet.status !== 0) return new Refusal(4021, '该红包不可提现')
  if ('amount' in request && !sameId(request.amount, packet.transactionAmount)) return new Refusal(4022, '提现金额有误')
  redPacketWithdrawals.cashedOut.push({ ...request, userId: user.userId, paid: packet.transactionAmount })
  packet.status = 4
})

/** The settings that the app requests from the platform, by the name of their list. Other files add their lists here. */
export const dictionaryItemsByType: Record<string, { text: string; values: string }[]> = {
  PROMOTION_ACTIVITY: [{ text: '会员推广活动', values: '1' }],
}
answer(getDictionaryItems, ({ dictionaryType }) => dictionaryItemsByType[dictionaryType] ?? [])
