// Protects the dev server. Otherwise any website that a developer visits while `npm start` runs can read every file of his machine (tried
// with Vite 5.2.8).
import type { IncomingMessage } from 'node:http'
import type { Plugin } from 'vite'

const isFromOtherSite = ({ headers: { host = '', origin } }: IncomingMessage) =>
  !/^(localhost|127\.0\.0\.1|\[::1\])(:\d+)?$/.test(host) || (origin !== undefined && origin !== `http://${host}`)

/**
 * When another website uses an `<img>` or a link, the browser sends no `origin` header. Such requests may open the app and the sandbox's
 * files, but no source file and no command of the dev server, such as the one that opens an editor.
 */
const isLinkToSource = ({ url, headers }: IncomingMessage) =>
  headers['sec-fetch-site'] === 'cross-site' && /^\/+(@|__|src|node_modules)/.test(url!)

/** Makes the dev server answer only requests that come from its own pages. */
export const refuseOtherSites: Plugin = {
  name: 'refuse-other-sites',
  configureServer({ middlewares, httpServer }) {
    middlewares.use((request, response, next) => {
      if (isFromOtherSite(request) || isLinkToSource(request)) response.writeHead(403).end()
      else next()
    })
    httpServer?.prependListener('upgrade', (request: IncomingMessage, socket: { destroy: () => void }) => {
      if (!isFromOtherSite(request)) return
      request.url = '' // without an address, Vite's proxy ignores this request; otherwise it would still open a socket to the sandbox
      socket.destroy()
    })
  },
}
