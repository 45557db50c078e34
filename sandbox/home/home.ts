// the home tab: its mixed feed and the red packets for new users
import dayjs from 'dayjs'
import { type FeedRow, getNewUserActivity, homeIndexList, newUserActivity } from '@/api/home/home'
import type { Id } from '@/utils/text/id'
import { portraitOf, type Account } from '../accounts'
import { answer, answerPage, open, Refusal } from '../answers'
import { catalogue, shopOf, type Person, type Service } from '../shopping/catalogue'
import { faceOf, offers } from '../consult/consultCards'
import { latestJobs } from '../jobs/positions'
import { cityOfCode } from './cities'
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
/** The consultations that one can book. */
export const consultationRows = (persons: Person[]) =>
  persons.filter(offers).map((person): FeedRow => {
    const { userId, name, perMinute } = person
    const price = { consultfeePrice: perMinute!, consultfeePricingMethod: '分钟' }
    return { businessType: 2, userId, userName: name, ...faceOf(person), ...price }
  })

/** Who lets strangers find his card. */
export const publicPersons = () => catalogue.persons.filter(({ card }) => card?.isPublicScoped !== false)
/** The kinds take turns, as the platform mixes them. */
function feed(viewer: Id, city?: string) {
  const here = (place: { city: string }) => !city || place.city === city
  const persons = publicPersons().filter(here)
  const services = catalogue.services.filter(here).map(service => serviceRow(service, viewer))
  const others = [
    consultationRows(persons),
    persons.map(person => personRow(person, viewer)),
    latestJobs()
      .filter(({ cityName }) => here({ city: cityName }))
      .map((job): FeedRow => ({ ...job, businessType: 3 })),
  ]
  const mixed: FeedRow[] = []
  for (let turn = 0; services.length || others.some(kind => kind.length); turn++)
    mixed.push(...services.splice(0, turn ? 2 : 1), ...others[turn % 3]!.splice(0, 1))
  return mixed
}
answerPage(homeIndexList, (body, { user }) => feed(user.userId, cityOfCode(body.cityCode)))
open(homeIndexList)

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
