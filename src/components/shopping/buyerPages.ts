import type { Order } from '@/api/order'
import { useStore } from '@/store'
import { pageUrl } from '@/utils/pages/page'
import { sameId } from '@/utils/text/id'
import type { BuyerAction, BuyerOrder, Place } from './buyerActions'

/** A seller's card on one of its tabs; one's own card is opened without an id. */
export const sellerPage = ({ toUserId }: Pick<Order, 'toUserId'>, tab: 'shopList' | 'consultancy' = 'shopList') =>
  pageUrl('/pages_card/myCard/cardDetail/index', {
    userId: sameId(toUserId, useStore().userInfo.userId) ? '' : toUserId,
    tab,
  })

/** The product of an order; `repeat` has the same choice ready to be bought. What an agent sold is bought from him again. */
export function productPage({ shareId, shopType, items }: BuyerOrder, repeat = false, item = items[0]!) {
  const { productId, skuId, quantity } = item
  return pageUrl('/pages_potential_stores/preview/preview', {
    type: Number(shareId) ? 22 : 21,
    buyId: productId,
    shareId: shareId || 0,
    shopType,
    ...(repeat && { isBuyShop: true, skuId, quantity }),
  })
}

/** An order of several products first asks which of them. */
export const reviewPage = ({ orderId, items }: Pick<BuyerOrder, 'orderId' | 'items'>) =>
  items.length === 1
    ? pageUrl('/pages_invoice/commentPage/commentPage', { orderId, productId: items[0]!.productId })
    : pageUrl('/pages_shop/commentCenter/commentCenter', { orderId })

/** The page for an action, if it has one. */
export function pageOf(action: BuyerAction, order: BuyerOrder, place: Place) {
  const { orderId, trackingNumber } = order
  const inLists = place === 'orders'
  switch (action) {
    case 'track':
      return pageUrl('/pages_logistics/index/index', { orderId, trackingNumber })
    case 'refund':
      return pageUrl('/pages_invoice/refundRequest/refundRequest', { orderId })
    case 'review':
      return reviewPage(order)
    case 'again':
      return productPage(order, true)
    case 'consult':
      return sellerPage(order, 'consultancy')
    case 'invoice':
      return inLists
        ? pageUrl('/pages_invoice/invoiceListPage/invoiceListPage', { orderId })
        : pageUrl('/pages_invoice/writeInvoicePage/writeInvoicePage', { orderIds: String(orderId) })
    case 'invoiced':
      return inLists
        ? pageUrl('/pages_invoice/applicationDetailPage/applicationDetailPage', { orderId })
        : pageUrl('/pages_invoice/invoiceDetail/invoiceDetail', { orderId })
  }
}
