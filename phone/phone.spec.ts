import type { Page } from '@playwright/test'
import { oauthTokenCall } from '@/api/account/login'
import { getOssPolicy } from '@/api/basics'
import { detail } from '@/api/shop/product'
import { acceptQuickClicks } from '../tests/journeys/prepare'
import { expect, startAs, test } from './fixture'

const expectVideoPlays = (page: Page) =>
  expect
    .poll(() =>
      page
        .locator('video')
        .last()
        .evaluate((video: HTMLVideoElement) => {
          video.play().catch(() => {}) // The player pauses by itself at the first picture of the video, so the test starts the video again.
          return video.currentTime
        }),
    )
    .toBeGreaterThan(0.3)

test('the user agreement opens from the question at the first start, and the arrow in its bar leads back to that question', async ({
  page,
  phone,
  system,
}) => {
  await acceptQuickClicks(page)
  await page.goto('/')
  await page.getByText('《用户服务协议》').click()
  await expect(page.locator('iframe').contentFrame().getByRole('heading', { name: '用户服务协议' })).toBeVisible()
  await page.locator('uni-page-head').getByRole('button').click()
  await page.locator('uni-button', { hasText: '同意并继续' }).click()
  await expect(page).toHaveURL(/AllHomeIndex/)
  if (system === 'android') expect(await phone.calls()).toContain('BaseModule.setAgreedPolicy')
})

