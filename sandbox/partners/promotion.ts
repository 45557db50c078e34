// Services that partners promote, and their promotion carts. Each service in a cart has its own code and link.
import { getStorageBookmark } from '@/api/partners/commissions'
import * as calls from '@/api/partners/members'
import { OfferType } from '@/api/shop/product'
import { sameId, type Id } from '@/utils/text/id'
import { isFollowed } from '../home/userPages'
import { answer, answerPage, requireFound, pageOf, Refusal, matchesSearch } from '../answers'
import { otherServiceSources, serviceOf, shopOf } from '../shopping/catalogue'
import { createService, createSampleProduct } from '../shopping/productSamples'
import { createSandboxData } from '../sandboxData'

/** The professions, each with the shop that does the work. Templates of texts have no profession: the first shop sells them. */
const professions = Object.entries({ 律师: 301, 注册会计师: 302, 心理咨询师: 3103, 设计师: 304, 专利代理师: 3201 }).map(
  ([name, storeId], index) => ({ id: index + 1, name, storeId }),
)
const shopFor = ({ practice = 1 }: Promoted) => shopOf(professions[practice - 1]!.storeId)
const labels = ['合同', '起诉状', '公文', '总结'].map((title, index) => ({ title, labelId: 31 + index }))
answer(calls.servicePracticeType, () => professions.map(({ id, name }) => ({ id, name })))
answer(getStorageBookmark, () => labels)

type Promoted = calls.PromotableService & ReturnType<typeof commissionFor> & { practice?: number }
const commissionFor = (price: number, commissionRate: number) => ({
  price,
  commissionRate,
  commission: Math.round(price * commissionRate) / 100,
})
/** Services of professionals. For all but the last two, the buyer chooses a project and a practitioner. */
const professionalServices = (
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
).map(([productName, practice, price, rate], index): Promoted => ({
  id: 7301 + index,
  dataType: 2,
  bizType: index < 10 ? 1 : 2,
  practice,
  img: `../goods/${['contract', 'chart', 'box'][index % 3]}-${['blue', 'teal', 'violet'][index % 3]}.png`,
  productName,
  ...commissionFor(price, rate),
  salesVolume: 62000 - index * 5300,
  star: 5 - (index % 4),
}))
const textTemplates = ['劳动合同范本', '民事起诉状', '请示报告', '年终工作总结'].map(
  (productName, index): Promoted => ({
    id: 7401 + index,
    dataType: 1,
    bizType: 0,
    labelId: labels[index]!.labelId,
    productName,
    ...commissionFor(9.9 + index, 30),
    salesVolume: 8000 - index * 900,
    star: 4,
  }),
)
const services = [...professionalServices, ...textTemplates]

const serviceAt = (id: unknown) => services.find(service => sameId(service.id, id as Id))

/** A service in a promotion cart. Each cart in `carts` begins with the service that was added last. */
type Entry = calls.PromotionCartService & { id: number }
export const promotion = createSandboxData<{ practitioners: string[]; carts: Record<string, Entry[]>; next: number }>(
  () => ({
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
  }),
)
const projects = ['标准服务', '加急服务', '全年顾问'].map((projectName, index) => ({ id: index + 1, projectName }))
/**
 * The practitioners whom a buyer can choose for a project: all of them do the first project, three do the second, and nobody does the
 * third. Their prices rise from one to the next.
 */
const practitioners = ({ price, commissionRate }: Promoted, projectId: Id) =>
  promotion.practitioners.slice(0, [0, undefined, 3, 0][Number(projectId)]).map((realName, index) => ({
    userId: 7501 + index,
    realName,
    ...commissionFor(price * Number(projectId) + index * 20, commissionRate),
  }))
