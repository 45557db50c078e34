import { defineAsyncComponent } from 'vue'
// #ifndef H5
import * as panes from './otherPanes'
// #endif

type Panes = typeof import('./otherPanes')

/** A tab other than the first: the browser loads it when somebody wants it, the phone has it in its bundle. */
export function pane<Name extends keyof Panes>(name: Name): Panes[Name] {
  // #ifdef H5
  // eslint-disable-next-line no-restricted-syntax -- between #ifdef H5
  return defineAsyncComponent(() => import('./otherPanes').then(all => all[name])) as unknown as Panes[Name]
  // #endif
  // #ifndef H5
  return panes[name]
  // #endif
}
