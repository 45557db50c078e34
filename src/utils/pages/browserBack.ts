import { watch } from 'vue'
import { closeLastLayer, hasUnsavedChanges, getCurrentBackAction, getPageWithBackAction } from './layers'
import { currentPage } from './page'

interface HistoryEntry {
  position: number
  back?: string | null
  /**
   * Whether this is the second history entry of the app's first page, or an entry that has replaced it. `handleBrowserBack` explains why
   * this page gets two entries.
   */
  second?: boolean
  __id__?: number
}
interface Router {
  options: { history: { location: string; state: HistoryEntry; push: (address: string, data: object) => void } }
}
const routerHistory = () => (getApp() as unknown as { $router: Router }).$router.options.history
/**
 * Whether the page of a history entry is on the screen. When a page opens, the browser has its address a moment before the page is shown.
 */
const isPageShown = ({ __id__ = 1 }: HistoryEntry) => currentPage().page?.$page?.id === __id__
const positionOf = (event: PopStateEvent) => (event.state as HistoryEntry | null)?.position

/**
 * The dialogs and pickers that the runtime shows over a page, and the dialogs that replace those of the phone. The Escape key closes them.
 */
const overlays = 'uni-modal, .uni-picker-mask, #u-a-p > *, dialog[closes]'
/** Returns the function that closes the open dialog or picker of the runtime. Returns undefined when none is open. */
function closeOverlay() {
  const isOpen = [...document.querySelectorAll(overlays)].some(element => element.getClientRects().length)
  return isOpen ? () => document.dispatchEvent(new KeyboardEvent('keyup', { key: 'Escape' })) : undefined
}

/**
 * Makes the browser's back button do the same as the phone's back key. Otherwise, the runtime would leave the page at once, with everything
 * that is open over it.
 * When the user types the address of a page, this page opens on top of the others. Otherwise, the runtime would treat the typed address as
 * a step back.
 */
export function handleBrowserBack() {
  addEventListener('keydown', ({ key, isComposing }) => {
    if (key === 'Escape' && !isComposing && !closeOverlay()) closeLastLayer()
  })
  // When a link has opened the app, the browser's history has no entry of the app below this first page. Going back would then leave the
  // app. So the page gets a second entry as soon as going back must do something else, such as closing a sheet.
  watch(getPageWithBackAction, page => {
    const { back, __id__ } = (history.state ?? {}) as Partial<HistoryEntry>
    if (page && back === null) routerHistory().push(routerHistory().location, { __id__, second: true })
  })
  addEventListener('beforeunload', event => {
    if (hasUnsavedChanges()) event.preventDefault()
  })

  const go = history.go.bind(history)
  /**
   * Called when the browser has finished the step in its history that `step` has requested. There is no time limit, because this can take
   * seconds on a slow computer.
   */
  let onArrival: ((event: PopStateEvent) => unknown) | undefined
  function step(steps: number, then: typeof onArrival) {
    onArrival = then
    go(steps)
  }
  /** The position in the history that the runtime is going to. It distinguishes the runtime's own steps from those of the user. */
  let target: number | undefined
  history.go = (steps = 0) => {
    target = routerHistory().state.position + steps
    go(steps)
  }

  addEventListener('popstate', event => {
    const then = onArrival
    onArrival = undefined
    if (then) return then(event)
    const place = positionOf(event)
    const isAwaited = place !== undefined && place === target
    target = undefined
    if (isAwaited) return // the runtime has requested this step, not the user, so the runtime handles it alone
    const { location: address, state } = routerHistory()
    const undo = (steps: number, then: () => unknown) => {
      event.stopImmediatePropagation()
      let retryTimer: ReturnType<typeof setTimeout> | undefined
      step(steps, function returns(returned) {
        returned.stopImmediatePropagation()
        clearTimeout(retryTimer)
        const remainingSteps = state.position - (positionOf(returned) ?? state.position)
        if (remainingSteps <= 0) return then()
        // The user has pressed the back button again before the browser had finished the step that undoes his first press. The browser may
        // have dropped this step, so the app requests it again.
        onArrival = returns
        retryTimer = setTimeout(() => step(remainingSteps, returns), 50)
      })
    }
    if (place === undefined) {
      // If the user had typed an address, the browser's history would have a new entry. It has none, so the user has gone back to an entry
      // from before the app was opened.
      if (history.length < Math.min(state.position + 2, 50)) return
      const url = location.hash.slice(1)
      if (url !== address) return undo(-1, () => uni.navigateTo({ url }))
      event.stopImmediatePropagation()
      // The user has typed the address of the page that is already open. The new history entry has replaced the old one, so it gets the
      // data of the old one.
      history.replaceState(state, '')
    } else if (place < state.position && isPageShown(state) && (closeOverlay() ?? getCurrentBackAction())) {
      undo(state.position - place, () => (closeOverlay() ?? getCurrentBackAction())?.())
    } else if (state.second && place === state.position - 1) {
      event.stopImmediatePropagation()
      // `go(-1)` leaves the app. If the browser's history has no older entry, it does nothing and the page stays open. So the current
      // history entry must contain the data of this page.
      history.replaceState({ ...state, position: place, back: null, second: false }, '', `#${address}`)
      go(-1)
    }
  })
}
