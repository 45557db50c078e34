import type { Id } from '@/utils/text/id'

/**
 * The fields in the address of the platform's web page for calls: who calls (`userID`), by voice or video (`type` 1 or 2), whom
 * (`callUserID`), and the card that pays.
 */
export interface CallSiteQuery {
  userID?: Id
  type?: Id
  callUserID?: Id
  cardNo?: string
  cardId?: Id
}
