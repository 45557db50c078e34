import { userBindDevice } from '@/api/account/login'
import { callIosPlugin, isIos, getNativePlugin } from '@/platform/native'
import { useStore } from '@/store'
import { handoverKeys } from '@/store/handovers'
import { deleteInvitation } from '@/utils/pages/invitation'
import { continueAfterLogin } from '@/utils/pages/loginGate'
import { openHome, rememberCurrentPage } from '@/utils/pages/page'
import { repeatToast, toast } from '@/utils/state/toast'
import { clearStorage } from './session'
import { userInfo } from './userInfo'

export type LoginWay = 'code' | 'password' | 'oneClick' | 'visitor'

async function bindPush(token: string) {
  const { data: deviceToken } = await callIosPlugin('PVNotificationDeviceTokenData', { token: `bearer ${token}` })
  userBindDevice({ channel: 2, deviceToken }).catch(() => {})
}

/** Completes every successful login: stores the token, deletes the invitation that was used for the login, and loads the user. */
export async function completeLogin(token: string, way: LoginWay, isShare = false) {
  if (!isIos()) getNativePlugin('BaseModule').loginSuccess(token)
  // A login by password deletes most of what the phone has stored. The records that pages have passed to each other stay, because the page
  // that has asked for the login may still need them.
  if (way === 'password') clearStorage(handoverKeys.keptAtLogin)
  uni.setStorageSync('token', token)
  continueAfterLogin()
  uni.setStorageSync('userinfo', '') // deletes the record of the previous user
  uni.removeStorageSync('openid') // deletes his id at WeChat
  useStore().setIsFirstBind(false) // makes `userInfo` open the socket for calls again, because the open socket may belong to a visitor
  if (way !== 'visitor') deleteInvitation()
  if (isIos()) bindPush(token)
  await userInfo()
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
