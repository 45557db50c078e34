import { getProductVisitorData, getTradingStatement } from '@/api/shop/report'
import { expect, startAs, test } from './fixture'

test('the figures belong to the chosen period, also when the answers for another period are late or fail', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'owner')
  await page.goto('/#/pages_shop/dataCenter/dataCenter?index=2')
  await expect(page.getByText('成交额')).toBeVisible()
  // Wait for the request, because the labels are shown before the figures.
  await expect.poll(() => sandbox.sent(getTradingStatement)).toHaveLength(1)
  const answer = sandbox.hold(getTradingStatement)
  sandbox.next(getTradingStatement, { http: 500 })
  await page.getByText('月报').click()
  // Wait until the request for 月报 has been sent. Otherwise it could receive the failure that the test has prepared for the request for 日报.
  await expect.poll(() => sandbox.sent(getTradingStatement)).toHaveLength(2)
  await page.getByText('日报').click()
  answer()
  await expect(page.getByText('加载失败，点此重试')).toBeVisible()
  await expect.poll(sandbox.quiet).toBe(true)
  await expect(page.getByText('成交额')).toHaveCount(0)
  await page.getByText('加载失败，点此重试').click()
  await expect(page.getByText('0.00元').first()).toBeVisible()
  expect(sandbox.sent(getTradingStatement).map(body => (body as { type: number }).type)).toEqual([5, 4, 2, 2])
})

test('choosing another ranking resets the period to all time; a product opens the visitors behind its figures', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'owner')
  await page.goto('/#/pages_shop/dataCenter/dataCenter?index=3')
  await page.getByText('7日').click()
  await page.getByText('访客榜').click()
  await expect.poll(() => sandbox.sent(getProductVisitorData)).toEqual([{ type: 5 }])
  await page.getByText('数据详情').first().click()
  await page.getByText('成交额').locator('visible=true').click()
  await expect(page.getByText(/^\+\d/).first()).toBeVisible()
})
