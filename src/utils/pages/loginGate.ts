import { pageUrl } from './page'

let asking = false

/** Asks a signed-out user to log in, one modal at a time. Resolves a moment after the login page has opened. */
export function showLoginModalSync() {
  if (asking) return Promise.reject(new Error('cancel: asked already'))
  asking = true
  return new Promise<void>((resolve, reject) => {
    function refuse(message: string) {
      asking = false
      reject(new Error(message))
    }
    uni.showModal({
      title: '提示',
      content: '当前功能需要登录才能使用',
      confirmText: '去登录',
      success({ confirm }) {
        if (!confirm) return refuse('cancel')
        uni.navigateTo({
          url: pageUrl('/pages_first_one/login/login'),
          success: () =>
            setTimeout(() => {
              asking = false
              resolve()
            }, 1000),
          fail: ({ errMsg }) => refuse(errMsg),
        })
      },
      fail: () => refuse('showModal error'),
    })
  })
}
