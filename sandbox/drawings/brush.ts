// What all drawings are made with.
import * as lucide from 'lucide-static'

export type Icon = Exclude<keyof typeof lucide, 'default'>

/** What lies beyond its height, where `tall` says that there is more, is cut off above and below. */
export const svg = (width: number, height: number, body: string, fit: 'meet' | 'slice' = 'slice', tall = height) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${tall}" preserveAspectRatio="xMidYMid ${fit}" font-family="'Noto Sans CJK SC','PingFang SC',sans-serif">${body}</svg>`

/** The height of a picture that is 600 wide, where its name ends in a ratio such as "16x9". */
export function heightIn(name: string) {
  const [, across, down] = /(\d+)[:x](\d+)$/.exec(name) ?? []
  return across && Math.round((600 * Number(down)) / Number(across))
}

/** An icon around a middle point; `fill` is the strength of the colour inside its lines. */
export const glyph = (icon: Icon, x: number, y: number, size: number, stroke: string, fill = 0) =>
  `<g transform="translate(${x - size / 2} ${y - size / 2}) scale(${size / 24})" fill="${fill ? stroke : 'none'}" fill-opacity="${fill}" stroke="${stroke}" stroke-width="1.75" stroke-linecap="round" stroke-linejoin="round">${lucide[icon].replace(/^[^]*?<svg[^>]*>|<\/svg>\s*$/g, '')}</g>`

export const circle = (x: number, y: number, r: number, fill: string, opacity = 1) =>
  `<circle cx="${x}" cy="${y}" r="${r}" fill="${fill}" opacity="${opacity}"/>`
export const rect = (x: number, y: number, width: number, height: number, fill: string, round = 0, more = '') =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${round}" fill="${fill}" ${more}/>`
export const path = (d: string, fill: string, more = '') => `<path d="${d}" fill="${fill}" ${more}/>`

const fading =
  (turn: string) =>
  (from: string, to: string, round = 0) =>
    `<linearGradient id="a" ${turn}><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient>` +
    `<rect width="100%" height="100%" rx="${round}" fill="url(#a)"/>`
/** Fades from the top to the bottom; a picture has one ground. */
export const ground = fading('x2="0" y2="1"')
/** Fades from corner to corner. */
export const slanted = fading('x2="1" y2="1"')

export const plain = (text: string) => text.replace(/[<>&]/g, '')
export const words = (x: number, y: number, size: number, fill: string, text: string, more = '') =>
  `<text x="${x}" y="${y}" font-size="${size}" fill="${fill}" ${more}>${plain(text)}</text>`

/** In bold, around a middle. */
export const heading = (x: number, y: number, size: number, fill: string, text: string) =>
  words(x, y, size, fill, text, 'text-anchor="middle" font-weight="700"')

/** Numbers that look random but stay the same for a name: below `sides`, from 0. */
export function diceOf(name: string) {
  let state = 2166136261
  for (const letter of name) state = Math.imul(state ^ letter.codePointAt(0)!, 16777619)
  return (sides: number) => {
    state = (state + 0x6d2b79f5) | 0
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    return ((mixed ^ (mixed >>> 14)) >>> 0) % sides
  }
}
export type Dice = ReturnType<typeof diceOf>
