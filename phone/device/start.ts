/** Starts the app as a phone does: its logic runs in an engine without browser functions, its pages run in web views. */
import { listenToBrowserBack } from './backKey'
import { calledFunctions } from './calls'
import { setBarHeights } from './edges'
import { createEngine, removeNewFunctions } from './engine'
import { appEvents, keyEvents } from './events'
import { pathsSavedToAlbum } from './files'
import { nativeDocument, prepareNativePage } from './nativePage'
import { limitMedia, microphoneState } from './microphone'
import { pluginAnswers } from './modules'
import { openFromMiniProgram } from './otherApps'
import { plus, createPlus, weex } from './plus'
import './sdkPages'
import { start } from './startPicture'
import { isIphone } from './system'
import { trackPageChange, removePhoneDialogs, swipeBack, webview, WebView } from './webviews'
import { wechat } from './wechat'

type Scope = Record<string, unknown>

const engine = createEngine()
/**
 * The engines of some phones refuse `eval`. The simulated iPhone refuses it, too, and Android doesn't, so that the tests run the app both
 * ways.
 */
const refusesEval = isIphone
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

type WrappedScript = (given: Scope) => Scope
/**
 * Loads a script that phone/build.ts has wrapped into the function `read`. It uses a <script> element because the browser then compiles the
 * script in another thread, as a phone does.
 */
const load = (file: string) =>
  new Promise<WrappedScript>((done, fail) => {
    const script = document.createElement('script')
    script.onload = () => done((window as unknown as { read: WrappedScript }).read)
    script.onerror = fail
    script.src = `engine/${file}`
    document.head.append(script)
  })
/** The scripts that the app needs for its start. All of them load at the same time. */
const scripts = Object.fromEntries(['app-config-service.js', 'runtime.js', service].map(file => [file, load(file)]))

/** Runs a script of the app. It can use the JavaScript language and the variables that it is given, but no browser functions. */
const run = async (file: string, variables: Scope = {}) =>
  (await (scripts[file] ?? load(file)))({ ...engine, ...variables })

/** Prepares the window of a page before its own scripts run. */
function plusOf(page: Window) {
  removeNewFunctions(page as Window & typeof globalThis)
  limitMedia(page)
  return createPlus(page)
}
Object.assign(window, { plusOf, markEdges: setBarHeights })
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

/** A page without a web view has a script of its own, which runs when the page opens. */
appEvents.addEventListener('appPage', (view: WebView, file: string) => {
  const { createPageApp } = sdk.NativeVue as { createPageApp: (page: object, options: object) => object }
  void run(`${file}.js`, {
    ...config,
    ...sdk,
    Vue: {
      ...(sdk.NativeVue as object),
      createPageApp: (page: object, options: object) =>
        createPageApp(page, { ...options, __pageRoot: prepareNativePage(view.frame) }),
    },
    plus: { ...plus, webview: { ...webview, currentWebview: () => view } },
  })
})

const { addInterceptor } = sdk.uni as UniApp.Uni
for (const method of ['navigateTo', 'redirectTo', 'reLaunch', 'navigateBack'])
  addInterceptor(method, { invoke: () => trackPageChange(true), complete: () => trackPageChange(false) })

/** Global variables for tests, and for developers who try the app in the browser's console. */
Object.assign(window, {
  phone: {
    ...sdk,
    plus,
    app: appEvents,
    key: keyEvents,
    calls: calledFunctions,
    answers: pluginAnswers,
    saved: pathsSavedToAlbum,
    uncover: removePhoneDialogs,
    swipeBack,
    openFromMiniProgram,
    start,
    wechat,
    microphone: microphoneState,
  },
})
listenToBrowserBack(url => (sdk.uni as UniApp.Uni).navigateTo({ url }))
