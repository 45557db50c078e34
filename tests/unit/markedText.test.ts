import { describe, expect, it } from 'vitest'
import {
  getAnswerPieces,
  getAnswerNoteSections,
  getAnswerAsText,
  getExpandedEssayAsText,
  getExpandedEssayPieces,
  joinTextPieces,
  getAnswerAsWordHtml,
} from '@/areas/essays/services/markedText'

describe('texts with marked passages', () => {
  it.each([
    [
      'a pair of equal tags becomes a note, numbered by its place in the text',
      '甲<5>乙<5>丙<2>丁<2>',
      '甲乙丙丁',
      '甲乙[1]丙丁[2]',
    ],
    ['a single tag is removed', '甲<3>乙[7]', '甲乙[7]', '甲乙[7]'],
    ['both tags of a pair must be in the same line', '甲<1>乙\n丙<1>丁', '甲乙\n丙丁', '甲乙\n丙丁'],
    [
      'other signs such as < and & stay',
      '若 a<b 且 b>3，<1>则 a&b<1>',
      '若 a<b 且 b>3，则 a&b',
      '若 a<b 且 b>3，则 a&b[1]',
    ],
    [
      'an answer has no empty lines between its paragraphs, an expanded text keeps them',
      '甲\n\n乙',
      '甲\n乙',
      '甲\n\n乙',
    ],
  ])('%s', (_, text, answer, expansion) => {
    expect(joinTextPieces(getAnswerPieces({ text }))).toBe(answer)
    expect(joinTextPieces(getExpandedEssayPieces({ text }))).toBe(expansion)
  })

  it('shows, copies and exports a text with its notes', () => {
    const materialTagsSearchResult = [{ label: '民生', textInfo: [{ text: '枝叶关情', title: '《诗》' }] }]
    const document = { text: '<1>甲<1>[1]\n<b>', sources: [{ title: '报告' }], materialTagsSearchResult }
    expect(getAnswerPieces(document).map(({ look }) => look)).toEqual(['plain', 'mark', 'plain'])
    expect(getAnswerNoteSections(document).map(({ title }) => title)).toEqual(['【金句引用】', '【点睛之笔】'])
    const notes = '【点睛之笔】\n[1]民生\n枝叶关情来源《诗》\n'
    expect(getAnswerAsText(document)).toBe(`甲[1]\n<b>【金句引用】\n[1]报告\n${notes}【参阅金句】\n`)
    expect(getExpandedEssayAsText(document)).toBe(`甲[1][1]\n<b>\n${notes}`)
    expect(getExpandedEssayAsText(document, true)).toContain(`\n【数据来源】\n[1]报告\n${notes}`)
    expect(getAnswerAsWordHtml(document)).toBe(
      '<span>甲</span><span>[1]</span>[1]<br>&lt;b&gt;<br>【金句引用】<br>[1]报告<br>' +
        '【点睛之笔】<br>[1]民生<br>枝叶关情来源《诗》<br>【参阅金句】<br>',
    )
  })
})
