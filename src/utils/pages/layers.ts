import { onBackPress, onReady, onShow } from '@dcloudio/uni-app'
import { last } from 'es-toolkit'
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
import { goBack, backOpensHome, currentPage } from './page'

// Going back means the same by the arrow in the bar, the phone's back key and the browser's back button:
// 1. close the layer that was opened last (a sheet, a viewer, a selection), else
// 2. ask before unsaved changes are lost, then
// 3. do what the page's own arrow does, or leave the page.

type Action = () => unknown
interface PageLayers {
  /** The functions that close the open layers, such as sheets. The last function closes the layer that was opened last. */
  closeActions: Action[]
  /** The checks for unsaved changes, one for each form of the page. */
  changeChecks: (() => boolean)[]
  /** Returns the function that the page's back arrow calls. Without such a function, the arrow leaves the page. */
  arrowAction?: () => Action | undefined
  /** How often the user has come back to this page from another one. */
  returns: number
}
const newLayers = (): PageLayers =>
  shallowReactive({ closeActions: shallowReactive([]), changeChecks: shallowReactive([]), returns: 0 })

const layersOfPage = new WeakMap<ComponentInternalInstance, PageLayers>()
/** The open layers, such as sheets, of the page on the screen. */
const shownLayers = shallowRef<PageLayers>()

/** Prepares the list of a page's open layers, such as sheets. To be called once by the component of each page. */
export function createPageLayers() {
  const instance = getCurrentInstance()!
  const layers = newLayers()
  layersOfPage.set(instance, layers)
  // #ifdef APP-PLUS
  // Waits until the page is ready, because its web view doesn't exist before.
  onReady(() => controlSwipe(instance.proxy as unknown as PhonePage, layers))
  // #endif
}

interface PhonePage {
  $getAppWebview: () => { getStyle: () => { popGesture?: string }; setStyle: (style: { popGesture: string }) => void }
}
/** On an iPhone, a swipe from the edge leaves the page and can't be intercepted. So it is switched off while going back means anything else. */
function controlSwipe(page: PhonePage, layers: PageLayers) {
  const view = page.$getAppWebview()
  let usual = 'close'
  watch(
    () => !!backAction(layers),
    (hasAction, hadAction) => {
      if (hasAction) usual = view.getStyle().popGesture ?? 'close' // on the app's only page it isn't 'close': the screen would be empty
      if (hasAction || hadAction) view.setStyle({ popGesture: hasAction ? 'none' : usual })
    },
    { immediate: true },
  )
}

/** Returns the open layers, such as sheets, of the page that contains the current component. */
function currentLayers() {
  let instance = getCurrentInstance()
  while (instance && !layersOfPage.has(instance)) instance = instance.parent
  return (instance && layersOfPage.get(instance)) ?? newLayers()
}

/** Returns the function that going back calls instead of leaving the page. Returns undefined when going back simply leaves the page. */
function backAction(layers: PageLayers): Action | undefined {
  const closeLast = last(layers.closeActions)
  if (closeLast) return closeLast
  if (layers.arrowAction?.() || hasChanges(layers)) return () => leave(layers)
}
const hasChanges = ({ changeChecks }: PageLayers) => changeChecks.some(isChanged => isChanged())
async function leave(layers: PageLayers) {
  if (hasChanges(layers) && !(await confirm('修改还没有保存，确定离开吗？'))) return
  const action = layers.arrowAction?.() ?? goBack
  action()
}

/**
 * Closes something that is open over the page, such as a sheet, when the user goes back. The page itself then stays open. If `isOpen` is a
 * ref, it is set to false. If it is a function, `close` is called.
 */
export function closeOnBack(isOpen: Ref<boolean | undefined>): void
export function closeOnBack(isOpen: () => unknown, close: Action): void
export function closeOnBack(isOpen: Ref<boolean | undefined> | (() => unknown), close?: Action) {
  const { closeActions } = currentLayers()
  const closeThis = () => (typeof isOpen === 'function' ? close!() : (isOpen.value = false))
  function remove() {
    if (closeActions.includes(closeThis)) closeActions.splice(closeActions.indexOf(closeThis), 1)
  }
  watch(
    () => !!toValue(isOpen),
    opened => {
      remove()
      if (opened) closeActions.push(closeThis)
    },
    { immediate: true, flush: 'sync' },
  )
  onScopeDispose(remove)
}

