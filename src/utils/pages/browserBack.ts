import { shownBack } from './layers'

/** The browser's arrow goes the way of the phone's key: the runtime would leave the page at once, with all that lies open over it. */
export function followBrowserBack() {
  const go = history.go.bind(history)
  let isOwn = false // the app itself goes through the history
  let returned: (() => void) | undefined
  history.go = steps => {
    isOwn = true
    setTimeout(() => (isOwn = false), 1000) // at the end of the history nothing comes
    go(steps)
  }

  const placeOf = (state: unknown) => (state as { position?: number } | null)?.position ?? Infinity
  const lastPlace = () => placeOf(getApp().$router.options.history.state)
  addEventListener('popstate', event => {
    if (returned) {
      event.stopImmediatePropagation()
      returned()
      returned = undefined
      return
    }
    const goesBack = !isOwn && placeOf(event.state) < lastPlace()
    isOwn = false
    if (!goesBack || !shownBack()) return
    event.stopImmediatePropagation()
    const steps = lastPlace() - placeOf(event.state)
    returned = () => shownBack()?.()
    go(steps)
  })
}
