// The notices about the sample orders, for their buyers and sellers
import type { Id } from '@/utils/text/id'
import { responsibleSellerOf, orderData, type StoredOrder } from '../orders/orders'
import { NOTICE_TITLES, getOrderNoticeContent } from '../orders/stateChanges'
import { createSandboxData } from '../sandboxData'
import { createNotice, notices } from './notices'

/** Adds a notice about a sample order. The two newest notices of each user are unread. */
function addNotice(order: StoredOrder, userId: Id, title: string) {
  if (!title || !userId) return
  const isRead = notices.rows.filter(row => row.userId === userId && row.typeId === 2).length < 2 ? 0 : 1
  const { facts, address: openPageUrl } = getOrderNoticeContent(order, userId)
  const more = { isRead, openPageUrl, createTime: order.createTime }
  notices.rows.push(createNotice(Number(userId), 2, title, facts, 0, more))
}
createSandboxData(() => {
  for (const order of orderData.orders.filter(({ isSettle }) => !isSettle)) {
    const [buyer, seller] = NOTICE_TITLES[order.orderStatus] ?? ['', '']
    addNotice(order, order.userId, buyer)
    addNotice(order, responsibleSellerOf(order), seller)
  }
  return {}
})
