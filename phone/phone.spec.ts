import type { Page } from '@playwright/test'
import { oauthTokenCall } from '@/api/account/login'
import { getOssPolicy } from '@/api/basics'
import { detail } from '@/api/shop/product'
import { acceptQuickClicks } from '../tests/journeys/prepare'
import { expect, startAs, test } from './fixture'

const plays = (page: Page) =>
  expect
    .poll(() =>
      page
        .locator('video')
        .last()
        .evaluate((video: HTMLVideoElement) => {
          video.play().catch(() => {}) // it stops once by itself, at its first picture
          return video.currentTime
        }),
    )
    .toBeGreaterThan(0.3)

test('the agreement opens from the gate, and its bar leads back', async ({ page, phone, system }) => {
  await acceptQuickClicks(page)
  await page.goto('/')
  await page.getByText('《用户服务协议》').click()
  await expect(page.locator('iframe').contentFrame().getByRole('heading', { name: '用户服务协议' })).toBeVisible()
  await page.locator('uni-page-head').getByRole('button').click()
  await page.locator('uni-button', { hasText: '同意并继续' }).click()
  await expect(page).toHaveURL(/AllHomeIndex/)
  if (system === 'android') expect(await phone.calls()).toContain('BaseModule.setAgreedPolicy')
})

test('the back key leads back, and leaves the app only when pressed twice', async ({ page, phone, system }) => {
  test.skip(system === 'iphone', 'an iPhone has no such key')
  await startAs(page)
  await page.goto('/')
  await page.getByText('合同审查与修改').first().click()
  await expect(page).toHaveURL(/preview/)
  await page.goBack()
  await expect(page).toHaveURL(/AllHomeIndex/)
  await page.goBack()
  await expect(page.getByText('再按一次退出应用')).toBeVisible()
  expect(await phone.calls()).not.toContain('quit')
  await page.goBack()
  expect(await phone.calls()).toContain('quit')
})

test('the button beside the phone, Escape and the browser’s back button press the back key', async ({ page }) => {
  await startAs(page)
  await page.setViewportSize({ width: 1280, height: 800 })
  await page.goto('/')
  for (const press of [
    () => page.click('#back'),
    () => page.keyboard.press('Escape'),
    () => page.evaluate('history.back()'),
  ]) {
    await page.getByText('合同审查与修改').first().click()
    await expect(page).toHaveURL(/preview/)
    await press()
    await expect(page).toHaveURL(/AllHomeIndex/)
  }
  await page.evaluate("void (location.hash = '/pages_general/aboutUs/aboutUs')") // an address that the user types
  await expect(page.locator('uni-page[data-page="pages_general/aboutUs/aboutUs"]')).toBeVisible()
  await page.evaluate('history.back()')
  await expect(page).toHaveURL(/AllHomeIndex/)
})

test('a question on the call screen can be read, and the back key closes it', async ({ page }) => {
  await startAs(page, 'buyer')
  await page.setViewportSize({ width: 1280, height: 800 })
  await page.goto('/#/pages_first_one/purchaseFromPage/purchaseFromPage?userId=1004')
  await page.locator('uni-button', { hasText: '视频咨询' }).locator('visible=true').click()
  await page.getByText('挂断', { exact: true }).waitFor()
  await page.click('#back')
  const question = page.getByRole('dialog')
  await expect(question).toContainText('确定要结束通话吗？')
  await expect(question).toHaveCSS('background-color', 'rgb(255, 255, 255)')
  await page.click('#back')
  await expect(question).toHaveCount(0)
  await expect(page).toHaveURL(/video-call/)
})

