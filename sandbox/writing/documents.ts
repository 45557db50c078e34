// The user's documents and their editors, templates and résumés, and files that users collect from others.
import { extname } from 'node:path'
import { orderBy } from 'es-toolkit'
import { sendSignal } from '@/api/calls/call'
import type { Endpoint } from '@/api/endpoint'
import { aiwritingAdd } from '@/api/messages/assistant'
import * as calls from '@/api/writing/document'
import { sameId, type Id } from '@/utils/text/id'
import { userOf } from '../accounts'
import {
  answer,
  answerPage,
  answerSuccess,
  requireFound,
  requireRow,
  allowVisitors,
  pageOf,
  declarePostEndpoint,
  Refusal,
  matchesSearch,
  type AnswerData,
} from '../answers'
import { storedFiles, type StoredFile } from '../files'
import { getLibraryCategories, textsOfPackage, sortTexts } from '../home/library'
import { linesAfterFirstSentence, textSources } from '../library/texts'
import { storePagePictures, linesOfFile, linesOf, requireReadableLines } from '../library/wordFiles'
import { sendToEditor } from '../sockets'
import { answerDeleteRequest, ownRows, findOwnRow, type OwnedRow } from '../ownRows'
import { createSandboxData } from '../sandboxData'
import { ago, now } from '../clock'

// --- documents ---
interface StoredDocument extends OwnedRow<calls.WritingDocument> {
  /** The text of the document, as HTML. */
  text: string
  /** Whether the user hasn't named the document yet, so that its first line becomes the title. */
  unnamed?: boolean
}
/**
 * `more` is spread last, so its fields win over the defaults. A caller that gives just
 * `createTime` gets the same `updateTime`, so a sample document looks unchanged since it was made.
 */
const document = (id: number, userId: Id, title: string, more: Partial<StoredDocument> = {}): StoredDocument => ({
  id,
  userId,
  title,
  contentType: 2,
  createTime: now(),
  updateTime: more.createTime ?? now(),
  isCollect: false,
  text: '',
  ...more,
})
/** Cleans the HTML of the editors. It keeps photos and plain tags without attributes, and removes all other tags. */
const cleanHtml = (html: string) =>
  html.replace(
    /<(?:(\/?)(p|div|br|b|strong|h2|ul|ol|li|img)\b([^>]*)>|[^<>]*>)?/gi,
    (_, end, tag?: string, more = '') => {
      // Only an img keeps an attribute: its address, if that is in double quotes and begins with
      // http or https.
      const src = tag === 'img' && /\ssrc="(https?:\/\/[^"]+)"/.exec(more as string)?.[1]
      // `tag` is undefined for tags outside the list and for a lone "<" that nothing closes, so
      // both vanish while the text around them stays. A p with a style attribute comes out as a
      // bare p.
      return tag ? `<${end}${tag}${src ? ` alt="照片" src="${src}"` : ''}>` : ''
    },
  )
/**
 * The & must be escaped before the <. In the other order, the & of each new entity would be
 * escaped again and readers would see the entity instead of the character. An empty line gives an
 * empty paragraph.
 */
const paragraphs = (lines: string[]) =>
  lines.map(line => `<p>${line.replace(/&/g, '&amp;').replace(/</g, '&lt;')}</p>`).join('')

/**
 * The list is split at spaces, so a title must not contain one. A title without a dot becomes a
 * document with `contentType` 1.
 */
const sampleTitles =
  '年度工作总结.docx 客户例会纪要.docx 新品发布会主持词 劳动合同（2026版，适用于全日制用工的标准文本）.docx 采购需求说明.docx 季度工作计划.docx 房屋租赁合同.docx'
/**
 * The seven samples get the ids 500 down to 494, and those at index 0 and 5 are collected. `count`
 * starts at the highest id, so the first document that `addDocument` makes gets 501.
 */
const desk = createSandboxData<{ documents: StoredDocument[]; count: number }>(() => ({
  documents: sampleTitles.split(' ').map((title, index) =>
    document(500 - index, 1002, title, {
      createTime: ago(index + 1),
      text: paragraphs(linesAfterFirstSentence(title)),
      isCollect: !(index % 5),
      contentType: title.includes('.') ? 2 : 1,
    }),
  ),
  count: 500,
}))
/**
 * Puts the new document at the front and returns that entry of the list. The counter is raised
 * before use and isn't lowered by a deletion, so ids aren't given out twice.
 */