test('the back key goes to the previous page, and closes the app only when it is pressed twice on the home page', async ({
  page,
  phone,
  system,
}) => {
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

test('the button beside the phone, Escape and the browser’s back button all work as the phone’s back key', async ({
  page,
}) => {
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
  await page.evaluate("void (location.hash = '/pages_general/aboutUs/aboutUs')") // as if the user typed an address into the browser's address bar
  await expect(page.locator('uni-page[data-page="pages_general/aboutUs/aboutUs"]')).toBeVisible()
  await page.evaluate('history.back()')
  await expect(page).toHaveURL(/AllHomeIndex/)
})

test('the back key closes the question before a call ends, without ending the call', async ({ page }) => {
  await startAs(page, 'buyer')
  await page.setViewportSize({ width: 1280, height: 800 })
  await page.goto('/#/pages_first_one/purchaseFromPage/purchaseFromPage?userId=1004')
  await page.locator('uni-button', { hasText: '视频咨询' }).locator('visible=true').click()
  await page.getByText('挂断', { exact: true }).waitFor()
  await page.click('#back')
  const question = page.getByText('确定要结束通话吗？')
  await expect(question).toBeVisible()
  await page.click('#back')
  await expect(question).toHaveCount(0)
  await expect(page).toHaveURL(/video-call/)
})

test('after the first page was closed, the place picker still returns the chosen place, and a tap on a phone number says that a phone would dial it', async ({
  page,
  phone,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/')
  await page.getByText('首页').first().waitFor()
  await phone.relaunch('/pages_card/myCard/cardDetail/index?userId=1003')
  await page.getByText('13800000003').click()
  await expect.poll(() => page.textContent('#line')).toBe('手机会拨打 13800000003')
  const place = page.evaluate('new Promise(success => phone.uni.chooseLocation({ success, fail: success }))')
  await page.getByRole('button', { name: '钱江新城' }).click()
  expect(await place).toMatchObject({ name: '钱江新城' })
})

test('when only one page is open, the back key leads to the home page instead of closing the app', async ({
  page,
  system,
}) => {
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

test('an iPhone’s swipe back, which the app can’t intercept, closes neither a page with an open sheet nor the app’s only page', async ({
  page,
  phone,
  system,
}) => {
  test.skip(system === 'android', 'only an iPhone has this swipe')
  const buy = page.locator('uni-button', { hasText: '立即购买' }).first()
  const sheet = page.getByText('加急4小时')
  const swipeOverSheet = async () => {
    await buy.click()
    await expect(sheet).toBeVisible()
    await page.evaluate('phone.swipeBack()')
    await expect(sheet).toBeVisible()
    await page.goBack()
    await expect(sheet).toBeHidden()
    await page.evaluate('phone.swipeBack()')
  }
  await startAs(page, 'buyer')
  await page.goto('/')
  await page.goto('/#/pages_potential_stores/preview/preview?buyId=501&type=21')
  await swipeOverSheet()
  await expect(page).toHaveURL(/AllHomeIndex/)
  await phone.relaunch('/pages_potential_stores/preview/preview?buyId=501&type=21')
  await swipeOverSheet()
  await expect(buy).toBeVisible()
})

test('an iPhone’s swipe leaves a chat, and a page that opens the home page when no other page is below it', async ({
  page,
  system,
}) => {
  test.skip(system === 'android', 'only an iPhone has this swipe')
  const leaveBySwipe = async (text: string) => {
    await page.getByText(text).first().waitFor()
    await page.evaluate('phone.swipeBack()')
    await expect(page).toHaveURL(/centerMessage\/centerMessage/)
  }
  await startAs(page, 'owner')
  await page.goto('/')
  await page.goto('/#/pages_AIAid/centerMessage/centerMessage')
  await page.getByText('沈青禾').first().click()
  await leaveBySwipe('不客气。')
  await page.goto('/#/pages_marketing/marketing/marketing')
  await leaveBySwipe('推广数据')
})

test('the clock in the status bar is white on dark pages and black on light ones, also after going back', async ({
  page,
}) => {
  const clockColour = () => page.evaluate<string>("document.getElementById('status').style.color")
  await startAs(page, 'buyer')
  await page.goto('/#/pages_card/myCard/cardDetail/index?userId=1003')
  await expect.poll(clockColour).toBe('rgb(255, 255, 255)')
  await page.goto('/#/pages_card/creditScore/creditScore')
  await expect.poll(clockColour).toBe('rgb(0, 0, 0)')
  await page.goto('/#/pages_card/avatarSetting') // This page is black up to the top edge of the screen, so the clock in the status bar must be white.
  await expect.poll(clockColour).toBe('rgb(255, 255, 255)')
  await page.locator('.i-lucide-chevron-left').click()
  await expect.poll(clockColour).toBe('rgb(0, 0, 0)')
  await page.locator('.i-lucide-chevron-left').click()
  await expect.poll(clockColour).toBe('rgb(255, 255, 255)')
  await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex?index=3')
  await page.locator('.i-lucide-gallery-vertical').click() // This tab shows works on a black background, so the clock in the status bar must be white.
  await expect.poll(clockColour).toBe('rgb(255, 255, 255)')
  await page.getByText('首页', { exact: true }).click()
  await expect.poll(clockColour).toBe('rgb(0, 0, 0)')
})

test('a login without a network tells the user to try again later', async ({ page }) => {
  await startAs(page)
  await page.goto('/#/pages_first_one/login/login?isPassword=true&phone=13800001002')
  await page.locator('input[type=password]').fill('secret')
  await page.getByText('我已阅读并同意').click({ position: { x: 8, y: 8 } })
  await page.route(`**${oauthTokenCall.path}**`, route => route.abort())
  await page.locator('uni-button', { hasText: '登录' }).click()
  await expect(page.getByText('网络错误，请稍后重试')).toBeVisible()
})

test('two sockets that open in the same millisecond both receive their messages', async ({ page, sandbox }) => {
  await page.addInitScript(() => {
    const { now } = Date
    let readings = 0
    // The clock stands still within each second, so that both sockets open at the same time. It moves by a millisecond after 500 readings,
    // because code that waits for the next millisecond would never end.
    Date.now = () => Math.floor(now() / 1000) * 1000 + Math.floor(readings++ / 500)
  })
  await startAs(page, 'buyer')
  await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
  await expect.poll(() => sandbox.socketsOf(1002)).toEqual(['calls', 'messages'])
  sandbox.push(1002, { id: 1, classType: 0, contentType: 1, content: '在吗', userName: '周慕云', sender: 1003 })
  await expect(page.getByText('在吗').first()).toBeVisible()
  sandbox.signal(1002, 900, 1004, { name: '林知远', icon: '', roomId: 4711 })
  await expect(page.getByRole('dialog')).toContainText('林知远')
})

test('on a product page with a video, the back arrow lies above the video and leads back', async ({ page }) => {
  await page.route(`**${detail.path}`, async route => {
    const response = await route.fetch()
    const answer = (await response.json()) as { data: object }
    await route.fulfill({ response, json: { ...answer, data: { ...answer.data, video: { url: '/files/clip.mp4' } } } })
  })
  await startAs(page, 'buyer')
  await page.goto('/#/pages_potential_stores/preview/preview?buyId=503&type=21')
  await expectVideoPlays(page)
  await page.locator('.i-lucide-chevron-left').click()
  await expect(page).toHaveURL(/AllHomeIndex/)
})

test('a picked video plays from the phone’s own file while its upload is still running, and the bar of the upload isn’t full yet', async ({
  page,
  sandbox,
}) => {
  page.on('filechooser', chooser => chooser.setFiles('sandbox/drawings/clips/sea-3x4.mp4'))
  await startAs(page, 'buyer')
  await page.goto('/#/pages_general/survey/survey?type=1&functionExceptionType=9')
  await page.route('**/oss', () => {}) // The file storage never answers, so that the upload keeps running.
  await page.getByText('+添加').click()
  await page.getByText('选择视频').click()
  await page.getByText('从相册选择').click()
  const bar = page.locator('.animate-pulse')
  await expect.poll(() => bar.evaluate(({ style }) => parseInt(style.width))).toBeLessThan(100)
  await page.getByText('视频上传中~').click()
  await expectVideoPlays(page)
  expect(sandbox.sent(getOssPolicy)).toHaveLength(1)
})

test('the manifest of the app package contains the ids of the deployment, such as the one for WeChat', async ({
  request,
}) => {
  const { plus } = await (await request.get('/manifest.json')).json()
  expect(plus.distribute.plugins.payment.weixin.appid).toBe('wx-sandbox')
})
