import { last } from 'es-toolkit'

export type MarkupNode =
  { type: 'text'; text: string } | { name: string; attrs: Record<string, string>; children: MarkupNode[] }

/** Elements that are removed together with their contents. */
const REMOVED_ELEMENT =
  /<(?:!--[^]*?(?:-->|$)|[!?][a-z[][^<>]*>|(script|style|head|title|template|iframe|object|svg|math|video|audio|select|textarea)(?=[\s/>])[^]*?(?:<\/\1\s*>|$))/iy
const TAG = /<(\/?)([a-z][\w:-]*)(?=[\s/>])/iy
const ATTRIBUTE = /[\s/"']*([\w:@.-]+)(?:\s*=\s*("[^"]*"|'[^']*'|[^\s<>]+))?/y
const TAG_END = /[\s/"']*>/y

/** Elements that are kept. All others are removed, but their contents are shown. */
const KEPT_ELEMENTS = new Set(
  (
    'a abbr address article aside b big blockquote br caption center cite code col colgroup dd del div dl dt em font ' +
    'footer h1 h2 h3 h4 h5 h6 header hr i img ins li mark ol p pre q rt ruby s section small span strong sub sup ' +
    'table tbody td tfoot th thead tr tt u ul'
  ).split(' '),
)
/**
 * The deepest level of nested elements. Deeper elements are moved up to this level, because the runtime can't draw nodes that are nested
 * too deeply.
 */
const MAX_DEPTH = 100
const VOID_ELEMENTS = new Set(['br', 'col', 'hr', 'img'])
/** Elements whose end tag may be missing: the next element of the same name ends them. */
const ENDED_BY_NEXT = new Set(['p', 'li', 'dd', 'dt', 'td', 'th', 'tr'])
const KEPT_ATTRIBUTES = new Set(['src', 'alt', 'width', 'height', 'colspan', 'rowspan', 'start'])
/**
 * The styles of some elements. `em` is bold, because Chinese isn't written in italics, and search results mark the matching words with
 * `em`.
 */
const STYLES: Record<string, string> = { img: 'max-width:100%;height:auto', em: 'font-style:normal;font-weight:600' }
/** For long texts: adds space between the paragraphs and below the title. */
export const ARTICLE_STYLES = {
  ...STYLES,
  p: 'margin-bottom:0.8em',
  h1: 'margin-bottom:0.4em',
  h2: 'margin-bottom:0.4em',
}

/** Returns the attributes that an element keeps, with its style. */
function attributesOf(name: string, attributes: [key: string, value: string][], styles: Record<string, string>) {
  const attrs: Record<string, string> = {}
  for (const [key, quoted] of attributes) {
    const value = quoted.replace(/^(["'])([^]*)\1$/, '$2').replace(/&amp;/g, '&')
    if (KEPT_ATTRIBUTES.has(key) && (key !== 'src' || /^(https?:|\/|data:image\/)/i.test(value))) attrs[key] ??= value
  }
  if (styles[name]) attrs.style = styles[name]
  return attrs
}

/**
 * Turns HTML from the platform or from users into the nodes of a `rich-text`: without scripts, styles and links, and with pictures no wider
 * than the page.
 * The runtime gets these nodes and never the HTML, because its own parser could read the HTML differently and let a script through. The
 * runtime only decodes entities such as "&lt;".
 */
export function sanitizeHtml(html = '', styles = STYLES) {
  const root: MarkupNode[] = []
  const openElements: { name: string; children: MarkupNode[] }[] = []
  let position = 0
  const read = (pattern: RegExp) => {
    pattern.lastIndex = position
    const match = pattern.exec(html)
    if (match) position = pattern.lastIndex
    return match
  }
  const add = (node: MarkupNode) => void (last(openElements)?.children ?? root).push(node)
  let text = ''
  const endText = () => {
    if (text) add({ type: 'text', text })
    text = ''
  }

  while (position < html.length) {
    const start = position
    if (read(REMOVED_ELEMENT)) continue
    const tag = read(TAG)
    const attributes: [string, string][] = []
    for (let match; tag && (match = read(ATTRIBUTE));) attributes.push([match[1]!.toLowerCase(), match[2] ?? ''])
    if (!tag || !read(TAG_END)) {
      // a "<" that begins no element belongs to the text
      const next = html.indexOf('<', start + 1)
      position = next < 0 ? html.length : next
      text += html.slice(start, position)
      continue
    }
    const name = tag[2]!.toLowerCase()
    if (!KEPT_ELEMENTS.has(name)) continue
    endText()
    if (tag[1]) {
      const opened = openElements.map(element => element.name).lastIndexOf(name)
      if (opened >= 0) openElements.length = opened
      continue
    }
    if (ENDED_BY_NEXT.has(name) && last(openElements)?.name === name) openElements.pop()
    const element = { name, attrs: attributesOf(name, attributes, styles), children: [] }
    add(element)
    if (!VOID_ELEMENTS.has(name) && openElements.length < MAX_DEPTH) openElements.push(element)
  }
  endText()
  return root
}
