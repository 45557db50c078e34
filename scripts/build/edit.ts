/** A module whose text a plugin has changed. */
export const changed = (code: string) => ({ code, map: null })

/** Replaces what must be there: a new version of the module may say it otherwise. */
export function edit(code: string, old: string | RegExp, replacement: string) {
  if (!(typeof old === 'string' ? code.includes(old) : old.test(code)))
    throw new Error(`The build looks for ${old} and does not find it.`)
  return code.replace(old, replacement)
}
