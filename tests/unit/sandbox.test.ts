import { once } from 'node:events'
import { connect } from 'node:net'
import { expect, test } from 'vitest'
import { startSandbox } from '../../sandbox/server'

test('a browser that leaves in the middle of a request leaves the others their sandbox', async () => {
  const sandbox = await startSandbox()
  const { port } = new URL(sandbox.origin)
  const pause = () => new Promise(resolve => setTimeout(resolve, 50))
  for (const [request, wait] of [
    ['POST /oauth/token HTTP/1.1\r\nHost: sandbox\r\nContent-Length: 100\r\n\r\nhalf', pause],
    ['GET /yxvbapi/user/yxUserInfo HTTP/1.1\r\nHost: sandbox\r\n\r\n', () => {}],
  ] as const) {
    const browser = connect(Number(port), '127.0.0.1')
    await new Promise<void>(sent => browser.write(request, () => sent()))
    await wait()
    browser.destroy()
    await once(browser, 'close')
    await pause()
  }

  expect((await fetch(`${sandbox.origin}/no/such/call`)).status).toBe(404)
  expect([...sandbox.missing]).toEqual(['GET /no/such/call'])
  sandbox.stop()
})
