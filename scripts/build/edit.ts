import fs from 'node:fs'

/** A module whose text a plugin has changed. */
export const changed = (code: string) => ({ code, map: null })

/** Replaces what must be there: a new version of the module may say it otherwise. */
export function edit(code: string, old: string | RegExp, replacement: string) {
  if (!(typeof old === 'string' ? code.includes(old) : old.test(code)))
    throw new Error(`The build looks for ${old} and does not find it.`)
  return code.replace(old, replacement)
}

/** Edits the runtime that draws the phone's pages: it is laid beside the app before the build starts, and may be there from the last one. */
export function editView(old: string, replacement: string) {
  if (process.env.UNI_PLATFORM !== 'app') return
  const file = `${process.env.UNI_OUTPUT_DIR}/uni-app-view.umd.js`
  const code = fs.readFileSync(file, 'utf8')
  if (!code.includes(replacement)) fs.writeFileSync(file, edit(code, old, replacement))
}
