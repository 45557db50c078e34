import { oauthTokenCall } from '@/api/account/login'
import { yxUserInfo } from '@/api/account/user'
import { paintingCommentSubmit } from '@/api/studio/painting'
import { accountStore, PASSWORD, SMS_CODE } from '../../sandbox/accounts'
import { toolUses } from '../../sandbox/writing/toolUses'
import { expect, startAs, test } from './fixture'
import { switchUser } from './friend'
import { acceptQuickClicks, fillStorage, logIn } from './prepare'
import { button, visibleText } from './screen'

const stored = (key: string) => `JSON.stringify(localStorage.getItem(${JSON.stringify(key)}))`

test('a new user accepts the agreement, signs in with an SMS code and an invitation, and reaches the home page, where the app opens his socket connections', async ({
  page,
  sandbox,
}) => {
  await acceptQuickClicks(page)
  await page.goto('/')
  await page.locator('uni-button', { hasText: '同意并继续' }).click()
  await expect(page.getByText('首页').first()).toBeVisible()

  await page.goto('/#/pages_first_one/login/login?inviteCode=YD1005')
  await page.locator('uni-button', { hasText: '手机号登录' }).click()
  await expect(page.getByText('手机号不能为空!')).toBeVisible()
  await page.locator('input').first().fill('13911112222')
  await page.getByText('获取验证码').click()
  await expect(page.getByText(/已发送\(5\d\)/)).toBeVisible()
  await page.locator('input').nth(1).fill(SMS_CODE)
  await page.locator('uni-button', { hasText: '手机号登录' }).click()
  await expect(page.getByText('请先阅读并同意协议')).toBeVisible()
  expect(sandbox.sent(oauthTokenCall)).toEqual([])

  await page.getByText('我已阅读并同意').click({ position: { x: 8, y: 8 } })
  // After the login, the user's record fails to load, also when the app tries again. The next tap must only load the record, because the
  // SMS code is valid only once.
  sandbox.next(yxUserInfo, { http: 502 }, { http: 502 }, { http: 502 })
  await page.locator('uni-button', { hasText: '手机号登录' }).click()
  await expect(page.getByText('系统错误')).toBeVisible()
  await page.locator('uni-button', { hasText: '手机号登录' }).click()
  await expect(page.locator('uni-page[data-page="pages_first_one/AllHomeIndex/AllHomeIndex"]')).toBeVisible()
  expect(sandbox.sent(oauthTokenCall)).toMatchObject([
    { mobile: '13911112222', inviteCode: 'YD1005', id: 'sms-13911112222' },
  ])
  expect(await page.evaluate(stored('isExpired'))).toBe('""')
  await expect.poll(() => sandbox.socketsOf(accountStore.users.at(-1)!.userId)).toEqual(['calls', 'messages'])
  // The platform knows this phone by a version 4 UUID without its dashes.
  expect(await page.evaluate(stored('deviceId'))).toMatch(/\b[0-9a-f]{12}4[0-9a-f]{3}[89ab][0-9a-f]{15}\b/)
})

test('a wrong password keeps the form; the right one may contain any characters, and clears the storage except for drafts', async ({
  page,
  sandbox,
}) => {
  const buyer = accountStore.users.find(user => user.role === 'buyer')!
  buyer.password = 'a+b &%你'
  await startAs(page)
  await page.addInitScript(() => {
    if (self === top) for (const key of ['draft:orderComment:1002', 'history']) localStorage.setItem(key, 'x')
  })
  await page.goto('/#/pages_first_one/login/login?isPassword=true&phone=' + buyer.mobile)
  await page.locator('input[type=password]').fill(PASSWORD)
  await page.getByText('我已阅读并同意').click({ position: { x: 8, y: 8 } })
  await page.locator('uni-button', { hasText: '登录' }).click()
  await expect(page.getByText('用户名或密码错误')).toBeVisible()

  sandbox.next(oauthTokenCall, { http: 502 })
  await page.locator('input[type=password]').fill(buyer.password)
  await page.locator('uni-button', { hasText: '登录' }).click()
  await expect(page.getByText('系统错误')).toBeVisible()

  await page.locator('uni-button', { hasText: '登录' }).click()
  await expect(page.locator('uni-page[data-page="pages_first_one/AllHomeIndex/AllHomeIndex"]')).toBeVisible()
  expect(await page.evaluate(() => Object.keys(localStorage).sort())).toEqual(
    expect.arrayContaining(['appShow', 'draft:orderComment:1002', 'token']),
  )
  expect(await page.evaluate(stored('history'))).toBe('null')
})

