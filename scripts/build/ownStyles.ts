import type { Plugin } from 'postcss'

/** Styles fetch nothing from foreign hosts: the kit asks one for the icons that it brings along, the runtime another for a shadow. */
export const ownStyles: Plugin = {
  postcssPlugin: 'own-styles',
  Declaration(declaration) {
    if (/url\(["']?(https?:)?\/\//.test(declaration.value)) declaration.remove()
  },
}
