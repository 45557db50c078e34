/** Pages that a real phone draws without a web view. Here the browser draws their elements. */
import { createCallView } from './callView'
import { addDialogStyles } from './dialogs'
import { toBrowserUrl } from './files'

const TAGS: Record<string, string> = {
  'u-text': 'span',
  'u-image': 'img',
  'u-input': 'input',
  'u-textarea': 'textarea',
  'u-video': 'video',
}
/** Pages without a web view arrange the children of every element in a column, and the page fills the screen. */
const CSS = `
  html { height: 100%; }
  body { height: 100%; margin: 0; display: flex; font: 16px/1.4 system-ui; }
  body * { display: flex; flex-direction: column; flex-shrink: 0; position: relative; box-sizing: border-box; }
  body > * { flex: 1; }
  body span { display: block; white-space: pre-wrap; }
`

type Values = Record<string, unknown>
/** Converts the value of a style to CSS: numbers without a unit are pixels, and the unit rpx is a 750th of the screen's width. */
const toCssValue = (name: string, value: unknown) =>
  typeof value === 'number' && !/^(flex|opacity|zIndex|fontWeight)/.test(name)
    ? `${value}px`
    : String(value).replace(/(-?[\d.]+)rpx/g, 'calc($1 * 100vw / 750)')

const nativeNodes = new WeakMap<Node, NativeNode>()
const nativeNodeOf = (node: Node | null): NativeNode | null => (node && nativeNodes.get(node)) ?? null

/** An element of a page without a web view, with the functions by which Vue changes the element. */
class NativeNode {
  classList: string[] = []
  styleSheet: Record<string, { '': Values } | undefined> = {}
  #ownStyles: Values = {}
  constructor(
    readonly type: string,
    readonly node: Node,
  ) {
    nativeNodes.set(node, this)
  }

  get parentNode() {
    return nativeNodeOf(this.node.parentNode)
  }
  get nextSibling() {
    return nativeNodeOf(this.node.nextSibling)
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
    else if (name === 'src') Object.assign(this.node, { src: toBrowserUrl(String(value)) })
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
    Object.assign(this.#ownStyles, styles)
    this.#draw()
  }
  #draw() {
    const styles = Object.assign(
      {},
      ...this.classList.map(name => this.styleSheet[name]?.['']),
      this.#ownStyles,
    ) as Values
    const { style } = this.node as HTMLElement
    style.cssText = ''
    Object.entries(styles).forEach(([name, value]) => {
      style[name as 'color'] = toCssValue(name, value)
    })
  }

  addEvent(name: string, listener: (event: Event) => void) {
    Object.assign(this.node, { [`on${name}`]: listener })
  }
  removeEvent(name: string) {
    Object.assign(this.node, { [`on${name}`]: null })
  }
}

/** On pages without a web view, Vue uses this object instead of the browser's `document`. */
export const nativeDocument = {
  createElement(type: string) {
    const element = document.createElement(TAGS[type] ?? type)
    const node = new NativeNode(type, element)
    return type === 'VideoCallView' ? Object.assign(node, createCallView(element)) : node
  },
  createText: (text: string) => new NativeNode('text', document.createTextNode(text)),
  createComment: (text: string) => new NativeNode('comment', document.createComment(text)),
}

/** Prepares an empty iframe for a page without a web view, and returns the page's root element. */
export function prepareNativePage(frame: HTMLIFrameElement) {
  const { head, body } = frame.contentDocument!
  head.appendChild(document.createElement('style')).textContent = CSS
  addDialogStyles(frame.contentDocument!)
  return new NativeNode('root', body)
}
