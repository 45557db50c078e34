import type { Page } from '@playwright/test'
import { addTask } from '@/api/team'
import { expect, startAs, test } from './fixture'
import { tapBackArrow, button, visibleText } from './screen'

// These tests check how forms keep unsaved texts, and how they point out missing fields.

const HOME = '/#/pages_first_one/AllHomeIndex/AllHomeIndex'
const TASKS = '/#/pages_potential_stores/taskManager/taskManager'
const S = '/#/pages_potential_stores'
const question = '修改还没有保存，确定离开吗？'

test('a new task keeps its text when the user goes back, until it is published', async ({ page, sandbox }) => {
  await startAs(page, 'owner')
  await page.goto(TASKS)
  const title = page.locator('textarea').locator('visible=true').first()
  const open = async () => {
    await page.locator('.i-lucide-plus').locator('visible=true').click()
    await expect(button(page, '确定添加')).toBeVisible()
  }
  await open()
  await title.fill('季度总结')
  await page.waitForTimeout(200) // Wait, because a field reports its text only ten times a second.
  await tapBackArrow(page)
  await expect(button(page, '确定添加')).toHaveCount(0)
  await open()
  await expect(title).toHaveValue('季度总结')
  await button(page, '确定添加').click()
  await expect(visibleText(page, '1.季度总结')).toBeVisible()
  expect(sandbox.sent(addTask)).toMatchObject([{ taskTitle: '季度总结' }])
  await open()
  await expect(title).toHaveValue('')
})

test('a text that was sent in one window of the browser disappears in the others, unless it was changed there', async ({
  page,
  context,
  edition,
}) => {
  test.skip(edition === 'phone', 'a phone has one window')
  await startAs(page, 'owner')
  const form = `${S}/addTask/addTask`
  const title = (window: Page) => window.locator('textarea').first()
  await page.goto(form)
  await title(page).fill('季度总结')
  const [unchanged, changed] = [await context.newPage(), await context.newPage()]
  for (const window of [unchanged, changed]) {
    await window.goto(form)
    await expect(title(window)).toHaveValue('季度总结')
  }
  await title(changed).fill('年度总结')
  await button(page, '确定添加').click()
  await expect(title(unchanged)).toHaveValue('')
  await expect(title(changed)).toHaveValue('年度总结')
})

test("leaving a form with unsaved changes asks first, by the arrow, the phone's back key and 取消", async ({
  page,
}) => {
  await startAs(page, 'owner')
  await page.goto(`${S}/bankCard/bankCard?index=2`)
  await page.getByText('编辑', { exact: true }).first().click()
  await expect(button(page, '提交保存')).toBeVisible()
  const mobile = page.locator('input').locator('visible=true').last()
  await mobile.fill('13900000003')
  await page.waitForTimeout(200)
  await tapBackArrow(page)
  await expect(visibleText(page, question)).toBeVisible()
  await visibleText(page, '取消').click()
  await expect(mobile).toHaveValue('13900000003')
  await page.goBack()
  await expect(visibleText(page, question)).toBeVisible()
  await visibleText(page, '确认').click()
  await expect(button(page, '提交保存')).toHaveCount(0)

  await page.goto(`${S}/addTask/addTask?id=7001`)
  await page.locator('textarea').locator('visible=true').first().fill('季度总结')
  await page.waitForTimeout(200)
  await button(page, '取消').click()
  await expect(visibleText(page, question)).toBeVisible()
})

test('a form that the user has not changed can be left without a question, though the app has filled it in', async ({
  page,
  sandbox,
}) => {
  test.slow()
  await startAs(page, 'owner')
  await page.goto(HOME)
  await page.evaluate(() => {
    localStorage.setItem('changePriceIds', '[501]')
    localStorage.setItem('changeInventoryIds', '[501]')
  })
  const forms = {
    [`${S}/addTask/addTask?id=7001`]: '确定修改',
    [`${S}/addBankCard/addBankCard?id=602`]: '提交保存',
    [`${S}/bankCard/bankCard?index=1`]: '修改绑定信息',
    [`${S}/accountFunds/components/withdraw/withdraw?storeId=301&bankNameAndTailNumber=支付宝`]: '确认提现',
    [`${S}/editShopInfo/price`]: '确认',
    [`${S}/editShopInfo/inventory`]: '确认',
    [`${S}/specification/specification?id=110&draftId=null&editId=null`]: '保存',
    '/#/pages_invoice/professional/publishWork/publishWork?editId=605&back=true': '提交审核',
  }
  for (const [address, action] of Object.entries(forms)) {
    await page.goto(address)
    await expect(button(page, action)).toBeVisible()
    await expect.poll(sandbox.quiet).toBe(true)
    await tapBackArrow(page)
    await expect(page, address).toHaveURL(/AllHomeIndex/)
  }
})

test('the first missing field of a long form is named, marked and scrolled into view', async ({ page }) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_shop/fastOpenShop/fastOpenShop')
  await page.locator('input').locator('visible=true').first().fill('青禾设计小店')
  await page.locator('textarea').locator('visible=true').first().fill('十年产品设计经验')
  const times = page.locator('#field-times')
  await expect(times).not.toBeInViewport({ ratio: 1 })
  await button(page, '立即开通').click()
  await expect(visibleText(page, '请至少添加一个工作时段!')).toBeVisible()
  await expect(times).toHaveClass(/marked/)
  await expect(times).toBeInViewport({ ratio: 1 })
  await button(page, '增加工作时段').click()
  await button(page, '知道了').click()
  await expect(times).not.toHaveClass(/marked/)
})
