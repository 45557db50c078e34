import { once } from 'node:events'
import fs from 'node:fs'
import http from 'node:http'
import type { AddressInfo } from 'node:net'
import os from 'node:os'
import path from 'node:path'
import { createServer, resolveConfig } from 'vite'
import { afterAll, expect, test } from 'vitest'
import { freshStyles } from '../../scripts/build/freshStyles'
import { refuseOtherSites } from '../../scripts/build/refuseOtherSites'

const app = fs.mkdtempSync(path.join(os.tmpdir(), 'app-'))
afterAll(() => fs.rmSync(app, { recursive: true }))

const PACKAGE_IMPORT = /^(?!import type).* from '([\w@][\w@/-]*)'$|\bimport\('([\w@][\w@/-]*)'\)(?!\.)/gm
/** The packages that the files of the app import, such as "echarts/core". */
const importedPackages = () =>
  fs
    .readdirSync('src', { recursive: true, encoding: 'utf8' })
    .filter(name => /\.(ts|vue)$/.test(name) && !/^pages/.test(name))
    .flatMap(name => [...fs.readFileSync(`src/${name}`, 'utf8').matchAll(PACKAGE_IMPORT)])
    .map(([, named, loadedLater]) => (named ?? loadedLater)!)
    .filter(name => !name.startsWith('@/'))

test('the settings of the dev server keep other websites from reading source files, and name all packages that pages import', async () => {
  fs.copyFileSync('src/manifest.json', path.join(app, 'manifest.json'))
  fs.writeFileSync(path.join(app, 'pages.json'), '{"pages":[{"path":"index"}]}')
  Object.assign(process.env, { UNI_PLATFORM: 'h5', UNI_CLI_CONTEXT: path.resolve(), UNI_INPUT_DIR: app })
  const { server, plugins, optimizeDeps } = await resolveConfig({}, 'serve')
  expect([server.cors, server.fs.strict]).toEqual([false, true])
  expect(plugins.map(({ name }) => name)).toContain(refuseOtherSites.name)

  // When a page imports a package that isn't listed, the first visit to this page reloads all windows of the app.
  const { include = [], exclude = [] } = optimizeDeps
  const listed = (name: string) => include.includes(name) || exclude.some(other => `${name}/`.startsWith(`${other}/`))
  expect(importedPackages().filter(name => !listed(name))).toEqual([])
}, 30000)

test('the dev server answers its own pages, also on sockets, and refuses other websites', async () => {
  const sandbox = http.createServer().listen(0, '127.0.0.1')
  await once(sandbox, 'listening')
  const opened: unknown[] = []
  sandbox.on('upgrade', ({ url }, socket) => {
    opened.push(url)
    socket.end('HTTP/1.1 101 Switching Protocols\r\nConnection: Upgrade\r\nUpgrade: websocket\r\n\r\n')
  })
  fs.mkdirSync(path.join(app, 'src'))
  for (const file of ['index.html', 'src/main.ts', '__uno.css']) fs.writeFileSync(path.join(app, file), '')
  const server = await createServer({
    configFile: false,
    root: app,
    logLevel: 'silent',
    plugins: [refuseOtherSites, freshStyles],
    server: { port: 0, proxy: { '/cim': { target: `http://127.0.0.1:${port(sandbox)}`, ws: true } } },
  })
  await server.listen()
  const host = `localhost:${port(server.httpServer!)}`
  /** Returns the status of the answer, or undefined when the server closes the connection. */
  const ask = (address: string, headers: http.OutgoingHttpHeaders) =>
    new Promise<number | undefined>(resolve => {
      const answered = (answer: http.IncomingMessage) => {
        resolve(answer.statusCode)
        answer.destroy()
      }
      http
        .get(`http://${host}${address}`, { headers: { host: host, ...headers } }, answered)
        .on('upgrade', answered)
        .on('error', () => resolve(undefined))
    })
  const socket = {
    connection: 'Upgrade',
    upgrade: 'websocket',
    'sec-websocket-version': '13',
    'sec-websocket-key': 'dGhlIHNhbXBsZSBub25jZQ==',
  }
  const updates = { ...socket, 'sec-websocket-protocol': 'vite-hmr' }
  const origin = `http://${host}`
  const image = { 'sec-fetch-site': 'cross-site' }

  for (const [address, headers, status] of [
    ['/src/main.ts', { origin }, 200],
    ['/src/main.ts', { origin: 'https://other.example' }, 403],
    ['/src/main.ts', { origin: 'null' }, 403],
    ['/src/main.ts', { host: 'other.example' }, 403], // a foreign host name that leads to this machine
    ['/src/main.ts', image, 403],
    ['//src/main.ts', image, 403],
    ['/__open-in-editor?file=x', image, 403],
    ['/', image, 200], // another website may contain a link to the app, so the server allows this request
    ['/', { ...updates, origin }, 101],
    ['/', { ...updates, origin: 'https://other.example' }, undefined],
    ['/cim', { ...socket, origin }, 101],
    ['/cim', { ...socket, origin: 'https://other.example' }, undefined],
  ] as const)
    expect(await ask(address, headers), `${address} ${JSON.stringify(headers)}`).toBe(status)
  expect(opened).toEqual(['/cim'])
  expect((await fetch(`${origin}/__uno.css`)).headers.get('cache-control')).toBe('no-store')
  await server.close()
  sandbox.close()
}, 30000)

const port = (server: { address: () => unknown }) => (server.address() as AddressInfo).port
