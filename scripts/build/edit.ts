import fs from 'node:fs'
import type { Plugin } from 'vite'

/** A module whose text a plugin has changed. */
export const changed = (code: string) => ({ code, map: null })

/** Replaces what must be there: a new version of the module may say it otherwise. */
export function edit(code: string, old: string | RegExp, replacement: string) {
  if (!(typeof old === 'string' ? code.includes(old) : old.test(code)))
    throw new Error(`The build looks for ${old} and does not find it.`)
  return code.replace(old, replacement)
}

/**
 * A plugin that edits one module of the runtime or of its kit, found by the end of its path. A build for the web ends with an error when it
 * contains no such module: a new version may have renamed it.
 */
export function editModule(name: string, path: string, change: (code: string) => string): Plugin {
  let isFound = false
  return {
    name,
    transform(code, id) {
      if (!id.endsWith(path)) return
      isFound = true
      return changed(change(code))
    },
    generateBundle() {
      if (process.env.UNI_PLATFORM === 'h5' && !isFound)
        throw new Error(`The build has to edit ${path} and does not find it.`)
    },
  }
}

/** Edits the runtime that draws the phone's pages: it is laid beside the app before the build starts, and may be there from the last one. */
export function editView(old: string, replacement: string) {
  if (process.env.UNI_PLATFORM !== 'app') return
  const file = `${process.env.UNI_OUTPUT_DIR}/uni-app-view.umd.js`
  const code = fs.readFileSync(file, 'utf8')
  if (!code.includes(replacement)) fs.writeFileSync(file, edit(code, old, replacement))
}
