import { queryMyStore } from '@/api/basics'
import type { OpenStoreOrderResult } from '@/api/shop/opening'
import { ShopOpeningStatus, StoreStatus } from '@/api/shop/shop'
import { usePurchase } from '@/services/payment/usePurchase'
import { pageUrl, rememberCurrentPage } from '@/utils/pages/page'
import type { ApiResponse } from '@/utils/calls/request'
import { myShopUrl } from '@/services/shops/routeToShop'
import { findUnansweredRequest } from '@/utils/state/sendOnce'
import { toast } from '@/utils/state/toast'
import type { Id } from '@/utils/text/id'

/**
 * The query of the page that shows whether the user's application for a shop is paid and approved. With `goUser`, going back from that page
 * leads to the app's home page.
 */
export interface ShopOpeningStatusQuery {
  status?: ShopOpeningStatus | string
  storeId?: Id
  orderId?: Id
  goUser?: boolean | string
}
const OPENED = '小店已开通，去发布第一个服务吧'
/** Returns the address of the page that shows the state of the user's application for a shop. */
export const getShopOpeningStatusUrl = (query: ShopOpeningStatusQuery) =>
  pageUrl('/pages_shop/openShop/shopStatus', { ...query, goUser: true })

/**
 * Orders a new shop and pays for it, then opens the page `home`. If the user hasn't paid, it opens the page with the state of his shop
 * application instead: the shop and its order exist already, and a second order would create a second shop.
 */
export function useShopOpening(home: string) {
  const { confirming, buy } = usePurchase()

  /**
   * Orders the shop. Returns false when no order was created. `onTransfer` is given when the user pays by bank transfer: then the app takes
   * no payment, and calls `onTransfer` with the id of the new shop.
   */
  async function open<Request extends object>(
    send: (request: Request) => Promise<ApiResponse<OpenStoreOrderResult>>,
    request: Request,
    price: number,
    onTransfer?: (storeId: Id) => void,
  ) {
    const isHere = rememberCurrentPage()
    const leave = (url: string, message = '') => {
      if (isHere()) uni.reLaunch({ url, success: () => toast(message, { duration: 3000 }) })
      return true
    }
    const { data: shop } = await queryMyStore()
    // the shop may be open already, because the answer to an earlier order was lost
    if (shop?.storeStatus === StoreStatus.open) return leave(home, OPENED)
    if (shop?.storeStatus === StoreStatus.opening) return leave(myShopUrl(false, shop))

    findUnansweredRequest('订单', 'shop')?.forget() // he has no shop, so an earlier order has failed, and he isn't asked about it
    if (!isHere()) return false

    const create = async () => {
      const answer = await send(request)
      return onTransfer && answer.code === 200 ? { ...answer, data: { ...answer.data, goPay: false } } : answer
    }
    const result = await buy({ thing: 'shop', body: request, price, create })
    if (!result) return false
    const { orderId, storeId } = result.order as OpenStoreOrderResult
    if (!onTransfer && result.outcome === 'paid') return leave(home, OPENED)
    if (!onTransfer) return leave(getShopOpeningStatusUrl({ status: ShopOpeningStatus.unpaid, orderId, storeId }))
    onTransfer(storeId)
    return true
  }
  return { confirming, open }
}
