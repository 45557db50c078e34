// texts of the library, documents found on the web, and several of them compiled into one
import dayjs from 'dayjs'
import {
  type AssemblyFileRow,
  addPlatformFiles,
  assemblyList,
  delAssembleByIds,
  downloadFile,
  getResult,
  openLibraryFile,
  queryAssembleFileList,
  writerMergeWordToServe,
} from '@/api/messages/assistant'
import { sameId } from '@/utils/text/id'
import { answer, pageOf, Refusal, Whole } from '../answers'
import { world } from '../world'

type Shelf = { waiting: AssemblyFileRow[]; compiled: AssemblyFileRow[] }
const shelves = world<{ of: Record<string, Shelf>; count: number }>({
  full: () => ({
    of: {
      1002: {
        waiting: [],
        compiled: [{ id: 1, docName: '', createtime: '2026-12-18 09:30:00', assemblyUrl: '/files/word/sample.docx' }],
      },
    },
    count: 10,
  }),
  empty: () => ({ of: {}, count: 10 }),
})
const shelfOf = (userId: string | number) => (shelves.of[userId] ??= { waiting: [], compiled: [] })

/** Three documents a page, two pages. */
export const foundFor = (word: string, page: number): [name: string, md5: string][] =>
  page > 2
    ? []
    : ['实施办法', '工作方案', '政策解读'].map((ending, index) => [
        `${word}${ending}${page > 1 ? '（续）' : ''}`,
        `found-${encodeURIComponent(word)}-${page}-${index}`,
      ])
answer(getResult, ({ keyWord, page }) =>
  foundFor(keyWord, Number(page)).map(([file_name, text_md5]) => ({ file_name, text_md5 })),
)
/** Of the library's texts the second is an excerpt, the third a PDF; the fourth is gone. */
answer(openLibraryFile, ({ md5Label }, { origin }) =>
  md5Label === 'text1'
    ? {
        html: '',
        gold: {
          fileName: '优化营商环境若干措施',
          origin: '政策法规司',
          publishTime: '2026-11-27',
          nodeText: '<p>围绕市场准入、要素保障与政务服务，提出二十条具体举措。</p>',
        },
      }
    : md5Label === 'text2'
      ? { html: '', pdf: `${origin}/files/word/sample.pdf` }
      : md5Label && md5Label !== 'text3'
        ? {
            html: `<h2>${md5Label.startsWith('law') ? '中华人民共和国民法典' : '资料正文'}</h2><p>为了规范管理、提高效率，结合实际制定本文件。</p><p>各单位应当按照职责分工，认真组织实施。</p>`,
          }
        : new Refusal(4001, '资料不存在'),
)
answer(downloadFile, (_, { origin }) => `${origin}/files/word/sample.docx?Expires=1798000000&Signature=a%2Bb%2Fc%3D`)

answer(addPlatformFiles, ({ docInfoDTOList }, { user }) => {
  const createtime = dayjs().format('YYYY-MM-DD HH:mm:ss')
  shelfOf(user.userId).waiting.push(
    ...docInfoDTOList.map(({ docName }) => ({ id: ++shelves.count, docName, createtime })),
  )
  return null
})
answer(queryAssembleFileList, (_, { user }) => {
  const { waiting } = shelfOf(user.userId)
  return { records: waiting.slice(0, 20), total: waiting.length }
})
answer(delAssembleByIds, ({ ids }, { user }) => {
  const shelf = shelfOf(user.userId)
  shelf.waiting = shelf.waiting.filter(({ id }) => !sameId(id, ids))
  return null
})
/** Who looks at the records a second time finds the document ready. */
answer(assemblyList, (query, { user, origin }) => {
  const { compiled } = shelfOf(user.userId)
  const page = pageOf(
    compiled.toReversed().map(row => ({ ...row, assemblyUrl: row.assemblyUrl && origin + row.assemblyUrl })),
    query,
  )
  compiled.forEach(row => {
    row.assemblyUrl ||= '/files/word/sample.docx'
  })
  return page
})
answer(writerMergeWordToServe, (_, { user }) => {
  const shelf = shelfOf(user.userId)
  if (!shelf.waiting.length) return new Refusal(4001, '没有待汇编的文档')
  shelf.waiting = []
  shelf.compiled.push({
    id: ++shelves.count,
    docName: '汇编文档',
    createtime: dayjs().format('YYYY-MM-DD HH:mm:ss'),
  })
  return new Whole({ code: 200, data: null, message: '正在汇编，请稍后在汇编记录中查看' }) as never
})
