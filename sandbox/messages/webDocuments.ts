// Texts of the library, documents that were found on the web, and documents that users combine from several others
import * as calls from '@/api/messages/assistant'
import { sameId } from '@/utils/text/id'
import { answer, answerPage, requireFound, answerPublicly, Refusal, RawAnswer } from '../answers'
import { documentPathAbout, findWebDocuments, getTextAsHtml, textByKey, titleAndLinesOf } from '../library/texts'
import { storeWordFile } from '../library/wordFiles'
import { createSandboxData } from '../sandboxData'
import { ago, now } from '../clock'

/**
 * `waiting`: the documents that a user wants to combine into one. `compiled`: the combined documents. `file` is the address of a combined
 * document. The app receives it only when the document is ready.
 */
type Shelf = {
  waiting: (calls.AssemblyFileRow & { docId: string })[]
  compiled: (calls.AssemblyFileRow & { file?: string })[]
}
const shelves = createSandboxData<{ of: Record<string, Shelf>; count: number }>(() => ({
  of: {
    1002: {
      waiting: [],
      compiled: [{ id: 1, docName: '', createtime: ago(6), assemblyUrl: documentPathAbout('创业政策') }],
    },
  },
  count: 10,
}))
const shelfOf = (userId: string | number) => (shelves.of[userId] ??= { waiting: [], compiled: [] })

answer(calls.getResult, ({ keyWord, page }) =>
  findWebDocuments(keyWord, Number(page)).map(({ fileName, textMd5 }) => ({ file_name: fileName, text_md5: textMd5! })),
)
/**
 * `md5Label` is the key of a text. If it begins with "sentence", the text is a single sentence, otherwise a whole document. Visitors can
 * read both, because users share links to them.
 */
answerPublicly(calls.openLibraryFile, ({ md5Label }) => {
  const text = requireFound(textByKey(md5Label), '资料不存在')
  return md5Label.startsWith('sentence')
    ? { html: '', gold: text as calls.DocumentHtml['gold'] }
    : { html: getTextAsHtml(text) }
})
answer(
  calls.downloadFile,
  ({ md5Label }, { origin }) =>
    `${origin}/files/texts/${encodeURIComponent(md5Label)}.docx?Expires=1798000000&Signature=a%2Bb%2Fc%3D`,
)

answer(calls.addPlatformFiles, ({ docInfoDTOList }, { user }) => {
  for (const { docId, docName } of docInfoDTOList)
    shelfOf(user.userId).waiting.push({ id: ++shelves.count, docId, docName, createtime: now() })
})
answer(calls.queryAssembleFileList, (_, { user }) => {
  const { waiting } = shelfOf(user.userId)
  return { records: waiting.slice(0, 20), total: waiting.length }
})
answer(calls.delAssembleByIds, ({ ids }, { user }) => {
  const shelf = shelfOf(user.userId)
  shelf.waiting = shelf.waiting.filter(({ id }) => !sameId(id, ids))
})
/** A combined document is ready when the app loads this list for the second time. */
answerPage(calls.assemblyList, (_, { user, origin }) => {
  const { compiled } = shelfOf(user.userId)
  const rowsBefore = compiled
    .toReversed()
    .map(row => ({ ...row, assemblyUrl: row.assemblyUrl && origin + row.assemblyUrl }))
  for (const row of compiled) row.assemblyUrl ||= row.file
  return rowsBefore
})
answer(calls.writerMergeWordToServe, (_, { user }) => {
  const shelf = shelfOf(user.userId)
  if (!shelf.waiting.length) return new Refusal(4001, '没有待汇编的文档')
  const texts = shelf.waiting.flatMap(({ docId }) => textByKey(docId) ?? [])
  const file = storeWordFile([
    '汇编文档',
    '目录',
    ...texts.map(({ fileName }) => fileName),
    ...texts.flatMap(titleAndLinesOf),
  ])
  shelf.waiting = []
  shelf.compiled.push({ id: ++shelves.count, docName: '汇编文档', createtime: now(), file })
  return new RawAnswer({ code: 200, data: null, message: '正在汇编，请稍后在汇编记录中查看' }) as never
})
