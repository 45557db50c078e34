// Without the first edit the app hangs when a circular swiper is removed while a finger is on it.
// Without the second one a phone's swiper can stop between two items for good when it gets more of them just as a swipe ends.
import type { Plugin } from 'vite'
import { edit, editModule, editView } from './edit'

const place = 'const current = normalizeCurrentValue(viewportPosition + n);'

/** The end of the last touch looks for a place among no items, in an endless loop. Here it stops looking. */
export const swiperThatGoes: Plugin = {
  ...editModule('swiper-that-goes', '/uni-h5.es.js', code => edit(code, place, `${place} if (current < 0) return;`)),
  buildStart() {
    editView('var o=w(h+i);', 'var o=w(h+i);if(o<0)return;')
    // With each new item the swiper goes to its `current`. On a phone that is still the former item when a swipe has just ended: the app receives
    // the swipe's event a moment later, and from then on the two correct each other without end. Here only a new `current` moves the swiper.
    const start = 'var r=-1;if(e.currentItemId)for('
    editView(
      `()=>[...n.value]],(()=>{${start}`,
      `()=>[...n.value]],(([now],[before])=>{if(now===before&&!e.currentItemId)return;${start}`,
    )
  },
}
