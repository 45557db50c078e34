import type { Page } from '@playwright/test'
import { queryMyStore } from '@/api/basics'
import { deleteUserBrowseHistory, getAllBrowsingHistory } from '@/api/library/kept'
import { praise } from '@/api/works/works'
import { userAttentionYxAdd } from '@/api/writing/document'
import { interactionsOfUser } from '../../sandbox/interactions'
import { expect, startAs, test } from './fixture'
import { visibleText } from './screen'

const PROFILE_TAB = '/#/pages_first_one/AllHomeIndex/AllHomeIndex?index=4'
const pageOf = (page: Page, path: string) => page.locator(`uni-page[data-page="${path}"]`)
const tile = (page: Page, text: string) =>
  page.getByText(text).locator('visible=true').locator('xpath=ancestor::uni-view[contains(@class,"shadow-card")]')
/** The page requests the user's shop several times. So the sandbox needs one answer for each request. */
const shopAnswers = (data: object) => Array.from({ length: 9 }, () => ({ code: 200, data }))
const toBottom = async (page: Page) => {
  await page.getByText('平台客服').hover()
  await page.mouse.wheel(0, 20000)
}

test('in the list 收藏, a double tap on a heart likes the work once, and a service that the user no longer saves disappears', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto(PROFILE_TAB)
  await page.getByText('收藏', { exact: true }).click()
  const work = tile(page, '西湖边的第一场雪')
  sandbox.next(praise, { code: 500, message: '系统错误' })
  await work.locator('.i-lucide-heart').click()
  await expect.poll(sandbox.quiet).toBe(true)
  await expect(work).toContainText('18')
  await work.locator('.i-lucide-heart').dblclick()
  await expect(work.locator('.i-solid-heart')).toBeVisible()
  await expect(work).toContainText('19')
  expect(sandbox.sent(praise)).toHaveLength(2)
  expect(sandbox.sent(praise)[1]).toEqual({ status: 0, target: 700, type: 19 })
  await expect(pageOf(page, 'pages_first_one/videoList/videoList')).toHaveCount(0)

  await page.getByText('小规模公司代理记账').click()
  await pageOf(page, 'pages_potential_stores/preview/preview').locator('.i-solid-star.text-brand').click()
  await expect(page.getByText('取消收藏').or(page.locator('.i-lucide-star')).first()).toBeVisible()
  await page.goBack()
  await expect(page.getByText('小规模公司代理记账')).toHaveCount(0)
  await expect(work).toBeVisible()
})

test('deleted entries of the history disappear, and scrolling on skips none of the others', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto(PROFILE_TAB)
  await page.getByText('历史', { exact: true }).click()
  await page.getByText('编辑').click()
  await page.getByText('删除', { exact: true }).click()
  await page.getByText('确认', { exact: true }).click()
  await expect(page.getByText('请选择需要删除的历史记录')).toBeVisible()
  expect(sandbox.sent(deleteUserBrowseHistory)).toEqual([])

  const chosen = [501, 700, 701]
    .map(target => interactionsOfUser('see', 1002).find(mark => mark.target === target)!.id)
    .join()
  // While the user edits the list, an element with a check mark covers each tile. A tap on it selects the tile and doesn't open it.
  for (const text of ['合同审查与修改', '西湖边的第一场雪', '新做的茶叶包装'])
    await tile(page, text).locator('xpath=following-sibling::*').click()
  await page.getByText('删除', { exact: true }).click()
  await page.getByText('确认', { exact: true }).click()
  await expect(page.getByText('删除成功')).toBeVisible()
  await expect(page.getByText('合同审查与修改').locator('visible=true')).toHaveCount(0)
  expect(sandbox.sent(deleteUserBrowseHistory)).toEqual([{ ids: chosen, isDeleteAll: false, dataType: '' }])
  await expect(async () => {
    await toBottom(page)
    await expect(page.getByText('没有更多数据了')).toBeVisible({ timeout: 300 })
  }).toPass()
  await expect(page.locator('.i-lucide-heart')).toHaveCount(7) // two of the nine works have been deleted
  await expect(page.getByText('￥').locator('visible=true')).toHaveCount(8)

  await page.getByText('作品', { exact: true }).last().click()
  await page.getByText('编辑').click()
  await page.getByText('删除全部').click()
  await page.getByText('确认', { exact: true }).click()
  await expect(page.getByText('暂无历史')).toBeVisible()
  await page.getByText('全部', { exact: true }).click()
  await expect(page.getByText('门店开业海报设计').locator('visible=true')).toBeVisible()
  expect(sandbox.sent<{ dataType: string }>(getAllBrowsingHistory).at(-1)).toMatchObject({ dataType: '' })
})

