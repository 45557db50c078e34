/** Starts the app as a phone does: its code in an engine that has no browser, its pages in web views. */
import { followBrowser } from './backKey'
import { calls } from './calls'
import { markEdges } from './edges'
import { app, key } from './events'
import { saved } from './files'
import { nativeDocument, nativeRoot } from './nativePage'
import { answers } from './modules'
import { plus, plusOf, weex } from './plus'
import './sdkPages'
import { move, uncover, webview, WebView } from './webviews'

declare const LANGUAGE: string[]

type Scope = Record<string, unknown>
const language = LANGUAGE.filter(name => !['Intl', 'WebAssembly'].includes(name)) // engines of phones leave these out

const engine: Scope = Object.fromEntries(language.map(name => [name, window[name as never]]))
/** Some engines refuse `eval`; here that of the iPhone does, so that the tests run the app both ways. */
const refusesEval = plus.os.name === 'iOS'
Object.assign(engine, {
  PLATFORM: location.origin,
  eval: refusesEval ? undefined : eval,
  globalThis: engine,
  plus,
  weex,
  console,
  setTimeout: setTimeout.bind(window),
  clearTimeout: clearTimeout.bind(window),
  setInterval: setInterval.bind(window),
  clearInterval: clearInterval.bind(window),
})

const service = refusesEval ? 'app-service-iphone.js' : 'app-service.js'

type Script = (given: Scope) => Scope
/** The browser reads what has an address in another thread, as a phone's engine has one. */
const load = (file: string) =>
  new Promise<Script>((done, fail) => {
    const script = document.createElement('script')
    script.onload = () => done((window as unknown as { read: Script }).read)
    script.onerror = fail
    script.src = `engine/${file}`
    document.head.append(script)
  })
/** What the launch needs comes together. */
const scripts = Object.fromEntries(['app-config-service.js', 'runtime.js', service].map(file => [file, load(file)]))

/** Runs a script that sees the language and what it is given, and nothing of the browser. */
const run = async (file: string, given: Scope = {}) => (await (scripts[file] ?? load(file)))({ ...engine, ...given })

Object.assign(window, { plusOf, markEdges })
new WebView('1', '_www/__uniappview.html')

let config: Scope = {}
await run('app-config-service.js', {
  service: {
    register: (_: string, { create }: { create: (...given: unknown[]) => { instance: Scope } }) => {
      config = create(0, { weex }).instance
    },
  },
})
const sdk = await run('runtime.js', {
  ...config,
  global: engine,
  exports: { platform: plus.os.name },
  document: nativeDocument,
})
await run(service, { ...config, ...sdk })

/** A page without a web view is a script of its own. */
app.addEventListener('appPage', (view: WebView, file: string) => {
  const { createPageApp } = sdk.NativeVue as { createPageApp: (page: object, options: object) => object }
  void run(`${file}.js`, {
    ...config,
    ...sdk,
    Vue: {
      ...(sdk.NativeVue as object),
      createPageApp: (page: object, options: object) =>
        createPageApp(page, { ...options, __pageRoot: nativeRoot(view.frame) }),
    },
    plus: { ...plus, webview: { ...webview, currentWebview: () => view } },
  })
})

const { addInterceptor } = sdk.uni as UniApp.Uni
for (const way of ['navigateTo', 'redirectTo', 'reLaunch', 'navigateBack'])
  addInterceptor(way, { invoke: () => move(true), complete: () => move(false) })

/** For whoever tries the app out. */
Object.assign(window, { phone: { ...sdk, plus, app, key, calls, answers, saved, uncover } })
followBrowser(url => (sdk.uni as UniApp.Uni).navigateTo({ url }))
