import { onBackPress, onReady, onShow } from '@dcloudio/uni-app'
import {
  computed,
  getCurrentInstance,
  getCurrentScope,
  onScopeDispose,
  shallowReactive,
  shallowRef,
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
  returns: number
}
const none = (): Layers => shallowReactive({ open: shallowReactive([]), changes: shallowReactive([]), returns: 0 })
const layersOf = new WeakMap<ComponentInternalInstance, Layers>()
const shown = shallowRef<Layers>()

/** For the component of a page. */
export function beginLayers() {
  const instance = getCurrentInstance()!
  const layers = none()
  layersOf.set(instance, layers)
  // #ifdef APP-PLUS
  // before that, a native page has no web view yet
  onReady(() =>
    watch(
      () => !!wayBack(layers),
      (asks, asked) => (asks || asked) && allowSwipe(instance.proxy as unknown as PhonePage, !asks),
      { immediate: true },
    ),
  )
  // #endif
}

interface PhonePage {
  $getAppWebview: () => { setStyle: (style: { popGesture: 'close' | 'none' }) => void }
}
/** An iPhone's swipe leaves the page without a word: it is off while going back does anything else. */
const allowSwipe = (page: PhonePage, allowed: boolean) =>
  page.$getAppWebview().setStyle({ popGesture: allowed ? 'close' : 'none' })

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

/** For what is black up to the upper edge of the screen: while it shows, the phone's clock and battery are white. */
export function useBlackTop(shown: () => unknown) {
  let end: (() => void) | undefined
  function begin() {
    const page = getCurrentPages().at(-1) as { $page?: { statusBarStyle?: string } } | undefined
    if (page?.$page?.statusBarStyle !== 'dark') return // a browser has none
    const write = (frontColor: string) => uni.setNavigationBarColor({ frontColor, backgroundColor: '#000000' })
    write('#ffffff')
    end = () => {
      if (getCurrentPages().at(-1) === page) write('#000000') // another page has its own
      end = undefined
    }
  }
  watch(
    () => !!shown(),
    isShown => (isShown ? begin() : end?.()),
    { immediate: true },
  )
  onScopeDispose(() => end?.())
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
/** For the bar of a page. `arrow` gives its own way back, if it has one. Gives what the arrow does: the same as the phone's key. */
export function useArrow(arrow: () => Back | undefined) {
  const layers = layersHere()
  layers.arrow = arrow
  onScopeDispose(() => {
    if (layers.arrow === arrow) layers.arrow = undefined
  })
  return () => (wayBack(layers) ?? goBack)()
}

const wayBack = (layers: Layers) =>
  layers.open.at(-1) ?? (layers.arrow?.() || hasChanges(layers) ? () => leave(layers) : undefined)

/** For what lies over every page: the phone's key takes the way back of this page, and the runtime leaves it where there is none. */
export function usePageBack() {
  const layers = (shown.value = layersHere())
  onShow(() => {
    if (shown.value !== layers) layers.returns++
    shown.value = layers
  })
  onBackPress(({ from }) => {
    const back = from === 'navigateBack' ? undefined : wayBack(layers)
    back?.()
    return !!back
  })
}
/** Counts how often the user has come back to this page from another one. Back from another app, he is where he was. */
export function useReturns() {
  const layers = layersHere()
  return computed(() => layers.returns)
}
/** The way back of the page that one sees. */
export const shownBack = () => shown.value && wayBack(shown.value)
/** Leaves that page as its arrow does: for a button that leads back. */
export const leavePage = () => (shownBack() ?? goBack)()
/** Closes the latest of what lies open there. */
export const closeShown = () => void shown.value?.open.at(-1)?.()
export const losesChanges = () => !!shown.value && hasChanges(shown.value)
