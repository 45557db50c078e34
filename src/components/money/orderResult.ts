import type { Id } from '@/utils/text/id'

/** How a purchase has ended. The checkout passes this record to the page that shows the result to the user. */
export interface OrderResultInfo {
  targetId?: Id
  subsidiaryId?: Id
  /** The id of the seller. */
  userId?: Id
  executorId?: Id
  price?: string
  name?: string
  number?: number
  orderId?: Id
  oderNum?: string
  reason?: string
}
