// calls and purchases as both sides read them
import dayjs from 'dayjs'
import { getCallRecord } from '@/api/calls/media'
import { consultServiceInfo } from '@/api/card'
import {
  callRecordDetailList,
  callRecordList,
  callUserDetailInfo,
  consultBuyRecordList,
  consultCardIncome,
  myConsultBuyRecord,
  myConsultCallRecord,
  myConsultCustomer,
  myConsultCustomerBuyRecord,
  myConsultCustomerCallRecord,
} from '@/api/consult'
import { consultCardBillingTalkInfo } from '@/api/funds'
import { listBillingRecord } from '@/api/orders/order'
import { minutesText, splitMinutes } from '@/utils/text/time'
import { sameId, type Id } from '@/utils/text/id'
import { userOf } from '../accounts'
import { answer, answerPage, openAnswer, Refusal } from '../answers'
import { isRecorded } from '../calls/rooms'
import { faceOf, personOf } from '../shopping/catalogue'
import { book, serviceItem, type Purchase } from './consult'
import { calls, minutesIn, type CallBill } from './consultCalls'
import { heldBy, minutes, numberOf, offers, services, shown as shownCard, type Card } from './consultCards'
import { fen } from '../shopping/products'
import { world } from '../world'
import { writtenTime } from '../clock'

type Talk = Pick<
  CallBill,
  'id' | 'caller' | 'professional' | 'type' | 'connected' | 'price' | 'seconds' | 'start' | 'end'
> & {
  /** None: the platform card paid. */
  cardId?: number
  recorded?: boolean
}
type Cells = [number, number, number, number, number, number, number?, boolean?]
const talk = ([id, caller, professional, type, length, daysAgo, cardId, recorded]: Cells): Talk => {
  const start = dayjs().subtract(daysAgo, 'day').hour(15).minute(20).second(0)
  const times = { start: writtenTime(start), end: length ? writtenTime(start.add(length, 'minute')) : '' }
  const price = personOf(professional)!.perMinute!
  return {
    id,
    caller,
    professional,
    type,
    connected: !!length,
    price,
    seconds: length * 60,
    cardId,
    recorded,
    ...times,
  }
}
/** What was called before the sandbox started. */
const past = world<{ talks: Talk[] }>(() => ({
  talks: [
    talk([8009, 1002, 1004, 1, 0, 1, 3001]),
    talk([8008, 1003, 1004, 2, 12, 2]),
    talk([8007, 1002, 1004, 1, 95, 3, 3001, true]),
    talk([8006, 1002, 1103, 1, 4, 5]),
    talk([8005, 1002, 1003, 1, 30, 6, 3002]),
    talk([8004, 1002, 1004, 2, 80, 12, 3001, true]),
    talk([8003, 1005, 1004, 2, 75, 16, 3005, true]),
    talk([8002, 1002, 1101, 1, 30, 30, 3003]),
  ],
}))
const talks = () => [
  ...calls.bills
    .filter(({ open }) => !open)
    .map(({ card, ...bill }): Talk => ({ ...bill, cardId: card?.id, recorded: isRecorded(bill.id) })),
  ...past.talks,
]

export const person = (userId: Id) => {
  const { nickName: name, headImg } = faceOf(userId)
  return { name, headImg }
}
const cardOf = (id?: number): Card | undefined => minutes.cards.find(card => card.id === id)
const yuanLeft = (userId: Id) => (book.money[userId] ?? 0) / 100
const lengthOf = ({ seconds }: Talk) => (seconds < 60 ? `${seconds}秒` : minutesText(Math.ceil(seconds / 60)))
const feeOf = ({ seconds, price }: Talk) => minutesIn(seconds) * price
export const orderNo = ({ orderNo, id }: Purchase) => orderNo ?? `YDZX2026000${id}`

const shown = (call: Talk, other: number) => ({
  id: call.id,
  ...person(other),
  cardType: call.cardId ? 1 : 0,
  skuPrice: call.price,
  startTime: call.connected ? call.start : '',
  endTime: call.end,
  talkTimeTxt: lengthOf(call),
  hasServiceSummary: !!call.recorded,
})
const otherOf = (call: Talk, userId: Id) => (sameId(call.caller, userId) ? call.professional : call.caller)
const between = (userId: Id, other?: Id) =>
  talks().filter(
    call =>
      [call.caller, call.professional].some(id => sameId(id, userId)) &&
      (other === undefined || sameId(otherOf(call, userId), other)),
  )

