import { useStore } from '@/store'
import { parseUrlParams } from '@/utils/pages/buildURL'

/** A screen calls this just before it opens a page that begins by itself what the user has asked for. */
export const letBegin = (url: string) => useStore().setBegun(url)

/**
 * Whether a screen of the app has just asked for what this page's address says; true once. Anybody can write an address,
 * in a link or a code: what costs money or sends picture and sound waits for a tap otherwise.
 */
export function mayBegin(query: object) {
  const store = useStore()
  const asked = Object.entries(parseUrlParams(store.begun))
  store.setBegun('')
  return (
    asked.length > 0 && asked.every(([name, value]) => value === String((query as Record<string, unknown>)[name] ?? ''))
  )
}
