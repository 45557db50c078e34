import { BusinessType, type OrderItem, OrderProperty, OrderStatus, OrderType } from '@/api/orders/order'
import { OfferType } from '@/api/shop/product'
import { pageUrl } from '@/utils/pages/page'
import type { Id } from '@/utils/text/id'

export type OrderAction = 'remark' | 'contact' | 'track' | 'price' | 'ship' | 'deliver' | 'agree' | 'refuse'

/** A purchase with the fields that both the seller's lists and the page of the purchase get. */
export interface SellerOrder {
  orderId: Id
  orderNo: string
  payPrice: number
  orderStatus: number
  orderType: number
  businessType: number
  orderProperty: number
  canDelivery?: boolean
  address?: string
  sellerRemark?: string
  trackingNumber?: string
  items: OrderItem[]
}

/** The word for the delivery of a service: 推荐 (referral) for a position, 交付 (delivery) for any other service. */
export const getDeliveryLabel = ({ orderType, businessType }: Pick<SellerOrder, 'orderType' | 'businessType'>) =>
  orderType === OrderType.product && businessType === BusinessType.position ? '推荐' : '交付'

/** Returns what the seller can do with a purchase now. The last action is the next step. */
export function getSellerActions(order: SellerOrder, isOwn: boolean) {
  const { orderStatus, orderType, businessType, orderProperty, canDelivery, items } = order
  if (!isOwn || orderType !== OrderType.product) return []
  const isIn = (state: number) => state === orderStatus
  const goods = orderProperty === OrderProperty.goods
  const list: [OrderAction, string, boolean | undefined][] = [
    ['remark', '备注', true],
    [
      'contact',
      '修改交付方式',
      businessType !== BusinessType.position &&
        !goods &&
        (isIn(OrderStatus.awaitsPayment) || isIn(OrderStatus.awaitsDelivery)) &&
        !!Number(items[0]?.deliveryMethod),
    ],
    ['track', '查看物流', isIn(OrderStatus.delivered) && goods],
    ['price', '修改单价', isIn(OrderStatus.awaitsPayment)],
    ['ship', '确认发货', canDelivery && goods],
    ['deliver', `确认${getDeliveryLabel(order)}`, canDelivery && !goods],
    ['refuse', '拒绝退款', isIn(OrderStatus.refundAsked)],
    ['agree', '同意退款', isIn(OrderStatus.refundAsked)],
  ]
  return list
    .filter(([, , shown]) => shown)
    .map(([action, label], index, { length }) => ({ action, label, primary: index === length - 1 }))
}

/** Corrects the unit price that the seller has typed, and returns what was wrong with it. Without a `reason`, the price was valid. */
export function correctUnitPrice(typed: string): { price: string; reason: string } {
  const value = Number(typed)
  if (!typed.trim()) return { price: typed, reason: '请输入商品单价' }
  if (value < 0.01) return { price: '0.01', reason: '商品单价不能少于0.01元' }
  if (value > 100000) return { price: '100000', reason: '商品单价不能大于100000元' }
  return { price: typed, reason: /^(0|[1-9]\d*)?(\.\d{1,2})?$/.test(typed) ? '' : '商品单价只能输入数字' }
}

/** Returns the address of the page that shows the sold product or position. */
export const getSoldProductPageUrl = ({ businessType }: Pick<SellerOrder, 'businessType'>, productId: Id) =>
  businessType === BusinessType.position
    ? pageUrl('/pages_invoice/preview/preview', { productId })
    : pageUrl('/pages_potential_stores/preview/preview', { type: OfferType.own, buyId: productId })
