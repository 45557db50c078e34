import type { Locator, Page } from '@playwright/test'
import { catalogue } from '../../sandbox/shopping/catalogue'
import { userInfoUpd } from '@/api/account/user'
import { addRecordFunction, type BehaviorRecord } from '@/api/basics'
import { delCardById } from '@/api/card'
import { nextEceData } from '@/api/essays/study'
import { send } from '@/api/messages/assistant'
import { chatMsgSend } from '@/api/messages/message'
import { createUserDislikeWorks } from '@/api/studio/wordArt'
import { addTask } from '@/api/team'
import type { Id } from '@/utils/text/id'
import { expect, startAs, test } from './fixture'
import { button, visibleText } from './screen'

const HOME = '/#/pages_first_one/AllHomeIndex/AllHomeIndex'
const PRODUCT = '/#/pages_potential_stores/preview/preview?buyId=501&type=21'
const TOPIC = encodeURIComponent(
  JSON.stringify({ bizid: 0, textMd5: 'text0', dataType: 'WK', topUserType: 1, tyxTopicId: 1 }),
)
const DOCUMENT = `/#/pages_invoice/informationBaseDetails/informationBaseDetails?type=3&md5Label=text0&topicItem=${TOPIC}`
const icon = (page: Page, name: string) => page.locator(`.i-lucide-${name}`).locator('visible=true').last()
const noOffsets = [0, 0, 0, 0, 0]
/** Clicks like a key of the keyboard. The app accepts such a click at once, and doesn't treat it as the first of several quick taps. */
async function clickAsKey(target: Locator) {
  await target.click({ trial: true })
  await target.dispatchEvent('click')
}
/** Waits as long as a user looks at something before tapping it. Returns the point to tap. */
async function waitBeforeTap(page: Page, target: Locator) {
  await target.click({ trial: true })
  await page.waitForTimeout(600)
  const { x, y, width, height } = (await target.boundingBox())!
  return [x + width * 0.6, y + height / 2] as const
}

