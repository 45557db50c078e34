import { closeLoadingCover } from '@/utils/state/loadingCover'
import { pageUrl } from './page'

/** Resolves the promise of `showLoginModalSync`. Undefined while the user isn't being asked to log in. */
let endQuestion: (() => void) | undefined

/** To be called after each login. The code that has asked the user to log in continues, and the question can be shown again. */
export const continueAfterLogin = () => endQuestion?.()

/**
 * Asks a visitor to log in. Resolves a second after the login page has opened. Rejects when the user declines, or when the question is
 * already open.
 */
export function showLoginModalSync() {
  if (endQuestion) return Promise.reject(new Error('cancel: asked already'))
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
