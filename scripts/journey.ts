// `npm run journey orders`: the journeys of orders.spec.ts, on the web and on both phones; `npm run journey -- orders -g words` those whose title has the words.
// Builds first what is old. BROWSERS=2 runs so many at a time; EDITION=web or phone builds and runs only that one.
import { isBuilt, run } from './built'

const { EDITION = 'web phone' } = process.env
const config = { web: [], phone: ['-c', 'phone'] }
const editions = (['web', 'phone'] as const).filter(edition => EDITION.includes(edition))
if (!editions.every(isBuilt)) process.exit(1)
const passed = editions.map(edition => run('npx', ['playwright', 'test', ...config[edition], ...process.argv.slice(2)]))
process.exitCode = passed.every(Boolean) ? 0 : 1
