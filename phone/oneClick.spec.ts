import { oauthTokenCall } from '@/api/account/login'
import { expect, startAs, test } from './fixture'

test('when the one-click login fails, the user reads why and can log in with his phone number', async ({
  page,
  phone,
  sandbox,
  system,
}) => {
  await startAs(page)
  await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
  await page.getByText('首页').first().waitFor()
  await page.evaluate(`Object.assign(phone.answers, {
    'BaseModule.canOneKeyLogin': true,
    'BaseModule.getLoginToken': '{"code":0,"token":"sim","appKey":"key"}',
    'DCTestUniPlugin.yxCanOneKeyLogin': { value: '1' },
    'DCTestUniPlugin.yxGetOneKeyLoginToken': { code: '0', token: 'sim', appKey: 'key' },
  })`)
  for (const [http, message] of [
    [502, '系统错误'],
    [200, '登录失败,请换其他登录方式!'],
  ] as const) {
    sandbox.next(oauthTokenCall, http === 200 ? { code: 4001, message: '登录失败' } : { http })
    await phone.relaunch('/pages_first_one/login/login')
    await expect(page.getByText(message)).toBeVisible()
    await expect(page.locator('uni-button', { hasText: '手机号登录' })).toBeVisible()
  }
  const plugin = system === 'iphone' ? 'DCTestUniPlugin' : 'BaseModule'
  expect((await phone.calls()).filter(name => name === `${plugin}.quitLoginPage`)).toHaveLength(2)
})
