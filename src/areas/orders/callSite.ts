import type { Id } from '@/utils/text/id'

/** What the call site needs to know: who calls, how (1 by voice, 2 by video), whom, and the card that pays. */
export interface CallSiteQuery {
  userID?: Id
  type?: Id
  callUserID?: Id
  cardNo?: string
  cardId?: Id
}
