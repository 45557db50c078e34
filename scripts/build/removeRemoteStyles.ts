// Without this, each launch loads fonts and pictures from the servers of other companies, although the app doesn't use them.
import type { Plugin } from 'postcss'

/** Removes from the styles what they load from other servers: icons of the kit, and a shadow of the runtime. */
export const removeRemoteStyles: Plugin = {
  postcssPlugin: 'own-styles',
  Declaration(declaration) {
    if (/url\(["']?(https?:)?\/\//.test(declaration.value)) declaration.remove()
  },
}
