// the writing assistant: it answers by keyword
import {
  type AssistantDialogueEntry,
  type AssistantOption,
  instruct,
  queryLabelldByld,
  record,
  send,
} from '@/api/messages/assistant'
import { shareWriteFile } from '@/api/writing/document'
import { answer, answerPage, posted, Refusal } from '../answers'
import { foundFor, textAbout } from '../library/texts'
import { keepWord } from '../library/wordFiles'
import { world } from '../world'

type Entry = AssistantDialogueEntry
const SPEECH = `各位来宾，大家上午好！
感谢大家在百忙之中来到这里。三年前，我们从一间不到三十平米的办公室出发，带着一个朴素的想法：把复杂的事情讲简单，把简单的事情做扎实。
今天，这个想法已经变成了一支四十人的团队，和两千多位信任我们的客户。一路走来，有过彻夜讨论的争执，也有过方案通过时的欢呼；有过不被理解的低谷，也有过雪中送炭的感动。
未来的路还很长。我们会继续把每一位客户的事当成自己的事，把每一次交付当成第一次交付。
最后，祝愿各位身体健康、工作顺利。谢谢大家！`

const history = (): Entry[] =>
  [
    ['周报怎么写开头？', '第一句写结果：本周签下两单，回访十二位客户。第二句写下周最重要的一件事，细节放在后面。'],
    ['“贵公司”和“你们公司”哪个更合适？', '写给客户用“贵公司”；同事之间说“你们公司”更自然。一份文件里只用一种。'],
  ].flatMap(([question, answer], place) => [
    { id: place * 2 + 1, action: 0, message: question! },
    { id: place * 2 + 2, action: 1, message: answer!, type: 1 },
  ])

const desk = world<{ of: Record<string, Entry[]>; count: number }>(() => ({ of: { 1002: history() }, count: 100 }))

const options: AssistantOption[] = [
  { name: '润色', key: 'POLISH' },
  { name: '公文排版', jumpUrl: 'layout' },
  { name: '一键成文', type: 5, serverId: 501 },
  { name: '专业写作服务', type: 5, serverId: 502 },
]
function write(query: string, key = ''): Omit<Entry, 'id' | 'action'> {
  if (key === 'POLISH') return { message: '已经润色：语句更简洁，重点放在了开头。', type: 1 }
  if (key === 'TRANSLATE') return { message: `Translation: ${query}`, type: 1 }
  if (/资料|政策/.test(query))
    return {
      message: `为您找到“${query}”的网络文档资料`,
      type: 4,
      content: query,
      data: JSON.stringify(foundFor(query, 1).map(({ fileName, textMd5 }) => ({ name: fileName, md5: textMd5 }))),
    }
  if (query.includes('稿')) return { message: SPEECH, type: 1 }
  if (query.includes('通知'))
    return {
      message: '<p><b>关于开展年终盘点的通知</b></p><p>请各部门于本周五前完成盘点并提交清单。</p>',
      type: 1,
      content: '年终盘点通知',
      url: '/files/word/sample.docx',
      data: JSON.stringify(options),
    }
  return { message: `好的，关于“${query}”，建议先列三个要点，再逐一展开。`, type: 1 }
}

answerPage(record, (_, { user }) => (desk.of[user.userId] ?? []).toReversed())
answer(send, (question, { user }) => {
  const { query, key } = question as { query: string; key?: string }
  if (key === 'CLEAR_DIALOGUE') {
    desk.of[user.userId] = []
    return null as never
  }
  if (query.includes('违禁')) return new Refusal(415, '内容包含敏感词')
  const rows = (desk.of[user.userId] ??= [])
  const said = { ...write(query, key), id: ++desk.count, action: 1 }
  if (!('cueWord' in question)) rows.push({ id: ++desk.count, action: 0, message: query })
  rows.push(said)
  return said
})
const command = (code: string, name: string, clickType = 0, enquire = '') => ({
  code,
  name,
  icon: '',
  clickType,
  enquire,
})
answer(instruct, () => [
  command('OPEN_ASSISTANT', '选择助手'),
  command('NEW_DOCUMENT', '新建文档'),
  command('TRANSLATE', '翻译', 1, '请输入需要翻译的内容'),
  command('IDEAS', '今日写作灵感'),
  command('CLEAR_DIALOGUE', '清空对话'),
])

answer(
  shareWriteFile,
  ({ text }, { origin }) =>
    `${origin}${keepWord(text.split(/<\/p>|<br>|\n/))}?Expires=1798000000&Signature=a%2Bb%2Fc%3D`,
)
answer(queryLabelldByld, ({ id }) => `label${id}`)
/** The AI writer of the office. */
answer(posted<{ query: string }, string>('/sandbox/writer'), ({ query }) =>
  [query, ...(/稿|致辞|发言/.test(query) ? [SPEECH] : textAbout(query))].join('\n'),
)