answerPage(callRecordList, ({ type }, { user }) =>
  between(user.userId)
    .filter(({ connected }) => !type || !connected)
    .map(call => {
      const userId = otherOf(call, user.userId)
      const { name: userName, headImg } = person(userId)
      return {
        userId,
        userName,
        headImg,
        type: call.type,
        subStatus: call.connected ? 0 : 1,
        call: sameId(call.caller, user.userId),
        callTimeTxt: dayjs(call.start).format('MM月DD日 HH:mm'),
        holdUser: offers(personOf(userId)),
      }
    }),
)
answer(callUserDetailInfo, ({ userId }, { user }) => {
  const professional = personOf(userId)
  const { name, headImg } = person(userId)
  const last = between(user.userId, userId)[0]
  return {
    ...(offers(professional) && serviceItem(professional!)),
    userName: name,
    headImg,
    hasBusinessCard: !!userOf(userId)?.hasBusinessCard,
    lastTimeTxt: last ? dayjs(last.start).format('MM月DD日 HH:mm') : '',
  }
})
answerPage(callRecordDetailList, ({ type, userId }, { user }) =>
  between(user.userId, userId)
    .filter(({ caller }) => !type || sameId(caller, user.userId) === (type === 2))
    .map(call => ({
      ...shown(call, otherOf(call, user.userId)),
      status: call.connected ? 1 : -1,
      call: sameId(call.caller, user.userId),
      callTimeTxt: dayjs(call.start).format('MM月DD日 HH:mm'),
      consultFeeTxt: `${feeOf(call)}元`,
      surplusTime: yuanLeft(call.caller),
    })),
)
answerPage(myConsultCallRecord, (_, { user }) =>
  talks()
    .filter(({ caller }) => sameId(caller, user.userId))
    .map(call => {
      const card = cardOf(call.cardId)
      return {
        ...shown(call, call.caller),
        status: call.connected ? 1 : -1,
        buyName: card ? person(card.from?.holder ?? card.holder).name : '',
        toUserId: call.professional,
        saleName: person(call.professional).name,
        surplusTimeTxt: card ? minutesText(card.left) : String(yuanLeft(user.userId)),
        consultFeeTxt: String(feeOf(call)),
      }
    }),
)

/** What a card was used for. */
answer(listBillingRecord, ({ cardNo }, { user }) => {
  const card = heldBy(user.userId).find(card => numberOf(card) === cardNo)
  if (!card) return new Refusal(4001, '咨询卡不存在')
  const { productName } = shownCard(card)
  return talks()
    .filter(({ cardId, connected }) => connected && cardId === card.id)
    .map(({ type, seconds, start: startTime, end: endTime }) => {
      return { productName, type, duration: minutesIn(seconds), startTime, endTime }
    })
})
/** What was said in a call; who took part in it may read it. */
answer(getCallRecord, ({ billingId }, { user, origin }) => {
  const call = between(user.userId).find(({ id, recorded }) => recorded && sameId(id, billingId))
  if (!call) return new Refusal(5003, '该通话没有服务纪要')
  const other = otherOf(call, user.userId)
  const { name: userName, headImg } = person(other)
  const { position = '', company: workUnit = '' } = personOf(other) ?? {}
  return { userName, headImg, position, workUnit, summaryTaskId: 'call', recordingUrl: `${origin}/files/yx/call.mp3` }
})

// --- purchases ---
const bought = (purchase: Purchase) => {
  const card = cardOf(purchase.card)
  return {
    orderNo: orderNo(purchase),
    cardType: card ? 1 : 0,
    skuPrice: card ? purchase.paid / purchase.minutes : 0,
    orderPrice: purchase.paid,
    createTime: purchase.time,
    originalTimeTxt: minutesText(purchase.minutes),
    surplusTimeTxt: card ? minutesText(card.left) : String(yuanLeft(purchase.buyer)),
  }
}
const sellerOf = ({ card }: Purchase) => cardOf(card)?.professional
answerPage(myConsultBuyRecord, (_, { user }) =>
  book.purchases
    .filter(({ buyer }) => sameId(buyer, user.userId))
    .map(purchase => {
      const toUserId = sellerOf(purchase) ?? ''
      return { ...bought(purchase), toUserId, toUserName: toUserId ? person(toUserId).name : '' }
    }),
)
answerPage(consultBuyRecordList, ({ userId }, { user }) =>
  book.purchases
    .filter(purchase =>
      [
        [purchase.buyer, sellerOf(purchase)],
        [sellerOf(purchase), purchase.buyer],
      ].some(([one, other]) => sameId(one, user.userId) && sameId(other, userId)),
    )
    .map(purchase => ({
      ...bought(purchase),
      userId: purchase.buyer,
      userName: person(purchase.buyer).name,
      hasBusinessCard: !!userOf(purchase.buyer)?.hasBusinessCard,
    })),
)

// --- the professional's side ---
const served = (userId: Id) => talks().filter(({ professional }) => sameId(professional, userId))
answerPage(myConsultCustomer, (_, { user }) => {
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
answerPage(myConsultCustomerCallRecord, ({ userId }, { user }) =>
  served(user.userId)
    .filter(({ caller, connected }) => connected && (!userId || sameId(caller, userId)))
    .map(call => ({ ...shown(call, call.caller), orderNo: `ZXXF${call.id}`, consultFee: feeOf(call) })),
)
answerPage(myConsultCustomerBuyRecord, (_, { user }) =>
  book.purchases
    .filter(purchase => sameId(sellerOf(purchase), user.userId))
    .map(purchase => ({ ...bought(purchase), ...person(purchase.buyer), payType: '微信支付' })),
)
answer(consultCardIncome, (_, { user }) => ({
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
const incomeOf = (call: Talk) => Math.round(fen(feeOf(call)) * 0.9)
/** For the shop's ledger, in whole fen; minutes of a card are paid when they are bought. */
export const paidCalls = (professional: Id) =>
  served(professional)
    .filter(call => call.connected && !call.cardId && feeOf(call))
    .map(call => ({ id: call.id, at: call.end, income: incomeOf(call) }))
answer(consultCardBillingTalkInfo, ({ billingId }, { user }) => {
  const call = served(user.userId).find(({ id }) => sameId(id, billingId))
  if (!call) return new Refusal(5003, '账单不存在')
  return {
    cardType: call.cardId ? 1 : 0,
    avgPrice: call.price,
    startTime: call.start,
    endTime: call.end,
    talkTime: lengthOf(call),
    talkFee: feeOf(call),
    avgPlatformCommission: '10%',
    talkIncome: incomeOf(call) / 100,
  }
})
