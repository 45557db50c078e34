import vm from 'node:vm'
import { expect, test } from 'vitest'
import { pack } from '../../scripts/build/pagesWhenOpened'

/** An app whose page asks for the main script too, as shared code does. */
const parts = {
  './app-service.js': `exports.name = 'app'; said.push('launch'); open = () => require('./page.js').title`,
  './page.js': `said.push('page of ' + require('./app-service.js').name); exports.title = require('vue').title`,
}

test.each([
  ['texts, in any engine', true, true],
  ['functions, in an engine that refuses eval', false, false],
])('a page starts when it is first opened: %s', (_, byEval, strings) => {
  const said: string[] = []
  const engine = vm.createContext(
    { said, Vue: { title: '首页' }, uni: {}, open: undefined },
    { codeGeneration: { strings } },
  )
  vm.runInContext(pack(parts, byEval), engine)
  expect(said).toEqual(['launch'])
  const open = engine.open as () => string
  expect([open(), open()]).toEqual(['首页', '首页'])
  expect(said).toEqual(['launch', 'page of app'])
})
