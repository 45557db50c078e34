import type { Page } from '@playwright/test'
import { expect, startAs, test } from './fixture'
import { button, cashier, seen } from './screen'

const SHOP = '/#/pages_potential_stores/smallpage/smallpage'
const ORDERS = '/#/pages_AIAid/centerMessage/centerMessage'
/** A figure of the shop's first page, without that of yesterday. */
async function figure(page: Page, label: string) {
  const tile = page.locator('uni-view.grid > uni-view', { hasText: label }).locator('visible=true').first()
  await expect(tile).toContainText(/\d/)
  return Number((await tile.innerText()).replace(/昨日.*/, '').replace(/[^\d.]/g, ''))
}
/** Opens the newest notice about an order. */
async function hear(page: Page, title: string) {
  await page.goto('about:blank')
  await page.goto(ORDERS)
  await page.locator('#tab-1').click()
  await page.getByText(title, { exact: true }).locator('visible=true').first().click()
}

async function orderAndPay(buyer: Page) {
  await buyer.locator('input[type=number]').locator('visible=true').last().fill('13800000002')
  await button(buyer, '提交订单').click()
  await cashier(buyer, '确认支付')
  await expect(buyer).toHaveURL(/flag=true/)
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
  await buyer.goto('/#/pages_potential_stores/preview/preview?buyId=505&type=21&isBuyShop=true')
  await expect(buyer.getByText('购买数量')).toBeVisible()
  await button(buyer, '立即购买').click()
  await orderAndPay(buyer)

  await owner.reload()
  await expect.poll(() => figure(owner, '待发货')).toBe(waiting + 1)
  expect(await figure(owner, '成交数量')).toBe(sold + 1)
  expect(await figure(owner, '成交金额')).toBe(earned + 3200)
  await hear(owner, '您有新的订单')
  await expect(seen(owner, '沈青禾')).toBeVisible()
  await button(owner, '确认交付').click()
  await owner.locator('.wd-popup').getByText('确认交付', { exact: true }).click()
  await expect(seen(owner, '待收货')).toBeVisible()

  await hear(buyer, '商家已交付，请确认')
  await button(buyer, '确认完成').click()
  await seen(buyer, '确认').click()
  await buyer.locator('textarea').locator('visible=true').fill('仲裁赢了，谢谢周律师')
  await button(buyer, '提交').click()
  await expect(seen(buyer, '已完成')).toBeVisible()

  await hear(owner, '买家已评价，订单完成')
  await expect(seen(owner, '已完成')).toBeVisible()
  await owner.goto(SHOP)
  await expect.poll(() => figure(owner, '待发货')).toBe(waiting)
  await owner.goto('/#/pages_potential_stores/preview/preview?buyId=505&type=21')
  await expect(owner.getByText('仲裁赢了，谢谢周律师')).toBeVisible()
})

test('a product that another shop carries is sold from its card, and earns that shop a commission', async ({
  page: buyer,
  other: carrier,
}) => {
  await startAs(carrier, 'professional')
  await carrier.goto('/#/pages_potential_stores/commissionMarket/commissionMarket')
  await carrier.getByText('加带货车').first().click()
  await seen(carrier, '带货车').click()
  await button(carrier, '一键带货').click()
  await expect(seen(carrier, '暂无数据')).toBeVisible()

  await startAs(buyer, 'buyer')
  await buyer.goto('/#/pages_card/myCard/cardDetail/index?userId=1004&tab=shopList')
  await seen(buyer, '合同审查与修改，执业律师一对一').click()
  await button(buyer, '立即购买').click()
  await expect(buyer.getByText('购买数量')).toBeVisible()
  await button(buyer, '立即购买').click()
  await orderAndPay(buyer)

  await carrier.goto('/#/pages_potential_stores/orderManage/orderManage')
  await seen(carrier, '代理订单').click()
  await expect(carrier.getByText('佣金：')).toContainText('14.95')
  await expect(carrier.getByText('13800000002')).toHaveCount(0) // the buyer is the seller's to reach
})
