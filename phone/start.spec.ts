import type { Page } from '@playwright/test'
import { acceptQuickClicks } from '../tests/journeys/prepare'
import { expect, startAs, test } from './fixture'

/** Starts the app for this page as a button in a mini program of WeChat does. */
const startFromMiniProgram = (page: Page, address: string) =>
  page.addInitScript(address => {
    if (self === top) sessionStorage.setItem('miniProgramPath', address)
  }, address)
const profile = (userId: number) => `/pages_card/myCard/cardDetail/index?userId=${userId}`

for (const { name, address, isNew, text } of [
  { name: 'the main page', address: '/', text: '首页' },
  { name: 'the agreements', address: '/', isNew: true, text: '同意并继续' },
  {
    name: 'a page that a link opens',
    address: '/#/pages_potential_stores/preview/preview?buyId=501&type=21',
    text: '立即购买',
  },
])
  test(`the start picture is closed as soon as ${name} can be seen`, async ({ page }) => {
    if (isNew) await acceptQuickClicks(page)
    else await startAs(page)
    await page.goto(address)
    await expect(page.getByText(text).first()).toBeVisible()
    await expect.poll(() => page.evaluate('phone.start.duration')).toBeGreaterThan(0)
    const { duration, wasBlank } = await page.evaluate<{ duration: number; wasBlank: boolean }>('phone.start')
    expect(wasBlank).toBe(false)
    expect(duration).toBeLessThan(9000)
  })

test('the start picture is also closed when the first page fails to open', async ({ page }) => {
  await startAs(page)
  await page.route('**/uni-app-view.umd.js', route => route.abort())
  page.goto('/').catch(() => {}) // not awaited, because `goto` waits until the page has loaded
  await page.waitForFunction('window.phone?.start.duration')
})

test('a mini program opens a page of the app above the main page, also while the app is running', async ({ page }) => {
  await startAs(page, 'buyer')
  await startFromMiniProgram(page, profile(1003))
  await page.goto('/')
  await expect(page).toHaveURL(/userId=1003/)
  for (const userId of [1004, 1003]) {
    await page.evaluate(`phone.openFromMiniProgram('${profile(userId)}')`)
    await expect(page).toHaveURL(new RegExp(`userId=${userId}`))
  }
  for (const address of [/userId=1004/, /userId=1003/, /AllHomeIndex/]) {
    await page.goBack()
    await expect(page).toHaveURL(address)
  }
})

test('a new user whom a mini program sends to the app accepts the agreements first, then he sees the page', async ({
  page,
}) => {
  await acceptQuickClicks(page)
  await startFromMiniProgram(page, profile(1003))
  await page.goto('/')
  await page.locator('uni-button', { hasText: '同意并继续' }).click()
  await expect(page).toHaveURL(/userId=1003/)
})

test('the spinner for pulling down a page turns below the clock', async ({ page }) => {
  await startAs(page, 'owner')
  await page.goto('/#/pages_potential_stores/smallpage/smallpage')
  const [spinner, clock] = await page.evaluate<[number, number]>(`phone.uni.startPullDownRefresh().then(() =>
    [document.querySelector('.spinner').getBoundingClientRect().top, document.getElementById('status').clientHeight])`)
  expect(spinner).toBeGreaterThanOrEqual(clock)
})

test('a draft that the phone’s full storage refuses is still there when the user returns to the page', async ({
  page,
}) => {
  const form = '/#/pages_general/survey/survey?type=1&functionExceptionType=9'
  await startAs(page, 'buyer')
  await page.goto('/')
  await page.goto(form)
  await page.evaluate(() => {
    for (let length = 2 ** 22; length >= 1; length /= 2)
      try {
        localStorage.setItem(`filler${length}`, 'x'.repeat(length))
      } catch {
        // This text doesn't fit into the storage any more. The next one is half as long.
      }
  })
  const field = page.locator('textarea').first()
  await field.fill('拍照后黑屏')
  await page.goBack()
  await page.goto(form)
  await expect(field).toHaveValue('拍照后黑屏')
})

test('the package installs on phones with 32 and 64 bits, and its question about privacy leads to the platform’s agreements', async ({
  request,
}) => {
  const { plus } = await (await request.get('/manifest.json')).json()
  expect(plus).toMatchObject({
    splashscreen: { autoclose: false },
    'uni-app': { webView: { minUserAgentVersion: '74.0' } },
    distribute: {
      google: { abiFilters: ['armeabi-v7a', 'arm64-v8a'], targetSdkVersion: 34 },
      plugins: { geolocation: { system: { __platform__: ['ios'] } } },
    },
  })
  const { prompt, message } = await (await request.get('/androidPrivacy.json')).json()
  expect(prompt).toBe('template')
  expect(message.match(/(?<=href=")[^"]+/g)).toEqual(
    ['agreement', 'privacy'].map(page => `http://platform.invalid/office/${page}`),
  )
})
