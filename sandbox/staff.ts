// Simulates the platform's staff, who approve what waits for a decision, such as a new product, and notify the user. They also act for
// sample people without an account. They work regularly under `npm start` and `npm run phone`. In tests, they only work when the test calls
// `runStaffDuties`.
import type { Id } from '@/utils/text/id'
import { companyCertifications } from './account/profile'
import { userOf } from './accounts'
import { finishTranscripts } from './calls/recordings'
import { acceptCardExchanges } from './card/cards'
import { endDisconnectedCalls } from './consult/consultCalls'
import { shopLedger } from './funds/ledger'
import { approvePosition, positions } from './jobs/positions'
import { advanceJobs } from './backgroundJobs'
import { sendNotice } from './messages/notices'
import { scanPaymentCodes } from './orders/cashier'
import { invoices, issueInvoice } from './orders/invoices'
import { completeOrder, markOrderPaid, moveOrderToState, orderData } from './orders/orders'
import { ordersAwaitingBankTransfer } from './orders/platformOrder'
import { refund } from './orders/refunds'
import { commissions, payOutWithdrawal } from './partners/commissions'
import { decidePartnerApplications } from './partners/marketing'
import { approveProduct, listings } from './shop/listings'
import { deliver } from './shop/sellerOrders'
import { shopOf } from './shopping/catalogue'
import { finishPredictions } from './studio/babies'
import { finishPaintings } from './studio/paintings'

const notifyUser = (userId: Id, title: string, text: string, page: string, type = 11) =>
  sendNotice(Number(userId), type, title, text, page)
const FUNDS = 3
const SHOP = '/pages_potential_stores/smallpage/smallpage'
/**
 * Whether nobody can sign in as this user, because he is a sample person or has closed his account. Then the simulated staff act for him.
 */
const isAbsent = (userId: Id) => !userOf(userId)?.mobile

/** The tasks of the staff. Each one is a function of its own, so that an error in one doesn't stop the others. */
export const staffDuties = [
  () => {
    for (const { productId, state, userId, request } of listings.rows)
      if (state === 'underReview') {
        approveProduct(productId)
        notifyUser(
          userId,
          '服务审核通过',
          `${request.productName} 已上架`,
          '/pages_potential_stores/myPublish/myPublish',
        )
      }
  },
  () => {
    for (const { productId, state, publisher, posting } of positions.rows)
      if (state === 'review') {
        approvePosition(productId)
        notifyUser(
          publisher,
          '职位审核通过',
          `${posting.jobName} 已发布`,
          '/pages_invoice/professional/index/index?tabIndex=3',
        )
      }
  },
  () => {
    for (const { id, file, userId, request, orders } of invoices.applications)
      if (!file) {
        issueInvoice(id, 'pdf')
        const page = `/pages_invoice/invoiceDetail/invoiceDetail?orderId=${orders[0]!.orderId}`
        notifyUser(userId, '发票已开具', `${request.name ?? ''} 的发票可以下载了`, page)
      }
  },
  () => {
    for (const { id, orderStatus, userId, sum } of commissions.withdrawals)
      if (!orderStatus) {
        payOutWithdrawal(id)
        notifyUser(userId, '佣金提现', `${sum}元佣金已打款`, `/pages_draw/brokerage/detail?id=${id}`, FUNDS)
      }
  },
  () => {
    for (const application of shopLedger.applications)
      if (!application.status) {
        application.status = 1
        const page = `/pages_potential_stores/applicationForm/applicationForm?storeId=${application.storeId}`
        notifyUser(application.userId, '提现到账', `${application.fen / 100}元已打款`, page, FUNDS)
      }
  },
  () => {
    for (const [userId, company] of Object.entries(companyCertifications.of))
      if (company.enterpriseAuthenticationStatus === 1) {
        company.enterpriseAuthenticationStatus = 2
        userOf(userId)!.credit += 20
        notifyUser(
          userId,
          '企业认证通过',
          `${company.enterpriseName} 已完成认证`,
          '/pages_first_one/certificationPage/certificationPage',
        )
      }
  },
  decidePartnerApplications,
  () => {
    for (const order of ordersAwaitingBankTransfer().filter(({ transferred }) => transferred)) {
      markOrderPaid(order)
      const title = order.orderDetail[0]!.productTitle
      if (order.orderStatus === 230) notifyUser(order.userId, '转账已到账', `${title} 已开通`, SHOP)
    }
  },
  () => {
    for (const order of orderData.orders) {
      if (order.deleted && [210, 220, 400].includes(order.orderStatus)) completeOrder(order) // the buyer has deleted his account, so he can't confirm the order himself
      if (order.deleted && order.orderStatus === 100) moveOrderToState(110)(order)
      const shop = shopOf(order.storeId)
      if (!shop || !isAbsent(shop.userId)) continue
      if (order.orderStatus === 200) deliver(order, order.orderProperty === 2 ? `SF${order.orderId}0000` : undefined)
      if (order.orderStatus === 300) refund(order)
    }
  },
  scanPaymentCodes,
  advanceJobs,
  finishTranscripts,
  endDisconnectedCalls,
  finishPaintings,
  finishPredictions,
  () => acceptCardExchanges(isAbsent),
]
export const runStaffDuties = () => staffDuties.forEach(duty => duty())
