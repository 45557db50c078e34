// what shops and people have sold, counted over the orders
import type { Id } from '@/utils/text/id'
import { ago, newestFirst } from '../clock'
import { inCharge } from '../shop/places'
import { fen } from '../shopping/products'
import { isSold, ofKind, trade, type Kept } from './orders'

/** Days before today, from the latest to the first. */
export type Days = [from: number, to: number]
export function within([from, to]: Days) {
  const [last, first] = [from, to].map(days => (days === Infinity ? '' : ago(days).slice(0, 10))) as [string, string]
  return ({ createTime }: { createTime: string }) => createTime >= first && createTime.slice(0, 10) <= last
}
export const sum = (orders: Kept[]) => orders.reduce((total, { payPrice }) => total + fen(payPrice), 0) / 100
/** What orders come to. */
export const counted = (orders: Kept[]) => ({
  salesAmount: sum(orders),
  salesVolume: orders.length,
  buyerNumber: new Set(orders.map(({ userId }) => String(userId))).size,
})
const isBy = (sellers: Id | Id[]) => {
  const ids = [sellers].flat().map(String)
  return ({ storeId, sellerId }: Kept) => !!storeId && ids.includes(String(inCharge(storeId, sellerId)))
}
const QUEUES: Record<number, number[]> = {
  1: [100],
  2: [200],
  7: [210],
  3: [220],
  4: [300, 310, 400, 410],
  5: [300],
  6: [400, 410],
}
/** All that is ordered from them, in one of the queues in which a shop handles it; or what `isTheirs` finds. */
export const ordersOf = (sellers: Id | Id[], queue: Id = 0, orderType?: Id, isTheirs = isBy(sellers)) =>
  newestFirst(trade.orders.filter(isTheirs)).filter(
    order => ofKind(order, orderType) && (!Number(queue) || QUEUES[Number(queue)]?.includes(order.orderStatus)),
  )
/** What one or several people have sold in these days, or ever. */
export const salesOf = (sellers: Id | Id[], days: Days = [0, Infinity]) =>
  counted(ordersOf(sellers).filter(isSold).filter(within(days)))
