import { env } from '@/env'
import { pageUrl } from '@/utils/pages/page'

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

/** One of the platform's own web pages, such as an agreement. */
export const officePage = (path: string) =>
  pageUrl('/pages_adhibition/agreement/agreement', { url: env.OFFICE_URL + path })
