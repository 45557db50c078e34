// The writing assistant. It chooses its answer by the words in the question.
import * as calls from '@/api/messages/assistant'
import { shareWriteFile } from '@/api/writing/document'
import type { Id } from '@/utils/text/id'
import { answer, answerPage, declarePostEndpoint, Refusal } from '../answers'
import { findWebDocuments, titledTextAbout } from '../library/texts'
import { storeWordFile, linesOfFile } from '../library/wordFiles'
import { parseTable, createSandboxData } from '../sandboxData'
import { findMistakes } from './proofreading'

/**
 * Runs the dialogue with the writing assistant and keeps it for each user in `desk`. `send` deals
 * with clearing the dialogue and with a refused word itself and leaves other questions to
 * `answerTo`. That function tries the commands first, then the search for documents, then small
 * talk and advice, and otherwise writes a text. Question and reply are then added to the user's
 * entries, which `record` returns with the latest first.
 */
type Entry = calls.AssistantDialogueEntry
const sampleQuestions = parseTable(`
周报怎么写开头？|第一句写结果：本周签下两单，回访十二位客户。第二句写下周最重要的一件事，细节放在后面。
“贵公司”和“你们公司”哪个更合适？|写给客户用“贵公司”；同事之间说“你们公司”更自然。一份文件里只用一种。`)
/**
 * Flattening makes questions and answers alternate. Even positions become the user's entries with
 * action 0 and no `type`, odd ones the replies with action 1 and type 1.
 */
const history = () =>
  sampleQuestions
    .flat()
    .map((message, index): Entry => ({ id: index + 1, action: index % 2, message, type: index % 2 || undefined }))

/**
 * `count` provides the ids for all users. It starts at 100, well above the ids of the sample
 * entries.
 */
const desk = createSandboxData<{ of: Record<string, Entry[]>; count: number }>(() => ({
  of: { 1002: history() },
  count: 100,
}))

const options: calls.AssistantOption[] = [
  { name: '润色', key: 'POLISH' },
  { name: '公文排版', jumpUrl: 'layout' },
  { name: '一键成文', type: 5, serverId: 501 },
  { name: '专业写作服务', type: 5, serverId: 502 },
]
interface Question {
  query: string
  key?: string
  /** The id of the skill that the user has chosen. */
  catId?: Id
  /** The address of the document that the question is about. */
  url?: string
}
/**
 * Corrects the built-in faults, without the user's own rules, and then removes intensifiers. The
 * lookahead protects other meanings of 十分: “十分重要” becomes “重要”, but “十分钟” stays.
 */
const polished = (text: string) =>
  findMistakes(text)
    .reduce((all, { sentence, sentence_fixed }) => all.replace(sentence, () => sentence_fixed), text)
    .replace(/非常|十分(?![钟之])/g, '')
/**
 * 信 counts only at the end, so “感谢信” asks for a text, while “信息” alone doesn't.
 */
const WRITE = /写|起草|拟|稿|信$|致辞|通知|合同|协议|总结|报告|方案/
function answerTo({ query, key, catId, url }: Question): Omit<Entry, 'id' | 'action'> {
  // If the document yields no text, the question itself is polished.
  if (key === 'POLISH')
    return { message: `已经润色：\n${polished(linesOfFile(url ?? '').join('\n') || query)}`, type: 1 }
  if (key === 'TRANSLATE') return { message: `Translation: ${query}`, type: 1 }
  // A question that also contains 写 or 起草 asks for a text about the material, not for a search.
  if (/资料|政策/.test(query) && !/写|起草/.test(query)) {
    // Strips the request from the topic: “帮我找一些关于环保的资料” leaves “环保”. If nothing is left, as with
    // “找资料”, the whole question is the topic.
    const topic = query.replace(/^(请|帮我)*([找查搜](一下|一?些)?)?(关于|有关)?|的?资料[：:，]?/g, '') || query
    return {
      message: `为您找到“${topic}”的网络文档资料`,
      type: 4,
      content: topic,
      data: JSON.stringify(
        findWebDocuments(topic, 1).map(({ fileName, textMd5 }) => ({ name: fileName, md5: textMd5 })),
      ),
    }
  }
  // With a chosen skill, a text is written even if the question has no word such as 写.
  if (!catId && !WRITE.test(query)) {
    const isTalk = /^(谢谢|多谢|好的|你好|您好|你[能会])/.test(query)
    const advice = `好的，关于“${query}”，建议先列三个要点，再逐一展开。`
    return { message: isTalk ? '好的，需要写什么随时告诉我，比如“帮我写一份年终总结”。' : advice, type: 1 }
  }
  const lines = titledTextAbout(query)
  const notice = { content: lines[0], url: storeWordFile(lines), data: JSON.stringify(options) }
  // Only a question with 通知 also gets the title, the file and the options. Spreading `false` adds
  // nothing.
  return { message: lines.join('\n'), type: 1, ...(query.includes('通知') && notice) }
}

answerPage(calls.record, (_, { user }) => (desk.of[user.userId] ?? []).toReversed())
answer(calls.send, (question, { user }) => {
  const { query, key } = question as Question
  if (key === 'CLEAR_DIALOGUE') {
    desk.of[user.userId] = []
    return null as never
  }
  // Refused before anything is stored, so the question doesn't appear in the history.
  if (query.includes('违禁')) return new Refusal(415, '内容包含敏感词')
  const rows = (desk.of[user.userId] ??= [])
  // The reply takes its id before the question does, for example 101 and 102. The order of the
  // dialogue comes from the order of the pushes, not from the ids.
  const reply = { ...answerTo(question as Question), id: ++desk.count, action: 1 }
  // If the request has a `cueWord`, whatever its value, only the reply is recorded.
  if (!('cueWord' in question)) rows.push({ id: ++desk.count, action: 0, message: query })
  rows.push(reply)
  return reply
})
const command = (code: string, name: string, clickType = 0, enquire = '') => ({
  code,
  name,
  icon: '',
  clickType,
  enquire,
})
answer(calls.instruct, () => [
  command('OPEN_ASSISTANT', '选择助手'),
  command('NEW_DOCUMENT', '新建文档'),
  command('TRANSLATE', '翻译', 1, '请输入需要翻译的内容'),
  command('IDEAS', '今日写作灵感'),
  command('CLEAR_DIALOGUE', '清空对话'),
])

answer(
  shareWriteFile,
  ({ text }, { origin }) =>
    `${origin}${storeWordFile(text.split(/<\/p>|<br>|\n/))}?Expires=1798000000&Signature=a%2Bb%2Fc%3D`,
)
answer(calls.queryLabelldByld, ({ id }) => `label${id}`)
/** Writes a text for the user of the AI writer, an editor on the office site. `query` is what he has typed, for example a topic. */
answer(declarePostEndpoint<{ query: string }, string>('/sandbox/writer'), ({ query }) =>
  titledTextAbout(query).join('\n'),
)
