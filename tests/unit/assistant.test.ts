import { createPinia, setActivePinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import { ANSWERED_BY_HUMAN, ANSWERED_BY_ROBOT } from '@/api/messages/message'
import { toPromptCard } from '@/areas/messages/assistant/promptCard'
import { withExtension, getFileExtension } from '@/utils/files/fileType'
import { phone } from './uni'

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

test('after a restart, the app waits for the answer to a question, even if the user has asked the same before', async () => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
  phone.storage.set('token', 'token')
  phone.storage.set('userinfo', JSON.stringify({ userId: 1 }))
  const question = { action: ANSWERED_BY_HUMAN, message: '继续' }
  const answer = { action: ANSWERED_BY_ROBOT, message: '好的' }
  /** The messages that the platform has stored, the newest first. */
  const stored = [answer, question].map((entry, index) => ({ ...entry, id: 2 - index }))
  phone.answer = ({ url }) =>
    url.endsWith('/record') ? { data: { code: 200, data: { data: [...stored] } } } : new Promise(() => {})
  const start = async () => {
    vi.resetModules()
    const { useAssistant } = await import('@/areas/messages/assistant/useAssistant')
    const assistant = useAssistant()
    await vi.advanceTimersByTimeAsync(4000)
    return assistant
  }
  const { ask } = await start()
  ask('继续')
  await vi.advanceTimersByTimeAsync(0)

  const { rows } = await start()
  const shown = () => rows.value.map(({ record }) => (record.waiting ? '…' : record.message)).join(' ')
  expect(shown()).toBe('继续 好的 继续 …')
  stored.unshift({ ...question, id: 3 }) // the platform stores the question before the answer
  await vi.advanceTimersByTimeAsync(8000)
  expect(shown()).toBe('继续 好的 继续 …')
  stored.unshift({ ...answer, id: 4 })
  await vi.advanceTimersByTimeAsync(4000)
  expect(shown()).toBe('继续 好的 继续 好的')
})
