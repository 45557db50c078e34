import { expect, type BrowserContext, type Page } from '@playwright/test'
import { PASSWORD, accountStore } from '../../sandbox/accounts'

/**
 * A journey clicks faster than any hand, and its clicks must not get lost:
 * - The app takes them for clicks of a key. It drops those of a hand on what has only just appeared.
 * - A dialog has its full size at once. Otherwise it grows from a tenth of it, and a click that begins on its button can end beside it.
 */
export const clickAtOnce = (page: Page) =>
  page.addInitScript(() => {
    Object.defineProperty(PointerEvent.prototype, 'detail', {
      configurable: true,
      get(this: PointerEvent) {
        return this.pointerType === 'touch' ? 1 : 0
      },
    })
    addEventListener('DOMContentLoaded', () => {
      const style = document.createElement('style')
      style.textContent = '.wd-popup--center:not(#_) { transform: translate3d(-50%, -50%, 0) !important }'
      document.head.append(style)
    })
  })

/** Starts the app past the agreement gate, as one of the demo accounts or as nobody. */
export async function prepare(page: Page, role = '', { quick = true } = {}) {
  const user = accountStore.users.find(user => user.role === role)
  if (role && !user) throw new Error(`no account "${role}": sandbox/accounts.ts lists them`)
  if (quick) await clickAtOnce(page)
  await page.addInitScript(
    ({ role, user }) => {
      if (self !== top) return // a frame belongs to what has started
      localStorage.setItem('appShow', JSON.stringify({ type: 'boolean', data: true }))
      if (!role || localStorage.getItem('token') !== null) return
      localStorage.setItem('token', role)
      localStorage.setItem('userinfo', user)
    },
    { role, user: JSON.stringify(user ?? {}) },
  )
}

/** The address in an app that has just started: a reload right after an address can be lost, as the app still goes there. */
export const startAt = (page: Page, address: string) => page.goto(address.replace('/#', `/?${Date.now()}#`))

/** What the page before would have handed over. */
export const store = (page: Page, stored: object) =>
  page.evaluate(
    entries => entries.forEach(([key, value]) => localStorage.setItem(key, value)),
    Object.entries(stored).map(([key, value]) => [key, JSON.stringify(value)] as const),
  )

/** Follows the offer to log in, with the password: that empties the storage. */
export async function logIn(page: Page, role: string) {
  const way = page.getByText('密码登录', { exact: true })
  await expect(async () => {
    // a page can have a button of the same words below the question that is about to come
    if (!(await way.isVisible()))
      await page.getByText('去登录', { exact: true }).locator('visible=true').last().click({ timeout: 1000 })
    await expect(way).toBeVisible({ timeout: 3000 })
  }).toPass()
  await way.click()
  await page
    .locator('input')
    .first()
    .fill(accountStore.users.find(user => user.role === role)!.mobile)
  await page.locator('input[type=password]').fill(PASSWORD)
  await page.getByText('我已阅读并同意').click({ position: { x: 8, y: 8 } })
  await page.locator('uni-button', { hasText: '登录' }).click()
}

/** The request arrives, its answer does not: the line breaks, or a gateway has waited long enough. Which of the two depends on the path, so that a journey always runs alike. */
export const loseAnswer = (page: Page | BrowserContext, { path }: { path: string }) =>
  page.route(
    url => url.pathname.endsWith(path.split('/').pop()!),
    async route => {
      await route.fetch()
      if (path.length % 2) await route.abort()
      else await route.fulfill({ status: 504, contentType: 'text/html', body: '<h1>504 Gateway Time-out</h1>' })
    },
    { times: 1 },
  )
