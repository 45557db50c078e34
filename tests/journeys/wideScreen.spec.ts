import { detail } from '@/api/shop/product'
import { expect, startAs, test } from './fixture'

test.use({ viewport: { width: 1280, height: 800 }, isMobile: false })

test('on a wide screen the app starts once, in a column; address, title, back and reload are its own', async ({
  page,
  sandbox,
  edition,
}) => {
  test.skip(edition === 'phone', 'a phone is not wide')
  await startAs(page, 'buyer')
  await page.goto('/#/pages_potential_stores/preview/preview?buyId=501&type=21')
  const app = page.frameLocator('[name=column]')
  await app.getByText('用户评论').waitFor()
  await expect(page).toHaveTitle('商品详情')
  expect(sandbox.sent(detail)).toHaveLength(1)
  expect(await app.locator('body').evaluate(body => body.clientWidth)).toBe(430)

  await app.getByText('知衡法律服务').first().click()
  await expect(page).not.toHaveURL(/preview/)
  const next = page.url()
  await page.reload()
  await app.locator('uni-page-body').waitFor()
  await expect(page).toHaveURL(next)
  await page.goBack()
  await expect(page).toHaveURL(/preview\?buyId=501/)
  await expect(app.getByText('用户评论')).toBeVisible()
})
