import type { Page } from '@playwright/test'
import { orderData } from '../../sandbox/orders/orders'
import { wordsAndMember } from '@/api/shopping/platformOrder'
import { expect, startAs, test } from './fixture'
import { logIn } from './prepare'
import { button, tapPaymentButton, field } from './screen'

const pay = (page: Page, total: number) =>
  page.locator('uni-button:visible', { hasText: `立即购买￥${total}元` }).click()

test('a user who cancels the payment of a membership and pays at the second attempt has one order, for the chosen plan and with the address for its card', async ({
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
    .click({ position: { x: 100, y: 60 } }) // taps a picture of the carousel, which chooses another plan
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
  await tapPaymentButton(page, '取消支付')
  await expect(page.getByRole('dialog')).toBeHidden()
  await pay(page, 209)
  await tapPaymentButton(page, '确认支付')
  await expect(page.getByText('支付成功').first()).toBeVisible()
  const orders = sandbox.sent(wordsAndMember)
  expect(orders).toHaveLength(1)
  expect(orders[0]).toMatchObject({ skuId: 9803, quantity: 1, address: expect.stringContaining('文三路188号') })
  expect(orderData.orders.filter(({ orderDetail }) => orderDetail[0]!.productTitle === '会员 钻石会员')).toMatchObject([
    { payPrice: 209, orderDetail: [{ buyerDeliveryMethodContact: '沈青禾 13812346021 杭州市文三路188号' }] },
  ])
})

test('an invalid referral code is reported before anything is ordered, and the next tap on the button buys without it', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_adhibition/buyBriefcase/buyBriefcase')
  await page.getByText('购买即视为同意').click({ position: { x: 8, y: 8 } }) // hits the checkbox, not the link beside it
  await field(page, '输入专属推荐码').fill('YD0')
  const buy = button(page, '确认支付￥798')
  // The first tap shows a message that the referral code is invalid. A user who goes on tapping hasn't read it yet, so his further taps
  // must not buy.
  await buy.click({ clickCount: 4, delay: 100 })
  await expect(page.getByText('推荐码无效')).toBeVisible()
  await expect(page.getByText('推荐码无效')).toBeHidden()
  expect(sandbox.sent(wordsAndMember)).toEqual([])
  await buy.click()
  await tapPaymentButton(page, '确认支付')
  await expect(page.getByText('支付成功').first()).toBeVisible()
  expect(sandbox.sent(wordsAndMember)).toHaveLength(1)
})

for (const [route, total] of [
  ['vipPage/vipPage', '立即购买￥68元'],
  ['buyBriefcase/buyBriefcase', '确认支付￥798'],
])
  test(`a visitor who logs in on the page ${route} can buy there at once`, async ({ page }) => {
    await startAs(page)
    await page.goto(`/#/pages_adhibition/${route}`)
    await logIn(page, 'buyer')
    await expect(page.locator('uni-button:visible', { hasText: total })).toBeVisible()
  })
