// Invoices for orders: the buyer applies for an invoice, and the shop issues it.
import { groupBy, pick, pull } from 'es-toolkit'
import {
  type InvoiceApplication,
  getInvoiceApplyHistoryList,
  getOtherInvoiceOrdersList,
  getWaitToInvoiceOrdersList,
  historyListInvoiceDetail,
  orderListInvoiceDetail,
} from '@/api/orders/invoices'
import {
  type InvoiceApplyRequest,
  type InvoiceOrder,
  getCompanyHeaderAndTaxNumber,
  payerQueryOpen,
  payerQueryOpenInfo,
  searchName,
  showInvoicingDetail,
  userApplyForInvoicing,
} from '@/api/orders/order'
import { sameId, type Id } from '@/utils/text/id'
import { answer, answerPage, requireFound, pageOf, Refusal, type RequestSender, matchesSearch } from '../answers'
import { onOrderStateChanged, storeNameOf, orderData } from './orders'
import { sumPaid } from './sales'
import { ownRows, findOwnRow } from '../ownRows'
import { toFen } from '../shopping/products'
import { createSandboxData } from '../sandboxData'
import { ago, now } from '../clock'

type Order = (typeof orderData.orders)[number]
interface Application {
  id: number
  userId: Id
  request: InvoiceApplyRequest
  orders: Order[]
  applyTime: string
  updateTime: string
  /** The path of the invoice's document; empty until the invoice is issued. */
  file: string
}

/** The orders that a buyer can get an invoice for: he has received what he ordered. */
const receivedOrders = (userId: Id) =>
  orderData.orders.filter(order => sameId(order.userId, userId) && [220, 230].includes(order.orderStatus))

/** `invoiceStatus` is 0 when the buyer has applied for an invoice and 1 when it is issued. Without it the order has no invoice. */
const setInvoiceStatus = (orders: Order[], invoiceStatus?: 0 | 1) =>
  orders.forEach(order => Object.assign(order, { invoiceStatus }))
const createApplication = (
  userId: Id,
  orders: Order[],
  request: Partial<InvoiceApplyRequest>,
  id: number,
): Application => {
  setInvoiceStatus(orders, 0)
  return { id, userId, orders, request: request as InvoiceApplyRequest, applyTime: now(), updateTime: now(), file: '' }
}
const issue = (application: Application, kind: 'picture' | 'pdf' = 'pdf') => {
  setInvoiceStatus(application.orders, 1)
  return Object.assign(application, {
    file: kind === 'pdf' ? `/files/papers/invoice${application.id}.pdf` : '/files/works/invoice-0.jpg',
    updateTime: now(),
  })
}

/** The last company isn't in the business register, so that the app can't find its tax number. */
const companies = [
  ['杭州禾舟文化创意有限公司', '91330106MA2KE7R41X', '杭州市西湖区文三路188号'],
  ['杭州拾光文化传播有限公司', '91330108MA2H1XQ25B', '杭州市滨江区江南大道588号'],
  ['上海知远财税咨询有限公司', '91310104MA1FR8K37C', '上海市徐汇区漕溪北路18号'],
  ['深圳市南风视觉设计有限公司', '91440300MA5G9TW61D', '深圳市南山区科苑路15号'],
  ['南京砚秋文化发展有限公司', '', ''],
].map(([name, creditCode, address]) => ({ name: name!, creditCode: creditCode!, address: address! }))

export const invoices = createSandboxData<{ next: number; applications: Application[] }>(() => {
  const { creditCode: taxNumber, ...company } = companies[0]!
  const header = { ...company, taxNumber, headerType: 1, invoiceCategory: 1, email: 'cw@hezhou.example', remark: '' }
  const orders = receivedOrders(1002).filter(({ orderId }) => orderId === 9009)
  const issued = issue(createApplication(1002, orders, header, 601))
  return { next: 602, applications: [Object.assign(issued, { applyTime: ago(15), updateTime: ago(14) })] }
})
const applicationAt = (id: Id) => invoices.applications.find(application => sameId(application.id, id))!
export const issueInvoice = (id: Id, kind: 'picture' | 'pdf') => issue(applicationAt(id), kind)

const titleOf = (items: Order['orderDetail']) =>
  `${items[0]!.productTitle}${items.length > 1 ? `等${items.length}件商品` : ''}`
/** The texts on the document of an invoice. */
export function invoiceOf(id: Id) {
  const { request, orders, updateTime } = applicationAt(id)
  return {
    buyer: request.name,
    taxNumber: request.taxNumber,
    seller: storeNameOf(orders[0]!),
    items: orders.map(({ orderDetail, payPrice }) => ({
      name: titleOf(orderDetail),
      quantity: orderDetail[0]!.quantity,
      amount: payPrice.toFixed(2),
    })),
    total: sumPaid(orders).toFixed(2),
    time: updateTime,
  }
}

