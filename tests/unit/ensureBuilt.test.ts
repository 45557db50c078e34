import fs from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { afterAll, expect, test } from 'vitest'
import { ensureBuilt } from '../../scripts/ensureBuilt'

const [formerFolder, formerPath] = [process.cwd(), process.env.PATH]
const project = fs.mkdtempSync(path.join(os.tmpdir(), 'project-'))
afterAll(() => {
  process.chdir(formerFolder)
  process.env.PATH = formerPath
  fs.rmSync(project, { recursive: true })
})

test('the app is built again after a build that has failed or was stopped, and not after one that has succeeded', () => {
  process.chdir(project)
  for (const folder of ['src', 'scripts/build', 'bin']) fs.mkdirSync(folder, { recursive: true })
  for (const file of [
    'vite.config.ts',
    'uno.config.ts',
    'index.html',
    '.env',
    '.env.sandbox',
    'src/a',
    'scripts/build/a',
  ])
    fs.writeFileSync(file, '')
  fs.writeFileSync('bin/npm', '#!/bin/sh\n', { mode: 0o755 })
  process.env.PATH = `${project}/bin:${formerPath}`
  /** Lets the next build write its files and then end in this way. */
  const endBuildWith = (ending: string) =>
    fs.writeFileSync('bin/npx', `#!/bin/sh\nmkdir -p dist/build/h5\ntouch dist/build/h5/index.html\n${ending}\n`, {
      mode: 0o755,
    })

  for (const [ending, isBuilt] of [
    ['exit 1', false],
    ['kill -9 $$', false],
    ['exit 0', true],
    ['exit 1', true], // nothing is built, because no source has changed
  ] as const) {
    endBuildWith(ending)
    expect(ensureBuilt('web'), ending).toBe(isBuilt)
  }
})
