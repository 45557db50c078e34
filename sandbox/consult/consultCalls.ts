// paid calls: whether a professional can be rung, and the bill that runs while one talks
import { sameId, type Id } from '@/utils/text/id'
import * as callCalls from '@/api/calls/call'
import { type ConsultComment, consultServiceCountStar, pageConsultServiceComment } from '@/api/card'
import { answer, need, openAnswer, openList, Refusal } from '../answers'
import { isInRoom } from '../calls/rooms'
import { faceOf, personOf } from '../shopping/catalogue'
import { book, platformCard } from './consult'
import { balance, heldBy, minutes, numberOf, offers, services, shopFor, type Card } from './consultCards'
import { fen } from '../shopping/products'
import { PLATFORM_CARD } from '../shopping/professionals'
import { table, world } from '../world'
import { ago, now } from '../clock'

export interface CallBill {
  id: number
  caller: number
  professional: number
  /** The shop that he earns it for. */
  storeId: number
  /** The card of minutes; none: the caller's platform card pays. */
  card?: Card
  /** 1 by voice, 2 by video. */
  type: number
  roomId?: string | number
  /** The professional has answered. */
  connected: boolean
  /** Yuan for a minute, as it was when it rang. */
  price: number
  seconds: number
  open: boolean
  start: string
  end: string
}
export const calls = world<{ bills: CallBill[]; reviews: callCalls.CallReview[] }>(() => ({ bills: [], reviews: [] }))
/** Who calls pays: the bill is his. */
export const ownBill = (id: Id, userId: Id) =>
  calls.bills.find(bill => sameId(bill.id, id) && sameId(bill.caller, userId))

answer(callCalls.checkServiceBusy, query => {
  const id = 'serviceUserId' in query ? query.serviceUserId : query.userId
  const talks = calls.bills.some(({ open, connected, professional }) => open && connected && sameId(professional, id))
  return services.of[String(id)]?.busy || talks ? new Refusal(5001, '对方正在通话中') : null
})
let rooms = 700000
answer(callCalls.getRoomInfo, () => ++rooms)

/** Below 30 seconds a call is free; then every started minute counts. */
export const minutesIn = (seconds: number) => (seconds < 30 ? 0 : Math.ceil(seconds / 60))
/** How many minutes the card still pays for; none once its owner has taken it back. */
function payable({ card, caller, price }: CallBill) {
  if (!card) return Math.floor((book.money[caller] ?? 0) / fen(price))
  return minutes.cards.includes(card) ? balance(card) : 0
}

function begin(call: Pick<CallBill, 'caller' | 'professional' | 'card' | 'type' | 'roomId'>) {
  const bill: CallBill = {
    ...call,
    storeId: shopFor(call.professional),
    id: 8100 + calls.bills.length + 1,
    connected: false,
    price: personOf(call.professional)!.perMinute!,
    seconds: 0,
    open: true,
    start: now(),
    end: '',
  }
  calls.bills.unshift(bill)
  return bill
}
function end(bill: CallBill) {
  const length = minutesIn(bill.seconds)
  const { card, caller, connected } = bill
  if (!card) book.money[caller] = Math.max((book.money[caller] ?? 0) - length * fen(bill.price), 0)
  const used = card && Math.min(length, balance(card))
  for (const paying of [card, card?.from]) if (paying) paying.left -= used!
  Object.assign(bill, { open: false, end: connected ? now() : '' })
}
/** A call that nobody has taken ends with the word of either side; then no phone closes its bill. */
export const endUnanswered = (...sides: Id[]) =>
  calls.bills
    .filter(({ open, connected }) => open && !connected)
    .filter(({ caller, professional }) => [caller, professional].every(id => sides.some(side => sameId(side, id))))
    .forEach(end)
/** Whose phone has gone in the middle of a call does not close it either. */
export const endLeftCalls = () =>
  calls.bills.filter(({ open, start, caller }) => open && start < ago(1, 'minute') && !isInRoom(caller)).forEach(end)
