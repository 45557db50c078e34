import {
  BusinessType,
  DisputeType,
  InvoiceStatus,
  type Order,
  type OrderDetail,
  type OrderItem,
  OrderProperty,
  OrderStatus,
  OrderType,
  PayType,
  type RefundRecord,
  RefundStatus,
} from '@/api/orders/order'
import { DeliveryWay, parseDeliveryWays } from './deliveryWays'

export type BuyerAction =
  | 'contact'
  | 'cancel'
  | 'pay'
  | 'delete'
  | 'again'
  | 'refund'
  | 'withdraw'
  | 'remind'
  | 'track'
  | 'receive'
  | 'review'
  | 'consult'
  | 'invoice'
  | 'invoiced'
/** Where a purchase is shown: in the buyer's lists, in the list of the jobs area, or on the page of the purchase. */
export type OrderPageKind = 'orders' | 'jobs' | 'detail'

/** A purchase with the fields that both the buyer's lists and the page of the purchase get. */
export type BuyerOrder = Omit<Order, 'orderDetails'> &
  Partial<Pick<OrderDetail, 'shareId' | 'shopType' | 'storeName' | 'toUserCardId'>> &
  RefundRecord & { items: OrderItem[] }
export const toBuyerOrder = (order: Order | OrderDetail): BuyerOrder => ({
  ...order,
  items: ('orderDetails' in order ? order.orderDetails : order.orderDetail) ?? [],
})

/** A button for something that the buyer can do with a purchase. `primary` marks the next step. */
export interface BuyerButton {
  action: BuyerAction
  label: string
  primary?: boolean
}
type Row = [action: BuyerAction, label: string, shown?: boolean, primary?: boolean]
const toButtons = (rows: Row[]): BuyerButton[] =>
  rows.filter(([, , shown = true]) => shown).map(([action, label, , primary]) => ({ action, label, primary }))

/**
 * Returns the way of delivery of a purchase, if the buyer has to type a contact for it. A postal address is picked instead, and can't be
 * changed here.
 */
export function getEditableDeliveryWay({ items }: Pick<BuyerOrder, 'items'>) {
  const [way] = parseDeliveryWays(String(items[0]?.deliveryMethod ?? ''))
  return way === DeliveryWay.address ? undefined : way
}

function canChangeContact(order: BuyerOrder, place: OrderPageKind) {
  const { businessType, orderProperty, orderType } = order
  if (!getEditableDeliveryWay(order) || orderProperty === OrderProperty.goods || businessType === BusinessType.position)
    return false
  return place === 'jobs' || (orderType === OrderType.product && businessType !== BusinessType.consultation)
}

function canRepeat({ orderStatus, orderType, businessType, items }: BuyerOrder, place: OrderPageKind) {
  if (orderType !== OrderType.product || !items.length || (place === 'detail' && items.length > 1)) return false
  return businessType !== BusinessType.position || (place !== 'jobs' && orderStatus !== OrderStatus.completed)
}

const refunds = ({ disputeType, refundStatus }: BuyerOrder): Row[] => [
  ['refund', '退款', disputeType === DisputeType.returnable && refundStatus === RefundStatus.atOnce],
  ['refund', '申请退款', refundStatus === RefundStatus.onRequest],
]
const invoices: Record<number, Row> = {
  [InvoiceStatus.applied]: ['invoiced', '开票中'],
  [InvoiceStatus.issued]: ['invoiced', '查看发票'],
}
const { awaitsPayment, cancelled, awaitsDelivery, delivered, awaitsReview, completed } = OrderStatus
const { refundAsked, refunded, refundRefused, refundDisputed } = OrderStatus
/** The states in which the buyer can still withdraw his request for a refund. */
const withdrawableStates: number[] = [refundAsked, refundRefused, refundDisputed]

function buttons(order: BuyerOrder, place: OrderPageKind): Row[] {
  const { orderStatus, orderType, orderProperty, payType, refundStatus } = order
  const isInJobs = place === 'jobs'
  const isGoods = orderProperty === OrderProperty.goods
  const again: Row = [
    'again',
    '再来一单',
    canRepeat(order, place),
    ![delivered, awaitsReview].some(state => state === orderStatus),
  ]
  const change: Row = ['contact', '修改交付方式', !refundStatus && canChangeContact(order, place)]
  const consult: Row = ['consult', '去咨询', isInJobs && orderProperty === OrderProperty.consultation]

  switch (orderStatus) {
    case awaitsPayment:
      return [
        change,
        ['cancel', '取消订单'],
        ['pay', payType === PayType.bankTransfer && !isInJobs ? '对公转账' : '继续付款', true, true],
        ...refunds(order),
      ]
    case cancelled:
      return [['delete', '删除订单'], again, ...refunds(order)]
    case awaitsDelivery:
      return [...refunds(order), change, ['remind', '催单'], again]
    case delivered:
      return [['track', '查看物流', isGoods], again, ['receive', isGoods ? '确认收货' : '确认完成', true, true]]
    case awaitsReview:
      return [consult, ['review', '立即评价', true, true], again]
    case completed:
      return isInJobs
        ? [...refunds(order), consult, again, ['delete', '删除订单', orderType !== OrderType.product]]
        : [['delete', '删除订单'], again]
    case refunded:
      return [...refunds(order), ['delete', '删除订单'], again]
    default:
      return [...refunds(order), ['withdraw', '取消退款', !isInJobs && withdrawableStates.includes(orderStatus)]]
  }
}

function menu(order: BuyerOrder, place: OrderPageKind): Row[] {
  const { orderStatus, orderType, orderProperty, refundStatus, invoiceStatus } = order
  const isInJobs = place === 'jobs'
  const isIn = (...states: number[]) => states.includes(orderStatus)
  const isReceived = isIn(awaitsReview, completed)
  const changeable = isIn(awaitsDelivery) && canChangeContact(order, place)
  if (!isReceived && !(refundStatus && (isIn(delivered) || (isIn(awaitsDelivery) && (isInJobs || changeable)))))
    return []

  const change: Row = ['contact', '修改交付方式', changeable]
  const sent = orderProperty === OrderProperty.goods && !isIn(delivered) && (isInJobs || !isIn(awaitsDelivery))
  const track: Row = ['track', '查看物流', sent]
  const invoice = invoices[invoiceStatus ?? -1] ?? ['invoice', '开发票']
  // a paid purchase can't be deleted before the buyer has received it, because he could no longer find it
  const isDue = isIn(awaitsDelivery, delivered)
  const remove: Row = [
    'delete',
    '删除订单',
    !isDue && (isInJobs || (orderType === OrderType.product && !isIn(completed))),
  ]
  if (isInJobs) {
    const refundRows = isIn(delivered, awaitsReview) ? refunds(order) : []
    return [...refundRows, change, track, ...(isIn(completed) ? [invoice] : []), remove]
  }
  const refundRows = isIn(awaitsDelivery) ? [] : refunds(order)
  return [change, track, ...(isReceived ? [invoice] : []), ...refundRows, remove]
}

/** Returns what the buyer can do with a purchase now: the buttons, and the less important actions for the menu 更多. */
export const getBuyerActions = (order: BuyerOrder, place: OrderPageKind) => ({
  buttons: toButtons(buttons(order, place)),
  menu: toButtons(menu(order, place)),
})
