import { BusinessType, type Order } from '@/api/orders/order'
import { OfferType } from '@/api/shop/product'
import { useStore } from '@/store'
import { pageUrl } from '@/utils/pages/page'
import { sameId } from '@/utils/text/id'
import type { BuyerAction, BuyerOrder, OrderPageKind } from './buyerActions'
import { getSoldProductPageUrl } from './sellerActions'

/**
 * Returns the address of the page with a seller's business card, opened at one of its tabs. For the user's own business card, this page
 * expects an empty id.
 */
export const getSellerPageAddress = (
  { toUserId }: Pick<Order, 'toUserId'>,
  tab: 'shopList' | 'consultancy' = 'shopList',
) =>
  pageUrl('/pages_card/myCard/cardDetail/index', {
    userId: sameId(toUserId, useStore().userInfo.userId) ? '' : toUserId,
    tab,
  })

/**
 * Returns the address of the product or position that was ordered. With `repeat`, the same SKU and quantity of the product are chosen
 * already. If another shop has sold the product for a commission, the address contains its `shareId`, so that this shop gets a commission
 * again.
 */
export function getOrderedProductPageUrl(order: BuyerOrder, repeat = false, item = order.items[0]!) {
  const { shareId, shopType, businessType } = order
  const { productId, skuId, quantity } = item
  if (businessType === BusinessType.position) return getSoldProductPageUrl(order, productId)
  return pageUrl('/pages_potential_stores/preview/preview', {
    type: Number(shareId) ? OfferType.carried : OfferType.own,
    buyId: productId,
    shareId: shareId || 0,
    shopType,
    ...(repeat && { isBuyShop: true, skuId, quantity }),
  })
}

/**
 * Returns the address of the page on which the buyer reviews a purchase. If he has bought several products, he first chooses one of them.
 */
export const getReviewPageAddress = ({ orderId, items }: Pick<BuyerOrder, 'orderId' | 'items'>) =>
  items.length === 1
    ? pageUrl('/pages_invoice/commentPage/commentPage', { orderId, productId: items[0]!.productId })
    : pageUrl('/pages_shop/commentCenter/commentCenter', { orderId })

/** Returns the address of the page that the buyer's action opens; undefined if the action opens no page. */
export function getActionPageAddress(action: BuyerAction, order: BuyerOrder, place: OrderPageKind) {
  const { orderId, trackingNumber } = order
  const inLists = place === 'orders'
  switch (action) {
    case 'track':
      return pageUrl('/pages_logistics/index/index', { orderId, trackingNumber })
    case 'refund':
      return pageUrl('/pages_invoice/refundRequest/refundRequest', { orderId })
    case 'review':
      return getReviewPageAddress(order)
    case 'again':
      return getOrderedProductPageUrl(order, true)
    case 'consult':
      return getSellerPageAddress(order, 'consultancy')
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
