// `npm test`: every test there is, on the web and on both phones. Builds first what is old. Each run goes to its end. Then come the tests that
// have passed only at their second try, and the last line adds all up.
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
  return { fine, passed: numPassedTests, failed: numFailedTests, secondTries: [] }
}

interface Suite {
  suites?: Suite[]
  specs: { title: string; file: string; line: number; tests: { status: string; projectName: string }[] }[]
}
/** The browser tests that have failed once and then passed. */
const withSecondTry = (suites: Suite[] = []): string[] =>
  suites.flatMap(({ specs, suites }) => [
    ...specs.flatMap(({ title, file, line, tests }) =>
      tests
        .filter(({ status }) => status === 'flaky')
        .map(({ projectName }) => `${projectName || 'web'}, ${file}:${line}: ${title}`),
    ),
    ...withSecondTry(suites),
  ])

function journeys(edition: 'web' | 'phone', ...config: string[]) {
  const file = (process.env.PLAYWRIGHT_JSON_OUTPUT_NAME = newFile(edition))
  const fine = isBuilt(edition) && run('npx', ['playwright', 'test', '--reporter=dot,json', ...config])
  const { suites, stats } = read(file)
  const { expected = 0, flaky = 0, unexpected = 0 } = stats ?? {}
  return { fine, passed: expected + flaky, failed: unexpected, secondTries: withSecondTry(suites) }
}

let passed = 0
let failed = 0
const secondTries: string[] = []
for (const result of [units(), journeys('web'), journeys('phone', '-c', 'phone')]) {
  passed += result.passed
  secondTries.push(...result.secondTries)
  failed += result.fine ? 0 : result.failed || 1 // a file that could not be read is no test
}
for (const test of secondTries) console.log(`Passed at the second try: ${test}`)
console.log(`${passed} passed, ${failed} failed`)
process.exitCode = failed ? 1 : 0
