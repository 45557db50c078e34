// The lists of paid phone calls and of purchases, for customers and for professionals
import dayjs from 'dayjs'
import { getCallRecord } from '@/api/calls/media'
import { consultServiceInfo } from '@/api/card'
import * as consultCalls from '@/api/consult'
import { consultCardBillingTalkInfo } from '@/api/funds'
import { listBillingRecord } from '@/api/orders/order'
import { multiplyYuan, sumYuan } from '@/utils/text/money'
import { formatMinutes, splitMinutes } from '@/utils/text/time'
import { sameId, type Id } from '@/utils/text/id'
import { userOf } from '../accounts'
import { answer, answerPage, requireFound, answerPublicly } from '../answers'
import { isCallRecorded } from '../calls/rooms'
import { sampleConsultationFor } from '../calls/transcripts'
import { nameAndPortraitOf, personOf } from '../shopping/catalogue'
import { consultCardFunds, consultServiceItemOf, rowOfMinuteCard as shownCard, type Purchase } from './consult'
import { callBillsAndReviews, chargedMinutesIn, type CallBill } from './consultCalls'
import {
  minuteCardById,
  cardsHeldBy,
  minuteCards,
  cardNumberOf,
  offersPaidConsultations,
  consultServices,
  shopIdOfProfessional,
  type MinuteCard,
} from './consultCards'
import { toFen } from '../shopping/products'
import { createSandboxData } from '../sandboxData'
import { formatTime } from '../clock'

