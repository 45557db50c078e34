// what is left on consultation cards goes back to who paid for it; what the platform gave does not
import { sameId, type Id } from '@/utils/text/id'
import {
  batchRetBalance,
  getPlatformCardRetBalance,
  myRefundConsultCustomer,
  myTotalRefund,
  rechargeDetail,
  retBalance,
} from '@/api/consult'
import { answer, answerPage, Refusal } from '../answers'
import { book, platformCard, shown, type Purchase } from './consult'
import { minutes, numberOf, type Card } from './consultCards'
import { orderNo, person } from './consultHistory'
import { fen } from '../shopping/products'
import { world } from '../world'

/** Every payment back that was asked for: a second one for the same card shows here. */
export const refunds = world<{ paid: { cardId: number; userId: number }[] }>(() => ({ paid: [] }))

/** What is left of each purchase. Purchases stand newest first; the oldest is used up first. */
const spread = (purchases: Purchase[], sizeOf: (purchase: Purchase) => number, rest: number) =>
  purchases.map(purchase => {
    const left = Math.min(rest, sizeOf(purchase))
    rest -= left
    return { purchase, left, consumed: sizeOf(purchase) - left }
  })
const head = ({ purchase, consumed, left }: ReturnType<typeof spread>[number]) => ({
  id: purchase.id,
  orderNo: orderNo(purchase),
  useStatus: left <= 0 && !purchase.back ? 3 : consumed ? 2 : 1,
  createTime: purchase.time,
  payPrice: purchase.paid,
})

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
const owed = (card: Card) => partsOf(card).reduce((sum, { rfSurplusTime }) => sum + fen(rfSurplusTime), 0) / 100
/** Cards that this user holds or has sold. */
const cardsOf = (userId: Id) =>
  minutes.cards.filter(card => !card.from && [card.holder, card.professional].some(id => sameId(id, userId)))

function payBack(card: Card) {
  for (const { id, surplusTime } of partsOf(card)) book.purchases.find(part => part.id === id)!.back += surplusTime
  card.left = 0
  refunds.paid.push({ cardId: card.id, userId: card.holder })
}
answer(rechargeDetail, ({ cardNo }, { user }) => {
  const card = cardsOf(user.userId).find(card => numberOf(card) === cardNo)
  if (!card) return new Refusal(4001, '咨询卡不存在')
  const records = partsOf(card)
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
answer(getPlatformCardRetBalance, (_, { user }) => moneyParts(Number(user.userId)))
function payMoneyBack(userId: number) {
  const parts = moneyParts(userId)
  for (const { id, rfSurplusTime } of parts) book.purchases.find(part => part.id === id)!.back += rfSurplusTime
  book.money[userId] = parts.reduce((sum, { giftAmountSurplus }) => sum + fen(giftAmountSurplus), 0)
  refunds.paid.push({ cardId: platformCard(userId).consultCardId, userId })
}

/** Only to the holder, and only by him or by the card's professional. */
answer(retBalance, ({ userId, cardId }, { user }) => {
  if (sameId(userId, user.userId) && sameId(cardId, platformCard(Number(userId)).consultCardId))
    return payMoneyBack(Number(userId))
  const card = cardsOf(user.userId).find(({ id, holder }) => sameId(id, cardId) && sameId(holder, userId))
  return card ? payBack(card) : new Refusal(4001, '咨询卡不存在')
})

// --- all customers of a professional ---
export const owing = (userId: Id) =>
  cardsOf(userId).filter(({ professional, left }) => sameId(professional, userId) && left > 0)
answer(myTotalRefund, (_, { user }) => owing(user.userId).reduce((sum, card) => sum + fen(owed(card)), 0) / 100)
answerPage(myRefundConsultCustomer, (_, { user }) =>
  owing(user.userId).map(card => ({
    ...shown(card),
    ...person(card.holder),
    buyUserId: card.holder,
    rfSurplusTime: owed(card),
  })),
)
answer(batchRetBalance, (_, { user }) => {
  owing(user.userId).forEach(payBack)
})
