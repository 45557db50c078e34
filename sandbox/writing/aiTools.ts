// tools for documents and photos, what a dispute may come to, short videos, faces put into pictures
import {
  batchConversion,
  batchScan,
  deleteConversion,
  documentImageProcessing,
  imagesToPdf,
  pdfocrAdd,
  pdfocrConversion,
  pdfocrConversionPage,
  pdfocrDelete,
  pdfocrFilePage,
  pdfocrFindResult,
} from '@/api/writing/documentTools'
import { type CaseQuestion, CASES, SENTENCES, causeList, claimsList, estimate, questionList } from '@/api/writing/legal'
import {
  type VideoMaterial,
  type VideoTaskForm,
  createTask,
  createTestAudio,
  diskFiles,
  getSpeakList,
  hot,
  hotspot,
  quickUpload,
  source,
} from '@/api/writing/shortVideo'
import { answer as solve, urlMerge, visionComposition2 } from '@/api/writing/vision'
import type { Id } from '@/utils/text/id'
import { answer, answerPage, Refusal, type Caller } from '../answers'
import { portraitOf } from '../accounts'
import { fileAbout, judgement, shelves } from '../library/texts'
import { figuresOf } from '../home/userPages'
import { allServices, catalogue, shopOf } from '../shopping/catalogue'
import { askJob, startJob } from '../longWork'
import { worksBy } from '../works/likes'
import { answerDelete, ownOf, ownOne, type Owned } from './owned'
import { world } from '../world'
import { ago, now } from '../clock'

// --- documents ---
const file = (id: number, conversion: string, fileName: string, size = 0) => ({
  id,
  conversion,
  fileName,
  fileIcon: '', // the one of its ending
  createTime: ago(822 - id, 'hour'),
  fileUrl: '/files/pdf/sample.pdf',
  size,
  userId: 1002 as Id,
})
const record = (id: number, conversion: string, fileName: string, state: number, daysAgo = 0, userId: Id = 1002) => ({
  id,
  conversion,
  fileName,
  state,
  createTime: ago(daysAgo),
  userId,
})
export const documents = world(() => ({
  next: 900,
  files: [
    file(801, 'PDF_MERGE', '租赁合同（正文）.pdf'),
    file(802, 'PDF_MERGE', '租赁合同附件一：房屋交接清单与设施设备照片.pdf'),
    file(803, 'PDF_MERGE', '补充协议.pdf'),
    file(811, 'PDF_TO_WORD', '年度经营分析报告.pdf'),
    file(812, 'PDF_TO_WORD', '采购框架协议.pdf'),
    file(821, 'IMAGE_TO_PDF', '图片.png', 2400000),
  ],
  records: [
    record(701, 'PDF_TO_WORD', '年度经营分析报告.docx', 1, 1),
    record(702, 'PDF_TO_IMAGE', '产品宣传册.pdf', 1, 2),
    record(703, 'PDF_MERGE', '租赁合同全套材料.pdf', 0, 3),
    record(704, 'IMAGE_TO_EXCEL', '十一月费用报销明细表（含差旅与招待）.xlsx', 2, 4),
  ],
}))

answerPage(pdfocrFilePage, ({ conversion }, { user }) =>
  ownOf(documents.files, user).filter(one => one.conversion === conversion),
)
answer(pdfocrAdd, ({ conversion, fileName, url, size }, { user }) => {
  const row = file(documents.next++, conversion, fileName, Number(size))
  documents.files.unshift({ ...row, createTime: now(), fileUrl: url, userId: user.userId })
})
answerDelete(pdfocrDelete, () => documents.files)

/** What comes of a conversion: its icon, and how the name of its file ends. */
const FORMATS: { [to: string]: [icon: string, ending: string] } = {
  WORD: ['word', 'docx'],
  EXCEL: ['excel', 'xlsx'],
  PPT: ['ppt', 'pptx'],
  IMAGE: ['jpg', 'png'],
  TXT: ['txt', 'txt'],
}
const formatOf = (conversion: string) => FORMATS[conversion.split('_TO_')[1] ?? ''] ?? ['pdf', 'pdf']
/** The record stands from the order on and gets its file with the end of the job. */
function convert(conversion: string, name: string, { user: { userId } }: Caller) {
  const fileName = name.replace(/(\.\w+)?$/, `.${formatOf(conversion)[1]}`)
  const row = record(documents.next++, conversion, fileName, 0, 0, userId)
  documents.records.unshift(row)
  return startJob(userId, 'convert', () => (row.state = 1))
}
function convertFiles(ids: string, caller: Caller) {
  const chosen = ids.split(',').map(id => ownOne(documents.files, id, caller.user))
  if (chosen.includes(undefined)) return new Refusal(404, '文件不存在')
  return convert(chosen[0]!.conversion, chosen[0]!.fileName, caller)
}
answer(pdfocrConversion, ({ poId }, caller) => convertFiles(String(poId), caller))
for (const endpoint of [imagesToPdf, batchConversion])
  answer(endpoint, ({ poIds }, caller) => convertFiles(poIds, caller))
