/**
 * The runtime's words for a failed request, the same on the phone as in the browser: there a lost connection is
 * "request:fail abort statusCode:-1", as if the user had stopped the call.
 */
export const failureOf = ({ errMsg }: { errMsg?: string }) =>
  new Error(errMsg?.replace(/ abort statusCode:.*/, '') || '网络错误')

/** Whether the phone has no network at all, neither Wi-Fi nor mobile data. */
export async function isOffline() {
  // #ifdef H5
  return !navigator.onLine
  // #endif
  // #ifndef H5
  const { networkType } = await uni.getNetworkType()
  return networkType === 'none'
  // #endif
}
