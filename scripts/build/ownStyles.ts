// Without it each launch asks foreign hosts for fonts and pictures that the app does not use.
import type { Plugin } from 'postcss'

/** Drops what styles fetch from foreign hosts: the kit's own icons, and a shadow of the runtime. */
export const ownStyles: Plugin = {
  postcssPlugin: 'own-styles',
  Declaration(declaration) {
    if (/url\(["']?(https?:)?\/\//.test(declaration.value)) declaration.remove()
  },
}
