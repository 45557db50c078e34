import { button, seen } from './screen'
import { expect, startAs, test } from './fixture'

// the browser's arrow, and the key of the phone

test('going back closes what lies open, the latest first, and then leaves the page, also for another of its kind', async ({
  page,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
  await page.goto('/#/pages_potential_stores/preview/preview?buyId=501&type=21')
  await button(page, '立即购买').click()
  await expect(seen(page, '加急4小时')).toBeVisible()
  await page.goBack()
  await expect(seen(page, '加急4小时')).toBeHidden()
  await page.goto('/#/pages_potential_stores/preview/preview?buyId=502&type=21')
  await expect(page).toHaveURL(/buyId=502/)
  await expect(seen(page, '加急4小时')).toBeHidden()
  await page.goBack()
  await expect(page).toHaveURL(/buyId=501/)
  await button(page, '立即购买').click()
  await expect(seen(page, '加急4小时')).toBeVisible()
  await page.goBack()
  await expect(seen(page, '加急4小时')).toBeHidden()
  await page.goBack()
  await expect(page).toHaveURL(/AllHomeIndex/)
})

test('a question is answered with 取消, and the page stays as it was', async ({ page }) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
  await page.goto('/#/pages_invoice/myOrderPage/myOrderPage')
  await button(page, '取消订单').click()
  await expect(seen(page, '取消')).toBeVisible()
  await page.goBack()
  await expect(seen(page, '取消')).toBeHidden()
  await expect(button(page, '取消订单')).toBeVisible()
})

test('a page whose code is lost says so, and loads it again', async ({ page, edition }) => {
  test.skip(edition === 'phone', 'a phone has all the code')
  await startAs(page, 'buyer')
  await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
  const product = page.getByText('合同审查与修改').first()
  await product.waitFor()
  await page.route(/\/assets\/.*\.js/, route => route.abort())
  await product.click()
  await expect(seen(page, '加载失败')).toBeVisible()
  await page.unroute(/\/assets\/.*\.js/)
  await seen(page, '重试').click()
  await expect(button(page, '立即购买')).toBeVisible()
  await page.goBack()
  await expect(page).toHaveURL(/AllHomeIndex/)
})
