// the user's documents and their editors, templates and résumés, files that others hand in
import { sendSignal } from '@/api/calls/call'
import type { Endpoint } from '@/api/endpoint'
import { aiwritingAdd } from '@/api/messages/assistant'
import {
  type CollectionFolder,
  type LibraryCategory,
  type LibraryText,
  type WritingDocument,
  addorUpdateFolder,
  collectionFileList,
  delFileById,
  delFolderById,
  getAiwritingList,
  getFolderById,
  getFolderBySubmitUserId,
  getcollectList,
  isCollect,
  libraryTemplate,
  libraryTypeHierarchy,
  openTemplateFile,
  openUrl,
  resume,
  syncCloud,
  wordConvertPicture,
  wordCopy,
  wordDel,
  wordUpdate,
} from '@/api/writing/document'
import { sameId, type Id } from '@/utils/text/id'
import { userOf } from '../accounts'
import { answer, done, open, pageOf, Refusal } from '../answers'
import { objects, type StoredFile } from '../files'
import { libraryCategories, packageTexts } from '../home/library'
import { shelves } from '../library/texts'
import { relay } from '../sockets'
import { world } from '../world'
import { ago } from '../clock'

const time = (daysAgo = 0) => ago(daysAgo)
const post = <Body, Data = null>(path: string) => ({ method: 'POST', path }) as unknown as Endpoint<Body, Data>

// --- documents ---
interface Kept extends WritingDocument {
  owner: Id
  text: string
}
const titles = [
  '年度工作总结.docx',
  '报告.doc',
  '报告#2.docx',
  '新品发布会主持词',
  '劳动合同（2026版，适用于全日制用工的标准文本）.docx',
  '会议纪要',
  '采购需求说明.docx',
]
const document = (id: number, owner: Id, title: string, more: Partial<Kept> = {}): Kept => ({
  id,
  owner,
  title,
  contentType: 2,
  size: 1536,
  createTime: time(),
  updateTime: time(),
  isCollect: false,
  text: '',
  ...more,
})
const desk = world<{ documents: Kept[]; count: number }>({
  full: () => ({
    documents: Array.from({ length: 25 }, (_, index) =>
      document(500 - index, 1002, titles[index] ?? `第${index - 6}周周报.docx`, {
        contentType: index === 3 ? 1 : 2,
        size: [48230, 1536, 1048576, undefined, 999_600, 0][index] ?? 20480 + index * 731,
        createTime: time(index + 1),
        updateTime: time(index),
        isCollect: index % 6 === 0,
      }),
    ),
    count: 500,
  }),
  empty: () => ({ documents: [], count: 500 }),
})
function add(owner: Id, title: string, more?: Partial<Kept>) {
  desk.documents.unshift(document(++desk.count, owner, title, more))
  return desk.documents[0]!
}
export const documentOf = (owner: Id, id: Id) =>
  desk.documents.find(document => sameId(document.id, id) && sameId(document.owner, owner))
const shown = ({ owner: _owner, text: _text, ...document }: Kept): WritingDocument => document

const listed = (starred: boolean) => (body: { page: number; limit: number; title: string }, owner: Id) =>
  pageOf(
    desk.documents
      .filter(document => sameId(document.owner, owner) && (!starred || document.isCollect))
      .filter(({ title }) => title.includes(body.title))
      .map(shown),
    body,
  )
answer(getAiwritingList, (body, { user }) => listed(false)(body, user.userId))
answer(getcollectList, (body, { user }) => listed(true)(body, user.userId))

/** What one does with a document of one's own. */
const change = <Body extends { id: Id }, Data>(
  endpoint: Endpoint<Body, Data>,
  act: (document: Kept, body: Body) => Data,
) =>
  answer(endpoint, (body, { user }) => {
    const document = documentOf(user.userId, body.id)
    return document ? act(document, body) : new Refusal(4001, '文档不存在')
  })
change(wordUpdate, (document, { title }) => (document.title = title))
change(isCollect, document => {
  document.isCollect = !document.isCollect
  return null
})
change(wordCopy, ({ owner, title, contentType, size, text }) => {
  add(owner, title, { contentType, size, text })
  return null
})
change(wordDel, gone => {
  desk.documents = desk.documents.filter(document => document !== gone)
  return null
})
done(syncCloud)
answer(aiwritingAdd, ({ title }, { user }) => ({ id: add(user.userId, title, { contentType: 1 }).id }))
answer(openUrl, ({ title }, { user }) => {
  const { id, createTime } = add(user.userId, title)
  return { id, title, createTime }
})
/** The app and the import page of the office post files here. */
export const openDocument = post<{ file: StoredFile }, WritingDocument>('/inkvaleapi/aiwriting/openDocument')
answer(openDocument, ({ file }, { user }) =>
  /\.docx?$/.test(file.name ?? '')
    ? shown(add(user.userId, file.name!, { size: file.bytes.length }))
    : new Refusal(4001, '无法解析'),
)
/** The editors of the office keep what one writes. */
change(post<{ id: Id; text: string }>('/sandbox/office'), (document, { text }) => {
  document.text = text
  return null
})
answer(sendSignal, ({ receiver, sender, content }, { user }) => {
  if (!sender.startsWith(`${user.userId}/`)) return new Refusal(4001, '发送人不符')
  relay(receiver, { receiver, sender, action: 0, content })
  return null
})

