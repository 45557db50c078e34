/**
 * The runtime's words for a failed request, the same on the phone as in the browser: there a lost connection is
 * "request:fail abort statusCode:-1", as if the user had stopped the call.
 */
export const failureOf = ({ errMsg }: { errMsg?: string }) =>
  new Error(errMsg?.replace(/ abort statusCode:.*/, '') || '网络错误')
