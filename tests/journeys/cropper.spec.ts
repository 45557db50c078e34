import { storedFiles } from '../../sandbox/files'
import { upload } from '../../sandbox/storage'
import { expect, startAs, test } from './fixture'

/** A green picture. Its upper left quarter is red. */
const QUARTERS = `<svg xmlns="http://www.w3.org/2000/svg" width="600" height="600"><path fill="#0a0" d="M0 0h600v600H0z"/><path fill="#f00" d="M0 0h300v300H0z"/></svg>`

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
  const colours = await page.evaluate(async key => {
    const picture = await createImageBitmap(await (await fetch(`/oss/${key}`)).blob())
    const context = new OffscreenCanvas(picture.width, picture.height).getContext('2d')!
    context.drawImage(picture, 0, 0)
    return [
      [0, 0],
      [picture.width - 1, picture.height - 1],
    ].map(([x, y]) => [...context.getImageData(x!, y!, 1, 1).data].map(part => Math.round(part / 64)))
  }, key)
  expect(colours).toEqual([
    [4, 0, 0, 4],
    [4, 0, 0, 4],
  ])
})
