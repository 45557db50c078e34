// Without this, a closed page can stay alive in the browser: it reacts to the next user's login and opens pages by itself.
import type { Plugin } from 'vite'
import { changed, edit } from './edit'

/**
 * When the page on the screen is closed, Vue's KeepAlive marks it so that it is destroyed with the next change of page. But it marks the page's
 * node as it was created, and after a second rendering the page on the screen is a copy of that node. Here the copy is marked, too.
 */
export const closedPagesEnd: Plugin = {
  name: 'closed-pages-end',
  transform(code, id) {
    if (!id.endsWith('/uni-h5-vue/dist/vue.runtime.esm.js')) return
    return changed(
      edit(
        code,
        /(function pruneCacheEntry\(cached\) \{[^}]*\} else if \(current\) \{\s*resetShapeFlag\(current\);)/,
        '$1\n        resetShapeFlag(getInnerChild(instance.subTree));',
      ),
    )
  },
}
