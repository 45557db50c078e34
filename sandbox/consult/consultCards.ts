// cards of consultation minutes: who holds them, what they were used for, and how friends share them
import { sameId } from '@/utils/text/id'
import type { ConsultServiceForm, HeldCard } from '@/api/consult'
import { listMyCard } from '@/api/orders/order'
import { userOf, portraitOf } from '../accounts'
import { answer } from '../answers'
import { catalogue, personOf, serviceOf, type Person } from '../shopping/catalogue'
import { iconOf } from '../shopping/categoryTerms'
import { PLATFORM_CARD } from '../shopping/professionals'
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
const card = (id: number, holder: number, professional: number, bought: number, left: number, from?: Card): Card => ({
  id,
  holder,
  professional,
  bought,
  left,
  from,
})
export const minutes = world(() => {
  const friends = { ...card(3005, 1005, 1004, 120, 45), shared: true }
  return {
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
  closed?: true
  onlyInTime?: true
  away?: true
  busy?: true
  form?: ConsultServiceForm
}
/** What professionals have set; by default they take calls at any time. */
export const services = world<{ of: Record<string, ConsultService> }>(() => {
  const set: Record<number, Partial<ConsultService>> = {
    1003: { onlyInTime: true },
    1101: { onlyInTime: true, away: true },
    1106: { busy: true },
  }
  const offered = [...catalogue.persons, ...catalogue.consultants].filter(({ perMinute }) => perMinute)
  return {
    of: Object.fromEntries(
      offered.map(({ userId }, place) => [
        userId,
        { since: ago(place * 4 + 2), former: 268 - place * 9, ...set[userId] },
      ]),
    ),
  }
})
export const offers = (person?: Person) => !!person?.perMinute && !services.of[person.userId]?.closed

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
export const numberOf = ({ id }: Card) => `ZX${id}`
export const balance = ({ left, from }: Card) => (from ? Math.min(left, from.left) : left)
const productOf = ({ professional }: Card) => serviceOf(PLATFORM_CARD + professional)!

export function shown(card: Card): HeldCard {
  const person = personOf(card.professional)!
  const { productId, image } = productOf(card)
  return {
    id: card.id,
    consultCardId: card.id,
    cardNo: numberOf(card),
    productId,
    holdUserId: card.holder,
    productUserId: card.professional,
    businessCardName: person.name,
    ...faceOf(person),
    productName: `${faceOf(person).categoryTitle}咨询`,
    productImage: image,
    expireTime: card.until ?? '长期有效',
    isOwner: !card.from,
    buyUserName: card.from && userOf(card.from.holder)?.nickName,
    surplusTime: balance(card),
    originalTime: card.bought,
  }
}
export const heldBy = (userId: unknown) => minutes.cards.filter(({ holder }) => sameId(holder, userId))

answer(listMyCard, (query, { user }) =>
  heldBy(user.userId)
    .map(shown)
    .filter(
      card =>
        (!query?.pUserId || sameId(card.productUserId, query.pUserId)) &&
        (!query?.productName || card.productName.includes(query.productName)),
    ),
)
/** Whether the user may call with that card. */
export const mayCall = (cardId: unknown, userId: unknown) =>
  heldBy(userId).some(card => sameId(card.id, cardId) && balance(card) > 0)
