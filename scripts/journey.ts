// `npm run journey orders`: the journeys of orders.spec.ts, or those whose title has the words after -g, on the web and on both phones.
// Builds first what is older than its sources. BROWSERS=2 runs so many at a time; EDITION=web or phone runs only that one.
import { spawnSync } from 'node:child_process'
import fs from 'node:fs'

const { EDITION = 'web phone' } = process.env
const run = (command: string, args: string[] = []) => !spawnSync(command, args, { stdio: 'inherit' }).status

const made = /^(pages|pages_\w+|pages\.json|routes\.ts|components\.d\.ts)(\/|$)/
function newest(folder: string): number {
  const files = fs.statSync(folder).isFile() ? [''] : fs.readdirSync(folder, { recursive: true, encoding: 'utf8' })
  return Math.max(
    ...files.filter(name => folder !== 'src' || !made.test(name)).map(name => fs.statSync(`${folder}/${name}`).mtimeMs),
  )
}
const built = ['dist/build/h5/index.html', 'dist/build/phone/app-service-iphone.js']
const sources = [
  'src',
  'phone',
  'scripts/build',
  'vite.config.ts',
  'uno.config.ts',
  'index.html',
  '.env',
  '.env.sandbox',
]
const changed = Math.max(...sources.map(newest))
if (!built.every(file => fs.existsSync(file) && fs.statSync(file).mtimeMs > changed))
  if (!run('npm', ['run', 'build:sandbox'])) process.exit(1)

const passed = [
  ['web', []],
  ['phone', ['-c', 'phone']],
].map(
  ([edition, config]) =>
    !EDITION.includes(edition as string) || run('npx', ['playwright', 'test', ...config!, ...process.argv.slice(2)]),
)
process.exitCode = passed.every(Boolean) ? 0 : 1
