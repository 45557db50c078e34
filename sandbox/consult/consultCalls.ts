// Paid phone calls: whether a professional can be called, and the bill that grows during the call
import { sameId, type Id } from '@/utils/text/id'
import * as callCalls from '@/api/calls/call'
import { type ConsultComment, consultServiceCountStar, pageConsultServiceComment } from '@/api/card'
import { answer, requireFound, answerPublicly, answerPagePublicly, Refusal } from '../answers'
import { wasInRoomSince } from '../calls/rooms'
import { nameAndPortraitOf, personOf } from '../shopping/catalogue'
import { consultCardFunds, platformCard } from './consult'
import {
  getMinutesLeft,
  cardsHeldBy,
  minuteCards,
  cardNumberOf,
  offersPaidConsultations,
  consultServices,
  shopIdOfProfessional,
  type MinuteCard,
} from './consultCards'
import { toFen } from '../shopping/products'
import { PLATFORM_CARD_PRODUCT_ID } from '../shopping/professionals'
import { parseTable, createSandboxData } from '../sandboxData'
import { ago, now } from '../clock'

export interface CallBill {
  id: number
  caller: number
  professional: number
  /** The shop that earns the fee for the call. */
  storeId: number
  /** The card of minutes that pays for the phone call. Without such a card, the caller's platform card pays. */
  card?: MinuteCard
  /** The type of the phone call: 1 with voice only, 2 with video. */
  type: number
  roomId?: string | number
  /** Whether the professional has answered the call. */
  connected: boolean
  /** The price of a minute in yuan when the phone call began. */
  price: number
  seconds: number
  open: boolean
  start: string
  end: string
}
export const callBillsAndReviews = createSandboxData<{ bills: CallBill[]; reviews: callCalls.CallReview[] }>(() => ({
  bills: [],
  reviews: [],
}))
/** Returns the bill of a phone call if it belongs to this user. Bills belong to the caller, because he pays. */
export const findCallBill = (id: Id, userId: Id) =>
  callBillsAndReviews.bills.find(bill => sameId(bill.id, id) && sameId(bill.caller, userId))

answer(callCalls.checkServiceBusy, query => {
  const id = 'serviceUserId' in query ? query.serviceUserId : query.userId
  const isTalking = callBillsAndReviews.bills.some(
    ({ open, connected, professional }) => open && connected && sameId(professional, id),
  )
  return consultServices.of[String(id)]?.busy || isTalking ? new Refusal(5001, '对方正在通话中') : null
})
let rooms = 700000
answer(callCalls.getRoomInfo, () => ++rooms)

/** Returns how many minutes of a phone call are charged. Below 30 seconds it is free; otherwise each started minute counts. */
export const chargedMinutesIn = (seconds: number) => (seconds < 30 ? 0 : Math.ceil(seconds / 60))
/**
 * Returns how many minutes of the phone call the card can pay for, counted from the start of the call. The result is 0 if the card was
 * shared with the caller, but its owner has ended the sharing.
 */
function payableMinutes({ card, caller, price }: CallBill) {
  if (!card) return Math.floor((consultCardFunds.money[caller] ?? 0) / toFen(price))
  return minuteCards.cards.includes(card) ? getMinutesLeft(card) : 0
}

function createBill(call: Pick<CallBill, 'caller' | 'professional' | 'card' | 'type' | 'roomId'>) {
  const bill: CallBill = {
    ...call,
    storeId: shopIdOfProfessional(call.professional),
    id: 8100 + callBillsAndReviews.bills.length + 1,
    connected: false,
    price: personOf(call.professional)!.perMinute!,
    seconds: 0,
    open: true,
    start: now(),
    end: '',
  }
  callBillsAndReviews.bills.unshift(bill)
  return bill
}
function closeBill(bill: CallBill) {
  const chargedMinutes = chargedMinutesIn(bill.seconds)
  const { card, caller, connected } = bill
  if (!card)
    consultCardFunds.money[caller] = Math.max(
      (consultCardFunds.money[caller] ?? 0) - chargedMinutes * toFen(bill.price),
      0,
    )
  const used = card && Math.min(chargedMinutes, getMinutesLeft(card))
  for (const paying of [card, card?.from]) if (paying) paying.left -= used!
  Object.assign(bill, { open: false, end: connected ? now() : '' })
}
/**
 * Ends phone calls that nobody has answered, when the caller or the professional hangs up or refuses. The app doesn't close the bills of
 * such calls.
 */
export const endUnansweredCalls = (...sides: Id[]) =>
  callBillsAndReviews.bills
    .filter(({ open, connected }) => open && !connected)
    .filter(({ caller, professional }) => [caller, professional].every(id => sides.some(side => sameId(side, id))))
    .forEach(closeBill)
/**
 * Ends phone calls whose caller has lost his connection for a whole minute, because his phone can't report the end of the call any more.
 */
export const endDisconnectedCalls = () =>
  callBillsAndReviews.bills
    .filter(
      ({ open, start, caller }) => open && start < ago(1, 'minute') && !wasInRoomSince(caller, Date.now() - 60000),
    )
    .forEach(closeBill)
