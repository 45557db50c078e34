import type { OrderId } from '@/api/orders/order'
import type { ApiResponse } from '@/utils/calls/request'

/**
 * Sends a step that an order can only take once, such as its shipment.
 * If the answer to the first request is lost, the platform may have taken the step. So the next tap first reads the order, even if the user
 * has corrected his input since. If the order has taken the step, nothing is sent again, and `data` is the order, with what was sent the
 * first time.
 */
export function orderStep<Body extends OrderId, Order>(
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
