import { parseJson } from '@/utils/text/text'

/** Where the invitation is stored. */
export const INVITATION = 'isExpired'
const WEEK = 604800000

/** The invitation that a share link brought in, kept until a login uses it. */
export interface InviteRecord {
  inviteCode?: string
  timestamp?: number
  [key: string]: unknown
}

export const keepInvitation = (record: InviteRecord) => uni.setStorageSync(INVITATION, JSON.stringify(record))
export const forgetInvitation = () => uni.setStorageSync(INVITATION, '')

/** The code that the next login sends; none after a week. An invitation without a time never ages. */
export function invitedBy() {
  const { inviteCode = '', timestamp } = parseJson<InviteRecord>(uni.getStorageSync(INVITATION), {})
  return timestamp && Date.now() - timestamp > WEEK ? '' : inviteCode
}