const applicationOf = (order: Order) => invoices.applications.find(({ orders }) => orders.includes(order))
const ordersWithoutInvoice = (userId: Id) => receivedOrders(userId).filter(order => !applicationOf(order))

const rowOf = (order: Order): InvoiceOrder => ({
  ...pick(order, ['orderId', 'orderNo', 'payPrice', 'createTime']),
  ...pick(order.orderDetail[0]!, ['productSkuImg', 'skuTitle', 'quantity', 'salesPrice']),
  productTitle: titleOf(order.orderDetail),
  toUserStoreName: storeNameOf(order),
})
const addressOf = (file: string, { origin }: RequestSender) => file && origin + file
const applicationRecord = (
  { id, request, orders, applyTime, file }: Application,
  caller: RequestSender,
): InvoiceApplication => ({
  id,
  status: file ? 1 : 0,
  ...pick(request, ['headerType', 'name', 'taxNumber', 'email']),
  applyTime,
  totalOrderAmount: sumPaid(orders),
  orderNum: orders.length,
  orderList: orders.map(order => ({ ...rowOf(order), payee: storeNameOf(order) })),
  invoicingUrl: addressOf(file, caller),
  toUserStoreName: orders[0] && storeNameOf(orders[0]),
})

answer(getWaitToInvoiceOrdersList, (query, { user }) => {
  const { data, total } = pageOf(ordersWithoutInvoice(user.userId).map(rowOf), query)
  return { records: data, total }
})
answerPage(getOtherInvoiceOrdersList, (_, { user }) =>
  ownRows(invoices.applications, user).flatMap(({ orders, file }) =>
    orders.map(order => ({ ...rowOf(order), status: file ? 1 : 0 })),
  ),
)
answerPage(payerQueryOpen, (_, { user }) => ordersWithoutInvoice(user.userId).map(rowOf))
answer(payerQueryOpenInfo, ({ orderId }, { user }) => {
  const order = receivedOrders(user.userId).find(order => sameId(order.orderId, orderId))
  return rowOf(requireFound(order, '未找到订单'))
})
answer(userApplyForInvoicing, (request, { user }) => {
  const all = ordersWithoutInvoice(user.userId)
  const orders = request.orderType ? all : all.filter(({ orderId }) => request.orderId.some(id => sameId(id, orderId)))
  if (!request.orderType && orders.length < request.orderId.length)
    return new Refusal(4002, '订单已申请开票', '订单已申请开票')
  if (!orders.length) return new Refusal(4001, '请选择需要开票的订单', '请选择需要开票的订单')
  if (toFen(request.orderAmount) !== toFen(sumPaid(orders)))
    return new Refusal(4003, '开票金额不正确', '开票金额不正确')
  for (const ordersOfShop of Object.values(groupBy(orders, ({ storeId }) => String(storeId))))
    invoices.applications.unshift(createApplication(user.userId, ordersOfShop, request, invoices.next++))
})
/** A refunded order is removed from the application for its invoice. */
onOrderStateChanged(order => {
  const application = order.orderStatus === 310 && applicationOf(order)
  if (!application) return
  pull(application.orders, [order])
  setInvoiceStatus([order])
  invoices.applications = invoices.applications.filter(({ orders }) => orders.length)
})
answerPage(getInvoiceApplyHistoryList, (_, caller) =>
  ownRows(invoices.applications, caller.user).map(application => applicationRecord(application, caller)),
)

const NOT_FOUND = '未找到开票申请'
answer(historyListInvoiceDetail, ({ id }, caller) =>
  applicationRecord(requireFound(findOwnRow(invoices.applications, id, caller.user), NOT_FOUND), caller),
)
const ownApplicationFor = (orderId: Id, { user }: RequestSender) =>
  requireFound(
    ownRows(invoices.applications, user).find(({ orders }) => orders.some(order => sameId(order.orderId, orderId))),
    NOT_FOUND,
  )
answer(orderListInvoiceDetail, ({ orderId }, caller) => applicationRecord(ownApplicationFor(orderId, caller), caller))
answer(showInvoicingDetail, ({ orderId }, caller) => {
  const application = ownApplicationFor(orderId, caller)
  const { orderId: _orders, ...header } = application.request
  return {
    ...header,
    orderAmount: sumPaid(application.orders),
    status: application.file ? 1 : 0,
    invoiceUrl: addressOf(application.file, caller),
    invoiceType: application.file.endsWith('.pdf') ? 1 : 0,
    updateTime: application.updateTime,
  }
})

// --- companies to which invoices are addressed ---
answer(searchName, ({ name }) =>
  JSON.stringify({
    Result: {
      Data: companies.filter(company => matchesSearch(name, company.name)).map(company => ({ Name: company.name })),
    },
  }),
)
answer(getCompanyHeaderAndTaxNumber, ({ name }) => {
  const company = companies.find(company => company.name === name)
  return company?.creditCode ? company : new Refusal(4001, '未查询到企业信息', '未查询到企业信息')
})
