import { once } from 'node:events'
import { afterAll, beforeEach, expect, test, vi } from 'vitest'
import WebSocket from 'ws'
import { billing, billingHangup, createBilling, getRoomInfo, getThrough, reject } from '@/api/calls/call'
import {
  callRecordList,
  consultancyAdd,
  getPlatformCardRetBalance,
  myConsultCallRecord,
  pageConsultService,
  retBalance,
} from '@/api/consult'
import { getStoreFinanceById } from '@/api/funds'
import { chatMsgSend, chatMsgUserList, messagePageList, robotAnswerSet } from '@/api/messages/message'
import { productAddSmOrder } from '@/api/shopping/shopping'
import { membersOf } from '../../sandbox/calls/rooms'
import { ago } from '../../sandbox/clock'
import { getConsultSkuId } from '../../sandbox/consult/consult'
import { callBillsAndReviews, endDisconnectedCalls } from '../../sandbox/consult/consultCalls'
import { paymentConfirmationEndpoint } from '../../sandbox/orders/cashier'
import { orderOf } from '../../sandbox/orders/orders'
import { commissions, sumCommissions } from '../../sandbox/partners/commissions'
import { startSandbox } from '../../sandbox/server'

const sandbox = await startSandbox()
beforeEach(() => sandbox.reset())
afterAll(() => sandbox.stop())

const page = { page: 1, limit: 99 }
interface Answer<Data> {
  code: number
  data: Data
}
/** Returns a function that sends requests with the login of this account. */
const as =
  (role: string) =>
  async <Data>({ method, path }: { method: string; path: string }, body: object = {}) => {
    const headers = { authorization: `bearer ${role}`, 'content-type': 'application/json' }
    const sent = method === 'GET' ? {} : { body: JSON.stringify(body) }
    return (await fetch(new URL(path, sandbox.origin), { method, headers, ...sent })).json() as Promise<Answer<Data>>
  }
const buyer = as('buyer')
const [owner, professional, leader, partner] = [as('owner'), as('professional'), as('leader'), as('partner')]
async function buy(skuId: number, redPacketId?: number) {
  const { data } = await buyer<{ orderId: number }>(productAddSmOrder, { skuId, quantity: 1, redPacketId })
  await buyer(paymentConfirmationEndpoint, { prepayid: String(data.orderId) })
  return orderOf(data.orderId)!
}
/** Calls a professional and talks for `steps` times ten seconds. Returns a function that hangs up. */
async function talk(card: object, steps: number) {
  const { data: billingId } = await buyer<number>(createBilling, { skuId: getConsultSkuId(1004), type: 1, ...card })
  if (steps) await buyer(getThrough, { billingId })
  for (let step = 0; step < steps; step++) await buyer(billing, { billingId })
  return () => buyer(billingHangup, { billingId })
}
const names = async (caller: typeof buyer, endpoint: { method: string; path: string }, body: object) =>
  (await caller<{ data: { userName?: string; title?: string }[] }>(endpoint, { ...page, ...body })).data.data.map(
    ({ userName, title }) => userName ?? title,
  )

test('a professional who has just published his service sells minutes, and his shop earns the price without the commissions', async () => {
  const funds = async () => (await owner<{ virtualUsableAmount: number }>(getStoreFinanceById)).data.virtualUsableAmount
  const before = await funds()
  const form = { executorId: 1301, price: 10, categoryName: '知识产权', businessDays: [] }
  expect(await buyer(consultancyAdd, form)).toMatchObject({ code: 4001 }) // the buyer does not belong to the professional's shop
  await leader(consultancyAdd, form)
  expect(await names(buyer, pageConsultService, { cardRelatesId: 62 })).toContain('陈嘉树')
  const order = await buy(6013012)
  expect(order).toMatchObject({ orderStatus: 230, payPrice: 540 })
  const shares = sumCommissions(commissions.entries.filter(({ businessNo }) => businessNo === order.orderNo))
  expect((await funds()) - before).toBeCloseTo(540 - shares)
  expect(await names(leader, messagePageList, { typeId: 2 })).toEqual(['您有新的订单'])
})

