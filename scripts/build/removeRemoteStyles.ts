// Removes fonts and pictures of other companies' servers from the styles. Otherwise each launch loads them, although the app doesn't use
// them.
import type { Plugin } from 'postcss'

/** Removes each style that loads a file from another server: the icon fonts of the UI kit, and a shadow of the runtime. */
export const removeRemoteStyles: Plugin = {
  postcssPlugin: 'own-styles',
  Declaration(declaration) {
    if (/url\(["']?(https?:)?\/\//.test(declaration.value)) declaration.remove()
  },
}
