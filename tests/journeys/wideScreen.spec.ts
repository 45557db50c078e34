import { once } from 'node:events'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { userInfoUpd } from '@/api/account/user'
import { detail } from '@/api/shop/product'
import { expect, startAs, test } from './fixture'
import { dragWithMouse } from './mouse'
import { acceptQuickClicks } from './prepare'

test.use({ viewport: { width: 1280, height: 800 }, isMobile: false, hasTouch: false })
test.beforeEach(({ edition }) => test.skip(edition === 'phone', 'a phone is not wide'))

test('on a wide screen the app starts once, in a column; address, title, going back and reloading work as on any website', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_potential_stores/preview/preview?buyId=501&type=21')
  const app = page.frameLocator('[name=column]')
  await app.getByText('用户评论').waitFor()
  await expect(page).toHaveTitle('商品详情')
  expect(sandbox.sent(detail)).toHaveLength(1)
  expect(await app.locator('body').evaluate(body => body.clientWidth)).toBe(430)

  await app.getByText('知衡法律服务').first().click()
  await expect(page).not.toHaveURL(/preview/)
  const nextUrl = page.url()
  await page.reload()
  await app.locator('uni-page-body').waitFor()
  await expect(page).toHaveURL(nextUrl)
  await page.goBack()
  await expect(page).toHaveURL(/preview\?buyId=501/)
  await expect(app.getByText('用户评论')).toBeVisible()
})

test('on a computer the pointer is a hand over what can be tapped, the wheel moves a strip and the feed, the Tab key stays in an open sheet, and Escape closes it', async ({
  page,
  edition,
}) => {
  test.skip(edition === 'phone', 'a phone has no mouse')
  await startAs(page, 'buyer')
  const app = page.frameLocator('[name=column]')
  await page.goto('/#/pages_potential_stores/preview/preview?buyId=501&type=21')
  const buy = app.locator('uni-button', { hasText: '立即购买' }).locator('visible=true')
  await buy.click()
  const choice = app.getByText('加急4小时', { exact: true })
  await expect(choice).toHaveCSS('cursor', 'pointer')
  for (let step = 0; step < 12; step++) {
    await page.keyboard.press('Tab')
    // after the last element the focus leaves the app
    await expect(app.locator(':focus:not(.wd-popup-wrapper *, .wd-popup-wrapper)')).toHaveCount(0)
  }
  await choice.focus()
  await page.keyboard.press('Escape')
  await expect(choice).toBeHidden()
  await page.keyboard.press('Escape') // a second Escape must not leave the page
  await expect(buy).toBeVisible()

  await page.goto('/#/pages_invoice/myOrderPage/myOrderPage')
  const state = app.getByText('退款/售后', { exact: true })
  await state.hover({ position: { x: 2, y: 10 } })
  const { x } = (await state.boundingBox())!
  await page.mouse.wheel(0, 200)
  await expect.poll(async () => (await state.boundingBox())!.x).toBeLessThan(x)

  await page.goto('/#/pages_first_one/videoList/videoList')
  const work = app.locator('.shown')
  const first = await work.innerText()
  await work.hover()
  await page.mouse.wheel(0, 100)
  await expect(work).not.toHaveText(first)
})

test('the wheel scrolls the page, also when the mouse is over a table that fills most of the screen', async ({
  page,
}) => {
  await startAs(page, 'owner')
  await page.goto('/#/pages_shop/dataCenter/dataCenter?index=3')
  const app = page.frameLocator('[name=column]')
  const head = app.getByText('浏览量', { exact: true }).last()
  await head.scrollIntoViewIfNeeded()
  await page.waitForTimeout(500)
  const { x, y } = (await head.boundingBox())!
  await head.hover()
  await page.mouse.wheel(0, 100)
  await expect.poll(async () => (await head.boundingBox())!.y).toBeLessThan(y)
  expect((await head.boundingBox())!.x).toBe(x)
})

