import fs from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { resolveConfig } from 'vite'
import { afterAll, expect, test } from 'vitest'

const app = fs.mkdtempSync(path.join(os.tmpdir(), 'app-'))
afterAll(() => fs.rmSync(app, { recursive: true }))

test("a website that a developer visits cannot read his files, though the runtime's plugin would open them all", async () => {
  fs.copyFileSync('src/manifest.json', path.join(app, 'manifest.json'))
  fs.writeFileSync(path.join(app, 'pages.json'), '{"pages":[{"path":"index"}]}')
  Object.assign(process.env, { UNI_PLATFORM: 'h5', UNI_CLI_CONTEXT: path.resolve(), UNI_INPUT_DIR: app })
  const { server } = await resolveConfig({}, 'serve')
  expect([server.cors, server.fs.strict]).toEqual([false, true])
}, 30000)
