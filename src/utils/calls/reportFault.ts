const reported = new WeakSet<Error>()

/**
 * Writes a fault in the app's own code to the console, once, and returns true. A fault is an error that the JavaScript engine has thrown,
 * such as a TypeError. Returns false for the failures that a user can expect: an answer of the platform, or an `Error` with the reason.
 */
export function reportFault(failure: unknown) {
  if (!(failure instanceof Error) || !/^(Type|Reference|Range|Syntax)Error$/.test(failure.name)) return false
  // The stack is written separately, because a phone's console shows only the message of an error.
  if (!reported.has(failure)) console.error('Fault in the app:', failure, failure.stack)
  reported.add(failure)
  return true
}

/**
 * For a request or an action that may fail without a message to the user: `await loadCount().catch(ignoreFailure)` is undefined after a
 * failure. A fault in the app's own code is still written to the console.
 */
export function ignoreFailure(failure: unknown): undefined {
  reportFault(failure)
}

/**
 * For an action whose failure has one fixed message for the user: `await saveToAlbum(path).catch(failWith('图片保存失败'))`. Without a
 * login, the app asks the user to log in instead, so he needs no message.
 */
export const failWith = (message: string) => (failure: unknown) => {
  reportFault(failure)
  throw (failure as { code?: number } | undefined)?.code === 401 ? failure : new Error(message)
}
