import fs from 'node:fs'
import { createRequire } from 'node:module'
import { fileURLToPath } from 'node:url'
import { transformSync } from 'esbuild'
import { parseAst } from 'rollup/parseAst'
import type { Plugin } from 'vite'
import { changed } from './edit'

interface Node {
  type: string
  start: number
  end: number
  [key: string]: unknown
}
const require = createRequire(import.meta.url)
const source = fileURLToPath(new URL('../../src', import.meta.url))
const RUNTIME = require.resolve('@dcloudio/uni-h5/dist/uni-h5.es.js')
const PART = /\?part=\d+$/
/** Whether a module is such a part. */
export const isPart = (id: string) => PART.test(id)

/** Calls `hear` with every node, the one around it and its key there. */
function walk(node: unknown, hear: (node: Node, around?: Node, key?: string) => void, around?: Node, key?: string) {
  if (Array.isArray(node)) return node.forEach(one => walk(one, hear, around, key))
  if (!node || typeof node !== 'object') return
  const here = node as Node
  if (here.type) hear(here, around, key)
  for (const name in here) if (name !== 'type') walk(here[name], hear, here.type ? here : around, name)
}

/** The names that a declaration or an assignment sets. */
function namesIn(pattern: Node): string[] {
  const all: string[] = []
  walk(pattern, (node, around, key) => {
    if (node.type !== 'Identifier' || (around?.type === 'Property' && key === 'key' && !around.shorthand)) return
    all.push(node.name as string)
  })
  return all
}

/** What a statement changes beyond its own names: a variable, or something that hangs on one. */
function target(node: Node): string[] {
  while (node.type === 'MemberExpression') node = node.object as Node
  return /Pattern|Identifier/.test(node.type) ? namesIn(node) : []
}

/** The parts of a module: statements that need each other stand together, so that the parts never need each other in a circle. */
export function partsOf(code: string) {
  const body = parseAst(code).body as unknown as Node[]
  const imported = new Map<string, string>() // name: its import
  const exported = new Map<string, string>()
  /** What other modules declare and this one passes on: by name, and whole. */
  const again = new Map<string, { from: string; name: string }>()
  const wholes: string[] = []
  const owner = new Map<string, number>()
  const statements: Node[] = []
  for (let node of body) {
    if (node.type === 'ImportDeclaration') {
      const from = (node.source as Node).raw as string
      for (const { imported: there, local } of node.specifiers as { imported: Node; local: Node }[])
        imported.set(local.name as string, `import { ${there.name} as ${local.name} } from ${from}`)
    } else if (node.type === 'ExportAllDeclaration') {
      wholes.push((node.source as Node).value as string)
    } else if (node.source) {
      for (const { exported: as, local } of node.specifiers as { exported: Node; local: Node }[])
        again.set(as.name as string, { from: (node.source as Node).value as string, name: local.name as string })
    } else if (node.type === 'ExportNamedDeclaration' && !node.declaration) {
      for (const { exported: as, local } of node.specifiers as { exported: Node; local: Node }[])
        exported.set(as.name as string, local.name as string)
    } else {
      const shown = node.type === 'ExportNamedDeclaration'
      if (shown) node = node.declaration as Node
      const declared = node.id ? [node.id as Node] : ((node.declarations as Node[]) ?? []).map(one => one.id as Node)
      for (const name of declared.flatMap(namesIn)) {
        owner.set(name, statements.length)
        if (shown) exported.set(name, name)
      }
      statements.push(node)
    }
  }

  const needs = statements.map(() => new Set<number>())
  const outside = statements.map(() => new Set<string>())
  statements.forEach((statement, index) => {
    const together = (name: string) => {
      const other = owner.get(name)
      if (other !== undefined && other !== index) needs[other]!.add(index)
    }
    let changes = false
    walk(statement, (node, around, key) => {
      if (node.type === 'AssignmentExpression' || node.type === 'UpdateExpression') {
        const set = (node.left ?? node.argument) as Node
        // inside a function only a variable itself has to stand with who sets it
        if (set.type !== 'MemberExpression' || statement.type === 'ExpressionStatement') target(set).forEach(together)
        changes = true
      }
      if (node.type !== 'Identifier') return
      if (around?.type === 'MemberExpression' && key === 'property' && !around.computed) return
      if (around?.type === 'Property' && key === 'key' && !around.computed && !around.shorthand) return
      const name = node.name as string
      const other = owner.get(name)
      if (other === undefined) return void (imported.has(name) && outside[index]!.add(name))
      if (other === index) return
      needs[index]!.add(other)
      if (!changes && statement.type === 'ExpressionStatement') needs[other]!.add(index)
    })
  })

  // strongly connected statements, in the order in which they may run
  const place: number[] = []
  const low: number[] = []
  const stack: number[] = []
  const part: number[] = []
  const parts: number[][] = []
  let turn = 0
  function visit(at: number) {
    place[at] = low[at] = turn++
    stack.push(at)
    for (const next of needs[at]!) {
      if (place[next] === undefined) visit(next)
      if (part[next] === undefined) low[at] = Math.min(low[at]!, low[next]!)
    }
    if (low[at] !== place[at]) return
    const together = stack.splice(stack.lastIndexOf(at))
    for (const one of together) part[one] = parts.length
    parts.push(together.sort((one, other) => one - other))
  }
  statements.forEach((_, at) => place[at] === undefined && visit(at))

  const names = [...owner].map(([name, at]) => [name, part[at]!] as const)
  const texts = parts.map((together, number) => {
    const wanted = new Map<number, string[]>()
    const used = new Set(together.flatMap(at => [...needs[at]!]).filter(at => part[at] !== number))
    for (const at of used) {
      const from = part[at]!
      if (!wanted.has(from))
        wanted.set(
          from,
          names.filter(([, there]) => there === from).map(([name]) => name),
        )
    }
    const text = together.map(at => code.slice(statements[at]!.start, statements[at]!.end)).join('\n')
    return {
      imports: [...new Set(together.flatMap(at => [...outside[at]!]))].map(name => imported.get(name)!),
      wanted,
      text,
      own: names.filter(([, there]) => there === number).map(([name]) => name),
    }
  })
  /** Where an export of the module lives, and its name there. */
  const find = (name: string) => {
    const local = exported.get(name)
    if (!local) return { ...again.get(name), wholes }
    return owner.has(local)
      ? { part: part[owner.get(local)!]!, name: local }
      : { line: imported.get(local)!, name: local }
  }
  return { texts, find }
}

