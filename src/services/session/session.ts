import { useStore } from '@/store'
import { useCardStore } from '@/store/card'
import { handoverKeys } from '@/store/handovers'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { INVITATION_KEY } from '@/utils/pages/invitation'
import { showLoginModalSync } from '@/utils/pages/loginGate'
import { closeSockets } from '@/utils/calls/socket'
import { getToken, loginExpiry } from '@/utils/calls/token'
import { forgetMarks } from '@/utils/state/marks'
import { deleteStorage, writeStorage } from '@/platform/phoneStorage'

/** Ends the login on this phone and deletes what belongs to the user. */
export function signOutLocally() {
  writeStorage('token', '')
  writeStorage('userinfo', '')
  for (const key of ['accessToken', 'openid', ...handoverKeys.ofUser]) writeStorage(key)
  clearUserState()
}

/**
 * Clears the user's data from the memory of the running app, after he has signed out or another user has signed in. The phone's storage
 * stays as it is.
 */
export function clearUserState() {
  closeSockets()
  const store = useStore()
  store.setIsLogin(false)
  store.setIsFirstBind(false)
  store.setUserInfo({})
  store.setMsgnum(0)
  store.setCardAndStore({})
  store.setMyStoreInfo(null)
  useCardStore().$reset()
  forgetMarks()
}

/**
 * Empties the phone's storage. It keeps the id of the phone, the drafts of all users, an invitation that no login has used yet, and the
 * values under `otherKeys`.
 */
export function clearStorage(otherKeys = new Set<string>()) {
  deleteStorage(key => ['deviceId', INVITATION_KEY].includes(key) || key.startsWith('draft:') || otherKeys.has(key))
  writeStorage('appShow', true)
}

loginExpiry.expired = async (sentToken, sentAt) => {
  const token = getToken()
  if (token && token !== sentToken) return // the user has logged in again since the refused request was sent
  loginExpiry.refused = sentToken
  signOutLocally()
  if (sentAt) await showLoginModalSync(sentAt).catch(ignoreFailure)
}
