// Paid consultations: finding professionals, their services, and buying the consultation cards that pay for phone calls
import { sameId, type Id } from '@/utils/text/id'
import dayjs from 'dayjs'
import * as calls from '@/api/consult'
import { BusinessType, listMyCard } from '@/api/orders/order'
import { userOf } from '../accounts'
import { answer, answerPage, type RequestSender, answerPublicly, answerPagePublicly, matchesSearch } from '../answers'
import { personOf, serviceOf, type Person } from '../shopping/catalogue'
import { cityNamed } from '../home/cities'
import {
  getMinutesLeft,
  getConsultCardFields,
  cardsHeldBy,
  createCard,
  cardNumberOf,
  getAvailableProfessionals,
  consultServices,
  searchTextsOf,
  type MinuteCard,
} from './consultCards'
import { onOrderStateChanged, orderData, type StoredOrder } from '../orders/orders'
import { toFen } from '../shopping/products'
import { minutesOf, platformCardTopUps, PLATFORM_CARD_PRODUCT_ID } from '../shopping/professionals'
import { createSandboxData } from '../sandboxData'

// --- fields of consultation: `FIELDS` are on the overview, the first five of them are also tabs; other fields appear only in groups ---
const FIELDS = '法律 财税 心理 设计 健康 教育 影像 工程 互联网 情感 留学'.split(' ')
/** The number of the picture for each field of consultation. */
const PICTURES = [1, 4, 6, 2, 8, 5, 3, 7, 9, 10, 5, 1, 1, 7, 8]
const categories = [...FIELDS.map(field => `${field}咨询`), '知识产权', '劳动仲裁', '装修监理', '育儿'].map(
  (title, index) => ({ id: 51 + index, title, img: `/files/yx/field${PICTURES[index]}.png` }),
)
const group = (classifyTitle: string, ...places: number[]) => ({
  classifyTitle,
  dataList: places.map(place => categories[place]!),
})
answerPublicly(calls.consultCategory, () => categories.slice(0, 5))
answerPublicly(calls.consultHomeCategory, () => ({
  categoryVOs: categories.slice(0, 11),
  recommendCategoryVOs: [
    { id: 51, title: '找律师', subTitle: '合同、劳动、婚姻家事', img: 'field1.png' },
    { id: 53, title: '聊聊心事', subTitle: '有人安静地听', img: 'field6.png' },
  ],
}))
answerPublicly(calls.consultCategoryMore, () => ({
  dataList: categories.slice(0, 5),
  classifyVOList: [group('成长与学习', 5, 10, 14), group('企业服务', 6, 7, 8, 11, 12), group('生活', 9, 13)],
}))

// --- professionals and their prices ---
/** The SKU under which calls to this professional are billed. */
export const getConsultSkuId = (userId: number) => (PLATFORM_CARD_PRODUCT_ID + userId) * 10 + 9

export function consultServiceItemOf(person: Person): calls.ConsultServiceItem {
  const { closed, onlyInTime, form } = consultServices.of[person.userId] ?? {}
  const published = form?.businessDays.map(({ timeStr }) => timeStr).join('；')
  return {
    ...getConsultCardFields(person),
    userId: person.userId,
    userName: person.name,
    productId: PLATFORM_CARD_PRODUCT_ID + person.userId,
    skuId: getConsultSkuId(person.userId),
    productIsListed: !closed,
    businessStatus: onlyInTime ? 1 : 0,
    serviceTimeTxt: published || (onlyInTime ? '周一至周五 09:00-18:00' : '周一至周日 全天'),
    consultfeePrice: person.perMinute!,
    consultfeePricingMethod: '分钟',
  }
}
answerPagePublicly(calls.pageConsultService, query => {
  const { keyword, cardRelatesId, provinceCode, cityCode, minPrice, maxPrice, releaseTimeType } = query
  const category = categories.find(({ id }) => sameId(id, cardRelatesId))?.title.replace('咨询', '')
  const sinceOf = ({ userId }: Person) => consultServices.of[userId]!.since
  const found = getAvailableProfessionals().filter(
    person =>
      (!cardRelatesId || [getConsultCardFields(person).categoryTitle, ...person.labels].includes(category!)) &&
      matchesSearch(keyword, searchTextsOf(person)) &&
      (!provinceCode || cityNamed(person.city).pcode === provinceCode) &&
      (!cityCode || cityNamed(person.city).code === cityCode) &&
      (!minPrice || person.perMinute! >= Number(minPrice)) &&
      (!maxPrice || person.perMinute! <= Number(maxPrice)) &&
      (!releaseTimeType || dayjs().diff(sinceOf(person), 'day') <= releaseTimeType),
  )
  const direction = query.orderBy === 'ASC' ? 1 : -1
  if (query.orderType === 1) found.sort((a, b) => direction * (a.perMinute! - b.perMinute!))
  if (query.orderType === 2) found.sort((a, b) => sinceOf(b).localeCompare(sinceOf(a)))
  return found.map(consultServiceItemOf)
})

