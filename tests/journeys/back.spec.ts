import { button, seen } from './screen'
import { expect, startAs, test } from './fixture'

// the browser's arrow, and the key of the phone

test('going back closes what lies open, the latest first, and then leaves the page', async ({ page }) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
  await page.goto('/#/pages_potential_stores/preview/preview?buyId=501&type=21')
  await button(page, '立即购买').click()
  await expect(seen(page, '加急4小时')).toBeVisible()
  await page.goBack()
  await expect(seen(page, '加急4小时')).toBeHidden()
  await expect(page).toHaveURL(/preview\/preview/)
  await page.goBack()
  await expect(page).toHaveURL(/AllHomeIndex/)
})

test('a question is answered with 取消, and the page stays as it was', async ({ page }) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_potential_stores/deliveryAddress/deliveryAddress')
  await page.goto('/#/pages_invoice/orderDetail/orderDetail?orderId=9002')
  await button(page, '取消订单').click()
  await expect(seen(page, '取消')).toBeVisible()
  await page.goBack()
  await expect(seen(page, '取消')).toBeHidden()
  await expect(button(page, '取消订单')).toBeVisible()
})