/** From the platform's web page, which counts the seconds itself. */
export function billCall(cardId: unknown, caller: Id, type: number, seconds: number) {
  const card = heldBy(caller).find(({ id }) => sameId(id, cardId))!
  const bill = begin({ caller: Number(caller), professional: card.professional, card, type })
  end(Object.assign(bill, { connected: true, seconds: Math.ceil(seconds), start: ago(Math.ceil(seconds), 'second') }))
}
answer(callCalls.createBilling, ({ cardNo, cardId, skuId, type, roomId }, { user }) => {
  const refuse = (reason: string) => new Refusal(5002, reason, reason)
  const caller = Number(user.userId)
  const person = personOf(Math.floor(Number(skuId) / 10) - PLATFORM_CARD)
  if (!person || !offers(person)) return refuse('对方未开通咨询服务')
  const own = platformCard(caller)
  const isPlatform = own.cardNo === cardNo && sameId(own.consultCardId, cardId)
  const card = heldBy(caller).find(card => sameId(card.id, cardId) && numberOf(card) === cardNo)
  if (!isPlatform && card?.professional !== person.userId) return refuse('咨询卡不存在')
  if ((isPlatform ? own.surplusTime : balance(card!)) <= 0) return refuse('咨询卡余额不足')
  return begin({ caller, professional: person.userId, card, type: Number(type), roomId }).id
})

const onBill = (endpoint: typeof callCalls.billing, run: (bill: CallBill) => void | Refusal) =>
  answer(endpoint, ({ billingId }, { user }) => {
    const bill = need(ownBill(billingId, user.userId), '账单不存在', 5003)
    return bill.open ? run(bill) : new Refusal(1005, '通话已结束')
  })
onBill(callCalls.getThrough, bill => {
  if (!bill.connected) Object.assign(bill, { connected: true, start: now() })
})
/** Each call stands for ten seconds, so that no clock runs. */
onBill(callCalls.billing, bill => {
  if (minutesIn(bill.seconds + 10) > payable(bill)) return new Refusal(1007, '咨询卡余额不足')
  bill.seconds += 10
  if (payable(bill) - bill.seconds / 60 < 1) return new Refusal(1006, '咨询卡余额即将用完')
})
onBill(callCalls.billingHangup, end)

answer(callCalls.informationCardComment, (review, { user }) => {
  need(ownBill(review.relation, user.userId), '通话不存在', 5003)
  if (calls.reviews.some(({ relation }) => relation === review.relation)) return new Refusal(5004, '已评价过')
  calls.reviews.push(review)
})

/** What customers had said before, with stars and days ago: every third of them about the same professional of old. */
const opinions = table<[string, string, string]>(`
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
  const own = calls.bills.flatMap(({ id, caller, professional, end }) => {
    const review = calls.reviews.find(({ relation }) => sameId(relation, id))
    if (!review || !sameId(professional, userId)) return []
    const { star, content, reasonType } = review
    return [{ id, ...faceOf(caller), star, createTime: end.slice(0, 16), content: content || reasonType }]
  })
  const customers = [1002, 1005, 1105, 1102].filter(id => !sameId(id, userId))
  const former = opinions
    .filter((_, place) => place % 3 === Number(userId) % 3)
    .map((opinion, place) => ({ id: place + 1, ...faceOf(customers[place]!), ...opinion }))
  return [...own, ...(services.of[userId]?.former ? former : [])].filter(
    ({ star }) => !Number(score) || (Number(score) === 1) === star > 3,
  )
}
openAnswer(consultServiceCountStar, ({ userId }) => {
  const [all, best] = [reviewsOf(userId).length, reviewsOf(userId, 1).length]
  const starRate = all ? `${Math.round((best / all) * 100)}%` : ''
  return { highlyRecommend: best, recommend: all - best, starRate }
})
openList(pageConsultServiceComment, query => reviewsOf(query.userId, query.score))
