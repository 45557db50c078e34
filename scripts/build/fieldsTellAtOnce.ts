import type { Plugin } from 'vite'
import { changed, edit, editView } from './edit'

const tells = 'trigger("input", event, detail);\n  }'
export const mendFields = (runtime: string) => edit(runtime, `${tells}, 100)`, `${tells}, 0)`)

/**
 * The runtime's fields tell what is typed at most every 100 ms: who types and taps at once would send what stood there before. They tell it
 * with each key here, in the browser's runtime and in the one that draws the phone's pages.
 */
export const fieldsTellAtOnce: Plugin = {
  name: 'fields-tell-at-once',
  transform(code, id) {
    if (id.endsWith('/uni-h5.es.js')) return changed(mendFields(code))
  },
  buildStart: () => editView('r("input",e,t)}),100)', 'r("input",e,t)}),0)'),
}
