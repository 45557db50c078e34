// `npm run bench` measures how long the app takes to start and how much it loads, compared with a bare page of the same runtime.
import { execSync } from 'node:child_process'
import fs from 'node:fs'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { gzipSync } from 'node:zlib'
import { chromium, expect, type Browser, type Response } from '@playwright/test'
import config from '../playwright.config'
import { startSandbox } from '../sandbox/server'
import { myOrderListForPage } from '../src/api/orders/order'
import { prepareApp } from '../tests/journeys/prepare'

const ROUNDS = 15
const run = (command: string, cwd = '.') => execSync(command, { cwd, stdio: ['ignore', 'ignore', 'inherit'] })

/**
 * Builds a page with only one word, with the same tools as the app. The page isn't built in .cache, because these tools ignore folders
 * whose names begin with a dot.
 */
function buildBarePage(root = 'dist/bare') {
  const files = {
    'package.json': fs.readFileSync('package.json', 'utf8'), // the runtime finds its plugins by this file
    'index.html': fs.readFileSync('index.html', 'utf8'),
    'vite.config.ts':
      'import plugin from "@dcloudio/vite-plugin-uni"\nexport default { plugins: [(plugin.default ?? plugin)()] }',
    'src/manifest.json': fs.readFileSync('src/manifest.json', 'utf8'),
    'src/pages.json': '{ "pages": [{ "path": "index" }], "globalStyle": { "navigationStyle": "custom" } }',
    'src/main.ts':
      'import { createSSRApp } from "vue"\nimport App from "./App.vue"\nexport function createApp() { return { app: createSSRApp(App) } }',
    'src/App.vue': '<script>export default {}</script>',
    'src/index.vue': '<template><view>首页</view></template>',
  }
  fs.mkdirSync(`${root}/src`, { recursive: true })
  for (const [name, text] of Object.entries(files)) fs.writeFileSync(`${root}/${name}`, text)
  run('npx uni build', root)
  return `${root}/dist/build/h5`
}

async function serve(folder: string) {
  const types = { html: 'text/html', js: 'text/javascript', css: 'text/css' }
  const server = createServer((request, response) => {
    const file = folder + (request.url === '/' ? '/index.html' : request.url)
    if (!fs.existsSync(file)) return void response.writeHead(404).end()
    response.writeHead(200, { 'content-type': types[file.split('.').pop() as 'js'] ?? '' }).end(fs.readFileSync(file))
  })
  await new Promise<void>(ready => server.listen(0, '127.0.0.1', ready))
  return { origin: `http://127.0.0.1:${(server.address() as AddressInfo).port}`, stop: () => server.close() }
}

const median = (values: number[]) => values.sort((a, b) => a - b)[values.length >> 1]!

interface Launch {
  text: string
  path?: string
  /** How many times slower than normal the processor runs. */
  slower?: number
  /** A page to open after the launch. */
  next?: string
}

/**
 * Measures a launch: the time in ms until the app shows `text`, the processor time that the page's thread has used until then, and the
 * bytes of the scripts and styles that the app has loaded. The processor time varies less than the clock's time when the machine is busy.
 */
async function measure(browser: Browser, origin: string, { text, path = '/', slower = 1, next }: Launch) {
  const times: number[] = []
  const work: number[] = []
  const opened: number[] = []
  const loaded = { js: 0, css: 0 }
  // The first round only counts the loaded bytes. Its time isn't used, because the counting slows the page down.
  for (let round = 0; round <= ROUNDS; round++) {
    const page = await browser.newPage({ ...config.use })
    const sizes: Promise<void>[] = []
    const count = (response: Response) => {
      const kind = response.url().split('.').pop() as 'js'
      if (kind in loaded)
        sizes.push(
          response.body().then(
            body => void (loaded[kind] += gzipSync(body).length),
            () => {},
          ),
        )
    }
    if (!round) page.on('response', count)
    await prepareApp(page, 'buyer')
    const session = await page.context().newCDPSession(page)
    await session.send('Emulation.setCPUThrottlingRate', { rate: slower })
    await session.send('Performance.enable')
    const readThreadTime = async () =>
      (await session.send('Performance.getMetrics')).metrics.find(({ name }) => name === 'ThreadTime')!.value * 1000
    // This script is a string. To a function, the compiler would add calls of helpers that don't exist in the page.
    await page.addInitScript(`if (self === top) (function look() {
      const frames = [...document.querySelectorAll('iframe')].map(frame => frame.contentDocument)
      if ([document, ...frames].some(page => page?.body?.innerText.includes(${JSON.stringify(text)})))
        window.shownAt = performance.now()
      else requestAnimationFrame(look)
    })()`)
    const threadTimeBefore = await readThreadTime()
    await page.goto(origin + path)
    const shown = await page.waitForFunction(() => (window as unknown as { shownAt?: number }).shownAt)
    if (round) work.push((await readThreadTime()) - threadTimeBefore)
    page.off('response', count)
    await Promise.all(sizes)
    if (round) times.push((await shown.jsonValue()) as number)
    if (round && next) {
      await page.waitForTimeout(300)
      opened.push(
        await page.evaluate(async route => {
          const start = performance.now()
          location.hash = route
          const selector = `uni-page[data-page="${route.slice(1)}"] uni-page-body`
          while (!document.querySelector<HTMLElement>(selector)?.innerText.trim())
            await new Promise(requestAnimationFrame)
          return performance.now() - start
        }, next),
      )
    }
    await page.close()
  }
  return { ready: median(times), work: median(work), ...loaded, opened: next ? median(opened) : 0 }
}

