// Edits the runtime's text fields, which report a change up to 100 ms late. Otherwise a user who types and then taps a button at once sends
// the text from before the change.
import type { Plugin } from 'vite'
import { replaceCode, editModule, editPhoneViewScript } from './edit'

const inputEvent = 'trigger("input", event, detail);\n  }'

export const reportInputAtOnce: Plugin = {
  ...editModule('report-input-at-once', '/uni-h5.es.js', code =>
    replaceCode(code, `${inputEvent}, 100)`, `${inputEvent}, 0)`),
  ),
  buildStart: () => editPhoneViewScript('r("input",e,t)}),100)', 'r("input",e,t)}),0)'),
}
