import { parseJson } from '@/utils/text/text'
import { type CaseQuestion, SPELL_TYPE_WHOLE_SENTENCES } from '@/api/writing/legal'

/** A question about the user's case with his answer: the `chosen` option, the `ticked` options, or the `typed` text. */
export interface AnsweredQuestion extends CaseQuestion {
  chosen: string
  ticked: string[]
  typed: string
}

export const addInitialAnswer = (question: CaseQuestion): AnsweredQuestion => ({
  ...question,
  chosen: question.answer?.[0] ?? '',
  ticked: [],
  typed: '',
})

/** Returns the key with which `useToolRun` stores the estimate for the facts of a case. */
export const getCaseEstimateKey = (content: string) => `AI_LEGAL/${content}`

/** Returns the facts of the case as text, with a line for each answer. The option "none of these" adds nothing. */
export const toCaseFactsText = (questions: AnsweredQuestion[]) =>
  questions
    .flatMap(({ formFillType, spellType, spell, answer, chosen, ticked, typed }) => {
      if (Number(spellType) === SPELL_TYPE_WHOLE_SENTENCES) {
        const sentences = new Map(Object.entries(parseJson<Record<string, string>>(spell, {})))
        return chosen === '不存在上述情形' ? [] : (sentences.get(chosen) ?? [])
      }
      const before = typeof spell === 'string' ? spell : ''
      if (formFillType === '单选') return chosen === '不存在上述情形' ? [] : before + chosen
      if (formFillType !== '多选') return typed
      if (ticked.includes('不存在以上情况')) return []
      const listed = (answer ?? []).filter(option => ticked.includes(option))
      return before + listed.map((option, index) => `${index + 1}.${option}`).join(',')
    })
    .join('\n')
