/** The web views of the app. Each page has its own web view, which is an iframe here. */
import { HOME_BAR_HEIGHT, STATUS_BAR_HEIGHT } from './edges'
import { appEvents, EventEmitter, keyEvents, runLater } from './events'

interface Title {
  titleText?: string
  autoBackButton?: boolean
}
interface Style {
  titleNView?: Title | false
  uniPageUrl?: { path: string; query: string }
  popGesture?: string
  pullToRefresh?: { style: string; offset?: number }
  top?: string
  bottom?: string
  height?: string
  uniNView?: { path: string }
  plusrequire?: string
}

const views = new Map<string, WebView>()
let highestLevel = 0

/** Returns the web view of the page that is on the screen. */
export const findTopView = () =>
  [...views.values()].filter(view => view.shown && !view.host).sort((a, b) => b.level - a.level)[0]

const shownCovers = new Set<HTMLElement>()
/**
 * The phone's dialogs lie above the web pages that are embedded in the app's page. But here they are drawn inside the app's page. So this
 * page is raised above its embedded pages while a dialog is open.
 */
const raisePageForDialogs = () =>
  document.body.classList.toggle(
    'dialog-open',
    [...shownCovers].some(element => !element.matches('.note')),
  )
/**
 * Shows an element above the page on the screen, and keeps it there when the user goes to another page. Returns a function that removes the
 * element.
 */
export function showAbovePages(element: HTMLElement) {
  shownCovers.add(element)
  findTopView()?.frame.contentDocument?.body.append(element)
  raisePageForDialogs()
  return () => {
    shownCovers.delete(element)
    element.remove()
    raisePageForDialogs()
  }
}

/** Removes all dialogs and toasts of the phone without answering them. */
export function removePhoneDialogs() {
  shownCovers.forEach(element => element.remove())
  shownCovers.clear()
  raisePageForDialogs()
}

/**
 * Closes the phone's dialog that was opened last: the back key does this before it reaches the app. Returns false when no dialog is open.
 */
export function closeLastPhoneDialog() {
  const cover = [...shownCovers].filter(element => !element.matches('.note')).pop()
  return !!cover && (cover.dispatchEvent(new Event('cancel')), true)
}

let runningPageChanges = 0
/**
 * To be called when the app begins to change pages, and again when it has finished. In between, no page is marked as the top one, so that
 * tests don't tap a page that is about to close.
 */
export function trackPageChange(isStart: boolean) {
  runningPageChanges += isStart ? 1 : -1
  markTop()
}
function markTop(top = findTopView()) {
  views.forEach(view => view.element.classList.toggle('top', view === top && !runningPageChanges))
}

function showTop() {
  const top = findTopView()
  const body = top?.frame.contentDocument?.body
  // An element that is already in this page isn't moved, because moving it during a tap would lose the tap.
  shownCovers.forEach(element => element.parentElement === body || body?.append(element))
  markTop(top)
  const { path, query } = top?.style.uniPageUrl ?? {}
  if (!path) return
  top!.element.dataset.page = path
  history.replaceState(history.state, '', `#/${path}${query ? `?${query}` : ''}`)
}

export class WebView extends EventEmitter {
  element = document.createElement('section')
  frame = this.element.appendChild(document.createElement('iframe'))
  style: Style = {}
  shown = false
  level = 0
  host?: WebView
  embeddedViews: WebView[] = []

  constructor(
    readonly id: string,
    url: string,
    style: Style = {},
    extras = {},
  ) {
    super()
    Object.assign(this, extras)
    views.set(id, this)
    this.setStyle(style)
    document.body.append(this.element)
    this.loadURL(url)
  }

