import { BusinessType, type Order } from '@/api/orders/order'
import { OfferType } from '@/api/shop/product'
import { useStore } from '@/store'
import { pageUrl } from '@/utils/pages/page'
import { sameId } from '@/utils/text/id'
import type { BuyerAction, BuyerOrder, Place } from './buyerActions'
import { soldPage } from './orderActions'

/** A seller's business card on one of its tabs. The card's page knows the user's own by an empty id. */
export const sellerPage = ({ toUserId }: Pick<Order, 'toUserId'>, tab: 'shopList' | 'consultancy' = 'shopList') =>
  pageUrl('/pages_card/myCard/cardDetail/index', {
    userId: sameId(toUserId, useStore().userInfo.userId) ? '' : toUserId,
    tab,
  })

/** The product or the position of an order; with `repeat` the same SKU and quantity are chosen already. It keeps the share of whoever sold it, so that he earns again. */
export function productPage(order: BuyerOrder, repeat = false, item = order.items[0]!) {
  const { shareId, shopType, businessType } = order
  const { productId, skuId, quantity } = item
  if (businessType === BusinessType.position) return soldPage(order, productId)
  return pageUrl('/pages_potential_stores/preview/preview', {
    type: Number(shareId) ? OfferType.carried : OfferType.own,
    buyId: productId,
    shareId: shareId || 0,
    shopType,
    ...(repeat && { isBuyShop: true, skuId, quantity }),
  })
}

/** Where an order is reviewed. For several products one first chooses which. */
export const reviewPage = ({ orderId, items }: Pick<BuyerOrder, 'orderId' | 'items'>) =>
  items.length === 1
    ? pageUrl('/pages_invoice/commentPage/commentPage', { orderId, productId: items[0]!.productId })
    : pageUrl('/pages_shop/commentCenter/commentCenter', { orderId })

/** The address that an action leads to, if it is one that leads on. */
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
