// The pieces of SVG from which all pictures are made
import * as lucide from 'lucide-static'

export type Icon = Exclude<keyof typeof lucide, 'default'>

/** Returns a complete SVG. `tall` is the height of the drawing. If that is more than `height`, the drawing is cut off above and below. */
export const svg = (width: number, height: number, body: string, fit: 'meet' | 'slice' = 'slice', tall = height) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${tall}" preserveAspectRatio="xMidYMid ${fit}" font-family="'Noto Sans CJK SC','PingFang SC',sans-serif">${body}</svg>`

/** Returns the height of a picture that is 600 wide, if its name ends in a ratio such as "16x9". */
export function heightFromRatio(name: string) {
  const [, across, down] = /(\d+)[:x](\d+)$/.exec(name) ?? []
  return across && Math.round((600 * Number(down)) / Number(across))
}

/** Draws an icon around the point `x`, `y`. `fill` is the opacity of the colour inside its lines. */
export const iconAt = (icon: Icon, x: number, y: number, size: number, stroke: string, fill = 0) =>
  `<g transform="translate(${x - size / 2} ${y - size / 2}) scale(${size / 24})" fill="${fill ? stroke : 'none'}" fill-opacity="${fill}" stroke="${stroke}" stroke-width="1.75" stroke-linecap="round" stroke-linejoin="round">${lucide[icon].replace(/^[^]*?<svg[^>]*>|<\/svg>\s*$/g, '')}</g>`

export const circle = (x: number, y: number, r: number, fill: string, opacity = 1) =>
  `<circle cx="${x}" cy="${y}" r="${r}" fill="${fill}" opacity="${opacity}"/>`
export const rect = (x: number, y: number, width: number, height: number, fill: string, round = 0, more = '') =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${round}" fill="${fill}" ${more}/>`
export const path = (d: string, fill: string, more = '') => `<path d="${d}" fill="${fill}" ${more}/>`

const fading =
  (direction: string) =>
  (from: string, to: string, round = 0) =>
    `<linearGradient id="a" ${direction}><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient>` +
    `<rect width="100%" height="100%" rx="${round}" fill="url(#a)"/>`
/**
 * A background that fades from the top to the bottom. A picture can contain only one fading background, because all of them use the same
 * id.
 */
export const background = fading('x2="0" y2="1"')
/** A background that fades from one corner to the other. */
export const diagonalBackground = fading('x2="1" y2="1"')

export const withoutMarkup = (text: string) => text.replace(/[<>&]/g, '')
export const textAt = (x: number, y: number, size: number, fill: string, text: string, more = '') =>
  `<text x="${x}" y="${y}" font-size="${size}" fill="${fill}" ${more}>${withoutMarkup(text)}</text>`

/** Bold text, centred at `x`. */
export const boldTextAt = (x: number, y: number, size: number, fill: string, text: string) =>
  textAt(x, y, size, fill, text, 'text-anchor="middle" font-weight="700"')

/** Returns a function for numbers that look random but are always the same for this name: `dice(6)` returns 0 to 5. */
export function createSeededDice(name: string) {
  let state = 2166136261
  for (const letter of name) state = Math.imul(state ^ letter.codePointAt(0)!, 16777619)
  return (sides: number) => {
    state = (state + 0x6d2b79f5) | 0
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    return ((mixed ^ (mixed >>> 14)) >>> 0) % sides
  }
}
export type Dice = ReturnType<typeof createSeededDice>
