/** What a full storage had no room for. */
const unstored = new Map<string, unknown>()

/** Keeps something on the phone; without a `value` it forgets it. A full storage stops nobody: then it waits in memory until the app closes. */
export function keep(key: string, value?: unknown): void {
  unstored.delete(key)
  if (value === undefined) return uni.removeStorageSync(key)
  try {
    uni.setStorageSync(key, value)
  } catch {
    uni.removeStorageSync(key) // what stood there before
    unstored.set(key, value)
  }
}
/** What `keep` has kept; an empty text for nothing. */
export const kept = (key: string) => (unstored.has(key) ? unstored.get(key) : uni.getStorageSync(key))
