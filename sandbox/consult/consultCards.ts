// cards of consultation minutes: who holds them, what they were used for, and how friends share them
import { sameId } from '@/utils/text/id'
import dayjs from 'dayjs'
import type { ConsultServiceForm, HeldCard } from '@/api/consult'
import { type CardCall, listBillingRecord, listMyCard } from '@/api/orders/order'
import { userOf, portraitOf } from '../accounts'
import { answer, Refusal } from '../answers'
import { personOf, serviceOf, type Person } from '../shopping/catalogue'
import { PLATFORM_CARD } from '../shopping/professionals'
import { world } from '../world'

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
interface Bill extends CardCall {
  card: number
}

const card = (id: number, holder: number, professional: number, bought: number, left: number, from?: Card): Card => ({
  id,
  holder,
  professional,
  bought,
  left,
  from,
})
const call = (card: number, duration: number, type: number, daysAgo: number): Bill => {
  const start = dayjs().subtract(daysAgo, 'day').hour(15).minute(20).second(0)
  const text = (time: dayjs.Dayjs) => time.format('YYYY-MM-DD HH:mm:ss')
  return { card, duration, type, productName: '', startTime: text(start), endTime: text(start.add(duration, 'minute')) }
}
export const minutes = world({
  full() {
    const friends = { ...card(3005, 1005, 1004, 120, 45), shared: true }
    return {
      cards: [
        card(3001, 1002, 1004, 300, 125),
        card(3002, 1002, 1003, 60, 30),
        card(3003, 1002, 1101, 30, 0),
        card(3004, 1002, 1004, 45, 45, friends),
        friends,
      ],
      bills: [call(3001, 95, 1, 3), call(3001, 80, 2, 12), call(3002, 30, 1, 6), call(3003, 30, 1, 30)],
      /** Who was given an id to share a card under. */
      issued: new Map<string, unknown>(),
    }
  },
  empty: () => ({ cards: [] as Card[], bills: [] as Bill[], issued: new Map<string, unknown>() }),
})

/** What professionals have set; by default they take calls at any time. */
export const services = world<{
  of: Record<string, { closed?: true; onlyInTime?: true; away?: true; busy?: true; form?: ConsultServiceForm }>
}>({
  full: () => ({ of: { 1003: { onlyInTime: true }, 1101: { onlyInTime: true, away: true }, 1106: { busy: true } } }),
  empty: () => ({ of: {} }),
})
export const offers = (person?: Person) => !!person?.perMinute && !services.of[person.userId]?.closed

/** A professional as his cards show him, in the words of his service once he has published it. */
export const faceOf = ({ userId, position, company, about, field, score }: Person) => ({
  headImg: portraitOf(userId),
  position,
  storeName: company,
  serviceIntroduction: services.of[userId]?.form?.detailedDescription ?? about,
  cardBgImg: `/files/card/bg${userId}.jpg`,
  categoryImg: '/files/yx/consult_category.png',
  categoryTitle: services.of[userId]?.form?.categoryName.replace('咨询', '') ?? field,
  choiceness: score > 830,
})
export const numberOf = ({ id }: Card) => `ZX${id}`
export const balance = ({ left, from }: Card) => (from ? Math.min(left, from.left) : left)
const productOf = ({ professional }: Card) => serviceOf(PLATFORM_CARD + professional)!

function shown(card: Card): HeldCard {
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
answer(listBillingRecord, ({ cardNo }, { user }) => {
  const card = heldBy(user.userId).find(card => numberOf(card) === cardNo)
  if (!card) return new Refusal(4001, '咨询卡不存在')
  return minutes.bills
    .filter(bill => bill.card === card.id)
    .map(bill => ({ ...bill, productName: shown(card).productName }))
})

/** A call that has ended: every started minute counts. */
export function bill(cardId: unknown, userId: unknown, type: number, seconds: number) {
  const card = heldBy(userId).find(({ id }) => sameId(id, cardId))
  if (!card) return
  const duration = Math.min(Math.ceil(seconds / 60), balance(card))
  card.left -= duration
  if (card.from) card.from.left -= duration
  const text = (time: dayjs.Dayjs) => time.format('YYYY-MM-DD HH:mm:ss')
  minutes.bills.unshift({
    card: card.id,
    type,
    duration,
    productName: '',
    startTime: text(dayjs().subtract(seconds, 'second')),
    endTime: text(dayjs()),
  })
}
/** Whether the user may call with that card. */
export const mayCall = (cardId: unknown, userId: unknown) =>
  heldBy(userId).some(card => sameId(card.id, cardId) && balance(card) > 0)
