import { expect, type BrowserContext, type Locator, type Page } from '@playwright/test'
import { PASSWORD, accountStore } from '../../sandbox/accounts'

/**
 * Makes the app accept every click of a browser test, although the tests click faster than any user:
 * - The app ignores the tap of a finger on something that has only just appeared, but never a click that comes from a key. So each click
 * looks as if it came from a key.
 * - Dialogs have their full size at once. Otherwise they grow from a tenth of it, and a click that begins on a button can end beside it.
 */
export const acceptQuickClicks = (page: Page) =>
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

/**
 * Prepares the page so that the app starts with the agreement accepted. Call it before `page.goto`.
 * @param role signs in the demo account with this role, see `sandbox/accounts.ts`; '' signs in nobody
 * @param options with `quick: false` the app treats taps as those of a finger, and ignores some of them, see `acceptQuickClicks`
 */
export async function prepareApp(page: Page, role = '', { quick = true } = {}) {
  const user = accountStore.users.find(user => user.role === role)
  if (role && !user) throw new Error(`no account "${role}": sandbox/accounts.ts lists them`)
  if (quick) await acceptQuickClicks(page)
  await page.addInitScript(
    ({ role, user }) => {
      if (self !== top) return // Frames inside the page share its storage. So only the page itself fills the storage.
      localStorage.setItem('appShow', JSON.stringify({ type: 'boolean', data: true }))
      if (!role || localStorage.getItem('token') !== null) return
      localStorage.setItem('token', role)
      localStorage.setItem('userinfo', user)
    },
    { role, user: JSON.stringify(user ?? {}) },
  )
}

/**
 * Starts the app anew and opens the address. Use it instead of `page.goto` with `page.reload`: such a reload can get lost while the app
 * still opens the page.
 */
export const restartAppAt = (page: Page, address: string) => page.goto(address.replace('/#', `/?${Date.now()}#`))

/** Writes these values into the app's storage, for a page that reads there what the previous page has stored. */
export const fillStorage = (page: Page, stored: object) =>
  page.evaluate(
    entries => entries.forEach(([key, value]) => localStorage.setItem(key, value)),
    Object.entries(stored).map(([key, value]) => [key, JSON.stringify(value)] as const),
  )

/**
 * Ends the user's login and taps a button or link, so that the app asks him to log in again. Both happen in one step, because otherwise
 * another request could notice first that the login has ended.
 */
export const clickWithEndedLogin = (target: Locator) =>
  target.evaluate((element: HTMLElement) => {
    localStorage.setItem('token', 'ended')
    element.click()
  })

/** Accepts the app's offer to log in, and logs in with the password. The app then clears its storage. */
export async function logIn(page: Page, role: string) {
  const passwordLogin = page.getByText('密码登录', { exact: true })
  await expect(async () => {
    // The page itself can contain a button 去登录. The test may tap this button before the app's question with the same button has opened, so
    // the tap may have to be repeated.
    if (!(await passwordLogin.isVisible()))
      await page.getByText('去登录', { exact: true }).locator('visible=true').last().click({ timeout: 1000 })
    await expect(passwordLogin).toBeVisible({ timeout: 3000 })
  }).toPass()
  await passwordLogin.click()
  await page
    .locator('input')
    .first()
    .fill(accountStore.users.find(user => user.role === role)!.mobile)
  await page.locator('input[type=password]').fill(PASSWORD)
  await page.getByText('我已阅读并同意').click({ position: { x: 8, y: 8 } })
  await page.locator('uni-button', { hasText: '登录' }).click()
}

/**
 * The next request to this endpoint reaches the platform, but its answer is lost: the connection breaks, or a gateway reports a timeout.
 * The length of the path decides which of the two happens, so that a test always runs the same way.
 */
export const loseNextAnswer = (page: Page | BrowserContext, { path }: { path: string }) =>
  page.route(
    url => url.pathname.endsWith(path.split('/').pop()!),
    async route => {
      await route.fetch()
      if (path.length % 2) await route.abort()
      else await route.fulfill({ status: 504, contentType: 'text/html', body: '<h1>504 Gateway Time-out</h1>' })
    },
    { times: 1 },
  )