for (const hand of ['finger', 'mouse'] as const) {
  const tapAt = (page: Page, place: readonly [number, number]) =>
    hand === 'finger' ? page.touchscreen.tap(...place) : page.mouse.click(...place)
  /**
   * Taps several times quickly, even if the first tap opens something else.
   * @param offsets how many px each tap lies beside the first one, because a thumb is never exact
   */
  async function tapQuickly(page: Page, target: Locator, pause = 200, offsets = [0, 14, -18, 33]) {
    const [x, y] = await waitBeforeTap(page, target)
    const taps = [] // not awaited one by one, so that a slow machine does not delay the next tap
    for (const offset of offsets) {
      taps.push(tapAt(page, [x + offset, y]))
      await page.waitForTimeout(pause)
    }
    await Promise.all(taps)
    await page.waitForTimeout(600)
  }

  test(`several quick taps (${hand}) open one sheet or one page, or go back once, and press nothing that appears under them`, async ({
    page,
  }) => {
    await startAs(page, 'buyer', { quick: false })
    await page.goto(HOME)
    await page.goto(PRODUCT)
    await tapQuickly(page, visibleText(page, '交易须知'))
    const sheet = page.locator('.wd-popup').locator('visible=true')
    await clickAsKey(sheet.locator('.i-lucide-x'))
    await expect(sheet).toHaveCount(0)
    await clickAsKey(button(page, '立即购买'))
    await clickAsKey(visibleText(page, '劳动合同'))
    await clickAsKey(visibleText(page, '加急4小时'))
    await tapQuickly(page, button(page, '立即购买'), 300)
    await expect(button(page, '提交订单')).toBeVisible()
    await expect(page.getByText('请填写您的联系电话')).toHaveCount(0) // the extra taps have not pressed 提交订单, which would show this message
    await tapQuickly(page, page.locator('.i-lucide-chevron-left').locator('visible=true').first(), 300)
    await expect(page).toHaveURL(/buyId=501/)
  })

  test(`several quick taps (${hand}) send one request, and do not answer the question that opens`, async ({
    page,
    sandbox,
  }) => {
    await startAs(page, 'owner', { quick: false })
    await page.goto('/#/pages_AIAid/informationAi/informationAi')
    await tapQuickly(page, visibleText(page, '定制写一篇演讲稿'))
    await expect(page.getByText('各位来宾，大家上午好！')).toBeVisible()
    expect(sandbox.sent(send)).toHaveLength(1)

    await page.goto('/#/pages_card/cardFolder/cardFolder')
    await tapQuickly(page, page.locator('.i-lucide-ellipsis').locator('visible=true').first())
    await tapQuickly(page, visibleText(page, '从名片夹中删除'))
    await expect(page.getByText('确认', { exact: true })).toBeVisible()
    expect(sandbox.sent(delCardById)).toEqual([])

    await page.goto('/#/pages_potential_stores/settleQuery/settleQuery')
    await tapQuickly(page, visibleText(page, '结算单号'))
    await expect(visibleText(page, '订单编号')).toBeVisible() // The further taps have not closed the filter.
  })

  test(`several quick taps (${hand}) on 不感兴趣 hide one work, not the next ones, too`, async ({ page, sandbox }) => {
    await startAs(page, 'buyer', { quick: false })
    await page.goto('/#/pages_draw/pages_drawIndex/pages_drawIndex?index=1')
    await clickAsKey(page.locator('.shown .i-solid-forward').locator('visible=true'))
    await tapQuickly(page, visibleText(page, '不感兴趣'), 300)
    expect(sandbox.sent(createUserDislikeWorks)).toHaveLength(1)
  })

  test(`several quick taps (${hand}) on a button that closes its dialog or sheet do its work once`, async ({
    page,
    sandbox,
  }) => {
    await startAs(page, 'owner', { quick: false })
    await page.goto('/#/pages_first_one/material/material')
    await clickAsKey(visibleText(page, '性别'))
    await tapQuickly(page, visibleText(page, '女'), 80)
    expect(sandbox.sent(userInfoUpd)).toHaveLength(1)

    await page.goto(DOCUMENT)
    await clickAsKey(visibleText(page, 'AI'))
    await clickAsKey(visibleText(page, 'AI文本摘要'))
    await expect(page.getByText('《关于进一步规范合同管理工作的通知》：各部门应当')).toBeVisible({ timeout: 15000 })
    await tapQuickly(page, visibleText(page, '复制'), 80)
    const isCopy = ({ actionKey }: BehaviorRecord) => actionKey === 'Datum-009'
    expect(sandbox.sent<BehaviorRecord>(addRecordFunction).filter(isCopy)).toHaveLength(1)

    await page.goto('/#/pages_card/myCard/editCard/index')
    await clickAsKey(button(page, '添加联系项'))
    await tapQuickly(page, visibleText(page, '自定义'), 80)
    await expect(page.getByText('请输入内容', { exact: true }).locator('visible=true')).toHaveCount(1)
  })

  test(`a form that is already closing ignores a tap (${hand})`, async ({ page, sandbox }) => {
    await startAs(page, 'owner', { quick: false })
    await page.goto(HOME)
    await page.goto('/#/pages_potential_stores/addTask/addTask')
    await page.locator('textarea').locator('visible=true').first().fill('季度总结')
    await page.waitForTimeout(200) // Wait, because a field reports its text only ten times a second.
    // On a slow computer, the page is still there for a moment after the app has begun to close it.
    await page.evaluate(() => {
      const go = history.go.bind(history)
      history.go = steps => void setTimeout(go, 400, steps)
    })
    const sendAnswer = sandbox.hold(addTask)
    const place = await waitBeforeTap(page, button(page, '确定添加'))
    await tapAt(page, place)
    await page.waitForTimeout(700)
    sendAnswer()
    await page.waitForTimeout(100)
    await tapAt(page, place)
    await page.waitForTimeout(100)
    await tapAt(page, place)
    await expect(button(page, '确定添加')).toHaveCount(0)
    expect(sandbox.sent(addTask)).toHaveLength(1)
  })

  test(`quick taps (${hand}) all count where a user wants to be quick: quantities, next article, emojis and short messages`, async ({
    page,
    sandbox,
  }) => {
    await startAs(page, 'buyer', { quick: false })
    await page.goto(PRODUCT)
    await clickAsKey(button(page, '立即购买'))
    await tapQuickly(page, icon(page, 'plus'), 100, noOffsets)
    await expect(page.locator('input[type=number]').locator('visible=true')).toHaveValue('6')

    await page.goto('/#/pages_adhibition/essayModule/essayModule?nav_xz=0')
    await clickAsKey(page.getByText('基础不牢').first())
    await tapQuickly(page, visibleText(page, '下一篇'), 300, noOffsets)
    expect(new Set(sandbox.sent<{ indexNo: Id }>(nextEceData).map(({ indexNo }) => indexNo)).size).toBe(5)

    await page.goto('/#/pages_AIAid/centerMessage/centerMessage')
    await clickAsKey(visibleText(page, '知衡法律服务'))
    const text = page.locator('textarea').locator('visible=true')
    // After the first tap, the input bar of the chat moves up, so that an emoji is under the finger. The further taps must not insert this
    // emoji.
    await tapQuickly(page, icon(page, 'smile'))
    await expect(text).toHaveValue('')
    await tapQuickly(page, visibleText(page, '😊'), 100, noOffsets)
    await expect(text).toHaveValue('😊'.repeat(5))
    await clickAsKey(button(page, '发送'))
    await text.fill('喂')
    const sendPoint = await waitBeforeTap(page, button(page, '发送'))
    await text.fill('')
    for (const words of ['在吗', '你好', '想问一下', '价格']) {
      await text.fill(words)
      await page.waitForTimeout(200)
      await tapAt(page, sendPoint)
    }
    await expect.poll(() => sandbox.sent(chatMsgSend).length).toBe(5)
  })
}

