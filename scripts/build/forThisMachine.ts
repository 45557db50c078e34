// Without this, any website that a developer visits while `npm start` runs can read every file of his machine (tried with Vite 5.2.8).
import type { IncomingMessage } from 'node:http'
import type { Plugin } from 'vite'

const isFromElsewhere = ({ headers: { host = '', origin } }: IncomingMessage) =>
  !/^(localhost|127\.0\.0\.1|\[::1\])(:\d+)?$/.test(host) || (origin !== undefined && origin !== `http://${host}`)

/**
 * An `<img>` or a link of another site sends no origin. It may lead to the app and to the sandbox's files, but to no source file and no command
 * of the dev server, such as the one that opens an editor.
 */
const leadsToSource = ({ url, headers }: IncomingMessage) =>
  headers['sec-fetch-site'] === 'cross-site' && /^\/+(@|__|src|node_modules)/.test(url!)

/** The dev server answers only pages of its own address. */
export const forThisMachine: Plugin = {
  name: 'for-this-machine',
  configureServer({ middlewares, httpServer }) {
    middlewares.use((request, response, next) => {
      if (isFromElsewhere(request) || leadsToSource(request)) response.writeHead(403).end()
      else next()
    })
    httpServer?.prependListener('upgrade', (request: IncomingMessage, socket: { destroy: () => void }) => {
      if (!isFromElsewhere(request)) return
      request.url = '' // otherwise the proxy, which listens too, still opens a socket to the sandbox
      socket.destroy()
    })
  },
}
