import type { Page } from '@playwright/test'
import config from '../playwright.config'
import { readPagesInGroups } from '../scripts/areas'
import { startSandbox } from '../sandbox/server'
import { buildURL } from '@/utils/pages/buildURL'
import { fillStorage } from '../tests/journeys/prepare'
import { expect, startAs, test } from './fixture'
import { findCoveredButtons, hasNoAnimation, findTextsUnderBars } from './coveredControls'

test.use({ launchOptions: config.use?.launchOptions }) // removes the delay that phone/playwright.config.ts adds for taps, because these tests don't tap

/**
 * Removes the texts in which the phone edition and the web edition may differ: times and counts, which change from moment to moment, and
 * the login for visitors, which only the iPhone's app offers.
 */
const comparableText = (text: string) => text.replace(/[\s\d]+|游客登录方式/g, '')

async function open(edition: Page) {
  await startAs(edition, 'buyer')
  await edition.goto('/?notch#/pages_first_one/AllHomeIndex/AllHomeIndex')
  await edition.getByText('首页').first().waitFor()
}

for (const { name, pages } of await readPagesInGroups())
  test(`${name}: the phone shows the same texts as the web edition, its bars cover no text, and nothing covers a button`, async ({
    page,
    phone,
    sandbox,
    browser,
    userAgent,
  }) => {
    test.setTimeout(120000)
    const webSandbox = await startSandbox() // a second sandbox with the same data, which serves the web edition
    const web = await browser.newPage({ baseURL: webSandbox.origin, userAgent })
    await Promise.all([page, web].map(open))
    for (const { route, sample, stored } of pages) {
      const url = buildURL(route, sample)
      for (const edition of [page, web]) await fillStorage(edition, stored)
      await Promise.all([phone.relaunch(url), web.evaluate(route => void (location.hash = route), url)])
      const visiblePage = web.locator('uni-page:visible').last()
      await expect.poll(() => sandbox.quiet() && webSandbox.quiet()).toBe(true)
      let attempts = 0
      await expect
        .soft(async () => {
          // Some pages close themselves, such as a call that nobody answers. If the test has opened the next page just before, that page is
          // closed, too. Then the test opens it again in the web edition.
          if (++attempts === 4 && !web.url().includes(route)) await web.evaluate(to => void (location.hash = to), url)
          await phone.uncover()
          const text = comparableText(await page.locator('body').innerText())
          expect(text).toBe(comparableText(await visiblePage.locator('uni-page-body').innerText())) // The title bar isn't compared, because the phone draws it outside the page.
        }, route)
        .toPass({ timeout: 10000 })
      const body = page.locator('body')
      await expect.poll(() => body.evaluate(hasNoAnimation)).toBe(true)
      expect
        .soft([...(await body.evaluate(findTextsUnderBars)), ...(await body.evaluate(findCoveredButtons))], route)
        .toEqual([])
      expect.soft(phone.errors.splice(0), route).toEqual([])
    }
    await web.context().close()
    webSandbox.stop()
  })
