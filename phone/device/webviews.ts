/** The view layer: each page of the app is a web view of its own, here an iframe. */
import { bottom, top } from './edges'
import { app, Events, key, later } from './events'

interface Title {
  titleText?: string
  autoBackButton?: boolean
}
interface Style {
  titleNView?: Title | false
  uniPageUrl?: { path: string; query: string }
  popGesture?: string
  top?: string
  bottom?: string
  height?: string
  uniNView?: { path: string }
  plusrequire?: string
}

const views = new Map<string, WebView>()
let height = 0

/** The page that the user sees. */
export const topView = () =>
  [...views.values()]
    .filter(view => view.shown && !view.host)
    .sort((a, b) => a.level - b.level)
    .at(-1)

const covers = new Set<HTMLElement>()
/** Keeps an element above whatever page is on top, until it is taken away. */
export function onTop(element: HTMLElement) {
  covers.add(element)
  topView()?.frame.contentDocument?.body.append(element)
  return () => {
    covers.delete(element)
    element.remove()
  }
}

/** Takes away what the phone has drawn, unanswered. */
export function uncover() {
  covers.forEach(element => element.remove())
  covers.clear()
}

/** The back key closes what the phone has drawn before it reaches the app. Returns false when there is nothing to close. */
export function leaveCover() {
  const cover = [...covers].filter(element => !element.matches('.note')).at(-1)
  return !!cover && (cover.dispatchEvent(new Event('cancel')), true)
}

let moves = 0
/** Between two pages there is none that takes a tap, nor one that a test finds. */
export function move(began: boolean) {
  moves += began ? 1 : -1
  markTop()
}
function markTop(top = topView()) {
  views.forEach(view => view.element.classList.toggle('top', view === top && !moves))
}

function showTop() {
  const top = topView()
  const body = top?.frame.contentDocument?.body
  // one that lies there already stays untouched: moved under a finger, it would lose the tap
  covers.forEach(element => element.parentElement === body || body?.append(element))
  markTop(top)
  const { path, query } = top?.style.uniPageUrl ?? {}
  if (!path) return
  top!.element.dataset.page = path
  history.replaceState(history.state, '', `#/${path}${query ? `?${query}` : ''}`)
}

export class WebView extends Events {
  element = document.createElement('section')
  frame = this.element.appendChild(document.createElement('iframe'))
  style: Style = {}
  shown = false
  level = 0
  host?: WebView
  inside: WebView[] = []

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
    // an empty page is there at once: told so, the browser would bring another later
    if (url) this.frame.src = url.replace(/^_www\//, '')
  }
  getURL() {
    return this.frame.src.replace(/^.*\/(?=__uniappview)/, 'file:///www/')
  }
  evalJSSync(code: string) {
    return String((this.frame.contentWindow as typeof globalThis | null)?.eval(code))
  }
  evalJS(code: string) {
    later(() => (this.frame.contentWindow as typeof globalThis | null)?.eval(code))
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
      back.onclick = () => key.fire('backbutton')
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
    return insets()
  }
  setSoftinputTemporary() {}
  setPullToRefresh() {}
  beginPullToRefresh() {
    this.fire('pullToRefresh', {})
  }
  endPullToRefresh() {}

  show(_animation?: string, duration = 0, done?: () => void) {
    this.level = ++height
    this.element.style.zIndex = String(height)
    this.shown = true
    this.element.classList.add('shown')
    showTop()
    setTimeout(() => {
      this.fire('show', {})
      done?.()
    }, duration)
  }
  hide() {
    this.shown = false
    this.element.classList.remove('shown')
    showTop()
    this.fire('hide', {})
  }
  close() {
    if (!views.delete(this.id)) return
    showTop() // first: what lies in a page that is taken away hears no more taps
    this.element.remove()
    this.inside.forEach(view => view.close())
    this.fire('close', {})
  }

  /** A web page inside the app's page, or a native control, which scrolls with it. */
  append(view: WebView | { element: HTMLElement }) {
    if (!(view instanceof WebView)) return this.frame.contentDocument!.body.append(view.element)
    if (view.style.plusrequire !== 'none') console.error(`${view.frame.src} gets the phone's native functions`)
    this.element.append(view.element)
    view.host = this
    this.inside.push(view)
    view.place()
    view.shown = true
    view.element.classList.add('shown')
  }
  /** Where its style wants it in the page that holds it. */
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
    this.inside = this.inside.filter(other => other !== view)
  }
  children() {
    return this.inside
  }
  canBack(answer: (event: { canBack: boolean }) => void) {
    answer({ canBack: false })
  }
  back() {
    this.frame.contentWindow?.history.back()
  }
}

export const insets = () => ({
  top,
  right: 0,
  bottom,
  left: 0,
  deviceTop: top,
  deviceRight: 0,
  deviceBottom: bottom,
  deviceLeft: 0,
})

export const webview = {
  /** Pages without a web view: the SDK's own get their data in `extras`, the app's bring a script. */
  create(url: string, id: string, style: Style, extras: { extras?: object } = {}) {
    const view = new WebView(id, url, style, extras)
    const path = style.uniNView?.path
    if (path) later(() => app.fire(extras.extras ? 'sdkPage' : 'appPage', view, path))
    return view
  },
  getWebviewById: (id: string) => views.get(String(id)),
  getLaunchWebview: () => views.get('1'),
  all: () => [...views.values()],
  /** The SDK's own pages, such as the place picker, open above this one and send their answer to it. */
  currentWebview: () => topView() ?? views.get('1'),
  postMessageToUniNView: (data: unknown) => {
    const copy = JSON.parse(JSON.stringify(data)) as unknown
    later(() => app.fire('plusMessage', { data: copy }))
  },
}
/** The web view that a window of the view layer belongs to. */
export const viewOf = (frame: Window) => [...views.values()].find(view => view.frame.contentWindow === frame)
