import { expect, type Page } from '@playwright/test'
import { PASSWORD, accountStore } from '../../sandbox/accounts'

/** Returns the link that the user has shared. The phone passes it to WeChat, the browser copies it to the clipboard. */
export async function readSharedLink(page: Page) {
  const read = () =>
    page.evaluate(() => {
      const { phone } = window as { phone?: { calls: { name: string; sent: { href: string }[] }[] } }
      return phone ? phone.calls.find(({ name }) => name === 'share')?.sent[0]!.href : navigator.clipboard.readText()
    })
  await expect.poll(read).toBeTruthy()
  return (await read())!
}

/** Signs in another user on the same device. With an empty role nobody is signed in. */
export async function switchUser(page: Page, role: string) {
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

/** Accepts the offer to log in, and logs in with the password. */
export async function logInByMobile(page: Page, mobile: string) {
  await page.getByText('去登录').click()
  await page.getByText('密码登录').click()
  await page.locator('input[type=number]').locator('visible=true').fill(mobile)
  await page.locator('input[type=password]').fill(PASSWORD)
  await page.getByText('我已阅读并同意').click({ position: { x: 8, y: 8 } })
  await page.locator('uni-button', { hasText: '登录' }).first().click()
}
