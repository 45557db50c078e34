import type { ConsultCard, HeldCard, SharedCardInfo } from '@/api/consult'
import { splitMinutes } from '@/utils/text/time'

/** A card of minutes with one professional, as any of the lists sends it. */
type SentCard = Partial<ConsultCard & HeldCard & Pick<SharedCardInfo, 'userName'>>

/** The lists name a card's id and its professional in several ways; here they have one name each. Not for customers' cards, where the name is the customer's. */
export const toCard = <Card extends SentCard>(card: Card) => ({
  ...card,
  id: (card.consultCardId ?? card.id)!,
  userId: (card.productUserId ?? card.userId)!,
  name: card.businessCardName ?? card.name ?? card.userName ?? '',
  ...splitMinutes(card.surplusTime),
})
