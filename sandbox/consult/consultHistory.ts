// calls and purchases as both sides read them
import dayjs from 'dayjs'
import { getCallRecord } from '@/api/calls/media'
import { consultServiceInfo } from '@/api/card'
import * as consultCalls from '@/api/consult'
import { consultCardBillingTalkInfo } from '@/api/funds'
import { listBillingRecord } from '@/api/orders/order'
import { minutesText, splitMinutes } from '@/utils/text/time'
import { sameId, type Id } from '@/utils/text/id'
import { userOf } from '../accounts'
import { answer, answerPage, need, openAnswer } from '../answers'
import { isRecorded } from '../calls/rooms'
import { consultationWith } from '../calls/transcripts'
import { faceOf, personOf } from '../shopping/catalogue'
import { book, serviceItem, shown as shownCard, type Purchase } from './consult'
import { calls, minutesIn, type CallBill } from './consultCalls'
import { cardOf, heldBy, minutes, numberOf, offers, services, shopFor, type Card } from './consultCards'
import { fen } from '../shopping/products'
import { world } from '../world'
import { writtenTime } from '../clock'

type Call = CallBill & { recorded?: boolean }
type Cells = [number, number, number, number, number, number, number?, boolean?]
const call = ([id, caller, professional, type, length, daysAgo, cardId, recorded]: Cells): Call => {
  const start = dayjs().subtract(daysAgo, 'day').hour(15).minute(20).second(0)
  return {
    id,
    caller,
    professional,
    storeId: shopFor(professional),
    card: cardOf(cardId),
    type,
    connected: !!length,
    price: personOf(professional)!.perMinute!,
    seconds: length * 60,
    open: false,
    start: writtenTime(start),
    end: length ? writtenTime(start.add(length, 'minute')) : '',
    recorded,
  }
}
/** What was called before the sandbox started; without a card the platform card paid. */
const past = world<{ calls: Call[] }>(() => ({
  calls: [
    call([8009, 1002, 1004, 1, 0, 1, 3001]),
    call([8008, 1003, 1004, 2, 12, 2]),
    call([8007, 1002, 1004, 1, 95, 3, 3001, true]),
    call([8006, 1002, 1103, 1, 4, 5, undefined, true]),
    call([8005, 1002, 1003, 1, 30, 6, 3002]),
    call([8004, 1002, 1004, 2, 80, 12, 3001, true]),
    call([8003, 1005, 1004, 2, 75, 16, 3005, true]),
    call([8002, 1002, 1101, 1, 30, 30, 3003, true]),
  ],
}))
const talks = () => [...calls.bills.filter(({ open }) => !open), ...past.calls]
const hasText = ({ id, recorded }: Call) => recorded ?? isRecorded(id)

/** Some lists want his `name`, others his `userName`. */
export const person = (userId: Id) => {
  const { nickName: name, headImg } = faceOf(userId)
  return { name, userName: name, headImg }
}
const yuanLeft = (userId: Id) => (book.money[userId] ?? 0) / 100
const feeOf = ({ seconds, price }: Call) => minutesIn(seconds) * price
const dayOf = ({ start }: Call) => dayjs(start).format('MM月DD日 HH:mm')

export function lastUse(card: Card) {
  const last = talks().find(call => call.connected && call.card === card)
  return last ? dayOf(last) : '暂未使用'
}

const otherOf = (call: Call, userId: Id) => (sameId(call.caller, userId) ? call.professional : call.caller)
const between = (userId: Id, other?: Id) =>
  talks().filter(
    call =>
      [call.caller, call.professional].some(id => sameId(id, userId)) &&
      (other === undefined || sameId(otherOf(call, userId), other)),
  )
