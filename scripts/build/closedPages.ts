// Edits Vue's code. Otherwise a closed page can stay alive in the browser: it reacts to the next user's login and opens pages by itself.
import { replaceCode, editModule } from './edit'

/**
 * When the page on the screen is closed, Vue's KeepAlive marks the page's virtual node, so that the page is destroyed at the next change of
 * page. But KeepAlive marks the node of the first rendering, and after a second rendering the page on the screen uses a copy of that node.
 * With this edit, the copy is marked, too.
 *
 * KeepAlive can still have a destroyed page in its list, and would destroy it a second time. The page would then remove things that belong
 * to the next page, such as the place where dialogs appear. So destroyed pages are skipped.
 */
export const destroyClosedPages = editModule('destroy-closed-pages', '/uni-h5-vue/dist/vue.runtime.esm.js', code =>
  replaceCode(
    replaceCode(
      code,
      /(function pruneCacheEntry\(cached\) \{[^}]*\} else if \(current\) \{\s*resetShapeFlag\(current\);)/,
      '$1\n        resetShapeFlag(getInnerChild(instance.subTree));',
    ),
    /(function unmount\(vnode\) \{)(\s*resetShapeFlag\(vnode\);\s*_unmount\(vnode, instance)/,
    '$1 if (vnode.component?.isUnmounted) return;$2',
  ),
)
