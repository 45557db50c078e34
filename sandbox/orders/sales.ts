// The sales of shops and of their members, computed from the orders.
import type { Id } from '@/utils/text/id'
import { ago, newestFirst } from '../clock'
import { responsibleUserOf } from '../shop/workplaces'
import { toFen } from '../shopping/products'
import { isSold, isOfType, orderData, type StoredOrder } from './orders'

/**
 * A range of days, counted back from today. `from` is the later day: `[1, 7]` means the seven days before today. `[0, Infinity]` means all
 * time.
 */
export type DayRange = [from: number, to: number]
export function createDayRangeFilter([from, to]: DayRange) {
  const [last, first] = [from, to].map(days => (days === Infinity ? '' : ago(days).slice(0, 10))) as [string, string]
  return ({ createTime }: { createTime: string }) => createTime >= first && createTime.slice(0, 10) <= last
}
export const sumPaid = (orders: StoredOrder[]) =>
  orders.reduce((total, { payPrice }) => total + toFen(payPrice), 0) / 100
export const computeSalesFigures = (orders: StoredOrder[]) => ({
  salesAmount: sumPaid(orders),
  salesVolume: orders.length,
  buyerNumber: new Set(orders.map(({ userId }) => String(userId))).size,
})
const isSoldBy = (sellers: Id | Id[]) => {
  const ids = [sellers].flat().map(String)
  return ({ storeId, sellerId }: StoredOrder) => !!storeId && ids.includes(String(responsibleUserOf(storeId, sellerId)))
}
/** The states of the orders in each tab of a shop's list. */
const STATES_OF_TAB: Record<number, number[]> = {
  1: [100],
  2: [200],
  7: [210],
  3: [220],
  4: [300, 310, 400, 410],
  5: [300],
  6: [400, 410],
}
/**
 * The orders that these sellers have sold, the newest first. `tab` is the number of a tab in the shop's list, 0 for all. `isTheirs` decides
 * for each order whether it belongs in the list. By default, it compares the seller of the order with `sellers`.
 */
export const ordersOf = (sellers: Id | Id[], tab: Id = 0, orderType?: Id, isTheirs = isSoldBy(sellers)) =>
  newestFirst(orderData.orders.filter(isTheirs)).filter(
    order => isOfType(order, orderType) && (!Number(tab) || STATES_OF_TAB[Number(tab)]?.includes(order.orderStatus)),
  )
/** The sales figures of one or several sellers in a range of days. */
export const salesOf = (sellers: Id | Id[], days: DayRange = [0, Infinity]) =>
  computeSalesFigures(ordersOf(sellers).filter(isSold).filter(createDayRangeFilter(days)))
