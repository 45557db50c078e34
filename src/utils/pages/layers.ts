import {
  getCurrentInstance,
  getCurrentScope,
  onScopeDispose,
  toValue,
  watch,
  type ComponentInternalInstance,
  type Ref,
} from 'vue'
import { confirm } from './confirm'
import { goBack } from './page'

type Back = () => unknown
/** What lies open over a page, the latest last; what would be lost with the page; and what the arrow of the page does instead of going back. */
interface Layers {
  open: Back[]
  changes: (() => boolean)[]
  arrow?: () => Back | undefined
}
const none = (): Layers => ({ open: [], changes: [] })
const layersOf = new WeakMap<ComponentInternalInstance, Layers>()
let shown: Layers | undefined

/** For the component of a page. */
export function beginLayers() {
  layersOf.set(getCurrentInstance()!, none())
}
function layersHere() {
  let instance = getCurrentInstance()
  while (instance && !layersOf.has(instance)) instance = instance.parent
  return (instance && layersOf.get(instance)) ?? none()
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

/** Asks before the user leaves the page with changes that would be lost, by whatever way he goes back. New texts are rather kept by `keepDraft`. */
export function askToLeave(isChanged: () => boolean) {
  const { changes } = layersHere()
  changes.push(isChanged)
  if (getCurrentScope()) onScopeDispose(() => void changes.splice(changes.indexOf(isChanged), 1))
}
const hasChanges = ({ changes }: Layers) => changes.some(isChanged => isChanged())

async function leave(layers: Layers) {
  if (hasChanges(layers) && !(await confirm('修改还没有保存，确定离开吗？'))) return
  const back = layers.arrow?.() ?? goBack
  back()
}
/** For the bar of a page. `arrow` gives its own way back, if it has one. Gives what the arrow does. */
export function useArrow(arrow: () => Back | undefined) {
  const layers = layersHere()
  layers.arrow = arrow
  onScopeDispose(() => {
    if (layers.arrow === arrow) layers.arrow = undefined
  })
  return () => leave(layers)
}

const wayBack = (layers: Layers) =>
  layers.open.at(-1) ?? (layers.arrow?.() || hasChanges(layers) ? () => leave(layers) : undefined)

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
