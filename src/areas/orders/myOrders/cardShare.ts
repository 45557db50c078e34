import dayjs from 'dayjs'
import type { HeldCard } from '@/api/consult'
import type { SharedCardClaim } from '@/api/orders/order'

/** How much of a card a friend gets, and for how long; without a number, all of it and for ever. */
export interface ShareChoice {
  minutes?: number
  days?: number
}
export const MAX_DAYS = 999

const within = (value: number, most: number) => Math.min(Math.max(Math.floor(value) || 1, 1), Math.max(most, 1))
/** Brings the choice into the bounds of what the card holds. */
export const allowedShare = ({ surplusTime }: Pick<HeldCard, 'surplusTime'>, { minutes, days }: ShareChoice) => ({
  minutes: minutes === undefined ? undefined : within(minutes, surplusTime),
  days: days === undefined ? undefined : within(days, MAX_DAYS),
})

/** What the link to a shared card carries. */
export function cardShare(card: HeldCard, choice: ShareChoice, uuid: string): SharedCardClaim {
  const { minutes, days } = allowedShare(card, choice)
  return {
    buyUserId: card.holdUserId,
    consumeType: minutes === undefined ? 0 : 1,
    customTime: minutes ?? '',
    cardNo: card.cardNo,
    checkCode: Date.now(),
    shareDate: dayjs().format('YYYY-MM-DD'),
    expireDays: days ?? 0,
    uuid,
  }
}
