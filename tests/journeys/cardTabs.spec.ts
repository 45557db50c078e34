import type { Page } from '@playwright/test'
import { getSubscriptAppList, topGoodsInfo } from '@/api/card'
import { disAppuserSubscribe, packageSubscript } from '@/api/home/apps'
import { originalWorksList } from '@/api/works/works'
import { createPictureFile, pickFromAlbum } from './album'
import { expect, startAs, test } from './fixture'
import { button } from './screen'

const card = (query: string) => `/#/pages_card/myCard/cardDetail/index?${query}`
const tile = (page: Page, text: string) => page.locator('uni-view.shadow-card', { hasText: text }).last()
const screen = (page: Page, route: string) => page.locator(`uni-page[data-page*="${route}"]`)
const toEnd = (page: Page) =>
  expect(async () => {
    await page.mouse.wheel(0, 9000)
    await expect(page.getByText('暂无更多数据~')).toBeVisible({ timeout: 300 })
  }).toPass()

test('the owner pins a product from the end of the list: it moves to the top, and every product is listed once', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'owner')
  await page.goto(card('tab=shopList'))
  await expect(page.getByText('去小店')).toBeVisible()
  await toEnd(page)
  const names = () => page.locator('.grid-cols-2 .line-clamp-2').allTextContents()
  const before = await names()
  expect(before.length).toBeGreaterThan(32)

  const last = before.at(-1)!
  const lastTile = tile(page, last)
  sandbox.next(topGoodsInfo, { code: 500, message: '系统错误' })
  await lastTile.getByText('置顶', { exact: true }).click()
  await expect(page.getByText('操作失败，请重试')).toBeVisible()
  await lastTile.getByText('置顶', { exact: true }).dblclick()
  await expect(lastTile.getByText('已置顶')).toBeVisible()
  expect(sandbox.sent(topGoodsInfo)).toHaveLength(2)
  const after = await names()
  expect(after[0]).toBe(last)
  expect(after.toSorted()).toEqual(before.toSorted())
})

test('a work that the owner has just published appears on his card, and every work is listed once', async ({
  page,
}) => {
  await startAs(page, 'owner')
  await page.goto(card('tab=workList'))
  const hearts = screen(page, 'cardDetail').locator('.i-lucide-heart')
  await expect(hearts.first()).toBeVisible()
  await toEnd(page)
  await expect(hearts).toHaveCount(17)
  await page.getByText('发布作品').click()
  await pickFromAlbum(page, '选择图片', [createPictureFile('red')])
  await page.locator('.ql-editor').click()
  await page.keyboard.type('刚刚发布的作品')
  await expect(page.locator('uni-movable-view .h-1')).toHaveCount(0)
  await button(page, '发布').click()
  await expect(screen(page, 'cardDetail').getByText('刚刚发布的作品')).toBeVisible()
  await expect(hearts).toHaveCount(18)
})

test('cancelling a subscription removes it from the list that is shown, also when the other list arrives late', async ({
  page,
  sandbox,
}) => {
  const answer = sandbox.hold(getSubscriptAppList)
  await startAs(page, 'owner')
  await page.goto(card('tab=benefitList'))
  await page.getByText('资料包', { exact: true }).click()
  await expect(page.getByText('劳动合同', { exact: true })).toBeVisible()
  answer()
  await expect.poll(sandbox.quiet).toBe(true)

  await tile(page, '劳动合同').getByText('取消订阅').click()
  await expect(page.getByText('取消订阅成功')).toBeVisible()
  await expect(page.getByText('劳动合同', { exact: true })).toHaveCount(0)
  await expect(page.getByText('公司治理', { exact: true })).toBeVisible()
  expect(sandbox.sent(packageSubscript)).toEqual([
    { id: 2001, infoDbName: '劳动合同', infoDbNumber: 'WKfalfg00001-p1', status: 1 },
  ])

  await page.getByText('AI应用', { exact: true }).click()
  await tile(page, '拍照解题').getByText('取消订阅').click()
  await expect(page.getByText('拍照解题')).toHaveCount(0)
  expect(sandbox.sent(disAppuserSubscribe)).toEqual([{ subscribeAppId: '1' }])
})

test('a visitor sees no buttons of the owner; a list that fails to load shows 加载失败 and not 暂无作品', async ({
  page,
  sandbox,
}) => {
  sandbox.next(originalWorksList, { code: 500, message: '系统错误' })
  await startAs(page)
  await page.goto(card('userId=1003&tab=workList'))
  await expect(page.getByText('加载失败', { exact: true })).toBeVisible()
  await expect(page.getByText('暂无作品')).toHaveCount(0)
  await page.getByText('重试', { exact: true }).click()
  await toEnd(page)
  await expect(page.locator('.i-lucide-heart')).toHaveCount(17)
  for (const [tab, shown] of [
    ['作品', '一张图看懂劳动合同的五个坑'],
    ['Drelby小店', '去小店'],
    ['付费咨询', '立即咨询'],
    ['应用', '拍照解题'],
  ] as const) {
    await page.locator('[id^=tab-]', { hasText: tab }).click()
    await expect(page.getByText(shown).first()).toBeVisible()
    for (const own of ['发布作品', '发布服务', '置顶', '我的咨询', '取消订阅', '订阅应用'])
      await expect(page.getByText(own, { exact: true }), `${own} on ${tab}`).toHaveCount(0)
  }
  await page.getByText('拍照解题').click()
  await expect(page.getByText('当前功能需要登录才能使用')).toBeVisible()
})

test('a visitor who opens a document of the introduction is asked to log in', async ({ page }) => {
  await startAs(page)
  await page.goto(card('userId=1101'))
  await expect(page.getByText('近期作品')).toBeVisible()
  await page.getByText('报价单.pdf').click()
  await expect(page.getByText('当前功能需要登录才能使用')).toBeVisible()
})
