import { closeCover } from '@/utils/state/loadingCover'
import { pageUrl } from './page'

/** Ends the question that is open. */
let ending: (() => void) | undefined

/** Somebody has logged in: whoever asked goes on, and the next question is a new one, however soon it comes. */
export const loginAnswered = () => ending?.()

/** Asks a signed-out user to log in, one modal at a time. Resolves a moment after the login page has opened. */
export function showLoginModalSync() {
  if (ending) return Promise.reject(new Error('cancel: asked already'))
  return new Promise<void>((resolve, reject) => {
    const end = (ending = () => {
      if (ending === end) ending = undefined
      resolve()
    })
    function refuse(message: string) {
      ending = undefined
      reject(new Error(message))
    }
    closeCover() // the request that needs the login may still show it, and it would cover the question
    uni.showModal({
      title: '提示',
      content: '当前功能需要登录才能使用',
      confirmText: '去登录',
      success({ confirm }) {
        if (!confirm) return refuse('cancel')
        uni.navigateTo({
          url: pageUrl('/pages_first_one/login/login'),
          success: () => setTimeout(end, 1000),
          fail: ({ errMsg }) => refuse(errMsg),
        })
      },
      fail: () => refuse('showModal error'),
    })
  })
}
