import type { Page } from '@playwright/test'
import { addFeedBackSuggestion } from '@/api/account/feedback'
import { forgotPassword, getAuthCode, logout, oauthTokenCall } from '@/api/account/login'
import { userInfoUpd, yxUserInfo } from '@/api/account/user'
import type { Endpoint } from '@/api/endpoint'
import { accountStore, SMS_CODE } from '../../sandbox/accounts'
import { upload } from '../../sandbox/storage'
import { expect, startAs, test } from './fixture'
import { loseNextAnswer } from './prepare'
import { button } from './screen'

const PICTURE = {
  name: 'face.svg',
  mimeType: 'image/svg+xml',
  buffer: Buffer.from(
    '<svg xmlns="http://www.w3.org/2000/svg" width="300" height="200"><path fill="#0a0" d="M0 0h300v200H0z"/></svg>',
  ),
}
const shell = (page: Page) => page.locator('uni-page[data-page="pages_first_one/AllHomeIndex/AllHomeIndex"]')
const buyer = () => accountStore.users.find(user => user.role === 'buyer')
const stored = (page: Page, key: string) => page.evaluate(key => localStorage.getItem(key), key)

test('a forgotten password is reset: a wrong SMS code leads back to the code, the right one to the login', async ({
  page,
  sandbox,
}) => {
  await startAs(page)
  await page.goto(`/#/pages_first_one/forgotPasswordPage/forgotPasswordPage?phone=${buyer()!.mobile}`)
  sandbox.next(getAuthCode, { code: 500, message: '发送失败' })
  await button(page, '下一步').click()
  // When the platform could not send the code, the user can request it again at once.
  await page.getByText('重新获取', { exact: true }).click()
  await expect(page.getByText(/重新获取\(\d+\)/)).toBeVisible()

  for (const code of ['111111', SMS_CODE]) {
    await page.locator('input').fill(code)
    await button(page, '下一步').click()
    await page.locator('input[type=password]').fill('a+b &%你')
    await button(page, '下一步').click()
    if (code === SMS_CODE) break
    await expect(page.getByText('验证码错误')).toBeVisible()
    await expect(page.getByText('输入验证码')).toBeVisible()
    await expect(page.locator('input')).toHaveValue('')
    await page.getByText('重新获取', { exact: true }).click()
  }
  await expect(page.getByText('密码登录').first()).toBeVisible()
  await expect(page.locator('input').first()).toHaveValue(buyer()!.mobile)
  expect(sandbox.sent(forgotPassword)).toHaveLength(2)
  expect(buyer()!.password).toBe('a+b &%你')
})

test('signing out deletes the login and closes the pages below; when the platform cannot be reached, the user stays signed in', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex?index=4')
  await shell(page).waitFor()
  await page.evaluate(() => {
    location.hash = '/pages_first_one/settingsPage/settingsPage'
  })
  await expect.poll(() => sandbox.socketsOf(1002)).toHaveLength(2)
  sandbox.next(logout, { http: 502 })
  for (const outcome of ['系统错误', '首页']) {
    await button(page, '退出登录').click()
    await page.getByText('确认', { exact: true }).click()
    await expect(page.getByText(outcome).first()).toBeVisible()
    expect(await stored(page, 'token')).toBe(outcome === '首页' ? '' : 'buyer')
  }
  // The user's sockets must close as soon as he signs out, not only at the next heartbeat.
  await expect.poll(() => sandbox.socketsOf(1002), { timeout: 3000 }).toEqual([])
  await expect(page.locator('uni-page')).toHaveCount(1)
})

