import type { Id } from '@/utils/text/id'

/** How a purchase ended, for the page that says so. */
export interface OrderResultInfo {
  targetId?: Id
  subsidiaryId?: Id
  /** The seller. */
  userId?: Id
  executorId?: Id
  price?: string
  name?: string
  number?: number
  orderId?: Id
  oderNum?: string
  reason?: string
}
