import type { Plugin } from 'vite'
import { changed } from './edit'

/** A page brings only those backend calls that it makes: the declarations of the others can go. */
export const unusedCalls: Plugin = {
  name: 'unused-calls',
  enforce: 'post',
  transform(code, id) {
    if (!/\/api\/\w+\.ts$/.test(id)) return
    return changed(code.replace(/ = (?=\w+\.(get|post|form|postQuery|postBoth|put)\()/g, ' = /* @__PURE__ */ '))
  },
}
