import { pageStoreUniverse, privilege, universeEnable } from '@/api/shop/showroom'
import { buildURL } from '@/utils/pages/buildURL'
import { expect, startAs, test } from './fixture'
import { button, visibleText } from './screen'

test('a showroom is reported as added to the shop only when it is open, too; a search that found nothing can be changed', async ({
  page,
  sandbox,
}) => {
  const card = (name: string) => page.locator('uni-view.shadow-card', { hasText: name })
  await startAs(page, 'owner')
  await page.goto('/#/pages_potential_stores/Custom/Custom')
  await expect(card('合同样本陈列馆')).toHaveCount(1)

  // The showroom has been added to the shop, but opening it to visitors fails.
  sandbox.next(universeEnable, { code: 500, message: '系统繁忙' })
  await card('合同样本陈列馆').getByText('上架', { exact: true }).click()
  await expect(page.getByText('小宇宙未能开启：系统繁忙')).toBeVisible()
  await expect(page.getByText('挂载成功')).toHaveCount(0)
  await card('合同样本陈列馆').getByText('重试开启').click()
  await expect(page.getByText('挂载成功')).toBeVisible()
  await expect(page.getByText('重试开启')).toHaveCount(0)
  await expect(page.getByText('上架', { exact: true })).toHaveCount(1) // Only the third showroom still has the button 上架.

  await card('合同样本陈列馆').first().getByText('下架', { exact: true }).click()
  await page.getByText('确认', { exact: true }).click()
  await expect(page.getByText('下架成功')).toBeVisible()
  await expect(page.getByText('上架', { exact: true })).toHaveCount(2)

  const ownShowroom = card('线上调解室')
  await ownShowroom.getByText('关闭', { exact: true }).click()
  await ownShowroom.getByText('共享', { exact: true }).click()
  await page.getByText('确认', { exact: true }).click()
  await expect(page.getByText('共享成功')).toBeVisible()
  expect(sandbox.sent(privilege)).toEqual([{ universeId: '3102' }])

  for (const [text, count] of [
    ['没有这个', 0],
    ['调解', 1],
  ] as const) {
    await page.locator('input').fill(text)
    await page.locator('input').press('Enter')
    await expect(ownShowroom).toHaveCount(count)
  }
  expect(sandbox.sent(pageStoreUniverse).at(-1)).toMatchObject({ name: '调解', type: 0 })
})

test("a showroom opens with its complete address, and the showroom's page cannot replace the app", async ({
  page,
  edition,
}) => {
  const address = 'https://rooms.example/?id=7&name=展厅'
  await startAs(page, 'buyer')
  if (edition === 'web')
    await page.route('https://rooms.example/**', route =>
      route.fulfill({
        contentType: 'text/html; charset=utf-8',
        body: `<button onclick="try { top.location = '/login' } catch { this.textContent = '留在展厅' }">进入</button>`,
      }),
    )
  await page.goto(`/#${buildURL('/pages_card/myCard/cardDetail/webview', { src: address })}`)
  await expect(page.locator('iframe')).toHaveAttribute('src', encodeURI(address))
  if (edition === 'phone') return // on the phone, the showroom is a separate web view
  const room = page.locator('iframe').contentFrame()
  await room.getByText('进入').click()
  await expect(room.getByText('留在展厅')).toBeVisible()
})

test("a user who reads a business card can enter the showroom of its owner's shop", async ({ page, edition }) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_card/myCard/cardDetail/index?userId=1003')
  await visibleText(page, '进入3D小宇宙').click()
  await button(page, '进入').click()
  await expect(page.locator('iframe')).toHaveAttribute('src', /universe.+id=3101/)
  if (edition === 'phone') return // on the phone, the showroom is a separate web view
  await expect(page.locator('iframe').contentFrame().getByText('律所前台与会客厅').first()).toBeVisible()
})