  loadURL(url: string) {
    // A new iframe already has an empty document. Loading an empty address would replace that document later, and everything drawn into it
    // would be lost.
    if (url) this.frame.src = url.replace(/^_www\//, '')
  }
  getURL() {
    return this.frame.src.replace(/^.*\/(?=__uniappview)/, 'file:///www/')
  }
  evalJSSync(code: string) {
    return String((this.frame.contentWindow as typeof globalThis | null)?.eval(code))
  }
  evalJS(code: string) {
    runLater(() => (this.frame.contentWindow as typeof globalThis | null)?.eval(code))
  }

  getStyle() {
    return this.style
  }
  setStyle(style: Style) {
    Object.assign(this.style, style)
    const title = this.style.titleNView
    this.element.querySelector('header')?.remove()
    if (title) {
      const header = document.createElement('header')
      const back = header.appendChild(document.createElement('button'))
      back.textContent = title.autoBackButton === false ? '' : '‹'
      back.setAttribute('aria-label', '返回')
      back.onclick = () => keyEvents.fire('backbutton')
      header.append(title.titleText ?? '')
      this.element.prepend(header)
    }
    if (this.host) this.place()
    else if (this.shown) showTop()
  }
  getTitleNView() {
    return this.style.titleNView || undefined
  }
  getTitle() {
    return this.frame.contentDocument?.title ?? ''
  }
  getSafeAreaInsets() {
    return readSafeAreaInsets()
  }
  setSoftinputTemporary() {}
  setPullToRefresh() {}
  /** Starts the page's refresh, as if the user had pulled the page down. */
  beginPullToRefresh() {
    const spinner = this.element.appendChild(document.createElement('div'))
    spinner.className = 'spinner'
    const { style, offset = 0 } = this.style.pullToRefresh ?? {}
    if (style === 'circle') spinner.style.top = `${offset}px`
    this.fire('pullToRefresh', {})
  }
  endPullToRefresh() {
    this.element.querySelector('.spinner')?.remove()
  }

  show(_animation?: string, duration = 0, done?: () => void) {
    this.level = ++highestLevel
    this.element.style.zIndex = String(highestLevel)
    this.shown = true
    this.element.classList.add('shown')
    showTop()
    setTimeout(() => {
      this.fire('show', {})
      done?.()
    }, duration)
  }
  isVisible() {
    return this.shown
  }
  hide() {
    this.shown = false
    this.element.classList.remove('shown')
    showTop()
    this.fire('hide', {})
  }
  close() {
    if (!views.delete(this.id)) return
    showTop() // This must run before the page is removed: it moves open dialogs to the next page, because dialogs in a removed page get no taps.
    this.element.remove()
    this.embeddedViews.forEach(view => view.close())
    this.fire('close', {})
  }

  /** Adds a web page inside the app's page, or a native control, which scrolls with the page. */
  append(view: WebView | { element: HTMLElement }) {
    if (!(view instanceof WebView)) return this.frame.contentDocument!.body.append(view.element)
    if (view.style.plusrequire !== 'none') console.error(`${view.frame.src} gets the phone's native functions`)
    this.element.append(view.element)
    view.host = this
    this.embeddedViews.push(view)
    view.place()
    view.shown = true
    view.element.classList.add('shown')
  }
  /** Sets the position and the height of an embedded view, as its style says. */
  place() {
    const px = (length = '0') => (/[a-z%]/.test(length) ? length : `${length}px`)
    const top = px(this.style.top)
    const { height = `calc(100% - ${top} - ${px(this.style.bottom)})` } = this.style
    Object.assign(this.element.style, { top, height })
  }
  parent() {
    return this.host
  }
  remove(view: WebView) {
    this.embeddedViews = this.embeddedViews.filter(other => other !== view)
  }
  children() {
    return this.embeddedViews
  }
  canBack(answer: (event: { canBack: boolean }) => void) {
    answer({ canBack: false })
  }
  back() {
    this.frame.contentWindow?.history.back()
  }
}

/**
 * Swipes from the left edge of the screen, as users of an iPhone do to go back. The phone itself closes the page, unless the page's style
 * forbids it. The app is only informed afterwards.
 */
export function swipeBack() {
  const view = findTopView()
  if (!view || (view.style.popGesture ?? 'close') !== 'close') return
  view.fire('popGesture', { type: 'start' })
  view.close()
  view.fire('popGesture', { type: 'end', result: true })
}

export const readSafeAreaInsets = () => ({
  top: STATUS_BAR_HEIGHT,
  right: 0,
  bottom: HOME_BAR_HEIGHT,
  left: 0,
  deviceTop: STATUS_BAR_HEIGHT,
  deviceRight: 0,
  deviceBottom: HOME_BAR_HEIGHT,
  deviceLeft: 0,
})

export const webview = {
  /**
   * Opens a page. This includes pages without a web view: those of the SDK get their data in `extras`, those of the app have a script of
   * their own.
   */
  create(url: string, id: string, style: Style, extras: { extras?: object } = {}) {
    const view = new WebView(id, url, style, extras)
    const path = style.uniNView?.path
    if (path) runLater(() => appEvents.fire(extras.extras ? 'sdkPage' : 'appPage', view, path))
    return view
  },
  getWebviewById: (id: string) => views.get(String(id)),
  getLaunchWebview: () => views.get('1'),
  all: () => [...views.values()],
  /** The page on the screen. The SDK's own pages, such as the place picker, open above that page and send their answer to it. */
  currentWebview: () => findTopView() ?? views.get('1'),
  postMessageToUniNView: (data: unknown) => {
    const copy = JSON.parse(JSON.stringify(data)) as unknown
    runLater(() => appEvents.fire('plusMessage', { data: copy }))
  },
}
/** Returns the web view of a page by the page's `window`. */
export const findViewOfWindow = (frame: Window) => [...views.values()].find(view => view.frame.contentWindow === frame)
