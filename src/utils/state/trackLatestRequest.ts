/**
 * For requests that can overtake each other, such as those of a search field: only the answer to the latest one may be shown. Returns a
 * function to be called before each request. That function returns another one, which tells whether this request is still the latest.
 */
export function trackLatestRequest() {
  let latest = 0
  return () => {
    const thisRequest = ++latest
    return () => thisRequest === latest
  }
}
