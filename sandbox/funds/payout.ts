// The accounts to which users withdraw their money: WeChat, Alipay and bank cards. Also the contract that users must sign before their
// first withdrawal.
import * as calls from '@/api/funds'
import { pull } from 'es-toolkit'
import type { Id } from '@/utils/text/id'
import { answer, answerPage, requireRow, Refusal } from '../answers'
import { createSandboxData } from '../sandboxData'

const bank = (id: number, unitName: string, unitAccount: string, userName: string, isDefault: 0 | 1 = 0) => ({
  id,
  type: 2 as const,
  isDefault,
  userName,
  unitName,
  unitAccount,
  openingBankName: `${unitName}杭州滨江支行`,
  mobile: '13800000003',
})
/** The payout accounts of each user. Account numbers are stored completely, but lists show only the last four digits. */
export const payoutData = createSandboxData<{
  next: number
  of: Record<string, calls.PayoutCard[]>
  signed: Set<string>
}>(() => ({
  next: 611,
  of: {
    1003: [
      { id: 601, type: 1, isDefault: 0, userName: '周慕云', alipayAccount: '13800000003' },
      bank(602, '招商银行', '6225880112345678', '周慕云'),
      bank(603, '中国工商银行', '6222021234565674', '周慕云', 1),
    ],
    1004: [{ id: 604, type: 0, isDefault: 1, userName: '林知远', openId: 'wx-1004' }],
  },
  signed: new Set(['1003']),
}))
export const payoutAccountsOf = (userId: Id) => (payoutData.of[userId] ??= [])
const withShortNumber = (card: calls.PayoutCard): calls.PayoutCard => {
  const number = card.unitAccount ?? ''
  if (card.type !== 2) return card
  const masked = number.length > 8 ? number.slice(0, 4) + '*'.repeat(number.length - 8) + number.slice(-4) : number
  return { ...card, unitAccount: number.slice(-4), desensitizationUnitAccount: masked }
}
/** Returns the name of a payout account, as the pages about a shop's money show it. */
export const formatPayoutAccountName = (card?: calls.PayoutCard) =>
  card ? (['微信', '支付宝'][card.type] ?? `${card.unitName}(${withShortNumber(card).unitAccount})`) : null

const ofType = (userId: Id, type: calls.PayoutType) =>
  payoutAccountsOf(userId)
    .filter(card => card.type === type)
    .map(withShortNumber)
answer(calls.getUserAllBankCard, (_, { user: { userId } }) => {
  return { wxCard: ofType(userId, 0), alCard: ofType(userId, 1), bankCard: ofType(userId, 2) }
})
answerPage(calls.getUserBankCard, ({ type }, { user }) => ofType(user.userId, type))
const unknown = new Refusal(4001, '账户不存在', '账户不存在')
const ownAccount = (userId: Id, id: unknown) => requireRow(payoutAccountsOf(userId), id, unknown)
answer(calls.getUserBankCardInfo, ({ id }, { user }) => ownAccount(user.userId, id))

/** Makes sure that a user has only one default payout account, not one for each type. */
function keepOneDefault(userId: Id, card: calls.PayoutCard) {
  if (card.isDefault) for (const other of payoutAccountsOf(userId)) if (other !== card) other.isDefault = 0
}
answer(calls.addUserBankCard, (card, { user }) => {
  if (card.type === 2 && payoutAccountsOf(user.userId).some(({ unitAccount }) => unitAccount === card.unitAccount))
    return new Refusal(4002, '该银行卡已添加', '该银行卡已添加')
  const added = { ...card, id: payoutData.next++ }
  payoutAccountsOf(user.userId).push(added)
  return keepOneDefault(user.userId, added)
})
answer(calls.updateUserBankCard, (change, { user }) => {
  const card = ownAccount(user.userId, change.id)
  Object.assign(card, change, { id: card.id })
  return keepOneDefault(user.userId, card)
})
answer(calls.unbindUserBankCard, ({ id }, { user }) => {
  pull(payoutAccountsOf(user.userId), [ownAccount(user.userId, id)])
})

// --- the contract for withdrawals ---
answer(calls.getUserSignStatus, (_, { user }) => (payoutData.signed.has(String(user.userId)) ? 1 : 0))
answer(calls.getUserSignContract, (_, { origin }) => ({ url: `${origin}/office/contract` }))
answer(calls.userSign, (_, { user }) => {
  if (user.authenticationStatus !== 1) return new Refusal(4011, '请先完成实名认证', '请先完成实名认证')
  payoutData.signed.add(String(user.userId))
})
