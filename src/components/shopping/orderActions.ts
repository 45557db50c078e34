import type { OrderItem } from '@/api/order'
import { pageUrl } from '@/utils/pages/page'
import type { Id } from '@/utils/text/id'

export type OrderAction = 'remark' | 'contact' | 'track' | 'price' | 'ship' | 'deliver' | 'agree' | 'refuse'

/** What the seller's lists and the detail both know of an order. */
export interface SellerOrder {
  orderId: Id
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

/** "推荐" for the referral to a position, "交付" for any other service. */
export const deliveryWord = ({ orderType, businessType }: Pick<SellerOrder, 'orderType' | 'businessType'>) =>
  orderType === 0 && businessType === 3 ? '推荐' : '交付'

/** What the seller of an order can do now; the last one is the next step. */
export function orderActions(order: SellerOrder, own: boolean) {
  const { orderStatus, orderType, businessType, orderProperty, canDelivery, items } = order
  if (!own || orderType !== 0) return []
  const goods = orderProperty === 2
  const list: [OrderAction, string, boolean | undefined][] = [
    ['remark', '备注', true],
    [
      'contact',
      '修改交付方式',
      businessType !== 3 &&
        !goods &&
        (orderStatus === 100 || orderStatus === 200) &&
        !!Number(items[0]?.deliveryMethod),
    ],
    ['track', '查看物流', orderStatus === 210 && goods],
    ['price', '修改单价', orderStatus === 100],
    ['ship', '确认发货', canDelivery && goods],
    ['deliver', `确认${deliveryWord(order)}`, canDelivery && !goods],
    ['refuse', '拒绝退款', orderStatus === 300],
    ['agree', '同意退款', orderStatus === 300],
  ]
  return list
    .filter(([, , shown]) => shown)
    .map(([action, label], index, { length }) => ({ action, label, primary: index === length - 1 }))
}

/** A unit price brought into its bounds, and what is wrong with it. */
export function judgePrice(typed: string): { price: string; reason: string } {
  const value = Number(typed)
  if (!typed.trim()) return { price: typed, reason: '请输入商品单价' }
  if (value < 0.01) return { price: '0.01', reason: '商品单价不能少于0.01元' }
  if (value > 100000) return { price: '100000', reason: '商品单价不能大于100000元' }
  return { price: typed, reason: /^(0|[1-9]\d*)?(\.\d{1,2})?$/.test(typed) ? '' : '商品单价只能输入数字' }
}

/** The page of what was sold: a position, or a product. */
export const soldPage = ({ businessType }: Pick<SellerOrder, 'businessType'>, productId: Id) =>
  businessType === 3
    ? pageUrl('/pages_invoice/preview/preview', { productId })
    : pageUrl('/pages_potential_stores/preview/preview', { type: 21, buyId: productId })
