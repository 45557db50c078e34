import type { OrderId } from '@/api/orders/order'
import type { ApiResponse } from '@/utils/calls/request'

/**
 * A step that an order takes once. After a lost answer the next tap first reads the order, whatever has been corrected since:
 * if it took the step then, `data` is the order, with what was sent the first time.
 */
export function orderStep<Body extends OrderId, Order>(
  send: (body: Body) => Promise<ApiResponse<unknown>>,
  read: (order: OrderId) => Promise<ApiResponse<Order>>,
  isTaken: (order: Order) => boolean,
) {
  const unsure = new Set<string>()
  return async (body: Body): Promise<ApiResponse<Order | undefined>> => {
    const { orderId } = body
    if (unsure.has(String(orderId))) {
      const there = await read({ orderId })
      if (there.code !== 200 || isTaken(there.data)) return there
    }
    unsure.add(String(orderId))
    const answer = await send(body)
    unsure.delete(String(orderId))
    return { ...answer, data: undefined }
  }
}
