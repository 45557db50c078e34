import { openPage, pageUrl } from '@/utils/pages/page'
import type { Id } from '@/utils/text/id'

/** Opens the consultation service on a professional's business card. */
export const openConsultService = (userId: Id) =>
  openPage(pageUrl('/pages_card/myCard/cardDetail/index', { userId, tab: 'consultancy' }))

/** Opens a user's business card, or his user page if he has no card. */
export const openUserCard = (userId: Id, hasBusinessCard: unknown = true) =>
  openPage(
    hasBusinessCard
      ? pageUrl('/pages_card/myCard/cardDetail/index', { userId })
      : pageUrl('/pages_first_one/userPage/userMyhome', { userId }),
  )

/** Opens the page where the user buys consultations from a professional and calls him. */
export const openConsultPurchase = (userId: Id) =>
  openPage(pageUrl('/pages_first_one/purchaseFromPage/purchaseFromPage', { userId }))

/** Opens the list of the calls and purchases between the signed-in user and the user with this id. */
export const openConsultationHistory = (userId: Id, tabCurrent?: 1) =>
  openPage(pageUrl('/pages_first_one/consultationRecordDetails/consultationRecordDetails', { userId, tabCurrent }))
