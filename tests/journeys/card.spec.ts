import { tapBackArrow } from './screen'
import type { Page } from '@playwright/test'
import { acceptCardExchanges, businessCardContacts } from '../../sandbox/card/cards'
import {
  addCardFolder,
  businessCardInfo,
  consultServiceInfo,
  exchange,
  getCardInfo,
  getCardQrCodeWithAvatar,
  getShareUrl,
  setHomepageBgImg,
  updateCardInfo,
} from '@/api/card'
import { logInByMobile, readSharedLink } from './friend'
import { expect, startAs, test } from './fixture'

const card = (query = '') => `/#/pages_card/myCard/cardDetail/index?${query}`
const [BUYER, OWNER, PROFESSIONAL] = [1002, 1003, 1004]
const entry = (page: Page, text: string) => page.getByText(text, { exact: true }).locator('visible=true').first()

/** Returns a function that returns the numbers dialled so far. A browser dials by opening a `tel:` address. */
async function recordDialledNumbers(page: Page, edition: string) {
  if (edition === 'phone')
    return () =>
      page.evaluate(() =>
        (window as unknown as { phone: { calls: { name: string; sent: string[] }[] } }).phone.calls
          .filter(({ name }) => name === 'dial')
          .map(({ sent }) => String(sent[0])),
      )
  const numbers: string[] = []
  const session = await page.context().newCDPSession(page)
  await session.send('Page.enable')
  session.on('Page.frameRequestedNavigation', ({ url }) => {
    if (url.startsWith('tel:')) numbers.push(url.slice(4))
  })
  return () => Promise.resolve(numbers)
}

for (const [style, owner] of Object.entries({ classic: 1203, business: 1201, art: 1202 }))
  test(`a card in the ${style} style shows its hidden number to a stranger only after its owner has agreed to exchange cards`, async ({
    page,
    sandbox,
    edition,
  }) => {
    const [masked, number] = ['1390*******', `1390000${owner}`]
    await startAs(page)
    await page.goto(card(`scene=userId%3D${owner}`))
    await entry(page, masked).click()
    await logInByMobile(page, '13800000002')
    // This button appears once the page has loaded again for the signed-in user, who has a card.
    await entry(page, '返回我的名片').waitFor()
    await entry(page, masked).click()
    await expect(page).toHaveURL(/purchaseFromPage/)
    await tapBackArrow(page)

    businessCardContacts.saved.push({ viewer: BUYER, owner, time: '' }) // the user saves the card on another phone
    await entry(page, '存入名片夹').click()
    await entry(page, '已存入名片').click()
    await expect(page.getByText('已添加到名片夹，请勿重复添加')).toBeVisible()
    expect(sandbox.sent(addCardFolder)).toHaveLength(1)
    await expect(entry(page, masked)).toBeVisible()

    await entry(page, '交换名片').dblclick()
    await expect(page.getByText('已发送交换申请')).toBeVisible()
    expect(sandbox.sent(exchange)).toEqual([{ targetUserId: owner }])
    const dialledNumbers = await recordDialledNumbers(page, edition)
    await expect.poll(() => sandbox.socketsOf(BUYER)).toContain('messages')
    acceptCardExchanges(other => other === owner) // The open page receives the notice that the owner of the business card has agreed to exchange cards.
    await entry(page, number).click()
    await expect.poll(dialledNumbers).toEqual([number])
  })

test("返回我的名片 shows nothing of the other user's card, and a new background is saved in the user's own card", async ({
  page,
  context,
  sandbox,
}) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  await startAs(page, 'professional')
  await page.goto(card(`userId=${OWNER}`))
  await expect(entry(page, '小店客服').or(entry(page, '客服'))).toBeVisible()

  const answer = sandbox.hold(getCardInfo, { when: ({ userId }: { userId: string }) => userId == String(PROFESSIONAL) })
  await entry(page, '返回我的名片').click()
  await expect(page.getByText('周慕云')).toHaveCount(0)
  await expect(page.getByText('替换背景图')).toHaveCount(0)
  answer()
  await expect(entry(page, '林知远')).toBeVisible()

  await entry(page, '替换背景图').click()
  const chooser = page.waitForEvent('filechooser')
  await page.getByText('本地图片').click()
  await page.getByText('从相册选择', { exact: true }).click()
  await (await chooser).setFiles({ name: 'a.svg', mimeType: 'image/svg+xml', buffer: Buffer.from(SQUARE) })
  await page.locator('uni-button', { hasText: '完成' }).click()
  await expect.poll(() => sandbox.sent<{ id: string; url: string }>(setHomepageBgImg)).toHaveLength(1)
  const { id, url } = sandbox.sent<{ id: string; url: string }>(setHomepageBgImg)[0]!
  expect(Number(id)).toBe(PROFESSIONAL + 8000)
  const background = page.locator(`img[src="${url}"], uni-image div[style*="${url}"]`).first()
  await expect(background).toBeAttached()
  expect(sandbox.sent(updateCardInfo)).toEqual([])

  // The user shares his paid consultation. The link must lead to his own business card, not to the card that he has looked at before.
  await entry(page, '付费咨询').click()
  await page.getByText('分享咨询').click()
  await page.getByText('微信分享').locator('visible=true').click()
  await expect.poll(() => readSharedLink(page)).toContain(`userId=${PROFESSIONAL}`)
})

