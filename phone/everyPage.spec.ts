import { readAreas } from '../scripts/areas'
import { startSandbox } from '../sandbox/server'
import { buildURL } from '../src/utils/buildURL'
import { store } from '../tests/journeys/prepare'
import { expect, startAs, test } from './fixture'

const areas = await readAreas()
const HOME = '/#/pages_first_one/AllHomeIndex/AllHomeIndex'
const systems = {
  android: 'Mozilla/5.0 (Linux; Android 14) AppleWebKit/537.36 Chrome/120.0 Mobile',
  iphone: 'Mozilla/5.0 (iPhone; CPU iPhone OS 17_0 like Mac OS X) AppleWebKit/605.1.15 Mobile/15E148',
}
/** Times and counts move on between two looks; only an iPhone's app lets visitors in. */
const words = (text: string) => text.replace(/[\s\d]+|游客登录方式/g, '')

for (const [system, userAgent] of Object.entries(systems))
  test.describe(system, () => {
    test.use({ userAgent })
    for (const { root, pages } of areas)
      test(`${root} says on the phone what it says on the web`, async ({ page, phone, sandbox, browser }) => {
        test.setTimeout(120000)
        const platform = await startSandbox() // the same world, with the web edition
        const web = await browser.newPage({ baseURL: platform.origin, userAgent })
        for (const edition of [page, web]) {
          await startAs(edition, 'buyer')
          await edition.goto(HOME)
          await edition.waitForTimeout(1000)
        }
        for (const { path, sample, stored } of pages) {
          const url = buildURL(`/${root}/${path}`, sample)
          for (const edition of [page, web]) await store(edition, stored)
          await phone.relaunch(url)
          await web.evaluate(route => {
            location.hash = route
          }, url)
          const shown = web.locator('uni-page:visible').last()
          await expect.poll(() => sandbox.quiet() && platform.quiet()).toBe(true)
          await expect
            .soft(async () => {
              const text = words(await page.locator('body').innerText())
              expect(text).toBe(words(await shown.innerText()))
            }, path)
            .toPass({ timeout: 4000 })
          expect.soft(phone.errors.splice(0), path).toEqual([])
        }
        await web.context().close()
        platform.stop()
      })
  })
