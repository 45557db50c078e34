import type { UserRecord } from '@/api/account/user'
import { parseJson } from '@/utils/text/text'

export const getToken = (): string => uni.getStorageSync('token') || ''

/** The signed-in user as last stored; an empty record when nobody is signed in. */
export const storedUser = (): Partial<UserRecord> =>
  (getToken() && parseJson<Partial<UserRecord> | null>(uni.getStorageSync('userinfo'), {})) || {}

/** A draft is kept under its writer, so that the next account on this phone does not find it. */
export const draftKey = (name: string, writer = storedUser().userId) => `draft:${name}:${writer ?? ''}`

/**
 * What happens when the backend refuses the token that a call carried; the session registers it.
 * `asks`: the user is asked to log in. `refused` is the last such token.
 */
export const login = { expired: async (_sentToken: string, _asks: boolean) => {}, refused: '' }

/** Who sent a call under this token has left: its answer must not land with the next user. What a refused token still brings is meant for everybody. */
export function hasLeft(token: string) {
  const now = getToken()
  return token !== '' && token !== now && (now !== '' || token !== login.refused)
}
/** How a call ends that nobody needs to hear of. */
export const UNAUTHORIZED = { code: 401, message: 'Unauthorized' }
/** Likewise, of a call that the platform itself has turned away: nothing came of it. */
export const REFUSED = { ...UNAUTHORIZED }
