import type { UserRecord } from '@/api/user'
import { useStore } from '@/store'
import { useCardStore } from '@/store/modules/card'
import { parseJson } from './text'

export const getToken = (): string => uni.getStorageSync('token') || ''

/** The signed-in user as last stored; an empty record when nobody is signed in. */
export const storedUser = (): Partial<UserRecord> => getToken() ? parseJson(uni.getStorageSync('userinfo'), {}) : {}

/** A draft is kept under its writer, so that the next account on this phone does not find it. */
export const draftKey = (name: string) => `draft:${name}:${storedUser().userId ?? ''}`

/**
 * Ends the login on this phone and forgets what belonged to the user; both sockets stop at their next heartbeat.
 * `sentToken` is the token that a refused call carried: when another login has begun since then, nothing happens and the answer is false.
 */
export function signOutLocally(sentToken = getToken()) {
  if (sentToken !== getToken()) return false
  uni.setStorageSync('token', '')
  uni.setStorageSync('userinfo', '')
  for (const key of ['accessToken', 'openid', 'queryAiAnswer', 'paintUserInfo', 'contact']) uni.removeStorageSync(key)
  const store = useStore()
  store.setIsLogin(false)
  store.setIsFirstBind(false)
  store.setUserInfo({})
  store.setMsgnum(0)
  store.setCardAndStore({})
  store.setMyStoreInfo(null)
  store.setQueryAiAnswer(null)
  useCardStore().$reset()
  return true
}
