import { last } from 'es-toolkit'

/** The place of an element on the poster. All sizes and positions are in px of the canvas, from its upper left corner. */
interface Box {
  x: number
  y: number
  width: number
  height: number
}
export interface Poster {
  width: number
  height: number
  background: string
  boxes?: (Box & { colour: string; radius?: number; frame?: boolean })[]
  pictures: (Box & { src: string })[]
  /**
   * The texts on the poster. `y` is the upper edge of the first line. A text with `width` is broken into two lines at most. A `centred`
   * text stays in one line, in the middle of `width`.
   */
  texts: {
    text: string
    x: number
    y: number
    size: number
    colour: string
    bold?: boolean
    width?: number
    centred?: boolean
  }[]
}

/**
 * Loads a picture for the canvas. All pictures must be loaded before drawing starts, because the runtime never finishes a drawing with a
 * broken picture.
 */
const loadPicture = (src: string) =>
  new Promise<UniApp.GetImageInfoSuccessData>((success, fail) => uni.getImageInfo({ src, success, fail }))

function outline(context: UniApp.CanvasContext, { x, y, width, height }: Box, radius: number) {
  context.beginPath()
  context.moveTo(x + radius, y)
  context.arcTo(x + width, y, x + width, y + height, radius)
  context.arcTo(x + width, y + height, x, y + height, radius)
  context.arcTo(x, y + height, x, y, radius)
  context.arcTo(x, y, x + width, y, radius)
  context.closePath()
}

/** Breaks a text into lines that fit into `width`. Latin words stay whole. What doesn't fit into the last line is replaced by "…". */
export function breakIntoLines(text: string, width: number, measure: (text: string) => number, maxLines = 2) {
  const fits = (line: string) => measure(line.trimEnd()) <= width
  const parts = (text.match(/[!-ɏ]+|[^]/gu) ?? []).flatMap(word => (fits(word) ? word : [...word]))
  const lines = ['']
  for (const part of parts) {
    if (fits(last(lines)! + part)) lines.push(lines.pop()! + part)
    else if (lines.length < maxLines) lines.push(part)
    else {
      const end = lines.pop()!.trimEnd()
      return [...lines, `${fits(`${end}…`) ? end : end.slice(0, -1)}…`]
    }
  }
  return lines
}

/**
 * Draws a poster on the canvas with this id. Returns the path of a JPEG file that is three times as large as the canvas. Rejects when a
 * picture can't be loaded.
 */
export async function drawPoster(canvas: string, poster: Poster, self: unknown) {
  const { width, height, background: ground, boxes = [], pictures, texts } = poster
  const loadedPictures = await Promise.all(
    pictures.map(async one => ({ ...one, path: (await loadPicture(one.src)).path })),
  )
  const context = uni.createCanvasContext(canvas, self)
  context.setFillStyle(ground)
  context.fillRect(0, 0, width, height)
  for (const box of boxes) {
    outline(context, box, box.radius ?? 0)
    if (box.frame) {
      context.setStrokeStyle(box.colour)
      context.stroke()
    } else {
      context.setFillStyle(box.colour)
      context.fill()
    }
  }
  for (const one of loadedPictures) context.drawImage(one.path, one.x, one.y, one.width, one.height)
  context.setTextBaseline('top')
  for (const { text, x, y, size, colour, bold, width: room, centred } of texts) {
    context.font = `${bold ? 'bold ' : ''}${size}px sans-serif`
    context.setFontSize(size)
    context.setFillStyle(colour)
    context.setTextAlign(centred ? 'center' : 'left')
    const lines = room && !centred ? breakIntoLines(text, room, part => context.measureText(part).width) : [text]
    lines.forEach((line, lineIndex) => context.fillText(line, centred ? x + room! / 2 : x, y + lineIndex * size * 1.5))
  }
  await new Promise<void>(resolve => context.draw(false, () => resolve()))
  return new Promise<string>((resolve, reject) =>
    uni.canvasToTempFilePath(
      {
        canvasId: canvas,
        width,
        height,
        destWidth: width * 3,
        destHeight: height * 3,
        fileType: 'jpg',
        quality: 1,
        success: ({ tempFilePath }) => resolve(tempFilePath),
        fail: reject,
      },
      self,
    ),
  )
}
