import { closeLoadingCover } from '@/utils/state/loadingCover'
import { currentPage, pageUrl } from './page'

/** Resolves the promise of `showLoginModalSync`. Undefined while the user isn't being asked to log in. */
let endQuestion: (() => void) | undefined

/** The user has already decided about the login for all requests that were sent before this time, in ms. */
let decidedUntil = 0

/**
 * To be called when the user leaves the login page without logging in. The page below loads its data again at this moment, and he must not
 * be asked again because of that.
 */
export function declineLogin() {
  decidedUntil = Date.now() + 1000
}

/** How soon a page may load again after the user has declined to log in, in ms. He isn't asked a second time because of that. */
const AUTOMATIC_RELOAD = 200

const isLoginPageOpen = () => currentPage().route === 'pages_first_one/login/login'

/** To be called after each login. The code that has asked the user to log in continues, and the question can be shown again. */
export const continueAfterLogin = () => endQuestion?.()

/**
 * Asks a visitor to log in. Resolves a second after the login page has opened. Rejects when the user declines, and when he isn't asked,
 * because the question or the login page is already open.
 * @param sentAt When the request was sent that needs the login. If the user has answered a question since then, he isn't asked again.
 */
export function showLoginModalSync(sentAt = Infinity) {
  if (endQuestion || isLoginPageOpen() || sentAt <= decidedUntil)
    return Promise.reject(new Error('cancel: asked already'))
  return new Promise<void>((resolve, reject) => {
    const finish = (endQuestion = () => {
      if (endQuestion === finish) endQuestion = undefined
      resolve()
    })
    function refuse(message: string) {
      endQuestion = undefined
      reject(new Error(message))
    }
    closeLoadingCover() // the request that needs the login may still show its loading cover, which would hide the question
    uni.showModal({
      title: '提示',
      content: '当前功能需要登录才能使用',
      confirmText: '去登录',
      success({ confirm }) {
        decidedUntil = Date.now() + AUTOMATIC_RELOAD
        if (!confirm) return refuse('cancel')
        uni.navigateTo({
          url: pageUrl('/pages_first_one/login/login'),
          success: () => setTimeout(finish, 1000),
          fail: ({ errMsg }) => refuse(errMsg),
        })
      },
      fail: () => refuse('showModal error'),
    })
  })
}
