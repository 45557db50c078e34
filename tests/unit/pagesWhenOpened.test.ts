import vm from 'node:vm'
import { expect, test } from 'vitest'
import { packScripts } from '../../scripts/build/pagesWhenOpened'

/** The two scripts of an app with one page. The page also requires the main script, as real pages do for shared code. */
const parts = {
  './app-service.js': `exports.name = 'app'; events.push('launch'); open = () => require('./page.js').title`,
  './page.js': `events.push('page of ' + require('./app-service.js').name); exports.title = require('vue').title`,
}

test.each([
  ['as texts, for most engines', true, true],
  ['as functions, for an engine that refuses eval', false, false],
])('the code of a page runs when the page is first opened: packed %s', (_, byEval, strings) => {
  const events: string[] = []
  const engine = vm.createContext(
    { events, Vue: { title: '首页' }, uni: {}, open: undefined },
    { codeGeneration: { strings } },
  )
  vm.runInContext(packScripts(parts, byEval), engine)
  expect(events).toEqual(['launch'])
  const open = engine.open as () => string
  expect([open(), open()]).toEqual(['首页', '首页'])
  expect(events).toEqual(['launch', 'page of app'])
})
