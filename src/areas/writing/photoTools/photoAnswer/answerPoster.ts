import { breakText, type Poster } from '@/utils/files/drawPoster'
import { plainLines } from '@/utils/text/text'

const WIDTH = 375
const EDGE = 16
const SIZE = 15
const LINE = SIZE * 1.6

type Part = { type: 'text'; text: string } | { type: 'image'; src: string }

/** The paragraphs and pictures of some markup, in their order. */
export const partsOf = (html: string): Part[] =>
  html.split(/(<img\b[^>]*>)/i).flatMap((piece): Part[] => {
    if (/^<img\b/i.test(piece)) {
      const src = /\bsrc\s*=\s*["']?([^"'\s>]+)/i.exec(piece)?.[1]
      return src ? [{ type: 'image', src }] : []
    }
    return plainLines(piece)
      .split('\n')
      .filter(line => line.trim())
      .map(text => ({ type: 'text', text: text.trim() }))
  })

/** Chinese letters are square, others half as wide. */
const measure = (text: string) => [...text].reduce((sum, letter) => sum + (letter > '\u2e7f' ? SIZE : SIZE * 0.6), 0)

/** An answer as a picture, as long as it is. `sizeOf` asks how large a picture is. */
export async function answerPoster(
  html: string,
  sizeOf: (src: string) => Promise<{ width: number; height: number }>,
): Promise<Poster> {
  const poster: Poster = { width: WIDTH, height: 0, background: '#ffffff', pictures: [], texts: [] }
  const width = WIDTH - 2 * EDGE
  let y = EDGE
  for (const part of partsOf(html)) {
    if (part.type === 'image') {
      const size = await sizeOf(part.src)
      const height = (width * size.height) / size.width
      poster.pictures.push({ src: part.src, x: EDGE, y, width, height })
      y += height + LINE / 2
    } else {
      for (const text of breakText(part.text, width, measure, Infinity)) {
        poster.texts.push({ text, x: EDGE, y, size: SIZE, colour: '#171a23' })
        y += LINE
      }
      y += LINE / 4
    }
  }
  poster.height = Math.ceil(y + EDGE)
  return poster
}