test('unused minutes are refunded after the call and their commissions taken back; a red packet is not refunded', async () => {
  const funds = async () =>
    (await professional<{ virtualUsableAmount: number }>(getStoreFinanceById)).data.virtualUsableAmount
  const card = { userId: 1002, cardId: 3001 }
  await buyer(retBalance, card)
  for (const minute of [6010040, 6010040]) await buy(minute) // these minutes are older than those of the next order, and a call uses the oldest minutes first
  const unpaid = await funds()
  const order = await buy(6010041)
  const earned = commissions.entries.filter(({ businessNo }) => businessNo === order.orderNo)
  expect(sumCommissions(earned)).toBeGreaterThan(0)
  const hangUp = await talk({ cardNo: 'ZX3001', cardId: 3001 }, 7)
  for (const caller of [buyer, professional]) expect(await caller(retBalance, card)).toMatchObject({ code: 4012 })
  await hangUp()
  expect(await professional(retBalance, card)).toMatchObject({ code: 200 })
  expect([sumCommissions(earned), await funds(), order.orderStatus]).toEqual([0, unpaid, 310])

  const refundable = async () =>
    (await buyer<{ rfSurplusTime: number }[]>(getPlatformCardRetBalance)).data.reduce(
      (sum, { rfSurplusTime }) => sum + rfSurplusTime,
      0,
    )
  const before = await refundable()
  expect((await buy(6000002, 61)).payPrice).toBe(182)
  expect((await refundable()) - before).toBe(182)
})

test('each call has its own room; a call that nobody answers is missed by the called person; calls with a shared card are listed for its owner, too', async () => {
  const rooms = await Promise.all([buyer, partner].map(caller => caller(getRoomInfo, { userId: 1004 })))
  expect(rooms[0]!.data).not.toBe(rooms[1]!.data)
  const missed = { type: 1 }
  const before = await names(professional, callRecordList, missed)
  await talk({ cardNo: 'ZX3004', cardId: 3004 }, 0)
  await professional(reject, { targetId: 1002 })
  expect(await names(professional, callRecordList, missed)).toEqual(['沈青禾', ...before])
  expect(await names(buyer, callRecordList, missed)).toEqual([])
  await (
    await talk({ cardNo: 'ZX3004', cardId: 3004 }, 4)
  )()
  expect(await names(partner, myConsultCallRecord, {})).toContain('沈青禾')
})

test('a professional and his shop have separate chats; his assistant answers, or says that it is off duty', async () => {
  const say = (toUserType: number, message: string, more = {}) =>
    buyer(chatMsgSend, { toUserId: 1004, toUserType, contentType: 1, action: 1, message, ...more })
  const messagesOf = async (toUserType: number) =>
    (
      await buyer<{ data: { message: string }[] }>(chatMsgUserList, { toUserId: 1004, toUserType, ...page })
    ).data.data.map(({ message }) => message)
  await say(0, '周末见', { listId: null })
  expect((await messagesOf(0))[0]).toBe('周末见')
  await say(1, '在吗', { listId: null })
  expect(await messagesOf(1)).toEqual(['您好，请问有什么可以帮您？', '在吗'])
  await professional(chatMsgSend, { toUserId: 1002, toUserType: 0, contentType: 1, message: '好', action: 0 })
  await say(0, '谢谢！！')
  expect((await messagesOf(0))[0]).toBe('不客气，有需要随时找我。')
  await professional(robotAnswerSet, { robotNumber: 'R1004', openSetting: 1, startTime: '00:00', endTime: '00:00' })
  await say(0, '谢谢！！')
  expect((await messagesOf(0))[0]).toMatch('不是AI助理的服务时间')
})

test('a call whose caller has lost his connection ends after a minute, not after some seconds', async () => {
  await talk({ cardNo: 'ZX3001', cardId: 3001 }, 1)
  const [bill] = callBillsAndReviews.bills
  bill!.start = ago(5, 'minute')
  const room = new WebSocket(`${sandbox.origin.replace('http', 'ws')}/sandbox/room/7/1002?userSig=sandbox-1002`)
  await once(room, 'open')
  expect(membersOf(7)).toEqual(['1002'])
  room.terminate()
  await vi.waitFor(() => expect(membersOf(7)).toEqual([]))
  endDisconnectedCalls()
  expect(bill!.open).toBe(true)
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 61000)
  endDisconnectedCalls()
  vi.restoreAllMocks()
  expect(bill!.open).toBe(false)
})
