// Professionals who only sell consultations, and the products with which users pay for consultations.
import type { ProductSku } from '@/api/shop/product'
import type { Person, Service, Shop } from './catalogue'

/** The category of products that add money or minutes to a consultation card. With this card, users pay for calls to professionals. */
export const CONSULTATION_CARD_CATEGORY = '咨询卡'
/**
 * The product id of the platform's consultation card, which pays for calls to all professionals. The card for a single professional has
 * this number plus his user id.
 */
export const PLATFORM_CARD_PRODUCT_ID = 600000

type Cells = [string, string, string, string, string, number, string]
/** The columns: name, position, company, field of work, city, price of a minute, special subjects. */
const people: Cells[] = [
  ['唐若谷', '专利代理师', '若谷知识产权', '法律', '深圳市', 9, '专利 商标 知识产权'],
  ['江予安', '婚姻家事律师', '予安律师事务所', '法律', '南京市', 7, '婚姻 继承 情感'],
  ['贺临川', '', '临川法务', '法律', '上海市', 5, '合同 劳动仲裁'],
  ['苏念白', '税务师', '念白税务', '财税', '杭州市', 6, '税务筹划 代理记账'],
  ['叶知秋', '财务总监', '知秋财务咨询', '财税', '深圳市', 12, '审计 融资'],
  ['何清欢', '家庭治疗师', '清欢心理工作室', '心理', '杭州市', 10, '亲子关系 育儿 情感'],
  ['陆星野', '青少年心理咨询师', '星野心理', '心理', '上海市', 8, '情绪管理 厌学'],
  ['温以宁', '睡眠顾问', '以宁健康', '健康', '南京市', 4, '睡眠 减压'],
  ['秦时雨', '康复治疗师', '时雨康复', '健康', '深圳市', 5, '康复训练 颈椎'],
  ['纪南风', '室内设计师', '南风空间设计', '设计', '杭州市', 6, '装修监理 软装'],
  ['方一舟', '交互设计师', '一舟设计', '设计', '广州市', 7, '界面设计 用户体验'],
  ['夏语冰', '升学规划师', '语冰教育', '教育', '成都市', 5, '高考志愿 升学'],
  ['顾行简', '留学顾问', '行简留学', '教育', '上海市', 9, '留学 文书'],
  ['韩松落', '结构工程师', '松落工程咨询', '工程', '深圳市', 6, '结构加固 装修监理'],
  ['罗敷衣', '纪录片导演', '敷衣影像', '影像', '杭州市', 8, '短片 剪辑'],
  ['段云起', '云计算架构师', '云起科技', '互联网', '北京市', 15, '上云 系统架构'],
  ['闻人澈', '数据分析师', '澈见数据', '互联网', '深圳市', 11, '数据报表 增长'],
  ['安知鱼', '职业规划师', '知鱼职业发展有限公司（南京）', '教育', '南京市', 3, '简历 面试'],
  ['闻笙', '咨询顾问', '平台咨询中心', '财税', '杭州市', 2, '创业 开店'],
]
export const createSampleConsultants = (): Person[] =>
  people.map(([name, position, company, field, city, perMinute, labels], index) => ({
    userId: company === '平台咨询中心' ? 323 : 1201 + index, // when the user taps a red packet that is only for consultations, the app opens the business card of the user 323
    name,
    position,
    company,
    field,
    city,
    labels: labels.split(' '),
    about: index % 6 === 2 ? '' : `擅长${labels.replaceAll(' ', '、')}，先听清楚您的情况，再给出能落地的建议。`,
    score: 720 + index * 7,
    perMinute,
  }))

export const jobTitles = ['律师', '律师助理', '客服', '市场专员']
const staff =
  '陈嘉树 林晚晴 王承宇 赵清越 孙若溪 周景行 吴念安 郑书言 冯知夏 褚云舟 卫思远 蒋南星 沈既白 韩星野 杨沐阳 朱锦年 秦允之 许知意 何以宁 吕青岚 施元白 张扶摇 孔令仪 曹闻笛'
/** The members of the lawyers' shop. They have business cards, but aren't in the lists of professionals. */
export const lawShopMembers = (): Person[] =>
  staff.split(' ').map((name, index) => {
    const userId = 1301 + index
    const position = index && !(index % 5) ? '' : jobTitles[index % 4]!
    const [company, field, city, about] = ['知衡法律服务', '法律', '杭州市', '有事请直接联系我。']
    const card = { mobile: `1371000${userId}` }
    return { userId, name, position, company, field, city, about, labels: [field], score: 700, card }
  })

/** The id of the shop in which a professional without a shop of his own sells consultations. The user id 0 stands for the platform. */
export const consultationShopIdOf = (userId: number) => 2000 + (userId || 1000)
/** Creates a shop for the consultations of a professional who hasn't opened a shop himself. */
export const createConsultationShop = ({
  userId,
  company,
  about,
}: Pick<Person, 'userId' | 'company' | 'about'>): Shop => {
  const storeId = consultationShopIdOf(userId)
  return { storeId, userId: userId || 1006, name: company, img: `/files/yx/shop${storeId}.png`, about, star: 4.8 }
}
export const platformSeller = { userId: 0, company: '平台咨询卡', about: '' }

/**
 * Creates the product that adds money to the platform's consultation card (user id 0), or minutes to the consultation card for a
 * professional.
 */
export const createConsultationCardProduct = (
  userId: number,
  name: string,
  price: number,
  city = '杭州市',
  storeId = consultationShopIdOf(userId),
): Service => ({
  productId: PLATFORM_CARD_PRODUCT_ID + userId,
  storeId,
  publisher: userId,
  name,
  image: '/files/goods/chart-blue.png',
  price,
  category: CONSULTATION_CARD_CATEGORY,
  city,
  tags: [],
  sold: 0,
  about: `${name}。`,
})

/** The amounts of money that users can add to the platform's consultation card, and what the platform adds as a gift, in yuan. */
export const platformCardTopUps = [
  [50, 0],
  [100, 10],
  [200, 25],
  [500, 80],
].map(([price, gift], index) => ({
  skuId: PLATFORM_CARD_PRODUCT_ID * 10 + index,
  price: price!,
  gift: gift!,
  discountDesc: gift ? `赠${gift}元` : '',
}))
const units = [1, 30, 60]
/** How many minutes a buyer gets with this SKU. */
export const minutesOf = (skuId: unknown) => units[Number(skuId) % 10] ?? 0

/**
 * The variants of the product for a consultation card: amounts of money for the platform's card, and minutes for the card of a
 * professional. If a professional has no price, there are no variants.
 */
export function consultationCardSkusOf({ productId, price }: Service): ProductSku[] {
  const sku = (skuId: number, price: number, name: string) => ({
    skuId,
    price,
    stockNum: 99999,
    properties: [{ name, value: name }],
  })
  if (productId === PLATFORM_CARD_PRODUCT_ID)
    return platformCardTopUps.map(({ skuId, price }) => sku(skuId, price, `充值${price}元`))
  return (price ? units : []).map((minutes, index) =>
    sku(productId * 10 + index, (price * minutes * (100 - index * 5)) / 100, minutes > 1 ? `${minutes}分钟` : '分钟'),
  )
}