// --- purchases of minutes and money for consultations ---
/**
 * Returns the record of a purchase: the minutes or the money that an order has added to a consultation card. Money is added to the buyer's
 * platform card, for which `card` is 0. `back` is the part that was refunded. `gift` is the amount in yuan that the platform has added.
 */
function purchaseOf(
  { orderId, userId, orderDetail, payPrice: paid, payedTime: time = '', orderNo }: StoredOrder,
  card = 0,
) {
  const [{ skuId, quantity }] = orderDetail as [StoredOrder['orderDetail'][0]]
  const pack = platformCardTopUps.find(offer => sameId(offer.skuId, skuId))
  const minutes = pack ? 0 : minutesOf(skuId) * quantity
  const gift = pack ? (toFen(pack.price + pack.gift) * quantity - toFen(paid)) / 100 : 0 // the part of the price that a red packet has paid counts as a gift of the platform, too
  return { id: Number(orderId), orderNo, card, buyer: Number(userId), minutes, back: 0, paid, gift, time }
}
export type Purchase = ReturnType<typeof purchaseOf>
const professionalIn = ({ orderDetail }: StoredOrder) => Number(orderDetail[0]!.productId) - PLATFORM_CARD_PRODUCT_ID
const isCard = ({ businessType }: StoredOrder) => businessType === BusinessType.consultation
const ownCard = (userId: Id, professional: number) =>
  cardsHeldBy(userId).find(card => card.professional === professional && !card.from)
export const consultCardFunds = createSandboxData<{ purchases: Purchase[]; money: Record<string, number> }>(() => ({
  purchases: orderData.orders
    .filter(isCard)
    .map(order => purchaseOf(order, ownCard(order.userId, professionalIn(order))?.id)),
  /** The money on each user's platform card, which pays for consultations, in fen. */
  money: { 1002: 12800 },
}))

/** Returns a user's platform card. Every user has this consultation card, which holds money instead of minutes. */
export const platformCard = (userId: number) => ({
  consultCardId: 20000 + userId,
  cardNo: `PT${userId}`,
  productId: PLATFORM_CARD_PRODUCT_ID,
  surplusTime: (consultCardFunds.money[userId] ?? 0) / 100,
})
answer(calls.getMyPlatformCard, (_, { user }) => platformCard(Number(user.userId)))
answer(calls.consultancySkus, ({ productId }) =>
  sameId(productId, PLATFORM_CARD_PRODUCT_ID) ? platformCardTopUps.map(({ gift: _, ...offer }) => offer) : [],
)

/** Returns a card of consultation minutes as the lists show it. */
export function rowOfMinuteCard(card: MinuteCard): calls.UserMinutesCard {
  const service = consultServiceItemOf(personOf(card.professional)!)
  const owner = card.from && userOf(card.from.holder)
  return {
    ...service,
    id: card.id,
    consultCardId: card.id,
    cardNo: cardNumberOf(card),
    holdUserId: card.holder,
    productUserId: card.professional,
    name: service.userName,
    businessCardName: service.userName,
    productName: `${service.categoryTitle}咨询`,
    productImage: serviceOf(service.productId)!.image,
    expireTime: card.until ?? '长期有效',
    isOwner: !card.from,
    buyUserName: owner?.nickName,
    buyUserUserName: owner?.nickName,
    buyUserHeadImge: owner?.headImg,
    surplusTime: getMinutesLeft(card),
    originalTime: card.bought,
    share: !!card.shared,
  }
}
answer(listMyCard, (query, { user }) =>
  cardsHeldBy(user.userId)
    .map(rowOfMinuteCard)
    .filter(
      card =>
        (!query?.pUserId || sameId(card.productUserId, query.pUserId)) &&
        matchesSearch(query?.productName, card.productName, card.name, card.cardNo),
    ),
)
const cardsOf =
  (areShared: boolean) =>
  (_: object, { user }: RequestSender) =>
    cardsHeldBy(user.userId)
      .filter(({ from }) => !!from === areShared)
      .map(rowOfMinuteCard)
answerPage(calls.myBuyConsultCardPersonal, cardsOf(false))
answerPage(calls.myConsultCardPersonal, cardsOf(false))
answerPage(calls.ShareToMeconsultCardList, cardsOf(true))

/** Adds the minutes or the money of a paid order to the buyer's consultation card. */
function addPurchase(order: StoredOrder) {
  const [buyer, professional] = [Number(order.userId), professionalIn(order)]
  const card = professional ? (ownCard(buyer, professional) ?? createCard(buyer, professional, 0)) : undefined
  const purchase = purchaseOf(order, card?.id)
  const { minutes, paid, gift } = purchase
  if (card) Object.assign(card, { bought: card.bought + minutes, left: card.left + minutes })
  else consultCardFunds.money[buyer] = (consultCardFunds.money[buyer] ?? 0) + toFen(paid) + toFen(gift)
  consultCardFunds.purchases.unshift(purchase)
}
onOrderStateChanged((order, from) => {
  if (isCard(order) && from === 100 && order.orderStatus === 200) order.deliver = () => addPurchase(order)
})
