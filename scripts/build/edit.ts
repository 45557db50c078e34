import fs from 'node:fs'
import type { Plugin } from 'vite'

/** Returns the result with which a Vite plugin replaces the code of a module. */
export const toChangedModule = (code: string) => ({ code, map: null })

/**
 * Replaces a part of a module's code. Throws when the code doesn't contain that part, because a new version of the module may be written
 * differently.
 */
export function replaceCode(code: string, old: string | RegExp, replacement: string) {
  if (!(typeof old === 'string' ? code.includes(old) : old.test(code)))
    throw new Error(`The build looks for ${old} and does not find it.`)
  return code.replace(old, replacement)
}

/**
 * A plugin that edits one module of the runtime or of the UI kit (wot-design-uni), found by the end of its path. A build for the web ends
 * with an error when it contains no such module: a new version may have renamed it.
 */
export function editModule(name: string, path: string, change: (code: string) => string): Plugin {
  let isFound = false
  return {
    name,
    transform(code, id) {
      if (!id.endsWith(path)) return
      isFound = true
      return toChangedModule(change(code))
    },
    generateBundle() {
      if (process.env.UNI_PLATFORM === 'h5' && !isFound)
        throw new Error(`The build has to edit ${path} and does not find it.`)
    },
  }
}

/**
 * Edits the runtime's script that draws the phone's pages. The runtime copies this script into the output folder before the build starts.
 * If the script is left from the last build, it already contains the edit and stays as it is.
 */
export function editPhoneViewScript(old: string, replacement: string) {
  if (process.env.UNI_PLATFORM !== 'app') return
  const file = `${process.env.UNI_OUTPUT_DIR}/uni-app-view.umd.js`
  const code = fs.readFileSync(file, 'utf8')
  if (!code.includes(replacement)) fs.writeFileSync(file, replaceCode(code, old, replacement))
}
