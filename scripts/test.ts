// `npm test` runs all tests, on the web and on both phones. Before that it builds the editions whose sources have changed. A failure
// doesn't stop the tests after it. At the end it lists the tests that have passed only at their second try, and prints the totals.
import fs from 'node:fs'
import { resolve } from 'node:path'
import { ensureBuilt, runCommand } from './ensureBuilt'

/** Returns the path of the file for the results of a test run, and deletes the results of the previous test run. */
function newResultFile(name: string) {
  const file = resolve(`.cache/${name}.json`)
  fs.rmSync(file, { force: true })
  return file
}
/** Returns the results of a test run, or an empty object when the test run has stopped before its end. */
const readResults = (file: string) => (fs.existsSync(file) ? JSON.parse(fs.readFileSync(file, 'utf8')) : {})

function units() {
  const file = newResultFile('unit')
  const hasPassed = runCommand('npx', [
    'vitest',
    'run',
    '--reporter=default',
    '--reporter=json',
    `--outputFile=${file}`,
  ])
  const { numPassedTests = 0, numFailedTests = 0 } = readResults(file)
  return { hasPassed, passed: numPassedTests, failed: numFailedTests, secondTries: [] }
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
  const file = (process.env.PLAYWRIGHT_JSON_OUTPUT_NAME = newResultFile(edition))
  const hasPassed = ensureBuilt(edition) && runCommand('npx', ['playwright', 'test', '--reporter=dot,json', ...config])
  const { suites, stats } = readResults(file)
  const { expected = 0, flaky = 0, unexpected = 0 } = stats ?? {}
  return { hasPassed, passed: expected + flaky, failed: unexpected, secondTries: withSecondTry(suites) }
}

let passed = 0
let failed = 0
const secondTries: string[] = []
for (const result of [units(), journeys('web'), journeys('phone', '-c', 'phone')]) {
  passed += result.passed
  secondTries.push(...result.secondTries)
  failed += result.hasPassed ? 0 : result.failed || 1 // A test run that has stopped before its end counts as one failure.
}
for (const test of secondTries) console.log(`Passed at the second try: ${test}`)
console.log(`${passed} passed, ${failed} failed`)
process.exitCode = failed ? 1 : 0
