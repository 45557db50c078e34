import type { Page } from '@playwright/test'
import { expect, test as journeys } from '../tests/journeys/fixture'

/** What the runtime looks for in a page that was left while it still scrolled. */
const leftBehind = /of null \(setting 'scrollTop'\)|at onWxsInvokeCallMethod/

/** What a test asks the phone itself; its screen is the `page`, as in the web edition. */
class Phone {
  /** What either layer of the app has thrown or logged as an error. */
  errors: string[] = []
  constructor(readonly page: Page) {
    page.on('pageerror', error => {
      const text = error.stack ?? String(error)
      if (!leftBehind.test(text)) this.errors.push(text)
    })
    page.on('console', line => {
      if (line.type() === 'error' && !line.text().startsWith('Failed to load resource')) this.errors.push(line.text())
    })
  }
  /** The names of what the app has asked of the phone. */
  calls() {
    return this.page.evaluate<string[]>('phone.calls.map(({ name }) => name)')
  }
  /** Takes away the phone's own dialogs and toasts, unanswered. */
  uncover() {
    return this.page.evaluate('phone.uncover()')
  }
  /** Opens a page in place of all others. */
  relaunch(route: string) {
    return this.page.evaluate(`phone.uni.reLaunch({ url: ${JSON.stringify(route)} })`)
  }
}

export const test = journeys.extend<{ phone: Phone }>({
  phone: async ({ page }, use) => {
    const phone = new Phone(page)
    await use(phone)
    expect(phone.errors).toEqual([])
  },
})
export { startAs } from '../tests/journeys/fixture'
export { expect }