export function addDocument(userId: Id, title: string, more?: Partial<StoredDocument>) {
  desk.documents.unshift(document(++desk.count, userId, title, more))
  return desk.documents[0]!
}
export const documentOf = (userId: Id, id: Id) => findOwnRow(desk.documents, id, { userId })
/**
 * Leaves out the text and reports its length in UTF-8 bytes instead, tags included. A paragraph
 * with two Chinese characters has a size of 13: 6 bytes for the characters and 7 for the p tags.
 */
const documentRecord = ({ text, ...document }: StoredDocument): calls.WritingDocument => ({
  ...document,
  size: Buffer.byteLength(text),
})
// Both lists share one handler and differ in the last condition: the second one also requires
// `isCollect`. The sorting makes a new array, so the stored order stays as it is.
for (const endpoint of [calls.getAiwritingList, calls.getcollectList])
  answerPage(endpoint, (body, { user }) =>
    orderBy(ownRows(desk.documents, user), ['updateTime'], ['desc'])
      .filter(
        ({ title, isCollect }) => matchesSearch(body.title, title) && (endpoint !== calls.getcollectList || isCollect),
      )
      .map(documentRecord),
  )

/**
 * Handles the requests to an endpoint that changes one of the user's documents. `run` changes the document and returns the data of the
 * response.
 */
const answerDocumentChange = <Body extends { id: Id }, Data>(
  endpoint: Endpoint<Body, Data>,
  run: (document: StoredDocument, body: Body) => AnswerData<Data>,
) => answer(endpoint, (body, { user }) => run(requireFound(documentOf(user.userId, body.id), '文档不存在'), body))
// Clearing `unnamed` keeps the next save in the editor from replacing the chosen title with the
// first line. `updateTime` stays, so renaming doesn't move the document in the lists.
answerDocumentChange(
  calls.wordUpdate,
  (document, { title }) => Object.assign(document, { title, unnamed: false }).title,
)
// The request carries no target state, so calling this twice restores the first state.
answerDocumentChange(calls.isCollect, document => {
  document.isCollect = !document.isCollect
})
// The copy gets its own id and times and isn't collected. `unnamed` isn't passed on either, so a
// copy keeps its title even if the source was still unnamed.
answerDocumentChange(calls.wordCopy, ({ userId, title, contentType, text }) => {
  addDocument(userId, title, { contentType, text })
})
answerDeleteRequest(calls.wordDel, () => desk.documents)
answerSuccess(calls.syncCloud)
answer(aiwritingAdd, ({ title, content = '' }, { user }) => {
  // Content with a tag is cleaned as HTML; other content becomes one paragraph per line. Missing
  // content gives a single empty paragraph.
  const text = /<\w+/.test(content) ? cleanHtml(content) : paragraphs(content.split('\n'))
  return { id: addDocument(user.userId, title, { contentType: 1, text }).id }
})
answer(calls.openUrl, ({ title, url }, { user }) => {
  // The arguments are evaluated before `addDocument` runs, so a file that is refused here leaves
  // no document behind and uses up no id.
  const { id, createTime } = addDocument(user.userId, title, {
    text: paragraphs(requireReadableLines(linesOfFile(url), '无法解析')),
  })
  return { id, title, createTime }
})
/** The app and the import page of the editors upload documents to this endpoint. */
export const openDocument = declarePostEndpoint<{ file: StoredFile }, calls.WritingDocument>(
  '/inkvaleapi/aiwriting/openDocument',
)
answer(openDocument, ({ file: { name = '', bytes } }, { user }) => {
  // A name without the ending .doc or .docx yields an empty list without its bytes being parsed.
  // The check ignores case, so "A.DOCX" is read.
  const lines = requireReadableLines(/\.docx?$/i.test(name) ? linesOf(bytes) : [], '无法解析')
  return documentRecord(addDocument(user.userId, name, { text: paragraphs(lines) }))
})
/** Saves what the user writes in an editor. A new document is created when he types its first letter. */
answer(
  declarePostEndpoint<{ id?: Id; text: string; contentType: Id }, { id: Id; title: string }>('/sandbox/office'),
  ({ id, text, contentType }, { user }) => {
    // The editor posts a URL-encoded form, in which numbers arrive as text, hence the conversion
    // before the comparison.
    const isWriting = Number(contentType) === 1
    // The editor sends an empty id until its first save is answered. Such a save creates the
    // document; later ones find it by the id returned below.
    const document = id
      ? documentOf(user.userId, id)
      : addDocument(user.userId, '', { contentType: isWriting ? 1 : 2, unnamed: true })
    // An id that isn't found among the user's documents is refused instead of starting a new
    // document, which would silently split the text in two.
    if (!document) return new Refusal(4001, '文档不存在')
    Object.assign(document, { text: cleanHtml(text), updateTime: now() })
    if (document.unnamed) {
      // Block tags become line breaks, other tags disappear, and entities and dots become spaces.
      // Trimming comes before splitting, so that blank lines at the start don't yield an empty
      // title. "Plan v1.2" in the first paragraph gives "Plan v1 2".
      const [first] = text
        .replace(/<\/?(p|div|br|li|h2)\b[^>]*>/g, '\n')
        .replace(/<[^>]*>/g, '')
        .replace(/&\w+;|\./g, ' ')
        .trim()
        .split('\n')
      // `unnamed` stays set, so the title follows the first line with each save until the user
      // renames the document. Text without any words gets the fallback name.
      document.title = `${first!.slice(0, 20) || '文字文档'}${isWriting ? '' : '.docx'}`
    }
    return { id: document.id, title: document.title }
  },
)
answer(sendSignal, ({ receiver, sender, content }, { user }) => {
  // The slash belongs to the comparison: without it, user 100 would also match the sender
  // "1002/2".
  if (!sender.startsWith(`${user.userId}/`)) return new Refusal(4001, '发送人不符')
  sendToEditor(receiver, { receiver, sender, action: 0, content })
})

