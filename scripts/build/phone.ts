/** What the phone's runtime and a library need changed, and the browser's don't. */
import type { Plugin } from 'vite'
import { changed, edit } from './edit'

const onPhone = () => process.env.UNI_PLATFORM === 'app'

/** The phone's runtime encodes a page's query once more than it decodes it; the browser's makes up for that, and here `onLoad` does. */
export const readableQueries: Plugin = {
  name: 'readable-queries',
  transform(code, id) {
    if (!onPhone() || !/uni-app\.es\.js$/.test(id)) return
    const onLoad = `const onLoad = (run, page) => onEncodedLoad(query => run(decodedQuery(query)), page)
const onEncodedLoad =`
    return changed(`import { decodedQuery } from '@dcloudio/uni-shared'\n${edit(code, 'const onLoad =', onLoad)}`)
  },
}

/** Charts draw in the phone's engine only when they take it for one of the small programs that have such a `uni`. */
export const phoneCharts: Plugin = {
  name: 'phone-charts',
  transform(code, id) {
    if (onPhone() && /zrender\/lib\/core\/env\.js$/.test(id)) return changed(edit(code, /\bwx\b/g, 'uni'))
  },
}
