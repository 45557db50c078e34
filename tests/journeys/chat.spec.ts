import type { Page } from '@playwright/test'
import { accountStore } from '../../sandbox/accounts'
import { ago } from '../../sandbox/clock'
import { chats } from '../../sandbox/messages/conversations'
import { callLabor, chatMsgSend } from '@/api/messages/message'
import { expect, startAs, test } from './fixture'
import { logIn, loseNextAnswer, restartAppAt, fillStorage } from './prepare'
import { tapBackArrow, button } from './screen'

const CENTRE = '/#/pages_AIAid/centerMessage/centerMessage'
async function openChat(page: Page, role: string, peer: string) {
  await startAs(page, role)
  await page.goto(CENTRE)
  await page.getByText(peer, { exact: true }).click()
  await expect(page.locator('textarea')).toBeAttached()
}
async function say(page: Page, text: string) {
  await page.locator('textarea').fill(text)
  await page.locator('uni-button', { hasText: '发送' }).click()
}
const expectOnce = (page: Page, text: string) => expect(page.getByText(text, { exact: true })).toHaveCount(1)
/** Holds the record button down for `ms` milliseconds. */
async function hold(page: Page, ms: number) {
  const box = (await page.locator('.i-lucide-mic').last().boundingBox())!
  const finger = await page.context().newCDPSession(page)
  const touchPoints = [{ x: box.x + 10, y: box.y + 10 }]
  await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints })
  await page.waitForTimeout(ms)
  await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}
const picture = (name: string, colour: string) => ({
  name,
  mimeType: 'image/svg+xml',
  buffer: Buffer.from(
    `<svg xmlns="http://www.w3.org/2000/svg" width="90" height="60"><rect width="90" height="60" fill="${colour}"/></svg>`,
  ),
})

test('two people exchange messages of every kind: each arrives once and in order, also when answers or the connection get lost', async ({
  page,
  other,
  sandbox,
  context,
}) => {
  test.setTimeout(90000)
  await context.grantPermissions(['geolocation'])
  await context.setGeolocation({ latitude: 30.24, longitude: 120.21 })
  const texts = Array.from({ length: 40 }, (_, id) => `这是第${id + 1}份合同`)
  const row = { from: 1002, contentType: 1, time: Date.now() - 9e9, read: true }
  chats.talks[0]!.messages.unshift(...texts.map((message, place) => ({ ...row, id: 900 + place, message })))
  await openChat(page, 'buyer', '知衡法律服务')
  await openChat(other, 'owner', '沈青禾')
  for (const [user] of [[1002], [1003]]) await expect.poll(() => sandbox.socketsOf(user!)).toContain('messages')

  // The customer asks to chat with a person instead of the shop's AI assistant. At his first try, everybody is busy.
  sandbox.next(callLabor, { code: 4001, message: '客服忙线中', data: '客服忙线中' })
  const call = async () => {
    await page.getByText('人工客服', { exact: true }).click()
    await page.getByText('呼叫人工客服').click()
  }
  await call()
  await expect(page.getByText('客服忙线中')).toBeVisible()
  await call()
  await expectOnce(page, '已为您呼叫人工客服，请稍等！')

  // The platform's answer to one chat message is late. The messages that the user sends after it must not get lost.
  const answer = sandbox.hold(chatMsgSend)
  await say(page, '先说一句')
  await expect(page.locator('.sending')).toBeVisible()
  page.on('filechooser', chooser =>
    chooser.setFiles([picture('a.svg', 'red'), picture('b.svg', 'green'), picture('c.svg', 'blue')]),
  )
  await page.locator('.i-lucide-circle-plus').click()
  await page.getByText('照片', { exact: true }).click()
  await page.getByText('从相册选择').click()
  await page.getByText('位置', { exact: true }).dblclick() // A double tap opens only one picker.
  await page.getByRole('button', { name: '钱江新城' }).click()
  await expect(page.getByText('在地图中打开')).toBeVisible()
  await page.locator('.i-lucide-circle-plus').click()
  await page.getByText('订单', { exact: true }).click()
  await page.locator('uni-button', { hasText: '选择' }).first().click()
  await expectOnce(page, '订单编号')
  expect(sandbox.sent(chatMsgSend)).toHaveLength(1)
  answer()
  await page.locator('.i-lucide-mic').first().click()
  await hold(page, 4000) // The recording is long enough for the test to see it playing.
  await page.getByText('点击播放').click()
  await expect(page.locator('.i-solid-pause')).toBeVisible()
  await page.getByText('发送', { exact: true }).click()
  await expect(page.getByText('点击播放')).toHaveCount(0)
  await expect
    .poll(() => sandbox.sent<{ contentType: number }>(chatMsgSend).map(({ contentType }) => contentType))
    .toEqual([1, 2, 2, 2, 9, 6, 5])
  for (const side of [page, other]) {
    await expectOnce(side, '先说一句')
    await expectOnce(side, '订单编号')
    await expect(side.getByText(/^[1-9]″$/)).toHaveCount(1)
  }
  await expect(page.getByText('未读')).toHaveCount(0)

  // A message that could not be sent shows 发送失败, and a tap sends it again.
  await page.context().route('**/userMessage/send', route => route.abort(), { times: 1 })
  await say(page, '这句没有发出去')
  await page.getByText('发送失败').click()
  await expectOnce(other, '这句没有发出去')
  await expect(page.getByText('发送失败')).toHaveCount(0)
  // The platform has received this message. Only its answer is lost.
  await loseNextAnswer(page, chatMsgSend)
  await say(page, '这句只丢了回音')
  await expectOnce(other, '这句只丢了回音')
  await expect(page.getByText('发送失败')).toHaveCount(0)
  // Messages that arrive while the connection is lost appear when it is back.
  sandbox.dropSockets()
  await say(other, '断线时说的话')
  await expectOnce(page, '断线时说的话')
  await expectOnce(other, '断线时说的话')

  // Scrolling up to the beginning shows each old message once.
  await expect(async () => {
    await page
      .getByText(/^这是第\d+份合同/)
      .first()
      .scrollIntoViewIfNeeded()
    await expect(page.getByText(/^这是第\d+份合同/)).toHaveCount(40, { timeout: 500 })
  }).toPass()
  await expectOnce(page, '先说一句')
})

