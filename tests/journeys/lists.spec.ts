import type { Page } from '@playwright/test'
import { getActivityRedEnvelope } from '@/api/funds'
import { myOrderListForPage } from '@/api/orders/order'
import { expect, startAs, test } from './fixture'
import { logIn, loseNextAnswer } from './prepare'

const ORDERS = '/#/pages_invoice/myOrderPage/myOrderPage'
const shown = (page: Page, text: string) => page.getByText(text, { exact: true }).locator('visible=true')
const orders = (page: Page) => page.locator('.rounded-card', { hasText: '实付款' }).locator('visible=true')

test('a new search empties the list while it loads and begins at the top; the cross in its field brings all rows back', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto(`${ORDERS}?type=5`)
  await expect(shown(page, '评价').first()).toBeInViewport({ ratio: 1 })
  await shown(page, '全部').first().click()
  await expect(orders(page).nth(9)).toBeAttached()
  await orders(page).nth(9).scrollIntoViewIfNeeded()
  await expect(orders(page).nth(10)).toBeAttached()
  await expect.poll(sandbox.quiet).toBe(true)
  const sendAnswer = sandbox.hold(myOrderListForPage)
  await page.locator('input').locator('visible=true').fill('合同')
  await page.locator('.i-lucide-search').locator('visible=true').click()
  await expect(orders(page)).toHaveCount(0)
  sendAnswer()
  await expect(orders(page).first()).toBeInViewport({ ratio: 1 })
  for (const order of await orders(page).all()) await expect(order).toContainText('合同')
  await page.locator('.i-lucide-circle-x').locator('visible=true').click()
  await expect(orders(page).nth(9)).toBeAttached()
})

test('a list that cannot be loaded says why, and loads by itself after the login', async ({ page, sandbox }) => {
  await startAs(page)
  await page.goto(ORDERS)
  await shown(page, '取消').click() // The visitor declines the offer to log in.
  await expect(shown(page, '登录后即可查看')).toBeVisible()
  await expect(page.locator('.uni-modal')).toBeHidden()
  sandbox.next(myOrderListForPage, { code: 4003, message: '订单服务维护中' })
  await logIn(page, 'buyer')
  await expect(page.locator('.px-4', { hasText: '加载失败' })).toContainText('订单服务维护中')
  await loseNextAnswer(page, myOrderListForPage)
  await shown(page, '重试').click()
  await expect(shown(page, '请检查网络后重试')).toBeVisible()
  await shown(page, '重试').click()
  await expect(orders(page).first()).toBeVisible()
})

test('each tab of a list shows its own rows from the top, and the tab on the screen loads again when the user comes back', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_potential_stores/redPacket/myRedPacket')
  await expect(shown(page, '去使用').first()).toBeVisible()
  await shown(page, '不可用').click()
  await expect(shown(page, '去使用')).toHaveCount(0)
  await shown(page, '已使用').last().scrollIntoViewIfNeeded()
  await shown(page, '可用').click()
  await expect(shown(page, '去使用').first()).toBeInViewport({ ratio: 1 })
  await shown(page, '不可用').click()
  await expect(shown(page, '已使用').first()).toBeInViewport({ ratio: 1 })
  await expect.poll(sandbox.quiet).toBe(true)
  const before = sandbox.sent(getActivityRedEnvelope).length
  await shown(page, '查看详情').first().click()
  await expect(shown(page, '红包详情')).toBeVisible()
  await page.goBack()
  await expect.poll(() => sandbox.sent(getActivityRedEnvelope).slice(before)).toMatchObject([{ type: 2 }])
  await expect(shown(page, '已使用').first()).toBeVisible()
})
