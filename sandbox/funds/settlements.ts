// The income and the costs of a shop's completed orders, and the statements with their totals. The amounts are in fen.
import dayjs from 'dayjs'
import { groupBy, mapKeys, mapValues, sum } from 'es-toolkit'
import * as calls from '@/api/funds'
import { sameId, type Id } from '@/utils/text/id'
import { answer, answerPage, matchesSearch } from '../answers'
import { createdBetween, newestFirst, formatTime } from '../clock'
import { orderData, type StoredOrder as Order } from '../orders/orders'
import { commissions, sumCommissions } from '../partners/commissions'
import { workplaceOf } from '../shop/workplaces'
import { toFen } from '../shopping/products'

const COMPLETED = 230
/** For each amount of an order, the field of a statement that contains the total of this amount. */
const totals = {
  originalPrice: 'totalOriginalPrice',
  orderPrice: 'totalOrderPrice',
  discountAmount: 'totalDiscountAmount',
  redPacketAmount: 'totalRedPacketAmount',
  vipDiscountAmount: 'totalVipDiscountAmount',
  customInviteDiscountAmount: 'totalCustomInviteDiscountAmount',
  payPrice: 'totalPayPrice',
  sellerReceivableStatementAmount: 'sellerReceivableTotalAmount',
  platformCommissionAmount: 'platformCommissionTotalAmount',
  businessCommissionAmount: 'totalBusinessCommissionAmount',
  productCommissionAmount: 'productCommissionTotalAmount',
  orderLogisticsFreightAmount: 'orderLogisticsFreightTotalAmount',
  refundAmount: 'totalRefundAmount',
} as const

/**
 * Returns the amounts that one order adds to a statement. Its costs are the commission for partners and for a shop that has sold the
 * product for another one, and the bonus for the member of staff who has done the work.
 */
function lineOf(order: Order): Record<keyof typeof totals, number> {
  const { orderNo, fullDiscountTotal = 0, redPacketAmount = 0, orderLogisticsFreight = 0, bonus = 0 } = order
  const partners = sumCommissions(commissions.entries.filter(({ businessNo }) => businessNo === orderNo))
  const productCommissionAmount = toFen(partners) + toFen(order.productCommissionAmountTotal ?? 0)
  const [payPrice, businessCommissionAmount] = [toFen(order.payPrice), toFen(bonus)]
  return {
    payPrice,
    productCommissionAmount,
    businessCommissionAmount,
    originalPrice: toFen(order.originalPrice),
    orderPrice: payPrice,
    discountAmount: toFen(fullDiscountTotal),
    redPacketAmount: toFen(redPacketAmount),
    orderLogisticsFreightAmount: toFen(orderLogisticsFreight),
    vipDiscountAmount: 0,
    customInviteDiscountAmount: 0,
    platformCommissionAmount: 0,
    refundAmount: 0,
    sellerReceivableStatementAmount: payPrice - productCommissionAmount - businessCommissionAmount,
  }
}
/** Returns the commission for an order and the amount that is left for the seller, in yuan. */
export const settledAmountsOf = (order: Order) => ({
  productCommissionAmountTotal: lineOf(order).productCommissionAmount / 100,
  receivableStatementAmount: lineOf(order).sellerReceivableStatementAmount / 100,
})
export const totalAmountsOf = (orders: Order[]) => {
  const lines = orders.map(lineOf)
  return mapValues(totals, (_, field) => sum(lines.map(line => line[field])))
}

const endOf = ({ movedTime, createTime }: Order) => movedTime ?? createTime
/**
 * Returns a shop's statements, the newest one first. There is one for each day on which orders were completed, separately for services and
 * goods. The oldest has the number 1.
 */
export function statementsOf(storeId?: Id) {
  const isOfShop = (order: Order) => !!storeId && sameId(order.storeId, storeId) // orders of the platform itself have no shop
  const completed = orderData.orders.filter(order => isOfShop(order) && order.orderStatus === COMPLETED)
  const days = groupBy(completed, order => `${endOf(order).slice(0, 10)} ${order.orderProperty === 2}`)
  const statements = Object.values(days).map(orders => {
    return { orders, goods: orders[0]!.orderProperty === 2, createTime: orders.map(endOf).sort().at(-1)! }
  })
  return newestFirst(statements).map((one, place) => ({ ...one, no: `JS${storeId}${statements.length - place}` }))
}
export type Statement = ReturnType<typeof statementsOf>[number]
/** Returns the costs of a shop's completed orders, in yuan: the commission, and the bonuses for its members of staff. */
export function costsOf(orders: Order[]) {
  const amounts = totalAmountsOf(orders.filter(({ orderStatus }) => orderStatus === COMPLETED))
  return {
    totalCommission: amounts.productCommissionAmount / 100,
    totalDisburse: amounts.businessCommissionAmount / 100,
  }
}

const inYuan = (amounts: ReturnType<typeof lineOf>) => mapValues(amounts, amount => amount / 100)
/** Returns a statement as a row of a list. Each statement is checked one day after it was made. */
function statementRow({ no, createTime, orders }: Statement): calls.SettlementStatement {
  const audited = dayjs(createTime).add(1, 'day')
  return {
    statementNo: no,
    createTime,
    auditTime: audited.isBefore(dayjs()) ? formatTime(audited) : undefined,
    ...mapKeys(inYuan(totalAmountsOf(orders)), (_, field) => totals[field]),
  }
}
const findStatements = (userId: Id, { startTime, endTime, statementNo, orderNo }: calls.StatementFilter) =>
  statementsOf(workplaceOf(userId)?.storeId)
    .filter(
      ({ no, orders }) => matchesSearch(statementNo, no) && orders.some(order => matchesSearch(orderNo, order.orderNo)),
    )
    .filter(createdBetween(startTime, endTime))
answer(calls.getFinanceStatementCount, (filter, { user }) => {
  const statements = findStatements(user.userId, filter)
  const { sellerReceivableStatementAmount } = totalAmountsOf(statements.flatMap(({ orders }) => orders))
  return { totalAmount: sellerReceivableStatementAmount / 100, count: statements.length }
})
answerPage(calls.pageStoreFinanceStatement, (query, { user }) => findStatements(user.userId, query).map(statementRow))
answerPage(calls.getFinanceStatementDetailById, ({ statementNo }, { user }) => {
  const statement = statementsOf(workplaceOf(user.userId)?.storeId).find(({ no }) => no === statementNo)
  return (statement?.orders ?? []).map((order): calls.StatementOrderLine => {
    const { orderNo, remark: orderRemark, createTime } = order
    return { ...inYuan(lineOf(order)), orderNo, orderRemark, createTime }
  })
})
