import { expect, test } from 'vitest'
import {
  getInitialCropFrame,
  fitPicture,
  moveFrame,
  resizeFrame,
  type Area,
  type CropHandle,
} from '@/components/media/cropFrame'

const screen = { width: 390, height: 884 }

test.each([
  [
    'a tall picture fills the height of the screen',
    { width: 900, height: 1800 },
    { x: 27, y: 60, width: 337, height: 674 },
  ],
  [
    'a picture that would be too wide then fills the width',
    { width: 900, height: 1500 },
    { x: 5, y: 81, width: 380, height: 380 / 0.6 },
  ],
  ['a square picture fills the width', { width: 50, height: 50 }, { x: 5, y: 207, width: 380, height: 380 }],
])('%s', (_, picture, box) => {
  const fitted = fitPicture(picture, screen)
  for (const side of ['x', 'y', 'width', 'height'] as const) expect(fitted[side]).toBeCloseTo(box[side])
})

test('for any picture, ratio and movement, the crop frame stays inside the picture and keeps its smallest size and its ratio', () => {
  let seed = 7
  const random = (low: number, high: number) => low + ((seed = (seed * 16807) % 2147483647) / 2147483647) * (high - low)
  const edges: CropHandle[] = ['top', 'right', 'bottom', 'left', 'corner']
  for (let round = 0; round < 500; round++) {
    const box = fitPicture({ width: random(600, 3000), height: random(600, 3000) }, screen)
    const ratio = round % 3 ? random(0.4, 2.5) : undefined
    let frame: Area = getInitialCropFrame(box, ratio)
    for (let step = 0; step < 20; step++) {
      const [dx, dy] = [random(-500, 500), random(-900, 900)]
      frame =
        step % 2
          ? moveFrame(frame, dx, dy, box)
          : resizeFrame(frame, edges[Math.floor(random(0, 5))]!, dx, dy, box, ratio)
      const slack = 1e-6
      expect(Math.min(frame.x, frame.y)).toBeGreaterThanOrEqual(-slack)
      expect(frame.x + frame.width).toBeLessThanOrEqual(box.width + slack)
      expect(frame.y + frame.height).toBeLessThanOrEqual(box.height + slack)
      expect(Math.min(frame.width, frame.height)).toBeGreaterThanOrEqual(20 - slack)
      if (ratio) expect(frame.width / frame.height).toBeCloseTo(ratio)
    }
  }
})

test('a frame that is pushed against an edge keeps its size and still moves along that edge', () => {
  expect(moveFrame({ x: 10, y: 10, width: 50, height: 50 }, -30, 20, { width: 100, height: 100 })).toEqual({
    x: 0,
    y: 30,
    width: 50,
    height: 50,
  })
})
