import type { Plugin } from 'vite'

/**
 * In the dev server, the stylesheet /__uno.css grows with each page that a developer opens. When he returns to the app with the browser's
 * back button, the browser would take the first, short version from its cache, and most pages would lose their styles. So the browser must
 * not store this file.
 */
export const freshStyles: Plugin = {
  name: 'fresh-styles',
  configureServer({ middlewares }) {
    middlewares.use('/__uno.css', (_, response, next) => {
      const setHeader = response.setHeader.bind(response)
      response.setHeader = (name, value) => setHeader(name, name.toLowerCase() === 'cache-control' ? 'no-store' : value)
      next()
    })
  },
}