test('the wheel does not move a QR code in a popup', async ({ page }) => {
  await page.setViewportSize({ width: 1280, height: 1000 })
  const app = page.frameLocator('[name=column]')
  await startAs(page, 'buyer')
  await page.goto('/#/pages_potential_stores/preview/preview?buyId=502&type=21')
  await app.getByText('用户评论').waitFor()
  await app.locator('.i-lucide-share-2').locator('visible=true').first().click()
  await app.getByText('二维码下载').click()
  const code = app.locator('.wd-popup img').locator('visible=true')
  await code.click({ trial: true }) // waits until the popup has opened
  const placeBefore = await code.boundingBox()
  await page.mouse.wheel(0, 100)
  await page.waitForTimeout(200)
  expect(await code.boundingBox()).toEqual(placeBefore)
})

test('the Tab key also reaches a plain word that can be tapped, and Enter taps it', async ({ page }) => {
  const app = page.frameLocator('[name=column]')
  await startAs(page, 'owner')
  await page.goto('/#/pages_potential_stores/bankCard/bankCard?index=2')
  await app.getByText('删除', { exact: true }).first().waitFor()
  await expect(async () => {
    await page.keyboard.press('Tab')
    await expect(app.locator(':focus')).toHaveText('删除', { timeout: 100 })
  }).toPass()
  await page.keyboard.press('Enter')
  await expect(app.getByText('确定要删除这张银行卡吗？')).toBeVisible()
})

test('pressing Enter again while a sheet closes does not choose its entry again', async ({ page, sandbox }) => {
  const app = page.frameLocator('[name=column]')
  await startAs(page, 'owner')
  await page.goto('/#/pages_first_one/material/material')
  await app.getByText('性别', { exact: true }).click()
  await expect(async () => {
    await page.keyboard.press('Tab')
    await expect(app.locator(':focus')).toHaveText('女', { timeout: 100 })
  }).toPass()
  await page.keyboard.press('Enter')
  await app.locator('[class*=leave-active]').first().waitFor()
  await page.keyboard.press('Enter')
  await expect(app.getByText('修改成功')).toBeVisible()
  expect(sandbox.sent(userInfoUpd)).toHaveLength(1)
})

test('the app also has its column in a low window, and the column grows when the window is widened', async ({
  page,
}) => {
  await startAs(page, 'buyer')
  await page.setViewportSize({ width: 400, height: 480 })
  await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
  const body = page.frameLocator('[name=column]').locator('body')
  await expect.poll(() => body.evaluate(({ clientWidth }) => clientWidth)).toBe(400)
  await page.setViewportSize({ width: 1280, height: 480 })
  await expect.poll(() => body.evaluate(({ clientWidth }) => clientWidth)).toBe(430)
})

test('another site cannot put the app into a frame', async ({ page, sandbox }) => {
  const site = createServer((_, response) =>
    response.setHeader('content-type', 'text/html').end(`<iframe src="${sandbox.origin}"></iframe>`),
  ).listen(0, '127.0.0.1')
  await once(site, 'listening')
  await page.goto(`http://127.0.0.1:${(site.address() as AddressInfo).port}`)
  await expect.poll(() => page.frames()[1]?.url()).toBe('chrome-error://chromewebdata/')
  site.close()
})

test('the tab of the browser shows the name of the app at the start, and then the name of the opened agreement, as the bar does', async ({
  page,
}) => {
  await acceptQuickClicks(page)
  await page.goto('/')
  await expect(page).toHaveTitle('Yondrel')
  const app = page.frameLocator('[name=column]')
  await app.getByText('《隐私政策》').click()
  await expect(page).toHaveTitle('隐私政策')
  await expect(app.locator('uni-page-head').getByText('隐私政策').locator('visible=true')).toBeVisible()
  await page.goBack()
  await expect(page).toHaveTitle('Yondrel')
})

test('dragging a row with the mouse shows its buttons and does not open it', async ({ page }) => {
  const app = page.frameLocator('[name=column]')
  await startAs(page, 'partner', { quick: false })
  await page.goto('/#/pages_draw/shoping/shoping?index=1')
  await dragWithMouse(page, app.locator('.wd-swipe-action'), [-150, 0])
  await expect(app.getByText('删除', { exact: true }).first()).toBeInViewport({ ratio: 0.9 })
  await expect(page).toHaveURL(/shoping/)
})