/**
 * Returns the longest time between two frames, in ms, while ten more rows are added to a list of `rows` rows. The processor runs 4 times
 * slower than normal.
 */
async function longestFrame(browser: Browser, origin: string, rows: number) {
  const page = await browser.newPage({ ...config.use })
  await prepareApp(page, 'buyer')
  await page.route(`**${myOrderListForPage.path}`, async route => {
    const query = route.request().postDataJSON() as { page: number; limit: number }
    const answer = await route.fetch({ postData: { ...query, page: 1 } })
    const { data: orders, ...rest } = (await answer.json()) as { data: { data: object[] } }
    const data = Array.from({ length: query.page === 1 ? rows : query.limit }, (_, row) => ({
      ...orders.data[row % orders.data.length],
      orderId: 1000 * query.page + row,
    }))
    await route.fulfill({ json: { ...rest, data: { ...orders, data, total: 10000 } } })
  })
  await page.goto(`${origin}/#/pages_invoice/myOrderPage/myOrderPage`)
  const cards = page.locator('.list-box:visible .gap-3').first().locator('> *')
  await expect.poll(() => cards.count(), { timeout: 60000 }).toBeGreaterThanOrEqual(rows)
  const session = await page.context().newCDPSession(page)
  await session.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  const times: number[] = []
  for (let round = 0; round < 5; round++)
    times.push(
      await cards.first().evaluate(async card => {
        const list = card.parentElement!
        const before = list.childElementCount
        let longest = 0
        let frame = performance.now()
        list.lastElementChild!.scrollIntoView()
        for (let after = 0; after < 10; after += list.childElementCount > before ? 1 : 0) {
          await new Promise(requestAnimationFrame)
          const now = performance.now()
          longest = Math.max(longest, now - frame)
          frame = now
        }
        return longest
      }),
    )
  await page.close()
  return median(times)
}

run('npm run build:sandbox')
const bare = await serve(buildBarePage())
const sandbox = await startSandbox()
const phone = await startSandbox(0, 'dist/build/phone')
const browser = await chromium.launch(config.use?.launchOptions)
const word = { text: '首页' }
const barePage = await measure(browser, bare.origin, word)
const homeShell = await measure(browser, sandbox.origin, { ...word, next: '/pages_first_one/login/login' })
const path = '/#/pages_first_one/AllHomeIndex/AllHomeIndex'
const phoneLaunch = await measure(browser, phone.origin, { ...word, path, slower: 4 })

const shortList = await longestFrame(browser, sandbox.origin, 20)
const longList = await longestFrame(browser, sandbox.origin, 300)

const ms = (time: number) => `${Math.round(time)} ms`
const kb = (bytes: number) => `${Math.round(bytes / 1024)} KB`
const bundle = (file: string) => kb(fs.statSync(`dist/build/phone/${file}`).size)
const compare = (unit: typeof ms, name: 'ready' | 'work' | 'js' | 'css') => ({
  'bare page': unit(barePage[name]),
  'home shell': unit(homeShell[name]),
  times: (homeShell[name] / barePage[name]).toFixed(1),
})
console.table({
  'until it can be used': compare(ms, 'ready'),
  'thread time until then': compare(ms, 'work'),
  'script loaded, gzip': compare(kb, 'js'),
  'styles loaded, gzip': compare(kb, 'css'),
  'opening a page': { 'home shell': ms(homeShell.opened) },
  'launch on a phone, CPU 4 times slower': { 'home shell': ms(phoneLaunch.ready) },
  'its thread time': { 'home shell': ms(phoneLaunch.work) },
  'longest frame, 20 rows': { 'home shell': ms(shortList) },
  'longest frame, 300 rows': { 'home shell': ms(longList), times: (longList / shortList).toFixed(1) },
  'script of the phone bundle': { 'home shell': bundle('app-service.js') },
  'styles of the phone bundle': { 'home shell': bundle('app.css') },
})
await browser.close()
for (const server of [bare, sandbox, phone]) server.stop()
process.exit()
