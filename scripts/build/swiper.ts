// Without it the app stands still for good when a swiper that turns in a circle goes while a finger is on it.
import fs from 'node:fs'
import type { Plugin } from 'vite'
import { changed, edit } from './edit'

/** The last touch looks for a place among no items, without end. Here it stops looking. */
export const swiperThatGoes: Plugin = {
  name: 'swiper-that-goes',
  transform(code, id) {
    if (!id.endsWith('/uni-h5.es.js')) return
    const place = 'const current = normalizeCurrentValue(viewportPosition + n);'
    return changed(edit(code, place, `${place} if (current < 0) return;`))
  },
  // the phone's pages are drawn by a script that the runtime lays there before the build starts
  buildStart() {
    if (process.env.UNI_PLATFORM !== 'app') return
    const file = `${process.env.UNI_OUTPUT_DIR}/uni-app-view.umd.js`
    const code = fs.readFileSync(file, 'utf8')
    const mended = 'if(o<0)return;'
    const place = 'var o=w(h+i);'
    if (!code.includes(place + mended)) fs.writeFileSync(file, edit(code, place, place + mended))
  },
}
