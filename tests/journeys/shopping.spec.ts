import type { Page } from '@playwright/test'
import { orderPayment, payOrderQuery } from '../../src/api/common'
import { productAddSmOrder, type SmOrderRequest } from '../../src/api/store'
import { book } from '../../sandbox/addresses'
import { trade } from '../../sandbox/orders'
import { expect, startAs, test } from './fixture'

const button = (page: Page, text: string) =>
  page.locator('uni-button', { hasText: text }).locator('visible=true').last()
const cashier = (page: Page, text: string) => page.getByRole('dialog').getByRole('button', { name: text }).click()

async function toCheckout(page: Page, productId: number) {
  await page.goto(`/#/pages_potential_stores/preview/preview?buyId=${productId}&type=21&isBuyShop=true`)
  await expect(page.getByText('购买数量')).toBeVisible()
  await button(page, '立即购买').click()
  await expect(page).toHaveURL(/preview\/verify/)
}

test('a buyer chooses, prices, picks a red packet, pays, and the order holds what was chosen', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_potential_stores/preview/preview?buyId=501&type=21&code=YD1005')
  await button(page, '立即购买').click()
  await page.getByText('房屋租赁合同').click()
  await page.getByText('加急4小时').click()
  await button(page, '立即购买').click()
  await expect(page.getByText('库存不足')).toBeVisible() // this combination is not offered
  await page.getByText('劳动合同').click()
  await button(page, '立即购买').click()

  await expect(page.getByText('￥399.00').last()).toBeVisible()
  await page.locator('input[type=number]').locator('visible=true').first().fill('9')
  await page.locator('input[type=number]').locator('visible=true').first().blur()
  await expect(page.getByText('购买数量不能大于库存')).toBeVisible()
  await expect(page.getByText('￥1197.00').last()).toBeVisible()
  await page.getByText('个可用').click()
  await page.getByText('满1000元可用').click()
  await button(page, '确定').click()
  await expect(page.getByText('￥1097.00').last()).toBeVisible() // 3 × 399 − 100
  await page
    .locator('input[placeholder="请输入您的联系电话"]')
    .or(page.locator('.uni-input-input[type=number]'))
    .last()
    .fill('13800000002')
  await button(page, '提交订单').click()
  await cashier(page, '确认支付')
  await expect(page).toHaveURL(/preview\/result\?flag=true/)
  await expect(page.getByText('￥1097.00')).toBeVisible()
  expect(trade.orders[0]).toMatchObject({
    orderStatus: 200,
    payPrice: 1097,
    redPacketId: 62,
    orderDetail: [{ skuId: 5011, quantity: 3, buyerDeliveryMethodContact: '13800000002' }],
  })
  expect(sandbox.sent(productAddSmOrder)).toHaveLength(1)
})

const refused = { code: 4002, message: '订单未支付' }
test.describe('trouble with a payment never makes a second order', () => {
  test('cancelled, then tried again from the result page', async ({ page, sandbox }) => {
    await startAs(page, 'buyer')
    await toCheckout(page, 502)
    await page.locator('input').locator('visible=true').nth(1).fill('a@b.cn')
    await button(page, '提交订单').click()
    await cashier(page, '取消支付')
    await expect(page.getByText('由于您的微信余额不足或其他原因支付失败')).toBeVisible()
    await button(page, '重新支付').click()
    await cashier(page, '确认支付')
    await expect(page.getByText('支付成功').first()).toBeVisible()
    expect(sandbox.sent(productAddSmOrder)).toHaveLength(1)
  })

  test('paid but never confirmed, then a reload and another try', async ({ page, sandbox }) => {
    await startAs(page, 'buyer')
    await toCheckout(page, 502)
    await page.locator('input').locator('visible=true').nth(1).fill('a@b.cn')
    sandbox.next(payOrderQuery, refused, refused, refused)
    await button(page, '提交订单').click()
    await cashier(page, '确认支付')
    await expect(page.getByText('支付结果确认中，请在订单中查看')).toBeVisible({ timeout: 8000 })
    await page.goBack()
    await page.reload()
    await button(page, '提交订单').click()
    await expect(page).toHaveURL(/flag=true/)
    expect(sandbox.sent(productAddSmOrder)).toHaveLength(1)
    expect(sandbox.sent(orderPayment)).toHaveLength(2)
  })

  test('the answer to the order is lost', async ({ page, sandbox, context }) => {
    await startAs(page, 'buyer')
    await toCheckout(page, 502)
    await page.locator('input').locator('visible=true').nth(1).fill('a@b.cn')
    await context.route(
      '**/addSmOrder',
      async route => {
        await route.fetch()
        await route.abort()
      },
      { times: 1 },
    )
    await button(page, '提交订单').click()
    await expect(page.getByText('网络错误，请稍后重试')).toBeVisible()
    await button(page, '提交订单').click()
    await cashier(page, '确认支付')
    await expect(page).toHaveURL(/flag=true/)
    expect(sandbox.sent(productAddSmOrder)).toHaveLength(1)
  })
})

test('the picked address stays when a red packet is picked after it', async ({ page, sandbox }) => {
  await startAs(page, 'buyer')
  await toCheckout(page, 509)
  await expect(page.getByText('曙光路122号')).toBeVisible()
  await page.evaluate(address => {
    localStorage.setItem('receiving_address', JSON.stringify(address))
    location.hash = '/pages_potential_stores/preview/components/selectRedPacket?redPacketId=0'
  }, book.of[1002]![1])
  await button(page, '取消').click()
  await expect(page.getByText('南山路218号')).toBeVisible()
  await page.getByText('个可用').click()
  await page.getByText('满100元可用').click()
  await button(page, '确定').click()
  await expect(page.getByText('南山路218号')).toBeVisible()
  await page.locator('input[type=number]').locator('visible=true').last().fill('13800000002')
  await button(page, '提交订单').click()
  await cashier(page, '确认支付')
  await expect(page).toHaveURL(/flag=true/)
  expect(sandbox.sent<SmOrderRequest>(productAddSmOrder)).toMatchObject([{ myAddressId: 2, redPacketId: 61 }])
})

test('a seller reprices an unpaid order and answers a refund; the list under the detail follows', async ({ page }) => {
  await startAs(page, 'owner')
  await page.goto('/#/pages_potential_stores/orderManage/orderManage')
  await button(page, '修改单价').click()
  await page.locator('input[type=text], input[type=number]').locator('visible=true').last().fill('259')
  await button(page, '立即修改').click()
  await expect(page.getByText('修改成功')).toBeVisible()
  expect(trade.orders.find(({ orderStatus }) => orderStatus === 100)).toMatchObject({ payPrice: 259 })

  await page.getByText('售后', { exact: true }).click()
  await page.getByText('创建时间').locator('visible=true').first().click()
  await button(page, '同意退款').click()
  await page.getByText('立即退款').click()
  await expect(page.getByText('已退款').first()).toBeVisible()
  await page.goBack()
  await expect(page.getByText('已退款').locator('visible=true').first()).toBeVisible()
})