answer(batchScan, ({ conversion }, caller) => convert(conversion, '扫描件', caller))
answer(pdfocrFindResult, ({ id }, { user }) => {
  const { state } = askJob(id, user.userId)
  return state === 'done' ? null : state === 'running' ? new Refusal(201, '转换中') : new Refusal(415, '转换失败')
})
answerPage(pdfocrConversionPage, ({ conversion }, { user, origin }) =>
  ownOf(documents.records, user)
    .filter(one => !conversion || one.conversion === conversion)
    .map(row => {
      const [icon, ending] = formatOf(row.conversion)
      const text = ending === 'docx' && fileAbout(row.fileName.replace(/\.\w+$/, ''))
      const pages = Array.from({ length: 8 }, (_, page) => `/files/paintings/page${page}.png`).join()
      const made = row.state === 1 && {
        conversionFile: origin + (text || `/files/pdf/${row.fileName}`),
        convertFileList: ending === 'png' ? pages : '',
      }
      return { ...row, ...made, fileIcon: `/files/card/${icon}-file-icon.png` }
    }),
)
answerDelete(deleteConversion, () => documents.records)
answer(documentImageProcessing, ({ image }) =>
  JSON.stringify({ image_processed: '', result: image.replace(/^data:.*?,/, '') }),
)

// --- disputes ---
const causes = ['劳动争议', '民间借贷', '婚姻家庭', '交通事故', '房屋租赁', '其他纠纷']
answer(causeList, () => causes.map((caseCauseName, index) => ({ id: index + 2, caseCauseName, icon: '' })))
answer(claimsList, ({ causeId }) =>
  ['支付拖欠的工资和加班费', '支付违法解除劳动合同的赔偿金', '补缴社会保险', '出具离职证明'].map((claims, index) => ({
    id: Number(causeId) * 100 + index + 1,
    claims,
  })),
)
const questions: [question: string, kind: string, options: string, spell: CaseQuestion['spell']][] = [
  ['双方是否签订了书面劳动合同？', '单选', '签订了书面合同 没有签订书面合同 不存在上述情形', '劳动合同：'],
  ['您手上有哪些证据？', '多选', '工资流水 考勤记录 聊天记录 不存在以上情况', '现有证据：'],
  [
    '单位以什么理由解除合同？',
    '单选',
    '严重违反规章制度 经济性裁员 不存在上述情形',
    { 严重违反规章制度: '单位称其严重违反规章制度而解除合同', 经济性裁员: '单位因经济性裁员解除合同' },
  ],
  ['请补充其他重要的事实', '输入框', '', ''],
]
answer(questionList, () =>
  questions.map(([question, formFillType, options, spell]) => ({
    question,
    formFillType,
    answer: options.split(' '),
    spell,
    spellType: typeof spell === 'string' ? undefined : SENTENCES,
  })),
)
const cases = [
  judgement('case-0', '某科技公司与张某劳动争议二审民事判决书', {
    publishTime: '2025-08-14',
    origin: '杭州市中级人民法院',
  }),
  judgement('case-1', '李某诉某餐饮管理有限公司追索劳动报酬纠纷案', {
    publishTime: '2025-03-02',
    origin: '杭州市西湖区人民法院',
  }),
]
shelves.push(() => cases)
const related = cases.map(({ fileName, textMd5, publishTime, origin }) => ({
  textMd5: String(textMd5),
  footNotes: fileName,
  publishTime: publishTime!,
  origin: origin!,
}))
/** Who takes calls about the law. */
const lawyers = () =>
  [...catalogue.persons, ...catalogue.consultants]
    .filter(({ field }) => field === '法律')
    .map(({ userId, name, position, company, perMinute, labels }) => ({
      userId,
      headImg: portraitOf(userId),
      userName: name,
      name: `<b>${position || '法律顾问'}</b> · ${company}`,
      price: perMinute,
      praiseNum: worksBy(userId, 0).length, // the card says it of his works, too
      fansNum: figuresOf(userId).fansNum,
      servicesNum: allServices().filter(({ storeId }) => shopOf(storeId)?.userId === userId).length,
      star: catalogue.practices.find(practice => practice.userId === userId)?.star,
      resume: labels.join('、'),
    }))
