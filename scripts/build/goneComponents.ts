// Edits the runtime's page hooks, such as `onShow`. Otherwise a component that is gone goes on reacting to them until its page is closed. When
// another user has signed in, it would load and store data in his name.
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
