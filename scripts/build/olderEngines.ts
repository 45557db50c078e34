// Adds styles for phones whose browser engine doesn't support all the styles that we write: Android before Chrome 84 and iOS before 14.5
// have no gaps between flex items, and before Chrome 88 and iOS 15 they ignore `aspect-ratio`. Such phones would show icons, texts and
// cards without any distance, and pictures without height. Newer engines skip the rules that this file adds.
import { NodeTypes, type ElementNode, type NodeTransform, type TemplateChildNode } from '@vue/compiler-core'
import type { AtRule, Plugin, Rule } from 'postcss'
import { addAttribute } from './attributes'

/**
 * This condition is true in engines without gaps between flex items. It can't test for `gap`, because these engines support `gap` in grids.
 * Only iPhones support `-webkit-touch-callout`.
 */
const WITHOUT_GAPS = '(not (inset:0)) and ((not (color:revert)) or (-webkit-touch-callout:none))'
const WITHOUT_RATIOS = 'not (aspect-ratio:1)'

/** The margins between the children of `.flex.gap-2`. The parent's class `gap-2` sets the distances as two variables of each child. */
const margins = `
  .flex[class*=gap-]:not(.flex-col):not(.flex-wrap)>*+:not(.ml-auto),
  .flex[class*=gap-]:not(.flex-col)>.after-text:not(.ml-auto){margin-left:var(--gap-x)}
  .flex[class*=gap-]:not(.flex-col)>.before-text,
  .flex.flex-wrap[class*=gap-]>*{margin-right:var(--gap-x)}
  .flex.flex-wrap[class*=gap-]>*{margin-bottom:var(--gap-y)}
  .flex-row-reverse[class*=gap-]:not(.flex-col):not(.flex-wrap)>*+:not(.ml-auto){margin-left:0;margin-right:var(--gap-x)}
  .flex-col[class*=gap-]>*+:not(.absolute),
  .flex-col[class*=gap-]>.after-text{margin-top:var(--gap-y)}
  .flex-col[class*=gap-]>.before-text{margin-bottom:var(--gap-y)}`

const valueOf = (rule: Rule, ...names: string[]) => {
  let value = ''
  rule.each(node => void (node.type === 'decl' && names.includes(node.prop) && (value = node.value)))
  return value
}
/** Adds a child's own margin to the gap, as engines with flex gaps do. */
function marginsBesideGaps(rule: Rule) {
  const margin = rule.selectors.find(selector => /^\.-?m[txyl]-/.test(selector))
  const add = (parent: string, name: string, gap: string) => {
    const value = margin && valueOf(rule, name)
    return value ? `${parent}>*+${margin}{${name}:${value === 'auto' ? value : `calc(${value} + var(${gap}))`}}` : ''
  }
  return (
    add('.flex-col[class*=gap-]', 'margin-top', '--gap-y') +
    add('.flex[class*=gap-]:not(.flex-col):not(.flex-wrap):not(.flex-row-reverse)', 'margin-left', '--gap-x')
  )
}
function distances(rule: Rule) {
  const x = valueOf(rule, 'gap', 'column-gap')
  const y = valueOf(rule, 'gap', 'row-gap')
  if (!x && !y) return ''
  const { selector } = rule
  // This is a component's own style, which sets the direction of its children without the class `flex-col`.
  if (valueOf(rule, 'display') === 'flex')
    return valueOf(rule, 'flex-direction') === 'column'
      ? `${selector}>*+*{margin-top:${y}}`
      : `${selector}>*+*{margin-left:${x}}`
  if (!selector.startsWith('.gap-')) return ''
  const set = (name: string, value: string, sign = '') => (value ? `${name}:${sign}${value};` : '')
  return `${selector}>*{${set('--gap-x', x)}${set('--gap-y', y)}}
    .flex-wrap${selector}{${set('margin-right', x, '-')}${set('margin-bottom', y, '-')}}`
}
function ratio(rule: Rule) {
  const [width, height = '1'] = valueOf(rule, 'aspect-ratio').split('/')
  if (!+width!) return ''
  const { selector } = rule
  // The shape comes from an invisible child, so the other children can't lie below each other without a `view` around them.
  return `${selector}{position:relative;flex-direction:row}
    ${selector}::before{display:block;padding-top:${+((+height / +width!) * 100).toFixed(2)}%;content:''}
    ${selector}>uni-image{position:absolute;top:0;left:0}`
}

export const supportOlderEngines: Plugin = {
  postcssPlugin: 'older-engines',
  Declaration(declaration) {
    // Engines before Chrome 111 and iOS 16.2 would draw no gradient at all.
    if (declaration.value.endsWith(' in oklch')) declaration.value = declaration.value.replace(' in oklch', '')
  },
  OnceExit(root, { AtRule, parse }) {
    const add = (params: string, content: string) => {
      if (!content) return
      const block: AtRule = new AtRule({ name: 'supports', params, source: root.source })
      block.append(parse(content).nodes)
      root.append(block)
    }
    const rules: Rule[] = []
    root.walkRules(rule => void (rule.parent === root && rules.push(rule)))
    const gaps = rules.map(distances).join('')
    add(
      WITHOUT_GAPS,
      gaps.includes('--gap-')
        ? `[class*=gap-]>*{--gap-x:0px;--gap-y:0px}${gaps}${margins}${rules.map(marginsBesideGaps).join('')}`
        : gaps,
    )
    add(WITHOUT_RATIOS, rules.map(ratio).join(''))
  },
}

const isText = (node?: TemplateChildNode) =>
  node?.type === NodeTypes.INTERPOLATION || (node?.type === NodeTypes.TEXT && !!node.content.trim())
const classOf = (node: ElementNode) =>
  node.props.find(prop => prop.type === NodeTypes.ATTRIBUTE && prop.name === 'class')
function addClass(node: ElementNode, name: string) {
  const found = classOf(node)
  if (found?.type === NodeTypes.ATTRIBUTE && found.value) found.value.content += ` ${name}`
  else addAttribute(node, 'class', name)
}
/** Marks the icons beside a text without an element of its own, because such a text can't have a margin. */
export const markIconsBesideText: NodeTransform = node => {
  if (node.type !== NodeTypes.ELEMENT) return
  const found = classOf(node)
  if (found?.type !== NodeTypes.ATTRIBUTE || !/(^|\s)gap-/.test(found.value?.content ?? '')) return
  const mark = (parent: ElementNode) => {
    const nodes = parent.children.filter(
      child => child.type !== NodeTypes.COMMENT && (child.type !== NodeTypes.TEXT || child.content.trim()),
    )
    nodes.forEach((child, place) => {
      if (child.type !== NodeTypes.ELEMENT) return
      if (child.tag === 'template') return mark(child)
      if (isText(nodes[place - 1])) addClass(child, 'after-text')
      if (isText(nodes[place + 1])) addClass(child, 'before-text')
    })
  }
  mark(node)
}
