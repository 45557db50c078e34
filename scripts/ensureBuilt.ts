// Builds the sandbox edition of the app when its files are older than their sources.
import { spawnSync } from 'node:child_process'
import fs from 'node:fs'

/** Runs a command. Returns whether it has succeeded. */
export const runCommand = (command: string, args: string[] = []) =>
  !spawnSync(command, args, { stdio: 'inherit' }).status

/** The files in `src` that `npm run pages` generates. They don't count as sources. */
const generatedFiles = /^(pages|pages_\w+|pages\.json|routes\.ts|components\.d\.ts)(\/|$)/
function lastChange(path: string): number {
  if (fs.statSync(path).isFile()) return fs.statSync(path).mtimeMs
  const files = fs.readdirSync(path, { recursive: true, encoding: 'utf8' })
  return Math.max(
    ...files
      .filter(name => path !== 'src' || !generatedFiles.test(name))
      .map(name => fs.statSync(`${path}/${name}`).mtimeMs),
  )
}
const shared = ['src', 'scripts/build', 'vite.config.ts', 'uno.config.ts', 'index.html', '.env', '.env.sandbox']
const editions = {
  web: { file: 'dist/build/h5/index.html', sources: shared, build: ['uni', 'build', '--mode', 'sandbox'] },
  phone: {
    file: 'dist/build/phone/app-service-iphone.js',
    sources: [...shared, 'phone'],
    build: ['tsx', 'phone/build.ts'],
  },
}

/** Builds the edition if a source has changed since the last build. Returns false when the build fails. */
export function ensureBuilt(edition: keyof typeof editions) {
  const { file, sources, build } = editions[edition]
  if (fs.existsSync(file) && fs.statSync(file).mtimeMs > Math.max(...sources.map(lastChange))) return true
  return runCommand('npm', ['run', 'pages']) && runCommand('npx', build)
}
