import type { ConsultCard, UserMinutesCard, SharedConsultCard } from '@/api/consult'
import { splitMinutes } from '@/utils/text/time'

/**
 * A consultation card with prepaid minutes for one professional. Each of the platform's lists names some fields differently, so this type
 * has the fields of all lists.
 */
type AnyCard = Partial<ConsultCard & UserMinutesCard & Pick<SharedConsultCard, 'userName'>>

/**
 * Gives the card's id, the professional's id and his name the same field names, because each of the platform's lists names them
 * differently. It can't be used for the cards of customers, because there `name` is the name of the customer.
 */
export const normalizeConsultCard = <Card extends AnyCard>(card: Card) => ({
  ...card,
  id: (card.consultCardId ?? card.id)!,
  userId: (card.productUserId ?? card.userId)!,
  name: card.businessCardName ?? card.name ?? card.userName ?? '',
  ...splitMinutes(card.surplusTime),
})
