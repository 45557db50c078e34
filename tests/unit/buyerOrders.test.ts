import { expect, test } from 'vitest'
import type { UserMinutesCard } from '@/api/consult'
import {
  getBuyerActions,
  type BuyerOrder,
  type BuyerButton,
  type OrderPageKind,
} from '@/components/shopping/buyerActions'
import { toSharedCard, type SharedCardLimits } from '@/areas/orders/myOrders/cardShare'
import { formatMinutes, splitMinutes } from '@/utils/text/time'
import './uni'

const order = (more: object) =>
  ({
    orderStatus: 100,
    orderType: 0,
    businessType: 0,
    orderProperty: 1,
    disputeType: 0,
    refundStatus: 0,
    items: [{ deliveryMethod: '4' }],
    ...more,
  }) as BuyerOrder
/** Returns the labels of the buttons. The button for the buyer's next step has a star. */
const labelsOf = (choices: BuyerButton[]) => choices.map(({ label, primary }) => label + (primary ? '*' : '')).join(' ')

const goods = { orderProperty: 2 }
const job = { businessType: 3, orderType: 2 }
const atOnce = { refundStatus: 1 }
const onRequest = { refundStatus: 2 }
test.each<[OrderPageKind, number, object, string, string]>([
  ['orders', 100, {}, '修改交付方式 取消订单 继续付款*', ''],
  ['orders', 100, { payType: 8, items: [{ deliveryMethod: '2' }] }, '取消订单 对公转账*', ''],
  ['jobs', 100, { payType: 8, items: [{ deliveryMethod: '0' }] }, '取消订单 继续付款*', ''],
  ['jobs', 100, atOnce, '取消订单 继续付款* 退款', ''],
  ['orders', 110, { orderType: 1 }, '删除订单', ''],
  ['orders', 200, atOnce, '退款 催单 再来一单*', '修改交付方式'],
  ['orders', 200, { ...atOnce, disputeType: 1 }, '催单 再来一单*', '修改交付方式'],
  ['orders', 200, { ...goods, ...onRequest }, '申请退款 催单 再来一单*', ''],
  ['jobs', 200, { ...job, ...onRequest }, '申请退款 催单', ''],
  ['orders', 210, goods, '查看物流 再来一单 确认收货*', ''],
  ['jobs', 210, { ...job, ...onRequest }, '确认完成*', '申请退款'],
  ['orders', 220, { ...goods, ...atOnce }, '立即评价* 再来一单', '查看物流 开发票 退款 删除订单'],
  ['jobs', 220, { ...job, orderProperty: 3 }, '去咨询 立即评价*', '删除订单'],
  ['orders', 230, { invoiceStatus: 0 }, '删除订单 再来一单*', '开票中'],
  ['orders', 230, { businessType: 3, invoiceStatus: 1 }, '删除订单', '查看发票'],
  ['jobs', 230, { ...job, ...onRequest }, '申请退款 删除订单', '开发票 删除订单'],
  ['jobs', 230, { invoiceStatus: 1 }, '再来一单*', '查看发票 删除订单'],
  ['detail', 230, { items: [{}, {}] }, '删除订单', '开发票'],
  ['orders', 300, {}, '取消退款', ''],
  ['jobs', 410, {}, '', ''],
  ['orders', 310, {}, '删除订单 再来一单*', ''],
])(
  'on the page "%s", an order in state %i with %o has the buttons "%s" and the menu "%s"',
  (place, orderStatus, more, buttons, menu) => {
    const offered = getBuyerActions(order({ orderStatus, ...more }), place)
    expect([labelsOf(offered.buttons), labelsOf(offered.menu)]).toEqual([buttons, menu])
  },
)

test.each([
  [125, { hours: 2, minutes: 5 }, '2小时5分钟'],
  [60, { hours: 1, minutes: 0 }, '1小时0分钟'],
  [59, { hours: 0, minutes: 59 }, '59分钟'],
  [-5, { hours: 0, minutes: 0 }, '0分钟'],
  [undefined, { hours: 0, minutes: 0 }, '0分钟'],
])('%s minutes are %o, written "%s"', (total, parts, text) => {
  expect(splitMinutes(total)).toEqual(parts)
  expect(formatMinutes(total)).toBe(text)
})

test.each<[SharedCardLimits, object]>([
  [{}, { consumeType: 0, customTime: '', expireDays: 0 }],
  [{ minutes: 30 }, { consumeType: 1, customTime: 30, expireDays: 0 }],
  [{ minutes: 0 }, { consumeType: 1, customTime: 1, expireDays: 0 }],
  [
    { minutes: 500, days: 0.5 },
    { consumeType: 1, customTime: 120, expireDays: 1 },
  ],
  [{ days: 7 }, { consumeType: 0, customTime: '', expireDays: 7 }],
])('when the user chooses %o, a card with 120 minutes is shared as %o', (choice, share) =>
  expect(toSharedCard({ holdUserId: 1, cardNo: 'Z', surplusTime: 120 } as UserMinutesCard, choice, 'id')).toMatchObject(
    share,
  ),
)
