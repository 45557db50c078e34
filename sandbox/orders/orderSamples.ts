// The sample orders, with which the sandbox starts.
import dayjs from 'dayjs'
import { ago } from '../clock'
import { peopleWithoutAccount } from '../interactions'
import { catalogue, shopOf } from '../shopping/catalogue'
import { shareIdOf, skusOf } from '../shopping/products'
import { isSold, computeOrderAmounts, type StoredOrder, type makeOrder } from './orders'

const refundRequest = {
  before: 210,
  refundReason: '与描述不符',
  applyRemark: '方案没有按约定时间交付',
  fileUrls: '',
  tel: '13800000002',
}
const BUYER = 1002
const OWNER = 1003
const PROMOTER = 1007
/** The sample orders of the demo accounts are at most this many days old. */
const RECENT_DAYS = 60

/** Turns an order into an order of the jobs area: the fee for recommending somebody to an employer. */
const asRecommendationFee = (order: StoredOrder, productId: number, productTitle: string, salesPrice: number) => {
  const item = { ...order.orderDetail[0]!, productId, productTitle, salesPrice, skuTitle: '推荐费' }
  return computeOrderAmounts(Object.assign(order, { businessType: 3, orderDetail: [item] }))
}

/** Adds the products of `other` to `order`. Both orders must be of the same shop. */
const mergeOrders = (order: StoredOrder, other: StoredOrder) =>
  computeOrderAmounts(Object.assign(order, { orderDetail: [...order.orderDetail, ...other.orderDetail] }))
/** Older orders, by people without an account. They are added until each product has as many orders as its field `sold` says. */
const olderOrders = (make: typeof makeOrder, recent: StoredOrder[]) =>
  catalogue.services.flatMap(service => {
    const { productId, sold, createTime, storeId } = service
    const hasProduct = ({ orderDetail }: StoredOrder) => orderDetail.some(item => item.productId === productId)
    const count = Math.max(sold - recent.filter(isSold).filter(hasProduct).length, 0)
    const age = dayjs().startOf('day').diff(dayjs(createTime).startOf('day'), 'day')
    const youngestAge = Math.min(RECENT_DAYS, age)
    const buyers = peopleWithoutAccount.filter(userId => userId !== shopOf(storeId)!.userId)
    const skus = skusOf(service)
    return Array.from({ length: count }, (_, n) => {
      const time = ago(youngestAge + Math.floor((n * (age - youngestAge)) / count))
      const more = { orderStatus: 230, isSettle: 1, createTime: time, payedTime: time } as const
      return make(buyers[(n * 5 + productId) % buyers.length], skus[n % skus.length]!.skuId, 1, more)
    })
  })

export function createSampleOrders(make: typeof makeOrder): StoredOrder[] {
  let days = 0
  const order = (
    sku: number,
    quantity: number,
    orderStatus: number,
    more: Partial<StoredOrder> = {},
    userId = BUYER,
  ) => {
    const createTime = ago(days++ * 2 + 1)
    const payedTime = orderStatus >= 200 ? createTime : undefined
    const newOrder = make(userId, sku, quantity, { orderStatus, createTime, payedTime, ...more })
    return more.refundReason ? Object.assign(newOrder, { applyRefundAmount: newOrder.payPrice }) : newOrder
  }

  const recent = [
    order(5010, 1, 100),
    order(5050, 1, 200, { remark: '材料已经准备好了，开庭前想先通一次电话，时间由您来定，上午下午都可以，辛苦了。' }),
    order(5030, 1, 200),
    order(5020, 2, 210),
    order(5080, 3, 220),
    order(5070, 1, 230, { shareId: shareIdOf(OWNER, 507), carrierId: 301 }),
    order(5110, 1, 300, refundRequest),
    order(5060, 1, 110),
    order(5011, 2, 230),
    order(5100, 1, 300, refundRequest),
    order(5090, 1, 210, { trackingNumber: 'SF1399048277115' }),
    mergeOrders(order(5080, 2, 220), order(5100, 1, 220)),
    order(5120, 1, 310, refundRequest),
    order(5040, 1, 400, { ...refundRequest, rejectRefundReason: '账目已经交付' }),
    order(5070, 1, 220, { orderType: 1 }),
    asRecommendationFee(order(5010, 1, 210), 605, '高级产品经理', 500),
    asRecommendationFee(order(5010, 1, 230), 611, '财务主管', 300),
    asRecommendationFee(order(5010, 1, 220, { orderProperty: 3 }), 603, '平面设计师', 300),
    // orders for services that were sold by members of the shop, not by its owner
    ...[1303, 1303, 1304].map((sellerId, index) => order(5010, 1, [230, 200, 220][index]!, { sellerId }, PROMOTER)),
    // orders that add minutes to the consultation card of a professional, or money to the platform's consultation card
    order(6010040, 300, 230),
    order(6000001, 1, 230),
    order(6010030, 60, 230),
    order(6010040, 120, 230, {}, 1005),
    order(6011010, 30, 230),
    order(6000000, 1, 230),
  ]
  return [...recent, ...olderOrders(make, recent)]
}
