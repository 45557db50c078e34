// Builds of the sandbox edition, made anew where they are older than their sources.
import { spawnSync } from 'node:child_process'
import fs from 'node:fs'

export const run = (command: string, args: string[] = []) => !spawnSync(command, args, { stdio: 'inherit' }).status

const made = /^(pages|pages_\w+|pages\.json|routes\.ts|components\.d\.ts)(\/|$)/
function newest(place: string): number {
  if (fs.statSync(place).isFile()) return fs.statSync(place).mtimeMs
  const files = fs.readdirSync(place, { recursive: true, encoding: 'utf8' })
  return Math.max(
    ...files.filter(name => place !== 'src' || !made.test(name)).map(name => fs.statSync(`${place}/${name}`).mtimeMs),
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

/** Whether the edition is there, and as new as the code. */
export function isBuilt(edition: keyof typeof editions) {
  const { file, sources, build } = editions[edition]
  if (fs.existsSync(file) && fs.statSync(file).mtimeMs > Math.max(...sources.map(newest))) return true
  return run('npm', ['run', 'pages']) && run('npx', build)
}
