export type MarkupNode =
  { type: 'text'; text: string } | { name: string; attrs: Record<string, string>; children: MarkupNode[] }

/** Elements that are dropped together with their contents. */
const DROPPED =
  /<(?:!--[^]*?(?:-->|$)|[!?][a-z[][^<>]*>|(script|style|head|title|template|iframe|object|svg|math|video|audio|select|textarea)(?=[\s/>])[^]*?(?:<\/\1\s*>|$))/iy
const TAG = /<(\/?)([a-z][\w:-]*)(?=[\s/>])/iy
const ATTRIBUTE = /[\s/"']*([\w:@.-]+)(?:\s*=\s*("[^"]*"|'[^']*'|[^\s<>]+))?/y
const TAG_END = /[\s/"']*>/y

/** Elements that are kept. Of all others only the contents are shown. */
const SHOWN = new Set(
  (
    'a abbr address article aside b big blockquote br caption center cite code col colgroup dd del div dl dt em font ' +
    'footer h1 h2 h3 h4 h5 h6 header hr i img ins li mark ol p pre q rt ruby s section small span strong sub sup ' +
    'table tbody td tfoot th thead tr tt u ul'
  ).split(' '),
)
/** Deeper elements hold nothing, and their text stands in the last that does: whoever draws the nodes could not follow. */
const DEPTH = 100
const EMPTY = new Set(['br', 'col', 'hr', 'img'])
/** Elements whose end tag may be missing: the next one of the kind ends them. */
const IN_ROWS = new Set(['p', 'li', 'dd', 'dt', 'td', 'th', 'tr'])
const KEPT = new Set(['src', 'alt', 'width', 'height', 'colspan', 'rowspan', 'start'])
/** Chinese is not slanted: what a search has found stands out by its weight. */
const STYLES: Record<string, string> = { img: 'max-width:100%;height:auto', em: 'font-style:normal;font-weight:600' }
/** What one reads at length has space between its paragraphs, and below its title. */
export const ARTICLE = { ...STYLES, p: 'margin-bottom:0.8em', h1: 'margin-bottom:0.4em', h2: 'margin-bottom:0.4em' }

/** What an element keeps of its attributes. */
function attributesOf(name: string, found: [key: string, value: string][], styles: Record<string, string>) {
  const attrs: Record<string, string> = {}
  for (const [key, quoted] of found) {
    const value = quoted.replace(/^(["'])([^]*)\1$/, '$2').replace(/&amp;/g, '&')
    if (KEPT.has(key) && (key !== 'src' || /^(https?:|\/|data:image\/)/i.test(value))) attrs[key] ??= value
  }
  if (styles[name]) attrs.style = styles[name]
  return attrs
}

/**
 * Markup of the backend or of a user as the nodes of a `rich-text`, without scripts, styles and links; pictures keep to the width of the page.
 * The runtime gets these nodes and never the markup, which its own parser could read differently. It only decodes entities.
 */
export function safeHtml(html = '', styles = STYLES) {
  const root: MarkupNode[] = []
  const open: { name: string; children: MarkupNode[] }[] = []
  let at = 0
  const read = (pattern: RegExp) => {
    pattern.lastIndex = at
    const match = pattern.exec(html)
    if (match) at = pattern.lastIndex
    return match
  }
  const add = (node: MarkupNode) => void (open.at(-1)?.children ?? root).push(node)
  let text = ''
  const endText = () => {
    if (text) add({ type: 'text', text })
    text = ''
  }

  while (at < html.length) {
    const start = at
    if (read(DROPPED)) continue
    const tag = read(TAG)
    const found: [string, string][] = []
    for (let match; tag && (match = read(ATTRIBUTE));) found.push([match[1]!.toLowerCase(), match[2] ?? ''])
    if (!tag || !read(TAG_END)) {
      // a "<" that begins no element belongs to the text
      const next = html.indexOf('<', start + 1)
      at = next < 0 ? html.length : next
      text += html.slice(start, at)
      continue
    }
    const name = tag[2]!.toLowerCase()
    if (!SHOWN.has(name)) continue
    endText()
    if (tag[1]) {
      const opened = open.map(element => element.name).lastIndexOf(name)
      if (opened >= 0) open.length = opened
      continue
    }
    if (IN_ROWS.has(name) && open.at(-1)?.name === name) open.pop()
    const element = { name, attrs: attributesOf(name, found, styles), children: [] }
    add(element)
    if (!EMPTY.has(name) && open.length < DEPTH) open.push(element)
  }
  endText()
  return root
}
