/** Values that did not fit into the phone's full storage. They last until the app is closed. */
const inMemory = new Map<string, unknown>()

/** Stores a value on the phone; without `value` it removes it. Unlike `uni.setStorageSync` it never throws. */
export function writeStorage(key: string, value?: unknown): void {
  inMemory.delete(key)
  if (value === undefined) return uni.removeStorageSync(key)
  try {
    // eslint-disable-next-line no-restricted-properties
    uni.setStorageSync(key, value)
  } catch {
    // A browser throws when its storage is full. The phone reports nothing, so the value is compared below.
  }
  if (JSON.stringify(uni.getStorageSync(key)) === JSON.stringify(value)) return
  uni.removeStorageSync(key) // the phone must not keep the old value, which is outdated
  inMemory.set(key, value)
}
/** Returns a value that `writeStorage` has stored, or an empty text when there is none. */
export function readStorage(key: string) {
  const stored = uni.getStorageSync(key)
  return stored === '' && inMemory.has(key) ? inMemory.get(key) : stored // another window of the browser may have stored a newer value
}
/** Deletes all stored values, except those for whose key `isKept` returns true. */
export function deleteStorage(isKept: (key: string) => boolean) {
  const keys = [...uni.getStorageInfoSync().keys, ...inMemory.keys()]
  const keptEntries = keys.filter(isKept).map(key => [key, readStorage(key)] as const)
  uni.clearStorageSync()
  inMemory.clear()
  keptEntries.forEach(([key, value]) => writeStorage(key, value))
}

/** Sends a text to the other windows of this browser, as a `storage` event with this key. `main.ts` handles these events. */
export function sendToOtherWindows(key: string, text: string) {
  writeStorage(key, text)
  writeStorage(key) // the browser sends an event only when the value changes, so the text is deleted in case the same one is sent again
}
