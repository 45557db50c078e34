import type { Order, OrderDetail, OrderItem } from '@/api/order'
import { waysOf } from './deliveryWays'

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
/** Where an order is shown: the buyer's lists, the list of the jobs area, the order's own page. */
export type Place = 'orders' | 'jobs' | 'detail'

/** What the lists and the detail both know of an order. */
export type BuyerOrder = Omit<Order, 'orderDetails'> &
  Partial<Pick<OrderDetail, 'shareId' | 'shopType' | 'storeName' | 'toUserCardId'>> & { items: OrderItem[] }
export const asBuyer = (order: Order | OrderDetail): BuyerOrder => ({
  ...order,
  items: ('orderDetails' in order ? order.orderDetails : order.orderDetail) ?? [],
})

/** `primary`: the next step. */
export interface Choice {
  action: BuyerAction
  label: string
  primary?: boolean
}
type Row = [action: BuyerAction, label: string, shown?: boolean, primary?: boolean]
const shown = (rows: Row[]): Choice[] =>
  rows.filter(([, , shown = true]) => shown).map(([action, label, , primary]) => ({ action, label, primary }))

/** The way of delivery whose contact the buyer has typed and may change; addresses are picked. */
export function typedWay({ items }: Pick<BuyerOrder, 'items'>) {
  const [way] = waysOf(String(items[0]?.deliveryMethod ?? ''))
  return way === 2 ? undefined : way
}

function contactMayChange(order: BuyerOrder, place: Place) {
  const { businessType, orderProperty, orderType } = order
  if (!typedWay(order) || orderProperty === 2 || businessType === 3) return false
  return place === 'jobs' || (orderType === 0 && businessType !== 2)
}

function mayRepeat({ orderStatus, orderType, businessType, items }: BuyerOrder, place: Place) {
  if (orderType !== 0 || !items.length || (place === 'detail' && items.length > 1)) return false
  return businessType !== 3 || (place !== 'jobs' && orderStatus !== 230)
}

const refunds = ({ disputeType, refundStatus }: BuyerOrder): Row[] => [
  ['refund', '退款', disputeType === 0 && refundStatus === 1],
  ['refund', '申请退款', refundStatus === 2],
]
const invoices: Record<number, Row> = { 0: ['invoiced', '开票中'], 1: ['invoiced', '查看发票'] }

function buttons(order: BuyerOrder, place: Place): Row[] {
  const { orderStatus, orderType, orderProperty, payType, refundStatus } = order
  const jobs = place === 'jobs'
  const goods = orderProperty === 2
  const again: Row = ['again', '再来一单', mayRepeat(order, place), ![210, 220].includes(orderStatus)]
  const change: Row = ['contact', '修改交付方式', !refundStatus && contactMayChange(order, place)]
  const consult: Row = ['consult', '去咨询', jobs && orderProperty === 3]

  switch (orderStatus) {
    case 100:
      return [
        change,
        ['cancel', '取消订单'],
        ['pay', payType === 8 && !jobs ? '对公转账' : '继续付款', true, true],
        ...refunds(order),
      ]
    case 110:
      return [['delete', '删除订单'], again, ...refunds(order)]
    case 200:
      return [...refunds(order), change, ['remind', '催单'], again]
    case 210:
      return [['track', '查看物流', goods], again, ['receive', goods ? '确认收货' : '确认完成', true, true]]
    case 220:
      return [consult, ['review', '立即评价', true, true], again]
    case 230:
      return jobs
        ? [...refunds(order), consult, again, ['delete', '删除订单', orderType !== 0]]
        : [['delete', '删除订单'], again]
    case 310:
      return [...refunds(order), ['delete', '删除订单'], again]
    default:
      return [...refunds(order), ['withdraw', '取消退款', !jobs && [300, 400, 410].includes(orderStatus)]]
  }
}

function menu(order: BuyerOrder, place: Place): Row[] {
  const { orderStatus, orderType, orderProperty, refundStatus, invoiceStatus } = order
  const jobs = place === 'jobs'
  const isIn = (...states: number[]) => states.includes(orderStatus)
  const changeable = isIn(200) && contactMayChange(order, place)
  if (!isIn(220, 230) && !(refundStatus && (isIn(210) || (isIn(200) && (jobs || changeable))))) return []

  const change: Row = ['contact', '修改交付方式', changeable]
  const track: Row = ['track', '查看物流', orderProperty === 2 && !isIn(210) && (jobs || !isIn(200))]
  const invoice = invoices[invoiceStatus ?? -1] ?? ['invoice', '开发票']
  // a paid order that awaits its delivery would be lost
  const remove: Row = ['delete', '删除订单', !isIn(200, 210) && (jobs || (orderType === 0 && !isIn(230)))]
  return jobs
    ? [...(isIn(210, 220) ? refunds(order) : []), change, track, ...(isIn(230) ? [invoice] : []), remove]
    : [change, track, ...(isIn(220, 230) ? [invoice] : []), ...(isIn(200) ? [] : refunds(order)), remove]
}

/** What the buyer of an order can do now: its buttons, and the menu behind them. */
export const buyerActions = (order: BuyerOrder, place: Place) => ({
  buttons: shown(buttons(order, place)),
  menu: shown(menu(order, place)),
})
