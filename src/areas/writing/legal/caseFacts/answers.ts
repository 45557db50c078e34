import { parseJson } from '@/utils/text/text'
import { type CaseQuestion, SENTENCES } from '@/api/writing/legal'

/** A question of the form with what the user says to it. */
export interface AnsweredQuestion extends CaseQuestion {
  chosen: string
  ticked: string[]
  typed: string
}

export const unanswered = (question: CaseQuestion): AnsweredQuestion => ({
  ...question,
  chosen: question.answer?.[0] ?? '',
  ticked: [],
  typed: '',
})

/** The run that estimates them. */
export const estimateOf = (content: string) => `AI_LEGAL/${content}`

/** What the answers say about the case, a line each; "none of these" says nothing. */
export const caseFacts = (questions: AnsweredQuestion[]) =>
  questions
    .flatMap(({ formFillType, spellType, spell, answer, chosen, ticked, typed }) => {
      if (Number(spellType) === SENTENCES) {
        const sentences = new Map(Object.entries(parseJson<Record<string, string>>(spell, {})))
        return chosen === '不存在上述情形' ? [] : (sentences.get(chosen) ?? [])
      }
      const before = typeof spell === 'string' ? spell : ''
      if (formFillType === '单选') return chosen === '不存在上述情形' ? [] : before + chosen
      if (formFillType !== '多选') return typed
      if (ticked.includes('不存在以上情况')) return []
      const listed = (answer ?? []).filter(option => ticked.includes(option))
      return before + listed.map((option, place) => `${place + 1}.${option}`).join(',')
    })
    .join('\n')
