import fs from 'node:fs'
import type { Locator, Page } from '@playwright/test'

export const createPictureFile = (colour: string) => ({
  name: `${colour}.svg`,
  mimeType: 'image/svg+xml',
  buffer: Buffer.from(
    `<svg xmlns="http://www.w3.org/2000/svg" width="300" height="300"><path fill="${colour}" d="M0 0h300v300H0z"/></svg>`,
  ),
})
export const videoFile = {
  name: 'film.mp4',
  mimeType: 'video/mp4',
  buffer: fs.readFileSync('sandbox/drawings/clips/sea-3x4.mp4'),
}

/**
 * Taps on the tile that adds files, such as +添加, and picks files from the phone's album.
 * @param kind The answer to the question whether to add pictures or videos. It is empty where the app doesn't ask.
 */
export async function pickFromAlbum(page: Page, kind: '选择图片' | '选择视频' | '', files: (typeof videoFile)[]) {
  await page.getByText(/^\+添加(优质|更多|作品)?$/).click()
  if (kind) await page.getByText(kind).click()
  const chooser = page.waitForEvent('filechooser')
  await page.getByText('从相册选择').locator('visible=true').click()
  await (await chooser).setFiles(files)
}
/**
 * Drags a tile to the place of another one.
 * @param rest How long the finger stays there before it lifts, in ms.
 */
export async function dragTile(page: Page, from: Locator, to: Locator, rest = 150) {
  // Scrolls the tile to the middle first, because dragging a tile along the edge of the screen would scroll the page.
  await from.evaluate(tile => tile.scrollIntoView({ block: 'center' }))
  await page.waitForTimeout(300) // Wait until the tiles have stopped moving.
  const [start, end] = await Promise.all(
    [from, to].map(async tile => {
      const { x, y, width, height } = (await tile.boundingBox())!
      return { x: x + width / 2, y: y + height / 2 }
    }),
  )
  const touch = await page.context().newCDPSession(page)
  const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
    touch.send('Input.dispatchTouchEvent', { type, touchPoints })
  await send('touchStart', start!)
  await page.waitForTimeout(700) // A long press picks up the tile. 700 ms are long enough on a busy machine, too.
  for (const part of [0.3, 0.6, 1])
    await send('touchMove', {
      x: start!.x + (end!.x - start!.x) * part,
      y: start!.y + (end!.y - start!.y) * part,
    })
  await page.waitForTimeout(rest)
  await send('touchEnd')
}
