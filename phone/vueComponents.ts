/**
 * Builds components of the web edition into the simulated phone. There they replace controls that a real phone draws itself, such as the
 * view for video calls. esbuild compiles the components, and UnoCSS creates their styles.
 */
import fs from 'node:fs'
import { compileScript, parse } from 'vue/compiler-sfc'
import type { Plugin } from 'esbuild'
import { createGenerator } from 'unocss'
import config from '../uno.config'

export const vueComponents: Plugin = {
  name: 'vue',
  setup(build) {
    build.onLoad({ filter: /\.vue$/ }, ({ path }) => {
      const { descriptor } = parse(fs.readFileSync(path, 'utf8'), { filename: path })
      return { contents: compileScript(descriptor, { id: path, inlineTemplate: true }).content, loader: 'ts' }
    })
  },
}

/**
 * Returns the styles for the classes that a component uses, and the colours and sizes of tokens.css. The unit rpx, a 750th of the screen's
 * width, is replaced because browsers don't have it.
 */
export async function createComponentStyles(file: string) {
  const uno = await createGenerator(config)
  const { css } = await uno.generate(fs.readFileSync(file, 'utf8'))
  const tokens = fs.readFileSync('src/styles/tokens.css', 'utf8')
  return (tokens + css).replace(/(-?[\d.]+)rpx/g, 'calc($1 * 100vw / 750)')
}
