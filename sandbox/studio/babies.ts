// predictions of what a baby may look like
import {
  type BabyAlbumEntry,
  deleteOrderPainting,
  foundPaintingInfantOrder,
  getHomePhotoAlbum,
  getpaintingInfantById,
  paintingInfantIndex,
} from '@/api/studio/painting'
import { answer, pageOf, Refusal } from '../answers'
import { advance, begin } from '../progress'
import { orderOf, priced } from '../orders/orders'
import { sell } from '../orders/platformOrder'
import { world } from '../world'

interface Prediction extends BabyAlbumEntry {
  userId: string
  running?: boolean
}
const ages = ['满月', '1岁', '3岁', '6岁', '10岁', '16岁', '20岁']
const entry = (userId: string, id: number, more: Partial<Prediction> = {}): Prediction => ({
  userId,
  id,
  coverImgUrl: `/files/people/avatar-baby${id}.png`,
  paintStatus: 2,
  isExamine: 1,
  percent: 100,
  ...more,
})

const album = world<{ next: number; rows: Prediction[] }>(() => ({
  next: 9110,
  rows: [
    entry('1002', 9105, { running: true, coverImgUrl: '', percent: 37 }),
    entry('1002', 9104, {
      coverImgUrl: '',
      isExamine: 2,
      refundReason: '图片不清晰，请上传宝宝正面的彩超，费用已退回',
    }),
    entry('1002', 9103),
    entry('1002', 9102, { coverImgUrl: '', paintStatus: 3, statusText: '生成失败，费用已退回' }),
    entry('1002', 9101),
  ],
}))

answer(paintingInfantIndex, () => ({
  id: 961,
  productId: 96,
  discount: 5,
  originalPrice: '19.90',
  amountReceivable: '9.90',
  modelConfigVO: ages.map((title, index) => ({ id: index + 1, title })),
  type: [
    { code: 3, remark: '限时特惠', explain: '', price: '9.90', count: 7, number: 1 },
    { code: 2, remark: '标准版', explain: '', price: '19.90', count: 7, number: 1 },
  ],
}))
answer(foundPaintingInfantOrder, ({ orderId, actualPaymentAmount }) => {
  const order = orderOf(orderId)
  if (!order) return new Refusal(4001, '订单不存在')
  order.orderDetail[0]!.salesPrice = Number(actualPaymentAmount)
  priced(order)
})
/** Paid, a prediction is painted. */
sell('萌宝预测', [{ id: 961, price: 9.9 }], (_, userId) => {
  const made = entry(String(userId), album.next++, { running: true, coverImgUrl: '', percent: 0 })
  album.rows.unshift(made)
  begin(`MW${made.id}`, () => finish(made))
})
function finish(made: Prediction) {
  Object.assign(made, { running: false, percent: 100, coverImgUrl: `/files/people/avatar-baby${made.id}.png` })
  return { imageUrl: made.coverImgUrl }
}
export const finishPredictions = () =>
  album.rows.filter(({ running }) => running).forEach(made => advance(`MW${made.id}`, 100, finish(made)))
answer(getHomePhotoAlbum, (query, { user }) => {
  const rows = album.rows.filter(({ userId }) => userId === String(user.userId))
  return {
    ...pageOf(
      rows.filter(({ running }) => !running),
      query,
    ),
    list: rows.filter(({ running }) => running).map(({ id }) => ({ id, examineName: '审核通过，正在绘画' })),
  }
})
answer(deleteOrderPainting, ids => {
  album.rows = album.rows.filter(({ id }) => !ids.map(String).includes(String(id)))
})
answer(getpaintingInfantById, ({ id }) => ({
  list: ages.map((title, index) => ({ title, imgUrl: `/files/people/avatar-baby${id}-${index}.png,` })),
}))
