/** Pages that the phone draws without a web view: the elements of their renderer, drawn by the browser. */
import { callView } from './callView'
import { urlOf } from './files'

const TAGS: Record<string, string> = {
  'u-text': 'span',
  'u-image': 'img',
  'u-input': 'input',
  'u-textarea': 'textarea',
  'u-video': 'video',
}
/** All is laid out as columns of boxes, and the page fills the screen. */
const CSS = `
  html { height: 100%; }
  body { height: 100%; margin: 0; display: flex; font: 16px/1.4 system-ui; }
  body * { display: flex; flex-direction: column; flex-shrink: 0; position: relative; box-sizing: border-box; }
  body > * { flex: 1; }
  body span { display: block; white-space: pre-wrap; }
`

type Values = Record<string, unknown>
/** Bare numbers are pixels; an rpx is a 750th of the screen's width. */
const length = (name: string, value: unknown) =>
  typeof value === 'number' && !/^(flex|opacity|zIndex|fontWeight)/.test(name)
    ? `${value}px`
    : String(value).replace(/(-?[\d.]+)rpx/g, 'calc($1 * 100vw / 750)')

const owners = new WeakMap<Node, NativeNode>()
const owner = (node: Node | null): NativeNode | null => (node && owners.get(node)) ?? null

/** One element, with the functions by which the page's Vue changes it. */
class NativeNode {
  classList: string[] = []
  styleSheet: Record<string, { '': Values } | undefined> = {}
  #own: Values = {}
  constructor(
    readonly type: string,
    readonly node: Node,
  ) {
    owners.set(node, this)
  }

  get parentNode() {
    return owner(this.node.parentNode)
  }
  get nextSibling() {
    return owner(this.node.nextSibling)
  }
  appendChild(child: NativeNode) {
    this.node.appendChild(child.node)
  }
  insertBefore(child: NativeNode, next: NativeNode) {
    this.node.insertBefore(child.node, next.node)
  }
  removeChild(child: NativeNode) {
    this.node.removeChild(child.node)
  }

  setAttr(name: string, value: unknown) {
    const text = this.type === 'u-text' || this.type === 'text'
    if (text && name === 'value') this.node.textContent = String(value ?? '')
    else if (name === 'src') Object.assign(this.node, { src: urlOf(String(value)) })
    else if (name in this.node) Object.assign(this.node, { [name]: value })
    else (this.node as Element).setAttribute?.(name, String(value))
  }
  setAttrs(values: Values) {
    Object.entries(values).forEach(([name, value]) => this.setAttr(name, value))
  }
  setClassList(names: string[]) {
    this.classList = names
  }
  setStyleSheet(sheet: NativeNode['styleSheet']) {
    this.styleSheet = sheet
    this.#draw()
  }
  setStyles(styles: Values) {
    Object.assign(this.#own, styles)
    this.#draw()
  }
  #draw() {
    const styles = Object.assign({}, ...this.classList.map(name => this.styleSheet[name]?.['']), this.#own) as Values
    const { style } = this.node as HTMLElement
    style.cssText = ''
    Object.entries(styles).forEach(([name, value]) => {
      style[name as 'color'] = length(name, value)
    })
  }

  addEvent(name: string, listener: (event: Event) => void) {
    Object.assign(this.node, { [`on${name}`]: listener })
  }
  removeEvent(name: string) {
    Object.assign(this.node, { [`on${name}`]: null })
  }
}

/** What the page's Vue takes for its document. */
export const nativeDocument = {
  createElement(type: string) {
    const element = document.createElement(TAGS[type] ?? type)
    const node = new NativeNode(type, element)
    return type === 'VideoCallView' ? Object.assign(node, callView(element)) : node
  },
  createText: (text: string) => new NativeNode('text', document.createTextNode(text)),
  createComment: (text: string) => new NativeNode('comment', document.createComment(text)),
}

/** The empty page in a frame. */
export function nativeRoot(frame: HTMLIFrameElement) {
  const { head, body } = frame.contentDocument!
  head.appendChild(document.createElement('style')).textContent = CSS
  // the phone's messages and questions lie in the page on the screen
  Object.assign(head.appendChild(document.createElement('link')), { rel: 'stylesheet', href: 'dialogs.css' })
  return new NativeNode('root', body)
}
