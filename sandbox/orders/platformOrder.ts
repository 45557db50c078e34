// what the platform itself sells; these orders lie among the others of their buyer
import dayjs from 'dayjs'
import type { Id } from '@/utils/text/id'
import { Refusal } from '../answers'
import { now } from '../clock'
import { move, pay, trade, type Kept } from './orders'
import { fen } from '../shopping/products'
import { world } from '../world'

const numbers = world({ full: () => ({ next: 9501 }), empty: () => ({ next: 9501 }) })

/** Without a price there is nothing to pay. Whoever has paid gets what `deliver` gives; `payType` 8 is a bank transfer. */
export function platformOrder(
  userId: Id,
  productTitle: string,
  price: number,
  quantity = 1,
  deliver = () => {},
  payType = 1,
) {
  const orderId = numbers.next++
  const payPrice = (fen(price) * quantity) / 100
  const item = { productId: 0, skuId: 0, productSkuImg: '/files/yx/yxvb_logoImage2.png', productTitle, quantity }
  const order = {
    orderId,
    orderNo: `YD${dayjs().format('YYYYMMDD')}${orderId}`,
    orderType: 1,
    orderProperty: 1,
    disputeType: 0,
    createTime: now(),
    payPrice,
    orderPrice: payPrice,
    originalPrice: payPrice,
    payType,
    userId,
    toUserId: 0,
    sellerId: 0,
    orderDetail: [{ ...item, salesPrice: price, skuTitle: '', deliveryMethod: '0' }],
    deliver,
  } as unknown as Kept
  trade.orders.unshift(move(order, 100))
  if (!payPrice) pay(order)
  return order
}

interface Pack {
  id: Id
  name?: string
  price: number | string
}
const packs = new Map<string, { name: string; price: number; deliver: (userId: Id, quantity: number) => void }>()
/** Packages that are ordered by their ids, and what one of them brings its buyer. */
export const sell = <Sold extends Pack>(
  title: string,
  sold: Sold[],
  deliver: (pack: Sold, userId: Id, quantity: number) => void,
) =>
  sold.forEach(pack =>
    packs.set(String(pack.id), {
      name: `${title}${pack.name ? ` ${pack.name}` : ''}`,
      price: Number(pack.price),
      deliver: (userId, quantity) => deliver(pack, userId, quantity),
    }),
  )
export function orderPack(userId: Id, id: Id, quantity = 1, payType = 1) {
  const pack = packs.get(String(id))
  if (!pack) return new Refusal(4001, '该套餐已下架')
  const order = platformOrder(userId, pack.name, pack.price, quantity, () => pack.deliver(userId, quantity), payType)
  order.orderDetail[0]!.skuId = id
  return order.orderId
}

/** Bank transfers whose money has not been found yet; `pay` confirms one. */
export const transfers = () =>
  trade.orders.filter(({ orderStatus, payType, sellerId }) => orderStatus === 100 && payType === 8 && !sellerId)
