// Without it, who types and taps at once sends what stood there before: the runtime's fields tell what is typed at most every 100 ms.
import type { Plugin } from 'vite'
import { changed, edit, editView } from './edit'

const tells = 'trigger("input", event, detail);\n  }'

export const fieldsTellAtOnce: Plugin = {
  name: 'fields-tell-at-once',
  transform(code, id) {
    if (id.endsWith('/uni-h5.es.js')) return changed(edit(code, `${tells}, 100)`, `${tells}, 0)`))
  },
  buildStart: () => editView('r("input",e,t)}),100)', 'r("input",e,t)}),0)'),
}
