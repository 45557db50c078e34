import { useStore } from '@/store'
import { parseUrlParams } from '@/utils/pages/buildURL'

/** Allows the page with this address to start its action by itself, such as a call. To be called just before opening the page. */
export const allowStartWithoutTap = (url: string) => useStore().setBegun(url)

/**
 * Whether this page may start its action without a tap. It may do so once, and only if a screen of the app has called
 * `allowStartWithoutTap` with an address that has the same parameters. Anybody can write an address into a link or a QR code. So an action
 * that costs money or sends sound and pictures must wait for a tap in all other cases.
 */
export function canStartWithoutTap(query: object) {
  const store = useStore()
  const allowed = Object.entries(parseUrlParams(store.begun))
  store.setBegun('')
  return (
    allowed.length > 0 &&
    allowed.every(([name, value]) => value === String((query as Record<string, unknown>)[name] ?? ''))
  )
}
