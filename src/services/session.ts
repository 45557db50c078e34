import { useStore } from '@/store'
import { useCardStore } from '@/store/modules/card'
import { showLoginModalSync } from '@/utils/loginGate'
import { pageUrl, topPage } from '@/utils/page'
import { getToken, login } from '@/utils/token'

/** Ends the login on this phone and forgets what belonged to the user; both sockets stop at their next heartbeat. */
export function signOutLocally() {
  uni.setStorageSync('token', '')
  uni.setStorageSync('userinfo', '')
  for (const key of [
    'accessToken',
    'openid',
    'queryAiAnswer',
    'highScoreObj',
    'paintUserInfo',
    'contact',
    'publishiEmail',
    'currentRecord',
    'searchHistory20240510',
  ])
    uni.removeStorageSync(key)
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

login.expired = async (sentToken, next) => {
  const token = getToken()
  if (token && token !== sentToken) return // another login has begun since that call
  signOutLocally()
  if (next === 'ask') await showLoginModalSync().catch(() => {})
  if (next === 'open' && topPage().route !== 'pages_first_one/login/login')
    uni.navigateTo({ url: pageUrl('/pages_first_one/login/login') })
}
