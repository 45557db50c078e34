const reported = new WeakSet<Error>()

/**
 * Writes a fault in the app's own code to the console, once, and returns true. A fault is an error that the JavaScript engine has thrown,
 * such as a TypeError. Returns false for the failures that a user can expect: an answer of the platform, or an `Error` with the reason.
 */
export function reportFault(failure: unknown) {
  if (!(failure instanceof Error) || !/^(Type|Reference|Range|Syntax)Error$/.test(failure.name)) return false
  if (!reported.has(failure)) console.error('Fault in the app:', failure, failure.stack) // a phone's console shows only the message of an error
  reported.add(failure)
  return true
}
