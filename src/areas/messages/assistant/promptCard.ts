import type { DialoguePlugin } from '@/api/messages/message'

export interface PromptCard {
  title: string
  subtitle: string
  examples: string[]
  skill: DialoguePlugin
}

/**
 * Reads the title, the subtitle and the examples of a skill's card from the skill's template, which contains "###", the title, "###", "# ",
 * the subtitle, and each example as "* #example#". Returns undefined for a template of another form.
 */
export function toPromptCard(skill: DialoguePlugin): PromptCard | undefined {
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
