import { useStore } from '@/store'
import { useCardStore } from '@/store/card'
import { handovers } from '@/store/handovers'
import { INVITATION } from '@/utils/pages/invitation'
import { showLoginModalSync } from '@/utils/pages/loginGate'
import { closeSockets } from '@/utils/calls/socket'
import { getToken, login } from '@/utils/calls/token'
import { keep } from '@/utils/state/keep'

/** Ends the login on this phone and forgets what belonged to the user. */
export function signOutLocally() {
  uni.setStorageSync('token', '')
  uni.setStorageSync('userinfo', '')
  for (const key of ['accessToken', 'openid', ...handovers.ofUser]) keep(key)
  forgetUser()
}

/** The running app no longer knows its user, whoever is signed in by now. */
export function forgetUser() {
  closeSockets()
  const store = useStore()
  store.setIsLogin(false)
  store.setIsFirstBind(false)
  store.setUserInfo({})
  store.setMsgnum(0)
  store.setCardAndStore({})
  store.setMyStoreInfo(null)
  store.setQueryAiAnswer(null)
  useCardStore().$reset()
}

/** Empties the phone's storage, except for the phone's own id, the drafts of its users, an invitation that no login has sent yet, and the keys in `others`. */
export function clearStorage(others = new Set<string>()) {
  const kept = uni
    .getStorageInfoSync()
    .keys.filter(key => ['deviceId', INVITATION].includes(key) || key.startsWith('draft:') || others.has(key))
    .map(key => [key, uni.getStorageSync(key)] as const)
  uni.clearStorageSync()
  kept.forEach(([key, value]) => uni.setStorageSync(key, value))
  uni.setStorageSync('appShow', true)
}

login.expired = async (sentToken, asks) => {
  const token = getToken()
  if (token && token !== sentToken) return // another login has begun since that call
  login.refused = sentToken
  signOutLocally()
  if (asks) await showLoginModalSync().catch(() => {})
}
