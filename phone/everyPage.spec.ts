import type { Page } from '@playwright/test'
import config from '../playwright.config'
import { readParts } from '../scripts/areas'
import { startSandbox } from '../sandbox/server'
import { buildURL } from '@/utils/pages/buildURL'
import { fillStorage } from '../tests/journeys/prepare'
import { expect, startAs, test } from './fixture'
import { covered, isStill, underEdges } from './underEdges'

test.use({ launchOptions: config.use?.launchOptions }) // nobody taps here, so nobody waits

/** Times and counts move on between two looks; only an iPhone's app lets visitors in. */
const words = (text: string) => text.replace(/[\s\d]+|游客登录方式/g, '')

async function open(edition: Page) {
  await startAs(edition, 'buyer')
  await edition.goto('/?notch#/pages_first_one/AllHomeIndex/AllHomeIndex')
  await edition.getByText('首页').first().waitFor()
}

for (const { name, pages } of await readParts())
  test(`${name}: the phone says what the web says, and nothing under its edges or over its buttons`, async ({
    page,
    phone,
    sandbox,
    browser,
    userAgent,
  }) => {
    test.setTimeout(120000)
    const platform = await startSandbox() // the same world, with the web edition
    const web = await browser.newPage({ baseURL: platform.origin, userAgent })
    await Promise.all([page, web].map(open))
    for (const { route, sample, stored } of pages) {
      const url = buildURL(route, sample)
      for (const edition of [page, web]) await fillStorage(edition, stored)
      await Promise.all([phone.relaunch(url), web.evaluate(route => void (location.hash = route), url)])
      const shown = web.locator('uni-page:visible').last()
      await expect.poll(() => sandbox.quiet() && platform.quiet()).toBe(true)
      let looks = 0
      await expect
        .soft(async () => {
          // a page that leaves by itself, such as a call without an answer, can take the next one along
          if (++looks === 4 && !web.url().includes(route)) await web.evaluate(to => void (location.hash = to), url)
          await phone.uncover()
          const text = words(await page.locator('body').innerText())
          expect(text).toBe(words(await shown.locator('uni-page-body').innerText())) // the phone draws its bar itself
        }, route)
        .toPass({ timeout: 10000 })
      const body = page.locator('body')
      await expect.poll(() => body.evaluate(isStill)).toBe(true)
      expect.soft([...(await body.evaluate(underEdges)), ...(await body.evaluate(covered))], route).toEqual([])
      expect.soft(phone.errors.splice(0), route).toEqual([])
    }
    await web.context().close()
    platform.stop()
  })
