// Edits the runtime's page hooks, such as `onShow`. Otherwise, a component that was removed from its page still reacts to these hooks until
// the page is closed. After another user has signed in, such a component would load and store data in his name.
import { editModule, replaceCode } from './edit'

export const endHooksOfGoneComponents = editModule(
  'end-hooks-of-gone-components',
  '/uni-app/dist/uni-app.es.js',
  code =>
    replaceCode(
      code,
      'injectHook(lifecycle, hook, target)',
      'injectHook(lifecycle, (...args) => (target?.isUnmounted ? undefined : hook(...args)), target)',
    ),
)
