import { userBindDevice } from '@/api/account/login'
import { askIos, isIos, plugin } from '@/platform/native'
import { useStore } from '@/store'
import { handovers } from '@/store/handovers'
import { forgetInvitation } from '@/utils/pages/invitation'
import { loginAnswered } from '@/utils/pages/loginGate'
import { openHome, stillHere } from '@/utils/pages/page'
import { keepToast, toast } from '@/utils/state/toast'
import { keepOpenId } from './openId'
import { clearStorage } from './session'
import { userInfo } from './userInfo'

export type LoginWay = 'code' | 'password' | 'oneClick' | 'visitor'

async function bindPush(token: string) {
  const { data: deviceToken } = await askIos('PVNotificationDeviceTokenData', { token: `bearer ${token}` })
  userBindDevice({ channel: 2, deviceToken }).catch(() => {})
}

/** What follows every successful login: the token is kept, the invitation used up, the user loaded. */
export async function keepLogin(token: string, way: LoginWay, isShare = false) {
  if (!isIos()) plugin('BaseModule').loginSuccess(token)
  if (way === 'password') clearStorage(handovers.onTheWay) // it starts with a clean one, but the page that asked for it goes on
  uni.setStorageSync('token', token)
  loginAnswered()
  uni.setStorageSync('userinfo', '') // of whoever was signed in before
  useStore().setIsFirstBind(false) // the call socket may still be a visitor's
  if (way !== 'visitor') forgetInvitation()
  if (isIos()) bindPush(token)
  if (way !== 'visitor') void keepOpenId()
  await userInfo()
  if (way !== 'visitor') uni.removeStorageSync('touristToken')
  if (isShare) toast('权益已自动领取')
}

/** Then the page before the login is shown again, unless the user has left the login himself. */
export async function finishLogin(token: string, way: LoginWay, isShare = false, isHere = stillHere()) {
  await keepLogin(token, way, isShare)
  if (!isHere()) return
  const home = () => openHome()
  if (getCurrentPages().length > 1) uni.navigateBack({ success: keepToast, fail: home })
  else home()
}
