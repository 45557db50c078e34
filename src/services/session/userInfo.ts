import { yxUserInfo } from '@/api/account/user'
import { useStore } from '@/store'
import { connectWebSockets } from '@/services/messages/messageSocket'
import { connectWebSocket, joinCalls } from '@/services/calls/newSocket'
import { getToken, storedUser } from '@/utils/calls/token'
import { withToast, silent } from '@/utils/calls/request'
import { toast } from '@/utils/state/toast'

/** Asks for the signed-in user's record; the store's login flag follows the answer. Rejects without a word when that login has ended meanwhile. */
export async function fetchUserRecord() {
  const store = useStore()
  const token = getToken()
  const answer = await yxUserInfo(undefined, { ...silent, ...withToast }).catch((error: unknown) => {
    const { code, message } = error as { code?: number; message: string }
    if (code !== 401) toast(code ? message : '网络错误')
    throw error
  })
  if (token !== getToken()) throw new Error('cancel') // somebody else may be signed in now
  if (answer.code === 200 && answer.data) store.setIsLogin(true)
  if (answer.code === 401) store.setIsLogin(false)
  return answer
}

/** Loads the user's record and, a second later, opens the sockets; `messages` false leaves the message socket alone. Called at each foreground and after each login. */
export async function userInfo(messages = true) {
  const store = useStore()
  const token = getToken()
  let isOpen = false
  const openSockets = () =>
    setTimeout(() => {
      const { userId } = storedUser()
      if (isOpen || !userId || token !== getToken()) return
      isOpen = true
      if (!store.isFirstBind) connectWebSocket(userId)
      store.setIsFirstBind(true)
      if (messages) connectWebSockets()
      void joinCalls()
    }, 1000)
  // Without the sockets no call rings and no message arrives. So they don't wait for the record, which can be late or fail, if the phone knows the user.
  openSockets()
  const { code, data, message } = await fetchUserRecord()
  if (code !== 200) {
    if (code === 401) store.setIsFirstBind(false)
    throw new Error(message)
  }
  const user = data ?? storedUser()
  store.setUserInfo(user)
  uni.setStorageSync('userinfo', JSON.stringify(user))
  openSockets()
}
