// Orders for products of the platform itself, such as memberships and points. They are stored with all other orders.
import dayjs from 'dayjs'
import type { Id } from '@/utils/text/id'
import { requireFound, Refusal } from '../answers'
import { now } from '../clock'
import {
  isBuyer,
  setOrderState,
  markOrderPaid,
  computeOrderAmounts,
  orderData,
  deliveryMethods,
  type StoredOrder,
} from './orders'
import { createSandboxData } from '../sandboxData'

const numbers = createSandboxData(() => ({ next: 20001 }))

/**
 * Returns how and where an order is delivered, and the postage in yuan. `receiver` is a JSON text with the buyer's postal address or e-mail
 * address.
 */
function delivery(receiver = '') {
  const { name, phone, address, mail } = JSON.parse(receiver || '{}') as Record<string, string | undefined>
  const method = address ? '2' : mail ? '1' : '0'
  const contact = address ? `${name} ${phone} ${address}` : mail
  const postage = address ? 10 : 0
  return {
    postage,
    deliveryMethod: method,
    deliveryMethodText: deliveryMethods[method],
    buyerDeliveryMethodContact: contact,
  }
}

/** The optional fields of a new order. If `payType` is 8, the user pays by bank transfer. */
type Terms = Partial<Pick<StoredOrder, 'deliver' | 'obstacle' | 'payType'>> & { receiver?: string }
/** Creates an order. If it costs nothing, it counts as paid at once. After the payment, `deliver` gives the buyer what he has bought. */
export function createPlatformOrder(
  userId: Id,
  productTitle: string,
  price: number,
  quantity = 1,
  { receiver, ...terms }: Terms = {},
) {
  const orderId = numbers.next++
  const { postage, ...contact } = delivery(receiver)
  const item = { productId: 0, skuId: 0, productSkuImg: '/files/yx/yxvb_logoImage2.png', productTitle, quantity }
  const order = computeOrderAmounts({
    orderId,
    orderNo: `YD${dayjs().format('YYYYMMDD')}${orderId}`,
    orderType: 1,
    orderProperty: 1,
    disputeType: 0,
    createTime: now(),
    orderLogisticsFreight: postage,
    payType: 1,
    deliver: () => {},
    userId,
    toUserId: 0,
    sellerId: 0,
    orderDetail: [{ ...item, ...contact, salesPrice: price, skuTitle: postage ? `含邮费${postage}元` : '' }],
    ...terms,
  } as unknown as StoredOrder)
  orderData.orders.unshift(setOrderState(order, 100))
  if (!order.payPrice) markOrderPaid(order)
  return order
}

interface Pack {
  id: Id
  name?: string
  price: number | string
}
const packs = new Map<string, (userId: Id, quantity: number, terms: Terms) => StoredOrder>()
/**
 * Offers packages for sale, for example packages of points. Users order a package by its id. `deliver` gives the buyer the contents of the
 * package. `obstacleFor` returns the reason why a user can't buy a package, if there is one.
 */
export const offerPacks = <Sold extends Pack>(
  title: string,
  sold: Sold[],
  deliver: (pack: Sold, userId: Id, quantity: number) => unknown,
  obstacleFor: (pack: Sold, userId: Id) => string | undefined = () => undefined,
) =>
  sold.forEach(pack =>
    packs.set(String(pack.id), (userId, quantity, terms) => {
      const obstacle = () => obstacleFor(pack, userId)
      const reason = obstacle()
      if (reason) throw new Refusal(4013, reason)
      const name = `${title}${pack.name ? ` ${pack.name}` : ''}`
      const supply = { ...terms, obstacle, deliver: () => void deliver(pack, userId, quantity) }
      return createPlatformOrder(userId, name, Number(pack.price), quantity, supply)
    }),
  )
export function placePackOrder(userId: Id, id: Id, quantity = 1, terms: Terms = {}) {
  const order = requireFound(packs.get(String(id)), '该套餐已下架')(userId, quantity, terms)
  order.orderDetail[0]!.skuId = id
  return order.orderId
}

/** The orders for which the platform waits for a bank transfer. */
export const ordersAwaitingBankTransfer = () =>
  orderData.orders.filter(({ orderStatus, payType }) => orderStatus === 100 && payType === 8)
/** The order for which this user is sending a bank transfer. He can have only one, because a transfer doesn't say which order it pays. */
export const orderAwaitingBankTransferOf = (userId: Id) =>
  ordersAwaitingBankTransfer().find(order => isBuyer(order, userId))
