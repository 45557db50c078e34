// what the platform itself sells; these orders lie among the others of their buyer
import dayjs from 'dayjs'
import type { Id } from '@/utils/text/id'
import { need, Refusal } from '../answers'
import { now } from '../clock'
import { isBuyer, move, pay, priced, trade, ways, type Kept } from './orders'
import { world } from '../world'

const numbers = world(() => ({ next: 20001 }))

/** Where the thing goes that comes with a package, and its postage in yuan; `receiver` is JSON text. */
function delivery(receiver = '') {
  const { name, phone, address, mail } = JSON.parse(receiver || '{}') as Record<string, string | undefined>
  const way = address ? '2' : mail ? '1' : '0'
  const to = address ? `${name} ${phone} ${address}` : mail
  const postage = address ? 10 : 0
  return { postage, deliveryMethod: way, deliveryMethodText: ways[way], buyerDeliveryMethodContact: to }
}

/** `payType` 8 is a bank transfer. */
type Terms = Partial<Pick<Kept, 'deliver' | 'obstacle' | 'payType'>> & { receiver?: string }
/** Without a price there is nothing to pay. Whoever has paid gets what `deliver` gives. */
export function platformOrder(
  userId: Id,
  productTitle: string,
  price: number,
  quantity = 1,
  { receiver, ...terms }: Terms = {},
) {
  const orderId = numbers.next++
  const { postage, ...contact } = delivery(receiver)
  const item = { productId: 0, skuId: 0, productSkuImg: '/files/yx/yxvb_logoImage2.png', productTitle, quantity }
  const order = priced({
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
  } as unknown as Kept)
  trade.orders.unshift(move(order, 100))
  if (!order.payPrice) pay(order)
  return order
}

interface Pack {
  id: Id
  name?: string
  price: number | string
}
const packs = new Map<string, (userId: Id, quantity: number, terms: Terms) => Kept>()
/** Packages that are ordered by their ids, what one of them brings its buyer, and why somebody can't have it. */
export const sell = <Sold extends Pack>(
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
      return platformOrder(userId, name, Number(pack.price), quantity, supply)
    }),
  )
export function orderPack(userId: Id, id: Id, quantity = 1, terms: Terms = {}) {
  const order = need(packs.get(String(id)), '该套餐已下架')(userId, quantity, terms)
  order.orderDetail[0]!.skuId = id
  return order.orderId
}

/** Bank transfers whose money has not been found yet; `pay` confirms one. */
export const transfers = () => trade.orders.filter(({ orderStatus, payType }) => orderStatus === 100 && payType === 8)
/** A shop has one at a time: who has sent money does not say for which. */
export const transferOf = (userId: Id) => transfers().find(order => isBuyer(order, userId))
