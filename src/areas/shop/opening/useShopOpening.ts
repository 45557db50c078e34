import { queryMyStore } from '@/api/basics'
import type { OpenStoreOrderResult } from '@/api/shop/opening'
import { OpeningStatus, StoreStatus } from '@/api/shop/shop'
import { usePurchase } from '@/services/payment/usePurchase'
import { pageUrl, stillHere } from '@/utils/pages/page'
import type { ApiResponse } from '@/utils/calls/request'
import { routeToShop } from '@/services/shops/routeToShop'
import { tell, toast } from '@/utils/state/toast'
import type { Id } from '@/utils/text/id'

/** `goUser`: the way back leads home. */
export interface OpeningQuery {
  status?: OpeningStatus | string
  storeId?: Id
  orderId?: Id
  goUser?: boolean | string
}
const OPENED = '小店已开通，去发布第一个服务吧'
/** The page that follows an application. */
export const applicationPage = (query: OpeningQuery) =>
  pageUrl('/pages_shop/openShop/shopStatus', { ...query, goUser: true })

/**
 * Orders a new shop and pays for it. Leads to `home` once it is paid, else to the state of the application:
 * the shop is there with its order, and a second order would make a second shop.
 */
export function useShopOpening(home: string) {
  const { confirming, buy } = usePurchase()

  /** With `transfer` nothing is paid here: it is told the new shop. Answers whether there is an order. */
  async function open<Request extends object>(
    send: (request: Request) => Promise<ApiResponse<OpenStoreOrderResult>>,
    request: Request,
    price: number,
    transfer?: (storeId: Id) => void,
  ) {
    const isHere = stillHere()
    const leave = (url: string, done = '') => {
      if (isHere()) uni.reLaunch({ url, success: () => toast(done, { duration: 3000 }) })
      return true
    }
    const { data: shop } = await queryMyStore()
    // the answer to an earlier order may have been lost
    if (shop?.storeStatus === StoreStatus.open) return leave(home, OPENED)
    if (shop?.storeStatus === StoreStatus.opening) return leave(routeToShop(false, shop))

    if (!isHere()) return false

    const order = async () => {
      const answer = await send(request)
      return transfer && answer.code === 200 ? { ...answer, data: { ...answer.data, goPay: false } } : answer
    }
    const result = await buy(request, price, order, 'shop')
    if (result?.outcome === 'refused') tell(result.answer)
    if (!result || result.outcome === 'refused') return false
    const { orderId, storeId } = result.order as OpenStoreOrderResult
    if (!transfer && result.outcome === 'paid') return leave(home, OPENED)
    if (!transfer) return leave(applicationPage({ status: OpeningStatus.unpaid, orderId, storeId }))
    transfer(storeId)
    return true
  }
  return { confirming, open }
}
