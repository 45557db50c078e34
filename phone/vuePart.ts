/** A component of the web edition for what the phone draws itself: esbuild reads it, UnoCSS gives it its looks. */
import fs from 'node:fs'
import { compileScript, parse } from 'vue/compiler-sfc'
import type { Plugin } from 'esbuild'
import { createGenerator } from 'unocss'
import config from '../uno.config'

export const vueParts: Plugin = {
  name: 'vue',
  setup(build) {
    build.onLoad({ filter: /\.vue$/ }, ({ path }) => {
      const { descriptor } = parse(fs.readFileSync(path, 'utf8'), { filename: path })
      return { contents: compileScript(descriptor, { id: path, inlineTemplate: true }).content, loader: 'ts' }
    })
  },
}

/** What its classes say, with the tokens; an rpx is a 750th of the screen's width. */
export async function looksOf(file: string) {
  const uno = await createGenerator(config)
  const { css } = await uno.generate(fs.readFileSync(file, 'utf8'))
  const tokens = fs.readFileSync('src/styles/tokens.css', 'utf8')
  return (tokens + css).replace(/(-?[\d.]+)rpx/g, 'calc($1 * 100vw / 750)')
}
