import { handover } from '@/utils/pages/handover'
import { draftKey } from '@/utils/calls/token'

type Id = string | number

/** Reviews that this phone has posted, the latest last: an order does not say which of its products are reviewed. */
const kept = () => handover<string[]>(draftKey('postedReviews'))
const MOST = 100
const keyOf = (orderId: Id, productId: Id) => `${orderId} ${productId}`

export const isPosted = (orderId: Id, productId: Id) => !!kept().read()?.includes(keyOf(orderId, productId))
export const rememberPosted = (orderId: Id, productId: Id) =>
  kept().put([...(kept().read() ?? []), keyOf(orderId, productId)].slice(-MOST))
