// `npm test`: every test there is, on the web and on both phones. Builds first what is old. Each run goes to its end, and the last line adds them up.
import fs from 'node:fs'
import { resolve } from 'node:path'
import { isBuilt, run } from './built'

/** Where a run writes down its results. */
function newFile(name: string) {
  const file = resolve(`.cache/${name}.json`)
  fs.rmSync(file, { force: true })
  return file
}
/** They are missing when the run broke off. */
const read = (file: string) => (fs.existsSync(file) ? JSON.parse(fs.readFileSync(file, 'utf8')) : {})

function units() {
  const file = newFile('unit')
  const fine = run('npx', ['vitest', 'run', '--reporter=default', '--reporter=json', `--outputFile=${file}`])
  const { numPassedTests = 0, numFailedTests = 0 } = read(file)
  return { fine, passed: numPassedTests, failed: numFailedTests }
}

function journeys(edition: 'web' | 'phone', ...config: string[]) {
  const file = (process.env.PLAYWRIGHT_JSON_OUTPUT_NAME = newFile(edition))
  const fine = isBuilt(edition) && run('npx', ['playwright', 'test', '--reporter=dot,json', ...config])
  const { expected = 0, flaky = 0, unexpected = 0 } = read(file).stats ?? {}
  return { fine, passed: expected + flaky, failed: unexpected }
}

let passed = 0
let failed = 0
for (const result of [units(), journeys('web'), journeys('phone', '-c', 'phone')]) {
  passed += result.passed
  failed += result.fine ? 0 : result.failed || 1 // a file that could not be read is no test
}
console.log(`${passed} passed, ${failed} failed`)
process.exitCode = failed ? 1 : 0
