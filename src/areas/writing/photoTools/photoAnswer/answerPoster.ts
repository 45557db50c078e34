import { breakIntoLines, type Poster } from '@/utils/files/drawPoster'
import { plainTextWithLineBreaks } from '@/utils/text/text'

const WIDTH = 375
const MARGIN = 16
const FONT_SIZE = 15
const LINE_HEIGHT = FONT_SIZE * 1.6

type Part = { type: 'text'; text: string } | { type: 'image'; src: string }

/** Splits HTML into its paragraphs and pictures, in their order. */
export const splitHtml = (html: string): Part[] =>
  html.split(/(<img\b[^>]*>)/i).flatMap((piece): Part[] => {
    if (/^<img\b/i.test(piece)) {
      const src = /\bsrc\s*=\s*["']?([^"'\s>]+)/i.exec(piece)?.[1]
      return src ? [{ type: 'image', src }] : []
    }
    return plainTextWithLineBreaks(piece)
      .split('\n')
      .filter(line => line.trim())
      .map(text => ({ type: 'text', text: text.trim() }))
  })

/** Estimates the width of a text. Chinese characters are as wide as they are high, other characters are narrower. */
const measure = (text: string) =>
  [...text].reduce((sum, letter) => sum + (letter > '\u2e7f' ? FONT_SIZE : FONT_SIZE * 0.6), 0)

/** Lays out an answer as one long picture, for `drawPoster`. `sizeOf` returns the size of a picture in the answer. */
export async function createAnswerPoster(
  html: string,
  sizeOf: (src: string) => Promise<{ width: number; height: number }>,
): Promise<Poster> {
  const poster: Poster = { width: WIDTH, height: 0, background: '#ffffff', pictures: [], texts: [] }
  const width = WIDTH - 2 * MARGIN
  let y = MARGIN
  for (const part of splitHtml(html)) {
    if (part.type === 'image') {
      const size = await sizeOf(part.src)
      const height = (width * size.height) / size.width
      poster.pictures.push({ src: part.src, x: MARGIN, y, width, height })
      y += height + LINE_HEIGHT / 2
    } else {
      for (const text of breakIntoLines(part.text, width, measure, Infinity)) {
        poster.texts.push({ text, x: MARGIN, y, size: FONT_SIZE, colour: '#171a23' })
        y += LINE_HEIGHT
      }
      y += LINE_HEIGHT / 4
    }
  }
  poster.height = Math.ceil(y + MARGIN)
  return poster
}
