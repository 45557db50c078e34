// Without this, any website that a developer visits while `npm start` runs can read every file of his machine (tried with Vite 5.2.8).
import type { IncomingMessage } from 'node:http'
import type { Plugin } from 'vite'

const isFromElsewhere = ({ headers: { host = '', origin } }: IncomingMessage) =>
  !/^(localhost|127\.0\.0\.1|\[::1\])(:\d+)?$/.test(host) || (origin !== undefined && !origin.endsWith(`//${host}`))

/** An `<img>` of another site sends no origin. It may show what the sandbox serves, but no source file and no command of the dev server. */
const readsSource = ({ url, headers }: IncomingMessage) =>
  headers['sec-fetch-site'] === 'cross-site' &&
  headers['sec-fetch-mode'] !== 'navigate' &&
  /^\/(@|__|src|node_modules)/.test(url!)

/** The dev server answers only pages of its own address. */
export const forThisMachine: Plugin = {
  name: 'for-this-machine',
  configureServer({ middlewares, httpServer }) {
    middlewares.use((request, response, next) => {
      if (isFromElsewhere(request) || readsSource(request)) response.writeHead(403).end()
      else next()
    })
    httpServer?.prependListener('upgrade', (request: IncomingMessage, socket: { destroy: () => void }) => {
      if (isFromElsewhere(request)) socket.destroy()
    })
  },
}
