// `npm run journey orders` runs the browser tests in tests/journeys/orders.spec.ts, on the web and on both phones. `npm run journey --
// orders -g words` runs only the tests whose titles contain these words.
// Before that it builds the editions whose sources have changed. BROWSERS=2 sets how many browsers run at the same time. EDITION=web or
// EDITION=phone builds and tests only this edition.
import { ensureBuilt, runCommand } from './ensureBuilt'

const { EDITION = 'web phone' } = process.env
const config = { web: [], phone: ['-c', 'phone'] }
const editions = (['web', 'phone'] as const).filter(edition => EDITION.includes(edition))
if (!editions.every(ensureBuilt)) process.exit(1)
const passed = editions.map(edition =>
  runCommand('npx', ['playwright', 'test', ...config[edition], ...process.argv.slice(2)]),
)
process.exitCode = passed.every(Boolean) ? 0 : 1