/** Asks the user before he leaves the page with unsaved changes. For new texts use `keepDraft` instead, which saves them. */
export function askBeforeLeaving(isChanged: () => boolean) {
  const { changeChecks } = currentLayers()
  changeChecks.push(isChanged)
  if (getCurrentScope()) onScopeDispose(() => void changeChecks.splice(changeChecks.indexOf(isChanged), 1))
}

/**
 * Lets the arrow in the bar of a page do something else than going back: `action` returns the function for that, or undefined. Returns the
 * function to call when the user taps the arrow.
 */
export function useBackArrow(action: () => Action | undefined) {
  const layers = currentLayers()
  layers.arrowAction = action
  onScopeDispose(() => {
    if (layers.arrowAction === action) layers.arrowAction = undefined
  })
  return () => (backAction(layers) ?? goBack)()
}

/**
 * Runs `action` whenever this page appears on the screen, also right now if it is there already.
 *
 * Unlike `onShow`, it doesn't run for a hidden page: in the browser, the code of a page can arrive after the user has gone on to another page.
 * Then the runtime creates the page hidden, and calls its `onShow` all the same.
 */
export function onPageShown(action: Action) {
  const page = getCurrentInstance()
  const isHidden = () => {
    for (let instance = page; instance; instance = instance.parent) if (instance.isDeactivated) return true
    return false
  }
  const runIfShown = () => void (isHidden() || action())
  runIfShown()
  onShow(runIfShown)
}

/**
 * Makes the phone's back key close what is open over this page before it leaves the page. `PageLayer` calls this function for each page.
 * Only the call screen has no `PageLayer` and calls it itself.
 */
export function handlePhoneBackKey() {
  const layers = currentLayers()
  let wasShown = false
  onPageShown(() => {
    if (wasShown && shownLayers.value !== layers) layers.returns++
    wasShown = true
    shownLayers.value = layers
  })
  onBackPress(({ from }) => {
    // If no other page is open, the back key opens the app's main page, as the arrow does. Without `goBack`, it would close the app.
    const action = from === 'navigateBack' ? undefined : (backAction(layers) ?? (backOpensHome() ? goBack : undefined))
    action?.()
    return !!action // true keeps the runtime from leaving the page
  })
}

/** Counts how often the user has come back to this page from another page of the app; coming back from another app doesn't count. */
export function countReturnsToPage() {
  const layers = currentLayers()
  return computed(() => layers.returns)
}

// Returns what going back does on the page on the screen, such as closing a sheet. Returns undefined when going back simply leaves the
// page. It also works outside components.
export const getCurrentBackAction = () => shownLayers.value && backAction(shownLayers.value)
/** Returns an object that stands for the page on the screen, if going back does something else there than leaving the page. */
export const getPageWithBackAction = () => (getCurrentBackAction() ? shownLayers.value : undefined)
/** Goes back as the arrow of the page does: for buttons such as 取消. */
export const leavePage = () => (getCurrentBackAction() ?? goBack)()
/** Closes the layer that was opened last, such as a sheet. */
export const closeLastLayer = () => void last(shownLayers.value?.closeActions ?? [])?.()
export const hasUnsavedChanges = () => !!shownLayers.value && hasChanges(shownLayers.value)

/** Makes the phone's clock and battery white while something black covers the top of the screen. */
export function useWhiteStatusBar(isShown: () => unknown) {
  let restore: (() => void) | undefined
  function whiten() {
    const { page } = currentPage()
    if (page?.$page?.statusBarStyle !== 'dark') return // nothing to do: the text is white already, or this is a browser
    const setColour = (frontColor: string) => uni.setNavigationBarColor({ frontColor, backgroundColor: '#000000' })
    setColour('#ffffff')
    restore = () => {
      // the colour is only reset while this page is open, because another page sets its own
      if (currentPage().page === page) setColour('#000000')
      restore = undefined
    }
  }
  watch(
    () => !!isShown(),
    shown => (shown ? whiten() : restore?.()),
    { immediate: true },
  )
  onScopeDispose(() => restore?.())
}
