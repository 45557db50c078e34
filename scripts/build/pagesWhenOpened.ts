// Without it the phone reads and runs the code of all pages before it shows the first one.
import type { Plugin, Rollup } from 'vite'
import { changed, edit } from './edit'

const SCRIPT = 'app-service.js'

/** Runs in the phone's engine: a part starts when another first asks for it. */
const loader = (byEval: boolean) => `var started = { vue: Vue, '@vue/shared': uni.VueShared || {} }
function require(name) {
  if (!started[name]) {
    var part = ${byEval ? `eval('(function(require,exports){' + parts[name] + '\\n})')` : 'parts[name]'}
    part(require, (started[name] = {}))
  }
  return started[name]
}
require('./${SCRIPT}')`

type Parts = Record<string, string>
const asFunctions = (parts: Parts) =>
  Object.entries(parts).map(([name, code]) => `${JSON.stringify(name)}:function(require,exports){${code}\n}`)

/** One script out of many. As texts the engine reads only those parts that it starts; as functions it reads all. */
export const pack = (parts: Parts, byEval: boolean) => `;(function(){
var parts=${byEval ? JSON.stringify(parts) : `{${asFunctions(parts)}}`}
${loader(byEval)}
})()`

/** The same script for an engine that refuses `eval`. */
export const withoutEval = (script: string) =>
  script.replace(/;\(function\(\)\{\nvar parts=(.+)[^]+$/, (_, parts: string) => pack(JSON.parse(parts), false))

/** An engine reads a long script that is all ASCII in half the time, and keeps it in half the memory. */
const ascii = (code: string) =>
  code.replace(
    /((?:\\\\)*)\\?([^\0-\x7f])/g, // a letter may have a backslash of its own
    (_, before: string, letter: string) => `${before}\\u${letter.charCodeAt(0).toString(16).padStart(4, '0')}`,
  )

/**
 * The phone loads all pages as one script. In it the code of a page, and what only some pages need, starts when one of
 * them is first opened.
 */
export function pagesWhenOpened(): Plugin {
  let head = ''
  let byEval = false
  return {
    name: 'pages-when-opened',
    enforce: 'post',
    configResolved({ env, build: { rollupOptions } }) {
      const output = rollupOptions.output as Rollup.OutputOptions
      if (process.env.UNI_PLATFORM !== 'app' || output.entryFileNames !== SCRIPT) return
      head = String(output.banner)
      byEval = env.VITE_PHONE_EVAL === '1'
      Object.assign(output, { format: 'cjs', banner: '', chunkFileNames: '[name]-[hash].js' })
    },
    transform(code, id) {
      if (!head) return
      if (id.endsWith('pages-json-js'))
        return changed(edit(code, /import (\w+) from ('[^']+\.vue[^']*')/g, 'const $1 = () => import($2)'))
      if (id.includes('vite/preload-helper')) return changed('export const __vitePreload = load => load()')
    },
    // at once, not in a promise: the runtime asks the page that it has just opened for the colour of the status bar
    renderDynamicImport: () => (head ? { left: '({then:open=>open(require(', right: '))})' } : null),
    generateBundle: {
      order: 'post',
      handler(_, bundle) {
        const main = bundle[SCRIPT]
        if (!head || main?.type !== 'chunk') return
        const parts: Parts = {}
        for (const [file, part] of Object.entries(bundle)) {
          if (part.type !== 'chunk') continue
          parts[`./${file}`] = ascii(part.code)
          if (part !== main) delete bundle[file]
        }
        main.code = head + pack(parts, byEval)
      },
    },
  }
}