// --- templates ---
const tree: Record<string, Record<string, Record<string, string[]>>> = {
  '公文写作/MBgongwxz00001': {
    党政公文: { 通知: ['会议通知', '放假通知', '任免通知'], 报告: [], 请示: [] },
    事务文书: { 计划: [], 总结: [] },
    讲话稿: {},
  },
  '法律合同/MBhetxy00001': { 劳动合同: {}, 租赁合同: {}, 买卖合同: {} },
  '法律文书/MBfalws00001': { 起诉状: {}, 答辩状: {} },
  '活动策划/MBhuodch00001': {},
  '大学生类/MBdaxsl00001': { 社会实践: {}, 求职信: {} },
  '文秘专用/MBwenmzy00001': {},
  '商业计划书/MBshangyjhs00001': {},
}
const types: (LibraryCategory & { under: string })[] = []
function grow(branch: object | string[], under: string) {
  const names = Array.isArray(branch) ? branch : Object.keys(branch)
  names.forEach((key: string, index) => {
    const [conName, labelId = `${under}-${index}`] = key.split('/') as [string, string?]
    const below = Array.isArray(branch) ? [] : (branch as Record<string, object>)[key]!
    const isLeaf = Object.keys(below).length ? 0 : 1
    types.push({ id: types.length + 1, parentId: 3, conName, labelId, addNum: (index * 5) % 8, isLeaf, under })
    grow(below, labelId)
  })
}
grow(tree, '')

const names = ['关于召开年度工作会议的通知', '房屋租赁合同', '民事起诉状', '迎新晚会策划方案', '办公用品领用登记表']
const templates = Array.from({ length: 45 }, (_, index): LibraryText & { label: string } => ({
  textMd5: `template${index}`,
  bizid: index,
  dataType: 'MB',
  topUserType: 1,
  tyxTopicId: 1,
  fileName: index < 5 ? names[index]! : `${names[index % 5]}（${Math.floor(index / 5) + 1}）`,
  nodeText: `${names[index % 5]}的常用写法，<b>下划线处</b>按实际情况填写。`,
  hot: 940 - index * 17,
  createTime: `2026-11-${String(28 - (index % 27)).padStart(2, '0')} 09:30:00`,
  publishTime: `2026-11-${String(28 - (index % 27)).padStart(2, '0')}`,
  ...(index % 5 !== 4 && { tyxWordToImageS: [0, 1, 2].map(page => ({ fileUrl: `/sheets/${index + page}.svg` })) }),
  label: types[index % types.length]!.labelId,
}))
const resumes = ['应届毕业生', '财务岗位', '产品经理', '设计师', '教师', '销售岗位'].map((who, index) => ({
  ...templates[index]!,
  textMd5: `resume${index}`,
  fileName: `${who}简历模板`,
  nodeText: '个人信息、教育经历、工作经历与自我评价，按重要程度排列，一页写完。',
  hot: 20 - index,
  createTime: `2026-09-${String(20 - index)} 09:30:00`,
  label: 'MBdaxsl00001-1',
}))
const shelf = world({
  full: () => ({ types, templates: [...templates, ...resumes], resumes: 24 }),
  empty: () => ({ types: [] as typeof types, templates: [] as typeof templates, resumes: 0 }),
})
answer(libraryTypeHierarchy, ({ parentId, labelId }) =>
  parentId && Number(parentId) !== 3
    ? libraryCategories()
    : shelf.types.filter(({ under }) => under === labelId).map(({ under: _, ...type }) => type),
)
shelves.push(() => shelf.templates)
answer(libraryTemplate, body => {
  const packed = packageTexts(body.labelId)
  const by = (text: LibraryText) => (body.field === 'hot' ? text.hot! : Date.parse(text.createTime!))
  return pageOf(
    shelf.templates
      .filter(
        template =>
          (packed?.includes(template) ?? template.label.startsWith(body.labelId)) &&
          template.fileName.includes(body.keyword),
      )
      .filter((_, index) => !Number(body.todayUpdate) || index < 2)
      .sort((a, b) => (by(a) - by(b)) * (body.sort === 'ASC' ? 1 : -1))
      .map(({ label: _, ...text }) => text),
    body,
  )
})
open(libraryTypeHierarchy, libraryTemplate)
answer(openTemplateFile, ({ md5Label }, { origin }) => ({ ossUrl: `${origin}/files/texts/${md5Label}.docx` }))
answer(resume, body => {
  const styles = ['标准表格', '简约优雅', '活泼明朗']
  const all = Array.from({ length: shelf.resumes }, (_, index) => ({
    title: `${styles[index % 3]}简历${Math.floor(index / 3) + 1}`,
    url: `/files/word/resume${index}.docx`,
    coverUrl: `/files/sheets/${index}.svg`,
    publishTime: '2026-10-20 10:00:00',
    type: styles[index % 3]!,
  }))
  return pageOf(
    all
      .filter(({ title, type }) => title.includes(body.title ?? '') && (!body.type || type === body.type))
      .map(({ type: _, ...row }) => row),
    body,
  )
})
open(resume)
answer(wordConvertPicture, ({ url }) => [0, 1].map(page => `/files/sheets/${url.length + page}.svg`))

