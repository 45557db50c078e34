// Makes the phone run the code of a page only when the user opens the page. Otherwise the phone compiles and runs the code of all pages
// before it shows the first one.
import type { Plugin, Rollup } from 'vite'
import { toChangedModule, replaceCode } from './edit'

const SCRIPT = 'app-service.js'

/**
 * Returns the code at the end of a packed script. On the phone, this code runs the main part of the script. Every other part runs when it
 * is first required.
 */
const loader = (byEval: boolean) => `var started = { vue: Vue, '@vue/shared': uni.VueShared || {} }
function require(name) {
  if (!started[name]) {
    var part = ${byEval ? `eval('(function(require,exports){' + parts[name] + '\\n})')` : 'parts[name]'}
    part(require, (started[name] = {}))
  }
  return started[name]
}
require('./${SCRIPT}')`

type CodeByName = Record<string, string>
const asFunctions = (parts: CodeByName) =>
  Object.entries(parts).map(([name, code]) => `${JSON.stringify(name)}:function(require,exports){${code}\n}`)

/**
 * Packs several scripts into one. With `byEval` each of them is a text, so that the engine compiles only the parts that it starts.
 * Otherwise each is a function, and the engine compiles all of them.
 */
export const packScripts = (parts: CodeByName, byEval: boolean) => `;(function(){
var parts=${byEval ? JSON.stringify(parts) : `{${asFunctions(parts)}}`}
${loader(byEval)}
})()`

/** Converts a packed script for an engine that refuses `eval`. */
export const convertForEngineWithoutEval = (script: string) =>
  script.replace(/;\(function\(\)\{\nvar parts=(.+)[^]+$/, (_, parts: string) => packScripts(JSON.parse(parts), false))

/** Escapes all characters that aren't ASCII: an engine then compiles a long script in half the time, and needs half the memory for it. */
const toAscii = (code: string) =>
  code.replace(
    /((?:\\\\)*)\\?([^\0-\x7f])/g, // also replaces a single backslash before the character, because the new escape begins with its own backslash
    (_, before: string, letter: string) => `${before}\\u${letter.charCodeAt(0).toString(16).padStart(4, '0')}`,
  )

/**
 * The phone loads all pages as one script. This packs the script so that the code of a page runs only when the user first opens the page,
 * together with code that only some pages need.
 */
export function runPagesWhenOpened(): Plugin {
  let banner = ''
  let byEval = false
  return {
    name: 'pages-when-opened',
    enforce: 'post',
    configResolved({ env, build: { rollupOptions } }) {
      const output = rollupOptions.output as Rollup.OutputOptions
      if (process.env.UNI_PLATFORM !== 'app' || output.entryFileNames !== SCRIPT) return
      banner = String(output.banner)
      byEval = env.VITE_PHONE_EVAL === '1'
      Object.assign(output, { format: 'cjs', banner: '', chunkFileNames: '[name]-[hash].js' })
    },
    transform(code, id) {
      if (!banner) return
      if (id.endsWith('pages-json-js'))
        return toChangedModule(
          replaceCode(code, /import (\w+) from ('[^']+\.vue[^']*')/g, 'const $1 = () => import($2)'),
        )
      if (id.includes('vite/preload-helper')) return toChangedModule('export const __vitePreload = load => load()')
    },
    // The generated `then` runs its callback at once, unlike a promise, because the runtime asks a page for the colour of the status bar as
    // soon as it has opened the page.
    renderDynamicImport: () => (banner ? { left: '({then:open=>open(require(', right: '))})' } : null),
    generateBundle: {
      order: 'post',
      handler(_, bundle) {
        const main = bundle[SCRIPT]
        if (!banner || main?.type !== 'chunk') return
        const parts: CodeByName = {}
        for (const [file, part] of Object.entries(bundle)) {
          if (part.type !== 'chunk') continue
          parts[`./${file}`] = toAscii(part.code)
          if (part !== main) delete bundle[file]
        }
        main.code = banner + packScripts(parts, byEval)
      },
    },
  }
}
