// Without it the app stands still for good when a swiper that turns in a circle goes while a finger is on it.
import type { Plugin } from 'vite'
import { changed, edit, editView } from './edit'

/** The last touch looks for a place among no items, without end. Here it stops looking. */
export const swiperThatGoes: Plugin = {
  name: 'swiper-that-goes',
  transform(code, id) {
    if (!id.endsWith('/uni-h5.es.js')) return
    const place = 'const current = normalizeCurrentValue(viewportPosition + n);'
    return changed(edit(code, place, `${place} if (current < 0) return;`))
  },
  buildStart: () => editView('var o=w(h+i);', 'var o=w(h+i);if(o<0)return;'),
}