// --- collections ---
interface Submission {
  id: number
  url: string
  fileTitle: string
  createTime: string
  by: Id
}
interface Collection extends CollectionFolder {
  owner: Id
  files: Submission[]
}
const submission = (id: number, fileTitle: string, by: Id): Submission => ({
  id,
  fileTitle,
  by,
  url: '/files/word/sample.docx',
  createTime: time(1),
})
const collections = world<{ folders: Collection[]; count: number }>({
  full: () => ({
    folders: [
      {
        id: 71,
        owner: 1002,
        fileTitle: '年度评优申报材料',
        endTime: '2027-01-15 18:00:00',
        files: [submission(1, '周慕云-申报表.docx', 1003), submission(2, '个人事迹.docx', 1002)],
      },
      { id: 72, owner: 1002, fileTitle: '通讯录信息收集', endTime: '', files: [] },
    ],
    count: 100,
  }),
  empty: () => ({ folders: [], count: 100 }),
})
const file = ({ by: _, ...rest }: Submission) => rest
const folderOf = (id: Id) => collections.folders.find(folder => sameId(folder.id, id))
const bare = ({ id, fileTitle, endTime }: Collection): CollectionFolder => ({ id, fileTitle, endTime })
const GONE = new Refusal(4001, '收集不存在或已删除')

answer(addorUpdateFolder, ({ id, fileTitle, endTime }, { user }) => {
  if (!id) {
    const folder = { id: ++collections.count, owner: user.userId, fileTitle, endTime, files: [] }
    collections.folders.unshift(folder)
    return bare(folder)
  }
  const folder = folderOf(id)
  if (!folder || !sameId(folder.owner, user.userId)) return GONE
  return bare(Object.assign(folder, { fileTitle, endTime }))
})
answer(collectionFileList, ({ fileTitle }, { user }) => {
  const data = collections.folders
    .filter(folder => sameId(folder.owner, user.userId) && folder.fileTitle.includes(fileTitle))
    .map(bare)
  return { data, total: data.length }
})
answer(getFolderById, ({ id }, { user }) => {
  const folder = folderOf(id)
  return folder && sameId(folder.owner, user.userId) ? { ...bare(folder), fileList: folder.files.map(file) } : GONE
})
answer(getFolderBySubmitUserId, ({ id }, { user }) => {
  const folder = folderOf(id)
  if (!folder) return GONE
  return {
    ...bare(folder),
    nickname: userOf(folder.owner)?.nickName,
    fileList: folder.files.filter(({ by }) => sameId(by, user.userId)).map(file),
  }
})
answer(delFolderById, ({ id }, { user }) => {
  collections.folders = collections.folders.filter(
    folder => !sameId(folder.id, id) || !sameId(folder.owner, user.userId),
  )
  return null
})
answer(delFileById, ({ id }, { user }) => {
  collections.folders.forEach(folder => {
    folder.files = folder.files.filter(row => !sameId(row.id, id) || !sameId(row.by, user.userId))
  })
  return null
})
/** What was picked in time is taken after the deadline, too. */
export const addFileUrls = post<{ id: Id; fileTitle: string; file: StoredFile }>(
  '/inkvaleapi/aiwritingcollection/addFileUrls',
)
answer(addFileUrls, ({ id, fileTitle, file }, { user, origin }) => {
  const folder = folderOf(id)
  if (!folder) return GONE
  const key = `uploads/collected-${++collections.count}`
  objects.set(key, file)
  folder.files.unshift({
    ...submission(collections.count, fileTitle, user.userId),
    url: `${origin}/oss/${key}`,
    createTime: time(),
  })
  return null
})
