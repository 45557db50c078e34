import { defineAsyncComponent } from 'vue'
// #ifndef H5
import * as panes from './otherPanes'
// #endif

type Panes = typeof import('./otherPanes')

/**
 * Returns the component of a tab other than the first. The browser loads it when the user opens the tab; the phone app contains it in its
 * bundle.
 */
export function loadPane<Name extends keyof Panes>(name: Name): Panes[Name] {
  // #ifdef H5
  // eslint-disable-next-line no-restricted-syntax -- only the browser edition contains this line, and a browser can load code later
  return defineAsyncComponent(() => import('./otherPanes').then(all => all[name])) as unknown as Panes[Name]
  // #endif
  // #ifndef H5
  return panes[name]
  // #endif
}