/** Charges a phone call that was made on the platform's web page. The page counts the seconds itself. */
export function chargeCall(cardId: unknown, caller: Id, type: number, seconds: number) {
  const card = cardsHeldBy(caller).find(({ id }) => sameId(id, cardId))!
  const bill = createBill({ caller: Number(caller), professional: card.professional, card, type })
  closeBill(
    Object.assign(bill, { connected: true, seconds: Math.ceil(seconds), start: ago(Math.ceil(seconds), 'second') }),
  )
}
answer(callCalls.createBilling, ({ cardNo, cardId, skuId, type, roomId }, { user }) => {
  const refuse = (reason: string) => new Refusal(5002, reason, reason)
  const caller = Number(user.userId)
  const person = personOf(Math.floor(Number(skuId) / 10) - PLATFORM_CARD_PRODUCT_ID)
  if (!person || !offersPaidConsultations(person)) return refuse('对方未开通咨询服务')
  const ownPlatformCard = platformCard(caller)
  const isPlatform = ownPlatformCard.cardNo === cardNo && sameId(ownPlatformCard.consultCardId, cardId)
  const card = cardsHeldBy(caller).find(card => sameId(card.id, cardId) && cardNumberOf(card) === cardNo)
  if (!isPlatform && card?.professional !== person.userId) return refuse('咨询卡不存在')
  if ((isPlatform ? ownPlatformCard.surplusTime : getMinutesLeft(card!)) <= 0) return refuse('咨询卡余额不足')
  return createBill({ caller, professional: person.userId, card, type: Number(type), roomId }).id
})

const onBill = (endpoint: typeof callCalls.billing, run: (bill: CallBill) => void | Refusal) =>
  answer(endpoint, ({ billingId }, { user }) => {
    const bill = requireFound(findCallBill(billingId, user.userId), '账单不存在', 5003)
    return bill.open ? run(bill) : new Refusal(1005, '通话已结束')
  })
onBill(callCalls.getThrough, bill => {
  if (!bill.connected) Object.assign(bill, { connected: true, start: now() })
})
/** The app sends this request every ten seconds during a phone call. The sandbox counts the requests and needs no clock. */
onBill(callCalls.billing, bill => {
  if (chargedMinutesIn(bill.seconds + 10) > payableMinutes(bill)) return new Refusal(1007, '咨询卡余额不足')
  bill.seconds += 10
  if (payableMinutes(bill) - bill.seconds / 60 < 1) return new Refusal(1006, '咨询卡余额即将用完')
})
onBill(callCalls.billingHangup, closeBill)

answer(callCalls.informationCardComment, (review, { user }) => {
  requireFound(findCallBill(review.relation, user.userId), '通话不存在', 5003)
  if (callBillsAndReviews.reviews.some(({ relation }) => relation === review.relation))
    return new Refusal(5004, '已评价过')
  callBillsAndReviews.reviews.push(review)
})

/** Sample reviews of professionals: the stars, how many days ago, and the text. Each professional gets a third of the reviews. */
const opinions = parseTable<[string, string, string]>(`
5|2|讲得很清楚，半小时解决了困扰一周的问题。
5|1|先听我说完，再一条一条帮我理，很安心。
5|4|问得细，给的办法当天就用上了。
5|11|很专业，就是时间过得太快。
4|9|提前看了我发的资料，没有浪费一分钟。
5|16|第二次咨询了，还是一样耐心。
3|20|态度很好。
5|26|原来以为很复杂，十分钟就说明白了。
3|31|内容不错，希望晚上也能接听。`).map(([star, days, content]) => {
  return { star: Number(star), createTime: ago(Number(days)), content }
})
function reviewsOf(userId: Id, score?: unknown): ConsultComment[] {
  const newReviews = callBillsAndReviews.bills.flatMap(({ id, caller, professional, end }) => {
    const review = callBillsAndReviews.reviews.find(({ relation }) => sameId(relation, id))
    if (!review || !sameId(professional, userId)) return []
    const { star, content, reasonType } = review
    return [{ id, ...nameAndPortraitOf(caller), star, createTime: end.slice(0, 16), content: content || reasonType }]
  })
  const customers = [1002, 1005, 1105, 1102].filter(id => !sameId(id, userId))
  const former = opinions
    .filter((_, place) => place % 3 === Number(userId) % 3)
    .map((opinion, place) => ({ id: place + 1, ...nameAndPortraitOf(customers[place]!), ...opinion }))
  return [...newReviews, ...(consultServices.of[userId]?.former ? former : [])].filter(
    ({ star }) => !Number(score) || (Number(score) === 1) === star > 3,
  )
}
answerPublicly(consultServiceCountStar, ({ userId }) => {
  const [all, best] = [reviewsOf(userId).length, reviewsOf(userId, 1).length]
  const starRate = all ? `${Math.round((best / all) * 100)}%` : ''
  return { highlyRecommend: best, recommend: all - best, starRate }
})
answerPagePublicly(pageConsultServiceComment, query => reviewsOf(query.userId, query.score))