/** A service with the price of the practitioner whom the buyer chooses. */
function serviceOfPractitioner(serviceId: Id, projectId: Id = '', userId: Id = '') {
  const service = serviceAt(serviceId)
  return service && { ...service, ...practitioners(service, projectId).find(one => sameId(one.userId, userId)) }
}
const cartOf = (userId: Id) => (promotion.carts[userId] ??= [])
function cartRow({
  sonServiceType,
  sonUserId,
  ...entry
}: Entry): calls.PromotionCartEntry & ReturnType<typeof commissionFor> {
  const { productName: name, ...promoted } = serviceOfPractitioner(entry.serviceId, sonServiceType, sonUserId)!
  const son = sonServiceType && { sonServicetype: sonServiceType, sonUserId }
  return { ...promoted, ...entry, name, promotionCode: `TG${entry.id}`, ...son }
}
/** Each service in a partner's promotion cart (推广车) is also sold as a separate product, which buyers open by the partner's link. */
otherServiceSources.push(() =>
  Object.entries(promotion.carts).flatMap(([userId, cart]) =>
    cart.flatMap(entry => {
      const { name, price, commissionRate: rate, img = '' } = cartRow(entry)
      const cover = /goods\/(.+)\.png/.exec(img)?.[1] ?? 'contract-blue'
      const about = { category: '', city: '杭州市' }
      const shop = shopFor(serviceAt(entry.serviceId)!)
      if (!shop) return []
      return createService(createSampleProduct(name, cover, price, about), {
        ...about,
        productId: entry.id,
        storeId: shop.storeId,
        promoter: { userId, rate },
      })
    }),
  ),
)

/** Whether a number lies between two limits. An empty text means no limit. */
const isWithin = (value: unknown, least: string, most: string) =>
  (!least || Number(value) >= Number(least)) && (!most || Number(value) <= Number(most))
answerPage(calls.productPageList, ({ dataType, keyword, labelId, practiceTypeId, sortField, ...query }) => {
  const key = ([, 'commission', 'star', 'salesVolume'] as const)[sortField]!
  return services
    .filter(
      row =>
        row.dataType === dataType &&
        matchesSearch(keyword, row.productName) &&
        (!labelId || sameId(row.labelId, labelId)) &&
        (!practiceTypeId || sameId(row.practice, practiceTypeId)) &&
        isWithin(row.price, query.minPrice, query.maxPrice) &&
        isWithin(row.commissionRate, query.minCommissionRate, query.maxCommissionRate) &&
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
  const service = requireFound(serviceOfPractitioner(productId, servicesProjectId, servicesUserId), '服务不存在')
  const { productName, dataType } = service
  const userId = shopFor(service)?.userId ?? 0
  const index = services.findIndex(({ id }) => id === service.id)
  return {
    ...service,
    servicesName: productName,
    brief: `<p>${productName}（2026 版，Word）</p><p>按最新规定整理，填写几项信息就能用。</p>`,
    projectList: dataType === 2 ? projects : [],
    userId,
    attention: Number(isFollowed(user.userId, userId)),
    salesVolumeNo: index < 3 ? index + 1 : 0,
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
answer(calls.myShoppingCart, (_, { user }) => cartOf(user.userId).map(cartRow))
answer(calls.deleteShoppingCart, ({ ids }, { user }) => {
  promotion.carts[user.userId] = cartOf(user.userId).filter(({ id }) => !ids.some(other => sameId(other, id)))
})
answer(calls.carPromotionCode, ({ id }, { user, origin }) =>
  cartOf(user.userId).some(entry => sameId(entry.id, id))
    ? { url: `${origin}/files/yx/qrcode.png`, link: `${origin}/#/pages_draw/marketingCart/bridge?id=${id}` }
    : new Refusal(4001, '推广码不存在'),
)
/** Returns the address of the page that a partner's link opens; empty when he has removed the service from his promotion cart. */
answer(calls.getMarketingCartBridgeUrlById, ({ id }) =>
  serviceOf(id)?.promoter ? `pages_potential_stores/preview/preview?buyId=${id}&type=${OfferType.own}` : '',
)
