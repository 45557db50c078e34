// what the sample orders have told their buyers and sellers
import dayjs from 'dayjs'
import type { Id } from '@/utils/text/id'
import { trade, type Kept } from '../orders/orders'
import { world } from '../world'
import { notice, notices } from './notices'

/** The two newest of each person are unread. */
function tell(userId: Id, title: string, { orderNo, orderDetail, createTime }: Kept, openPageUrl: string) {
  const isRead = notices.rows.filter(row => row.userId === userId && row.typeId === 2).length < 2 ? 0 : 1
  const facts: [string, string][] = [
    ['订单编号', String(orderNo)],
    ['服务', orderDetail[0]!.productTitle],
  ]
  const hoursAgo = dayjs().diff(createTime, 'hour')
  notices.rows.push(notice(Number(userId), 2, title, facts, hoursAgo, { isRead, openPageUrl }))
}
world({
  full() {
    for (const order of trade.orders) {
      const { orderId, orderStatus, userId, sellerId } = order
      const address = (page: string) => `/${page}?orderId=${orderId}`
      if (orderStatus >= 200)
        tell(sellerId, '您有新的订单', order, address('pages_potential_stores/storeOrderDetails/storeOrderDetails'))
      if (orderStatus === 210)
        tell(userId!, '服务已交付，请确认', order, address('pages_invoice/orderDetail/orderDetail'))
    }
    return {}
  },
  empty: () => ({}),
})
