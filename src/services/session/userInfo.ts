import { yxUserInfo } from '@/api/account/user'
import { useStore } from '@/store'
import { connectWebSockets } from '@/services/messages/messageSocket'
import { connectWebSocket, loadCallToken } from '@/services/calls/connectWebSocket'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { getToken, storedUser } from '@/utils/calls/token'
import { withToast, inBackground } from '@/utils/calls/request'
import { toast } from '@/utils/state/toast'
import { writeStorage } from '@/platform/phoneStorage'

/**
 * Loads the record of the signed-in user and sets `isLogin` of the store accordingly. Rejects with "cancel" when he has signed out in the
 * meantime.
 */
export async function fetchUserRecord() {
  const store = useStore()
  const token = getToken()
  const answer = await yxUserInfo(undefined, { ...inBackground, ...withToast }).catch((error: unknown) => {
    const { code, message } = error as { code?: number; message: string }
    if (code !== 401) toast(code ? message : '网络错误')
    throw error
  })
  if (token !== getToken()) throw new Error('cancel') // the answer is dropped, because another user may be signed in now
  if (answer.code === 200 && answer.data) store.setIsLogin(true)
  if (answer.code === 401) store.setIsLogin(false)
  return answer
}

/** Opens the sockets for calls and messages a second later. When `messages` is false, it opens only the socket for calls. */
export function openSockets(messages = true) {
  const store = useStore()
  const token = getToken()
  setTimeout(() => {
    const { userId } = storedUser()
    if (!userId || token !== getToken()) return
    if (!store.isFirstBind) connectWebSocket(userId)
    store.setIsFirstBind(true)
    if (messages) connectWebSockets()
    void loadCallToken()
  }, 1000)
}

/**
 * Loads the user's record and opens his sockets. To be called when the app comes to the foreground, and when his record may have changed.
 */
export async function userInfo(messages = true) {
  const store = useStore()
  const token = getToken()
  // Without the sockets, no call rings and no message arrives. The request for the user's record can take long or fail. So the sockets
  // already open here, if the phone has stored the user's id.
  const isKnown = !!storedUser().userId
  if (isKnown) openSockets(messages)
  const { code, data, message } = await fetchUserRecord().catch(failure => {
    const isMissing = () => token === getToken() && !storedUser().userId
    if (isMissing()) setTimeout(() => isMissing() && userInfo(messages).catch(ignoreFailure), 5000)
    throw failure
  })
  if (code !== 200) {
    if (code === 401) store.setIsFirstBind(false)
    throw new Error(message)
  }
  const user = data ?? storedUser()
  store.setUserInfo(user)
  writeStorage('userinfo', JSON.stringify(user))
  if (!isKnown) openSockets(messages)
}
