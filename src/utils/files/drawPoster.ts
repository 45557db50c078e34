/** Sizes and places in px of the canvas, from its upper left corner. */
interface Box {
  x: number
  y: number
  width: number
  height: number
}
export interface Poster {
  width: number
  height: number
  ground: string
  boxes?: (Box & { colour: string; radius?: number; frame?: boolean })[]
  pictures: (Box & { src: string })[]
  /** `y` is the upper edge of the first line. In a `width` a text is broken, into two lines at most, or stands in its middle. */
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

/** A picture that the canvas can draw. Ask first: one that cannot be loaded would stop the drawing for good. */
const picture = (src: string) =>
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

/** Lines that fit into a width, Latin words whole; what is left after the last one is cut off. */
export function breakText(text: string, width: number, measure: (text: string) => number, most = 2) {
  const fits = (line: string) => measure(line.trimEnd()) <= width
  const parts = (text.match(/[!-ɏ]+|[^]/gu) ?? []).flatMap(word => (fits(word) ? word : [...word]))
  const lines = ['']
  for (const part of parts) {
    if (fits(lines.at(-1)! + part)) lines.push(lines.pop()! + part)
    else if (lines.length < most) lines.push(part)
    else {
      const last = lines.pop()!.trimEnd()
      return [...lines, `${fits(`${last}…`) ? last : last.slice(0, -1)}…`]
    }
  }
  return lines
}

/** Draws on the canvas of that id and gives the path of a JPEG, three times as large; rejects when a picture is missing. */
export async function drawPoster(canvas: string, poster: Poster, self: unknown) {
  const { width, height, ground, boxes = [], pictures, texts } = poster
  const loaded = await Promise.all(pictures.map(async one => ({ ...one, path: (await picture(one.src)).path })))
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
  for (const one of loaded) context.drawImage(one.path, one.x, one.y, one.width, one.height)
  context.setTextBaseline('top')
  for (const { text, x, y, size, colour, bold, width: room, centred } of texts) {
    context.font = `${bold ? 'bold ' : ''}${size}px sans-serif`
    context.setFontSize(size)
    context.setFillStyle(colour)
    context.setTextAlign(centred ? 'center' : 'left')
    const lines = room && !centred ? breakText(text, room, part => context.measureText(part).width) : [text]
    lines.forEach((line, place) => context.fillText(line, centred ? x + room! / 2 : x, y + place * size * 1.5))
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