test('a click still opens an order when the mouse slips a little, but a long drag does not', async ({ page }) => {
  const app = page.frameLocator('[name=column]')
  await startAs(page, 'buyer', { quick: false })
  await page.goto('/#/pages_invoice/myOrderPage/myOrderPage')
  const order = app.locator('.list-box [hand]')
  await order.first().waitFor()
  await page.waitForTimeout(600) // waits, because the app ignores a click on something that has only just appeared
  await dragWithMouse(page, order, [100, 0])
  await expect(page).toHaveURL(/myOrderPage/)
  await page.waitForTimeout(600)
  await dragWithMouse(page, order, [14, 0])
  await expect(page).toHaveURL(/orderDetail/)
})

test('the arrow keys scroll the column from the start and after a click on a tab, and the wheel also scrolls it from beside the column', async ({
  page,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
  const heading = page.frameLocator('[name=column]').getByText('推荐服务')
  await heading.click({ trial: true })
  const top = async () => (await heading.boundingBox())!.y
  const topBefore = await top()
  await page.keyboard.press('ArrowDown')
  await expect.poll(top).toBeLessThan(topBefore)
  await page.waitForTimeout(300)
  const topAfterKey = await top()
  await page.mouse.move(100, 400)
  await page.mouse.wheel(0, 100)
  await expect.poll(top).toBeLessThan(topAfterKey - 90)

  await page.goto('/#/pages_invoice/myOrderPage/myOrderPage')
  const app = page.frameLocator('[name=column]')
  const order = app.locator('.list-box [hand]').locator('visible=true').first()
  await order.click({ trial: true })
  await app.getByText('平台订单', { exact: true }).click()
  await page.waitForTimeout(600) // waits until the orders of the tab 平台订单 have loaded
  const { y } = (await order.boundingBox())!
  await page.keyboard.press('PageDown')
  await expect.poll(async () => (await order.boundingBox())!.y).toBeLessThan(y - 100)
})

test('Escape does not close a ringing call', async ({ page, sandbox }) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
  await expect.poll(() => sandbox.socketsOf(1002)).toContain('calls')
  sandbox.signal(1002, 900, 1004, { name: '林知远', icon: '', roomId: 4711 })
  const call = page.frameLocator('[name=column]').getByRole('dialog')
  await expect(call).toBeVisible()
  for (let press = 0; press < 3; press++) await page.keyboard.press('Escape')
  await page.waitForTimeout(200)
  await expect(call).toBeVisible()
})

test('the frame for cropping a picture also follows small movements of the mouse', async ({ page }) => {
  const app = page.frameLocator('[name=column]')
  const picture = '<svg xmlns="http://www.w3.org/2000/svg" width="600" height="600"/>'
  page.on('filechooser', chooser =>
    chooser.setFiles({ name: 'white.svg', mimeType: 'image/svg+xml', buffer: Buffer.from(picture) }),
  )
  await startAs(page, 'buyer')
  await page.goto('/#/pages_common/cropperImage/cropperImage')
  await app.getByText('重选').click()
  const corner = app.locator('.corner')
  await corner.waitFor()
  await page.waitForTimeout(600) // waits until the picture has moved to its place
  const { x } = (await corner.boundingBox())!
  await dragWithMouse(page, corner, [-10, -10])
  await expect.poll(async () => (await corner.boundingBox())!.x).toBeLessThan(x - 5)
})

test('Escape and the back button of the browser close the open map before they leave the chat', async ({
  page,
  context,
}) => {
  const app = page.frameLocator('[name=column]')
  await context.grantPermissions(['geolocation'])
  await context.setGeolocation({ latitude: 30, longitude: 120 })
  await startAs(page, 'buyer')
  await page.goto('/#/pages_AIAid/centerMessage/centerMessage')
  await app.getByText('知衡法律服务').first().click()
  await app.locator('.i-lucide-circle-plus').locator('visible=true').click()
  const locationEntry = app.getByText('位置', { exact: true }).locator('visible=true')
  for (const leave of [() => page.keyboard.press('Escape'), () => page.goBack()]) {
    await locationEntry.click()
    await expect(app.getByRole('dialog')).toBeVisible()
    await leave()
    await expect(app.getByRole('dialog')).toHaveCount(0)
    await expect(locationEntry).toBeVisible()
  }
})

