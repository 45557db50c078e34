import type { Page } from '@playwright/test'
import {
  type SpecificationDraft,
  addMarketingCart,
  countListItems,
  productDrafts,
  productList,
  productSharePage,
  saveProductsPrices,
  saveProductsStocks,
} from '@/api/shop/product'
import { serviceOf } from '../../sandbox/shopping/catalogue'
import { skusOf } from '../../sandbox/shopping/products'
import { upload } from '../../sandbox/storage'
import { dragTile, createPictureFile } from './album'
import { expect, startAs, test } from './fixture'
import { button, field } from './screen'

const shown = (page: Page, text: string | RegExp) => page.getByText(text, { exact: true }).locator('visible=true')
const buttons = (page: Page, text: string) => page.locator('uni-button', { hasText: text }).locator('visible=true')
/** The card of a product in a list. */
const card = (page: Page, name: string) =>
  page.locator('.rounded-card', { hasText: name }).locator('visible=true').first()
const act = (page: Page, name: string, action: string) =>
  card(page, name).locator('uni-button', { hasText: action }).click()

test('several quick taps change the stock once; a new price is shown in the list and to the buyer', async ({
  page,
  sandbox,
}) => {
  const stock = () => skusOf(serviceOf(5122)!)[0]!.stockNum
  await startAs(page, 'owner')
  await page.goto('/#/pages_potential_stores/myPublish/myPublish')
  await act(page, '企业法律顾问', '改库存')
  const field = page.locator('input').locator('visible=true').first()
  await field.fill('5')
  await button(page, '确认').evaluate((save: HTMLElement) => {
    save.click()
    save.click()
  })
  await expect(shown(page, '修改成功')).toBeVisible()
  // The user taps 确认 once more, just before the page closes.
  await button(page, '确认').evaluate((save: HTMLElement) => save.click())
  await expect(card(page, '企业法律顾问')).toContainText('库存：41')
  expect(sandbox.sent(saveProductsStocks)).toHaveLength(1)

  // The platform changes the stock of the product, but its answer is lost.
  await act(page, '企业法律顾问', '改库存')
  await field.fill('5')
  sandbox.next(saveProductsStocks, {
    http: 500,
    when: () => !!(serviceOf(5122)!.record!.skus[0]!.stockNum += 5),
  })
  await button(page, '确认').click()
  await expect(shown(page, '请核对当前库存')).toBeVisible()
  await expect(shown(page, '当前库存：46')).toBeVisible()
  await expect(field).toHaveValue('')
  await button(page, '确认').click()
  await expect(shown(page, '我的服务管理')).toBeVisible()
  expect(stock()).toBe(46)

  // After the user has typed 0, a tap on 确认 only corrects the price. It must not save the price at once.
  await act(page, '企业法律顾问', '改价格')
  await field.fill('0')
  await button(page, '确认').click()
  await expect(shown(page, '设置的价格最小值为0.01')).toBeVisible()
  await page.waitForTimeout(500)
  expect(sandbox.sent(saveProductsPrices)).toEqual([])
  await field.fill('500')
  await page
    .locator('uni-view', { hasText: /^折扣\/满减$/ })
    .locator('.wd-switch')
    .last()
    .click()
  await shown(page, '满减').click()
  await page.locator('input').locator('visible=true').nth(1).fill('100')
  await page.locator('input').locator('visible=true').nth(2).fill('101')
  await button(page, '确认').click()
  await expect(shown(page, '满减折扣中的订单金额必须大于减免金额').last()).toBeVisible()
  await page.locator('input').locator('visible=true').nth(2).fill('10')
  // The member who provides the service gets a fixed commission, which is too high for the lower price.
  const { productExecutor } = serviceOf(5122)!.record!
  Object.assign(productExecutor, { executorId: 1003, commissionAmount: 251, commissionPercentage: null })
  await button(page, '确认').click()
  await expect(shown(page, '负责人提成的固定提成取值范围为最低价格的1%-50%，请先改提成')).toBeVisible()
  productExecutor.commissionAmount = '250'
  await button(page, '确认').click()
  await expect(card(page, '企业法律顾问')).toContainText('满100减10')
  await expect(card(page, '企业法律顾问')).toContainText('500')
  await card(page, '企业法律顾问').getByText('企业法律顾问').click()
  await expect(page).toHaveURL(/preview\?buyId=5122/)
  await expect(page.getByText('500').locator('visible=true').first()).toBeVisible()
})

