// what the app asks for at start, and the parts that all screens share: payment, calls
import {
  addRecordFunction,
  behaviorFun,
  getAuditSwitch,
  getOpenId,
  getTencentId,
  orderPayment,
  payOrderQuery,
  queryCardAndStore,
  queryMyStore,
} from '@/api/basics'
import {
  accept,
  agreeRecording,
  busy,
  cancel,
  closeRecording,
  hangup,
  join,
  mobilePush,
  recording,
  refuseRecording,
  reject,
  webrtcVideo,
  webrtcVoice,
} from '@/api/calls/call'
import type { MyStoreInfo } from '@/api/shop/shop'
import { TargetKind } from '@/api/works/works'
import { answer, done, open, Refusal, Whole } from './answers'
import { setMark } from './marks'
import { catalogue, type OpenedShop } from './shopping/catalogue'
import { signal } from './sockets'
import { world } from './world'

answer(getTencentId, () => ({ sdkAppID: 1400000000 }))
answer(getAuditSwitch, () => [
  { id: 1, text: 'IOS', value: 1, values: 1 },
  { id: 2, text: 'huawei_audit_flag', value: 0, values: 0 },
])
answer(addRecordFunction, ({ actionKey, targetId }, { user }) => {
  if (actionKey === 'FindDetail-001' && user.userId) setMark('see', user.userId, TargetKind.work, targetId!, true)
  return null
})
done(behaviorFun)
open(getTencentId, getAuditSwitch, addRecordFunction, behaviorFun)

// --- the user's shop ---
/** Somebody's place in a shop. What the shop itself is, stands in its record. */
export interface Place extends Pick<MyStoreInfo, 'shopkeeper' | 'storeStatus' | 'subStatus' | 'orderId'> {
  storeId: number
  /** In the catalogue once the shop has opened. */
  shop: OpenedShop
}
export const shops = world<{ mine: Record<string, Place> }>({
  full: () => ({
    mine: Object.fromEntries(
      catalogue.shops.flatMap(shop => {
        const place = { storeId: shop.storeId, shop, shopkeeper: 1, storeStatus: 1, subStatus: 0 } as const
        const staff = shop.storeId === 301 ? [1301, 1302] : []
        return [[shop.userId, place], ...staff.map(member => [member, { ...place, shopkeeper: 0 }])]
      }),
    ),
  }),
  empty: () => ({ mine: {} }),
})
/** Somebody's shop as the app's records tell it. */
export const storeInfoOf = (userId: string | number): MyStoreInfo | undefined => {
  if (!shops.mine[userId]) return undefined
  const { shop, ...place } = shops.mine[userId]
  return { ...place, name: shop.name, img: shop.img, storeVersion: shop.storeVersion }
}
/** Whether the shop is there; while its opening waits for money or a review it is not. */
export const hasShop = (userId: string | number) => (shops.mine[userId]?.storeStatus ?? 0) > 0
answer(queryMyStore, (_, { user }) => {
  const shop = storeInfoOf(user.userId)
  const { hasBusinessCard, nickName: name, position } = user
  return shop ? { ...shop, ...(hasBusinessCard && { myBusinessCard: { name, position } }) } : null
})
answer(queryCardAndStore, (_, { user }) => ({
  hasBusinessCard: user.hasBusinessCard,
  hasStore: hasShop(user.userId),
  consultService: user.role === 'professional',
  businessCardName: user.hasBusinessCard ? user.nickName : '',
  businessCardHeadImg: user.headImg,
}))

// --- payment ---
const cash = world({ full: () => ({ paid: new Set<string>() }), empty: () => ({ paid: new Set<string>() }) })
const listeners: ((orderId: string) => void)[] = []
/** Runs once an order has been paid. */
export const onPaid = (run: (orderId: string) => void) => listeners.push(run)

/** Why an order cannot be paid; each subject knows its own orders. */
export const unpayable: ((orderId: string) => string | undefined)[] = []

answer(orderPayment, (order, { origin }) => {
  const { orderId, wayCode } = order as unknown as { orderId: string; wayCode: string }
  const reason = unpayable.map(check => check(String(orderId))).find(Boolean)
  if (reason) return new Refusal(4008, reason)
  if (wayCode === 'WX_NATIVE') return { payData: `${origin}/files/yx/qrcode.png`, payOrderId: String(orderId) }
  const payData = {
    appId: 'wx',
    partnerId: 'sandbox',
    prepayId: String(orderId),
    package: 'Sign=WXPay',
    nonceStr: '0',
    timeStamp: '0',
    sign: '0',
  }
  return { payData: JSON.stringify(payData), payOrderId: String(orderId) }
})
answer(getOpenId, (_, { user }) => `wx-${user.userId}`)
answer(payOrderQuery, ({ payOrderId }) => (cash.paid.has(String(payOrderId)) ? null : new Refusal(4002, '订单未支付')))
/** The cashier of the browser's payment stand-in. */
export const cashier = { method: 'POST', path: '/sandbox/cashier' } as never
answer<{ prepayid: string }, null, object>(cashier, ({ prepayid }) => {
  cash.paid.add(prepayid)
  listeners.forEach(run => run(prepayid))
  return null
})
open(cashier)

// --- calls: each step goes on to the other party ---
const steps = [
  [accept, 902],
  [reject, 903],
  [busy, 904],
  [hangup, 905],
  [cancel, 906],
  [recording, 928],
  [agreeRecording, 929],
  [refuseRecording, 930],
  [closeRecording, 931],
] as const
steps.forEach(([endpoint, action]) =>
  answer(endpoint, ({ targetId }, { user }) => {
    signal(targetId, action, user.userId)
    return null
  }),
)
answer(join, (_, { token }) => new Whole({ code: 200, token: `call-${token}` }))
const invitations = [
  [webrtcVoice, 900],
  [webrtcVideo, 901],
] as const
invitations.forEach(([endpoint, action]) =>
  answer(endpoint, ({ targetId, ...card }, { user }) => {
    signal(targetId, action, user.userId, card)
    return null
  }),
)
done(mobilePush)
