// After a change in this file, delete `.cache/types.tsbuildinfo`. Otherwise the type check skips the files that it has already checked.
const { parse } = require('@vue/language-core')

/**
 * The type check can't read scripts in the languages renderjs and wxs. This plugin replaces them with spaces, so that all line numbers stay
 * the same.
 */
const block = /<script\b[^>]*\blang="(?:renderjs|wxs)"[^>]*>[\s\S]*?<\/script>/g
const skipRenderjs = {
  name: 'uni-renderjs',
  version: 2.1,
  order: -1,
  parseSFC2(_file, languageId, content) {
    if (languageId !== 'vue' || !content.includes('lang="renderjs"')) return
    return parse(content.replace(block, s => s.replace(/[^\n]/g, ' ')))
  },
}

/**
 * The type check accepts every name of a slot, and every event of a component that declares no events. This plugin edits the code that the
 * check creates from a template, so that it only accepts names that the component has. `tests/templates/mistakes.vue` fails if the plugin
 * has no effect after an update.
 */
const onlyDeclared = names => `{ [Name in keyof ${names} as string extends Name ? never : Name]: ${names}[Name] }`
const checkNames = {
  name: 'uni-names',
  version: 2.1,
  order: 1,
  resolveEmbeddedCode(_file, _sfc, code) {
    if (code.id !== 'script_ts') return
    code.content = code.content.map(part =>
      typeof part === 'string'
        ? part
            .replace(/__VLS_NormalizeEmits<typeof \w+>/, onlyDeclared)
            .replace(
              /(?<=: __VLS_thisSlot } = )(\w+\.slots)!/,
              (_, slots) => `(${slots} as ${onlyDeclared(`NonNullable<typeof ${slots}>`)})`,
            )
        : part,
    )
  },
}
module.exports = () => [skipRenderjs, checkNames]
