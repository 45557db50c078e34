import type { DialoguePlugin } from '@/api/messages/message'

export interface PromptCard {
  title: string
  subtitle: string
  examples: string[]
  skill: DialoguePlugin
}

/** Reads a skill's template: "###" title "###" "# " subtitle, then an example in each "* #…#". Without these there is no card. */
export function promptCard(skill: DialoguePlugin): PromptCard | undefined {
  const [, title = '', rest = ''] = (skill.userMsg ?? '').split('###')
  const [, body] = rest.split('# ')
  if (!title.trim() || !body) return
  const examples = body.split('* ').slice(1)
  return {
    title: title.trim(),
    subtitle: body.split('* #')[0]!.trim(),
    examples: examples.map(text => text.split('#')[1]?.trim() ?? '').filter(Boolean),
    skill,
  }
}