test('a user can sign with the mouse', async ({ page }) => {
  const app = page.frameLocator('[name=column]')
  await startAs(page, 'newcomer')
  await page.goto('/#/pages_draw/extend/extend')
  const fields = app.locator('input').locator('visible=true')
  await fields.first().fill('李一鸣')
  await fields.nth(1).fill('33010619900618002X')
  await app.locator('uni-button', { hasText: '签名并激活' }).click()
  await dragWithMouse(page, app.locator('uni-canvas'), [60, 30])
  await app.locator('uni-button', { hasText: '保存' }).click()
  await expect(app.getByText('成为城市合伙人')).toBeVisible()
})

test('holding the mouse button selects a work, and the wheel enlarges a picture', async ({ page }) => {
  const app = page.frameLocator('[name=column]')
  await startAs(page, 'buyer', { quick: false })
  await page.goto('/#/pages_draw/pages_drawIndex/pages_drawIndex?index=3')
  await dragWithMouse(page, app.locator('[data-hold]'), [1, 0], 900)
  await expect(app.getByText('删除(1)')).toBeVisible()

  await page.goto('/#/pages_potential_stores/preview/preview?buyId=501&type=21')
  await app.getByText('用户评论').waitFor()
  await page.waitForTimeout(600) // a user needs about this long before he taps
  await app.locator('uni-image').locator('visible=true').first().click()
  const picture = app.locator('uni-movable-view img').locator('visible=true').first()
  await picture.hover()
  const width = async () => (await picture.boundingBox())!.width
  const widthBefore = await width()
  await page.mouse.wheel(0, -200)
  await expect.poll(width).toBeGreaterThan(widthBefore * 1.4)
})

test('the Enter key that ends a word of the input method sends no message, and the next Enter does', async ({
  page,
  context,
}) => {
  const app = page.frameLocator('[name=column]')
  await startAs(page, 'buyer')
  await page.goto('/#/pages_AIAid/centerMessage/centerMessage')
  await app.getByText('知衡法律服务').first().click()
  const field = app.locator('textarea').locator('visible=true')
  await field.click()
  const keys = await context.newCDPSession(page)
  await keys.send('Input.imeSetComposition', { text: 'wifi', selectionStart: 4, selectionEnd: 4 })
  const enter = { code: 'Enter', nativeVirtualKeyCode: 13 }
  await keys.send('Input.dispatchKeyEvent', {
    ...enter,
    type: 'rawKeyDown',
    key: 'Process',
    windowsVirtualKeyCode: 229,
  })
  await keys.send('Input.insertText', { text: 'wifi' })
  await keys.send('Input.dispatchKeyEvent', { ...enter, type: 'keyUp', key: 'Enter', windowsVirtualKeyCode: 13 })
  await page.waitForTimeout(300)
  await expect(field).toHaveValue('wifi')
  await page.keyboard.press('Enter')
  await expect(field).toHaveValue('')
})

test('the wheel and the arrow keys do not change a field for numbers', async ({ page }) => {
  const app = page.frameLocator('[name=column]')
  await startAs(page, 'owner')
  await page.goto('/#/pages_shop/publish/publish')
  const price = app.locator('#field-price input')
  await price.click()
  await page.keyboard.press('ArrowUp')
  await page.mouse.wheel(0, 100)
  await page.waitForTimeout(200)
  await expect(price).toHaveValue('')
})

test('a picker of dates that is dragged exactly onto a row returns what it shows', async ({ page }) => {
  const app = page.frameLocator('[name=column]')
  await startAs(page, 'buyer')
  await page.goto('/#/pages_first_one/material/material')
  await app.getByText('出生日期').click()
  const years = app.locator('uni-picker-view-column').first()
  await years.click({ trial: true })
  const { x, y, height } = (await years.boundingBox())!
  await page.mouse.move(x + 9, y + height / 2)
  await page.mouse.down()
  for (let distance = 5; distance <= 70; distance += 5) {
    await page.mouse.move(x + 9, y + height / 2 + distance) // Drags the wheel of the picker by two rows.
    await page.waitForTimeout(30)
  }
  await page.waitForTimeout(400) // without this pause the picker would roll on
  await page.mouse.up()
  await app.getByText('完成').locator('visible=true').click()
  await expect(app.getByText('1988-06-18')).toBeVisible()
})