// --- templates ---
/** Types of templates, each with the types below it or with its templates. */
interface Branch {
  /**
   * An array marks the lowest level and holds the names of templates. A key may carry its
   * `labelId` after a slash.
   */
  [type: string]: Branch | string[]
}
/**
 * Types without an id of their own get the parent's id plus their position: 会议通知 is
 * MBgongwxz00001-0-0-0. Inserting a type therefore shifts the ids of those after it. Types are
 * matched by the beginning of their ids, so a branch should have at most ten types, as "-1" also
 * begins "-10".
 */
const tree: Branch = {
  '公文写作/MBgongwxz00001': {
    党政公文: {
      通知: {
        会议通知: ['关于召开年度工作会议的通知'],
        放假通知: ['关于元旦放假安排的通知'],
        任免通知: ['关于干部任免的通知'],
      },
      报告: ['调研情况报告'],
      请示: ['关于增加工作经费的请示'],
    },
    事务文书: { 计划: ['季度工作计划'], 总结: ['年度工作总结'] },
    讲话稿: ['年会致辞'],
  },
  '法律合同/MBhetxy00001': {
    劳动合同: ['劳动合同（全日制）', '实习协议'],
    租赁合同: ['房屋租赁合同', '车位租赁合同'],
    买卖合同: ['货物买卖合同'],
  },
  '法律文书/MBfalws00001': { 起诉状: ['民事起诉状'], 答辩状: ['民事答辩状'] },
  '活动策划/MBhuodch00001': ['迎新晚会策划方案', '社区公益集市方案'],
  '大学生类/MBdaxsl00001': {
    社会实践: ['暑期社会实践报告'],
    求职信: ['应届毕业生求职信'],
    简历: '应届毕业生 财务岗位 产品经理 设计师 教师 销售岗位 程序员 行政文员 护士'
      .split(' ')
      .map(profession => `${profession}简历模板`),
  },
  '文秘专用/MBwenmzy00001': ['办公用品领用登记表'],
  '商业计划书/MBshangyjhs00001': ['咖啡店商业计划书'],
}
/** All types of templates in one list. `under` is the `labelId` of the parent type. */
const types: (calls.LibraryCategory & { under: string })[] = []
const templates: (calls.LibraryText & { label: string })[] = []
/**
 * The position in the list determines all sample values. The age runs from 0 to 16, so the
 * templates at index 0 and 17 count as new. `hot` lies between 165 and 940; index 4 gives 28 % 26
 * = 2 and so 940 - 62 = 878. Names with 表 get no picture, which `resumes` relies on: a résumé's
 * name must not contain that character.
 */
