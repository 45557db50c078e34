// The home tab: its list, which mixes services, people and jobs, and the red packets for new users
import dayjs from 'dayjs'
import { groupBy, mapValues, orderBy } from 'es-toolkit'
import { type FeedRow, getAllCity, getNewUserActivity, homeIndexList, newUserActivity } from '@/api/home/home'
import type { Id } from '@/utils/text/id'
import { portraitOf, type Account } from '../accounts'
import { answer, answerPublicly, answerPagePublicly, Refusal, matchesSearch } from '../answers'
import { catalogue, shopOf, type Person, type Service } from '../shopping/catalogue'
import { getConsultCardFields, getAvailableProfessionals } from '../consult/consultCards'
import { latestJobs } from '../jobs/positions'
import { cityNameByCode } from './cities'
import { cities } from './regions'
import { businessCardRow } from './discovery'
import { giveRedPackets, isCollected, createRedPacket, redPackets } from '../shopping/products'

export const summarizeService = ({ productId, image, name, storeId, tags, price }: Service) => ({
  productId,
  productImage: image,
  productName: name,
  executorAvatar: portraitOf(shopOf(storeId)!.userId),
  storeName: shopOf(storeId)!.name,
  tags,
  price,
})
/** Returns the texts of a service that the search compares with the typed words. */
export const getServiceSearchTexts = ({ name, category, storeId, tags }: Service) => [
  ...[name, category, shopOf(storeId)!.name],
  ...tags.map(({ name }) => name),
]
export const serviceRow = (service: Service, viewer: Id): FeedRow => ({
  ...summarizeService(service),
  businessType: 1,
  bookmarked: isCollected(viewer, 21, service.productId),
})
const personRow = (person: Person, viewer: Id): FeedRow => ({
  ...businessCardRow(person, viewer),
  businessType: 0,
  workUnit: person.company,
  customType: person.userId % 6,
})
export function consultationRow(person: Person): FeedRow {
  const { userId, name, perMinute } = person
  const price = { consultfeePrice: perMinute!, consultfeePricingMethod: '分钟' }
  return { businessType: 2, userId, userName: name, ...getConsultCardFields(person), ...price }
}

/** Returns the people whose business cards are public. */
export const peopleWithPublicCard = () => catalogue.persons.filter(({ card }) => card?.isPublicScoped !== false)
/** The list of the home tab. It alternates between services, consultations, people and jobs. */
function feed(viewer: Id, city?: string) {
  const isInCity = (place: { city: string }) => !city || place.city === city
  const services = catalogue.services.filter(isInCity).map(service => serviceRow(service, viewer))
  const others = [
    getAvailableProfessionals().filter(isInCity).map(consultationRow),
    peopleWithPublicCard()
      .filter(isInCity)
      .map(person => personRow(person, viewer)),
    latestJobs()
      .filter(({ cityName }) => isInCity({ city: cityName }))
      .map((job): FeedRow => ({ ...job, businessType: 3 })),
  ]
  const mixed: FeedRow[] = []
  for (let round = 0; services.length || others.some(kind => kind.length); round++)
    mixed.push(...services.splice(0, round ? 2 : 1), ...others[round % 3]!.splice(0, 1))
  return mixed
}
answerPagePublicly(homeIndexList, (body, { user }) => feed(user.userId, cityNameByCode(body.cityCode)))
/**
 * Returns all cities, grouped by the first letter of their names. The group "1" contains the cities with the most services, people and
 * jobs. If the user has typed a `key`, only the cities that match it are returned, without groups.
 */
answerPublicly(getAllCity, (body, { user }) => {
  const key = body?.key?.toLowerCase()
  if (key)
    return cities
      .filter(([latin, { name }]) => latin.startsWith(key) || matchesSearch(key, name))
      .map(([, city]) => city)
  const countResults = ([, { name }]: (typeof cities)[number]) => feed(user.userId, name).length
  return {
    1: orderBy(cities.filter(countResults), [countResults], ['desc'])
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
const gift = (...about: Parameters<typeof createRedPacket>) => ({
  ...createRedPacket(...about),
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
  giveRedPackets(user.userId, ...gifts())
  return gifts()
})
