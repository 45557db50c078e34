import type { Page, Route } from '@playwright/test'
import { oauthTokenCall } from '@/api/account/login'
import { orderPayment, payOrderQuery } from '@/api/basics'
import { detail } from '@/api/shop/product'
import { accountStore, PASSWORD } from '../sandbox/accounts'
import { payoutData } from '../sandbox/funds/payout'
import { button, tapPaymentButton, visibleText, waitForPrice } from '../tests/journeys/screen'
import { expect, startAs, test } from './fixture'

/** Decides what the user does in WeChat: see `wechat` in device/wechat.ts. */
const setWechat = (page: Page, values: object) =>
  page.evaluate(`Object.assign(phone.wechat, ${JSON.stringify(values)})`)
const answerLate = (page: Page) => page.evaluate('phone.wechat.answerLate()')

test('WeChat opens neither at the login nor before it is needed, but when the user binds it as an account for payouts', async ({
  page,
  phone,
  sandbox,
}) => {
  const { mobile } = accountStore.users.find(({ role }) => role === 'buyer')!
  await startAs(page)
  await page.goto(`/#/pages_first_one/login/login?isPassword=true&phone=${mobile}`)
  await page.locator('input[type=password]').fill(PASSWORD)
  await page.getByText('我已阅读并同意').click({ position: { x: 8, y: 8 } })
  await button(page, '登录').click()
  await expect(page).toHaveURL(/AllHomeIndex/)
  expect(sandbox.sent(oauthTokenCall)).toHaveLength(1)
  await page.goto('/#/pages_potential_stores/bankCard/bankCard?index=0')
  await visibleText(page, '默认提现方式').click()
  expect(await phone.calls()).not.toContain('login')

  await setWechat(page, { action: 'cancel' })
  await button(page, '绑定微信').click()
  await expect.poll(() => phone.calls()).toContain('login')
  await setWechat(page, { action: 'finish' })
  await expect(async () => {
    await button(page, '绑定微信').click({ timeout: 1000 })
    await expect(visibleText(page, '微信绑定成功')).toBeVisible({ timeout: 10000 })
  }).toPass()
  expect(payoutData.of[1002]).toMatchObject([{ type: 0, userName: '沈青禾', openId: 'wx-1002', isDefault: 1 }])
})

async function orderProduct(page: Page) {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_potential_stores/preview/preview?buyId=509&type=21&shareId=0&isBuyShop=true')
  await button(page, '立即购买').click()
  await waitForPrice(page)
  await page.locator('input[type=number]').locator('visible=true').last().fill('13800000002')
  await button(page, '提交订单').click()
}

test('a payment whose data are incomplete fails at once, although an iPhone would never answer', async ({
  page,
  sandbox,
}) => {
  sandbox.next(orderPayment, { code: 200, data: { payData: '{"prepayId":"1"}', payOrderId: '1' } })
  await orderProduct(page)
  await expect(page).toHaveURL(/flag=false/)
})

test.describe('a buyer who comes back from WeChat by the app switcher', () => {
  test.beforeEach(({ page }) => orderProduct(page))

  test('sees that he has paid', async ({ page }) => {
    await tapPaymentButton(page, '付款后切回应用')
    await expect(page).toHaveURL(/flag=true/)
    await answerLate(page)
    await expect(page).toHaveURL(/flag=true/)
  })

  test('is asked when the platform knows of no payment, and pays only once', async ({ page, sandbox }) => {
    await tapPaymentButton(page, '不付款，切回应用')
    await visibleText(page, '未付款').click()
    await expect(page).toHaveURL(/flag=false/)
    await answerLate(page) // He has gone to WeChat again and has paid there.
    await button(page, '重新支付').click()
    await expect(visibleText(page, '上次的购买已支付成功，是否再次购买？')).toBeVisible()
    await visibleText(page, '取消').click()
    await expect(page).toHaveURL(/flag=true/)
    expect(sandbox.sent(orderPayment)).toHaveLength(1)
    expect(sandbox.sent(payOrderQuery).length).toBeGreaterThan(3)
  })
})

test('who comes back by the app switcher after sharing can share again', async ({ page, phone }) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_card/myCard/cardDetail/index?sharePopupVisible=1')
  await page.evaluate("phone.wechat.action = 'switchBack'")
  for (const times of [1, 2]) {
    await visibleText(page, '微信分享').click()
    await expect.poll(async () => (await phone.calls()).filter(name => name === 'share')).toHaveLength(times)
    await expect(visibleText(page, '分享成功')).toBeVisible()
    await answerLate(page)
    await expect(visibleText(page, '分享成功')).toBeHidden()
  }
})

test('a product with a long description and without a picture can be shared, once by two quick taps, and the user reads when WeChat is missing', async ({
  page,
  phone,
  system,
}) => {
  await page.route(`**${detail.path}`, async route => {
    const response = await route.fetch()
    const answer = (await response.json()) as { data: object }
    const data = { ...answer.data, productImages: [], detailedDescription: '长'.repeat(3000) }
    await route.fulfill({ response, json: { ...answer, data } })
  })
  await startAs(page, 'buyer')
  await page.goto('/#/pages_potential_stores/preview/preview?buyId=501&type=21')
  await page.locator('.i-lucide-share-2').locator('visible=true').first().click()
  for (const [isInstalled, message] of [
    [true, '分享成功'],
    [false, system === 'android' ? '分享失败：该功能需要微信支持' : '分享失败，该分享需要微信支持'],
  ]) {
    await setWechat(page, { isInstalled })
    await visibleText(page, '微信分享').dblclick()
    await expect(visibleText(page, String(message))).toBeVisible()
  }
  expect((await phone.calls()).filter(name => name === 'share')).toHaveLength(1)
})

test('WeChat doesn’t open any more when the user goes back before the picture of the shared link has been loaded', async ({
  page,
  phone,
  system,
}) => {
  test.skip(system === 'android', 'Android loads the picture itself')
  await startAs(page, 'buyer')
  await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
  await page.goto('/#/pages_potential_stores/preview/preview?buyId=501&type=21')
  await page.locator('.i-lucide-share-2').locator('visible=true').first().click()
  const pictureRequest = new Promise<Route>(resolve => void page.route('**/contract-blue.png', resolve))
  await visibleText(page, '微信分享').click()
  const picture = await pictureRequest
  await page.evaluate('phone.uni.navigateBack()')
  await expect(page).toHaveURL(/AllHomeIndex/)
  await picture.continue()
  await page.waitForTimeout(1000)
  expect(await phone.calls()).not.toContain('share')
})
