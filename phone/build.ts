// `npx tsx phone/build.ts` builds two things into dist/build/phone: the phone edition of the app for the sandbox, and the simulated phone
// that runs it in a browser. With `--device` it builds only the simulated phone.
import { execFileSync } from 'node:child_process'
import fs from 'node:fs'
import { createRequire } from 'node:module'
import { dirname } from 'node:path'
import vm from 'node:vm'
import { build, type BuildOptions } from 'esbuild'
import { readAreas } from '../scripts/areas'
import { convertForEngineWithoutEval } from '../scripts/build/pagesWhenOpened'
import { createComponentStyles, vueComponents } from './vueComponents'

const out = 'dist/build/phone'
const vue = '@dcloudio/uni-app-vue/dist/vue.runtime.esm.prod.js'
/**
 * The phone edition needs the platform's address at build time, but the address of the sandbox is known only when the sandbox runs. So this
 * placeholder is built in, and `forEngine` replaces it with a variable.
 */
const PLACEHOLDER_ORIGIN = 'http://platform.invalid'

if (!process.argv.includes('--device')) {
  execFileSync('npx', ['uni', 'build', '-p', 'app', '--mode', 'sandbox', '--outDir', out], {
    stdio: 'inherit',
    env: { ...process.env, VITE_API_URL: PLACEHOLDER_ORIGIN },
  })
}
const bundle = (options: BuildOptions) => build({ bundle: true, format: 'iife', logLevel: 'warning', ...options })

// Values that the runtime creates itself, and then reads as global variables.
const runtimeGlobals =
  'uni, getApp, getCurrentPages, UniServiceJSBridge, Vue, NativeVue, __definePage, __registerApp, __registerPage'
await bundle({
  entryPoints: ['phone/runtime.ts'],
  outfile: `${out}/runtime.js`,
  globalName: 'sdk',
  alias: { vue },
  define: { 'process.env.NODE_ENV': '"production"' },
  minifyWhitespace: true,
  minifySyntax: true,
  banner: { js: `var ${runtimeGlobals}, __VUE__;` },
  footer: { js: `({ ${runtimeGlobals} } = sdk); return sdk` },
})
const jsGlobals: string[] = vm.runInNewContext('Object.getOwnPropertyNames(globalThis)')
await bundle({
  entryPoints: ['phone/device/start.ts'],
  outfile: `${out}/device.js`,
  format: 'esm',
  plugins: [vueComponents],
  minifyWhitespace: true,
  minifySyntax: true,
  define: {
    JS_GLOBALS: JSON.stringify(jsGlobals),
    CALL_STYLES: JSON.stringify(await createComponentStyles('src/platform/CallView.vue')),
    'import.meta.env': JSON.stringify({ VITE_SANDBOX: '1' }),
    'process.env.NODE_ENV': '"production"',
    __VUE_OPTIONS_API__: 'false',
    __VUE_PROD_DEVTOOLS__: 'false',
    __VUE_PROD_HYDRATION_MISMATCH_DETAILS__: 'false',
  },
})
await bundle({ entryPoints: ['phone/device/mouse.ts'], outfile: `${out}/mouse.js`, minifyWhitespace: true })
for (const file of ['index.html', 'dialogs.css']) fs.copyFileSync(`phone/device/${file}`, `${out}/${file}`)

const editFile = (file: string, change: (text: string) => string, to = file) =>
  fs.writeFileSync(`${out}/${to}`, change(fs.readFileSync(`${out}/${file}`, 'utf8')))
// The pages read the height of the phone's home bar from `env(safe-area-inset-bottom)`, which is always 0 in a browser. With this change
// they read the CSS variable `--home`, which has the height of the simulated home bar.
for (const file of ['app-service.js', 'app.css'])
  editFile(file, text => text.replaceAll('env(safe-area-inset-bottom)', 'var(--home)'))
editFile('app-service.js', convertForEngineWithoutEval, 'app-service-iphone.js')

// An engine that can't read a regular expression refuses the whole script. iPhones before iOS 16.4 don't know (?<=…) and (?<!…), and
// Android's engine doesn't know \p{…}.
for (const file of ['app-service-iphone.js', 'app-renderjs.js']) {
  const [newPattern] = /.{0,80}(\(\?<[=!]|\\p\{).{0,80}/iu.exec(fs.readFileSync(`${out}/${file}`, 'utf8')) ?? []
  if (newPattern) throw new Error(`Phones can't read this regular expression in ${file}: ${newPattern}`)
}

const domTypes = fs.readFileSync(createRequire(import.meta.url).resolve('typescript/lib/lib.dom.d.ts'), 'utf8')
/**
 * All names that a script of the app could read as global variables. They become parameters of the script, so that it gets only what the
 * simulated phone passes. The others are undefined, such as `document`, because a phone's engine lacks the browser's functions, too.
 */
const parameterNames = new Set([
  ...jsGlobals,
  ...[...domTypes.matchAll(/^declare (?:var|function) (\w+)/gm)].map(([, name]) => name!).filter(name => !(name in {})),
  ...runtimeGlobals.split(', '),
  ...['__uniConfig', '__uniRoutes', 'service', 'plus', 'weex', 'global', 'exports', 'PLATFORM'],
])
/**
 * Wraps a script of the app into a function, which it assigns to the global variable `read`. `run` in phone/device/start.ts calls that
 * function with the values for `parameterNames`.
 */
function forEngine(file: string) {
  fs.mkdirSync(dirname(`${out}/engine/${file}`), { recursive: true })
  // The brackets around the function make the browser compile it while it loads, and not at its first call.
  const wrap = (code: string) => `read = (function ({ ${[...parameterNames].join()} }) {
return (function () {${code.replaceAll(new RegExp(`(\\\\?")${PLACEHOLDER_ORIGIN}`, 'g'), 'PLATFORM + $1')}
})()
})`
  editFile(file, wrap, `engine/${file}`)
}
for (const file of ['app-config-service.js', 'runtime.js', 'app-service.js', 'app-service-iphone.js']) forEngine(file)
const loadMouse = "if (matchMedia('(pointer: fine)').matches) document.write('<script src=mouse.js><\\/script>')"
editFile('__uniappview.html', text =>
  text.replace(
    /<head>.*/,
    `<head><script>plus = parent.plusOf(window); parent.markEdges(document); ${loadMouse}</script><link rel="stylesheet" href="dialogs.css">`,
  ),
)
// A page that comes from a web server can't load file:// addresses. So local files get addresses on the same server.
for (const script of ['uni-app-view.umd.js', 'app-renderjs.js'])
  editFile(script, text => text.replaceAll('"file://"', '""'))
// The runtime requests a stylesheet for every page. So this creates an empty one for each page without styles.
for (const { root, pages } of await readAreas())
  for (const { path, file } of pages) {
    if (file.endsWith('.nvue')) forEngine(`${root}/${path}.js`)
    fs.mkdirSync(dirname(`${out}/${root}/${path}`), { recursive: true })
    fs.appendFileSync(`${out}/${root}/${path}.css`, '')
  }
