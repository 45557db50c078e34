import type { UserRecord } from '@/api/account/user'
import { parseJson } from '@/utils/text/text'
import { readStorage } from '@/platform/phoneStorage'

export const getToken = (): string => readStorage('token') || ''

/** The signed-in user as last stored; an empty record when nobody is signed in. */
export const storedUser = (): Partial<UserRecord> =>
  (getToken() && parseJson<Partial<UserRecord> | null>(readStorage('userinfo'), {})) || {}

/** Returns the storage key for something that belongs to one user, such as a draft. The next user of this phone doesn't find it. */
export const getUserStorageKey = (name: string, writer = storedUser().userId) => `draft:${name}:${writer ?? ''}`

/** `request.ts` calls `expired` when the platform no longer accepts the user's token. `session.ts` defines this function. */
export const loginExpiry = {
  /** Signs the user out. If `sentAt` is given, the time when the request was sent, the app then asks him to log in again. */
  expired: async (_sentToken: string, _sentAt?: number) => {},
  /** The last token that the platform has refused. */
  refused: '',
}

/**
 * Whether the user who sent a request with this token has signed out since then. If so, the next user must not see the answer. Returns
 * false when the token has merely expired, because the platform then only sends data that everybody may see.
 */
export function hasSignedOut(sentToken: string) {
  const token = getToken()
  const hasExpired = token === '' && sentToken === loginExpiry.refused
  return sentToken !== '' && sentToken !== token && !hasExpired
}

/** The error of a request whose user has signed out before the answer arrived. The user reads no message about it. */
export const UNAUTHORIZED = { code: 401, message: 'Unauthorized' }
/**
 * The error of a request that the platform has refused because of its token. Unlike after `UNAUTHORIZED`, the request certainly had no
 * effect.
 */
export const TOKEN_REFUSED = { ...UNAUTHORIZED }
