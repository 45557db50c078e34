import type { Id } from '@/utils/text/id'

/**
 * The fields in the address of the platform's web page for voice and video calls: the caller (`userID`), voice or video (`type` 1 or 2),
 * the person who is called (`callUserID`), and the consultation card whose minutes pay for the call.
 */
export interface CallWebPageQuery {
  userID?: Id
  type?: Id
  callUserID?: Id
  cardNo?: string
  cardId?: Id
}
