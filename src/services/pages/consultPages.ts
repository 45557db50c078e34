import { openPage, pageUrl } from '@/utils/pages/page'
import type { Id } from '@/utils/text/id'

/** The consultation service on a professional's business card. */
export const openService = (userId: Id) =>
  openPage(pageUrl('/pages_card/myCard/cardDetail/index', { userId, tab: 'consultancy' }))

/** Somebody's business card; without one, what he shows as a user. */
export const openPerson = (userId: Id, hasBusinessCard: unknown = true) =>
  openPage(
    hasBusinessCard
      ? pageUrl('/pages_card/myCard/cardDetail/index', { userId })
      : pageUrl('/pages_first_one/userPage/userMyhome', { userId }),
  )

/** Where one buys from a professional and calls him. */
export const openPurchase = (userId: Id) =>
  openPage(pageUrl('/pages_first_one/purchaseFromPage/purchaseFromPage', { userId }))

/** Calls and purchases between the user and somebody. */
export const openRecords = (userId: Id, tabCurrent?: 1) =>
  openPage(pageUrl('/pages_first_one/consultationRecordDetails/consultationRecordDetails', { userId, tabCurrent }))
