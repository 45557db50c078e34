/** What keeps the launch in the browser short, and as short with all screens as with a few. */
import type { Plugin, Rollup } from 'vite'
import { changed, edit } from './edit'
import { isPart } from './modulesInParts'

/** What nearly every page shows. */
const common =
  /src\/components\/\w+\/(asPage|Avatar|Badge|BottomBar|Card|Cell|Chips|Cover|EntryGrid|Gate|Heading|IconButton|Item|ListEnd|MessageIcon|NavBar|PageFrame|PageLayer|PagedList|Price|ProductCard|Status|TabBar|Tabs|Tag|TagList|TwoColumns|cDialog|cLoading|messagePopup)\.|wd-(button|icon)\//

/** What starts the app stands in a file of its own. */
const start = /index\.html|src\/(main\.ts|App\.vue|\w+-json-js)/

/** The home shell, what nearly every page shows and all that these need come in one file, which the browser asks for at once. */
function shellChunk(): Rollup.GetManualChunk {
  let shell: Set<string> | undefined
  return (id, { getModuleIds, getModuleInfo }) => {
    if (!shell) {
      shell = new Set(
        [...getModuleIds()].filter(
          name => name.endsWith('/areas/home/homeShell/homeShell.vue') || common.test(name) || start.test(name),
        ),
      )
      // a set hands out what joins it meanwhile
      for (const name of shell) getModuleInfo(name)?.importedIds.forEach(imported => shell!.add(imported))
    }
    if (start.test(id)) return
    if (shell.has(id)) return 'shell'
    return isPart(id) ? `rest of ${id.replace(/.*\/|\.\w+\?.*/g, '')}` : undefined
  }
}

/** How the browser's files are cut. The table of pages names them all, so short names shorten the launch. */
export const browserFiles: Plugin = {
  name: 'browser-files',
  outputOptions: options =>
    process.env.UNI_PLATFORM === 'h5'
      ? {
          ...options,
          manualChunks: shellChunk(),
          chunkFileNames: 'assets/[hash].js',
          assetFileNames: 'assets/[hash][extname]',
        }
      : null,
}

const learn = `const waiting = new Set(routes)
function learn(path) {
  const known = routes.find(route => route.path === path || route.alias === path)
  for (const route of known ? [known] : waiting) {
    waiting.delete(route)
    addRoute(route)
  }
  return matchers.find(m => m.re.test(path))
}`

/** The router reads the route of a page when the page is first opened, not those of all pages at launch. */
export const routesWhenOpened: Plugin = {
  name: 'routes-when-opened',
  transform(code, id) {
    if (!id.endsWith('vue-router.mjs')) return
    const late = edit(code, 'routes.forEach(route => addRoute(route));', learn)
    const found = 'matcher = matchers.find(m => m.re.test(path))'
    return changed(edit(late, `${found};`, `${found} || learn(path);`))
  },
}

/** What the home shell makes only after a tap comes with that tap. */
const later = /import (\w+) from '([^']*\/components\/media\/takeCamera\.vue)';?/
export const pieceAfterLaunch: Plugin = {
  name: 'piece-after-launch',
  enforce: 'post',
  apply: 'build',
  transform(code, id) {
    if (process.env.UNI_PLATFORM !== 'h5' || !/\.vue(\?|$)/.test(id) || !later.test(code)) return
    return changed(
      `import { defineAsyncComponent as afterLaunch } from 'vue'\n${code.replace(later, 'const $1 = /* @__PURE__ */ afterLaunch(() => import("$2"));')}`,
    )
  },
}

/** The table of all pages is read at each launch: each page stands in it once, in few words, and is prepared when it is first opened. */
export const shortPageTable: Plugin = {
  name: 'short-page-table',
  apply: 'build',
  enforce: 'post',
  transform(code, id) {
    if (process.env.UNI_PLATFORM !== 'h5' || !id.endsWith('/pages-json-js')) return
    const prepared = edit(
      code,
      /const \w+ = defineAsyncComponent\(extend\(\{\s*loader:\s*\w+Loader\s*\},\s*AsyncComponentOptions\)\);?/g,
      '',
    )
    const short = edit(
      prepared,
      /component:\s*\{\s*setup\(\)\s*\{(?:(?!renderPage)[^])*renderPage\((\w+),\s*query\);?\s*\}\s*\}/g,
      'component: pageOf($1Loader)',
    )
    // the home shell comes with the table: nobody waits for it a second time
    const home = edit(
      short,
      /(const \w+AllHomeIndexLoader *= *)\( *\) *=> *import\(([^)]*)\)\.then\((\w+) *=> *setupPage\([^)]*\)\)/,
      'import homeShell from $2\n$1() => Promise.resolve(setupPage(homeShell))',
    )
    const table = edit(home, /"easycom":\{"autoscan":\w+,"custom":\{[^{}]*\}\},?/, '')
    return changed(`${table}
function pageOf(loader) {
  let page
  return {
    setup() {
      page ??= defineAsyncComponent(extend({ loader }, AsyncComponentOptions))
      const app = getApp()
      const query = (app && app.$route && app.$route.query) || {}
      return () => renderPage(page, query)
    },
  }
}`)
  },
}
