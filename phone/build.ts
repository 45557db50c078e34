// npx tsx phone/build.ts: the phone edition for the sandbox, and the phone that runs it in a browser, in dist/build/phone.
import { execFileSync } from 'node:child_process'
import fs from 'node:fs'
import { createRequire } from 'node:module'
import { dirname } from 'node:path'
import vm from 'node:vm'
import { build, type BuildOptions } from 'esbuild'
import { readAreas } from '../scripts/areas'
import { withoutEval } from '../scripts/build/pagesWhenOpened'
import { looksOf, vueParts } from './vuePart'

const out = 'dist/build/phone'
const vue = '@dcloudio/uni-app-vue/dist/vue.runtime.esm.prod.js'
/** The phone edition needs an address when it is built; the engine gives it that of the page in place of this one. */
const platform = 'http://platform.invalid'

if (!process.argv.includes('--device')) {
  execFileSync('npx', ['uni', 'build', '-p', 'app', '--mode', 'sandbox', '--outDir', out], {
    stdio: 'inherit',
    env: { ...process.env, VITE_API_URL: platform },
  })
}
const bundle = (options: BuildOptions) => build({ bundle: true, format: 'iife', logLevel: 'warning', ...options })

// the runtime reads what it makes itself as globals
const made =
  'uni, getApp, getCurrentPages, UniServiceJSBridge, Vue, NativeVue, __definePage, __registerApp, __registerPage'
await bundle({
  entryPoints: ['phone/runtime.ts'],
  outfile: `${out}/runtime.js`,
  globalName: 'sdk',
  alias: { vue },
  define: { 'process.env.NODE_ENV': '"production"' },
  minifyWhitespace: true,
  minifySyntax: true,
  banner: { js: `var ${made}, __VUE__;` },
  footer: { js: `({ ${made} } = sdk); return sdk` },
})
const language: string[] = vm.runInNewContext('Object.getOwnPropertyNames(globalThis)')
await bundle({
  entryPoints: ['phone/device/start.ts'],
  outfile: `${out}/device.js`,
  format: 'esm',
  plugins: [vueParts],
  minifyWhitespace: true,
  minifySyntax: true,
  define: {
    LANGUAGE: JSON.stringify(language),
    CALL_LOOKS: JSON.stringify(await looksOf('src/platform/CallView.vue')),
    'import.meta.env': JSON.stringify({ VITE_SANDBOX: '1' }),
    'process.env.NODE_ENV': '"production"',
    __VUE_OPTIONS_API__: 'false',
    __VUE_PROD_DEVTOOLS__: 'false',
    __VUE_PROD_HYDRATION_MISMATCH_DETAILS__: 'false',
  },
})
for (const file of ['index.html', 'dialogs.css']) fs.copyFileSync(`phone/device/${file}`, `${out}/${file}`)

const edit = (file: string, change: (text: string) => string, to = file) =>
  fs.writeFileSync(`${out}/${to}`, change(fs.readFileSync(`${out}/${file}`, 'utf8')))
// a browser has no home bar: the phone tells its pages where one lies
for (const file of ['app-service.js', 'app.css'])
  edit(file, text => text.replaceAll('env(safe-area-inset-bottom)', 'var(--home)'))
edit('app-service.js', withoutEval, 'app-service-iphone.js')

const web = fs.readFileSync(createRequire(import.meta.url).resolve('typescript/lib/lib.dom.d.ts'), 'utf8')
/** What the app's code may not take from the browser: it has from the phone what it is given under these names, else nothing. */
const known = new Set([
  ...language,
  ...[...web.matchAll(/^declare (?:var|function) (\w+)/gm)].map(([, name]) => name!).filter(name => !(name in {})),
  ...made.split(', '),
  ...['__uniConfig', '__uniRoutes', 'service', 'plus', 'weex', 'global', 'exports', 'PLATFORM'],
])
/** A script of the phone's engine becomes the function `read`, which gets what it may know. */
function forEngine(file: string) {
  fs.mkdirSync(dirname(`${out}/engine/${file}`), { recursive: true })
  // the brackets have the browser read it whole at once, beside what else it does
  const inside = (code: string) => `read = (function ({ ${[...known].join()} }) {
return (function () {${code.replaceAll(new RegExp(`(\\\\?")${platform}`, 'g'), 'PLATFORM + $1')}
})()
})`
  edit(file, inside, `engine/${file}`)
}
for (const file of ['app-config-service.js', 'runtime.js', 'app-service.js', 'app-service-iphone.js']) forEngine(file)
edit('__uniappview.html', text =>
  text.replace(
    /<head>.*/,
    '<head><script>plus = parent.plusOf(window); parent.markEdges(document)</script><link rel="stylesheet" href="dialogs.css">',
  ),
)
// a page from a web server may not show file:// addresses: local paths become addresses of this page
for (const script of ['uni-app-view.umd.js', 'app-renderjs.js'])
  edit(script, text => text.replaceAll('"file://"', '""'))
// every page asks for its styles, also one that has none
for (const { root, pages } of await readAreas())
  for (const { path, file } of pages) {
    if (file.endsWith('.nvue')) forEngine(`${root}/${path}.js`)
    fs.mkdirSync(dirname(`${out}/${root}/${path}`), { recursive: true })
    fs.appendFileSync(`${out}/${root}/${path}.css`, '')
  }
