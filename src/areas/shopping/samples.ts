import type { SkuChoice } from '@/components/shopping/skuChoice'
import type { OrderRedPacket } from '@/api/shopping/shopping'
import type { OrderResultInfo } from '@/components/money/orderResult'

/** Sample data that the pages of a purchase store for each other. With this data, each page can be opened without the pages before it. */
const shopInfo: SkuChoice = {
  number: 2,
  wayType: '2,4',
  stockNum: 36,
  img: '/files/goods/box-violet.png',
  price: 460,
  description: '淘品牌产品摄影，十张精修',
  skuId: 5090,
  name: '淘品牌产品摄影，十张精修',
  targetId: 509,
  subsidiaryId: '',
  executorId: 1005,
  userId: 1005,
  specificationImg: '',
  specification: [],
}
const oderInfo: OrderResultInfo = {
  targetId: 509,
  userId: 1005,
  price: '932.00',
  name: shopInfo.name,
  number: 2,
  orderId: 9002,
  oderNum: 'YD20260601000002',
}
const redPacket: OrderRedPacket = {
  id: 61,
  status: 0,
  name: '新人红包',
  title: '全场服务可用',
  transactionAmount: 18,
  useOrderAmount: 100,
  expirationDate: '2027-03-31',
}
export const checkoutPageSampleData = { shopInfo }
export const purchaseResultPageSampleData = { oderInfo }
export const redPacketPageSampleData = { redList: [redPacket] }