/**
 * The browser's runtime is one module, and so are the calls of a subject: the home shell would bring them whole, since some page needs
 * each piece of them. In parts, each page brings what it needs.
 */
export function modulesInParts(mendRuntime: (code: string) => string): Plugin {
  const modules = new Map<string, ReturnType<typeof partsOf>>()
  const idOf = (file: string, part: number) => JSON.stringify(`${file}?part=${part}`)
  /** Which of these modules an import means. */
  function meant(spec: string, importer: string) {
    if (spec === '@dcloudio/uni-h5') return RUNTIME
    const [, name] =
      (/^@\/api\/(\w+)$/.exec(spec) ?? (importer.startsWith(`${source}/api/`) && /^\.\/(\w+)$/.exec(spec))) || []
    return name && `${source}/api/${name}.ts`
  }
  /** The import of one name from where it is declared. */
  function lineFor(file: string, name: string, local: string): string | undefined {
    const found = modules.get(file)!.find(name)
    if ('part' in found) return `import { ${found.name} as ${local} } from ${idOf(file, found.part!)}`
    if ('line' in found) return found.line!.replace(` as ${found.name} `, ` as ${local} `)
    if (found.from) return lineFor(meant(found.from, file)!, found.name!, local)
    for (const whole of found.wholes) {
      const line = lineFor(meant(whole, file)!, name, local)
      if (line) return line
    }
  }
  return {
    name: 'modules-in-parts',
    enforce: 'post',
    apply: 'build',
    buildStart() {
      if (process.env.UNI_PLATFORM !== 'h5') return
      modules.set(RUNTIME, partsOf(mendRuntime(fs.readFileSync(RUNTIME, 'utf8'))))
      for (const name of fs.readdirSync(`${source}/api`)) {
        const file = `${source}/api/${name}`
        const { code } = transformSync(fs.readFileSync(file, 'utf8'), { loader: 'ts', target: 'esnext' })
        modules.set(file, partsOf(code))
      }
    },
    resolveId: id => (modules.size && isPart(id) ? { id, moduleSideEffects: false } : undefined),
    load(id) {
      const module = isPart(id) && modules.get(id.replace(PART, ''))
      if (!module) return
      const { imports, wanted, text, own } = module.texts[Number(id.split('=')[1])]!
      const others = [...wanted].map(
        ([from, names]) => `import { ${names.join(', ')} } from ${idOf(id.replace(PART, ''), from)}`,
      )
      return [...imports, ...others, text, `export { ${own.join(', ')} }`].join('\n')
    },
    transform(code, id) {
      if (!modules.size || id === RUNTIME || !/@dcloudio\/uni-h5|\/api\/|\?part=/.test(code + id)) return
      const edits: [start: number, end: number, text: string][] = []
      for (const node of parseAst(code).body as unknown as Node[]) {
        if (node.type !== 'ImportDeclaration') continue
        const file = meant((node.source as Node).value as string, id)
        const module = file && modules.get(file)
        const specifiers = node.specifiers as (Node & { imported?: Node; local: Node })[]
        if (!module || !specifiers.length || specifiers.some(({ type }) => type !== 'ImportSpecifier')) continue
        const lines = specifiers.map(({ imported, local }) =>
          lineFor(file, imported!.name as string, local.name as string),
        )
        if (lines.some(line => !line)) throw new Error(`${id} imports what ${file} does not have.`)
        edits.push([node.start, node.end, `${lines.join(';')};`])
      }
      if (!edits.length) return
      let text = code
      for (const [start, end, line] of edits.reverse()) text = text.slice(0, start) + line + text.slice(end)
      return changed(text)
    },
  }
}