test("a shared link leads to the user's card, and on a phone it carries his greeting and the picture of the card", async ({
  page,
  context,
  sandbox,
  edition,
}) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  await startAs(page, 'buyer')
  await page.goto(card('sharePopupVisible=1'))
  await entry(page, '微信分享').click()
  expect(await readSharedLink(page)).toContain(`userId=${BUYER}`)
  expect(sandbox.sent(getShareUrl)).toEqual([{ cardId: String(BUYER + 8000) }])
  if (edition !== 'phone') return // The browser only copies the link. The rest of this test checks sharing by WeChat, which only the phone offers.
  const sent = await page.evaluate(() =>
    JSON.stringify((window as unknown as { phone: { calls: object } }).phone.calls),
  )
  for (const part of ['很高兴认识您', `card_face${BUYER + 8000}`]) expect(sent).toContain(part)
})
const SQUARE =
  '<svg xmlns="http://www.w3.org/2000/svg" width="300" height="400"><rect width="300" height="400" fill="teal"/></svg>'

const shared = (record: unknown) => `isShare=1&data=${encodeURIComponent(JSON.stringify(record))}`
const LANDING = '/#/pages_three_level/electronCard/electronCard?'
test("every link to a card opens that card, and a broken link does not open the user's own card", async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  const table: [address: string, title: string, tab?: string][] = [
    [LANDING + shared({ id: OWNER + 8000 }), '周慕云的个人名片', '简介'],
    [LANDING.replaceAll('electronCard', 'businessCardPage') + shared({ id: 8888888 }), '没有找到名片'],
    [`${LANDING}isShare=1&data=%7Bbroken`, '没有找到名片'],
    [LANDING, '没有找到名片'],
    [card('userId=1001'), '没有找到名片'],
    [card(`userId=${OWNER}&tab=shopList`), '周慕云的个人名片', 'Drelby小店'],
    [card(`userId=${BUYER}&tab=shopList`), '我的个人名片', '简介'],
  ]
  for (const [address, title, tab] of table) {
    await page.goto('about:blank')
    await page.goto(address)
    await expect(entry(page, title), address).toBeVisible()
    if (tab) await expect(page.locator('.font-600', { hasText: tab }).first(), address).toBeVisible()
  }
  expect(sandbox.sent(businessCardInfo)).toHaveLength(2)
})

test('a card appears before its consultation service has loaded; the user can leave while its QR code loads; after going back, the title bar has the same colour', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  const service = sandbox.hold(consultServiceInfo)
  await page.goto(card(`userId=${OWNER}&tab=consultancy`))
  await expect(entry(page, '周慕云的个人名片')).toBeVisible()
  await expect(page.getByText('咨询协议')).toHaveCount(0)
  service()
  await expect(page.locator('.font-600', { hasText: '付费咨询' }).first()).toBeVisible()

  const code = sandbox.hold(getCardQrCodeWithAvatar)
  await page.locator('.i-lucide-qr-code:visible').first().click()
  await expect(page.locator('.uni-loading:visible, [role=status]:visible').first()).toBeVisible()
  await entry(page, '咨询').click()
  await expect(page.locator('textarea')).toBeAttached()
  code()
  await page.waitForTimeout(500)
  await tapBackArrow(page)
  await expect(entry(page, '保存图片到本地')).toHaveCount(0)

  await entry(page, '作品').click()
  const heart = page.locator('.i-lucide-heart:visible')
  await heart.first().waitFor()
  const title = entry(page, '周慕云的个人名片')
  await expect(title).toHaveClass(/text-white/)
  await page.mouse.wheel(0, 900)
  await expect(title).not.toHaveClass(/text-white/)
  await page
    .locator('.shadow-card', { has: heart })
    .last()
    .click({ position: { x: 40, y: 40 } })
  await expect(page).not.toHaveURL(/cardDetail/)
  await page.goBack()
  await expect(page).toHaveURL(/cardDetail/)
  await page.waitForTimeout(500)
  await expect(title).not.toHaveClass(/text-white/)
})

test('when the answer is lost, the page shows 加载失败 with a retry, and not 没有找到名片', async ({
  page,
  sandbox,
}) => {
  const retry = () => entry(page, '重试').click()
  const failed = () => expect(entry(page, '加载失败')).toBeVisible()
  await startAs(page, 'buyer')
  sandbox.next(businessCardInfo, { http: 500 })
  sandbox.next(getCardInfo, { http: 500 })
  await page.goto(LANDING + shared({ id: OWNER + 8000 }))
  await failed()
  await retry()
  await expect(page).toHaveURL(/cardDetail/)
  await failed()
  await retry()
  await expect(entry(page, '周慕云的个人名片')).toBeVisible()

  await page.goto(card('userId=1001'))
  await expect(entry(page, '没有找到名片')).toBeVisible()
  sandbox.next(getCardInfo, { http: 500 })
  await entry(page, '重新加载').click()
  await failed()
})

test('the preview of an unsaved card is still a preview after the user has looked at another card', async ({
  page,
}) => {
  await startAs(page, 'partner')
  await page.goto(card('preview=1'))
  await page.getByText('购买拍摄/定制').click()
  await expect(entry(page, '陆时安的个人名片')).toBeVisible()
  await tapBackArrow(page)
  await expect(entry(page, '返回')).toBeVisible()
  await expect(entry(page, '发名片')).toHaveCount(0)
  await entry(page, '编辑名片').click()
  await page.waitForTimeout(300)
  await expect(page).toHaveURL(/preview=1/)
})

test('while the QR code of a card loads, a loading sign is shown; the user can open another page, where the sign is gone', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto(card())
  await entry(page, '发名片').click()
  const sendAnswer = sandbox.hold(getCardQrCodeWithAvatar)
  await page.getByText('二维码下载').click()
  const loadingSign = page.locator('.uni-loading:visible, [role=status]:visible')
  await expect(loadingSign.first()).toBeVisible()
  await page.getByText('分享设置').locator('visible=true').last().click()
  await expect(page).toHaveURL(/shareSetting/)
  await expect(loadingSign).toHaveCount(0)
  sendAnswer()
})
