// The tracking of parcels.
import dayjs from 'dayjs'
import { type ParcelTrack, getOrderLogisticsTrack } from '@/api/orders/order'
import { answer } from '../answers'
import { ownOrder } from './orders'
import { ago, now, formatTime } from '../clock'

const stages = [
  ['已揽收', '【杭州西湖营业部】已收取快件'],
  ['运输中', '快件已到达【杭州转运中心】'],
  ['运输中', '快件已发往【上海转运中心】'],
  ['派送中', '快件正在派送途中，派送员：小陈，电话：13800000099'],
]
answer(getOrderLogisticsTrack, ({ orderId }, { user }) => {
  const order = ownOrder(orderId, user.userId)
  if (!order.trackingNumber) return null
  const { deliveryTime = ago(stages.length * 7, 'hour') } = order
  const track: ParcelTrack = {
    status: '200',
    com: 'shunfeng',
    name: '顺丰速运',
    data: stages
      .map(([status, context], step) => ({
        status: status!,
        context: context!,
        time: formatTime(dayjs(deliveryTime).add(step * 7, 'hour')),
      }))
      .filter(({ time }) => time <= now())
      .reverse(),
  }
  return JSON.stringify(track)
})
