// the home tab: its mixed feed and the red packets for new users
import dayjs from 'dayjs'
import { groupBy, mapValues, orderBy } from 'es-toolkit'
import { type FeedRow, getAllCity, getNewUserActivity, homeIndexList, newUserActivity } from '@/api/home/home'
import type { Id } from '@/utils/text/id'
import { portraitOf, type Account } from '../accounts'
import { answer, openAnswer, openList, Refusal, says } from '../answers'
import { catalogue, shopOf, type Person, type Service } from '../shopping/catalogue'
import { faceOf, offering } from '../consult/consultCards'
import { latestJobs } from '../jobs/positions'
import { cityOfCode } from './cities'
import { cities } from './regions'
import { cardRow } from './discovery'
import { give, isCollected, packet, redPackets } from '../shopping/products'

export const serviceFace = ({ productId, image, name, storeId, tags, price }: Service) => ({
  productId,
  productImage: image,
  productName: name,
  executorAvatar: portraitOf(shopOf(storeId)!.userId),
  storeName: shopOf(storeId)!.name,
  tags,
  price,
})
/** What one reads of it, and where it stands. */
export const wordsAbout = ({ name, category, storeId, tags }: Service) => [
  ...[name, category, shopOf(storeId)!.name],
  ...tags.map(({ name }) => name),
]
export const serviceRow = (service: Service, viewer: Id): FeedRow => ({
  ...serviceFace(service),
  businessType: 1,
  bookmarked: isCollected(viewer, 21, service.productId),
})
const personRow = (person: Person, viewer: Id): FeedRow => ({
  ...cardRow(person, viewer),
  businessType: 0,
  workUnit: person.company,
  customType: person.userId % 6,
})
export function consultationRow(person: Person): FeedRow {
  const { userId, name, perMinute } = person
  const price = { consultfeePrice: perMinute!, consultfeePricingMethod: '分钟' }
  return { businessType: 2, userId, userName: name, ...faceOf(person), ...price }
}

/** Who lets strangers find his card. */
export const publicPersons = () => catalogue.persons.filter(({ card }) => card?.isPublicScoped !== false)
/** The kinds take turns, as the platform mixes them. */
function feed(viewer: Id, city?: string) {
  const here = (place: { city: string }) => !city || place.city === city
  const services = catalogue.services.filter(here).map(service => serviceRow(service, viewer))
  const others = [
    offering().filter(here).map(consultationRow),
    publicPersons()
      .filter(here)
      .map(person => personRow(person, viewer)),
    latestJobs()
      .filter(({ cityName }) => here({ city: cityName }))
      .map((job): FeedRow => ({ ...job, businessType: 3 })),
  ]
  const mixed: FeedRow[] = []
  for (let turn = 0; services.length || others.some(kind => kind.length); turn++)
    mixed.push(...services.splice(0, turn ? 2 : 1), ...others[turn % 3]!.splice(0, 1))
  return mixed
}
openList(homeIndexList, (body, { user }) => feed(user.userId, cityOfCode(body.cityCode)))
/** Under 1 those with the most to find in them, under its letter each. */
openAnswer(getAllCity, (body, { user }) => {
  const key = body?.key?.toLowerCase()
  if (key) return cities.filter(([latin, { name }]) => latin.startsWith(key) || says(key, name)).map(([, city]) => city)
  const found = ([, { name }]: (typeof cities)[number]) => feed(user.userId, name).length
  return {
    1: orderBy(cities.filter(found), [found], ['desc'])
      .slice(0, 8)
      .map(([, city]) => city),
    ...mapValues(
      groupBy(cities, ([latin]) => latin[0]!.toUpperCase()),
      all => all.map(([, city]) => city),
    ),
  }
})

// --- red packets for new users ---
const inDays = (days: number) => dayjs().add(days, 'day').format('YYYY.MM.DD')
const gift = (...about: Parameters<typeof packet>) => ({
  ...packet(...about),
  createTime: inDays(0),
  expirationDate: inDays(30),
})
const gifts = () => [gift(71, 5, 20, '新人见面礼'), gift(72, 10, 99, '首单红包'), gift(73, 20, 199, '大额红包')]
const isNew = ({ role, userId }: Account) =>
  (!role || role === 'newcomer') && !redPackets.of[userId]?.some(({ id }) => id === 71)

answer(newUserActivity, (_, { user }) => ({
  newUser: isNew(user),
  usableAmount: (redPackets.of[user.userId] ?? [])
    .filter(({ status }) => !status)
    .reduce((sum, packet) => sum + Number(packet.transactionAmount), 0),
}))
answer(getNewUserActivity, (_, { user }) => {
  if (!isNew(user)) return new Refusal(4009, '您已领取过新人红包')
  give(user.userId, ...gifts())
  return gifts()
})
