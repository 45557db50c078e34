import dayjs from 'dayjs'
import type { UserMinutesCard } from '@/api/consult'
import type { SharedMinutesCard } from '@/api/orders/order'

/**
 * The minutes and days for which a friend can use a consultation card that the user shares with him. Without `minutes`, the friend can use
 * all minutes of the card. Without `days`, the share never expires.
 */
export interface SharedCardLimits {
  minutes?: number
  days?: number
}
export const MAX_CARD_SHARE_DAYS = 999

const clamp = (value: number, most: number) => Math.min(Math.max(Math.floor(value) || 1, 1), Math.max(most, 1))
/**
 * Returns the minutes and days that the user has chosen, but not more minutes than the consultation card still has, and at most
 * `MAX_CARD_SHARE_DAYS` days.
 */
export const limitSharedMinutes = (
  { surplusTime }: Pick<UserMinutesCard, 'surplusTime'>,
  { minutes, days }: SharedCardLimits,
) => ({
  minutes: minutes === undefined ? undefined : clamp(minutes, surplusTime),
  days: days === undefined ? undefined : clamp(days, MAX_CARD_SHARE_DAYS),
})

/** Returns the data that the link to a shared consultation card contains. */
export function toSharedCard(card: UserMinutesCard, choice: SharedCardLimits, uuid: string): SharedMinutesCard {
  const { minutes, days } = limitSharedMinutes(card, choice)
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