test('a user has one connection for calls and one for messages, also when his record fails to load, and the next user gets his own', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  sandbox.next(yxUserInfo, { http: 502 })
  await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
  await expect.poll(() => sandbox.socketsOf(1002)).toEqual(['calls', 'messages'])
  for (const state of ['hidden', 'visible', 'hidden', 'visible']) {
    await page.evaluate(state => {
      Object.defineProperty(document, 'visibilityState', { value: state, configurable: true })
      document.dispatchEvent(new Event('visibilitychange'))
    }, state)
  }
  await expect.poll(() => sandbox.sent(yxUserInfo).length).toBe(3)
  await page.waitForTimeout(1200)
  expect(sandbox.socketsOf(1002)).toEqual(['calls', 'messages'])

  accountStore.tokens.delete('buyer') // The platform has ended the login.
  await page.reload()
  await expect.poll(() => page.evaluate(stored('token'))).toBe('""')
  await page.goto('/#/pages_first_one/login/login')
  await page.locator('input').first().fill('13800000003')
  await page.locator('input').nth(1).fill(SMS_CODE)
  await page.getByText('我已阅读并同意').click()
  sandbox.next(yxUserInfo, { http: 504 }) // The login doesn't fail when one answer is lost.
  await page.locator('uni-button', { hasText: '手机号登录' }).click()
  await expect.poll(() => sandbox.socketsOf(1003)).toEqual(['calls', 'messages'])
  sandbox.signal(1003, 900, 1002, { name: '沈青禾', roomId: 1 })
  await expect(page.getByRole('dialog')).toContainText('沈青禾')
})

test('a user whose login has expired finds the comment that he was writing; another user does not, and sends nothing of it', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_draw/drawSquareInfo/drawSquareInfo?id=7100&type=paint')
  const field = page.locator('textarea').locator('visible=true')
  await visibleText(page, '回复').click()
  await field.fill('还没写完的话')
  for (const [role, text] of [
    ['buyer', '还没写完的话'],
    ['partner', ''],
  ] as const) {
    accountStore.tokens.clear() // The platform has ended the login.
    await button(page, '发送').click()
    await logIn(page, role)
    await expect(page).toHaveURL(/drawSquareInfo/)
    if (!text) await visibleText(page, '回复').click()
    await expect(field).toHaveValue(text)
  }
  await expect(page.getByText('还没写完的话')).toHaveCount(0)
  await field.fill('我是另一个人')
  await button(page, '发送').click()
  await expect(visibleText(page, '我是另一个人')).toBeVisible()
  // The user has sent his comment twice, each time with a login that had expired.
  expect(sandbox.sent(paintingCommentSubmit)).toHaveLength(3)
  expect(sandbox.sent(paintingCommentSubmit).at(-1)).toMatchObject({ content: '<p>我是另一个人</p>' })
})

/** Pages on which a user sees what he has entered, photographed or scanned: the address, what the page before has stored, and a text. */
const personalPages: [address: string, stored: object, text: string][] = [
  [
    '/pages_potential_stores/specification/specification?id=110',
    { specifications: { specifications: [{ specification: '交付时间', options: [{ value: '雾蓝' }] }], skus: [] } },
    '雾蓝',
  ],
  ['/pages_AIAid/evaluate/evaluateResult', { caseFacts: { content: '双方签订了书面劳动合同' } }, '律师推荐'],
  [
    '/pages_adhibition/cameraTakingChar/cameraTakingChar',
    { takeCameraUrl: '/files/people/avatar1004.png' },
    '这一句是示例',
  ],
  ['/pages_adhibition/photographicRecord/photographicRecord', {}, '各处室要按照分工抓好落实'],
  ['/pages_adhibition/startGenerating/startGenerating?Title=会议通知&id=500', {}, '文稿起草生成成功'],
  [
    '/pages_three_level/ElectronicBusinessCard/ElectronicBusinessCard',
    { identifyBusinessCardInfo: { name: '顾明远' } },
    '顾明远',
  ],
  ['/pages_card/myCard/editCard/index?userId=1002', {}, 'card1002@example.com'],
  [
    '/pages_potential_stores/accountFunds/components/withdraw/withdraw?businessType=2&commission=88.8',
    {},
    '可提现佣金(元)：88.80元',
  ],
]
test('another user who signs in finds nothing that the former one has entered, photographed or scanned', async ({
  page,
}) => {
  test.slow()
  /** Returns the texts on the screen, also those in fields. */
  const readScreen = async () => {
    const fields = await page
      .locator('input, textarea')
      .locator('visible=true')
      .evaluateAll(fields => fields.map(field => (field as HTMLInputElement).value))
    return [await page.locator('uni-page:visible').last().innerText(), ...fields].join()
  }
  await startAs(page, 'buyer')
  await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
  for (const [address, stored, text] of personalPages) {
    await switchUser(page, 'buyer')
    await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
    await fillStorage(page, stored)
    await page.goto(`/#${address}`)
    await expect.poll(readScreen, address).toContain(text)
    await page.goto('/#/pages_first_one/login/login?isPassword=true&phone=13800000005')
    await page.locator('input[type=password]').fill(PASSWORD)
    await page.getByText('我已阅读并同意').click({ position: { x: 8, y: 8 } })
    await button(page, '登录').click()
    await expect(page).toHaveURL(new RegExp(address.split('?')[0]!))
    await expect.poll(readScreen, address).not.toContain(text)
  }
})

