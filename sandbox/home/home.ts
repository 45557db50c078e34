// the home tab: its mixed feed and the red packets for new users
import dayjs from 'dayjs'
import { portraitOf } from '../accounts'
import { type FeedRow, getNewUserActivity, homeIndexList, newUserActivity } from '@/api/home/home'
import type { Account } from '../accounts'
import { answer, answerPage, open, Refusal } from '../answers'
import { catalogue, shopOf, type Person, type Service } from '../shopping/catalogue'
import { faceOf, offers } from '../consult/consultCards'
import { cityOfCode } from './cities'
import { isCollected, redPackets } from '../shopping/products'

const face = (userId: string | number) => portraitOf(userId)

export function serviceRow(
  { productId, storeId, name, image, price, tags }: Service,
  viewer: string | number,
): FeedRow {
  const shop = shopOf(storeId)
  return {
    businessType: 1,
    productId,
    productName: name,
    productImage: image,
    price,
    tags,
    executorAvatar: face(shop!.userId),
    storeName: shop!.name,
    bookmarked: isCollected(viewer, 21, productId),
  }
}
const personRow = (
  { userId, name, position, company, labels, about, score }: Person,
  viewer: string | number,
): FeedRow => ({
  businessType: 0,
  userId,
  userName: name,
  headImg: face(userId),
  position,
  workUnit: company,
  labels,
  introduction: about,
  rank: score,
  customType: userId % 6,
  loginUser: userId === viewer,
})
/** The consultations that one can book. */
export const consultationRows = (persons: Person[]) =>
  persons.filter(offers).map((person): FeedRow => {
    const { userId, name, perMinute } = person
    const price = { consultfeePrice: perMinute!, consultfeePricingMethod: '分钟' }
    return { businessType: 2, userId, userName: name, ...faceOf(person), ...price }
  })
const jobs: (FeedRow & { city: string })[] = [
  {
    businessType: 3,
    city: '杭州市',
    productId: 601,
    productName: '新媒体运营（可远程）',
    productImage: '/files/goods/chart-teal.png',
    minSalaryK: 8,
    maxSalaryK: 15,
    benefitsName: '五险一金,双休,弹性工作',
    headImg: face(1005),
    price: 500,
  },
  {
    businessType: 3,
    city: '上海市',
    productId: 602,
    productName: '审计助理',
    productImage: '/files/goods/contract-ink.png',
    minSalaryK: 9,
    benefitsName: '五险一金,带薪年假',
    headImg: face(1004),
    price: 800,
  },
]

/** Who lets strangers find his card. */
export const publicPersons = () => catalogue.persons.filter(({ card }) => card?.isPublicScoped !== false)
/** The kinds take turns, as the platform mixes them. */
function feed(viewer: string | number, city?: string) {
  const here = (place: { city: string }) => !city || place.city === city
  const persons = publicPersons().filter(here)
  const services = catalogue.services.filter(here).map(service => serviceRow(service, viewer))
  const others = [
    consultationRows(persons),
    persons.map(person => personRow(person, viewer)),
    catalogue.services.length ? jobs.filter(here).map(({ city: _, ...job }) => job) : [],
  ]
  const mixed: FeedRow[] = []
  for (let turn = 0; services.length || others.some(kind => kind.length); turn++)
    mixed.push(...services.splice(0, turn ? 2 : 1), ...others[turn % 3]!.splice(0, 1))
  return mixed
}
answerPage(homeIndexList, (body, { user }) => feed(user.userId, cityOfCode(body.cityCode)))
open(homeIndexList)

// --- red packets for new users ---
const gift = (id: number, name: string, transactionAmount: number, useOrderAmount: number) => ({
  id,
  status: 0,
  title: '全场服务可用',
  name,
  transactionAmount,
  useOrderAmount,
  createTime: dayjs().format('YYYY.MM.DD'),
  expirationDate: dayjs().add(30, 'day').format('YYYY.MM.DD'),
})
const gifts = () => [gift(71, '新人见面礼', 5, 20), gift(72, '法律服务红包', 10, 99), gift(73, '设计服务红包', 20, 199)]
const isNew = ({ role, userId }: Account) => (!role || role === 'newcomer') && !redPackets.of[userId]

answer(newUserActivity, (_, { user }) => ({
  newUser: isNew(user),
  usableAmount: (redPackets.of[user.userId] ?? [])
    .filter(({ status }) => !status)
    .reduce((sum, packet) => sum + Number(packet.transactionAmount), 0),
}))
answer(getNewUserActivity, (_, { user }) => {
  if (!isNew(user)) return new Refusal(4009, '您已领取过新人红包')
  return (redPackets.of[user.userId] = gifts())
})
