import { expect, type Page } from '@playwright/test'
import { PASSWORD, accountStore } from '../../sandbox/accounts'

/** What was shared last. The phone hands the link to WeChat, the browser to the clipboard. */
export async function sharedLink(page: Page) {
  const read = () =>
    page.evaluate(() => {
      const { phone } = window as { phone?: { calls: { name: string; sent: { href: string }[] }[] } }
      return phone ? phone.calls.find(({ name }) => name === 'share')?.sent[0]!.href : navigator.clipboard.readText()
    })
  await expect.poll(read).toBeTruthy()
  return (await read())!
}

/** The same device in somebody else's hands; without a role nobody is signed in. */
export async function become(page: Page, role: string) {
  const user = accountStore.users.find(user => user.role === role)
  await page.evaluate(
    ([token, record]) => {
      localStorage.clear()
      localStorage.setItem('appShow', JSON.stringify({ type: 'boolean', data: true }))
      localStorage.setItem('token', token!)
      localStorage.setItem('userinfo', record!)
    },
    [role, user ? JSON.stringify(user) : ''],
  )
  await page.goto('about:blank')
}

/** From the question whether to log in. */
export async function logIn(page: Page, mobile: string) {
  await page.getByText('去登录').click()
  await page.getByText('密码登录').click()
  await page.locator('input[type=number]').locator('visible=true').fill(mobile)
  await page.locator('input[type=password]').fill(PASSWORD)
  await page.getByText('我已阅读并同意').click({ position: { x: 8, y: 8 } })
  await page.locator('uni-button', { hasText: '登录' }).first().click()
}
