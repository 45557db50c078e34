import { env } from '@/env'
import { pageUrl } from '@/utils/pages/page'

export interface ViewerQuery {
  url?: string
  /** The title of the page, above the web page. */
  title?: string
  /** The id of an order. The viewer then shows the address that is stored on the phone under `jumpUrl`, and adds this id to it. */
  orderId?: string
  /** Whether the viewer shows the address that is stored on the phone under `openUrl`. */
  isBook?: boolean | string
  userId?: string | number
  data?: string
  token?: string
  /** Whether the user is reminded of his unfinished order when he leaves the page. */
  tips?: boolean | string
}

/** Returns the address of the page that shows one of the platform's own web pages, such as an agreement. */
export const agreementPageUrl = (path: string, title: string) =>
  pageUrl('/pages_adhibition/agreement/agreement', { url: env.OFFICE_URL + path, title })
