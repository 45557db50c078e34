// what is left on consultation cards goes back to who paid for it; what the platform gave does not
import { groupBy, sumBy } from 'es-toolkit'
import { sameId, type Id } from '@/utils/text/id'
import * as consultCalls from '@/api/consult'
import { answer, answerPage, need, Refusal } from '../answers'
import { book, platformCard, shown, type Purchase } from './consult'
import { calls } from './consultCalls'
import { minutes, numberOf, services, type Card } from './consultCards'
import { person } from './consultHistory'
import { balanceOf } from '../funds/ledger'
import { notify } from '../messages/notices'
import { orderOf } from '../orders/orders'
import { refund } from '../orders/refunds'
import { giveBack, openOf, total } from '../partners/commissions'
import { fen } from '../shopping/products'
import { now } from '../clock'

/** What is left of each purchase. Purchases stand newest first; the oldest is used up first. */
const spread = (purchases: Purchase[], sizeOf: (purchase: Purchase) => number, rest: number) =>
  purchases.map(purchase => {
    const left = Math.min(rest, sizeOf(purchase))
    rest -= left
    return { purchase, left, consumed: sizeOf(purchase) - left }
  })
const head = ({ purchase, consumed, left }: ReturnType<typeof spread>[number]) => ({
  id: purchase.id,
  orderNo: purchase.orderNo,
  useStatus: left <= 0 && !purchase.back ? 3 : consumed ? 2 : 1,
  createTime: purchase.time,
  payPrice: purchase.paid,
})

type Part = Record<'id' | 'surplusTime' | 'rfSurplusTime', number>
/** What an order has brought its shop and the partners goes back in the same measure. */
function payBack(parts: Part[], unit: keyof Part) {
  for (const part of parts) {
    const purchase = book.purchases.find(({ id }) => id === part.id)!
    purchase.back += part[unit]
    const order = part.rfSurplusTime && orderOf(purchase.orderNo)
    if (!order) continue
    if (part.rfSurplusTime === purchase.paid) refund(order)
    else {
      order.cardRefund = { fen: fen(part.rfSurplusTime), time: now() }
      giveBack(order.orderNo, part.rfSurplusTime / purchase.paid)
    }
  }
}
const IN_USE = new Refusal(4012, '咨询卡正在通话中使用，请在通话结束后退款')
/** Somebody talks on this card, or, without one, on his platform card. */
const isInUse = (holder: Id, card?: Card) =>
  calls.bills.some(
    ({ open, card: used, caller }) => open && (used?.from ?? used) === card && (card || sameId(caller, holder)),
  )

// --- minutes ---
const unitPrice = ({ paid, minutes }: Purchase) => fen(paid) / minutes
function partsOf(card: Card) {
  const own = book.purchases.filter(purchase => purchase.card === card.id)
  return spread(own, ({ minutes, back }) => minutes - back, card.left).map(part => ({
    ...head(part),
    skuPrice: unitPrice(part.purchase) / 100,
    originalTime: part.purchase.minutes,
    consumeTime: part.consumed,
    surplusTime: part.left,
    rfSurplusTime: Math.round(part.left * unitPrice(part.purchase)) / 100,
  }))
}
const owed = (...cards: Card[]) => sumBy(cards.flatMap(partsOf), ({ rfSurplusTime }) => fen(rfSurplusTime)) / 100
/** Cards that this user holds or has sold. */
const cardsOf = (userId: Id) =>
  minutes.cards.filter(card => !card.from && [card.holder, card.professional].some(id => sameId(id, userId)))

function empty(card: Card) {
  const text = `${person(card.professional).name}的咨询时长已退款${owed(card)}元`
  if (card.left)
    notify(card.holder, 3, '咨询卡退款', text, '/pages_first_one/newConsultationCardPackage/newConsultationCardPackage')
  payBack(partsOf(card), 'surplusTime')
  card.left = 0
}
/** What a refund costs the shop that has sold the minutes: the partners return their part. */
const costOf = ({ orderNo, rfSurplusTime, surplusTime, originalTime }: ReturnType<typeof partsOf>[number]) =>
  fen(rfSurplusTime) - (fen(total(openOf(orderNo))) * surplusTime) / originalTime
/** All of one professional's cards, or none. */
function emptyAll(cards: Card[]) {
  if (cards.some(card => isInUse(card.holder, card))) return IN_USE
  const sold = groupBy(cards.flatMap(partsOf), ({ orderNo }) => orderOf(orderNo)!.storeId)
  const isShort = Object.entries(sold).some(([storeId, parts]) => sumBy(parts, costOf) > balanceOf(storeId, 0).usable)
  return isShort ? new Refusal(4012, '店铺可用余额不足，暂不能退款') : cards.forEach(empty)
}
answer(consultCalls.rechargeDetail, ({ cardNo }, { user }) => {
  const card = cardsOf(user.userId).find(card => numberOf(card) === cardNo)
  const records = partsOf(need(card, '咨询卡不存在'))
  return { records, total: records.length }
})

// --- money ---
function moneyParts(userId: number) {
  const own = book.purchases.filter(({ card, buyer }) => !card && buyer === userId)
  return spread(own, ({ paid, gift, back }) => fen(paid) + fen(gift) - fen(back), book.money[userId] ?? 0).map(part => {
    const gift = Math.min(fen(part.purchase.gift), part.left)
    return {
      ...head(part),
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
  book.money[userId] = parts.reduce((sum, { giftAmountSurplus }) => sum + fen(giftAmountSurplus), 0)
}

/** Only to the holder, and only by him or by the card's professional. */
answer(consultCalls.retBalance, ({ userId, cardId }, { user }) => {
  if (sameId(userId, user.userId) && sameId(cardId, platformCard(Number(userId)).consultCardId))
    return isInUse(userId) ? IN_USE : payMoneyBack(Number(userId))
  const found = cardsOf(user.userId).find(({ id, holder }) => sameId(id, cardId) && sameId(holder, userId))
  return emptyAll([need(found, '咨询卡不存在')])
})

// --- all customers of a professional ---
export const owing = (userId: Id) =>
  cardsOf(userId).filter(({ professional, left }) => sameId(professional, userId) && left > 0)
/** Nobody leaves his customers with minutes that they have paid for. */
export function stopConsulting(userId: Id) {
  need(!owing(userId).length, '客户的咨询卡还有余额，请先退款', 4011)
  if (services.of[userId]) services.of[userId].closed = true
}
answer(consultCalls.myTotalRefund, (_, { user }) => owed(...owing(user.userId)))
answerPage(consultCalls.myRefundConsultCustomer, (_, { user }) =>
  owing(user.userId).map(card => ({
    ...shown(card),
    ...person(card.holder),
    buyUserId: card.holder,
    rfSurplusTime: owed(card),
  })),
)
answer(consultCalls.batchRetBalance, (_, { user }) => emptyAll(owing(user.userId)))
