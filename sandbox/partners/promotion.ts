// services that partners promote, and the carts in which each has a code of its own
import { getStorageBookmark } from '@/api/partners/commissions'
import * as calls from '@/api/partners/members'
import { OfferType } from '@/api/shop/product'
import { sameId, type Id } from '@/utils/text/id'
import { isFollowed } from '../home/userPages'
import { answer, answerPage, need, pageOf, Refusal, says } from '../answers'
import { alsoSold, serviceOf, shopOf } from '../shopping/catalogue'
import { offered, sample } from '../shopping/offered'
import { world } from '../world'

/** Each with the shop that does the work; texts come from the first. */
const practices = Object.entries({ 律师: 301, 注册会计师: 302, 心理咨询师: 3103, 设计师: 304, 专利代理师: 3201 }).map(
  ([name, storeId], place) => ({ id: place + 1, name, storeId }),
)
const shopFor = ({ practice = 1 }: Promoted) => shopOf(practices[practice - 1]!.storeId)
const labels = ['合同', '起诉状', '公文', '总结'].map((title, place) => ({ title, labelId: 31 + place }))
answer(calls.servicePracticeType, () => practices.map(({ id, name }) => ({ id, name })))
answer(getStorageBookmark, () => labels)

type Promoted = calls.PromotableService & ReturnType<typeof earning> & { practice?: number }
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
).map(([productName, practice, price, rate], place): Promoted => ({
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
const instant = ['劳动合同范本', '民事起诉状', '请示报告', '年终工作总结'].map((productName, place): Promoted => ({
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

const serviceAt = (id: unknown) => services.find(service => sameId(service.id, id as Id))

/** The promoters' entries, newest first. */
type Entry = calls.PromotionCartService & { id: number }
export const promotion = world<{ practitioners: string[]; carts: Record<string, Entry[]>; next: number }>(() => ({
  practitioners: ['苏念白', '江予安', '贺临川', '唐若谷', '柳闻莺'],
  carts: {
    1005: [
      { id: 7601, serviceId: 7302, serviceType: 2, bizType: 1, labelId: '', sonServiceType: 1, sonUserId: 7501 },
      { id: 7602, serviceId: 7401, serviceType: 1, bizType: 0, labelId: 31 },
      { id: 7603, serviceId: 7311, serviceType: 2, bizType: 2, labelId: '' },
      { id: 7604, serviceId: 7305, serviceType: 2, bizType: 1, labelId: '', sonServiceType: 2, sonUserId: 7502 },
    ],
  },
  next: 7605,
}))
const projects = ['标准服务', '加急服务', '全年顾问'].map((projectName, place) => ({ id: place + 1, projectName }))
/** All do the first of these projects, a few the second, nobody the last. Each asks more than the one before him. */
const practitioners = ({ price, commissionRate }: Promoted, projectId: Id) =>
  promotion.practitioners.slice(0, [0, undefined, 3, 0][Number(projectId)]).map((realName, place) => ({
    userId: 7501 + place,
    realName,
    ...earning(price * Number(projectId) + place * 20, commissionRate),
  }))
/** A service as a certain practitioner sells it. */
function soldBy(serviceId: Id, projectId: Id = '', userId: Id = '') {
  const service = serviceAt(serviceId)
  return service && { ...service, ...practitioners(service, projectId).find(one => sameId(one.userId, userId)) }
}
const cartOf = (userId: Id) => (promotion.carts[userId] ??= [])
function shown({ sonServiceType, sonUserId, ...entry }: Entry): calls.PromotionCartEntry & ReturnType<typeof earning> {
  const { productName: name, ...promoted } = soldBy(entry.serviceId, sonServiceType, sonUserId)!
  const son = sonServiceType && { sonServicetype: sonServiceType, sonUserId }
  return { ...promoted, ...entry, name, promotionCode: `TG${entry.id}`, ...son }
}
/** Who opens the link of an entry buys it as a product of its own. */
alsoSold.push(() =>
  Object.entries(promotion.carts).flatMap(([userId, cart]) =>
    cart.flatMap(entry => {
      const { name, price, commissionRate: rate, img = '' } = shown(entry)
      const cover = /goods\/(.+)\.png/.exec(img)?.[1] ?? 'contract-blue'
      const about = { category: '', city: '杭州市' }
      const shop = shopFor(serviceAt(entry.serviceId)!)
      if (!shop) return []
      return offered(sample(name, cover, price, about), {
        ...about,
        productId: entry.id,
        storeId: shop.storeId,
        promoter: { userId, rate },
      })
    }),
  ),
)

/** An empty text is no bound. */
const within = (value: unknown, least: string, most: string) =>
  (!least || Number(value) >= Number(least)) && (!most || Number(value) <= Number(most))
answerPage(calls.productPageList, ({ dataType, keyword, labelId, practiceTypeId, sortField, ...query }) => {
  const key = ([, 'commission', 'star', 'salesVolume'] as const)[sortField]!
  return services
    .filter(
      row =>
        row.dataType === dataType &&
        says(keyword, row.productName) &&
        (!labelId || sameId(row.labelId, labelId)) &&
        (!practiceTypeId || sameId(row.practice, practiceTypeId)) &&
        within(row.price, query.minPrice, query.maxPrice) &&
        within(row.commissionRate, query.minCommissionRate, query.maxCommissionRate) &&
        row.salesVolume >= Number(query.salesVolume) &&
        row.star >= query.star,
    )
    .sort((one, other) => Number(other[key]) - Number(one[key]))
})

answer(calls.teamList, ({ servicesId, projectId, ...query }) => {
  const service = serviceAt(servicesId)
  const { data, total } = pageOf(service ? practitioners(service, projectId) : [], query)
  return { data, toatl: total }
})
answer(calls.getBasicInfo, ({ productId, servicesProjectId, servicesUserId }, { user }) => {
  const service = need(soldBy(productId, servicesProjectId, servicesUserId), '服务不存在')
  const { productName, dataType } = service
  const userId = shopFor(service)?.userId ?? 0
  const place = services.findIndex(({ id }) => id === service.id)
  return {
    ...service,
    servicesName: productName,
    brief: `<p>${productName}（2026 版，Word）</p><p>按最新规定整理，填写几项信息就能用。</p>`,
    projectList: dataType === 2 ? projects : [],
    userId,
    attention: Number(isFollowed(user.userId, userId)),
    salesVolumeNo: place < 3 ? place + 1 : 0,
  }
})

answer(calls.addToCart, ({ service }, { user }) => {
  const cart = cartOf(user.userId)
  const isThere = (one: calls.PromotionCartService) =>
    cart.some(
      entry =>
        sameId(entry.serviceId, one.serviceId) &&
        sameId(entry.sonServiceType, one.sonServiceType) &&
        sameId(entry.sonUserId, one.sonUserId),
    )
  if (service.some(isThere)) return new Refusal(4041, '该服务已在推广车中', '该服务已在推广车中')
  cart.unshift(...service.map(one => ({ ...one, id: promotion.next++ })))
})
answer(calls.myShoppingCart, (_, { user }) => cartOf(user.userId).map(shown))
answer(calls.deleteShoppingCart, ({ ids }, { user }) => {
  promotion.carts[user.userId] = cartOf(user.userId).filter(({ id }) => !ids.some(other => sameId(other, id)))
})
answer(calls.carPromotionCode, ({ id }, { user, origin }) =>
  cartOf(user.userId).some(entry => sameId(entry.id, id))
    ? { url: `${origin}/files/yx/qrcode.png`, link: `${origin}/#/pages_draw/marketingCart/bridge?id=${id}` }
    : new Refusal(4001, '推广码不存在'),
)
/** The page of the product, while it is promoted. */
answer(calls.getMarketingCartBridgeUrlById, ({ id }) =>
  serviceOf(id)?.promoter ? `pages_potential_stores/preview/preview?buyId=${id}&type=${OfferType.own}` : '',
)
