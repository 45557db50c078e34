/**
 * The people, shops, services and works of the sandbox. Other files turn them into the records that their endpoints return. The actions of
 * users, such as orders and likes, are stored elsewhere.
 */
import { pull } from 'es-toolkit'
import type { BusinessCard } from '@/api/card'
import type { ProductPublishRequest } from '@/api/shop/product'
import { sameId, type Id } from '@/utils/text/id'
import { hasDefaultName, portraitOf, userOf } from '../accounts'
import { ago } from '../clock'
import { regionsAt } from '../home/cities'
import { createService, createSampleProduct } from './productSamples'
import {
  lawShopMembers,
  createSampleConsultants,
  platformSeller,
  createConsultationShop,
  consultationShopIdOf,
} from './professionals'
import { createFurtherSampleServices } from './furtherProducts'
import { createSampleWorks } from '../works/works'
import { parseTable, createSandboxData } from '../sandboxData'

export interface Person {
  userId: number
  name: string
  position: string
  company: string
  /** The person's field of work, such as 法律. */
  field: string
  city: string
  labels: string[]
  about: string
  /** The credit score of the person. */
  score: number
  /** The price of a minute of consultation with this person, in yuan. Undefined when he offers none. */
  perMinute?: number
  /** The business card as the person has written it. `updateBusinessCard` also copies it to the fields above. */
  card?: Partial<BusinessCard>
}
export interface Shop {
  storeId: number
  userId: number
  name: string
  img: string
  about: string
  star: number
}
export const SHOP_EDITION_NAMES = ['个人基础版', '个人旗舰版', '公司机构基础版', '公司机构旗舰版']
/** A shop that a user has opened, with the edition that he has bought. */
export interface OpenedShop extends Shop {
  storeVersion: 1 | 2 | 3 | 4
  endTime: string
  /** How many more times the shop's AI assistant can answer. */
  assistantUses: number
}
export interface Service {
  productId: number
  storeId: number
  name: string
  image: string
  /** The price of the service in yuan. */
  price: number
  originalPrice?: number
  category: string
  city: string
  tags: { type: number; name: string }[]
  /** How many orders for the service were paid. */
  sold: number
  about: string
  /** When the service went on sale. */
  createTime?: string
  /** The form that the seller has sent to publish the service. Consultations and job positions have none. */
  record?: ProductPublishRequest
  /** The member of the shop who has published the service. Undefined when the owner has published it. */
  publisher?: number
  /** The promoter through whose link the service is sold, and his commission in percent. */
  promoter?: { userId: Id; rate: number }
  /** Only for job positions: how many people are hired. The `price` of a job position is the fee for recommending somebody. */
  places?: number
}
/**
 * Creates a person. His name is the name on his business card. Without this, it is the name of his account or, if he has no account,
 * `name`.
 */
function person({ name = '', ...about }: Partial<Person> & { userId: number }): Person {
  let onCard = ''
  return {
    position: '',
    company: '',
    field: '',
    city: '',
    labels: [],
    about: '',
    ...about,
    get score() {
      return (about.score ?? 600) + (userOf(about.userId)?.credit ?? 0)
    },
    get name() {
      return onCard || (userOf(about.userId)?.nickName ?? name)
    },
    set name(text) {
      onCard = text
    },
  }
}
type Cells = [string, string, string, string, string, string, string, string, string, string, string]

