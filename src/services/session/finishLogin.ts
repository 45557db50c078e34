import { retry } from 'es-toolkit'
import { nextTick } from 'vue'
import { userBindDevice } from '@/api/account/login'
import { yxUserInfo } from '@/api/account/user'
import { callIosPlugin, getNativePlugin } from '@/platform/plugins'
import { isIos } from '@/platform/system'
import { useStore } from '@/store'
import { handoverKeys } from '@/store/handovers'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { deleteInvitation } from '@/utils/pages/invitation'
import { continueAfterLogin } from '@/utils/pages/loginGate'
import { openHome, rememberCurrentPage } from '@/utils/pages/page'
import { accepted } from '@/utils/calls/request'
import { storedUser } from '@/utils/calls/token'
import { withLoadingCover } from '@/utils/state/loadingCover'
import { repeatToast, toast } from '@/utils/state/toast'
import { sameId } from '@/utils/text/id'
import { writeStorage } from '@/platform/phoneStorage'
import { clearStorage, signOutLocally } from './session'
import { openSockets } from './userInfo'

export type LoginWay = 'code' | 'password' | 'oneClick' | 'visitor'

async function bindPush(token: string) {
  const { data: deviceToken } = await callIosPlugin('PVNotificationDeviceTokenData', { token: `bearer ${token}` })
  userBindDevice({ channel: 2, deviceToken }).catch(ignoreFailure)
}

/**
 * Completes every successful login: deletes the invitation that was used for it, loads the user's record, and stores it together with the
 * token. If the record can't be loaded, nobody is signed in.
 */
export async function completeLogin(token: string, way: LoginWay, isShare = false) {
  if (way !== 'visitor') deleteInvitation()
  // The token isn't stored before the record has arrived. Until then, nobody knows whether the pages that are still open belong to this
  // user, and they would send the data of another user in his name.
  const options = { header: { Authorization: `bearer ${token}` }, timeout: 8000 }
  const loadUser = () => accepted(yxUserInfo(undefined, options))
  const user = await withLoadingCover(() => retry(loadUser, { retries: 2, delay: 1000 }), '登录中')
  const { userId: formerUserId } = storedUser()
  if (formerUserId && !sameId(formerUserId, user.userId)) {
    signOutLocally()
    await nextTick() // lets the pages react to the sign-out
  }
  if (!isIos()) getNativePlugin('BaseModule').loginSuccess(token)
  // A login by password deletes most of what the phone has stored. The records that pages have passed to each other stay, because the page
  // that has asked for the login may still need them.
  if (way === 'password') clearStorage(handoverKeys.keptAtLogin)
  writeStorage('userinfo', JSON.stringify(user)) // comes first, because the other windows of a browser react to the token
  writeStorage('token', token)
  const store = useStore()
  store.setIsLogin(true)
  store.setUserInfo(user)
  // Lets the pages of another user end before anything else happens. On an iPhone, they would otherwise react to the login first, and load
  // and send their data in the new user's name.
  await nextTick()
  store.setIsFirstBind(false) // the socket for calls opens again, because the open one may belong to a visitor
  openSockets()
  continueAfterLogin()
  if (isIos()) bindPush(token)
  if (way !== 'visitor') uni.removeStorageSync('touristToken')
  if (isShare) toast('权益已自动领取')
}

/** Completes a login and returns to the page before it, unless the user has left the login page himself. */
export async function completeLoginAndReturn(
  token: string,
  way: LoginWay,
  isShare = false,
  isHere = rememberCurrentPage(),
) {
  await completeLogin(token, way, isShare)
  if (!isHere()) return
  const home = () => openHome()
  if (getCurrentPages().length > 1) uni.navigateBack({ success: repeatToast, fail: home })
  else home()
}
