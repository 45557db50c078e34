// `npm run pieces` lists the shared components, functions and requests, each with its first comment. `npm run pieces 列表 list` lists only
// those whose name, file or comment contains both words.
import fs from 'node:fs'
import { sourceUrl } from './areas'

process.stdout.on('error', () => process.exit()) // ends this script without an error when a command such as `| head` has stopped reading its output

/** Splits names into words and makes them lower-case. So a search for "add" finds `addRow`, but not `address`. */
const splitNames = (text: string) => text.replace(/([a-z])(?=[A-Z])/g, '$1 ').toLowerCase()
const searchedWords = process.argv.slice(2).map(word => {
  const latin = /^[a-z]+$/i.test(word)
  return new RegExp(latin ? `(?<![a-z])${word.toLowerCase()}(s|es|d|ed|ing)?(?![a-z])` : word.toLowerCase())
})
const commentText = (comment: string) =>
  comment
    .replace(/^\s*\/?\*+\/?/gm, '')
    .replace(/\*\/\s*$/, '')
    .replace(/\s+/g, ' ')
    .trim()

/**
 * Returns the names in a file with their comments: a component has the name of its file, a module has one name for each function that it
 * exports.
 */
function readNames(file: string): [name: string, use: string][] {
  const text = fs.readFileSync(new URL(file, sourceUrl), 'utf8')
  if (file.endsWith('.vue'))
    return [[file.replace(/.*\/|\.vue$/g, ''), commentText(/\/\*\*[^]*?\*\/|<!--[^]*?-->/.exec(text)?.[0] ?? '')]]
  return [...text.matchAll(/(\/\*\*(?:(?!\*\/)[^])*\*\/\n)?^export (?:async )?(?:const|function) (\w+)/gm)].map(
    ([, comment = '', name]) => [name!, commentText(comment)],
  )
}

for (const floor of ['components', 'services', 'store', 'api', 'utils', 'platform']) {
  const files = fs.readdirSync(new URL(floor, sourceUrl), { recursive: true, encoding: 'utf8' }).sort()
  let lastFolder = ''
  for (const file of files.filter(name => /\.(vue|ts)$/.test(name))) {
    for (const [name, use] of readNames(`${floor}/${file}`)) {
      const line = `${name}  ${use}`.trimEnd()
      if (!searchedWords.every(word => word.test(splitNames(`${file} ${line}`)))) continue
      const folder = `${floor}/${file.replace(/\/?[^/]*$/, '')}`
      if (folder !== lastFolder) console.log(`\n${(lastFolder = folder)}`)
      console.log(`  ${line}`)
    }
  }
}