test('after 注销账号 the user can only confirm the sign-out, and nobody can sign in to the account any more', async ({
  page,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_general/accountAndSecurity/accountAndSecurity')
  await expect(page.getByText('138****0002')).toBeVisible()
  await page.getByText('注销账号').click()
  await page.getByText('确定注销').click()
  await expect(page.getByText('确定退出账号吗？')).toBeVisible()
  await expect(page.getByText('取消', { exact: true })).toBeHidden()
  await page.getByText('确认', { exact: true }).click()
  await expect(shell(page)).toBeVisible()
  // The platform has removed the mobile number of the deleted account, so that nobody can sign in to the account again.
  expect([buyer()!.mobile, await stored(page, 'token')]).toEqual(['', ''])
})

test('each change of the profile is sent in a request of its own, and a refused change shows the old value again', async ({
  page,
  sandbox,
}) => {
  page.on('filechooser', chooser => {
    chooser.setFiles(PICTURE)
  })
  const sendAnswers = [1, 2].map(() => sandbox.hold(yxUserInfo))
  await startAs(page, 'buyer')
  await page.goto('/#/pages_first_one/material/material')
  await page.getByText('昵称', { exact: true }).click()
  await page.locator('input').fill('官方客服')
  sendAnswers.forEach(answer => answer())
  await expect.poll(sandbox.quiet).toBe(true)
  // A profile that loads late must not overwrite the text that the user has typed.
  await expect(page.locator('input')).toHaveValue('官方客服')
  await page.getByText('确定', { exact: true }).click()
  await expect(page.getByText('请换一个词试试哟~')).toBeVisible()
  await expect(page.getByText('沈青禾').first()).toBeVisible()
  await loseNextAnswer(page, userInfoUpd)
  const nickname = page.locator('.cell', { hasText: '昵称' })
  await nickname.click()
  await page.locator('input').fill('青禾')
  await page.getByText('确定', { exact: true }).click()
  await expect(nickname).toHaveText('昵称青禾')

  const face = page.locator('.cell', { hasText: '头像' })
  await face.click()
  await page.getByText('从相册选择').click()
  await page.locator('.buttons').getByText('取消').click()
  await expect(button(page, '完成')).toBeHidden()
  for (const refused of [true, false]) {
    await face.click()
    await page.getByText('从相册选择').click()
    await expect(page.getByText('图片加载中...')).toBeHidden()
    if (refused) sandbox.next(userInfoUpd, { code: 500, message: '系统错误' })
    await button(page, '完成').click()
    await expect(page.getByText(refused ? '系统错误' : '修改成功')).toBeVisible()
    await expect(face.locator('img')).toHaveAttribute('src', refused ? /avatar1002/ : /\/oss\//)
  }
  expect(sandbox.sent(userInfoUpd)).toEqual([
    { nickName: '官方客服' },
    { nickName: '青禾' },
    { headImg: expect.any(String) },
    { headImg: buyer()!.headImg },
  ])
})

test('a fault is reported with a picture and appears under 反馈进度; a picture whose upload failed is not sent', async ({
  page,
  sandbox,
}) => {
  page.on('filechooser', chooser => {
    chooser.setFiles(PICTURE)
  })
  await startAs(page, 'buyer')
  await page.goto('/#/pages_general/freeback/freeback')
  await page.getByText('功能异常').click()
  await page.getByText('黑屏/白屏').click()
  await page.locator('textarea').fill('首页打开后是白的')
  sandbox.next(upload, { http: 500 })
  for (const outcome of ['上传失败: 服务异常', '']) {
    await page.getByText('+添加').click()
    await page.getByText('选择图片').click()
    await page.getByText('从相册选择').click()
    if (outcome) await expect(page.getByText(outcome)).toBeVisible()
  }
  await expect(page.locator('.i-lucide-x')).toHaveCount(1)
  await expect.poll(() => sandbox.sent(upload)).toHaveLength(2)
  await expect(page.locator('.animate-pulse')).toHaveCount(0) // The progress bar disappears when the upload has ended.
  await button(page, '提交反馈').click()

  await expect(page.getByText('反馈进度')).toBeVisible()
  expect(sandbox.sent(addFeedBackSuggestion)).toEqual([
    {
      type: 1,
      functionExceptionType: 6,
      content: '首页打开后是白的',
      contactInformation: '',
      imageUrl: expect.stringMatching(/^http[^,]+\.svg$/),
    },
  ])
  await expect(page.getByText('首页打开后是白的').last()).toBeVisible()
  await page.locator('.i-lucide-chevron-left:visible').click()
  await expect(page.getByText('支付功能异常')).toBeVisible() // Going back skips the form, because the report has been sent.
})

const lateAnswers: [
  name: string,
  route: string,
  endpoint: Endpoint<never, unknown>,
  start: (page: Page) => Promise<void>,
][] = [
  [
    'the login',
    '/pages_first_one/login/login',
    oauthTokenCall,
    async page => {
      await page.locator('input').first().fill(buyer()!.mobile)
      await page.locator('input').nth(1).fill(SMS_CODE)
      await page.getByText('我已阅读并同意').click({ position: { x: 8, y: 8 } })
      await button(page, '手机号登录').click()
    },
  ],
  [
    'the new password',
    '/pages_first_one/forgotPasswordPage/forgotPasswordPage?phone=13800000002',
    forgotPassword,
    async page => {
      await button(page, '下一步').click()
      for (const text of [SMS_CODE, 'a1b2c3']) {
        await page.locator('input').fill(text)
        await button(page, '下一步').click()
      }
    },
  ],
  [
    'the suggestion',
    '/pages_general/survey/survey?type=2',
    addFeedBackSuggestion,
    async page => {
      await page.locator('textarea').fill('夜间模式')
      await button(page, '提交反馈').click()
    },
  ],
]
for (const [name, route, endpoint, start] of lateAnswers)
  test(`${name}: an answer that arrives after the user has left neither closes nor covers the page he has opened`, async ({
    page,
    sandbox,
  }) => {
    const open = (route: string) =>
      page.evaluate(route => {
        location.hash = route
      }, route)
    const sendAnswer = sandbox.hold(endpoint)
    await startAs(page, endpoint === addFeedBackSuggestion ? 'buyer' : '')
    await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
    await page.getByText('首页').first().waitFor()
    await open(route)
    await start(page)
    await expect.poll(() => sandbox.sent(endpoint)).toHaveLength(1)
    await open('/pages_general/aboutUs/aboutUs')
    await expect(page.getByText('公司信息')).toBeVisible()
    sendAnswer()
    await expect.poll(sandbox.quiet).toBe(true)
    await page.waitForTimeout(2000) // If the app wrongly left the page, it would do so only after its message has disappeared. So the test waits that long.
    await expect(page.getByText('公司信息')).toBeVisible()
    await expect(page).toHaveURL(/aboutUs/)
  })
