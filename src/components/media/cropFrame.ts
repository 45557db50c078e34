/**
 * This file computes where a picture lies on the screen, and the frame around the part that the user cuts out. The picture doesn't move.
 * Lengths are in px.
 */
export interface Size {
  width: number
  height: number
}
export interface Area extends Size {
  x: number
  y: number
}
export type CropHandle = 'top' | 'right' | 'bottom' | 'left' | 'corner'

/** The smallest width and height of the crop frame. With an empty frame, the runtime would export another part of the picture. */
const SMALLEST = 20
const clamp = (value: number, low: number, high: number) => Math.max(low, Math.min(value, high))

/** Fits a picture into the screen, with space for a bar above and for the buttons below. */
export function fitPicture(picture: Size, screen: Size): Area {
  const ratio = picture.width / picture.height
  const tall = screen.height - 210
  const wide = screen.width - 10
  const { width, height } =
    ratio < 1 && tall * ratio < wide ? { width: tall * ratio, height: tall } : { width: wide, height: wide / ratio }
  return { x: Math.ceil((screen.width - width) / 2), y: Math.ceil((screen.height - height - 90) / 2), width, height }
}

/**
 * Returns the largest crop frame with this ratio of width to height, in the centre of the picture. Without a ratio, the frame is as large
 * as the picture.
 */
export function getInitialCropFrame({ width, height }: Size, ratio = width / height): Area {
  const frame = { width: Math.min(width, height * ratio), height: Math.min(height, width / ratio) }
  return { x: (width - frame.width) / 2, y: (height - frame.height) / 2, ...frame }
}

export const moveFrame = (frame: Area, dx: number, dy: number, picture: Size): Area => ({
  ...frame,
  x: clamp(frame.x + dx, 0, picture.width - frame.width),
  y: clamp(frame.y + dy, 0, picture.height - frame.height),
})

/**
 * Returns the crop frame after the user has dragged one of its edges or its lower right corner. With a fixed ratio, the user can only drag
 * the corner, and only the horizontal distance counts.
 */
export function resizeFrame(
  start: Area,
  edge: CropHandle,
  dx: number,
  dy: number,
  picture: Size,
  ratio?: number,
): Area {
  const { x, y } = start
  if (ratio) {
    if (edge !== 'corner') return start
    const most = Math.min(picture.width - x, (picture.height - y) * ratio)
    const width = clamp(start.width + dx, Math.min(most, SMALLEST * Math.max(1, ratio)), most)
    return { x, y, width, height: width / ratio }
  }
  const right = x + start.width
  const bottom = y + start.height
  const pulls = (...edges: CropHandle[]) => edges.includes(edge)
  const area = {
    left: pulls('left') ? clamp(x + dx, 0, Math.max(0, right - SMALLEST)) : x,
    top: pulls('top') ? clamp(y + dy, 0, Math.max(0, bottom - SMALLEST)) : y,
    right: pulls('right', 'corner') ? clamp(right + dx, x + SMALLEST, picture.width) : right,
    bottom: pulls('bottom', 'corner') ? clamp(bottom + dy, y + SMALLEST, picture.height) : bottom,
  }
  return { x: area.left, y: area.top, width: area.right - area.left, height: area.bottom - area.top }
}
