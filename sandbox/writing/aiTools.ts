// tools for documents and photos, what a dispute may come to, short videos, faces put into pictures
import {
  type ConversionRecord,
  type PdfToolFile,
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
import { causeList, claimsList, estimate, questionList } from '@/api/writing/legal'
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
import { sameId, type Id } from '@/utils/text/id'
import { answer, answerPage, Refusal, type Caller } from '../answers'
import { portraitOf } from '../accounts'
import { fileAbout, judgement, shelves } from '../library/texts'
import { askJob, startJob } from '../longWork'
import { world } from '../world'
import { ago, now } from '../clock'

type Owned<Row> = Row & { userId: Id }

const iconOf = (type: string) => `/files/card/${type}-file-icon.png`

// --- documents ---
const file = (id: number, conversion: string, fileName: string, size = 0) => ({
  id,
  conversion,
  fileName,
  fileIcon: iconOf(conversion === 'IMAGE_TO_PDF' ? 'jpg' : 'pdf'),
  createTime: ago(802 + 20 - id, 'hour'),
  fileUrl: '/files/pdf/sample.pdf',
  size,
  userId: 1002,
})
/** What comes of a conversion: its icon, and how the name of its file ends. */
const FORMATS: Record<string, [icon: string, ending: string]> = {
  WORD: ['word', 'docx'],
  EXCEL: ['excel', 'xlsx'],
  PPT: ['ppt', 'pptx'],
  IMAGE: ['jpg', 'png'],
  TXT: ['txt', 'txt'],
}
const formatOf = (conversion: string) => FORMATS[conversion.split('_TO_')[1] ?? ''] ?? ['pdf', 'pdf']
const converted = (conversion: string, fileName: string) => {
  const [, ending] = formatOf(conversion)
  return ending === 'docx' ? fileAbout(fileName.replace(/\.\w+$/, '')) : `/files/pdf/${fileName}`
}
const record = (
  id: number,
  conversion: string,
  fileName: string,
  state: number,
  createTime: string,
  convertFileList?: string,
) => ({
  id,
  conversion,
  fileName,
  fileIcon: iconOf(formatOf(conversion)[0]),
  createTime,
  state,
  conversionFile: state === 1 ? converted(conversion, fileName) : '',
  convertFileList,
  userId: 1002,
})
export const documents = world<{
  next: number
  files: Owned<PdfToolFile & { conversion: string }>[]
  records: Owned<ConversionRecord>[]
}>(() => ({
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
    record(701, 'PDF_TO_WORD', '年度经营分析报告.docx', 1, ago(1)),
    record(
      702,
      'PDF_TO_IMAGE',
      '产品宣传册.pdf',
      1,
      ago(2),
      Array.from({ length: 8 }, (_, page) => `/files/paintings/page${page}.png`).join(),
    ),
    record(703, 'PDF_MERGE', '租赁合同全套材料.pdf', 0, ago(3)),
    record(704, 'IMAGE_TO_EXCEL', '十一月费用报销明细表（含差旅与招待）.xlsx', 2, ago(4)),
  ],
}))
const mine = <Row extends { userId: Id }>(rows: Row[], { user }: Caller) =>
  rows.filter(({ userId }) => sameId(userId, user.userId))
function drop<Row extends { id: Id; userId: Id }>(rows: Row[], id: Id, caller: Caller) {
  const at = rows.findIndex(row => sameId(row.id, id) && mine([row], caller).length)
  if (at < 0) return new Refusal(404, '文件不存在')
  rows.splice(at, 1)
  return null
}
const absolute = <Row extends object>(row: Row, origin: string) =>
  Object.fromEntries(
    Object.entries(row).map(([name, value]) => [
      name,
      typeof value === 'string' ? value.replace(/(^|,)(?=\/files\/)/g, `$1${origin}`) : value,
    ]),
  ) as Row

answerPage(pdfocrFilePage, ({ conversion }, caller) =>
  mine(documents.files, caller)
    .filter(one => one.conversion === conversion)
    .map(one => absolute(one, caller.origin)),
)
answer(pdfocrAdd, ({ conversion, fileName, url, size }, { user }) => {
  const row = file(documents.next++, conversion, fileName, Number(size))
  documents.files.unshift({ ...row, createTime: now(), fileUrl: url, userId: user.userId })
})
answer(pdfocrDelete, ({ id }, caller) => drop(documents.files, id, caller))

