// Takes pictures of pages as a demo account sees them: `npm run shot buyer '/pages_draw/topUp/topUp'`. With "-" in place of the account,
// nobody is logged in. The pictures are saved in .cache/shots.
// These settings can stand before the command:
// WIDTH=360 HEIGHT=1600  the size of the screen
// WORLD=empty            the demo platform as a new user sees it
// FULL=1                 the whole page, not only the screen
// TAP='text, text'       texts that are tapped before the picture is taken
import { chromium } from '@playwright/test'
import config from '../playwright.config'
import { startSandbox } from '../sandbox/server'
import { prepareApp, fillStorage } from '../tests/journeys/prepare'
import { readAreas } from './areas'
import { ensureBuilt } from './ensureBuilt'

const [role = '-', ...routes] = process.argv.slice(2)
const { WIDTH = 390, HEIGHT = 844, WORLD = 'full', FULL, TAP } = process.env
if (!ensureBuilt('web')) process.exit(1)
const sandbox = await startSandbox()
sandbox.reset(WORLD as 'full')
const browser = await chromium.launch(config.use?.launchOptions)
const pages = (await readAreas()).flatMap(({ root, pages }) =>
  pages.map(({ path, stored }) => [`/${root}/${path}`, stored] as const),
)
const stored = new Map<string, object>(pages)
for (const route of routes) {
  const page = await browser.newPage({
    ...config.use,
    viewport: { width: Number(WIDTH), height: Number(HEIGHT) },
    deviceScaleFactor: 2,
  })
  page.on('console', line => {
    if (line.type() === 'error') console.log(`  ${line.text()}`)
  })
  await page.route(
    url => url.origin !== sandbox.origin,
    request => request.abort(),
  )
  await prepareApp(page, role === '-' ? '' : role)
  const records = stored.get(route.replace(/\?.*/, '')) ?? {}
  if (Object.keys(records).length) {
    // Some pages close at once if the browser's storage lacks the record that they show. So the records are stored before the page opens,
    // on another address of the same server.
    await page.goto(`${sandbox.origin}/files/yx/logo.png`)
    await fillStorage(page, records)
  }
  await page.goto(`${sandbox.origin}/#${route}`)
  await page.waitForTimeout(1200)
  for (const text of TAP?.split(/,\s*/) ?? []) {
    await page.getByText(text, { exact: true }).locator('visible=true').first().click()
    await page.waitForTimeout(600)
  }
  const file = `.cache/shots/${route.replace(/\?.*/, '').split('/').pop()}${TAP ? `-${TAP.split(/,\s*/).pop()}` : ''}.png`
  await page.screenshot({ path: file, fullPage: !!FULL })
  console.log(file)
  await page.close()
}
if (sandbox.missing.size) console.log('no answer for', [...sandbox.missing])
await browser.close()
sandbox.stop()
process.exit()