test('once the first page is gone, the place picker still answers; what leaves the app is named', async ({
  page,
  phone,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/')
  await page.getByText('首页').first().waitFor()
  await phone.relaunch('/pages_card/myCard/cardDetail/index?userId=1003')
  await page.getByText('13800000003').click()
  await expect.poll(() => page.textContent('#line')).toBe('手机会拨打 13800000003')
  const place = await page.evaluate('new Promise(success => phone.uni.chooseLocation({ success, fail: success }))')
  expect(place).toMatchObject({ name: '西湖文化广场' })
})

test('from the only page that is open, the back key leads home as the arrow does', async ({ page, system }) => {
  test.skip(system === 'iphone', 'an iPhone has no such key')
  await startAs(page, 'buyer')
  await page.goto('/')
  await expect(page).toHaveURL(/AllHomeIndex/)
  for (const route of ['lookForConnections/lookForConnections', 'login/login']) {
    await page.evaluate(`phone.uni.reLaunch({ url: '/pages_first_one/${route}' })`)
    await expect(page).toHaveURL(new RegExp(route))
    await page.goBack()
    await expect(page).toHaveURL(/AllHomeIndex/)
  }
  await page.goBack()
  await expect(page.getByText('再按一次退出应用')).toBeVisible()
})

test('the swipe back of an iPhone, which asks nobody, is off while something lies open', async ({ page }) => {
  const swipe = () => page.evaluate<string>('phone.getCurrentPages().at(-1).$getAppWebview().getStyle().popGesture')
  await startAs(page, 'buyer')
  await page.goto('/')
  await page.goto('/#/pages_potential_stores/preview/preview?buyId=501&type=21')
  await page.locator('uni-button', { hasText: '立即购买' }).click()
  await expect.poll(swipe).toBe('none')
  await page.goBack()
  await expect.poll(swipe).toBe('close')
})

test('the status bar has white letters over the picture of a card, dark ones on the page after it', async ({
  page,
}) => {
  const letters = () => page.evaluate<string>("document.getElementById('status').style.color")
  await startAs(page, 'buyer')
  await page.goto('/#/pages_card/myCard/cardDetail/index?userId=1003')
  await expect.poll(letters).toBe('rgb(255, 255, 255)')
  await page.goto('/#/pages_card/creditScore/creditScore')
  await expect.poll(letters).toBe('rgb(0, 0, 0)')
  await page.goto('/#/pages_card/avatarSetting') // black up to the edge
  await expect.poll(letters).toBe('rgb(255, 255, 255)')
  await page.locator('.i-lucide-chevron-left').click()
  await expect.poll(letters).toBe('rgb(0, 0, 0)')
  await page.locator('.i-lucide-chevron-left').click()
  await expect.poll(letters).toBe('rgb(255, 255, 255)')
  await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex?index=3')
  await page.locator('.i-lucide-gallery-vertical').click() // works on black
  await expect.poll(letters).toBe('rgb(255, 255, 255)')
  await page.getByText('首页', { exact: true }).click()
  await expect.poll(letters).toBe('rgb(0, 0, 0)')
})

test('without a network the user is told', async ({ page }) => {
  await startAs(page)
  await page.goto('/#/pages_first_one/login/login?isPassword=true&phone=13800001002')
  await page.locator('input[type=password]').fill('secret')
  await page.getByText('我已阅读并同意').click({ position: { x: 8, y: 8 } })
  await page.route(`**${oauthTokenCall.path}**`, route => route.abort())
  await page.locator('uni-button', { hasText: '登录' }).click()
  await expect(page.getByText('网络错误，请稍后重试')).toBeVisible()
})

test('sockets that open in the same moment both hear', async ({ page, sandbox }) => {
  await page.addInitScript(() => {
    const { now } = Date
    let looks = 0
    Date.now = () => Math.floor(now() / 1000) * 1000 + Math.floor(looks++ / 500) // it moves when one looks long enough
  })
  await startAs(page, 'buyer')
  await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
  await expect.poll(() => sandbox.socketsOf(1002)).toEqual(['calls', 'messages'])
  sandbox.push(1002, { id: 1, classType: 0, contentType: 1, content: '在吗', userName: '周慕云', sender: 1003 })
  await expect(page.getByText('在吗').first()).toBeVisible()
  sandbox.signal(1002, 900, 1004, { name: '林知远', icon: '', roomId: 4711 })
  await expect(page.getByRole('dialog')).toContainText('林知远')
})

test('a product with a video is left by its bar, which lies above the video', async ({ page }) => {
  await page.route(`**${detail.path}`, async route => {
    const response = await route.fetch()
    const answer = (await response.json()) as { data: object }
    await route.fulfill({ response, json: { ...answer, data: { ...answer.data, video: { url: '/files/clip.mp4' } } } })
  })
  await startAs(page, 'buyer')
  await page.goto('/#/pages_potential_stores/preview/preview?buyId=503&type=21')
  await plays(page)
  await page.locator('.i-lucide-chevron-left').click()
  await expect(page).toHaveURL(/AllHomeIndex/)
})

test('a picked video plays from the phone while it is on its way to the storage', async ({ page, sandbox }) => {
  page.on('filechooser', chooser => chooser.setFiles('sandbox/drawings/clips/sea-3x4.mp4'))
  await startAs(page, 'buyer')
  await page.goto('/#/pages_general/survey/survey?type=1&functionExceptionType=9')
  await page.route('**/oss', () => {}) // never answers
  await page.getByText('+添加').click()
  await page.getByText('选择视频').click()
  await page.getByText('从相册选择').click()
  await page.getByText('视频上传中~').click()
  await plays(page)
  expect(sandbox.sent(getOssPolicy)).toHaveLength(1)
})

test('the package carries the ids of the deployment', async ({ request }) => {
  const { plus } = await (await request.get('/manifest.json')).json()
  expect(plus.distribute.plugins.payment.weixin.appid).toBe('wx-sandbox')
})
