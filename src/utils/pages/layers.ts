import { getCurrentInstance, onScopeDispose, toValue, watch, type ComponentInternalInstance, type Ref } from 'vue'

type Back = () => unknown
/** What lies open over a page, the latest last, and what the arrow of the page does instead of going back. */
interface Layers {
  open: Back[]
  arrow?: () => Back | undefined
}
const layersOf = new WeakMap<ComponentInternalInstance, Layers>()
let shown: Layers | undefined

/** For the component of a page. */
export function beginLayers() {
  layersOf.set(getCurrentInstance()!, { open: [] })
}
function layersHere() {
  let instance = getCurrentInstance()
  while (instance && !layersOf.has(instance)) instance = instance.parent
  return (instance && layersOf.get(instance)) ?? { open: [] }
}

/** Something that can lie open over the page: going back closes the latest of these first. A `shown` that is a flag closes by itself. */
export function useLayer(shown: Ref<boolean | undefined>): void
export function useLayer(shown: () => unknown, close: Back): void
export function useLayer(shown: Ref<boolean | undefined> | (() => unknown), close?: Back) {
  const { open } = layersHere()
  const mine = () => (typeof shown === 'function' ? close!() : (shown.value = false))
  function drop() {
    if (open.includes(mine)) open.splice(open.indexOf(mine), 1)
  }
  watch(
    () => !!toValue(shown),
    opens => {
      drop()
      if (opens) open.push(mine)
    },
    { immediate: true, flush: 'sync' },
  )
  onScopeDispose(drop)
}

/** For the bar of a page: what its arrow does, if that is its own way back. */
export function useArrow(arrow: () => Back | undefined) {
  const layers = layersHere()
  layers.arrow = arrow
  onScopeDispose(() => {
    if (layers.arrow === arrow) layers.arrow = undefined
  })
}

const wayBack = ({ open, arrow }: Layers) => open.at(-1) ?? arrow?.()

/** For what lies over every page: the way back that the phone's key takes here; nothing where the runtime leaves the page. */
export function usePageBack() {
  const layers = layersHere()
  return {
    show() {
      shown = layers
    },
    press() {
      const back = wayBack(layers)
      back?.()
      return !!back
    },
  }
}
/** The same for the page that one sees. */
export const shownBack = () => shown && wayBack(shown)