/** The columns are the fields of `Person`. The last two are the credit score and the price of a minute of consultation. */
const persons = () =>
  parseTable<Cells>(`
1002|沈青禾|产品经理|青禾工作室|互联网|杭州市|产品设计 用户研究|把复杂的事讲简单，把简单的事做扎实。|742|
1003|周慕云|执业律师|知衡法律服务|法律|杭州市|合同审查 劳动争议 公司治理|十年诉讼与非诉经验，帮企业把风险留在签字之前。|868|6
1004|林知远|注册会计师|知远财税|财税|上海市|审计 税务筹划|十二年审计与税务经验，帮小微企业把账理清、把税算明白。|901|4
1005|欧阳若曦|品牌顾问|拾光品牌管理（上海）有限公司|设计|上海市|品牌定位 新消费 渠道|从一句话的定位开始，陪品牌走到货架前。|786|5
1101|陆时安|摄影师|拾影工作室|影像|杭州市|宣传片 产品摄影|用镜头说清楚一件产品的好。|812|3
1102|顾南乔|插画师|南风视觉|设计|深圳市|海报 包装 插画|画得准，也交得快。|755|
1103|许一诺|心理咨询师|一诺心理|心理|南京市|情绪管理 亲子关系|安静地听，认真地陪。|833|8
1104|程砚秋|申论讲师|砚秋写作课|教育|南京市|申论 公文写作|把材料读薄，把观点写厚。|797|2
1105|宋予白|工程造价师|予白工程咨询|工程|深圳市|预算审核 招投标|每一笔造价都算得清来处。|728|
1106|白浅川|营养师|浅川健康|健康|杭州市|体重管理 慢病饮食|吃得好一点，其实不难。|769|3`).map(
    ([id, name, position, company, field, city, labels, about, score, price]) =>
      person({
        userId: Number(id),
        name,
        position,
        company,
        field,
        city,
        labels: labels.split(' '),
        about,
        score: Number(score),
        perMinute: Number(price) || undefined,
      }),
  )

const shop = (storeId: number, userId: number, name: string, about: string, star: number): OpenedShop => ({
  storeId,
  userId,
  name,
  img: `/files/yx/shop${storeId}.png`,
  about,
  star,
  storeVersion: 2,
  endTime: ago(-190).slice(0, 10),
  assistantUses: 86,
})
const shops = () => [
  shop(301, 1003, '知衡法律服务', '合同、劳动、公司事务，一对一律师服务', 4.9),
  shop(302, 1004, '知远财税', '代理记账、审计与税务筹划', 4.8),
  shop(303, 1101, '拾影工作室', '企业宣传片与产品摄影', 4.7),
  shop(304, 1102, '南风视觉', '海报、包装、品牌视觉', 4.9),
  shop(305, 1104, '砚秋写作课', '申论批改与公文写作', 4.6),
]

const TAGS: Record<string, number> = { 严选: 1, 热销: 2, 放心购: 5 }
/**
 * The form of the first sample service. It has two specifications. One combination of their options isn't offered, and one is sold out.
 */
const contracts = (): Partial<ProductPublishRequest> => {
  const optionsByName = { 合同类型: ['劳动合同', '买卖合同', '房屋租赁合同'], 交付时间: ['24小时', '加急4小时'] }
  const [kinds, times] = Object.values(optionsByName) as [string[], string[]]
  return {
    specifications: Object.entries(optionsByName).map(([specification, values]) => ({
      specification,
      options: values.map(value => ({ value })),
    })),
    skus: [36, 3, 0, 12, 8].map((stockNum, index) => ({
      price: 299 + (index % 2) * 100,
      stockNum,
      properties: [
        { name: '合同类型', value: kinds[index >> 1]! },
        { name: '交付时间', value: times[index % 2]! },
      ],
    })),
  }
}
/**
 * The columns: product id, shop id, name, cover, price, category, city, tags, number of sales, days since it was published, former price.
 */
const services = () =>
  parseTable<Cells>(`
501|301|合同审查与修改，执业律师一对一|contract-blue|299|法律|杭州市|严选 放心购|35|400|399
502|304|门店开业海报设计，当天出稿|poster-sand|88|设计|深圳市|热销|42|380
503|303|企业宣传短片，拍摄剪辑一站完成|film-violet|1680|影像|杭州市||6|360
504|302|小规模公司代理记账（按季）|chart-teal|600|财税|上海市|严选|19|340|750
505|301|劳动仲裁全程代理|contract-ink|3200|法律|杭州市|放心购|5|320
506|304|产品包装设计，含三稿提案|box-sand|1280|设计|深圳市||9|300
507|302|年度汇算清缴与税务自查|chart-blue|1200|财税|上海市|热销|14|280
508|305|申论大作文逐句批改|contract-violet|39.9|教育|南京市|热销 严选|58|260|59
509|303|淘品牌产品摄影，十张精修|box-violet|460|影像|杭州市||11|240
510|305|公文写作陪练，一对一四周|poster-teal|899|教育|南京市|放心购|2|28
511|301|股权架构方案设计|chart-ink|5800|法律|杭州市|严选|4|200
512|304|品牌标志设计，含使用手册|poster-blue|2600|设计|深圳市|严选|0|3|3200`).map(
    ([id, shop, name, cover, price, category, city, tags, sold, age, former]) => {
      const more = { 501: contracts(), 503: { freight: null } }[id as '501']
      return createService(createSampleProduct(name, cover, Number(price), { category, city }, more), {
        productId: Number(id),
        storeId: Number(shop),
        category,
        city,
        sold: Number(sold),
        originalPrice: Number(former) || undefined,
        createTime: ago(Number(age) * 1440 + (Number(id) % 7) * 83, 'minute'),
        tags: tags.split(' ').flatMap(name => (name ? { type: TAGS[name]!, name } : [])),
      })
    },
  )

