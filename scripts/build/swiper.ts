// Edits the runtime's swiper. Otherwise the app hangs when a circular swiper is removed while the user touches it. On the phone, a swiper
// that gets more items just as a swipe ends can also stop between two items forever.
import type { Plugin } from 'vite'
import { replaceCode, editModule, editPhoneViewScript } from './edit'

const findPosition = 'const current = normalizeCurrentValue(viewportPosition + n);'

/**
 * When the touch ends, the runtime moves the swiper to its nearest item. A removed swiper has no items, so the runtime would search
 * forever. With this edit it stops.
 */
export const fixSwiper: Plugin = {
  ...editModule('fix-swiper', '/uni-h5.es.js', code =>
    replaceCode(code, findPosition, `${findPosition} if (current < 0) return;`),
  ),
  buildStart() {
    editPhoneViewScript('var o=w(h+i);', 'var o=w(h+i);if(o<0)return;')
    // Whenever the swiper gets a new item, it moves to the item that its prop `current` names. When a swipe has just ended on a phone, this
    // is still the previous item, because the app receives the swipe's event a moment later. From then on, the swiper and the app would
    // correct each other without end. With this edit, only a new value of `current` moves the swiper.
    const start = 'var r=-1;if(e.currentItemId)for('
    editPhoneViewScript(
      `()=>[...n.value]],(()=>{${start}`,
      `()=>[...n.value]],(([now],[before])=>{if(now===before&&!e.currentItemId)return;${start}`,
    )
  },
}
