// Without it, who types and taps at once sends what stood there before: the runtime's fields tell what is typed at most every 100 ms.
import type { Plugin } from 'vite'
import { edit, editModule, editView } from './edit'

const tells = 'trigger("input", event, detail);\n  }'

export const fieldsTellAtOnce: Plugin = {
  ...editModule('fields-tell-at-once', '/uni-h5.es.js', code => edit(code, `${tells}, 100)`, `${tells}, 0)`)),
  buildStart: () => editView('r("input",e,t)}),100)', 'r("input",e,t)}),0)'),
}