/** Checks that the conversations in the list have `count` unread messages in total, and that the first tab shows the same number. */
async function expectUnread(page: Page, count: number) {
  await expect(async () => {
    const rows = await page.locator('.shadow-card .bg-danger').allInnerTexts()
    expect(rows.reduce((sum, text) => sum + Number(text), 0)).toBe(count)
    expect(await page.locator('#tab-0').innerText()).toMatch(count ? new RegExp(`^消息\\s*${count}$`) : /^消息$/)
  }).toPass({ timeout: 10000 })
}

test('a customer writes to a shop, and its owner answers from the list and from the banner; the number of unread messages is always right', async ({
  page,
  other,
  sandbox,
}) => {
  await startAs(other, 'owner')
  await other.goto(CENTRE)
  await expectUnread(other, 2)
  await expect.poll(() => sandbox.socketsOf(1003)).toContain('messages')

  await openChat(page, 'buyer', '知衡法律服务')
  await expect.poll(() => sandbox.socketsOf(1002)).toContain('messages')
  await page.getByText('推荐服务', { exact: true }).click()
  for (const service of ['劳动仲裁全程代理', '股权架构方案设计']) await expectOnce(page, service)
  await say(page, '合同什么时候能看完？')
  await expectOnce(page, '关于“合同什么时候能看完？”，我先把资料发给您，律师稍后会补充。')
  await expectUnread(other, 4)
  await expect(other.getByText('沈青禾', { exact: true })).toHaveCount(1)
  await expect(other.getByText('知衡法律服务')).toHaveCount(0) // The owner must not see a conversation with his own shop.

  await other.getByText('沈青禾', { exact: true }).click()
  await say(other, '今天下午四点前。')
  await expectOnce(page, '今天下午四点前。')
  await expect(page.getByText('未读')).toHaveCount(0)
  // While another page lies over the chat, a new message stays unread.
  await other.getByText('投诉', { exact: true }).click()
  await expect(other).toHaveURL(/freeback/)
  await say(page, '还有一个问题')
  await page.waitForTimeout(1000)
  await expect(page.getByText('未读')).toHaveCount(1)
  await other.goBack()
  await expect(page.getByText('未读')).toHaveCount(0)
  await other.goBack()
  await expectUnread(other, 2)
  await expect(other.getByText('还有一个问题')).toBeVisible()

  // After a restart the banner shows only new messages.
  await restartAppAt(other, '/#/pages_first_one/AllHomeIndex/AllHomeIndex')
  await expect.poll(() => sandbox.socketsOf(1003)).toContain('messages')
  await say(page, '好的，辛苦了。')
  await other.getByText('好的，辛苦了。').first().click()
  await expect(other.locator('textarea')).toBeAttached()
  await expect(other.getByText(/^(人工客服|常见问题)$|如您有以下问题/)).toHaveCount(0) // Only customers see these buttons.
  await say(other, '不客气。')
  await expectOnce(page, '不客气。')
  const sentMessages = sandbox
    .sent<{ toUserId: number; message: string }>(chatMsgSend)
    .filter(({ message }) => /。$/.test(message))
  expect(sentMessages.map(({ toUserId }) => toUserId)).toEqual([1002, 1003, 1002])

  await other.goto(CENTRE)
  await expectUnread(other, 2)
  await other.getByText('全部已读').click()
  await other.getByText('确认', { exact: true }).click()
  await expectUnread(other, 0)
  await other.reload()
  await expectUnread(other, 0)
})

