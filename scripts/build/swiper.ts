// Without the first edit, the app hangs when a circular swiper is removed while the user touches it.
// Without the second one, a swiper on the phone can stop between two items forever, when it gets more items just as a swipe ends.
import type { Plugin } from 'vite'
import { replaceCode, editModule, editPhoneViewScript } from './edit'

const findPosition = 'const current = normalizeCurrentValue(viewportPosition + n);'

/**
 * When the touch ends, the runtime searches for a position among the items. The removed swiper has none, so the search never ended. With
 * this edit it stops.
 */
export const fixSwiper: Plugin = {
  ...editModule('swiper-that-goes', '/uni-h5.es.js', code =>
    replaceCode(code, findPosition, `${findPosition} if (current < 0) return;`),
  ),
  buildStart() {
    editPhoneViewScript('var o=w(h+i);', 'var o=w(h+i);if(o<0)return;')
    // Whenever the swiper gets a new item, it moves to its `current`. On a phone that is still the former item when a swipe has just ended,
    // because the app receives the swipe's event a moment later. From then on, the swiper and the app correct each other without end. With
    // this edit, only a new value of `current` moves the swiper.
    const start = 'var r=-1;if(e.currentItemId)for('
    editPhoneViewScript(
      `()=>[...n.value]],(()=>{${start}`,
      `()=>[...n.value]],(([now],[before])=>{if(now===before&&!e.currentItemId)return;${start}`,
    )
  },
}