answer(estimate, ({ content }) => ({
  result: [
    {
      title: '案情分析',
      tag: 1,
      content: `根据您的描述：\n${content}\n用人单位应当就解除合同的理由承担举证责任。`,
    },
    { title: '法律依据', tag: 2, content: '《劳动合同法》第三十条、第四十八条、第八十七条。' },
    { title: '风险提示', tag: 3, content: '' },
    { title: '类似案例', tag: CASES, content: JSON.stringify(related.slice(0, 1)) },
  ],
  lawyer: lawyers(),
  cases: related,
}))

// --- photos ---
export const SOLUTION =
  '<p><b>参考答案</b></p><p>板块运动使地壳抬升，加上长期的流水侵蚀，形成了今天的峡谷地貌。</p><p>1. 内力作用：板块碰撞挤压；</p><p>2. 外力作用：流水下切侵蚀。</p>'
answer(solve, () => ({ result: SOLUTION }))
answer(visionComposition2, ({ messages }) => ({
  choices: [
    {
      message: {
        content: `<p>今天天气很好，我拍下了${messages[0]!.content.length}张照片。</p><p>湖面像一面镜子，远处的山慢慢沉进雾里。</p>`,
      },
    },
  ],
}))
answer(urlMerge, (_, { origin }) => `${origin}/files/paintings/fused.png`)

// --- short videos ---
const voiceOf = (voice: string, name: string, styles: string[] = [], roles: string[] = []) => ({
  voice,
  name,
  speechVoiceStyles: styles.map((description, index) => ({ style: `style-${index}`, description })),
  speechVoiceRoles: roles.map((description, index) => ({ role: `role-${index}`, description })),
})
export const videos = world(() => ({
  next: 600,
  disk: Array.from({ length: 14 }, (_, index): Owned<VideoMaterial> => ({
    id: 500 + index,
    url: index < 12 ? `/files/paintings/material${index}.png` : '/files/works/clip.mp4',
    fileType: index < 12 ? 3 : 1,
    userId: 1002,
  })),
  tasks: [] as VideoTaskForm[],
}))
answer(source, () => ['全网热搜', '社会新闻', '生活话题'].map((sourceName, index) => ({ id: index + 1, sourceName })))
answer(hot, ({ source }) =>
  [
    '冬至吃饺子还是吃汤圆',
    '这座城市的地铁开通新线路',
    '年轻人开始流行反向旅游',
    '小店老板的一天有多忙',
    '新规明年一月起施行',
  ].map(title => ({ title: Number(source) === 1 ? title : `${title}，网友热议` })),
)
answer(
  hotspot,
  ({ title }) =>
    `大家好，今天我们来聊聊“${title}”。很多人都关心这件事，其实只要记住三点，就能轻松应对。第一，提前准备；第二，量力而行；第三，别忘了和家人分享。`,
)
answerPage(diskFiles, ({ fileType }, { user }) =>
  ownOf(videos.disk, user).filter(one => one.fileType === Number(fileType)),
)
answer(quickUpload, ({ files }, { user: { userId } }) => {
  videos.disk.unshift(
    ...files.map(({ ossUrl: url }) => ({ id: videos.next++, url, fileType: url.endsWith('.mp4') ? 1 : 3, userId })),
  )
})
answer(getSpeakList, () => [
  { locale: 'en-US', language: '英语（美国）', speechVoices: [voiceOf('en-US-Jenny', 'Jenny')] },
  {
    locale: 'zh-CN',
    language: '中文（普通话）',
    speechVoices: [
      voiceOf('zh-CN-Xiaoxiao', '晓晓', ['温柔', '欢快', '严肃'], ['少女', '老奶奶']),
      voiceOf('zh-CN-Yunyang', '云扬'),
    ],
  },
])
answer(createTestAudio, (_, { origin }) => `${origin}/files/yx/sample.mp3`)
answer(createTask, form => {
  videos.tasks.push(form)
})
