// Builds the sandbox edition of the app when its files are older than their sources. `npm run build:sandbox` does this for the web and the
// phone.
import { spawnSync } from 'node:child_process'
import fs from 'node:fs'
import { fileURLToPath } from 'node:url'

/** Runs a command. Returns whether it has succeeded. */
export const runCommand = (command: string, args: string[] = []) =>
  spawnSync(command, args, { stdio: 'inherit' }).status === 0 // the status is null when the command was stopped

/** Files that don't count as sources: those in `src` that `npm run pages` generates, and tests and documents. */
const generatedFiles = /^(pages|pages_\w+|pages\.json|routes\.ts|components\.d\.ts)(\/|$)/
const testsAndDocuments = /\.(spec\.ts|md)$/
function lastChange(path: string): number {
  if (fs.statSync(path).isFile()) return fs.statSync(path).mtimeMs
  const files = fs.readdirSync(path, { recursive: true, encoding: 'utf8' })
  return Math.max(
    ...files
      .filter(name => !testsAndDocuments.test(name) && (path !== 'src' || !generatedFiles.test(name)))
      .map(name => fs.statSync(`${path}/${name}`).mtimeMs),
  )
}
const shared = ['src', 'scripts/build', 'vite.config.ts', 'uno.config.ts', 'index.html', '.env', '.env.sandbox']
const editions = {
  web: { folder: 'dist/build/h5', sources: shared, build: ['uni', 'build', '--mode', 'sandbox'] },
  phone: { folder: 'dist/build/phone', sources: [...shared, 'phone'], build: ['tsx', 'phone/build.ts'] },
}

/** Builds the edition if a source has changed since the last build. Returns false when the build fails. */
export function ensureBuilt(edition: keyof typeof editions) {
  const { folder, sources, build } = editions[edition]
  // This file is written only after a sandbox build that has succeeded. It contains the time when that build began, and the setting `AREAS`.
  // Each build deletes the files in its folder first, so after `npm run build:web` this file is missing, and the sandbox edition is built
  // again.
  const file = `${folder}/sandbox-build.json`
  const { AREAS = '' } = process.env
  const lastBuild = fs.existsSync(file) ? JSON.parse(fs.readFileSync(file, 'utf8')) : {}
  if (lastBuild.AREAS === AREAS && lastBuild.startedAt > Math.max(...sources.map(lastChange))) return true
  const startedAt = Date.now()
  if (!runCommand('npm', ['run', 'pages']) || !runCommand('npx', build)) return false
  fs.writeFileSync(file, JSON.stringify({ startedAt, AREAS }))
  return true
}

if (process.argv[1] === fileURLToPath(import.meta.url))
  process.exitCode = (['web', 'phone'] as const).every(ensureBuilt) ? 0 : 1