function addTemplate(fileName: string, label: string) {
  const index = templates.length
  const createTime = ago((index * 5) % 17)
  templates.push({
    textMd5: `template${index}`,
    bizid: index,
    dataType: 'MB',
    topUserType: 1,
    tyxTopicId: 1,
    fileName,
    nodeText: `${fileName}的常用写法，<b>下划线处</b>按实际情况填写。`,
    hot: 940 - ((index * 7) % 26) * 31,
    createTime,
    publishTime: createTime.slice(0, 10),
    ...(!fileName.includes('表') && { tyxWordToImageS: [{ fileUrl: `/sheets/${encodeURIComponent(fileName)}.svg` }] }),
    label,
  })
}
/**
 * Walks the tree depth first, so a parent stands before its children in `types`. The `labelId` of
 * a type is handed down as `under` to its subtypes, or as `label` to its templates.
 */
function addTypes(branch: Branch, under: string) {
  Object.entries(branch).forEach(([key, children], index) => {
    const [conName, labelId = `${under}-${index}`] = key.split('/') as [string, string?]
    const isLast = Array.isArray(children)
    types.push({ id: types.length + 1, parentId: 3, conName, labelId, addNum: 0, isLeaf: isLast ? 1 : 0, under })
    if (isLast) children.forEach(name => addTemplate(name, labelId))
    else addTypes(children, labelId)
  })
}
// This has to run after `types` and `templates` are declared and before `resumes` reads them.
addTypes(tree, '')
const isNew = ({ createTime }: calls.LibraryText) => createTime!.slice(0, 10) === now().slice(0, 10)

/**
 * Résumés take these by position, so there must be at least as many styles as résumés.
 */
const STYLES = '标准表格 表格 活泼明朗 简约优雅 时尚个性 水墨古风 唯美淡雅 文艺清新 稳重大气 艺术气质'.split(' ')
const resumes = () =>
  templates
    .filter(({ fileName }) => fileName.includes('简历'))
    .map(({ fileName, textMd5, createTime, tyxWordToImageS }, index) => ({
      title: fileName.replace('模板', ''),
      url: `/files/texts/${textMd5}.docx`,
      coverUrl: `/files${tyxWordToImageS![0]!.fileUrl}`,
      publishTime: createTime!,
      type: STYLES[index],
    }))
const shelf = createSandboxData(() => ({ types, templates, resumes: resumes() }))
// All types of this tree have `parentId` 3; another parent leads to the library's categories.
// `addNum` compares the beginnings of ids, so a type also counts the new templates of its
// subtypes.
answer(calls.libraryTypeHierarchy, ({ parentId, labelId }) =>
  parentId && Number(parentId) !== 3
    ? getLibraryCategories()
    : shelf.types
        .filter(({ under }) => under === labelId)
        .map(type => ({
          ...type,
          addNum: shelf.templates.filter(one => one.label.startsWith(type.labelId) && isNew(one)).length,
        })),
)
textSources.push(() => shelf.templates)
answerPage(calls.libraryTemplate, ({ labelId, keyword, todayUpdate, orderByHot, field, sort }) => {
  const packageTemplates = textsOfPackage(labelId)
  // The fallback to the label applies only if `textsOfPackage` returns nothing. If it returns a
  // list, a template outside it stays excluded. `todayUpdate` is converted because the text "0"
  // would count as true.
  const found = shelf.templates.filter(
    template =>
      (packageTemplates?.includes(template) ?? template.label.startsWith(labelId)) &&
      matchesSearch(keyword, template.fileName) &&
      (!Number(todayUpdate) || isNew(template)),
  )
  return sortTexts(found, { field: orderByHot ? 'hot' : field, sort })
})
allowVisitors(calls.libraryTypeHierarchy, calls.libraryTemplate)
// The part before the slash is the `textMd5` of the template, so "template4/x" leads to
// template4.docx.
answer(calls.openTemplateFile, ({ md5Label }, { origin }) => ({
  ossUrl: `${origin}/files/texts/${md5Label.split('/')[0]}.docx`,
}))
answerPage(calls.resume, body =>
  shelf.resumes.filter(({ title, type }) => matchesSearch(body.title, title) && (!body.type || type === body.type)),
)
allowVisitors(calls.resume)
answer(calls.wordConvertPicture, ({ url }) => storePagePictures(requireReadableLines(linesOfFile(url))))

