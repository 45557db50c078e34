/**
 * For requests that can overtake each other, such as those of a search field: only the answer to the latest one counts.
 * Call what this returns before each request. It gives a function that tells whether that request is still the latest.
 *
 *     const startRequest = latestRequest()
 *     const isLatest = startRequest()
 *     const answer = await search(words)
 *     if (isLatest()) show(answer)
 */
export function latestRequest() {
  let latest = 0
  return () => {
    const thisRequest = ++latest
    return () => thisRequest === latest
  }
}
