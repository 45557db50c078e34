// services that partners promote, and the carts in which each has a code of its own
import { getStorageBookmark } from '@/api/partners/commissions'
import {
  type PromotableService,
  type PromotionCartEntry,
  type PromotionCartService,
  addToCart,
  carPromotionCode,
  deleteShoppingCart,
  getBasicInfo,
  getMarketingCartBridgeUrlById,
  myShoppingCart,
  productPageList,
  servicePracticeType,
  teamList,
} from '@/api/partners/members'
import { sameId, type Id } from '@/utils/text/id'
import { isFollowed } from '../home/userPages'
import { answer, answerPage, pageOf, Refusal } from '../answers'
import { world } from '../world'

const PROVIDER = 1101

const practices = ['律师', '注册会计师', '心理咨询师', '设计师', '专利代理师'].map((name, place) => ({
  id: place + 1,
  name,
}))
const labels = ['合同', '起诉状', '公文', '总结'].map((title, place) => ({ title, labelId: 31 + place }))
answer(servicePracticeType, () => practices)
answer(getStorageBookmark, () => labels)

type Service = PromotableService & { practice?: number }
const earning = (price: number, commissionRate: number) => ({
  price,
  commissionRate,
  commission: Math.round(price * commissionRate) / 100,
})
/** Sold by project and practitioner; the last of them as they are. */
const professional = (
  [
    ['劳动争议仲裁代理，从证据整理到开庭全程陪同', 1, 1980, 12],
    ['合同审查与修改', 1, 299, 15],
    ['小微企业代理记账', 2, 260, 18],
    ['年度汇算清缴', 2, 800, 10],
    ['一对一心理咨询', 3, 420, 12],
    ['亲子关系辅导', 3, 380, 12],
    ['品牌标志设计', 4, 1680, 20],
    ['发明专利申请', 5, 4200, 8],
    ['商标注册', 5, 680, 15],
    ['婚姻家事法律咨询', 1, 199, 10],
    ['公司章程起草', 1, 990, 14],
    ['税务筹划方案', 2, 2600, 9],
  ] as const
).map(([productName, practice, price, rate], place): Service => ({
  id: 7301 + place,
  dataType: 2,
  bizType: place < 10 ? 1 : 2,
  practice,
  img: `../goods/${['contract', 'chart', 'box'][place % 3]}-${['blue', 'teal', 'violet'][place % 3]}.png`,
  productName,
  ...earning(price, rate),
  salesVolume: 62000 - place * 5300,
  star: 5 - (place % 4),
}))
const instant = ['劳动合同范本', '民事起诉状', '请示报告', '年终工作总结'].map((productName, place): Service => ({
  id: 7401 + place,
  dataType: 1,
  bizType: 0,
  labelId: labels[place]!.labelId,
  productName,
  ...earning(9.9 + place, 30),
  salesVolume: 8000 - place * 900,
  star: 4,
}))
const services = [...professional, ...instant]

/** The promoter's entries, newest first. */
export const promotion = world<{
  practitioners: string[]
  carts: Record<string, PromotionCartEntry[]>
  next: number
}>(() => ({
  practitioners: ['苏念白', '江予安', '贺临川', '唐若谷', '柳闻莺'],
  carts: {
    1005: [
      entryOf(601, { serviceId: 7302, serviceType: 2, bizType: 1, labelId: '', sonServiceType: 1, sonUserId: 7501 }),
      entryOf(602, { serviceId: 7401, serviceType: 1, bizType: 0, labelId: 31 }),
      entryOf(603, { serviceId: 7311, serviceType: 2, bizType: 2, labelId: '' }),
      entryOf(604, { serviceId: 7305, serviceType: 2, bizType: 1, labelId: '', sonServiceType: 2, sonUserId: 7502 }),
    ],
  },
  next: 605,
}))
function entryOf(id: number, { sonServiceType, sonUserId, ...service }: PromotionCartService): PromotionCartEntry {
  const { productName: name, ...promoted } = services.find(({ id }) => sameId(id, service.serviceId))!
  const son = sonServiceType && { sonServicetype: sonServiceType, sonUserId }
  return { ...promoted, ...service, id, name, promotionCode: `TG${id}`, ...son }
}
const cartOf = (userId: Id) => (promotion.carts[userId] ??= [])

