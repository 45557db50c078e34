import { expect, test } from 'vitest'
import { toPromptCard } from '@/areas/messages/assistant/promptCard'
import { withExtension, getFileExtension } from '@/utils/files/fileType'
import './uni'

test.each([
  ['https://a.cn/x/report.PDF', '', 'pdf', '未命名文档.pdf'],
  ['https://a.cn/a.docx?Expires=1&Signature=a.b%2Fc', '2026-12-23 10:00', 'docx', '2026-12-23 10:00.docx'],
  ['https://a.cn/a.docx', '申论答案.docx', 'docx', '申论答案.docx'],
  ['https://a.cn/v1.2/file', '说明', '', '说明'],
])('the file %s with the name "%s" has the type "%s" and is shown as "%s"', (address, name, type, shownName) => {
  expect([getFileExtension(address), withExtension(name, address)]).toEqual([type, shownName])
})

test('a skill of the assistant shows the examples in its template; without examples it has no card', () => {
  const cardOf = (userMsg: string) => toPromptCard({ id: 1, name: '', info: '', icon: '', userMsg })
  expect(cardOf('写作###演讲稿###\n# 这样问我：* #开业致辞#\n* #年会祝酒词#')).toMatchObject({
    title: '演讲稿',
    subtitle: '这样问我：',
    examples: ['开业致辞', '年会祝酒词'],
  })
  for (const broken of ['', '写一份总结', '写作###演讲稿###', undefined as never])
    expect(cardOf(broken)).toBeUndefined()
})
