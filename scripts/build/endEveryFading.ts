// Edits Vue's code. Otherwise a sheet or the dark background behind it can stay on the screen forever, and the user can't tap anything
// below it. This happens when a sheet that is still fading out is opened again and closed at once.
import { replaceCode, editModule } from './edit'

/**
 * Vue confuses the end of the first fade-out with the end of the second one, so the second one never ends. With this edit, each fade-out
 * has a marker object of its own, by which Vue recognizes it.
 */
export const endEveryFading = editModule('end-every-fading', '/vue.runtime.esm.js', code => {
  const withMark = replaceCode(code, 'el._isLeaving = true;', 'const mine = el._isLeaving = {};')
  const withCheck = replaceCode(
    withMark,
    'const resolve = () => finishLeave(el, done);',
    'const resolve = () => el._isLeaving === mine ? finishLeave(el, done) : done();',
  )
  return replaceCode(withCheck, 'if (!el._isLeaving) {', 'if (el._isLeaving !== mine) {')
})
