// Without this, a cover or a sheet can stay on the screen forever, and the user can't tap anything below it. This happens when it opens
// again while it is still fading out, and closes at once.
import { replaceCode, editModule } from './edit'

/**
 * Vue takes the end of the first fading for the end of the second one. So it never ends the second one. With this edit, each fading has a
 * mark of its own.
 */
export const endEveryFading = editModule('fades-away', '/vue.runtime.esm.js', code => {
  const withMark = replaceCode(code, 'el._isLeaving = true;', 'const mine = el._isLeaving = {};')
  const withCheck = replaceCode(
    withMark,
    'const resolve = () => finishLeave(el, done);',
    'const resolve = () => el._isLeaving === mine ? finishLeave(el, done) : done();',
  )
  return replaceCode(withCheck, 'if (!el._isLeaving) {', 'if (el._isLeaving !== mine) {')
})
