// professionals who sell consultations and stand on no other list, and what all of them sell
import type { ProductSku } from '@/api/shop/product'
import type { Person, Service, Shop } from './catalogue'

/** Category of the products that fill a consultation card. */
export const CARD = '咨询卡'
/** The card that pays for calls to anybody; the others carry their professional's id behind it. */
export const PLATFORM_CARD = 600000

const people: [name: string, position: string, company: string, field: string, city: string, perMinute: number][] = [
  ['唐若谷', '专利代理师', '若谷知识产权', '法律', '深圳市', 9],
  ['江予安', '婚姻家事律师', '予安律师事务所', '法律', '南京市', 7],
  ['贺临川', '', '临川法务', '法律', '上海市', 5],
  ['苏念白', '税务师', '念白税务', '财税', '杭州市', 6],
  ['叶知秋', '财务总监', '知秋财务咨询', '财税', '深圳市', 12],
  ['何清欢', '家庭治疗师', '清欢心理工作室', '心理', '杭州市', 10],
  ['陆星野', '青少年心理咨询师', '星野心理', '心理', '上海市', 8],
  ['温以宁', '睡眠顾问', '以宁健康', '健康', '南京市', 4],
  ['秦时雨', '康复治疗师', '时雨康复', '健康', '深圳市', 5],
  ['纪南风', '室内设计师', '南风空间设计', '设计', '杭州市', 6],
  ['方一舟', '交互设计师', '一舟设计', '设计', '上海市', 7],
  ['夏语冰', '升学规划师', '语冰教育', '教育', '南京市', 5],
  ['顾行简', '留学顾问', '行简留学', '教育', '上海市', 9],
  ['韩松落', '结构工程师', '松落工程咨询', '工程', '深圳市', 6],
  ['罗敷衣', '纪录片导演', '敷衣影像', '影像', '杭州市', 8],
  ['段云起', '云计算架构师', '云起科技', '互联网', '杭州市', 15],
  ['闻人澈', '数据分析师', '澈见数据', '互联网', '深圳市', 11],
  ['安知鱼', '职业规划师', '知鱼职业发展有限公司（南京）', '教育', '南京市', 3],
]
export const consultants = (): Person[] =>
  people.map(([name, position, company, field, city, perMinute], index) => ({
    userId: 1201 + index,
    name,
    position,
    company,
    field,
    city,
    labels: [field],
    about: index % 6 === 2 ? '' : `${field}领域从业多年，先听清楚您的情况，再给出能落地的建议。`,
    score: 720 + index * 7,
    perMinute,
  }))

export const positions = ['律师', '律师助理', '客服', '市场专员']
const staff =
  '陈嘉树 林晚晴 王承宇 赵清越 孙若溪 周景行 吴念安 郑书言 冯知夏 褚云舟 卫思远 蒋南星 沈既白 韩星野 杨沐阳 朱锦年 秦允之 许知意 何以宁 吕青岚 施元白 张扶摇 孔令仪 曹闻笛'
/** The people of the lawyers' shop: they have cards, and stand on none of these lists. */
export const colleagues = (): Person[] =>
  staff.split(' ').map((name, index) => {
    const userId = 1301 + index
    const position = index && !(index % 5) ? '' : positions[index % 4]!
    const [company, field, city, about] = ['知衡法律服务', '法律', '杭州市', '有事请直接联系我。']
    const card = { mobile: `1371000${userId}` }
    return { userId, name, position, company, field, city, about, labels: [field], score: 700, card }
  })

export const practices = (persons: Person[]): Shop[] => [
  { storeId: 3000, userId: 1006, name: '平台咨询卡', img: '/files/yx/shop3000.png', about: '', star: 5 },
  ...persons.map(({ userId, company, about }) => ({
    storeId: 2000 + userId,
    userId,
    name: company,
    img: `/files/yx/shop${2000 + userId}.png`,
    about,
    star: 4.8,
  })),
]

const product = (productId: number, storeId: number, name: string, price: number, city = '杭州市'): Service => ({
  productId,
  storeId,
  name,
  image: '/files/goods/chart-blue.png',
  price,
  category: CARD,
  city,
  tags: [],
  sold: 0,
  about: `${name}。`,
})
export const consultations = (persons: Person[]): Service[] => [
  product(PLATFORM_CARD, 3000, '平台咨询卡', 50),
  ...persons
    .filter(({ perMinute }) => perMinute)
    .map(({ userId, name, perMinute, city }) =>
      product(PLATFORM_CARD + userId, 2000 + userId, `${name}的咨询时长`, perMinute!, city),
    ),
]

/** What one can recharge the platform card with, and what the platform adds; in yuan. */
export const packages = [
  [50, 0],
  [100, 10],
  [200, 25],
  [500, 80],
].map(([price, gift], index) => ({
  skuId: PLATFORM_CARD * 10 + index,
  price: price!,
  gift: gift!,
  discountDesc: gift ? `赠${gift}元` : '',
}))
const units = [1, 30, 60]
/** Minutes that one of this SKU buys. */
export const minutesOf = (skuId: unknown) => units[Number(skuId) % 10] ?? 0

/** The SKUs of a card's product: packages of money, or minutes with one professional. */
export function cardSkus({ productId, price }: Service): ProductSku[] {
  const sku = (skuId: number, price: number, name: string) => ({
    skuId,
    price,
    stockNum: 99999,
    properties: [{ name, value: name }],
  })
  if (productId === PLATFORM_CARD) return packages.map(({ skuId, price }) => sku(skuId, price, `充值${price}元`))
  return units.map((minutes, index) =>
    sku(productId * 10 + index, (price * minutes * (100 - index * 5)) / 100, minutes > 1 ? `${minutes}分钟` : '分钟'),
  )
}
