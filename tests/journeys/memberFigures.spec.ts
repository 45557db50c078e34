import type { Page } from '@playwright/test'
import * as statistics from '@/api/partners/statistics'
import { now } from '../../sandbox/clock'
import { commissions, commissionsFromSale } from '../../sandbox/partners/commissions'
import { memberOf } from '../../sandbox/partners/members'
import { expect, startAs, test } from './fixture'

const PAGES = '/#/pages_marketing'
const tile = (page: Page, label: string) =>
  page.locator('uni-view.grid > uni-view', { hasText: label }).locator('visible=true').first()

test('an administrator goes from the partners down to the commissions of one member: each page shows the figures of the member who was tapped', async ({
  page,
  sandbox,
}) => {
  memberOf(3101)!.nickName = 'A&B "50%"'
  const sale = { businessNo: 'YD1', title: '会员 年度', price: 100, createTime: now() }
  commissions.entries = [3102, 3104].flatMap(buyer => commissionsFromSale(memberOf(buyer)!, sale))
  await startAs(page, 'admin')
  await page.goto(`${PAGES}/userStatistics/userStatistics?standing=1`)
  await expect(page.getByText('内部合伙人列表')).toBeVisible()
  await page.getByText('A&B "50%"').click()

  // The page lists the people whom the tapped partner has invited, not those whom the administrator has invited.
  await expect(page.getByText('数据中心')).toBeVisible()
  await expect(tile(page, '邀请人数')).toContainText(/\D1$/)
  await expect(tile(page, '产生收益(元)')).toContainText('18')
  await page.getByText('间绑会员').click()
  await expect(tile(page, '邀请人数')).toContainText(/\D1$/)
  await page.getByText('查看详情').locator('visible=true').first().click()
  await expect(page.getByText('间邀用户')).toBeVisible()
  expect(sandbox.sent(statistics.getInvitation).at(-1)).toMatchObject({ type: 2, userId: '3103' })

  await page.goto(`${PAGES}/commissionDetails/commissionDetails?hisId=3103`)
  await expect(page.locator('img[src*="saleroomTypeImg1."]').first()).toBeAttached()
  await page.getByText('自营商品', { exact: true }).click()
  await expect(page.getByText('自营商品(元)详情')).toBeVisible()
  await expect
    .poll(() => sandbox.sent(statistics.getCommissionPageList).at(-1))
    .toMatchObject({ commissionType: 2, userId: '3104' })
})

test('an answer that arrives after the user has changed tabs adds no rows or figures to the new tab', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'partner')
  const kind = JSON.stringify({ title: '自营商品佣金', type: 2, icon: '' })
  const releaseAnswer = sandbox.hold(statistics.getCommissionPageList)
  await page.goto(`${PAGES}/wallet/walletDetails?commissionType=${encodeURIComponent(kind)}`)
  await page.getByText('间绑用户佣金').click()
  await expect(page.getByText('邀请时间').first()).toBeVisible()
  const indirect = await tile(page, '累计收益(元)').innerText()
  releaseAnswer()
  await page.waitForTimeout(300)
  await expect(page.getByText('消费时间')).toHaveCount(0)
  expect(await tile(page, '累计收益(元)').innerText()).toBe(indirect)
})

test('a user without the right to see the figures reads 无权限访问 instead of zeros', async ({ page }) => {
  await startAs(page, 'promoter')
  const routes = [
    'identityData/identityData?standing=2',
    'allCityDetails/allCityDetails',
    'administrator/index/index',
    'administrator/details/details?nav=3',
  ]
  for (const route of routes) {
    await page.goto(`${PAGES}/${route}`)
    await expect(page.getByText('无权限访问').first()).toBeVisible()
    await expect(page.getByText('重试').locator('visible=true')).toHaveCount(0)
    await expect(page.getByText('总佣金(元)').locator('visible=true')).toHaveCount(0)
  }
})
