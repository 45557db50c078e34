// Writes the ids and addresses of the deployment into the manifest and into the question about privacy that Android asks before the first
// start. Without these ids, neither WeChat nor maps work in the installed app.
import fs from 'node:fs'
import type { Plugin } from 'vite'
import { toChangedModule } from './edit'

/**
 * Replaces each `%VITE_NAME%` with the setting of this name, `%LINK_HOST%` with the host of the deployment's universal link, and
 * `%OFFICE_URL%` with the complete address of the platform's own web pages. `missing` lists the settings that have no value.
 */
export function fillManifest(manifest: string, settings: Record<string, string | undefined>) {
  const { VITE_UNIVERSAL_LINK: link, VITE_OFFICE_URL: office = '', VITE_API_URL: api = '' } = settings
  const values = {
    ...settings,
    LINK_HOST: link && new URL(link).host,
    OFFICE_URL: office.startsWith('/') ? api + office : office,
  }
  const missing = new Set<string>()
  const text = manifest.replace(/%(\w+)%/g, (_, name: keyof typeof values) => {
    if (!values[name] && name !== 'LINK_HOST') missing.add(name)
    return JSON.stringify(values[name] ?? '').slice(1, -1)
  })
  return { text, missing: [...missing] }
}

/** Fills in the manifest during the build, so that the ids of a deployment aren't in the repository. */
export function fillManifestInBuild(): Plugin {
  let settings: Record<string, string> = {}
  return {
    name: 'settings-in-manifest',
    enforce: 'pre',
    configResolved({ env }) {
      settings = env
    },
    transform(code, id) {
      if (!id.endsWith('manifest-json-js')) return
      const { text, missing } = fillManifest(code, settings)
      if (!settings.VITE_API_URL) missing.unshift('VITE_API_URL')
      if (process.env.UNI_PLATFORM === 'app' && missing.length && !settings.VITE_SANDBOX)
        this.warn(`An installable package also needs ${missing.join(', ')}: see .env`)
      return toChangedModule(text)
    },
    closeBundle() {
      const copy = `${process.env.UNI_OUTPUT_DIR}/androidPrivacy.json` // the runtime has copied it from `src`
      if (fs.existsSync(copy)) fs.writeFileSync(copy, fillManifest(fs.readFileSync(copy, 'utf8'), settings).text)
    },
  }
}
