import type { Id } from '@/utils/text/id'

/**
 * The fields in the address of the platform's web page for voice and video calls: who calls (`userID`), by voice or video (`type` 1 or 2),
 * whom (`callUserID`), and the consultation card whose minutes pay for the call.
 */
export interface CallWebPageQuery {
  userID?: Id
  type?: Id
  callUserID?: Id
  cardNo?: string
  cardId?: Id
}
