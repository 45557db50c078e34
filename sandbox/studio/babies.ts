// Predictions: pictures of what an unborn baby may look like later.
import * as calls from '@/api/studio/painting'
import { answer, pageOf, Refusal } from '../answers'
import { setProgress, startAiGeneration } from '../progress'
import { answerBuyerRequest, computeOrderAmounts } from '../orders/orders'
import { offerPacks } from '../orders/platformOrder'
import { sameId, type Id } from '@/utils/text/id'
import { answerDeleteRequest, ownRows, findOwnRow, type OwnedRow } from '../ownRows'
import { getRatioSuffix } from '../works/works'
import { createSandboxData } from '../sandboxData'

/** A prediction has pictures of the child at several ages. `cover` is the index of the age that the list shows. */
type Prediction = OwnedRow<calls.BabyAlbumEntry> & { sex: 0 | 1; size?: string; cover: number; running?: boolean }
const ages = ['满月', '1岁', '3岁', '6岁', '10岁', '16岁', '20岁']
const portrait = ({ id, sex, size = '' }: Pick<Prediction, 'id' | 'sex' | 'size'>, age: number) =>
  `/files/people/child-${sex}-${age}-${id}${getRatioSuffix(size)}.png`
const entry = (userId: Id, id: number, more: Partial<Prediction> = {}): Prediction => ({
  userId,
  id,
  sex: 1,
  cover: 0,
  coverImgUrl: portrait({ id, sex: 1 }, 0),
  paintStatus: 2,
  isExamine: 1,
  percent: 100,
  ...more,
})

const album = createSandboxData<{ next: number; rows: Prediction[] }>(() => ({
  next: 9110,
  rows: [
    entry(1002, 9105, { running: true, coverImgUrl: '', percent: 37 }),
    entry(1002, 9104, {
      coverImgUrl: '',
      isExamine: 2,
      refundReason: '图片不清晰，请上传宝宝正面的彩超，费用已退回',
    }),
    entry(1002, 9103),
    entry(1002, 9102, { coverImgUrl: '', paintStatus: 3, statusText: '生成失败，费用已退回' }),
    entry(1002, 9101),
  ],
}))

const offers = [
  { code: 3, remark: '限时特惠', explain: '', price: '9.90', count: 7, number: 1 },
  { code: 2, remark: '标准版', explain: '', price: '19.90', count: 7, number: 1 },
] as const
const [reduced, usual] = offers
answer(calls.paintingInfantIndex, () => ({
  id: 961,
  productId: 96,
  discount: 5,
  originalPrice: usual.price,
  amountReceivable: reduced.price,
  modelConfigVO: ages.map((title, index) => ({ id: index + 1, title })),
  type: [...offers],
}))
answerBuyerRequest(calls.foundPaintingInfantOrder, [100], (order, { type, sex, coverType, pictureSize: size }) => {
  order.orderDetail[0]!.salesPrice = Number((offers.find(({ code }) => sameId(code, type)) ?? usual).price)
  computeOrderAmounts(order)
  order.deliver = () => predict(order.userId, { sex, size, cover: Number(coverType) - 1 })
})
/** Starts to make the pictures that show what a baby may look like. Called when the user has paid. */
function predict(userId: Id, options: Partial<Prediction> = {}) {
  const prediction = entry(userId, album.next++, { ...options, running: true, coverImgUrl: '', percent: 0 })
  album.rows.unshift(prediction)
  startAiGeneration(`MW${prediction.id}`, () => finish(prediction))
}
offerPacks('萌宝预测', [{ id: 961, price: 9.9 }], (_, userId) => predict(userId))
function finish(prediction: Prediction) {
  Object.assign(prediction, { running: false, percent: 100, coverImgUrl: portrait(prediction, prediction.cover) })
  return { imageUrl: prediction.coverImgUrl }
}
export const finishPredictions = () =>
  album.rows
    .filter(({ running }) => running)
    .forEach(prediction => setProgress(`MW${prediction.id}`, 100, finish(prediction)))
answer(calls.getHomePhotoAlbum, (query, { user }) => {
  const rows = ownRows(album.rows, user)
  return {
    ...pageOf(
      rows.filter(({ running }) => !running),
      query,
    ),
    list: rows.filter(({ running }) => running).map(({ id }) => ({ id, examineName: '审核通过，正在绘画' })),
  }
})
answerDeleteRequest(calls.deleteOrderPainting, () => album.rows)
answer(calls.getpaintingInfantById, ({ id }, { user }) => {
  const prediction = findOwnRow(album.rows, id, user)
  return prediction
    ? { list: ages.map((title, age) => ({ title, imgUrl: portrait(prediction, age) })) }
    : new Refusal(4001, '预测不存在')
})
