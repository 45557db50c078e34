import type { Page } from '@playwright/test'
import { expect, test as journeys } from '../tests/journeys/fixture'

/** Errors of the runtime, not of the app: the runtime goes on scrolling a page that the user has already left. */
const scrollErrorOfClosedPage = /of null \(setting 'scrollTop'\)|at onWxsInvokeCallMethod/

/**
 * Reads what the app has done on the simulated phone, and controls the phone. To tap and to read on the phone's screen, tests use `page`,
 * as in the web edition.
 */
class Phone {
  /** The errors that the app has thrown or logged, in its logic or in its pages. */
  errors: string[] = []
  constructor(readonly page: Page) {
    page.on('pageerror', error => {
      const text = error.stack ?? String(error)
      if (!scrollErrorOfClosedPage.test(text)) this.errors.push(text)
    })
    page.on('console', line => {
      if (line.type() === 'error' && !line.text().startsWith('Failed to load resource')) this.errors.push(line.text())
    })
  }
  /** The names of the functions and plugins of the phone that the app has called. */
  calls() {
    return this.page.evaluate<string[]>('phone.calls.map(({ name }) => name)')
  }
  /** Removes the phone's own dialogs and toasts without answering them. */
  uncover() {
    return this.page.evaluate('phone.uncover()')
  }
  /** Closes all pages and opens the page with this route. */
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
