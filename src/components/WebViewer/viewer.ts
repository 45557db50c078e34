import { handover } from '@/utils/handover'

export interface ViewerQuery {
  url?: string
  /** Shows the address stored under `jumpUrl` with this order. */
  orderId?: string
  /** Shows the address handed over through `openUrl`. */
  isBook?: boolean | string
  userId?: string | number
  data?: string
  token?: string
  /** Reminds of the unfinished order when the page is left. */
  tips?: boolean | string
}

export const openUrl = handover<string>('openUrl')
