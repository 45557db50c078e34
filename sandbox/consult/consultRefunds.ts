// Refunds of consultation cards. The buyer gets back the money that he has paid for the unused part, but not the money that the platform
// has added as a gift.
import { groupBy, sumBy } from 'es-toolkit'
import { sameId, type Id } from '@/utils/text/id'
import * as consultCalls from '@/api/consult'
import { answer, answerPage, requireFound, Refusal } from '../answers'
import { consultCardFunds, platformCard, rowOfMinuteCard, type Purchase } from './consult'
import { callBillsAndReviews } from './consultCalls'
import { minuteCards, cardNumberOf, consultServices, type MinuteCard } from './consultCards'
import { getNameAndPicture } from './consultHistory'
import { shopBalanceOf } from '../funds/ledger'
import { sendNotice } from '../messages/notices'
import { orderOf } from '../orders/orders'
import { refund } from '../orders/refunds'
import { reduceCommissions, cancellableCommissionsOf, sumCommissions } from '../partners/commissions'
import { toFen } from '../shopping/products'
import { now } from '../clock'

/** Computes the unused part of each purchase. The list begins with the newest purchase, and the oldest is used up first. */
const remainders = (purchases: Purchase[], sizeOf: (purchase: Purchase) => number, rest: number) =>
  purchases.map(purchase => {
    const left = Math.min(rest, sizeOf(purchase))
    rest -= left
    return { purchase, left, consumed: sizeOf(purchase) - left }
  })
const commonFields = ({ purchase, consumed, left }: ReturnType<typeof remainders>[number]) => ({
  id: purchase.id,
  orderNo: purchase.orderNo,
  useStatus: left <= 0 && !purchase.back ? 3 : consumed ? 2 : 1,
  createTime: purchase.time,
  payPrice: purchase.paid,
})

type Part = Record<'id' | 'surplusTime' | 'rfSurplusTime', number>
/**
 * Records the refund of the unused parts of these purchases. The shop and the partners give back the same share of their income from each
 * order.
 */
function payBack(parts: Part[], unit: keyof Part) {
  for (const part of parts) {
    const purchase = consultCardFunds.purchases.find(({ id }) => id === part.id)!
    purchase.back += part[unit]
    const order = part.rfSurplusTime && orderOf(purchase.orderNo)
    if (!order) continue
    if (part.rfSurplusTime === purchase.paid) refund(order)
    else {
      order.cardRefund = { fen: toFen(part.rfSurplusTime), time: now() }
      reduceCommissions(order.orderNo, part.rfSurplusTime / purchase.paid)
    }
  }
}
const IN_USE = new Refusal(4012, '咨询卡正在通话中使用，请在通话结束后退款')
/** Whether a call is using this card. Without `card`: whether a call is using the holder's platform card. */
const isInUse = (holder: Id, card?: MinuteCard) =>
  callBillsAndReviews.bills.some(
    ({ open, card: used, caller }) => open && (used?.from ?? used) === card && (card || sameId(caller, holder)),
  )

// --- refunds of consultation minutes ---
const unitPrice = ({ paid, minutes }: Purchase) => toFen(paid) / minutes
function partsOf(card: MinuteCard) {
  const cardPurchases = consultCardFunds.purchases.filter(purchase => purchase.card === card.id)
  return remainders(cardPurchases, ({ minutes, back }) => minutes - back, card.left).map(part => ({
    ...commonFields(part),
    skuPrice: unitPrice(part.purchase) / 100,
    originalTime: part.purchase.minutes,
    consumeTime: part.consumed,
    surplusTime: part.left,
    rfSurplusTime: Math.round(part.left * unitPrice(part.purchase)) / 100,
  }))
}
const refundOf = (...cards: MinuteCard[]) =>
  sumBy(cards.flatMap(partsOf), ({ rfSurplusTime }) => toFen(rfSurplusTime)) / 100
/**
 * Returns the prepaid consultation cards that this user has bought or sold. Cards that one friend has shared with another are left out.
 */
const cardsOf = (userId: Id) =>
  minuteCards.cards.filter(card => !card.from && [card.holder, card.professional].some(id => sameId(id, userId)))

