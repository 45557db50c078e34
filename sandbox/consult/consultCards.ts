// Cards of consultation minutes: who holds them, how much is left on them, and which friends share them
import { sameId, type Id } from '@/utils/text/id'
import type { ConsultServiceForm } from '@/api/consult'
import { portraitOf } from '../accounts'
import { otherServiceSources, getCataloguePeople, shopOf, type Person } from '../shopping/catalogue'
import { iconOf } from '../shopping/categorySettings'
import { createConsultationCardProduct, consultationShopIdOf } from '../shopping/professionals'
import { workplaceOf } from '../shop/workplaces'
import { createSandboxData } from '../sandboxData'
import { ago } from '../clock'

export interface MinuteCard {
  id: number
  holder: number
  professional: number
  bought: number
  left: number
  until?: string
  /**
   * Only for a card that a friend has shared: the friend's own card, from which the minutes are taken. `left` is then the largest number of
   * minutes that the holder may use.
   */
  from?: MinuteCard
  /** Whether friends may use this card of minutes, too. */
  shared?: boolean
}
const card = (
  id: number,
  holder: number,
  professional: number,
  bought: number,
  left: number,
  from?: MinuteCard,
): MinuteCard => {
  return { id, holder, professional, bought, left, from }
}
export const minuteCards = createSandboxData(() => {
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
    /** The ids with which users can share a card of minutes. Each id works only once, and is stored with the user who has requested it. */
    issued: new Map<string, unknown>(),
  }
})

interface ConsultService {
  /** When the professional published his consultation service. */
  since: string
  /** How many phone calls the service had before the sandbox started. */
  former: number
  closed?: boolean
  onlyInTime?: boolean
  busy?: boolean
  form?: ConsultServiceForm
}
export const getProfessionals = () => getCataloguePeople().filter(({ perMinute }) => perMinute)
/** The consultation settings of each professional. By default, he takes phone calls at any time. */
export const consultServices = createSandboxData<{ of: Record<string, ConsultService> }>(() => {
  const set: Record<number, Partial<ConsultService>> = {
    1101: { onlyInTime: true },
    1106: { busy: true },
  }
  return {
    of: Object.fromEntries(
      getProfessionals().map(({ userId }, place) => [
        userId,
        { since: ago(place * 4 + 2), former: 268 - place * 9, ...set[userId] },
      ]),
    ),
  }
})
/** Whether users can buy consultation minutes of this person now. */
export const offersPaidConsultations = (person?: Person) =>
  !!person?.perMinute && !consultServices.of[person.userId]?.closed
/** All professionals whose minutes can be bought now. */
export const getAvailableProfessionals = () => getProfessionals().filter(offersPaidConsultations)

/** Returns the id of the shop that receives the professional's fees. */
export const shopIdOfProfessional = (userId: number) =>
  shopOf(workplaceOf(userId)?.storeId)?.storeId ?? consultationShopIdOf(userId)
otherServiceSources.push(() => [
  createConsultationCardProduct(0, '平台咨询卡', 50),
  ...getProfessionals().map(person => {
    const { userId, name, perMinute, city } = person
    return createConsultationCardProduct(
      userId,
      `${name}的咨询时长`,
      offersPaidConsultations(person) ? perMinute! : 0,
      city,
      shopIdOfProfessional(userId),
    )
  }),
])

/**
 * Returns the fields of a professional that appear on consultation cards. Once he has published his service, some of them come from the
 * form that he has filled in.
 */
export function getConsultCardFields({ userId, position, company, about, field, score }: Person) {
  const { form } = consultServices.of[userId] ?? {}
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
/** Returns the texts about a professional in which a search looks for words. */
export function searchTextsOf(person: Person) {
  const { position, storeName, serviceIntroduction, categoryTitle } = getConsultCardFields(person)
  return [person.name, person.labels, position, storeName, serviceIntroduction, categoryTitle]
}
export const cardNumberOf = ({ id }: MinuteCard) => `ZX${id}`
export const getMinutesLeft = ({ left, from }: MinuteCard) => (from ? Math.min(left, from.left) : left)

export const minuteCardById = (id?: number) => minuteCards.cards.find(card => card.id === id)
export const cardsHeldBy = (userId: unknown) => minuteCards.cards.filter(({ holder }) => sameId(holder, userId))

/** Creates a card of consultation minutes for a user. */
export function createCard(
  holder: Id,
  professional: number,
  amount: number,
  more?: Pick<MinuteCard, 'from' | 'until'>,
) {
  const newCard: MinuteCard = { ...card(minuteCards.next++, Number(holder), professional, amount, amount), ...more }
  minuteCards.cards.unshift(newCard)
  return newCard
}
/** Whether the user holds this consultation card and can still pay for a phone call with it. */
export const canPayForCall = (cardId: unknown, userId: unknown) =>
  cardsHeldBy(userId).some(card => sameId(card.id, cardId) && getMinutesLeft(card) > 0)
