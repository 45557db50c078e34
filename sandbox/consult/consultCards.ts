// cards of consultation minutes: who holds them, what they were used for, and how friends share them
import { sameId, type Id } from '@/utils/text/id'
import type { ConsultServiceForm } from '@/api/consult'
import { portraitOf } from '../accounts'
import { alsoSold, everybody, shopOf, type Person } from '../shopping/catalogue'
import { iconOf } from '../shopping/categoryTerms'
import { filling, practiceOf } from '../shopping/professionals'
import { workplaceOf } from '../shop/places'
import { world } from '../world'
import { ago } from '../clock'

export interface Card {
  id: number
  holder: number
  professional: number
  bought: number
  left: number
  until?: string
  /** The friend's card that it draws on; `left` is then the most that it may take. */
  from?: Card
  /** Friends may use it. */
  shared?: boolean
}
const card = (id: number, holder: number, professional: number, bought: number, left: number, from?: Card): Card => {
  return { id, holder, professional, bought, left, from }
}
export const minutes = world(() => {
  const friends = { ...card(3005, 1005, 1004, 120, 45), shared: true }
  return {
    next: 3101,
    cards: [
      card(3001, 1002, 1004, 300, 125),
      card(3002, 1002, 1003, 60, 30),
      card(3003, 1002, 1101, 30, 0),
      card(3004, 1002, 1004, 45, 45, friends),
      friends,
    ],
    /** Who was given an id to share a card under. */
    issued: new Map<string, unknown>(),
  }
})

interface ConsultService {
  /** When it was published, and how many calls it had before the sandbox started. */
  since: string
  former: number
  closed?: boolean
  onlyInTime?: boolean
  busy?: boolean
  form?: ConsultServiceForm
}
export const professionals = () => everybody().filter(({ perMinute }) => perMinute)
/** What professionals have set; by default they take calls at any time. */
export const services = world<{ of: Record<string, ConsultService> }>(() => {
  const set: Record<number, Partial<ConsultService>> = {
    1101: { onlyInTime: true },
    1106: { busy: true },
  }
  return {
    of: Object.fromEntries(
      professionals().map(({ userId }, place) => [
        userId,
        { since: ago(place * 4 + 2), former: 268 - place * 9, ...set[userId] },
      ]),
    ),
  }
})
export const offers = (person?: Person) => !!person?.perMinute && !services.of[person.userId]?.closed
/** Whose minutes one can buy. */
export const offering = () => professionals().filter(offers)

/** The shop that gets what he earns. */
export const shopFor = (userId: number) => shopOf(workplaceOf(userId)?.storeId)?.storeId ?? practiceOf(userId)
alsoSold.push(() => [
  filling(0, '平台咨询卡', 50),
  ...professionals().map(person => {
    const { userId, name, perMinute, city } = person
    return filling(userId, `${name}的咨询时长`, offers(person) ? perMinute! : 0, city, shopFor(userId))
  }),
])

/** A professional as his cards show him, in the words of his service once he has published it. */
export function faceOf({ userId, position, company, about, field, score }: Person) {
  const { form } = services.of[userId] ?? {}
  const categoryTitle = form?.categoryName.replace('咨询', '') ?? field
  return {
    headImg: portraitOf(userId),
    position,
    storeName: company,
    serviceIntroduction: form?.detailedDescription ?? about,
    cardBgImg: `/files/card/bg${userId}.jpg`,
    categoryImg: iconOf(categoryTitle),
    categoryTitle,
    choiceness: score > 830,
  }
}
/** What one reads of him. */
export function wordsOf(person: Person) {
  const { position, storeName, serviceIntroduction, categoryTitle } = faceOf(person)
  return [person.name, person.labels, position, storeName, serviceIntroduction, categoryTitle]
}
export const numberOf = ({ id }: Card) => `ZX${id}`
export const balance = ({ left, from }: Card) => (from ? Math.min(left, from.left) : left)

export const cardOf = (id?: number) => minutes.cards.find(card => card.id === id)
export const heldBy = (userId: unknown) => minutes.cards.filter(({ holder }) => sameId(holder, userId))

/** Somebody gets a card. */
export function issue(holder: Id, professional: number, amount: number, more?: Pick<Card, 'from' | 'until'>) {
  const made: Card = { ...card(minutes.next++, Number(holder), professional, amount, amount), ...more }
  minutes.cards.unshift(made)
  return made
}
/** Whether the user may call with that card. */
export const mayCall = (cardId: unknown, userId: unknown) =>
  heldBy(userId).some(card => sameId(card.id, cardId) && balance(card) > 0)
