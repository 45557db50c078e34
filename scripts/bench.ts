// `npm run bench`: what the app costs, beside a bare page of the same runtime.
import { execSync } from 'node:child_process'
import fs from 'node:fs'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { gzipSync } from 'node:zlib'
import { chromium, type Browser } from '@playwright/test'
import config from '../playwright.config'
import { startSandbox } from '../sandbox/server'
import { prepare } from '../tests/journeys/prepare'

const RUNS = 15
const run = (command: string, cwd = '.') => execSync(command, { cwd, stdio: ['ignore', 'ignore', 'inherit'] })

/** One page with one word, built by the same tools, which pass over folders whose name begins with a dot. */
function buildBare(root = 'dist/bare') {
  const files = {
    'package.json': fs.readFileSync('package.json', 'utf8'), // it names the runtime's plugins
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

/** Milliseconds until the page shows `text`, and the script it loaded until then. */
async function measure(browser: Browser, origin: string, text: string, next?: string) {
  const times: number[] = []
  const opened: number[] = []
  let script = 0
  for (let turn = 0; turn < RUNS; turn++) {
    const page = await browser.newPage({ ...config.use })
    const sizes: Promise<number>[] = []
    page.on('response', response => {
      if (response.url().endsWith('.js'))
        sizes.push(
          response.body().then(
            body => gzipSync(body).length,
            () => 0,
          ),
        )
    })
    await prepare(page, 'buyer')
    // as text: the compiler adds calls to named functions that the page does not have
    await page.addInitScript(`(function look() {
      if (document.body?.innerText.includes(${JSON.stringify(text)})) window.shownAt = performance.now()
      else requestAnimationFrame(look)
    })()`)
    await page.goto(origin)
    times.push(
      (await (
        await page.waitForFunction(() => (window as unknown as { shownAt?: number }).shownAt)
      ).jsonValue()) as number,
    )
    script = (await Promise.all(sizes)).reduce((sum, size) => sum + size, 0)
    if (next) {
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
  return { ready: median(times), script, opened: next ? median(opened) : 0 }
}

run('npm run pages')
run('npx uni build --mode sandbox')
run('npx uni build -p app')
const bare = await serve(buildBare())
const sandbox = await startSandbox()
const browser = await chromium.launch(config.use?.launchOptions)
await measure(browser, bare.origin, '首页') // warms up
const [empty, shell] = [
  await measure(browser, bare.origin, '首页'),
  await measure(browser, sandbox.origin, '首页', '/pages_first_one/login/login'),
]
const phone = fs
  .readdirSync('dist/build/app')
  .filter(name => name.endsWith('.js'))
  .reduce((sum, name) => sum + fs.statSync(`dist/build/app/${name}`).size, 0)

const kb = (bytes: number) => `${Math.round(bytes / 1024)} KB`
console.table({
  'until it can be used': {
    'bare page': `${Math.round(empty.ready)} ms`,
    'home shell': `${Math.round(shell.ready)} ms`,
    times: (shell.ready / empty.ready).toFixed(1),
  },
  'script loaded, gzip': {
    'bare page': kb(empty.script),
    'home shell': kb(shell.script),
    times: (shell.script / empty.script).toFixed(1),
  },
  'opening a page': { 'home shell': `${Math.round(shell.opened)} ms` },
  'script of the phone bundle': { 'home shell': kb(phone) },
})
await browser.close()
sandbox.stop()
bare.stop()
process.exit()
