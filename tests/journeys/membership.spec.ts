import type { Page } from '@playwright/test'
import { trade } from '../../sandbox/orders/orders'
import { wordsAndMember } from '@/api/shopping/platformOrder'
import { expect, startAs, test } from './fixture'
import { logIn } from './prepare'
import { button, cashier, field } from './screen'

const pay = (page: Page, total: number) =>
  page.locator('uni-button:visible', { hasText: `立即购买￥${total}元` }).click()

test('a membership is bought once: the plan on the button, its card by post, one payment cancelled before', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_adhibition/vipPage/vipPage')
  const plan = (name: string) => page.getByText(name, { exact: true })
  await plan('钻石会员').click()
  await page
    .locator('uni-image[class*="-translate-x"]')
    .first()
    .click({ position: { x: 100, y: 60 } }) // a picture of the turntable
  await plan('钻石会员').click()
  await page.getByText('邮寄实体卡', { exact: true }).click()
  await pay(page, 209)
  await expect(page.getByText('请填写收件人').last()).toBeVisible()
  for (const [hint, value] of [
    ['请填写收件人', '沈青禾'],
    ['请填写联系方式', '13812346021'],
    ['请输入邮寄地址', '杭州市文三路188号'],
  ] as const)
    await page.locator('uni-input:visible', { hasText: hint }).locator('input').fill(value)

  await pay(page, 209)
  await cashier(page, '取消支付')
  await expect(page.getByRole('dialog')).toBeHidden()
  await pay(page, 209)
  await cashier(page, '确认支付')
  await expect(page.getByText('支付成功').first()).toBeVisible()
  const orders = sandbox.sent(wordsAndMember)
  expect(orders).toHaveLength(1)
  expect(orders[0]).toMatchObject({ skuId: 9803, quantity: 1, address: expect.stringContaining('文三路188号') })
  expect(trade.orders.filter(({ orderDetail }) => orderDetail[0]!.productTitle === '会员 钻石会员')).toMatchObject([
    { payPrice: 209, orderDetail: [{ buyerDeliveryMethodContact: '沈青禾 13812346021 杭州市文三路188号' }] },
  ])
})

test('a wrong code stops the first tap, and the next one buys', async ({ page, sandbox }) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_adhibition/buyBriefcase/buyBriefcase')
  await page.getByText('购买即视为同意').click({ position: { x: 8, y: 8 } }) // beside the link
  await field(page, '输入专属推荐码').fill('YD0')
  const buy = button(page, '确认支付￥798')
  await buy.click({ clickCount: 4, delay: 100 }) // who goes on tapping has not read it yet
  await expect(page.getByText('推荐码无效')).toBeVisible()
  await expect(page.getByText('推荐码无效')).toBeHidden()
  expect(sandbox.sent(wordsAndMember)).toEqual([])
  await buy.click()
  await cashier(page, '确认支付')
  await expect(page.getByText('支付成功').first()).toBeVisible()
  expect(sandbox.sent(wordsAndMember)).toHaveLength(1)
})

for (const [route, total] of [
  ['vipPage/vipPage', '立即购买￥68元'],
  ['buyBriefcase/buyBriefcase', '确认支付￥798'],
])
  test(`who logs in on the way can buy: ${route}`, async ({ page }) => {
    await startAs(page)
    await page.goto(`/#/pages_adhibition/${route}`)
    await logIn(page, 'buyer')
    await expect(page.locator('uni-button:visible', { hasText: total })).toBeVisible()
  })
