// Draws the cover pictures of services.
import { diagonalBackground, svg } from './svg'

/**
 * Builds square SVG covers from nothing but a file name, which picks a motif and a palette. The
 * palette's darkest colour serves both the background and the motif's accents, and its lightest
 * makes the glow between them. Each palette therefore has to run from dark to light.
 */
const colours = {
  blue: ['#1E46C8', '#6FA0FF', '#B9D2FF'],
  teal: ['#0C5B66', '#3FA9A3', '#BFE9DC'],
  violet: ['#3F3BA8', '#8C84F2', '#D9CFFF'],
  sand: ['#A2613A', '#E2A878', '#FBE3C8'],
  ink: ['#1D2433', '#4A5A7A', '#A9B8D6'],
}
/**
 * Bars that stand for lines of text, one for each width and 22 apart: from y = 156, four widths
 * land at 156, 178, 200 and 222.
 */
const lines = (x: number, y: number, widths: number[], colour: string) =>
  widths
    .map((width, i) => `<rect x="${x}" y="${y + i * 22}" width="${width}" height="9" rx="4.5" fill="${colour}"/>`)
    .join('')
/**
 * Each motif is drawn for the 400 by 400 canvas in fixed coordinates, mostly in white; `c` is the
 * accent colour. The keys are the first part of a cover's file name.
 */
const motifs = {
  contract: (c: string) =>
    `<g transform="rotate(-8 200 200)"><rect x="128" y="96" width="160" height="212" rx="14" fill="#fff" opacity=".45" transform="rotate(9 200 200)"/><rect x="124" y="96" width="160" height="212" rx="14" fill="#fff"/><rect x="148" y="122" width="72" height="14" rx="7" fill="${c}"/>${lines(148, 156, [112, 112, 84, 100], '#DCE3F0')}<circle cx="246" cy="270" r="22" fill="none" stroke="#E0533F" stroke-width="5"/><path d="M236 270l7 7 13-14" fill="none" stroke="#E0533F" stroke-width="5" stroke-linecap="round" stroke-linejoin="round"/></g>`,
  film: (c: string) =>
    `<rect x="88" y="124" width="224" height="152" rx="22" fill="#fff" opacity=".3"/><rect x="104" y="108" width="192" height="152" rx="22" fill="#fff"/><path d="M182 152v64l54-32z" fill="${c}" stroke="${c}" stroke-width="8" stroke-linejoin="round"/>`,
  // The bars differ in height but share the baseline y = 260, so `y` and `height` must change
  // together: 216 + 44 and 140 + 120.
  chart: (c: string) =>
    `<rect x="96" y="112" width="208" height="176" rx="18" fill="#fff"/><g fill="${c}"><rect x="124" y="216" width="26" height="44" rx="6" opacity=".35"/><rect x="164" y="188" width="26" height="72" rx="6" opacity=".55"/><rect x="204" y="168" width="26" height="92" rx="6" opacity=".75"/><rect x="244" y="140" width="26" height="120" rx="6"/></g>`,
  poster: (c: string) =>
    `<rect x="150" y="92" width="150" height="200" rx="12" fill="#fff" opacity=".4" transform="rotate(8 225 192)"/><rect x="112" y="100" width="156" height="208" rx="12" fill="#fff"/><circle cx="190" cy="176" r="44" fill="${c}" opacity=".85"/><path d="M146 176a44 44 0 0 1 88 0z" fill="#FFC46B"/>${lines(140, 244, [100, 64], '#DCE3F0')}`,
  box: (c: string) =>
    `<path d="M200 96l96 46v110l-96 50-96-50V142z" fill="#fff"/><path d="M200 190v112l96-50V142z" fill="${c}" opacity=".22"/><path d="M104 142l96 48 96-48" fill="none" stroke="${c}" stroke-width="5" stroke-linejoin="round"/><path d="M152 119l96 47v38" fill="none" stroke="#FFB25E" stroke-width="14"/>`,
}

/** Draws a cover by its file name: "contract-blue.png" has the motif `contract` and the colour `blue`. */
export function drawServiceCover(name: string) {
  // The file extension becomes a third piece, which is dropped. The cast checks nothing at run
  // time, so the next line has to reject unknown names.
  const [motif, colour] = name.split(/[-.]/) as [keyof typeof motifs, keyof typeof colours]
  if (!motifs[motif] || !colours[colour]) throw new Error(`no cover is called "${name}"`)
  const [deep, mid, light] = colours[colour] as [string, string, string]
  // Later shapes cover earlier ones, so the motif comes last. Both circles share the gradient `b`,
  // which fades from the light colour to transparent.
  return svg(
    400,
    400,
    `${diagonalBackground(mid, deep)}<radialGradient id="b"><stop stop-color="${light}"/><stop offset="1" stop-color="${light}" stop-opacity="0"/></radialGradient><circle cx="70" cy="60" r="210" fill="url(#b)" opacity=".8"/><circle cx="380" cy="330" r="170" fill="url(#b)" opacity=".35"/>${motifs[motif](deep)}`,
  )
}
