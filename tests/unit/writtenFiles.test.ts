import { expect, test } from 'vitest'
import { downloadDocx } from '@/api/calls/recording'
import { addPlatformFiles, assemblyList, getResult, writerMergeWordToServe } from '@/api/messages/assistant'
import { verifyPremium, verifyPremiumDocument } from '@/api/writing/document'
import { getDocumentResolution, getReferenceDetailsById } from '@/api/writing/briefcase'
import {
  batchScan,
  imagesToPdf,
  pdfocrAdd,
  pdfocrConversion,
  pdfocrConversionPage,
  pdfocrFilePage,
  pdfocrFindResult,
} from '@/api/writing/documentTools'
import { createPPTTask, getPPTLogById } from '@/api/writing/ppt'
import { verifyPremiumHistory } from '@/api/writing/proofreading'
import { generateArticle, getWritingTypeLogList } from '@/api/writing/thesis'
import { DocumentLayout, wordTypeSettingBatch } from '@/api/writing/typesetting'
import { makeDocument, makeWordFile } from '../../sandbox/drawings/documents'
import { storedFiles } from '../../sandbox/files'
import { titledTextAbout } from '../../sandbox/library/texts'
import { linesOf } from '../../sandbox/library/wordFiles'
import { backgroundJobs } from '../../sandbox/backgroundJobs'
import { startSandbox } from '../../sandbox/server'
import { addPoints } from '../../sandbox/studio/credits'

test.each([
  ['帮我写年终总结', '年终总结', '回顾年终工作'],
  ['我想写年会发言稿', '年会发言稿', '一起谈谈年会'],
  ['写个人工作总结', '个人工作总结', '回顾个人工作'],
  ['下周五开安全会，帮我写个通知', '下周五开安全会通知', '下周五开安全会'],
  ['帮我写篇演讲稿，主题是诚信，800字左右', '诚信演讲稿', '一起谈谈诚信'],
  ['定制写一篇读书笔记', '读书笔记', '读完这本书'],
  ['写一首关于秋天的诗', '秋天的诗', '秋天来的时候'],
  ['写字楼租赁合同', '写字楼租赁合同', '就写字楼租赁事项'],
])('for the request "%s" the assistant writes a text with the title "%s"', (wish, title, expectedText) => {
  expect(titledTextAbout(wish)[0]).toBe(title)
  expect(titledTextAbout(wish).join()).toContain(expectedText)
})

test('a table from another program keeps its columns and dates', () => {
  const index: Buffer[] = []
  let bytes = Buffer.alloc(0)
  for (const [name, text] of Object.entries({
    'xl/styles.xml': '<cellXfs><xf numFmtId="0"/><xf numFmtId="14"/></cellXfs>',
    'xl/sharedStrings.xml': '<si><t>&#24352;&#19977;</t></si>',
    'xl/worksheets/sheet1.xml':
      '<row><c r="A1" t="s"><v>0</v></c><c r="B1" s="1"/><c r="D1" s="1"><v>46082</v></c><c r="E1"><f t="shared" si="0">A1*2</f><v>7</v></c></row>',
  })) {
    const [entry, start] = [Buffer.alloc(46), Buffer.alloc(30)]
    entry.write('PK\x01\x02')
    entry.writeUInt32LE(text.length, 20)
    entry.writeUInt16LE(name.length, 28)
    entry.writeUInt32LE(bytes.length, 42)
    index.push(entry, Buffer.from(name))
    bytes = Buffer.concat([bytes, start, Buffer.from(text)])
  }
  expect(linesOf(Buffer.concat([bytes, ...index]))).toEqual(['张三｜｜｜2026-03-01｜7'])
})

