// Without it a cover or a sheet can stay for good, and nothing below it be tapped: when it shows again while it fades, and goes at once.
import { edit, editModule } from './edit'

/** The end of the first fading is taken for that of the second, which then never ends. Here each has its own. */
export const fadesAway = editModule('fades-away', '/vue.runtime.esm.js', code => {
  const begun = edit(code, 'el._isLeaving = true;', 'const mine = el._isLeaving = {};')
  const ended = edit(
    begun,
    'const resolve = () => finishLeave(el, done);',
    'const resolve = () => el._isLeaving === mine ? finishLeave(el, done) : done();',
  )
  return edit(ended, 'if (!el._isLeaving) {', 'if (el._isLeaving !== mine) {')
})