function refundCard(card: MinuteCard) {
  const text = `${getNameAndPicture(card.professional).name}的咨询时长已退款${refundOf(card)}元`
  if (card.left)
    sendNotice(
      card.holder,
      3,
      '咨询卡退款',
      text,
      '/pages_first_one/newConsultationCardPackage/newConsultationCardPackage',
    )
  payBack(partsOf(card), 'surplusTime')
  card.left = 0
}
/**
 * Returns how much a refund costs the shop that has sold the minutes, in fen. The partners give back their commission, so the shop pays
 * less than the buyer gets.
 */
const costOf = ({ orderNo, rfSurplusTime, surplusTime, originalTime }: ReturnType<typeof partsOf>[number]) =>
  toFen(rfSurplusTime) - (toFen(sumCommissions(cancellableCommissionsOf(orderNo))) * surplusTime) / originalTime
/** Refunds all of these cards, or none if one of the cards can't be refunded. */
function refundAll(cards: MinuteCard[]) {
  if (cards.some(card => isInUse(card.holder, card))) return IN_USE
  const sold = groupBy(cards.flatMap(partsOf), ({ orderNo }) => orderOf(orderNo)!.storeId)
  const isShort = Object.entries(sold).some(
    ([storeId, parts]) => sumBy(parts, costOf) > shopBalanceOf(storeId, 0).usable,
  )
  return isShort ? new Refusal(4012, '店铺可用余额不足，暂不能退款') : cards.forEach(refundCard)
}
answer(consultCalls.rechargeDetail, ({ cardNo }, { user }) => {
  const card = cardsOf(user.userId).find(card => cardNumberOf(card) === cardNo)
  const records = partsOf(requireFound(card, '咨询卡不存在'))
  return { records, total: records.length }
})

// --- refunds of the money on a platform card ---
function moneyParts(userId: number) {
  const moneyPurchases = consultCardFunds.purchases.filter(({ card, buyer }) => !card && buyer === userId)
  return remainders(
    moneyPurchases,
    ({ paid, gift, back }) => toFen(paid) + toFen(gift) - toFen(back),
    consultCardFunds.money[userId] ?? 0,
  ).map(part => {
    const gift = Math.min(toFen(part.purchase.gift), part.left)
    return {
      ...commonFields(part),
      rechargeMoney: part.purchase.paid + part.purchase.gift,
      giftAmount: part.purchase.gift,
      giftAmountSurplus: gift / 100,
      surplusTime: part.left / 100,
      rfSurplusTime: (part.left - gift) / 100,
    }
  })
}
answer(consultCalls.getPlatformCardRetBalance, (_, { user }) => moneyParts(Number(user.userId)))
function payMoneyBack(userId: number) {
  const parts = moneyParts(userId)
  payBack(parts, 'rfSurplusTime')
  consultCardFunds.money[userId] = parts.reduce((sum, { giftAmountSurplus }) => sum + toFen(giftAmountSurplus), 0)
}

/**
 * Refunds the money on the signed-in user's platform card, or the minutes on a card of minutes. Only the holder of a card of minutes and
 * the professional can request its refund.
 */
answer(consultCalls.retBalance, ({ userId, cardId }, { user }) => {
  if (sameId(userId, user.userId) && sameId(cardId, platformCard(Number(userId)).consultCardId))
    return isInUse(userId) ? IN_USE : payMoneyBack(Number(userId))
  const found = cardsOf(user.userId).find(({ id, holder }) => sameId(id, cardId) && sameId(holder, userId))
  return refundAll([requireFound(found, '咨询卡不存在')])
})

// --- refunds for all customers of a professional ---
/** The cards of this professional's customers that still have minutes. */
export const cardsWithBalance = (userId: Id) =>
  cardsOf(userId).filter(({ professional, left }) => sameId(professional, userId) && left > 0)
/** Takes the professional's service off sale. This is refused while his customers have minutes that they have paid for. */
export function stopConsulting(userId: Id) {
  requireFound(!cardsWithBalance(userId).length, '客户的咨询卡还有余额，请先退款', 4011)
  if (consultServices.of[userId]) consultServices.of[userId].closed = true
}
answer(consultCalls.myTotalRefund, (_, { user }) => refundOf(...cardsWithBalance(user.userId)))
answerPage(consultCalls.myRefundConsultCustomer, (_, { user }) =>
  cardsWithBalance(user.userId).map(card => ({
    ...rowOfMinuteCard(card),
    ...getNameAndPicture(card.holder),
    buyUserId: card.holder,
    rfSurplusTime: refundOf(card),
  })),
)
answer(consultCalls.batchRetBalance, (_, { user }) => refundAll(cardsWithBalance(user.userId)))