test('each created file contains the right text, in the format that was ordered', async () => {
  const sandbox = await startSandbox()
  backgroundJobs.rounds = 0
  addPoints(1002, 1000, '积分充值')
  const call = async <Data>({ method, path }: { method: string; path: string }, body: object = {}) => {
    const isGet = method === 'GET'
    const query = isGet ? `?${new URLSearchParams(body as Record<string, string>)}` : ''
    const headers = { authorization: 'bearer buyer', 'content-type': 'application/json' }
    const answer = await fetch(new URL(path, sandbox.origin) + query, {
      method,
      headers,
      body: isGet ? undefined : JSON.stringify(body),
    })
    return ((await answer.json()) as { data: Data }).data
  }
  const bytes = async (url: string) => Buffer.from(await (await fetch(new URL(url, sandbox.origin))).arrayBuffer())
  const text = async (url: string) => linesOf(await bytes(url)).join('\n')
  const page = { page: 1, limit: 20 }
  const upload = `${sandbox.origin}/oss/uploads/a.docx`
  storedFiles.set('uploads/a.docx', { type: '', bytes: makeWordFile(['春季检查', '收入<10万，请按照部属执行。']) })

  const ppt = await call<number>(createPPTTask, { type: 1, title: '乡村振兴', template_id: 5021 })
  const { pptx_url, cover_img } = await call<{ pptx_url: string; cover_img: string }>(getPPTLogById, { id: ppt })
  expect(cover_img).toMatch(/slides\/5021-/)
  expect(String(await bytes(pptx_url)).match(/ppt\/slide\d\.xml(?=<)/g)).toHaveLength(5)
  expect(String(await bytes(pptx_url))).toContain('乡村振兴关系到')

  await call(generateArticle, { id: 4, title: '社区参与', length: 3100 })
  const [thesis] = (await call<{ data: { ossUrl: string }[] }>(getWritingTypeLogList, { ...page, fileName: '' })).data
  const thesisText = await text(thesis!.ossUrl)
  expect(thesisText.length).toBeGreaterThan(3100)
  expect(thesisText.length).toBeLessThan(3400)
  expect(thesisText.match(/^第.章 .+/gm)).toEqual([
    '第一章 研究脉络',
    '第二章 主要观点',
    '第三章 研究空白',
    '第四章 展望',
  ])

  const files = [{ url: upload, name: 'a.docx' }]
  const [laidOut] = await call<{ filePath: string }[]>(wordTypeSettingBatch, { files, type: DocumentLayout.official })
  expect(await text(laidOut!.filePath)).toBe('春季检查\n收入<10万，请按照部属执行。')
  expect(String(await bytes(laidOut!.filePath))).toContain('仿宋')

  const check = await call<{ id: number }>(verifyPremium, { type: 2, content: upload, fileName: 'a.docx' })
  const fix = { sentence: '收入<10万，请按照部属执行。', sentence_fixed: '收入<10万，请按照部署执行。' }
  await call(verifyPremiumDocument, { recordId: check.id, vcData: [fix] })
  const [checked] = (await call<{ data: { oriFile: string; newFile: string }[] }>(verifyPremiumHistory, page)).data
  expect(await text(checked!.oriFile)).toContain('部属')
  expect(await text(checked!.newFile)).toBe(`春季检查\n${fix.sentence_fixed}`)

  for (const conversion of ['IMAGE_TO_DOCX', 'IMAGE_TO_CORRECTION'])
    await call(pdfocrFindResult, { id: await call(batchScan, { conversion, urls: [upload] }) })
  const scans = await call<{ data: { conversionFile: string }[] }>(pdfocrConversionPage, { ...page, conversion: '' })
  expect(scans.data[0]!.conversionFile).toBe(upload) // the conversion IMAGE_TO_CORRECTION returns the photo itself
  expect(await text(scans.data[1]!.conversionFile)).not.toBe('')

  // A table is converted to PDF, and the PDF file back to text. Photos remain pictures.
  const rows = ['差旅预算', '杭州｜三天｜1200元', `${'上海来回的车票另算，'.repeat(5)}按实际报销。`]
  const dot = Buffer.from(
    'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
    'base64',
  )
  storedFiles.set('uploads/a.xlsx', makeDocument('xlsx', rows)!)
  storedFiles.set('uploads/a.png', { type: 'image/png', bytes: dot })
  const convert = async (conversion: string, url: string) => {
    await call(pdfocrAdd, { conversion, fileName: url.split('/').pop(), url, size: 0 })
    const [file] = (await call<{ data: { id: number }[] }>(pdfocrFilePage, { ...page, conversion })).data
    const order = conversion.startsWith('IMAGE') ? imagesToPdf : pdfocrConversion
    await call(pdfocrFindResult, { id: await call(order, { poId: file!.id, poIds: String(file!.id) }) })
    const made = await call<{ data: { conversionFile: string }[] }>(pdfocrConversionPage, { ...page, conversion })
    return made.data[0]!.conversionFile
  }
  const pdf = await convert('EXCEL_TO_PDF', `${sandbox.origin}/oss/uploads/a.xlsx`)
  expect(await text(await convert('PDF_TO_WORD', pdf))).toBe(rows.join('\n'))
  storedFiles.set('uploads/b.pdf', { type: '', bytes: '%PDF-1.4 (72) Tj' }) // a file from another program, which the sandbox can't read and so refuses to convert
  await call(pdfocrAdd, { conversion: 'PDF_TO_TXT', fileName: 'b.pdf', url: `${sandbox.origin}/oss/uploads/b.pdf` })
  const [foreign] = (await call<{ data: { id: number }[] }>(pdfocrFilePage, { ...page, conversion: 'PDF_TO_TXT' })).data
  expect(await call(pdfocrConversion, { poId: foreign!.id })).toBeNull()
  expect(String(await bytes(await convert('IMAGE_TO_PDF', `${sandbox.origin}/oss/uploads/a.png`)))).toContain(
    '/Width 1',
  )

  const data = {
    name: '安全例会',
    form: '2',
    length: '2',
    from: '1767196800000',
    to: '',
    remark: '带上台账',
    sign: '办公室',
  }
  const draft = await call<number>(getDocumentResolution, { id: 111, data })
  const { ossUrl } = await call<{ ossUrl: string }>(getReferenceDetailsById, { id: draft })
  for (const expectedText of ['安全例会通知', '会议形式：视频会议', '开始日期：2026年1月1日', '带上台账', '办公室'])
    expect(await text(ossUrl)).toContain(expectedText)

  const [hit] = await call<{ text_md5: string; file_name: string }[]>(getResult, { keyWord: '创业', page: 1 })
  await call(addPlatformFiles, { docInfoDTOList: [{ docId: hit!.text_md5, docName: hit!.file_name }], type: 1 })
  await call(writerMergeWordToServe)
  await call(assemblyList, page)
  const compiled = await call<{ data: { assemblyUrl: string }[] }>(assemblyList, page)
  expect(await text(compiled.data[0]!.assemblyUrl)).toContain('为做好创业工作')
  const talk = await call<string>(downloadDocx, { saveType: 'translation', taskId: '9101', title: '' })
  expect(await text(talk)).toContain('Hello everyone')
  sandbox.reset()
  sandbox.stop()
})
