import { describe, expect, it } from 'vitest'
import { toCaseFactsText, addInitialAnswer } from '@/areas/writing/legal/caseFacts/answers'
import { createAnswerPoster } from '@/areas/writing/photoTools/photoAnswer/answerPoster'

describe('the text with the facts of a legal case', () => {
  const single = { question: '', formFillType: '单选', answer: ['有', '不存在上述情形'], spell: '合同：' }
  const several = { question: '', formFillType: '多选', answer: ['流水', '考勤', '不存在以上情况'], spell: '证据：' }
  const mapped = {
    question: '',
    formFillType: '单选',
    answer: ['甲', '乙'],
    spell: '{"甲":"甲方违约"}',
    spellType: '2',
  }
  it.each([
    ['a question that the user has not answered counts with its first option', single, {}, '合同：有'],
    ['the option "none of these" adds nothing', single, { chosen: '不存在上述情形' }, ''],
    [
      'chosen options are numbered in the order of the question',
      several,
      { ticked: ['考勤', '流水'] },
      '证据：1.流水,2.考勤',
    ],
    [
      'with "none of these", the other chosen options do not count',
      several,
      { ticked: ['流水', '不存在以上情况'] },
      '',
    ],
    ['without a chosen option, only the beginning of the sentence remains', several, {}, '证据：'],
    ['an option can stand for a sentence of its own', mapped, {}, '甲方违约'],
    ['an option without such a sentence adds nothing', mapped, { chosen: '乙' }, ''],
    ['without a beginning, the sentence is only the option', { ...single, spell: null }, {}, '有'],
  ])('%s', (_, question, userAnswer, fact) => {
    expect(toCaseFactsText([{ ...addInitialAnswer(question), ...userAnswer }])).toBe(fact)
  })
  it('has a line for each typed answer, also for an empty one', () => {
    const text = { question: '', formFillType: '输入框', answer: null }
    const none = { ...addInitialAnswer(single), chosen: '不存在上述情形' }
    expect(
      toCaseFactsText([
        addInitialAnswer(single),
        none,
        addInitialAnswer(text),
        { ...addInitialAnswer(text), typed: '1%' },
      ]),
    ).toBe('合同：有\n\n1%')
  })
})

it('the picture of an answer contains all paragraphs and pictures in their order, with long lines broken', async () => {
  const { height, texts, pictures } = await createAnswerPoster(
    `<p>一</p><img alt="x" src='/a.png'/><p>${'长'.repeat(60)}</p>`,
    () => Promise.resolve({ width: 100, height: 50 }),
  )
  expect(texts.map(({ text }) => text.length)).toEqual([1, 22, 22, 16])
  expect(pictures).toMatchObject([{ src: '/a.png', width: 343, height: 171.5 }])
  expect(texts[1]!.y).toBeGreaterThan(pictures[0]!.y + 171)
  expect(height).toBeGreaterThan(texts.at(-1)!.y + 20)
})
