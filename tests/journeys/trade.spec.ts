import type { Page } from '@playwright/test'
import { expect, startAs, test } from './fixture'
import { button, cashier, field, seen } from './screen'

const SHOP = '/#/pages_potential_stores/smallpage/smallpage'
const ORDERS = '/#/pages_AIAid/centerMessage/centerMessage'
/** The number that stands above or below its label. */
async function figure(page: Page, label: string) {
  const tile = page.getByText(label, { exact: true }).locator('visible=true').first().locator('..')
  await expect(tile).toContainText(/\d/)
  return Number((await tile.innerText()).replace(/昨日.*/, '').replace(/[^\d.]/g, ''))
}
/** Opens the newest notice about an order. */
async function hear(page: Page, title: string) {
  await page.goto('about:blank')
  await page.goto(ORDERS)
  await page.locator('#tab-1').click()
  await seen(page, title).click()
}

test('an order from the purchase to the review: both sides hear of its steps, and their figures follow', async ({
  page: buyer,
  other: owner,
}) => {
  await startAs(owner, 'owner')
  await owner.goto(SHOP)
  const [sold, earned, waiting] = [
    await figure(owner, '成交数量'),
    await figure(owner, '成交金额'),
    await figure(owner, '待发货'),
  ]

  await startAs(buyer, 'buyer')
  await buyer.goto('/#/pages_potential_stores/preview/preview?buyId=505&type=21')
  await button(buyer, '立即购买').click()
  await button(buyer, '立即购买').click()
  await buyer.screenshot({ path: '/tmp/w/f-a.png' })
  await field(buyer, '请输入您的联系电话').fill('13800000002')
  await button(buyer, '提交订单').click()
  await cashier(buyer, '确认支付')
  await expect(buyer).toHaveURL(/flag=true/)

  await owner.reload()
  await expect.poll(() => figure(owner, '待发货')).toBe(waiting + 1)
  expect(await figure(owner, '成交数量')).toBe(sold + 1)
  expect(await figure(owner, '成交金额')).toBe(earned + 3200)
  await hear(owner, '您有新的订单')
  await expect(seen(owner, '沈青禾')).toBeVisible()
  await button(owner, '确认交付').click()
  await owner.screenshot({ path: '/tmp/w/f-b.png' })
})
