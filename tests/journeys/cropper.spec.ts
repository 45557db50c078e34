import type { Page } from '@playwright/test'
import { storedFiles } from '../../sandbox/files'
import { upload } from '../../sandbox/storage'
import { expect, startAs, test } from './fixture'

/** A green picture. Its upper left quarter is red. */
const QUARTERS = `<svg xmlns="http://www.w3.org/2000/svg" width="600" height="600"><path fill="#0a0" d="M0 0h600v600H0z"/><path fill="#f00" d="M0 0h300v300H0z"/></svg>`

/** Returns the colours of the first and the last pixel of an uploaded picture, in quarters of full brightness. */
const readCorners = (page: Page, key: string) =>
  page.evaluate(async key => {
    const picture = await createImageBitmap(await (await fetch(`/oss/${key}`)).blob())
    const context = new OffscreenCanvas(picture.width, picture.height).getContext('2d')!
    context.drawImage(picture, 0, 0)
    return [
      [0, 0],
      [picture.width - 1, picture.height - 1],
    ].map(([x, y]) => [...context.getImageData(x!, y!, 1, 1).data].map(part => Math.round(part / 64)))
  }, key)
const [RED, GREEN] = [
  [4, 0, 0, 4],
  [0, 3, 0, 4],
]

test('the cropped picture is what the frame shows, also after a corner was dragged past the opposite side; a failed upload keeps the frame', async ({
  page,
  sandbox,
  edition,
}) => {
  storedFiles.clear()
  page.on('filechooser', chooser => {
    chooser.setFiles({ name: 'quarters.svg', mimeType: 'image/svg+xml', buffer: Buffer.from(QUARTERS) })
  })
  await startAs(page, 'buyer')
  // the message disappears after a moment, so the test looks for it while the page is still opening
  await Promise.all([
    page.goto('/#/pages_common/cropperImage/cropperImage'),
    expect(page.getByText('图片加载失败，请重新选择')).toBeVisible(),
  ])
  await page.getByText('重选').click()
  if (edition === 'phone') await page.getByText('从相册选择').click()

  const corner = await page.locator('.corner').boundingBox()
  await expect(page.getByText('图片加载中...')).toBeHidden()
  const [x, y] = [corner!.x + 12, corner!.y + 12]
  const touch = await page.context().newCDPSession(page)
  await touch.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x, y }] })
  for (const distance of [100, 1000])
    await touch.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: [{ x: x - distance, y }] })
  await touch.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  sandbox.next(upload, { http: 500 })
  await page.locator('uni-button', { hasText: '完成' }).click()
  await expect(page.getByText('服务异常')).toBeVisible()
  await page.locator('uni-button', { hasText: '完成' }).click()

  await expect(page.locator('uni-page[data-page="pages_first_one/AllHomeIndex/AllHomeIndex"]')).toBeVisible()
  const [[key, file] = []] = [...storedFiles]
  expect([key, file?.type]).toEqual([expect.stringMatching(/^uploads\/.+\.jpe?g$/), 'image/jpeg'])
  expect(await readCorners(page, key!)).toEqual([RED, RED])
})

/** The part of a photo's EXIF data that says that the photo must be turned to the right. Cameras store upright photos in this way. */
const TURN_RIGHT = Buffer.from('ffe10022457869660000' + '4d4d002a00000008000101120003000000010006000000000000', 'hex')

test('an upright photo from the album is neither squeezed on the screen nor in the cropped picture', async ({
  page,
  edition,
}) => {
  storedFiles.clear()
  await startAs(page, 'buyer')
  await page.goto('/#/pages_common/cropperImage/cropperImage')
  // The stored photo is wide, with red on the left. After turning it is high, with red at the top.
  const photo = await page.evaluate(() => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 400, height: 200 })
    const context = canvas.getContext('2d')!
    context.fillStyle = '#0c0'
    context.fillRect(0, 0, 400, 200)
    context.fillStyle = '#f00'
    context.fillRect(0, 0, 200, 200)
    return canvas.toDataURL('image/jpeg', 1).replace(/.*,/, '')
  })
  const bytes = Buffer.from(photo, 'base64')
  const buffer = Buffer.concat([bytes.subarray(0, 2), TURN_RIGHT, bytes.subarray(2)])
  page.on('filechooser', chooser => chooser.setFiles({ name: 'upright.jpg', mimeType: 'image/jpeg', buffer }))
  await page.getByText('重选').click()
  if (edition === 'phone') await page.getByText('从相册选择').click()
  await expect(page.getByText('图片加载中...')).toBeHidden()
  const picture = (await page.locator('.frame').locator('..').boundingBox())!
  expect(picture.height / picture.width).toBeCloseTo(2, 1)
  await page.locator('uni-button', { hasText: '完成' }).click()
  await expect.poll(() => storedFiles.size).toBe(1)
  expect(await readCorners(page, [...storedFiles.keys()][0]!)).toEqual([RED, GREEN])
})
