import type { Page } from '@playwright/test'
import { expect, startAs, test } from './fixture'
import { button, tapPaymentButton, visibleText } from './screen'

const SHOP = '/#/pages_potential_stores/smallpage/smallpage'
const NOTICES = '/#/pages_AIAid/centerMessage/centerMessage'
/** Reads today's number of a tile on the shop's first page. The tile also shows yesterday's. */
async function figure(page: Page, label: string) {
  const tile = page.locator('uni-view.grid > uni-view', { hasText: label }).locator('visible=true').first()
  await expect(tile).toContainText(/\d/)
  return Number((await tile.innerText()).replace(/昨日.*/, '').replace(/[^\d.]/g, ''))
}
/** Starts the app anew and opens the newest notice with this title. */
async function openNotice(page: Page, title: string) {
  await page.goto('about:blank')
  await page.goto(NOTICES)
  await page.locator('#tab-1').click()
  await page.getByText(title, { exact: true }).locator('visible=true').first().click()
}

async function orderAndPay(buyer: Page) {
  await buyer.locator('input[type=number]').locator('visible=true').last().fill('13800000002')
  await button(buyer, '提交订单').click()
  await tapPaymentButton(buyer, '确认支付')
  await expect(buyer).toHaveURL(/flag=true/)
}

test("from the purchase to the review, buyer and seller receive a notice of each step, and the shop's figures follow", async ({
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
  await buyer.goto('/#/pages_potential_stores/preview/preview?buyId=505&type=21&isBuyShop=true')
  await expect(buyer.getByText('购买数量')).toBeVisible()
  await button(buyer, '立即购买').click()
  await orderAndPay(buyer)

  await owner.reload()
  await expect.poll(() => figure(owner, '待发货')).toBe(waiting + 1)
  expect(await figure(owner, '成交数量')).toBe(sold + 1)
  expect(await figure(owner, '成交金额')).toBe(earned + 3200)
  await openNotice(owner, '您有新的订单')
  await expect(visibleText(owner, '沈青禾')).toBeVisible()
  await button(owner, '确认交付').click()
  await owner.locator('.wd-popup').getByText('确认交付', { exact: true }).click()
  await expect(visibleText(owner, '待收货')).toBeVisible()

  await openNotice(buyer, '商家已交付，请确认')
  await button(buyer, '确认完成').click()
  await visibleText(buyer, '确认').click()
  await buyer.locator('textarea').locator('visible=true').fill('仲裁赢了，谢谢周律师')
  await button(buyer, '提交').click()
  await expect(visibleText(buyer, '已完成')).toBeVisible()

  await openNotice(owner, '买家已评价，订单完成')
  await expect(visibleText(owner, '已完成')).toBeVisible()
  await owner.goto(SHOP)
  await expect.poll(() => figure(owner, '待发货')).toBe(waiting)
  await owner.goto('/#/pages_potential_stores/preview/preview?buyId=505&type=21')
  await expect(owner.getByText('仲裁赢了，谢谢周律师')).toBeVisible()
})

test('a product that another shop sells through its business card earns that shop a commission', async ({
  page: buyer,
  other: carrier,
}) => {
  await startAs(carrier, 'professional')
  await carrier.goto('/#/pages_potential_stores/commissionMarket/commissionMarket')
  await carrier.getByText('加带货车').first().click()
  await visibleText(carrier, '带货车').click()
  await button(carrier, '一键带货').click()
  await expect(visibleText(carrier, '暂无数据')).toBeVisible()

  await startAs(buyer, 'buyer')
  await buyer.goto('/#/pages_card/myCard/cardDetail/index?userId=1004&tab=shopList')
  await visibleText(buyer, '合同审查与修改，执业律师一对一').click()
  await button(buyer, '立即购买').click()
  await expect(buyer.getByText('购买数量')).toBeVisible()
  await button(buyer, '立即购买').click()
  await orderAndPay(buyer)

  await carrier.goto('/#/pages_potential_stores/orderManage/orderManage')
  await visibleText(carrier, '代理订单').click()
  await expect(carrier.getByText('佣金：')).toContainText('14.95')
  await expect(carrier.getByText('13800000002')).toHaveCount(0) // only the seller may see the buyer's phone number
})
