import { expect, test } from 'vitest'
import { partsOf } from '../../scripts/build/modulesInParts'

test('a module falls into parts; what sets a variable stands with it, and a prototype with its methods', () => {
  const { texts, find } = partsOf(`
import { host } from 'host'
let count = 0
function add() { count++ }
function read() { return count }
function Spring() {}
Spring.prototype.snap = () => host
const alone = { read: 1 }
export const late = () => new Spring()
export { add, read as seen, alone, host }
export { other } from './other'
`)
  const partOf = (name: string) => (find(name) as { part: number }).part
  const own = (name: string) => texts[partOf(name)]!.own
  expect(own('add')).toEqual(['count', 'add'])
  expect(own('seen')).toEqual(['read'])
  expect([...texts[partOf('seen')]!.wanted]).toEqual([[partOf('add'), ['count', 'add']]])
  expect(own('alone')).toEqual(['alone'])
  const [[spring]] = [...texts[partOf('late')]!.wanted] as [[number, string[]]]
  expect(texts[spring]!.text).toContain('prototype.snap')
  expect(texts[spring]!.imports).toEqual(["import { host as host } from 'host'"])
  expect(find('host')).toMatchObject({ line: "import { host as host } from 'host'" })
  expect(find('other')).toMatchObject({ from: './other', name: 'other' })
})
