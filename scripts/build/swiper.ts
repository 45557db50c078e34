import type { Plugin } from 'vite'
import { changed, edit, editView } from './edit'

const turned = 'const current = normalizeCurrentValue(viewportPosition + n);'
export const mendSwiper = (runtime: string) => edit(runtime, turned, `${turned} if (current < 0) return;`)

/**
 * When a swiper that turns in a circle goes while a finger is on it, its last touch looks for a place among no items, without end: the app
 * stands still. It stops looking here, in the browser's runtime and in the one that draws the phone's pages.
 */
export const swiperThatGoes: Plugin = {
  name: 'swiper-that-goes',
  transform(code, id) {
    if (id.endsWith('/uni-h5.es.js')) return changed(mendSwiper(code))
  },
  buildStart: () => editView('var o=w(h+i);', 'var o=w(h+i);if(o<0)return;'),
}
