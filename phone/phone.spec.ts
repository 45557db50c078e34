import { detail } from '../src/api/product'
import { expect, startAs, test } from './fixture'

test('the agreement opens from the gate and its bar leads back; the back key leaves the app only when pressed twice', async ({
  page,
  phone,
}) => {
  await page.goto('/')
  await page.getByText('《用户服务协议》').click()
  await expect(page.locator('iframe').contentFrame().getByText('平台网页')).toBeVisible()
  await page.locator('uni-page-head').getByRole('button').click()
  await page.locator('uni-button', { hasText: '同意并继续' }).click()
  expect(await phone.calls()).toContain('BaseModule.setAgreedPolicy')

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

test('a video of the view layer plays', async ({ page }) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_draw/generatorResult/generatorResult?id=8017&type=video')
  await expect
    .poll(() =>
      page.locator('video').evaluate((video: HTMLVideoElement) => {
        // it stops once by itself, at its first picture
        video.play().catch(() => {})
        return video.currentTime
      }),
    )
    .toBeGreaterThan(0.3)
})

test('a product with a video can be left', async ({ page }) => {
  test.fail() // the phone's <video> lies above the page, and so over its bar
  await page.route(`**${detail.path}`, async route => {
    const response = await route.fetch()
    const answer = (await response.json()) as { data: object }
    await route.fulfill({ response, json: { ...answer, data: { ...answer.data, video: { url: '/files/clip.mp4' } } } })
  })
  await startAs(page, 'buyer')
  await page.goto('/#/pages_potential_stores/preview/preview?buyId=503&type=21')
  await expect(page.locator('video')).toBeVisible()
  await page.locator('.i-lucide-chevron-left').click({ timeout: 2000 })
})
