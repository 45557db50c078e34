// `npm run pieces`: the shared pieces with what each is for, as its own first comment says. `npm run pieces 列表 list` finds those that speak of a word.
import fs from 'node:fs'
import { src } from './areas'

process.stdout.on('error', () => process.exit()) // `| head` has read enough

/** Whole words, in names too: "add" is not "address". */
const plainWords = (text: string) => text.replace(/([a-z])(?=[A-Z])/g, '$1 ').toLowerCase()
const words = process.argv.slice(2).map(word => {
  const latin = /^[a-z]+$/i.test(word)
  return new RegExp(latin ? `(?<![a-z])${word.toLowerCase()}(s|es|d|ed|ing)?(?![a-z])` : word.toLowerCase())
})
const plain = (comment: string) =>
  comment
    .replace(/^\s*\/?\*+\/?/gm, '')
    .replace(/\*\/\s*$/, '')
    .replace(/\s+/g, ' ')
    .trim()

/** Each piece of a file: a component by its name, a module's functions each by theirs. */
function read(file: string): [name: string, use: string][] {
  const text = fs.readFileSync(new URL(file, src), 'utf8')
  if (file.endsWith('.vue'))
    return [[file.replace(/.*\/|\.vue$/g, ''), plain(/\/\*\*[^]*?\*\/|<!--[^]*?-->/.exec(text)?.[0] ?? '')]]
  return [...text.matchAll(/(\/\*\*(?:(?!\*\/)[^])*\*\/\n)?^export (?:async )?(?:const|function) (\w+)/gm)].map(
    ([, comment = '', name]) => [name!, plain(comment)],
  )
}

for (const floor of ['components', 'services', 'store', 'utils']) {
  const files = fs.readdirSync(new URL(floor, src), { recursive: true, encoding: 'utf8' }).sort()
  let room = ''
  for (const file of files.filter(name => /\.(vue|ts)$/.test(name))) {
    for (const [name, use] of read(`${floor}/${file}`)) {
      const line = `${name}  ${use}`.trimEnd()
      if (!words.every(word => word.test(plainWords(`${file} ${line}`)))) continue
      const here = `${floor}/${file.replace(/\/?[^/]*$/, '')}`
      if (here !== room) console.log(`\n${(room = here)}`)
      console.log(`  ${line}`)
    }
  }
}