test('a user whose login has expired is asked once, also above an open dialog, and is then back where he was', async ({
  page,
}) => {
  const question = visibleText(page, '当前功能需要登录才能使用')
  toolUses.tools['TEXT_CHECK:1002'] = 0
  await startAs(page, 'buyer')
  await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
  await page.goto('/#/pages_AIAid/textCheck/textCheck')
  await page.getByText('祖国统一', { exact: true }).click()
  await button(page, '开始').click()
  await button(page, '支付10积分').waitFor()
  accountStore.tokens.clear() // The platform has ended the login.
  await button(page, '支付10积分').click()
  await visibleText(page, '去登录').click()
  await expect(page.getByText('密码登录', { exact: true })).toBeVisible()
  await page.waitForTimeout(1500) // The page below has loaded its data again by then.
  await expect(question).toHaveCount(0)
  await logIn(page, 'buyer')
  await expect(button(page, '支付10积分')).toBeVisible()
  await expect(page).toHaveURL(/textCheck/)

  // The page loads again after the refused change, and the user isn't asked a second time.
  await page.goto('/#/pages_first_one/material/material')
  await visibleText(page, '昵称').click()
  accountStore.tokens.clear()
  await visibleText(page, '确定').click()
  await question.waitFor()
  await visibleText(page, '取消').click()
  await page.waitForTimeout(1000)
  await expect(question).toHaveCount(0)
})

test('signing out counts for all windows, and so does the next login', async ({ page, context, sandbox, edition }) => {
  test.skip(edition === 'phone', 'a phone has one window')
  await startAs(page, 'buyer')
  await page.goto('/#/pages_first_one/settingsPage/settingsPage')
  const other = await context.newPage()
  const centre = '/#/pages_AIAid/centerMessage/centerMessage'
  await other.goto(centre)
  await expect(other.getByText('知衡法律服务')).toBeVisible()
  await expect.poll(() => sandbox.socketsOf(1002)).toHaveLength(4)

  await button(page, '退出登录').click()
  await visibleText(page, '确认').click()
  await expect(other).toHaveURL(/AllHomeIndex/)
  await expect(other.getByText('全部已读')).toHaveCount(0)
  await expect.poll(() => sandbox.socketsOf(1002), { timeout: 3000 }).toEqual([])

  await page.goto('/#/pages_first_one/login/login?isPassword=true&phone=13800000003')
  await page.locator('input[type=password]').fill(PASSWORD)
  await page.getByText('我已阅读并同意').click({ position: { x: 8, y: 8 } })
  await button(page, '登录').click()
  await expect.poll(() => sandbox.socketsOf(1003)).toHaveLength(4)
  await other.goto(centre)
  await expect(other.getByText('沈青禾').first()).toBeVisible()
})

test.describe('on an iPhone', () => {
  test.use({ userAgent: 'Mozilla/5.0 (iPhone; CPU iPhone OS 17_0 like Mac OS X) AppleWebKit/605.1.15 Mobile/15E148' })
  test('the app offers a login for visitors; the browser does not, and says that customer service is in the app', async ({
    page,
    edition,
  }) => {
    await startAs(page)
    await page.goto('/#/pages_first_one/login/login')
    await expect(page.locator('uni-button', { hasText: '手机号登录' })).toBeVisible()
    await expect(page.getByText('游客登录方式')).toHaveCount(edition === 'phone' ? 1 : 0)
    if (edition === 'phone') return
    await page.goto('/#/pages_general/freeback/freeback')
    await page.getByText('联系平台客服').click()
    await expect(page.getByText('请在手机App中打开')).toBeVisible()
  })
})
