import type { Locator, Page } from '@playwright/test'
import { catalogue } from '../../sandbox/shopping/catalogue'
import { delCardById } from '@/api/card'
import { nextEceData } from '@/api/essays/study'
import { send } from '@/api/messages/assistant'
import { chatMsgSend } from '@/api/messages/message'
import { createUserDislikeWorks } from '@/api/studio/wordArt'
import type { Id } from '@/utils/text/id'
import { expect, startAs, test } from './fixture'
import { button, seen } from './screen'

const HOME = '/#/pages_first_one/AllHomeIndex/AllHomeIndex'
const PRODUCT = '/#/pages_potential_stores/preview/preview?buyId=501&type=21'
const icon = (page: Page, name: string) => page.locator(`.i-lucide-${name}`).locator('visible=true').last()
const still = [0, 0, 0, 0, 0]
/** As if by a key: it counts at once, and begins no burst. */
async function press(what: Locator) {
  await what.click({ trial: true })
  await what.dispatchEvent('click')
}
/** One looks before one taps. */
async function look(page: Page, what: Locator) {
  await what.click({ trial: true })
  await page.waitForTimeout(600)
  const { x, y, width, height } = (await what.boundingBox())!
  return [x + width * 0.6, y + height / 2] as const
}

for (const hand of ['finger', 'mouse'] as const) {
  const hit = (page: Page, place: readonly [number, number]) =>
    hand === 'finger' ? page.touchscreen.tap(...place) : page.mouse.click(...place)
  /** The taps come quickly, wherever the first one leads; a thumb wanders, by so many px. */
  async function tap(page: Page, what: Locator, pause = 200, aside = [0, 14, -18, 33]) {
    const [x, y] = await look(page, what)
    const hits = [] // a slow machine does not hold up the next one
    for (const way of aside) {
      hits.push(hit(page, [x + way, y]))
      await page.waitForTimeout(pause)
    }
    await Promise.all(hits)
    await page.waitForTimeout(600)
  }

  test(`a burst of taps counts once, whatever it brings: a sheet, the checkout, the page below; ${hand}`, async ({
    page,
  }) => {
    await startAs(page, 'buyer', { quick: false })
    await page.goto(HOME)
    await page.goto(PRODUCT)
    await tap(page, seen(page, '交易须知'))
    const sheet = page.locator('.wd-popup').locator('visible=true')
    await press(sheet.locator('.i-lucide-x'))
    await expect(sheet).toHaveCount(0)
    await press(button(page, '立即购买'))
    await press(seen(page, '劳动合同'))
    await press(seen(page, '加急4小时'))
    await tap(page, button(page, '立即购买'), 300)
    await expect(button(page, '提交订单')).toBeVisible()
    await expect(page.getByText('请填写您的联系电话')).toHaveCount(0) // it was not submitted
    await tap(page, page.locator('.i-lucide-chevron-left').locator('visible=true').first(), 300)
    await expect(page).toHaveURL(/buyId=501/)
  })

  test(`a burst asks once, and answers no question; ${hand}`, async ({ page, sandbox }) => {
    await startAs(page, 'owner', { quick: false })
    await page.goto('/#/pages_AIAid/informationAi/informationAi')
    await tap(page, seen(page, '定制写一篇演讲稿'))
    await expect(page.getByText('各位来宾，大家上午好！')).toBeVisible()
    expect(sandbox.sent(send)).toHaveLength(1)

    await page.goto('/#/pages_card/cardFolder/cardFolder')
    await tap(page, page.locator('.i-lucide-ellipsis').locator('visible=true').first())
    await tap(page, seen(page, '从名片夹中删除'))
    await expect(page.getByText('确认', { exact: true })).toBeVisible()
    expect(sandbox.sent(delCardById)).toEqual([])

    await page.goto('/#/pages_potential_stores/settleQuery/settleQuery')
    await tap(page, seen(page, '结算单号'))
    await expect(seen(page, '订单编号')).toBeVisible() // the filter stays open
  })

  test(`a burst hides one work, and not the next; ${hand}`, async ({ page, sandbox }) => {
    await startAs(page, 'buyer', { quick: false })
    await page.goto('/#/pages_draw/pages_drawIndex/pages_drawIndex?index=1')
    await press(page.locator('.shown .i-solid-forward').locator('visible=true'))
    await tap(page, seen(page, '不感兴趣'), 300)
    expect(sandbox.sent(createUserDislikeWorks)).toHaveLength(1)
  })

  test(`what is meant to be quick stays quick: counting up, reading on, emojis, short messages; ${hand}`, async ({
    page,
    sandbox,
  }) => {
    await startAs(page, 'buyer', { quick: false })
    await page.goto(PRODUCT)
    await press(button(page, '立即购买'))
    await tap(page, icon(page, 'plus'), 100, still)
    await expect(page.locator('input[type=number]').locator('visible=true')).toHaveValue('6')

    await page.goto('/#/pages_adhibition/essayModule/essayModule?nav_xz=0')
    await press(page.getByText('基础不牢').first())
    await tap(page, seen(page, '下一篇'), 300, still)
    expect(new Set(sandbox.sent<{ indexNo: Id }>(nextEceData).map(({ indexNo }) => indexNo)).size).toBe(5)

    await page.goto('/#/pages_AIAid/centerMessage/centerMessage')
    await press(seen(page, '知衡法律服务'))
    const text = page.locator('textarea').locator('visible=true')
    await tap(page, icon(page, 'smile')) // the bar moves up, and an emoji comes under the finger
    await expect(text).toHaveValue('')
    await tap(page, seen(page, '😊'), 100, still)
    await expect(text).toHaveValue('😊'.repeat(5))
    await press(button(page, '发送'))
    await text.fill('喂')
    const place = await look(page, button(page, '发送'))
    await text.fill('')
    for (const words of ['在吗', '你好', '想问一下', '价格']) {
      await text.fill(words)
      await page.waitForTimeout(200)
      await hit(page, place)
    }
    await expect.poll(() => sandbox.sent(chatMsgSend).length).toBe(5)
  })
}

