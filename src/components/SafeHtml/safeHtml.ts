const DROPPED = /<!--[^]*?-->|<(script|style|iframe|object|svg|head)\b[^]*?(?:<\/\1\s*>|$)/gi
const TAG = /<(\/?)([a-z][a-z0-9]*)((?:"[^"]*"|'[^']*'|[^'">])*)>/gi
const KEPT = /\s(src|alt|width|height|colspan|rowspan|start)\s*=\s*("[^"]*"|'[^']*'|[^\s"'>]+)/gi
/** Chinese is not slanted: what a search has found stands out by its weight. */
const STYLES: Record<string, string> = { img: 'max-width:100%;height:auto', em: 'font-style:normal;font-weight:600' }

/** Markup of the backend or of a user without scripts, styles and links; pictures keep to the width of the page. */
export const safeHtml = (html = '') =>
  html.replace(DROPPED, '').replace(TAG, (_, close: string, name: string, attributes: string) => {
    if (close) return `</${name}>`
    const kept = [...attributes.matchAll(KEPT)]
      .map(([, key, value]) => [key!.toLowerCase(), value!.replace(/^["']|["']$/g, '').replace(/"/g, '&quot;')])
      .filter(([key, value]) => key !== 'src' || /^(https?:|\/|data:image\/)/i.test(value!))
      .map(([key, value]) => ` ${key}="${value}"`)
    const style = STYLES[name.toLowerCase()]
    return `<${name}${kept.join('')}${style ? ` style="${style}"` : ''}>`
  })