type Call = CallBill & { recorded?: boolean }
type Cells = [number, number, number, number, number, number, number?, boolean?]
const call = ([id, caller, professional, type, length, daysAgo, cardId, recorded]: Cells): Call => {
  const start = dayjs().subtract(daysAgo, 'day').hour(15).minute(20).second(0)
  return {
    id,
    caller,
    professional,
    storeId: shopIdOfProfessional(professional),
    card: minuteCardById(cardId),
    type,
    connected: !!length,
    price: personOf(professional)!.perMinute!,
    seconds: length * 60,
    open: false,
    start: formatTime(start),
    end: length ? formatTime(start.add(length, 'minute')) : '',
    recorded,
  }
}
/** Sample phone calls of the past. If a call has no card of minutes, the money on the caller's platform card has paid for it. */
const past = createSandboxData<{ calls: Call[] }>(() => ({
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
const endedCalls = () => [...callBillsAndReviews.bills.filter(({ open }) => !open), ...past.calls]
const hasTranscript = ({ id, recorded }: Call) => recorded ?? isCallRecorded(id)

/** Returns the name and the picture of a user. Some lists read his name from `name`, others from `userName`. */
export const getNameAndPicture = (userId: Id) => {
  const { nickName: name, headImg } = nameAndPortraitOf(userId)
  return { name, userName: name, headImg }
}
const yuanLeft = (userId: Id) => (consultCardFunds.money[userId] ?? 0) / 100
const feeOf = ({ seconds, price }: Call) => multiplyYuan(price, chargedMinutesIn(seconds))
const dayOf = ({ start }: Call) => dayjs(start).format('MM月DD日 HH:mm')

/** Returns the time of the last phone call that was paid with this card, as text. */
export function formatLastUseTime(card: MinuteCard) {
  const last = endedCalls().find(call => call.connected && call.card === card)
  return last ? dayOf(last) : '暂未使用'
}

const otherParty = (call: Call, userId: Id) => (sameId(call.caller, userId) ? call.professional : call.caller)
const callsOf = (userId: Id, other?: Id) =>
  endedCalls().filter(
    call =>
      [call.caller, call.professional].some(id => sameId(id, userId)) &&
      (other === undefined || sameId(otherParty(call, userId), other)),
  )
/** Returns a phone call as a row of a list. `reader` is the user who reads the list. */
const callRow = (reader: Id) => (call: Call) => {
  const { id, caller, card, type, connected, price, seconds, start, end } = call
  const userId = otherParty(call, reader)
  return {
    id,
    userId,
    ...getNameAndPicture(userId),
    call: sameId(caller, reader),
    callTimeTxt: dayOf(call),
    type,
    status: connected ? 1 : -1,
    subStatus: connected ? 0 : 1,
    holdUser: offersPaidConsultations(personOf(userId)),
    cardType: card ? 1 : 0,
    skuPrice: price,
    startTime: connected ? start : '',
    endTime: end,
    talkTimeTxt: seconds < 60 ? `${seconds}秒` : formatMinutes(Math.ceil(seconds / 60)),
    consultFeeTxt: `${feeOf(call)}元`,
    hasServiceSummary: hasTranscript(call),
  }
}

answerPage(consultCalls.callRecordList, ({ type }, { user }) =>
  callsOf(user.userId)
    .filter(({ connected, professional }) => !type || (!connected && sameId(professional, user.userId)))
    .map(callRow(user.userId)),
)
answer(consultCalls.callUserDetailInfo, ({ userId }, { user }) => {
  const professional = personOf(userId)
  const [last] = callsOf(user.userId, userId)
  return {
    ...(offersPaidConsultations(professional) && consultServiceItemOf(professional!)),
    ...getNameAndPicture(userId),
    hasBusinessCard: !!userOf(userId)?.hasBusinessCard,
    lastTimeTxt: last ? dayOf(last) : '',
  }
})
answerPage(consultCalls.callRecordDetailList, ({ type, userId }, { user }) =>
  callsOf(user.userId, userId)
    .map(call => ({ ...callRow(user.userId)(call), surplusTime: yuanLeft(call.caller) }))
    .filter(({ call }) => !type || call === (type === 2)),
)
answerPage(consultCalls.myConsultCallRecord, (_, { user }) =>
  endedCalls()
    .filter(({ caller, card }) => [caller, card?.from?.holder].some(id => sameId(id, user.userId)))
    .map(call => {
      const { caller, professional, card } = call
      return {
        ...callRow(caller)(call),
        ...getNameAndPicture(caller),
        buyName: card ? getNameAndPicture(card.from?.holder ?? card.holder).name : '',
        toUserId: professional,
        saleName: getNameAndPicture(professional).name,
        surplusTimeTxt: card ? formatMinutes(card.left) : String(yuanLeft(caller)),
        consultFeeTxt: String(feeOf(call)),
      }
    }),
)

/** Lists the phone calls that were paid with a consultation card. */
answer(listBillingRecord, ({ cardNo }, { user }) => {
  const card = cardsHeldBy(user.userId).find(card => cardNumberOf(card) === cardNo)
  const { productName } = shownCard(requireFound(card, '咨询卡不存在'))
  return endedCalls()
    .filter(call => call.connected && [call.card, call.card?.from].includes(card))
    .map(({ type, seconds, start: startTime, end: endTime }) => {
      return { productName, type, duration: chargedMinutesIn(seconds), startTime, endTime }
    })
})
const transcriptOf = (call: Call) => sampleConsultationFor(personOf(call.professional)!.field)
/** Whether the user may read the transcript of a phone call: only somebody who took part in the call may. */
export const canReadTranscript = (userId: Id, transcript: string) =>
  callsOf(userId).some(call => hasTranscript(call) && transcriptOf(call) === transcript)
answer(getCallRecord, ({ billingId }, { user }) => {
  const found = callsOf(user.userId).find(call => hasTranscript(call) && sameId(call.id, billingId))
  const call = requireFound(found, '该通话没有服务纪要', 5003)
  const other = otherParty(call, user.userId)
  const { position = '', company: workUnit = '' } = personOf(other) ?? {}
  const id = transcriptOf(call)
  return {
    ...getNameAndPicture(other),
    position,
    workUnit,
    summaryTaskId: id,
    recordingUrl: `/files/transcripts/${id}/sound.mp3`,
  }
})

// --- purchases of consultation cards ---
/** Returns the purchase of a consultation card as a row of a list. */
const purchaseRow = (purchase: Purchase) => {
  const { buyer: userId, paid, minutes, time, orderNo } = purchase
  const card = minuteCardById(purchase.card)
  const toUserId = card?.professional ?? ''
  return {
    orderNo,
    userId,
    ...getNameAndPicture(userId),
    hasBusinessCard: !!userOf(userId)?.hasBusinessCard,
    toUserId,
    toUserName: getNameAndPicture(toUserId).name,
    cardType: card ? 1 : 0,
    payType: '微信支付',
    skuPrice: card ? paid / minutes : 0,
    orderPrice: paid,
    createTime: time,
    originalTimeTxt: formatMinutes(minutes),
    surplusTimeTxt: card ? formatMinutes(card.left) : String(yuanLeft(userId)),
  }
}
const purchasesOf = (isWanted: (buyer: Id, seller: Id) => boolean) =>
  consultCardFunds.purchases.map(purchaseRow).filter(({ userId, toUserId }) => isWanted(userId, toUserId))
answerPage(consultCalls.myConsultBuyRecord, (_, { user }) => purchasesOf(buyer => sameId(buyer, user.userId)))
answerPage(consultCalls.consultBuyRecordList, ({ userId }, { user }) =>
  purchasesOf((...sides) => sides.every(id => [user.userId, userId].some(one => sameId(one, id)))),
)

// --- phone calls and customers of a professional ---
const receivedCalls = (userId: Id) => endedCalls().filter(({ professional }) => sameId(professional, userId))
answerPage(consultCalls.myConsultCustomer, (_, { user }) => {
  const cards = minuteCards.cards.filter(({ professional, from }) => sameId(professional, user.userId) && !from)
  const calls = receivedCalls(user.userId)
  const holders = new Set([...cards.map(({ holder }) => holder), ...calls.map(({ caller }) => caller)])
  return [...holders].map(holdUserId => {
    const card = cards.find(({ holder }) => holder === holdUserId)
    const last = calls.find(({ caller }) => caller === holdUserId)
    const seconds = card ? card.left * 60 : (last?.seconds ?? 0)
    const { hours, minutes } = splitMinutes(seconds / 60)
    return {
      id: card?.id ?? 20000 + holdUserId,
      holdUserId,
      ...getNameAndPicture(holdUserId),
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
  receivedCalls(user.userId)
    .filter(({ caller, connected }) => connected && (!userId || sameId(caller, userId)))
    .map(call => ({ ...callRow(user.userId)(call), orderNo: `ZXXF${call.id}`, consultFee: feeOf(call) })),
)
answerPage(consultCalls.myConsultCustomerBuyRecord, (_, { user }) =>
  purchasesOf((_, seller) => sameId(seller, user.userId)),
)
answer(consultCalls.consultCardIncome, (_, { user }) => ({
  amount: sumYuan(receivedCalls(user.userId).map(feeOf)),
}))

answerPublicly(consultServiceInfo, ({ userId }, { user }) => {
  const person = personOf(userId)
  // a consultation service that is off sale is shown only to its owner
  const isVisible = offersPaidConsultations(person) || (!!person?.perMinute && sameId(userId, user.userId))
  const { former = 0 } = consultServices.of[userId] ?? {}
  const allCalls = receivedCalls(userId)
  const answered = former + allCalls.filter(({ connected }) => connected).length
  return {
    itemVO: isVisible ? consultServiceItemOf(person!) : null,
    consultNum: answered,
    responseRate: answered ? `${Math.round((answered / (former + allCalls.length)) * 100)}%` : '',
  }
})

// --- the income from a phone call: its fee without the platform's commission of 10 % ---
const incomeOf = (call: Call) => Math.round(toFen(feeOf(call)) * 0.9)
/**
 * Returns the phone calls that were paid with money from a platform card, each with the shop's income in fen. Calls that were paid with a
 * card of minutes are left out, because the shop received its income when it sold the minutes.
 */
export const callsPaidFromPlatformCard = (storeId: Id) =>
  endedCalls()
    .filter(call => sameId(call.storeId, storeId) && call.connected && !call.card && feeOf(call))
    .map(call => ({ id: call.id, at: call.end, income: incomeOf(call) }))
answer(consultCardBillingTalkInfo, ({ billingId }, { user }) => {
  const found = receivedCalls(user.userId).find(({ id }) => sameId(id, billingId))
  const call = requireFound(found, '账单不存在', 5003)
  const { cardType, talkTimeTxt } = callRow(user.userId)(call)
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
