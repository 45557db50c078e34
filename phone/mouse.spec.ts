import { dragWithMouse } from '../tests/journeys/mouse'
import { createPictureFile } from '../tests/journeys/album'
import { button, visibleText } from '../tests/journeys/screen'
import { expect, startAs, test } from './fixture'

// `npm run phone` draws the phone in the browser of a computer, whose user has only a mouse.
test.use({ viewport: { width: 1280, height: 900 }, isMobile: false, hasTouch: false })

test('with a mouse, the user signs and crops a picture, and the wheel moves a strip', async ({ page }) => {
  await startAs(page, 'newcomer')
  await page.goto('/#/pages_draw/extend/extend')
  const fields = page.locator('input').locator('visible=true')
  await fields.first().fill('李一鸣')
  await fields.nth(1).fill('33010619900618002X')
  await button(page, '签名并激活').click()
  await dragWithMouse(page, page.locator('uni-canvas'), [60, 30])
  await button(page, '保存').click()
  await expect(page.getByText('成为城市合伙人')).toBeVisible()

  page.on('filechooser', chooser => chooser.setFiles(createPictureFile('red')))
  await page.goto('/#/pages_common/cropperImage/cropperImage')
  await page.getByText('重选').click()
  await page.getByText('从相册选择').click()
  const corner = page.locator('.corner')
  await corner.waitFor()
  await page.waitForTimeout(600) // waits until the picture has moved to its place
  const { x } = (await corner.boundingBox())!
  await dragWithMouse(page, corner, [-10, -10])
  await expect.poll(async () => (await corner.boundingBox())!.x).toBeLessThan(x - 5)

  await page.goto('/#/pages_invoice/myOrderPage/myOrderPage')
  const state = visibleText(page, '退款/售后')
  await state.hover()
  const positionBefore = (await state.boundingBox())!.x
  await page.mouse.wheel(0, 200)
  await expect.poll(async () => (await state.boundingBox())!.x).toBeLessThan(positionBefore)
})

test('with a mouse, the user sorts his labels, and holds the button to record his voice', async ({ page }) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_card/myCard/editCard/index')
  await button(page, '业务标签').click()
  await button(page, '排序标签').click()
  const labels = page.locator('uni-movable-view')
  await expect(labels).toHaveText(['产品设计', '用户研究'])
  await dragWithMouse(page, labels, [120, 0])
  await expect(labels).toHaveText(['用户研究', '产品设计'])

  await page.goto('/#/pages_AIAid/centerMessage/centerMessage')
  await page.getByText('知衡法律服务').first().click()
  await page.locator('.i-lucide-mic').locator('visible=true').first().click()
  await dragWithMouse(page, page.locator('.i-lucide-mic').last(), [0, 0], 2500)
  await expect(page.getByText('点击播放')).toBeVisible()
})

test('with a mouse, the user selects a picture of his board by holding it', async ({ page }) => {
  await startAs(page, 'buyer', { quick: false })
  await page.goto('/#/pages_draw/pages_drawIndex/pages_drawIndex?index=3')
  await dragWithMouse(page, page.locator('[data-hold]'), [0, 0], 700)
  await expect(button(page, '删除(1)')).toBeVisible()
})

test('the preview shows the next picture after a swipe and saves it on the computer, copied text is in the computer’s clipboard, an iPhone goes back after a drag from the left edge, and a button turns Android into an iPhone', async ({
  page,
  context,
  system,
}) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  await startAs(page, 'buyer')
  await page.goto('/#/pages_potential_stores/preview/preview?buyId=501&type=21')
  await page.getByText('用户评论').waitFor()
  await page.locator('uni-image').locator('visible=true').first().click()
  const preview = page.locator('.cover.picture')
  await dragWithMouse(page, preview, [-100, 0])
  await expect(preview).toContainText('2 / 2')
  await dragWithMouse(page, preview, [0, 0], 700)
  const download = page.waitForEvent('download')
  await page.getByRole('button', { name: '保存图片' }).click()
  expect((await download).suggestedFilename()).toBe('contract-teal.png')
  await preview.click()

  await page.goto('/#/pages_invoice/orderDetail/orderDetail?orderId=9002')
  await visibleText(page, '复制').click()
  await expect.poll(() => page.evaluate('navigator.clipboard.readText()')).toMatch(/^YD\d+$/)

  if (system === 'iphone') {
    const { x, y } = (await page.locator('uni-page:visible').boundingBox())!
    await page.mouse.move(x + 5, y + 400)
    await page.mouse.down()
    await page.mouse.move(x + 250, y + 400, { steps: 8 })
    await page.mouse.up()
    return expect(page).toHaveURL(/preview/)
  }
  await page.click('#system')
  await expect.poll(() => page.evaluate('window.phone?.plus.os.name')).toBe('iOS')
  await expect(visibleText(page, '订单编号')).toBeVisible()
})