/** An empty text is no bound. */
const within = (value: unknown, least: string, most: string) =>
  (!least || Number(value) >= Number(least)) && (!most || Number(value) <= Number(most))
answerPage(productPageList, ({ dataType, keyword, labelId, practiceTypeId, sortField, ...query }) => {
  const key = ([, 'commission', 'star', 'salesVolume'] as const)[sortField]!
  return services
    .filter(
      row =>
        row.dataType === dataType &&
        row.productName.includes(keyword) &&
        (!labelId || sameId(row.labelId, labelId)) &&
        (!practiceTypeId || sameId(row.practice, practiceTypeId)) &&
        within(row.price, query.minPrice, query.maxPrice) &&
        within(row.commissionRate, query.minCommissionRate, query.maxCommissionRate) &&
        row.salesVolume >= Number(query.salesVolume) &&
        row.star >= query.star,
    )
    .sort((one, other) => Number(other[key]) - Number(one[key]))
})

const projects = ['标准服务', '加急服务', '全年顾问'].map((projectName, place) => ({ id: place + 1, projectName }))
/** All do the first of these projects, a few the second, nobody the last. */
const practitioners = (projectId: Id) =>
  promotion.practitioners.slice(0, [0, undefined, 3, 0][Number(projectId)]).map((realName, place) => ({
    userId: 7501 + place,
    realName,
    ...earning(200 + place * 20 + Number(projectId) * 100, 12),
  }))
answer(teamList, ({ projectId, ...query }) => {
  const { data, total } = pageOf(practitioners(projectId), query)
  return { data, toatl: total }
})
answer(getBasicInfo, ({ productId, servicesProjectId, servicesUserId }, { user }) => {
  const place = services.findIndex(({ id }) => sameId(id, productId))
  const service = services[place]
  if (!service) return new Refusal(4001, '服务不存在', '服务不存在')
  const { productName, dataType } = service
  return {
    ...service,
    ...practitioners(servicesProjectId).find(({ userId }) => sameId(userId, servicesUserId)),
    servicesName: productName,
    brief: `<p>${productName}（2026 版，Word）</p><p>按最新规定整理，填写几项信息就能用。</p>`,
    projectList: dataType === 2 ? projects : [],
    userId: PROVIDER,
    attention: Number(isFollowed(user.userId, PROVIDER)),
    salesVolumeNo: place < 3 ? place + 1 : 0,
  }
})

answer(addToCart, ({ service }, { user }) => {
  const cart = cartOf(user.userId)
  const isThere = (one: PromotionCartService) =>
    cart.some(
      entry =>
        sameId(entry.serviceId, one.serviceId) &&
        sameId(entry.sonServicetype, one.sonServiceType) &&
        sameId(entry.sonUserId, one.sonUserId),
    )
  if (service.some(isThere)) return new Refusal(4041, '该服务已在推广车中', '该服务已在推广车中')
  cart.unshift(...service.map(one => entryOf(promotion.next++, one)))
})
answer(myShoppingCart, (_, { user }) => cartOf(user.userId))
answer(deleteShoppingCart, ({ ids }, { user }) => {
  promotion.carts[user.userId] = cartOf(user.userId).filter(({ id }) => !ids.some(other => sameId(other, id)))
})
answer(carPromotionCode, ({ id }, { user, origin }) =>
  cartOf(user.userId).some(entry => sameId(entry.id, id))
    ? { url: `${origin}/files/yx/qrcode.png`, link: `${origin}/#/pages_draw/marketingCart/bridge?id=${id}` }
    : new Refusal(4001, '推广码不存在'),
)
/** A page of the app. */
answer(getMarketingCartBridgeUrlById, ({ id }) => {
  const entry = Object.values(promotion.carts)
    .flat()
    .find(entry => sameId(entry.id, id))
  return entry
    ? `pages_draw/productDetails/productDetails?serviceId=${entry.serviceId}&dataType=${entry.serviceType}`
    : ''
})