export const catalogue = createSandboxData(() => ({
  persons: persons(),
  shops: shops(),
  services: [...services(), ...createFurtherSampleServices()],
  works: createSampleWorks(),
  consultants: createSampleConsultants(),
  colleagues: lawShopMembers(),
}))

export const getCataloguePeople = () => [...catalogue.persons, ...catalogue.consultants, ...catalogue.colleagues]
export const personOf = (userId: unknown) => getCataloguePeople().find(person => sameId(person.userId, userId))
/** The name and the picture of a user, as others see them. For people without an account, the name comes from the catalogue. */
export const nameAndPortraitOf = (userId: Id) => ({
  userId,
  nickName: userOf(userId)?.nickName ?? personOf(userId)?.name ?? '',
  headImg: portraitOf(userId),
})
/** Returns the field of work for the words on a business card. One of these words can name the field itself, or a profession in it. */
const fieldOf = (words: string[]) =>
  catalogue.persons.find(({ field, position }) => words.includes(field) || words.includes(position))?.field ?? ''
/** Changes a user's business card. As soon as he has a card, other users find him in the lists of people. */
export function updateBusinessCard(userId: Id, changes: Partial<BusinessCard>) {
  const field = fieldOf([...(changes.professionInfo ?? []).map(({ content }) => content), changes.position ?? ''])
  const owner = personOf(userId) ?? person({ userId: Number(userId), field, card: { email: '', detailAddress: '' } })
  if (!catalogue.persons.includes(owner)) {
    pull(catalogue.colleagues, [owner])
    catalogue.persons.push(owner)
  }
  const card = (owner.card = { ...owner.card, ...changes })
  if (card.name) owner.name = card.name
  // if the user still has the default name, the name on his business card becomes the name of his account
  const user = userOf(userId)
  if (user && hasDefaultName(user)) user.nickName = owner.name
  owner.position = card.position ?? owner.position
  owner.company = card.workUnit ?? owner.company
  owner.about = card.briefIntroduction ?? owner.about
  if (Number(changes.latitude)) owner.city = regionsAt(changes as BusinessCard)[1]!.name
  owner.labels = card.professionInfo?.map(({ content }) => content) ?? owner.labels
}
/** Finds a shop by its id. For the platform, and for professionals without a shop, it creates a shop from their own data. */
export function shopOf(storeId: unknown): Shop | undefined {
  const shop = catalogue.shops.find(shop => sameId(shop.storeId, storeId))
  if (shop || !storeId) return shop
  const person = [platformSeller, ...getCataloguePeople()].find(({ userId }) =>
    sameId(consultationShopIdOf(userId), storeId),
  )
  return person && createConsultationShop(person)
}
/**
 * Functions that return services which aren't in `catalogue.services`, such as job positions. Each file with such services adds a function
 * here.
 */
export const otherServiceSources: (() => Service[])[] = []
/** All services on sale, including job positions and minutes of consultation. */
export const getAllServices = () => [...catalogue.services, ...otherServiceSources.flatMap(list => list())]
export function serviceOf(productId: unknown) {
  const hasId = (service: Service) => sameId(service.productId, productId)
  return catalogue.services.find(hasId) ?? getAllServices().find(hasId)
}
/** The published works that this user may see. */
export const worksVisibleTo = (viewer: Id) =>
  catalogue.works.filter(({ isPrivate, userId }) => !isPrivate || sameId(userId, viewer))
/** Finds a work among those that this user may see. */
export const workVisibleTo = (viewer: Id, id: unknown) => worksVisibleTo(viewer).find(work => sameId(work.id, id))
export const workOf = (id: unknown) => catalogue.works.find(work => sameId(work.id, id))
