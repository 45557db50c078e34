/**
 * Returns the error of a failed request with the same message on the phone and in the browser. For a lost connection, the phone's message
 * would otherwise contain "abort", as if the user had cancelled the request.
 */
export const toRequestError = ({ errMsg }: { errMsg?: string }) =>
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
