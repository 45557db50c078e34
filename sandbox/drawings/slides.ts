// The templates of presentations. Their preview pictures and the files are made from the same layouts.
import { rect, svg, textAt } from './svg'

/**
 * Each layout has groups of numbers, on a slide of 640 × 360. The first group is for the title slide: the colour of its background, the
 * colour of the title, and the title's left edge. Each other group is a shape: x, y, width, height, colour, and 1 if it is round. The
 * colours are 0 dark, 1 middle and 2 pale.
 */
const LAYOUTS = [
  '2 0 340 / 0 0 236 360 0 0 / 144 88 184 184 1 1',
  '0 2 48 / 400 -90 380 380 1 1 / 480 190 280 280 2 1',
  '2 0 48 / -120 262 600 300 1 1 / 180 296 640 300 0 1',
].map(line => line.split(' / ').map(part => part.split(' ').map(Number)))
/** Returns a template. Its number decides the layout and the colours, each of which is a hue, a saturation and a lightness. */
export function slideTemplateByNumber(number: number) {
  const [title, ...shapes] = LAYOUTS[number % 3] as [
    [number, number, number],
    ...[number, number, number, number, number, number][],
  ]
  const colours = ['62 32', '68 55', '70 94'].map(shade => [(212 + number * 67) % 360, ...shade.split(' ').map(Number)])
  return { title, shapes, colours: colours as [number, number, number][] }
}

/** Draws the first slide of a template, such as "3021", or of a presentation that was made with it, such as "3021-年终总结". */
export function drawFirstSlide(name: string) {
  const [, title = '工作汇报'] = name.split(/-(.+)/)
  const {
    title: [ground, ink, x],
    shapes,
    colours,
  } = slideTemplateByNumber(parseInt(name))
  const css = colours.map(([hue, saturation, light]) => `hsl(${hue} ${saturation}% ${light}%)`)
  const size = title.length > 12 ? 30 : 44
  const rows = title.match(new RegExp(`.{1,${Math.floor((x < 100 ? 420 : 280) / size)}}`, 'gu'))!.slice(0, 4)
  return svg(
    640,
    360,
    rect(0, 0, 640, 360, css[ground]!) +
      shapes
        .map(([x, y, width, height, ink, round]) => rect(x, y, width, height, css[ink]!, (round * width) / 2))
        .join('') +
      rows.map((row, n) => textAt(x, 120 + n * size * 1.3, size, css[ink]!, row, 'font-weight="700"')).join(''),
  )
}