/** The record stands from the order on and gets its file with the end of the job. */
function convert(conversion: string, name: string, { user }: Caller) {
  const fileName = name.replace(/(\.\w+)?$/, `.${formatOf(conversion)[1]}`)
  const row = { ...record(documents.next++, conversion, fileName, 0, now()), userId: user.userId as number }
  documents.records.unshift(row)
  return startJob(user.userId, 'convert', () =>
    Object.assign(row, { state: 1, conversionFile: converted(conversion, fileName) }),
  )
}
function convertFiles(ids: Id[], least: number, caller: Caller) {
  const chosen = ids.map(id => mine(documents.files, caller).find(one => sameId(one.id, id)))
  if (chosen.length < least || chosen.includes(undefined)) return new Refusal(404, '文件不存在')
  return convert(chosen[0]!.conversion, chosen[0]!.fileName, caller)
}
answer(pdfocrConversion, ({ poId }, caller) => convertFiles([poId], 1, caller))
answer(imagesToPdf, ({ poIds }, caller) => convertFiles(poIds.split(','), 1, caller))
answer(batchConversion, ({ poIds }, caller) => convertFiles(poIds.split(','), 1, caller))
answer(batchScan, ({ conversion, urls }, caller) =>
  urls.length ? convert(conversion, '扫描件', caller) : new Refusal(400, '请上传图片'),
)
answer(pdfocrFindResult, ({ id }, { user }) => {
  const { state } = askJob(id, user.userId)
  return state === 'done' ? null : state === 'running' ? new Refusal(201, '转换中') : new Refusal(415, '转换失败')
})
answerPage(pdfocrConversionPage, ({ conversion }, caller) =>
  mine(documents.records, caller)
    .filter(one => !conversion || one.conversion === conversion)
    .map(one => absolute(one, caller.origin)),
)
answer(deleteConversion, ({ id }, caller) => drop(documents.records, id, caller))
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
answer(questionList, ({ claimsIds }) =>
  claimsIds
    ? [
        {
          question: '双方是否签订了书面劳动合同？',
          formFillType: '单选',
          answer: ['签订了书面合同', '没有签订书面合同', '不存在上述情形'],
          spell: '劳动合同：',
        },
        {
          question: '您手上有哪些证据？',
          formFillType: '多选',
          answer: ['工资流水', '考勤记录', '聊天记录', '不存在以上情况'],
          spell: '现有证据：',
        },
        {
          question: '单位以什么理由解除合同？',
          formFillType: '单选',
          answer: ['严重违反规章制度', '经济性裁员', '不存在上述情形'],
          spell: { 严重违反规章制度: '单位称其严重违反规章制度而解除合同', 经济性裁员: '单位因经济性裁员解除合同' },
          spellType: 2,
        },
        { question: '请补充其他重要的事实', formFillType: '输入框', answer: [], spell: '' },
      ]
    : [],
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
answer(estimate, ({ content }) =>
  content
    ? {
        result: [
          {
            title: '案情分析',
            tag: 1,
            content: `根据您的描述：\n${content}\n用人单位应当就解除合同的理由承担举证责任。`,
          },
          {
            title: '法律依据',
            tag: 2,
            content: '《劳动合同法》第三十条、第四十八条、第八十七条。',
          },
          { title: '风险提示', tag: 3, content: '' },
          { title: '类似案例', tag: 5, content: JSON.stringify(related.slice(0, 1)) },
        ],
        lawyer: [
          {
            userId: 1003,
            headImg: portraitOf(1003),
            userName: '周慕云',
            name: '<b>执业律师</b> · 知衡法律服务',
            price: '299',
            praiseNum: 36,
            fansNum: 128,
            servicesNum: 5,
            star: 4.8,
            resume: '劳动争议、合同纠纷',
          },
          { userId: 1004, headImg: portraitOf(1004), userName: '林知远', name: '注册会计师' },
        ],
        cases: related,
      }
    : new Refusal(400, '请填写案情'),
)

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
export const videos = world<{ next: number; disk: Owned<VideoMaterial>[]; tasks: VideoTaskForm[] }>(() => ({
  next: 600,
  disk: Array.from({ length: 14 }, (_, index) => ({
    id: 500 + index,
    url: index < 12 ? `/files/paintings/material${index}.png` : '/files/works/clip.mp4',
    fileType: index < 12 ? 3 : 1,
    userId: 1002,
  })),
  tasks: [],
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
answerPage(diskFiles, ({ fileType }, caller) =>
  mine(videos.disk, caller)
    .filter(one => one.fileType === Number(fileType))
    .map(one => absolute(one, caller.origin)),
)
answer(quickUpload, ({ files }, { user }) => {
  const added = files.map(({ ossUrl }) => ({
    id: videos.next++,
    url: ossUrl,
    fileType: ossUrl.endsWith('.mp4') ? 1 : 3,
    userId: user.userId,
  }))
  videos.disk.unshift(...added)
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
answer(createTestAudio, ({ voice }, { origin }) =>
  voice ? `${origin}/files/yx/sample.mp3` : new Refusal(400, '请选择语音'),
)
answer(createTask, form => {
  videos.tasks.push(form)
})