/** A call as all lists of this user show it. */
const shown = (reader: Id) => (call: Call) => {
  const { id, caller, card, type, connected, price, seconds, start, end } = call
  const userId = otherOf(call, reader)
  return {
    id,
    userId,
    ...person(userId),
    call: sameId(caller, reader),
    callTimeTxt: dayOf(call),
    type,
    status: connected ? 1 : -1,
    subStatus: connected ? 0 : 1,
    holdUser: offers(personOf(userId)),
    cardType: card ? 1 : 0,
    skuPrice: price,
    startTime: connected ? start : '',
    endTime: end,
    talkTimeTxt: seconds < 60 ? `${seconds}秒` : minutesText(Math.ceil(seconds / 60)),
    consultFeeTxt: `${feeOf(call)}元`,
    hasServiceSummary: hasText(call),
  }
}

answerPage(consultCalls.callRecordList, ({ type }, { user }) =>
  between(user.userId)
    .filter(({ connected, professional }) => !type || (!connected && sameId(professional, user.userId)))
    .map(shown(user.userId)),
)
answer(consultCalls.callUserDetailInfo, ({ userId }, { user }) => {
  const professional = personOf(userId)
  const [last] = between(user.userId, userId)
  return {
    ...(offers(professional) && serviceItem(professional!)),
    ...person(userId),
    hasBusinessCard: !!userOf(userId)?.hasBusinessCard,
    lastTimeTxt: last ? dayOf(last) : '',
  }
})
answerPage(consultCalls.callRecordDetailList, ({ type, userId }, { user }) =>
  between(user.userId, userId)
    .map(call => ({ ...shown(user.userId)(call), surplusTime: yuanLeft(call.caller) }))
    .filter(({ call }) => !type || call === (type === 2)),
)
answerPage(consultCalls.myConsultCallRecord, (_, { user }) =>
  talks()
    .filter(({ caller, card }) => [caller, card?.from?.holder].some(id => sameId(id, user.userId)))
    .map(call => {
      const { caller, professional, card } = call
      return {
        ...shown(caller)(call),
        ...person(caller),
        buyName: card ? person(card.from?.holder ?? card.holder).name : '',
        toUserId: professional,
        saleName: person(professional).name,
        surplusTimeTxt: card ? minutesText(card.left) : String(yuanLeft(caller)),
        consultFeeTxt: String(feeOf(call)),
      }
    }),
)

/** What a card was used for. */
answer(listBillingRecord, ({ cardNo }, { user }) => {
  const card = heldBy(user.userId).find(card => numberOf(card) === cardNo)
  const { productName } = shownCard(need(card, '咨询卡不存在'))
  return talks()
    .filter(call => call.connected && [call.card, call.card?.from].includes(card))
    .map(({ type, seconds, start: startTime, end: endTime }) => {
      return { productName, type, duration: minutesIn(seconds), startTime, endTime }
    })
})
const textOf = (call: Call) => consultationWith(personOf(call.professional)!.field)
/** Who took part in a call may read what was said. */
export const mayRead = (userId: Id, text: string) =>
  between(userId).some(call => hasText(call) && textOf(call) === text)
answer(getCallRecord, ({ billingId }, { user }) => {
  const found = between(user.userId).find(call => hasText(call) && sameId(call.id, billingId))
  const call = need(found, '该通话没有服务纪要', 5003)
  const other = otherOf(call, user.userId)
  const { position = '', company: workUnit = '' } = personOf(other) ?? {}
  const id = textOf(call)
  return { ...person(other), position, workUnit, summaryTaskId: id, recordingUrl: `/files/transcripts/${id}/sound.mp3` }
})

// --- purchases ---
/** A purchase as all lists show it. */
const bought = (purchase: Purchase) => {
  const { buyer: userId, paid, minutes, time, orderNo } = purchase
  const card = cardOf(purchase.card)
  const toUserId = card?.professional ?? ''
  return {
    orderNo,
    userId,
    ...person(userId),
    hasBusinessCard: !!userOf(userId)?.hasBusinessCard,
    toUserId,
    toUserName: person(toUserId).name,
    cardType: card ? 1 : 0,
    payType: '微信支付',
    skuPrice: card ? paid / minutes : 0,
    orderPrice: paid,
    createTime: time,
    originalTimeTxt: minutesText(minutes),
    surplusTimeTxt: card ? minutesText(card.left) : String(yuanLeft(userId)),
  }
}
const purchasesOf = (isMeant: (buyer: Id, seller: Id) => boolean) =>
  book.purchases.map(bought).filter(({ userId, toUserId }) => isMeant(userId, toUserId))