test('我的小店 does not open a shop that the platform has closed, but says so', async ({ page, sandbox }) => {
  sandbox.next(queryMyStore, ...shopAnswers({ storeStatus: 23 }))
  await startAs(page, 'owner')
  await page.goto(PROFILE_TAB)
  await expect(page.getByText('开店赢现金')).toBeVisible()
  await page.getByText('我的小店').locator('visible=true').click()
  await page.getByText('已知悉').click()
  await expect(page.getByText('工作台')).toBeHidden()
})

test('a double tap on 我的小店 opens the payment page once when the shop is not paid for yet', async ({
  page,
  sandbox,
}) => {
  sandbox.next(queryMyStore, ...shopAnswers({ storeStatus: 0, subStatus: 0, storeId: 7, orderId: 9 }))
  await startAs(page, 'buyer')
  await page.goto(PROFILE_TAB)
  await page.getByText('我的小店').locator('visible=true').dblclick()
  await expect(page).toHaveURL(/openShop\/shopStatus\?status=2&storeId=7&orderId=9/)
  await expect(pageOf(page, 'pages_shop/openShop/shopStatus')).toHaveCount(1)
})

test('a refused request to follow a user changes nothing, the next one counts, and 私信 opens the chat with that user', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_first_one/userPage/userMyhome?userId=1102')
  const button = (text: string) => page.locator('uni-button', { hasText: text })
  sandbox.next(userAttentionYxAdd, { code: 4000, message: '操作太频繁' })
  await button('关注').click()
  await expect(page.getByText('操作太频繁')).toBeVisible()
  await expect(button('已关注')).toHaveCount(0)
  await button('关注').click()
  await expect(button('已关注')).toBeVisible()
  await page.reload()
  await expect(button('相互关注')).toBeVisible()
  await button('私信').click()
  await expect(page).toHaveURL(/msgdialogue\?toUserType=1/)
  expect(await page.evaluate(() => localStorage.getItem('vals'))).toContain('顾南乔')
})

test('each address of a user page shows its own user, also when another user page is open and after going back', async ({
  page,
}) => {
  const user = (id: number) => `/#/pages_first_one/userPage/userMyhome?userId=${id}`
  await startAs(page, 'buyer')
  await page.goto(user(1102))
  await expect(visibleText(page, '顾南乔')).toBeVisible()
  await page.goto(user(1103))
  await expect(visibleText(page, '许一诺')).toBeVisible()
  await page.goto('/#/pages_general/aboutUs/aboutUs')
  await expect(visibleText(page, '公司信息')).toBeVisible()
  await page.goto(user(1102))
  await expect(visibleText(page, '顾南乔')).toBeVisible()
  await page.goBack()
  await expect(visibleText(page, '公司信息')).toBeVisible()
  await page.goBack()
  await expect(visibleText(page, '许一诺')).toBeVisible()
})

test('a visitor who taps 历史 is offered the login, and no history is requested', async ({ page, sandbox }) => {
  await startAs(page)
  await page.goto(PROFILE_TAB)
  await page.getByText('历史', { exact: true }).click()
  await page.getByText('取消', { exact: true }).click()
  await page.getByText('点击登录').click()
  await expect(pageOf(page, 'pages_first_one/login/login')).toBeVisible()
  expect(sandbox.sent(getAllBrowsingHistory)).toEqual([])
})