test('who goes on elsewhere at his own pace is heard: over a new page, and where a sheet was', async ({ page }) => {
  await startAs(page, 'buyer', { quick: false })
  await page.goto(HOME)
  await page.goto('/#/pages_AIAid/centerMessage/centerMessage')
  const row = await look(page, seen(page, '知衡法律服务'))
  await press(seen(page, '知衡法律服务'))
  const smile = await look(page, icon(page, 'smile'))
  await page.goBack()
  await look(page, seen(page, '知衡法律服务'))
  await page.touchscreen.tap(...row)
  await icon(page, 'smile').waitFor()
  await page.touchscreen.tap(...smile)
  await page.waitForTimeout(300)
  await page.touchscreen.tap(...smile)
  await expect(seen(page, '😊')).toBeVisible()

  await page.goto(PRODUCT)
  const buy = await look(page, button(page, '立即购买'))
  await press(seen(page, '交易须知'))
  await page.touchscreen.tap(...(await look(page, icon(page, 'x'))))
  for (const pause of [200, 400]) {
    await page.waitForTimeout(pause)
    await page.touchscreen.tap(...buy)
  }
  await expect(seen(page, '加急4小时')).toBeVisible()
})

test('the lower edge of a text opens what it says, and not what stands right below', async ({ page }) => {
  catalogue.works[0]!.content = '西湖边的第一场雪'.repeat(20)
  await startAs(page, 'owner', { quick: false })
  async function tapEdge(text: Locator) {
    await look(page, text)
    const { x, y, width, height } = (await text.boundingBox())!
    await page.touchscreen.tap(x + width * 0.3, y + height - 3)
  }
  await page.goto(`${HOME}?index=3`)
  await tapEdge(seen(page, catalogue.works[0]!.content))
  await tapEdge(seen(page, '展开'))
  await expect(seen(page, '收起')).toBeVisible()

  await page.goto('/#/pages_AIAid/teaching/teaching')
  await tapEdge(page.getByText('1.逾期付款违约金案'))
  await expect(seen(page, '逾期付款违约金案')).toBeVisible()
})

test('a notice that has just come leaves the tap to the page beneath', async ({ page, sandbox }) => {
  await startAs(page, 'buyer', { quick: false })
  await page.goto(HOME)
  await page.goto('/#/pages_invoice/myOrderPage/myOrderPage')
  await expect.poll(() => sandbox.socketsOf(1002)).toContain('messages')
  const tab = seen(page, '平台订单')
  const [x, middle] = await look(page, tab)
  const place = [x, middle - 15] as const // an iPhone's tabs lie lower: the notice covers their upper part
  sandbox.push(1002, { id: 1, classType: 0, contentType: 1, content: '在吗', userName: '周慕云', sender: 1003 })
  await expect(seen(page, '在吗')).toBeVisible()
  await page.touchscreen.tap(...place)
  await expect(tab).toHaveClass(/font-600/)
  await look(page, seen(page, '在吗'))
  await page.touchscreen.tap(...place)
  await expect(page).toHaveURL(/msgdialogue/)
})

test('a sheet takes no tap before it has risen, however late it comes', async ({ page }) => {
  await startAs(page, 'buyer', { quick: false })
  await page.goto(PRODUCT)
  const browser = await page.context().newCDPSession(page)
  await browser.send('Animation.enable')
  await browser.send('Animation.setPlaybackRate', { playbackRate: 0.05 })
  await press(seen(page, '交易须知'))
  const sheet = page.locator('.wd-popup').locator('visible=true')
  await expect(sheet).toBeVisible()
  await page.touchscreen.tap(195, 100) // beside it
  await browser.send('Animation.setPlaybackRate', { playbackRate: 1 })
  await press(sheet.locator('.i-lucide-x'))
  await expect(sheet).toHaveCount(0)
})
