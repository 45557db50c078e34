import { env } from '@/env'
import { pageUrl } from '@/utils/pages/page'

export interface ViewerQuery {
  url?: string
  /** The name of the entry that the user has tapped. */
  title?: string
  /** Shows the address that is stored under `jumpUrl`, and adds the order to it. */
  orderId?: string
  /** Shows the address that is stored under `openUrl`. */
  isBook?: boolean | string
  userId?: string | number
  data?: string
  token?: string
  /** When the user leaves the page, he is reminded of his unfinished order. */
  tips?: boolean | string
}

/** Returns the address for one of the platform's own web pages, such as an agreement. */
export const officePageUrl = (path: string, title: string) =>
  pageUrl('/pages_adhibition/agreement/agreement', { url: env.OFFICE_URL + path, title })
