import { parseJson } from './text'

/** A record for the next page, kept as JSON text under a storage key and read once. */
export const handover = <T>(key: string) => ({
  put: (record: T) => uni.setStorageSync(key, JSON.stringify(record)),
  take(): T | undefined {
    const record = parseJson<T | undefined>(uni.getStorageSync(key), undefined)
    uni.removeStorageSync(key)
    return record
  },
})