// --- collecting files from other users ---
/** A file that a user has submitted to another user. `folder` is the id of the folder in which the other user collects such files. */
const submission = (id: number, folder: Id, userId: Id, fileTitle: string, url = `/files/word/${fileTitle}`) => ({
  id,
  folder,
  userId,
  fileTitle,
  url,
  createTime: now(),
})
/**
 * Folders and files draw their ids from the same counter, which starts above all sample ids. The
 * first new entry gets 101, whichever kind it is.
 */
const collections = createSandboxData(() => ({
  folders: [
    { id: 71, userId: 1002, fileTitle: '年度评优申报材料', endTime: `${ago(-21).slice(0, 10)} 18:00:00` },
    { id: 72, userId: 1002, fileTitle: '通讯录信息收集', endTime: '' },
  ] as OwnedRow<calls.CollectionFolder>[],
  files: [submission(1, 71, 1003, '周慕云-申报表.docx'), submission(2, 71, 1002, '个人事迹.docx')],
  count: 100,
}))
const filesIn = ({ id }: calls.CollectionFolder) => collections.files.filter(({ folder }) => sameId(folder, id))
const GONE = new Refusal(4001, '收集不存在或已删除')

// With an id, the folder must be the user's own. A new folder enters the list before it has a
// title; the assignment below completes that same object.
answer(calls.addorUpdateFolder, ({ id, fileTitle, endTime }, { user: { userId } }) => {
  const folder = id
    ? requireRow(ownRows(collections.folders, { userId }), id, GONE)
    : { id: ++collections.count, userId }
  if (!id) collections.folders.unshift(folder as OwnedRow<calls.CollectionFolder>)
  return Object.assign(folder, { fileTitle, endTime })
})
answer(calls.collectionFileList, ({ fileTitle }, { user }) =>
  pageOf(
    ownRows(collections.folders, user).filter(folder => matchesSearch(fileTitle, folder.fileTitle)),
    { limit: -1 },
  ),
)
answer(calls.getFolderById, ({ id }, { user }) => {
  const folder = requireRow(ownRows(collections.folders, user), id, GONE)
  return { ...folder, fileList: filesIn(folder) }
})
// The caller is usually not the owner, so the search covers all folders, but the list contains
// just the files that the caller has submitted. The owner's view is `getFolderById`.
answer(calls.getFolderBySubmitUserId, ({ id }, { user }) => {
  const folder = requireRow(collections.folders, id, GONE)
  return { ...folder, nickname: userOf(folder.userId)?.nickName, fileList: ownRows(filesIn(folder), user) }
})
answerDeleteRequest(calls.delFolderById, () => collections.folders)
answerDeleteRequest(calls.delFileById, () => collections.files)
/**
 * Sends a file to a user who collects files from others (文件收集). The deadline isn't checked, so a file that was chosen in time is accepted
 * even if its upload ends later.
 */
export const addFileUrls = declarePostEndpoint<{ id: Id; fileTitle: string; file: StoredFile }>(
  '/inkvaleapi/aiwritingcollection/addFileUrls',
)
answer(addFileUrls, ({ id, fileTitle, file }, { user, origin }) => {
  if (!collections.folders.some(folder => sameId(folder.id, id))) return GONE
  // The raised counter names the stored file and is also the id of the submission below. A title
  // ending in .docx gives uploads/collected-101.docx; one without an extension gives a key without
  // one.
  const key = `uploads/collected-${++collections.count}${extname(fileTitle)}`
  storedFiles.set(key, file)
  collections.files.unshift(submission(collections.count, id, user.userId, fileTitle, `${origin}/oss/${key}`))
})