test('when a product is taken off sale, the list shows each of the others once; a late answer of another tab does not replace it', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'owner')
  await page.goto('/#/pages_potential_stores/myPublish/myPublish')
  await shown(page, '在售(25)').waitFor()
  await act(page, '仲裁答辩状代写', '下架')
  await expect(page.locator('.wd-popup', { hasText: '确定下架该服务吗?' })).toContainText('仲裁答辩状代写')
  let answer = () => {}
  sandbox.next(productList, { after: new Promise<void>(done => (answer = done)) })
  await page.getByText('确认', { exact: true }).click()
  await expect(card(page, '仲裁答辩状代写')).toHaveCount(0) // although the list is still loading
  answer()
  await expect(shown(page, '在售(24)')).toBeVisible()
  await expect(buttons(page, '改价格')).toHaveCount(10)
  await expect(shown(page, '没有更多了')).toHaveCount(0)
  await shown(page, '展开更多').click()
  await expect(buttons(page, '改价格')).toHaveCount(20)
  await shown(page, '展开更多').click()
  await expect(buttons(page, '改价格')).toHaveCount(24)
  await expect(shown(page, '没有更多了')).toBeVisible()

  sandbox.next(productDrafts, { after: new Promise(done => setTimeout(done, 800)) })
  await shown(page, '草稿(0)').click()
  await shown(page, '在售(24)').click()
  await expect(buttons(page, '改价格')).toHaveCount(10)
  await page.waitForTimeout(1000)
  await expect(shown(page, '暂无草稿')).toHaveCount(0)

  await page.locator('.i-lucide-search').click()
  await page.locator('input').fill(' 合同 ')
  await page.locator('input').press('Enter')
  await expect(buttons(page, '改价格')).toHaveCount(4)
  expect(sandbox.sent<{ keyword: string }>(productList).at(-1)!.keyword).toBe('合同')
  await expect(shown(page, '在售(24)')).toBeVisible() // The search doesn't change the name and the number on the tab.
  expect(sandbox.sent(countListItems).length).toBeGreaterThan(2)
})

test('products to resell: only selected products that the list shows are taken over, and a double tap adds a product once', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'owner')
  await page.goto('/#/pages_potential_stores/commissionMarket/commissionMarket')
  await expect(buttons(page, '加带货车')).not.toHaveCount(0)
  const productCount = await buttons(page, '加带货车').count()
  // The user adds two products quickly, the first one with a double tap.
  sandbox.next(addMarketingCart, { after: new Promise(done => setTimeout(done, 500)) })
  await buttons(page, '加带货车').first().dblclick()
  await buttons(page, '加带货车').nth(1).click()
  await expect(buttons(page, '加带货车')).toHaveCount(productCount - 2)
  expect(sandbox.sent(addMarketingCart)).toHaveLength(2)
  await shown(page, '带货车').last().click()
  await expect(buttons(page, '一键带货')).toHaveCount(10)
  await shown(page, '批量').click()
  await button(page, '批量带货').click()
  await expect(shown(page, '请先选择商品')).toBeVisible()
  await page.getByText('已选').click()
  await expect(page.getByText('10/10')).toBeVisible()
  await page.locator('.i-lucide-search').click()
  await page.locator('input').fill('申报')
  await page.locator('input').press('Enter')
  await expect(buttons(page, '一键带货')).toHaveCount(1)
  await button(page, '批量带货').click()
  await expect(shown(page, '带货成功')).toBeVisible()
  await expect(shown(page, '暂无数据')).toBeVisible()
  await page.locator('.i-lucide-circle-x').click()
  await expect(buttons(page, '一键带货').nth(9)).toBeVisible()
  await expect(page.getByText('增值税申报')).toHaveCount(0)

  await shown(page, '我的带货').click()
  await expect(buttons(page, '立即下架')).not.toHaveCount(0)
  const sendAnswer = sandbox.hold(productSharePage)
  await shown(page, '已下架').click()
  await expect(buttons(page, '删除')).toHaveCount(0) // While the products off sale are loading, the products on sale must not appear with the button 删除.
  sendAnswer()
  await expect(buttons(page, '删除')).toHaveCount(2)
  await shown(page, '在售').click()
  await act(page, '增值税申报', '立即下架')
  await expect(card(page, '增值税申报')).toHaveCount(0)
  await button(page, '去佣金市场').click()
  // The button must open the market, not the list of products to resell.
  await expect(shown(page, '佣金市场')).toBeVisible()
})

