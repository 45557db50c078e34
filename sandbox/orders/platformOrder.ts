// what the platform itself sells to shops; these orders lie among the others of their buyer
import { userOf } from '../accounts'
import { move, now, orderOf, trade, type Kept } from './orders'
import { fen } from '../shopping/products'
import { world } from '../world'

const numbers = world({ full: () => ({ next: 9501 }), empty: () => ({ next: 9501 }) })
const PLATFORM = 'Yondrel平台'

/** Without a price there is nothing to pay; `payType` 8 is a bank transfer. */
export function platformOrder(userId: number | string, productTitle: string, price: number, quantity = 1, payType = 1) {
  const orderId = numbers.next++
  const buyer = userOf(userId)!
  const payPrice = (fen(price) * quantity) / 100
  const item = { productId: 0, skuId: 0, productSkuImg: '/files/yx/yxvb_logoImage2.png', productTitle, quantity }
  const order = {
    orderId,
    orderNo: `YD${now().slice(0, 10).replace(/-/g, '')}${orderId}`,
    orderType: 1,
    orderProperty: 1,
    disputeType: 0,
    createTime: now(),
    payPrice,
    orderPrice: payPrice,
    originalPrice: payPrice,
    payType,
    userId: buyer.userId,
    buyUserName: buyer.nickName,
    buyUserHeadImg: buyer.headImg,
    toUserId: 0,
    sellerId: 0,
    toUserName: PLATFORM,
    toUserHeadImg: '',
    toUserStoreName: PLATFORM,
    storeName: PLATFORM,
    orderDetail: [{ ...item, salesPrice: price, skuTitle: '', deliveryMethod: '0' }],
  } as unknown as Kept
  trade.orders.unshift(move(order, payPrice ? 100 : 200))
  return order
}

/** The platform ends an unpaid order: cancelled, or paid by bank transfer. */
export function endOrder(orderId: unknown, state: 110 | 200) {
  const order = orderOf(orderId)
  if (order?.orderStatus === 100) move(order, state)
}
