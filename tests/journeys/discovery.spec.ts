import type { Page } from '@playwright/test'
import { type NetworkListQuery, type ServiceListQuery, smHomeFindProducts, userNetworkList } from '@/api/home/home'
import { getChildrenType } from '@/api/shop/product'
import { expect, startAs, test } from './fixture'
import { button } from './screen'

const AREA = '/#/pages_first_one'
const visible = (page: Page, text: string) => page.getByText(text, { exact: true }).locator('visible=true').first()
const prices = async (page: Page) =>
  (
    await page
      .locator('.shadow-card .text-price')
      .filter({ hasText: /^\s*[¥￥]/ })
      .locator('visible=true')
      .allInnerTexts()
  ).map(text => Number(text.replace(/[^\d.]/g, '')))

test('services are filtered by category, price, time and distance; choosing the whole country removes the distance', async ({
  page,
  context,
  sandbox,
}) => {
  const city = (name: string) => page.locator('.city', { hasText: name }).first()
  const last = () => sandbox.sent<ServiceListQuery>(smHomeFindProducts).at(-1)!
  await context.grantPermissions(['geolocation'])
  await context.setGeolocation({ latitude: 30.25, longitude: 120.2 })
  await startAs(page, 'buyer')
  await page.goto(`${AREA}/lookForConnections/lookForConnections`)
  await visible(page, '设计').click()
  await expect(page.getByText('品牌标志设计')).toBeVisible()
  await expect(page.getByText('合同审查与修改').locator('visible=true')).toHaveCount(0)

  await visible(page, '价格').click()
  await expect.poll(() => prices(page)).toMatchObject({ 0: 88, length: 9 })
  await visible(page, '价格').click()
  await expect.poll(() => prices(page)).toMatchObject({ 0: 2600, length: 9 })

  await visible(page, '筛选').click()
  const [min, max] = [page.locator('input').first(), page.locator('input').nth(1)]
  await min.fill('3000')
  await max.fill('100')
  await button(page, '确定').click()
  await expect(page.getByText('最高价不能低于最低价')).toBeVisible()
  await max.fill('')
  await min.fill('100')
  await visible(page, '30天内').click()
  await button(page, '确定').click()
  await expect(visible(page, '最低价￥100')).toBeVisible()
  expect(last()).toMatchObject({
    minPrice: '100',
    maxPrice: '',
    publishTime: 30,
    categoryId: '12',
    sidx: 'price',
    order: 'desc',
  })

  await visible(page, '全国').click()
  await city('杭州市').click()
  await visible(page, '附近').click()
  await visible(page, '5km').click()
  await expect.poll(last).toMatchObject({ city: '330100', searchScope: 5000 })
  await visible(page, '杭州市').click()
  await city('全国').click()
  await expect.poll(last).not.toHaveProperty('city')
  expect(last()).not.toHaveProperty('searchScope')
})

test("a subcategory shows only its services, and its parent's tab shows all; a category that fails to load shows no subcategories of another", async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto(`${AREA}/findServicesSecondaryPage/findServicesSecondaryPage?sortShow=true`)
  const sheet = page.locator('.wd-popup').locator('visible=true')
  await sheet.getByText('法律').click()
  await sheet.getByText('仲裁').click()
  sandbox.next(getChildrenType, { code: 500 })
  await sheet.getByText('影像').click()
  await expect(sheet.getByText('仲裁')).toHaveCount(0)
  await expect(sheet.getByText('请选择分类')).toBeVisible()
  await sheet.getByText('法律').click()
  await sheet.getByText('仲裁').click()
  await button(page, '确定').click()
  await expect(page.getByText('合同审查与修改')).toHaveCount(0)
  await expect(page.getByText('劳动仲裁全程代理')).toBeVisible()
  await visible(page, '法律').click()
  await expect(page.getByText('合同审查与修改')).toBeVisible()
  await visible(page, '推荐').click()
  await expect(page.getByText('门店开业海报设计')).toBeVisible()
  expect(sandbox.sent(smHomeFindProducts).at(-1)).not.toHaveProperty('categoryId')
})

test('people are sorted by credit score; a card opens once, and going back does not load the list again', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto(`${AREA}/lookForConnections/lookForConnections?tabs=1`)
  const sorts = () =>
    sandbox.sent<NetworkListQuery>(userNetworkList).map(({ orderType, orderBy }) => `${orderType} ${orderBy}`)
  for (const [tap, sort] of [
    ['信用分', '2 ASC'],
    ['信用分', '2 DESC'],
    ['新发布', '1 DESC'],
    ['综合', '0 DESC'],
  ] as const) {
    await page.locator('uni-view.tap').filter({ hasText: tap }).first().click()
    await expect.poll(() => sorts().at(-1)).toBe(sort)
  }
  await expect.poll(sandbox.quiet).toBe(true)
  const before = sorts().length
  await button(page, '认识TA').first().click()
  await expect(page.locator('uni-page[data-page="pages_card/myCard/cardDetail/index"]')).toHaveCount(1)
  await page.goBack()
  await expect(visible(page, '人脉中心')).toBeVisible()
  expect(sorts()).toHaveLength(before)

  await page.getByText('人脉中心').hover()
  await page.mouse.wheel(0, 1200)
  await expect(page.getByText('推荐人脉')).not.toBeInViewport()
  await page.locator('.i-lucide-arrow-up-to-line').click()
  await expect(page.getByText('推荐人脉')).toBeInViewport()
})
