/** What keeps the launch in the browser short, and as short with all screens as with a few. */
import type { Plugin, Rollup } from 'vite'
import { changed, edit } from './edit'

/** What nearly every page shows. */
const common =
  /src\/components\/\w+\/(Avatar|Badge|BottomBar|Card|Cell|Chips|Cover|EntryGrid|Heading|IconButton|Item|ListEnd|MessageIcon|NavBar|PageFrame|PagedList|Price|ProductCard|Status|TabBar|Tabs|Tag|TagList|TwoColumns|cLoading)\.vue|wd-(button|icon)\//

/** The home shell, all that it imports and what nearly every page shows come in one file, which the browser asks for at once. */
export function shellChunk(): Rollup.GetManualChunk {
  let shell: Set<string> | undefined
  return (id, { getModuleIds, getModuleInfo }) => {
    if (!shell) {
      shell = new Set([...getModuleIds()].filter(name => name.endsWith('/areas/home/homeShell/homeShell.vue')))
      for (const name of shell) getModuleInfo(name)?.importedIds.forEach(imported => shell!.add(imported))
    }
    return shell.has(id) || common.test(id) ? 'shell' : undefined
  }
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