test('a value of a specification can be dragged to the end of a long list', async ({ page }) => {
  const values = Array.from({ length: 39 }, (_, index) => `${index + 1}号`)
  const specifications: SpecificationDraft = {
    specifications: [{ specification: '尺寸', options: values.map(value => ({ value })) }],
    skus: [],
  }
  await startAs(page, 'owner')
  await page.addInitScript(
    text => self === top && localStorage.setItem('specifications', text),
    JSON.stringify(specifications),
  )
  await page.goto('/#/pages_potential_stores/specification/specification?id=121&draftId=null&editId=null')
  await page.getByText('排序').locator('visible=true').first().click()
  const tile = (name: string) => page.locator('uni-movable-view', { hasText: new RegExp(`^${name}$`) })
  await dragTile(page, tile('2号'), button(page, '完成'), 4000)
  await expect(tile('39号')).toBeInViewport()
  await button(page, '完成').click()
  const names = field(page, '请输入规格名称')
  await expect(names.last()).toHaveValue('2号')
})

test('prices and pictures stay with their values when another value is deleted', async ({ page, sandbox }) => {
  await startAs(page, 'owner')
  await page.goto('/#/pages_potential_stores/specification/specification?id=110&draftId=null&editId=null')
  const names = field(page, '请输入规格名称')
  await names.fill('保密')
  await buttons(page, '自定义').first().click()
  await names.nth(1).fill('红,蓝')
  await buttons(page, '自定义').first().click()
  await names.nth(2).fill('蓝')
  await buttons(page, '自定义').last().click()
  await names.nth(3).fill('急')

  // The picture of the second value is still being uploaded when the user deletes the first value.
  const finishUpload = sandbox.hold(upload)
  await page.locator('.i-lucide-camera').nth(1).click()
  const chooser = page.waitForEvent('filechooser')
  await page.getByText('从相册选择').locator('visible=true').click()
  await (await chooser).setFiles([createPictureFile('red')])
  await page.locator('[id^="field-v"] .i-lucide-x').first().click()

  const settings = page.locator('[id^="field-v"] .grid input')
  await settings.nth(0).fill('10')
  await settings.nth(1).fill('3')
  await button(page, '预览').click()
  const preview = page.locator('.wd-popup').locator('visible=true')
  await preview.getByText('蓝', { exact: true }).click()
  await preview.locator('input').nth(0).fill('20')
  await preview.locator('input').nth(1).fill('4')
  await button(page, '关闭').click()
  await button(page, '保存').click()
  await expect(shown(page, '图片正在上传中，请稍等~')).toBeVisible()
  finishUpload()
  await expect(page.locator('[id^="field-v"] uni-image')).not.toHaveCount(0)
  await button(page, '保存').click()
  await expect(page).not.toHaveURL(/specification/)

  const record = await page.evaluate(() => localStorage.getItem('specifications'))
  const { skus, specifications } = JSON.parse(record!) as SpecificationDraft
  expect(
    skus.map(({ price, stockNum, properties }) => [price, stockNum, ...properties.map(({ value }) => value)]),
  ).toEqual([
    [10, 3, '红,蓝', '急'],
    [20, 4, '蓝', '急'],
  ])
  expect(specifications[0]!.options.map(({ pic }) => !!pic)).toEqual([true, false])
})
