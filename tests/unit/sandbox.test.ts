import { once } from 'node:events'
import { connect } from 'node:net'
import { expect, test } from 'vitest'
import { startSandbox } from '../../sandbox/server'

test('a browser that leaves in the middle of a request leaves the others their sandbox', async () => {
  const sandbox = await startSandbox()
  const { port } = new URL(sandbox.origin)
  const browser = connect(Number(port), '127.0.0.1')
  browser.write('POST /oauth/token HTTP/1.1\r\nHost: sandbox\r\nContent-Length: 100\r\n\r\nhalf')
  await new Promise(resolve => setTimeout(resolve, 50))
  browser.destroy()
  await once(browser, 'close')
  await new Promise(resolve => setTimeout(resolve, 50))

  expect((await fetch(`${sandbox.origin}/no/such/call`)).status).toBe(404)
  expect([...sandbox.missing]).toEqual(['GET /no/such/call'])
  sandbox.stop()
})
