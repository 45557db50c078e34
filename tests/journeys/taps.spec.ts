import type { Locator, Page } from '@playwright/test'
import { delCardById } from '@/api/card'
import { send } from '@/api/messages/assistant'
import { expect, startAs, test } from './fixture'
import { button, seen } from './screen'

/** As a quick finger does: 0.15 s apart, wherever that leads. */
async function tapTwice(page: Page, what: Locator) {
  await what.click({ trial: true })
  await page.waitForTimeout(500) // one looks before one taps
  const { x, y, width, height } = (await what.boundingBox())!
  for (const pause of [150, 600]) {
    await page.touchscreen.tap(x + width * 0.8, y + height / 2)
    await page.waitForTimeout(pause)
  }
}

test('the second tap of a quick finger is lost on what the first one brings: a sheet, the checkout, the page below', async ({
  page,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
  await page.goto('/#/pages_potential_stores/preview/preview?buyId=501&type=21')
  await tapTwice(page, seen(page, '交易须知'))
  const sheet = page.locator('.wd-popup').locator('visible=true')
  await sheet.locator('.i-lucide-x').click()
  await expect(sheet).toHaveCount(0)
  await button(page, '立即购买').click()
  await seen(page, '劳动合同').click()
  await seen(page, '加急4小时').click()
  await tapTwice(page, button(page, '立即购买'))
  await expect(button(page, '提交订单')).toBeVisible()
  await expect(page.getByText('请填写您的联系电话')).toHaveCount(0) // it was not submitted
  await tapTwice(page, page.locator('.i-lucide-chevron-left').locator('visible=true').first())
  await expect(page).toHaveURL(/buyId=501/)
})

test('a quick finger asks once, and what it has opened stays open', async ({ page, sandbox }) => {
  await startAs(page, 'owner')
  await page.goto('/#/pages_AIAid/informationAi/informationAi')
  await tapTwice(page, seen(page, '定制写一篇演讲稿'))
  await expect(page.getByText('各位来宾，大家上午好！')).toBeVisible()
  expect(sandbox.sent(send)).toHaveLength(1)

  await page.goto('/#/pages_card/cardFolder/cardFolder')
  await tapTwice(page, page.locator('.i-lucide-ellipsis').locator('visible=true').first())
  await seen(page, '从名片夹中删除').tap()
  await expect(page.getByText('确认', { exact: true })).toBeVisible()
  expect(sandbox.sent(delCardById)).toEqual([])
})

test('a sheet takes no tap before it has risen, however late it comes', async ({ page }) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_potential_stores/preview/preview?buyId=501&type=21')
  const browser = await page.context().newCDPSession(page)
  await browser.send('Animation.enable')
  await browser.send('Animation.setPlaybackRate', { playbackRate: 0.05 })
  await seen(page, '交易须知').click()
  const sheet = page.locator('.wd-popup').locator('visible=true')
  await expect(sheet).toBeVisible()
  await page.touchscreen.tap(195, 100) // beside it
  await browser.send('Animation.setPlaybackRate', { playbackRate: 1 })
  await sheet.locator('.i-lucide-x').click()
  await expect(sheet).toHaveCount(0)
})
