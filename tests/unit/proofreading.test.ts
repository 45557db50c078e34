import { describe, expect, it } from 'vitest'
import type { ProofreadFragment } from '@/api/writing/document'
import { useCorrections } from '@/areas/writing/proofreading/proofread/useCorrections'
import { applyCorrection, toCheckedSentences, getPendingCorrections, countFindings } from '@/utils/text/proofreading'
import './uni'

const finding = (operation: ProofreadFragment['operation'], ori_frag = '', correct_frag = ''): ProofreadFragment => ({
  operation,
  ori_frag,
  correct_frag,
  explain: '',
  explain_long: '',
})
const check = (sentence: string, vec_fragment: ProofreadFragment[], sentence_fixed = '') =>
  toCheckedSentences([{ sentence, sentence_fixed, vec_fragment }])[0]!

describe('the findings of a proofreading', () => {
  it.each([
    ['a notice changes nothing', finding(0, '的'), '我的的书'],
    ['of two matches, only the first is replaced', finding(1, '的', '地'), '我地的书'],
    ['special characters are inserted as they are', finding(2, '书', '$&$1'), '我的的$&$1'],
    ['a fragment is removed', finding(4, '的'), '我的书'],
    ['a fragment that is no longer in the sentence changes nothing', finding(1, '笔', '本'), '我的的书'],
    ['the whole sentence is replaced', finding(3), '这是我的书'],
  ])('when the user accepts a finding: %s', (_, one, fixed) => {
    expect(applyCorrection(check('我的的书', [one], '这是我的书'), one).sentence_fixed).toBe(fixed)
  })

  it('keeps the corrections that were accepted before', () => {
    const sentence = { ...check('他跑的快', [], '他跑得很快。'), source: '他跑得快' }
    expect(applyCorrection(sentence, finding(1, '快', '很快'))).toEqual({
      sentence: '他跑得快',
      sentence_fixed: '他跑得很快',
    })
    expect(applyCorrection(sentence, finding(3))).toEqual({ sentence: '他跑得快', sentence_fixed: '他跑得很快。' })
  })

  it('keeps the corrections that were accepted before the result was stored', () => {
    const [accepted, open] = [{ ...finding(1, '的', '得'), use: true }, finding(1, '快', '很快')]
    expect(applyCorrection(check('他跑的快', [open, accepted]), open)).toEqual({
      sentence: '他跑得快',
      sentence_fixed: '他跑得很快',
    })
  })

  it('sends one correction for each sentence, without notices, whole sentences and dismissed findings', () => {
    const [replaced, cut, dismissed] = [
      finding(1, '的', '得'),
      finding(4, '很'),
      { ...finding(1, '跑', '走'), gone: true },
    ]
    const items = [
      check('他跑的很很快', [finding(0, '他'), replaced, cut, finding(3), dismissed]),
      check('没有可改的', [finding(0, '没有'), finding(1, '不在', '在')]),
    ]
    expect(getPendingCorrections(items)).toEqual([
      { item: items[0], findings: [replaced, cut], sentence: '他跑的很很快', sentence_fixed: '他跑得很快' },
    ])
    expect(countFindings(items)).toBe(7)
  })

  it.each(['text', 'document'])(
    'counts the same number of open corrections, whether they are accepted one by one or all at once: a %s',
    async kind => {
      const file = kind === 'document' ? { url: 'a.docx', name: 'a.docx' } : undefined
      for (const all of [true, false]) {
        const { text, items, confirmed, show, acceptOne, acceptAll } = useCorrections()
        text.value = '他跑的很很快'
        const vec_fragment = [finding(1, '的', '得'), finding(4, '很'), finding(0, '他')]
        show(1, [{ sentence: text.value, sentence_fixed: '', vec_fragment }], file)
        const [item] = items.value!
        if (all) await acceptAll()
        else for (const one of item!.vec_fragment.slice(0, 2)) await acceptOne(item!, one)
        expect(confirmed.value).toBe(2)
      }
    },
  )
})