test('taps at normal speed count on a new page, and where a sheet has just closed', async ({ page }) => {
  await startAs(page, 'buyer', { quick: false })
  await page.goto(HOME)
  await page.goto('/#/pages_AIAid/centerMessage/centerMessage')
  const row = await waitBeforeTap(page, visibleText(page, '知衡法律服务'))
  await clickAsKey(visibleText(page, '知衡法律服务'))
  const smile = await waitBeforeTap(page, icon(page, 'smile'))
  await page.goBack()
  await waitBeforeTap(page, visibleText(page, '知衡法律服务'))
  await page.touchscreen.tap(...row)
  await icon(page, 'smile').waitFor()
  await page.touchscreen.tap(...smile)
  await page.waitForTimeout(300)
  await page.touchscreen.tap(...smile)
  await expect(visibleText(page, '😊')).toBeVisible()

  await page.goto(PRODUCT)
  const buy = await waitBeforeTap(page, button(page, '立即购买'))
  await clickAsKey(visibleText(page, '交易须知'))
  await page.touchscreen.tap(...(await waitBeforeTap(page, icon(page, 'x'))))
  for (const pause of [200, 400]) {
    await page.waitForTimeout(pause)
    await page.touchscreen.tap(...buy)
  }
  await expect(visibleText(page, '加急4小时')).toBeVisible()
})

test('a tap on the lower edge of a text opens this text, not the one right below it', async ({ page }) => {
  catalogue.works[0]!.content = '西湖边的第一场雪'.repeat(20)
  await startAs(page, 'owner', { quick: false })
  async function tapEdge(text: Locator) {
    await waitBeforeTap(page, text)
    const { x, y, width, height } = (await text.boundingBox())!
    await page.touchscreen.tap(x + width * 0.3, y + height - 3)
  }
  await page.goto(`${HOME}?index=3`)
  await tapEdge(visibleText(page, catalogue.works[0]!.content))
  await tapEdge(visibleText(page, '展开'))
  await expect(visibleText(page, '收起')).toBeVisible()

  await page.goto('/#/pages_AIAid/teaching/teaching')
  await tapEdge(page.getByText('1.逾期付款违约金案'))
  await expect(visibleText(page, '逾期付款违约金案')).toBeVisible()
})

test('a tap on a banner that has only just appeared reaches the page below it', async ({ page, sandbox }) => {
  await startAs(page, 'buyer', { quick: false })
  await page.goto(HOME)
  await page.goto('/#/pages_invoice/myOrderPage/myOrderPage')
  await expect.poll(() => sandbox.socketsOf(1002)).toContain('messages')
  const tab = visibleText(page, '平台订单')
  const [x, middle] = await waitBeforeTap(page, tab)
  const bannerPoint = [x, middle - 15] as const // on an iPhone, the banner covers only the upper part of the tab, so the test taps above the middle of the tab
  sandbox.push(1002, { id: 1, classType: 0, contentType: 1, content: '在吗', userName: '周慕云', sender: 1003 })
  await expect(visibleText(page, '在吗')).toBeVisible()
  await page.touchscreen.tap(...bannerPoint)
  await expect(tab).toHaveClass(/font-600/)
  await waitBeforeTap(page, visibleText(page, '在吗'))
  await page.touchscreen.tap(...bannerPoint)
  await expect(page).toHaveURL(/msgdialogue/)
})

test('a sheet ignores taps until it has opened fully, however slowly that happens', async ({ page }) => {
  await startAs(page, 'buyer', { quick: false })
  await page.goto(PRODUCT)
  const browser = await page.context().newCDPSession(page)
  await browser.send('Animation.enable')
  await browser.send('Animation.setPlaybackRate', { playbackRate: 0.05 })
  await clickAsKey(visibleText(page, '交易须知'))
  const sheet = page.locator('.wd-popup').locator('visible=true')
  await expect(sheet).toBeVisible()
  await page.touchscreen.tap(195, 100) // This tap hits the area outside the sheet. If the sheet were fully open, the tap would close it.
  await browser.send('Animation.setPlaybackRate', { playbackRate: 1 })
  await clickAsKey(sheet.locator('.i-lucide-x'))
  await expect(sheet).toHaveCount(0)
})
