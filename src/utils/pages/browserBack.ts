import { watch } from 'vue'
import { closeShown, losesChanges, shownBack } from './layers'

interface Place {
  position: number
  back?: string | null
  /** It is the second place of the first page, or what took it over. */
  second?: boolean
  __id__?: number
}
interface Router {
  options: { history: { location: string; state: Place; push: (address: string, data: object) => void } }
}
const places = () => (getApp() as unknown as { $router: Router }).$router.options.history
/** The page of an address is there a moment after the address; until then the page below is the one that shows. */
const isThere = ({ __id__ = 1 }: Place) =>
  (getCurrentPages().at(-1) as unknown as { $page: { id: number } } | undefined)?.$page.id === __id__
const positionOf = (event: PopStateEvent) => (event.state as Place | null)?.position

/** What the runtime itself has laid over the page, such as `uni.showModal`, or the stand-in for the phone: it closes by the escape key. */
const overlays = 'uni-modal, .uni-picker-mask, #u-a-p > *, dialog[closes]'
function escape() {
  const isOpen = [...document.querySelectorAll(overlays)].some(element => element.getClientRects().length)
  return isOpen ? () => document.dispatchEvent(new KeyboardEvent('keyup', { key: 'Escape' })) : undefined
}

/**
 * The browser's arrow goes the way of the phone's key: the runtime would leave the page at once, with all that lies open over it.
 * An address that is typed opens on top, like any other page: the runtime would mix it up with the page before.
 */
export function followBrowserBack() {
  addEventListener('keydown', ({ key, isComposing }) => {
    if (key === 'Escape' && !isComposing && !escape()) closeShown()
  })
  // Below the first page that a link opens lies no place of the app: once something is open there, it takes a second one.
  watch(
    () => !!shownBack(),
    asks => {
      const { back, __id__ } = (history.state ?? {}) as Partial<Place>
      if (asks && back === null) places().push(places().location, { __id__, second: true })
    },
  )
  addEventListener('beforeunload', event => {
    if (losesChanges()) event.preventDefault()
  })

  const go = history.go.bind(history)
  /** What follows the step that is being taken here. It always arrives; on a busy machine that takes seconds, so no clock ends it. */
  let arrived: ((event: PopStateEvent) => unknown) | undefined
  function step(steps: number, then: typeof arrived) {
    arrived = then
    go(steps)
  }
  /** The place that the runtime is on its way to. If there is none, nothing arrives, and no later step is taken for it. */
  let target: number | undefined
  history.go = (steps = 0) => {
    target = places().state.position + steps
    go(steps)
  }

  addEventListener('popstate', event => {
    const then = arrived
    arrived = undefined
    if (then) return then(event)
    const place = positionOf(event)
    const isAwaited = place !== undefined && place === target
    target = undefined
    if (isAwaited) return // the runtime goes on from there
    const { location: address, state } = places()
    const undo = (steps: number, then: () => unknown) => {
      event.stopImmediatePropagation()
      let again: ReturnType<typeof setTimeout> | undefined
      step(steps, function returns(returned) {
        returned.stopImmediatePropagation()
        clearTimeout(again)
        const missing = state.position - (positionOf(returned) ?? state.position)
        if (missing <= 0) return then()
        // a second press was faster than the way back, and the browser may have dropped that
        arrived = returns
        again = setTimeout(() => step(missing, returns), 50)
      })
    }
    if (place === undefined) {
      if (history.length < Math.min(state.position + 2, 50)) return // it is no new one, but older than the app
      const url = location.hash.slice(1)
      if (url !== address) return undo(-1, () => uni.navigateTo({ url }))
      event.stopImmediatePropagation()
      history.replaceState(state, '') // it took the place of itself
    } else if (place < state.position && isThere(state) && (escape() ?? shownBack())) {
      undo(state.position - place, () => (escape() ?? shownBack())?.())
    } else if (state.second && place === state.position - 1) {
      event.stopImmediatePropagation()
      // the page that shows stays if nothing lies below
      history.replaceState({ ...state, position: place, back: null, second: false }, '', `#${address}`)
      go(-1)
    }
  })
}
