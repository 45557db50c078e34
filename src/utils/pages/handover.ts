import { parseJson } from '@/utils/text/text'

/** The keys of all that may be on its way from one page to another: a login between them does not lose it. */
export const handed = new Set<string>()

/** A record for the next page, kept as JSON text under a storage key. `take` reads it once; `read` leaves it for a reload, until somebody drops it. */
export const handover = <T>(key: string) => {
  handed.add(key)
  const read = () => parseJson<T | undefined>(uni.getStorageSync(key), undefined)
  const drop = () => uni.removeStorageSync(key)
  return {
    put: (record: T) => uni.setStorageSync(key, JSON.stringify(record)),
    take() {
      const record = read()
      drop()
      return record
    },
    read,
    drop,
  }
}
