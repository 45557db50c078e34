// Without it the manifest has no ids of the deployment: neither WeChat nor maps work in the installed app.
import type { Plugin } from 'vite'
import { changed } from './edit'

/** `%VITE_NAME%` becomes the deployment's value; `%LINK_HOST%` is the host of its universal link. */
export function fillManifest(manifest: string, settings: Record<string, string | undefined>) {
  const link = settings.VITE_UNIVERSAL_LINK
  const values = { ...settings, LINK_HOST: link && new URL(link).host }
  const missing = new Set<string>()
  const text = manifest.replace(/%(\w+)%/g, (_, name: keyof typeof values) => {
    if (!values[name] && name !== 'LINK_HOST') missing.add(name)
    return JSON.stringify(values[name] ?? '').slice(1, -1)
  })
  return { text, missing: [...missing] }
}

/** Fills the manifest when it is built, so that a deployment's ids never stand in the repository. */
export function settingsInManifest(): Plugin {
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
      return changed(text)
    },
  }
}