const CHAT = '/#/pages_AIAid/centerMessage/msgdialogue?toUserType=0'
/** Opens a chat as the button on a business card does: the app doesn't know yet whether the two users already have a conversation. */
async function openChatFromCard(page: Page, role: string, peer: object) {
  await startAs(page, role)
  await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
  await fillStorage(page, { vals: peer })
  await page.goto(CHAT)
  await expect(page.locator('textarea')).toBeAttached()
}

test('a message survives an expired login, and another user who logs in does not see the conversation', async ({
  page,
  other,
  sandbox,
}) => {
  await openChatFromCard(page, 'buyer', { userId: 1001, nickName: '新用户1001' })
  await expect.poll(() => sandbox.socketsOf(1002)).toContain('messages')
  await openChatFromCard(other, 'newcomer', { userId: 1002, nickName: '沈青禾' })
  await say(other, '您好，初次见面。')
  await expectOnce(page, '您好，初次见面。')

  accountStore.tokens.delete('buyer')
  await say(page, '想了很久才写好的一段话')
  await logIn(page, 'buyer')
  await page.getByText('发送失败').click()
  await expectOnce(other, '想了很久才写好的一段话')
  await expect(page.getByText('发送失败')).toHaveCount(0)

  accountStore.tokens.clear()
  await say(page, '不该由别人说出的话')
  await logIn(page, 'partner')
  await expect(page).toHaveURL(/centerMessage\/centerMessage/)
  await expect(page.getByText('初次见面')).toHaveCount(0)
  expect(
    sandbox.sent<{ message: string }>(chatMsgSend).filter(({ message }) => message === '不该由别人说出的话'),
  ).toHaveLength(1)
})

test('a microphone that the user allows only after he has lifted his finger is switched off and records nothing', async ({
  page,
  edition,
}) => {
  test.skip(edition === 'phone', 'a phone asks before it records')
  await page.addInitScript(() => {
    const ask = MediaDevices.prototype.getUserMedia
    MediaDevices.prototype.getUserMedia = async function (wish) {
      await new Promise(resolve => setTimeout(resolve, 1000))
      const stream = await ask.call(this, wish)
      Object.assign(window, { microphone: stream })
      return stream
    }
  })
  await openChat(page, 'buyer', '林知远')
  await page.locator('.i-lucide-mic').click()
  await hold(page, 600)
  const microphoneState = () =>
    page.evaluate(() => (window as unknown as { microphone?: MediaStream }).microphone?.getTracks()[0]!.readyState)
  await expect.poll(microphoneState).toBe('ended')
  await expect(page.getByText('长按录制语音')).toBeVisible()
  await expect(page.getByText('录制中...')).toBeHidden()
})

