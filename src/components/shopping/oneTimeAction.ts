import type { OrderId } from '@/api/orders/order'
import type { ApiResponse } from '@/utils/calls/request'

/**
 * Returns a function that sends an action which is possible only once for an order, such as its shipment. If the platform's answer is lost,
 * the action may have been done nevertheless. So the next call first loads the order, even if the user has corrected his input since. If
 * the action was already done, nothing is sent again, and `data` is the order as the platform has stored it.
 */
export function createOneTimeAction<Body extends OrderId, Order>(
  send: (body: Body) => Promise<ApiResponse<unknown>>,
  read: (order: OrderId) => Promise<ApiResponse<Order>>,
  isTaken: (order: Order) => boolean,
) {
  const unansweredOrders = new Set<string>()
  return async (body: Body): Promise<ApiResponse<Order | undefined>> => {
    const { orderId } = body
    if (unansweredOrders.has(String(orderId))) {
      const current = await read({ orderId })
      if (current.code !== 200 || isTaken(current.data)) return current
    }
    unansweredOrders.add(String(orderId))
    const answer = await send(body)
    unansweredOrders.delete(String(orderId))
    return { ...answer, data: undefined }
  }
}