answerPage(consultCalls.myConsultBuyRecord, (_, { user }) => purchasesOf(buyer => sameId(buyer, user.userId)))
answerPage(consultCalls.consultBuyRecordList, ({ userId }, { user }) =>
  purchasesOf((...sides) => sides.every(id => [user.userId, userId].some(one => sameId(one, id)))),
)

// --- the professional's side ---
const served = (userId: Id) => talks().filter(({ professional }) => sameId(professional, userId))
answerPage(consultCalls.myConsultCustomer, (_, { user }) => {
  const cards = minutes.cards.filter(({ professional, from }) => sameId(professional, user.userId) && !from)
  const lasts = served(user.userId)
  const holders = new Set([...cards.map(({ holder }) => holder), ...lasts.map(({ caller }) => caller)])
  return [...holders].map(holdUserId => {
    const card = cards.find(({ holder }) => holder === holdUserId)
    const last = lasts.find(({ caller }) => caller === holdUserId)
    const seconds = card ? card.left * 60 : (last?.seconds ?? 0)
    const { hours, minutes } = splitMinutes(seconds / 60)
    return {
      id: card?.id ?? 20000 + holdUserId,
      holdUserId,
      ...person(holdUserId),
      type: 0,
      cardType: card ? 1 : 0,
      surplusTime: card?.left ?? 0,
      originalTime: card?.bought ?? 0,
      surplusTimeVO: { hours, minute: minutes, second: seconds % 60 },
      updateTime: last?.start ?? '',
    }
  })
})
answerPage(consultCalls.myConsultCustomerCallRecord, ({ userId }, { user }) =>
  served(user.userId)
    .filter(({ caller, connected }) => connected && (!userId || sameId(caller, userId)))
    .map(call => ({ ...shown(user.userId)(call), orderNo: `ZXXF${call.id}`, consultFee: feeOf(call) })),
)
answerPage(consultCalls.myConsultCustomerBuyRecord, (_, { user }) =>
  purchasesOf((_, seller) => sameId(seller, user.userId)),
)
answer(consultCalls.consultCardIncome, (_, { user }) => ({
  amount: served(user.userId).reduce((sum, call) => sum + feeOf(call), 0),
}))

openAnswer(consultServiceInfo, ({ userId }, { user }) => {
  const person = personOf(userId)
  // a service that is off sale is there for its owner only
  const shows = offers(person) || (!!person?.perMinute && sameId(userId, user.userId))
  const { former = 0 } = services.of[userId] ?? {}
  const all = served(userId)
  const answered = former + all.filter(({ connected }) => connected).length
  return {
    itemVO: shows ? serviceItem(person!) : null,
    consultNum: answered,
    responseRate: answered ? `${Math.round((answered / (former + all.length)) * 100)}%` : '',
  }
})

// --- what a call earns: the fee without the platform's tenth ---
const incomeOf = (call: Call) => Math.round(fen(feeOf(call)) * 0.9)
/** For the shop's ledger, in whole fen: what money has paid on the platform card, not on one of minutes. */
export const paidCalls = (storeId: Id) =>
  talks()
    .filter(call => sameId(call.storeId, storeId) && call.connected && !call.card && feeOf(call))
    .map(call => ({ id: call.id, at: call.end, income: incomeOf(call) }))
answer(consultCardBillingTalkInfo, ({ billingId }, { user }) => {
  const found = served(user.userId).find(({ id }) => sameId(id, billingId))
  const call = need(found, '账单不存在', 5003)
  const { cardType, talkTimeTxt } = shown(user.userId)(call)
  return {
    cardType,
    avgPrice: call.price,
    startTime: call.start,
    endTime: call.end,
    talkTime: talkTimeTxt,
    talkFee: feeOf(call),
    avgPlatformCommission: '10%',
    talkIncome: incomeOf(call) / 100,
  }
})
