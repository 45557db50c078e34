import { parseJson } from '@/utils/text/text'
import { writeStorage, readStorage } from '@/platform/phoneStorage'

/** The storage key of the invitation. */
export const INVITATION_KEY = 'isExpired'
const WEEK = 604800000

/** An invitation to the app from a shared link. It is stored until a login uses it. */
export interface InviteRecord {
  inviteCode?: string
  timestamp?: number
  [key: string]: unknown
}

export const storeInvitation = (record: InviteRecord) => writeStorage(INVITATION_KEY, JSON.stringify(record))
export const deleteInvitation = () => writeStorage(INVITATION_KEY, '')

/**
 * Returns the code of the invitation for the next login. Returns an empty text if there is none or it is older than a week. An invitation
 * without a time never expires.
 */
export function getInvitationCode() {
  const { inviteCode = '', timestamp } = parseJson<InviteRecord>(readStorage(INVITATION_KEY), {})
  return timestamp && Date.now() - timestamp > WEEK ? '' : inviteCode
}