test('on a computer, holding the mouse button records, and Shift with Enter begins a new line', async ({
  page,
  sandbox,
  edition,
}) => {
  test.skip(edition === 'phone', 'a phone has neither')
  await openChat(page, 'buyer', '林知远')
  const text = page.locator('textarea')
  await text.fill('第一行')
  await text.press('Shift+Enter')
  await text.pressSequentially('第二行')
  await text.press('Enter')
  await page.locator('.i-lucide-mic').click()
  await page.locator('.i-lucide-mic').last().hover()
  await page.mouse.down()
  await expect(page.getByText('录制中...')).toBeVisible()
  await page.waitForTimeout(1500)
  await page.mouse.move(5, 5) // The voice recording goes on when the mouse leaves the record button.
  await page.mouse.up()
  await expect(page.getByText('点击播放')).toBeVisible()
  await page.getByText('发送', { exact: true }).click()
  await expect
    .poll(() => sandbox.sent<{ message: string }>(chatMsgSend).map(({ message }) => message))
    .toEqual(['第一行\n第二行', expect.stringContaining('"size"')])
})

test('the list of common questions closes when the user writes, and 常见问题 opens it again', async ({ page }) => {
  await startAs(page, 'buyer')
  const isPreciew = encodeURIComponent(JSON.stringify({ id: 1, productName: '合同审查', minPrice: 99, url: '' }))
  const chat = `/#/pages_AIAid/centerMessage/msgdialogue?toUserType=1&isPreciew=${isPreciew}`
  const questions = page.getByText('如您有以下问题')
  for (const writes of [false, true]) {
    await page.goto('about:blank')
    await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
    await fillStorage(page, { vals: { userId: 1003, nickName: '知衡法律服务', storeId: 301, forceSendId: '' } })
    await page.goto(chat)
    await page.getByText('发送链接').waitFor()
    if (writes) await page.locator('textarea').fill('这项服务包括哪些内容？')
    await page.getByText('发送链接').click()
    await expect(page.getByText('发送链接')).toHaveCount(0)
    await expect(questions).toBeVisible({ visible: !writes })
  }
  await page.getByText('常见问题').click()
  await expect(questions).toBeVisible()
})

test('a half-written message and one that could not be sent stay in their conversation, and only their writer sees them', async ({
  page,
  sandbox,
}) => {
  await openChat(page, 'buyer', '知衡法律服务')
  const text = page.locator('textarea').locator('visible=true')
  const unsent = page.getByText('发送失败')
  await page.context().route('**/userMessage/send', route => route.abort(), { times: 1 })
  await say(page, '在隧道里写的话')
  await expect(unsent).toBeVisible()
  await text.fill('合同第三条')
  await expect(button(page, '发送')).toBeVisible()
  await tapBackArrow(page)
  await page.getByText('周五的见面改到下午三点可以吗？').click()
  await expect(text).toHaveValue('')
  await expect(unsent).toHaveCount(0)
  await tapBackArrow(page)
  await page.getByText('知衡法律服务', { exact: true }).click()
  await expect(text).toHaveValue('合同第三条')
  await unsent.click()
  await expect(unsent).toHaveCount(0)
  await expectOnce(page, '在隧道里写的话')
  expect(sandbox.sent(chatMsgSend)).toMatchObject([{ message: '在隧道里写的话' }])
  await page.evaluate(
    user => {
      localStorage.setItem('token', 'newcomer')
      localStorage.setItem('userinfo', user)
    },
    JSON.stringify(accountStore.users.find(({ role }) => role === 'newcomer')),
  )
  await page.reload()
  await expect(text).toHaveValue('')
})

test.describe('on a phone in another time zone', () => {
  test.use({ timezoneId: 'America/New_York' })
  test('a new message has the time of the platform’s clock, as the older ones have', async ({ page }) => {
    await openChat(page, 'buyer', '知衡法律服务')
    await say(page, '几点开庭？')
    await expect(page.locator('.sending')).toHaveCount(0)
    await tapBackArrow(page)
    const clock = (minutesAgo: number) => ago(minutesAgo, 'minute').slice(11, 16)
    await expect(page.getByText(new RegExp(`${clock(0)}|${clock(1)}`)).first()).toBeVisible()
  })
})
