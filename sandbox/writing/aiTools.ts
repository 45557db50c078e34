// AI tools: converting documents, advice about legal disputes, answers about photos, and short videos.
import * as documentToolsCalls from '@/api/writing/documentTools'
import {
  type CaseQuestion,
  COURT_CASES_TAG,
  SPELL_TYPE_WHOLE_SENTENCES,
  causeList,
  claimsList,
  estimate,
  questionList,
} from '@/api/writing/legal'
import * as shortVideoCalls from '@/api/writing/shortVideo'
import { answer as solve, urlMerge, visionComposition2 } from '@/api/writing/vision'
import { sameId, type Id } from '@/utils/text/id'
import { answer, answerPage, requireFound, Refusal, type RequestSender } from '../answers'
import { portraitOf } from '../accounts'
import { blendPhotos } from '../drawings/recordPictures'
import { isVideoPath } from '../files'
import { createCourtJudgement, textSources } from '../library/texts'
import {
  storeGeneratedFile,
  storeDocument,
  storePagePictures,
  storePhotosAsPdf,
  linesOfFile,
  requireReadableLines,
} from '../library/wordFiles'
import { countFollowersAndLikes } from '../home/userPages'
import { getAvailableProfessionals, shopIdOfProfessional } from '../consult/consultCards'
import { getAllServices, shopOf } from '../shopping/catalogue'
import { pollJob, startJob } from '../backgroundJobs'
import { worksBy } from '../works/likes'
import { answerDeleteRequest, ownRows, findOwnRow, type OwnedRow } from '../ownRows'
import { parseTable, createSandboxData } from '../sandboxData'
import { SAMPLE_PHOTO_TEXT } from './briefcase'
import { ago, now } from '../clock'

// --- documents ---
const file = (id: number, conversion: string, fileName: string, size = 0) => ({
  id,
  conversion,
  fileName,
  fileIcon: '', // the app chooses the icon by the file's extension
  createTime: ago(822 - id, 'hour'),
  fileUrl: `/files/pdf/${fileName}`,
  size,
  userId: 1002 as Id,
})
/**
 * Until a conversion has stored its own result, `files` holds an address derived from the name.
 * For PDF_TO_IMAGE it ends in ".pdf.svg" when the name ends in ".pdf". The name is encoded because
 * it usually contains Chinese characters.
 */
const record = (id: number, conversion: string, fileName: string, state: number, daysAgo = 0, userId: Id = 1002) => ({
  id,
  conversion,
  fileName,
  state,
  createTime: ago(daysAgo),
  userId,
  /** The addresses of the converted files: one file, or a picture of each page. */
  files: [`/files/sheets/${encodeURIComponent(fileName)}${conversion === 'PDF_TO_IMAGE' ? '.svg' : ''}`],
})
/**
 * Uploaded files and conversion records draw their ids from the same counter, `next`. It starts at
 * 900, above the sample ids 701 to 821, so a new row can't share an id with a sample or with a row
 * of the other list.
 */
export const documentToolRecords = createSandboxData(() => ({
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

answerPage(documentToolsCalls.pdfocrFilePage, ({ conversion }, { user }) =>
  ownRows(documentToolRecords.files, user).filter(one => one.conversion === conversion),
)
answer(documentToolsCalls.pdfocrAdd, ({ conversion, fileName, url, size }, { user }) => {
  // `file` derives its time from the small sample ids: for id 900 it would count 822 - 900 = -78
  // hours. That is why the time is replaced below, together with the sample path and the sample
  // owner.
  const row = file(documentToolRecords.next++, conversion, fileName, Number(size))
  documentToolRecords.files.unshift({ ...row, createTime: now(), fileUrl: url, userId: user.userId })
})
answerDeleteRequest(documentToolsCalls.pdfocrDelete, () => documentToolRecords.files)

/** The format that a conversion creates: its icon, and the extension of the file. */
const FORMATS: { [to: string]: [icon: string, ending: string] } = {
  WORD: ['word', 'docx'],
  DOCX: ['word', 'docx'],
  EXCEL: ['excel', 'xlsx'],
  PPT: ['ppt', 'pptx'],
  IMAGE: ['jpg', 'png'],
  CORRECTION: ['jpg', 'png'],
  TXT: ['txt', 'txt'],
}
/**
 * Takes the part after "_TO_": PDF_TO_WORD gives WORD and so docx. A name without "_TO_", such as
 * PDF_MERGE, and a target that FORMATS doesn't list, such as the PDF of IMAGE_TO_PDF, both end up
 * as pdf.
 */
const formatOf = (conversion: string) => FORMATS[conversion.split('_TO_')[1] ?? ''] ?? ['pdf', 'pdf']
/**
 * The file name, not the address, decides whether a source counts as a photo. A photo yields the
 * one sample sentence, and every other file yields the lines found at its address.
 */
const linesIn = ({ fileName, fileUrl }: { fileName: string; fileUrl: string }) =>
  requireReadableLines(/\.(png|jpe?g)$/i.test(fileName) ? [SAMPLE_PHOTO_TEXT] : linesOfFile(fileUrl), '转换失败')
/** Starts a conversion. Its record is in the user's list at once, and gets its files when the job is done. */
function convert(
  conversion: string,
  name: string,
  { user: { userId } }: RequestSender,
  files: (ending: string) => string[],
) {
  const [, ending] = formatOf(conversion)
  // Replaces the last extension or, if there is none, appends one: "报告.v2.pdf" becomes
  // "报告.v2.docx", and "扫描件" becomes "扫描件.png". State 0 keeps the provisional address in `files`
  // out of the user's list, because the list page gives out addresses for state 1 only.
  const row = record(documentToolRecords.next++, conversion, name.replace(/(\.\w+)?$/, `.${ending}`), 0, 0, userId)
  documentToolRecords.records.unshift(row)
  // The job changes the same object that was put into the list, so the list shows the result
  // without another lookup. Replacing the row with a copy before the job ends would break that
  // link. `files` runs inside the job, so nothing is stored earlier.
  return startJob(userId, 'convert', () => Object.assign(row, { state: 1, files: files(ending) }))
}
function convertFiles(ids: string, caller: RequestSender) {
  // The ids arrive as one string, such as "901,902". Each one is looked up among the caller's own
  // files before any record is created.
  const sources = ids
    .split(',')
    .map(id => requireFound(findOwnRow(documentToolRecords.files, id, caller.user), '文件不存在', 404))
  // The first file decides for the whole batch: merging A.pdf and B.pdf gives a single record
  // named A.pdf, with the conversion that A.pdf was uploaded for.
  const { conversion, fileName } = sources[0]!
  // Compression is the one conversion that gives each source its own record. These records are
  // complete at once (state 1) and point to the address of the source file.
  if (conversion === 'PDF_COMPRESS') {
    for (const { fileName, fileUrl } of sources) {
      const row = record(documentToolRecords.next++, conversion, fileName, 1, 0, caller.user.userId)
      documentToolRecords.records.unshift({ ...row, files: [fileUrl] })
    }
    // The records are already in the list, so this job has no work to do. It exists because the
    // app expects a job id that it can poll, as for the other conversions.
    return startJob(caller.user.userId, 'convert', () => null)
  }
  // The sources are read during the request, before `convert` adds a record. The lines of several
  // files are joined in the order of the ids.
  const lines = sources.flatMap(linesIn)
  return convert(conversion, fileName, caller, ending => {
    if (ending === 'png') return storePagePictures(lines)
    // `photos` is false for every other conversion. If it is false, or if storePhotosAsPdf returns
    // nothing usable, the next line builds a document from the text lines instead.
    const photos = conversion === 'IMAGE_TO_PDF' && storePhotosAsPdf(sources.map(({ fileUrl }) => fileUrl))
    return [photos || storeDocument(ending, lines)]
  })
}
answer(documentToolsCalls.pdfocrConversion, ({ poId }, caller) => convertFiles(String(poId), caller))
// These endpoints send several ids in one string, while the endpoint above sends a single id,
// which it turns into a string first. A single id is simply a batch of one.
for (const endpoint of [documentToolsCalls.imagesToPdf, documentToolsCalls.batchConversion])
  answer(endpoint, ({ poIds }, caller) => convertFiles(poIds, caller))
/** Scanned pages stay pictures, unless the user chooses a format that contains text, such as Word. */
answer(documentToolsCalls.batchScan, ({ conversion, urls }, caller) =>
  convert(conversion, '扫描件', caller, ending =>
    ending === 'png'
      ? urls
      : [(ending === 'pdf' && storePhotosAsPdf(urls)) || storeDocument(ending, [SAMPLE_PHOTO_TEXT])],
  ),
)
// The app polls this with the job's id. Null means that the conversion is finished. A running job
// is also reported as a refusal, with code 201, so the app has to tell it from the failure code
// 415, which covers every remaining state.
answer(documentToolsCalls.pdfocrFindResult, ({ id }, { user }) => {
  const { state } = pollJob(id, user.userId)
  return state === 'done' ? null : state === 'running' ? new Refusal(201, '转换中') : new Refusal(415, '转换失败')
})
// An empty `conversion` lists the records of every kind. The page of uploaded files above, in
// contrast, compares the kind strictly.
answerPage(documentToolsCalls.pdfocrConversionPage, ({ conversion }, { user, origin }) =>
  ownRows(documentToolRecords.records, user)
    .filter(one => !conversion || one.conversion === conversion)
    .map(({ files, ...row }) => {
      // Only finished records give out addresses; for the others `conversionFile` is undefined and
      // `convertFileList` is an empty string. `new URL` puts the origin before a path such as
      // /files/sheets/x, and leaves an address that is already complete on its own host.
      const urls = row.state === 1 ? files.map(url => new URL(url, origin).href) : []
      // The icon follows the conversion, not the file name: PDF_TO_WORD gives word-file-icon.png
      // and PDF_MERGE gives pdf-file-icon.png.
      const fileIcon = `/files/card/${formatOf(row.conversion)[0]}-file-icon.png`
      return { ...row, conversionFile: urls[0], convertFileList: urls.join(), fileIcon }
    }),
)
answerDeleteRequest(documentToolsCalls.deleteConversion, () => documentToolRecords.records)
// Removes the head of a data URL, so "data:image/png;base64,AAAA" becomes "AAAA". Text without
// such a head passes unchanged. The answer is a JSON string, not an object.
answer(documentToolsCalls.documentImageProcessing, ({ image }) =>
  JSON.stringify({ image_processed: '', result: image.replace(/^data:.*?,/, '') }),
)

// --- disputes ---
/** The columns: the kind of dispute, what people can claim, the evidence, and the law. */
const causes = parseTable<[name: string, claims: string, proofs: string, law: string]>(`
劳动争议|支付拖欠的工资和加班费 支付违法解除劳动合同的赔偿金 补缴社会保险 出具离职证明|工资流水 考勤记录|《劳动合同法》第三十条、第四十八条、第八十七条
民间借贷|归还借款本金 支付约定的利息 由担保人偿还|借条 转账凭证|《民法典》第六百六十七条、第六百七十五条、第六百八十条
婚姻家庭|解除婚姻关系 抚养子女 分割共同财产|结婚证 财产清单|《民法典》第一千零七十九条、第一千零八十四条、第一千零八十七条
交通事故|赔偿医疗费和误工费 赔偿车辆损失|事故认定书 医疗票据|《民法典》第一千一百七十九条、第一千二百零八条
房屋租赁|退还押金 支付拖欠的租金 解除租赁合同|租赁合同 付款收据|《民法典》第七百零三条、第七百二十一条、第七百二十二条
其他纠纷|履行约定 赔偿损失 赔礼道歉|书面约定 付款记录|《民法典》第一百七十六条、第五百七十七条`).map(
  ([name, claims, proofs, law], index) => ({ id: index + 2, name, claims: claims.split(' '), proofs, law }),
)
/**
 * The fallback whenever a request names no known kind of dispute. Later code compares with this
 * very object, so it must stay an element of `causes`, not a copy.
 */
const EMPLOYMENT = causes[0]!
answer(causeList, () => causes.map(({ id, name }) => ({ id, caseCauseName: name, icon: '' })))
// A claim's id contains its cause: the second claim of cause 3 gets 3 * 100 + 2 = 302. The list of
// questions divides by 100 to get the cause back, so a cause can have at most 99 claims.
answer(claimsList, ({ causeId }) =>
  (causes.find(({ id }) => sameId(id, causeId)) ?? EMPLOYMENT).claims.map((claims, index) => ({
    id: Number(causeId) * 100 + index + 1,
    claims,
  })),
)
/**
 * `options` is split at spaces, so an option must not contain one. `spell` is either a text for
 * the whole question or an object with a full sentence per option; its keys must repeat the
 * options exactly.
 */
type Question = [question: string, kind: string, options: string, spell: CaseQuestion['spell']]
const employmentQuestions: Question[] = [
  ['双方是否签订了书面劳动合同？', '单选', '签订了书面合同 没有签订书面合同 不存在上述情形', '劳动合同：'],
  [
    '单位以什么理由解除合同？',
    '单选',
    '严重违反规章制度 经济性裁员 不存在上述情形',
    { 严重违反规章制度: '单位称其严重违反规章制度而解除合同', 经济性裁员: '单位因经济性裁员解除合同' },
  ],
]
answer(questionList, ({ claimsIds }) => {
  // parseInt stops at the comma, so for "301,302" only 301 counts, and 301 / 100 rounds down to
  // cause 3. An empty string gives NaN, which matches no cause and leads to employment.
  const cause = causes.find(({ id }) => id === Math.floor(parseInt(claimsIds) / 100)) ?? EMPLOYMENT
  const timeQuestion: Question = [
    '事情发生在多久以前？',
    '单选',
    '一年以内 一年到三年 三年以上',
    `${cause.name}，发生在`,
  ]
  // The question about evidence always comes second. Employment therefore has four questions, with
  // the reason for the dismissal in third place, and every other kind of dispute has three.
  const [first, ...more] = cause === EMPLOYMENT ? employmentQuestions : [timeQuestion]
  const proofs: Question = ['您手上有哪些证据？', '多选', `${cause.proofs} 聊天记录 不存在以上情况`, '现有证据：']
  const questions = [first!, proofs, ...more, ['请补充其他重要的事实', '输入框', '', ''] as Question]
  return questions.map(([question, formFillType, options, spell]) => ({
    question,
    formFillType,
    answer: options.split(' '),
    spell,
    spellType: typeof spell === 'string' ? undefined : SPELL_TYPE_WHOLE_SENTENCES,
  }))
})
/** The names of sample court cases: two about employment, then one for each other kind of dispute. */
const cases = [
  '某科技公司与张某劳动争议二审民事判决书',
  '李某诉某餐饮管理有限公司追索劳动报酬纠纷案',
  ...causes.slice(1).map(({ name }) => `王某与赵某${name}一审民事判决书`),
].map((name, index) =>
  createCourtJudgement(`case-${index}`, name, { publishTime: `2025-0${8 - index}-14`, origin: '杭州市中级人民法院' }),
)
// The estimate below gives out only the name, key and details of a case. Its judgement is added to
// the library's sources here, separately from that answer.
textSources.push(() => cases)
/** The professionals who take calls about the law. */
const lawyers = () =>
  getAvailableProfessionals()
    .filter(({ field }) => field === '法律')
    .map(({ userId, name, position, company, perMinute, labels }) => ({
      userId,
      headImg: portraitOf(userId),
      userName: name,
      name: `<b>${position || '法律顾问'}</b> · ${company}`,
      price: perMinute,
      praiseNum: worksBy(userId, 0).length, // the app shows this number twice: as the number of works and as the number of likes
      fansNum: countFollowersAndLikes(userId).fansNum,
      servicesNum: getAllServices().filter(({ storeId }) => shopOf(storeId)?.userId === userId).length,
      star: shopOf(shopIdOfProfessional(userId))?.star,
      resume: labels.join('、'),
    }))
answer(estimate, ({ content }) => {
  // The first cause in table order whose name occurs in the description wins, even if the text
  // mentions several.
  const cause = causes.find(({ name }) => content.includes(name)) ?? EMPLOYMENT
  const { law } = cause
  const burdenOfProof = cause === EMPLOYMENT ? '用人单位应当就解除合同的理由' : '提出主张的一方应当就约定和损失'
  const index = causes.indexOf(cause)
  // Picks the cases that belong to the cause. Employment has index 0, so slice(0, 2) takes its two
  // cases. For index 1, slice(2, 3) takes the one case about loans. This depends on `cases`
  // keeping the order of `causes` after the first two.
  const related = cases.slice(index && index + 1, index + 2).map(({ fileName, textMd5, publishTime, origin }) => ({
    textMd5: String(textMd5),
    footNotes: fileName,
    publishTime: publishTime!,
    origin: origin!,
  }))
  return {
    result: [
      { title: '案情分析', tag: 1, content: `根据您的描述：\n${content}\n${burdenOfProof}承担举证责任。` },
      { title: '法律依据', tag: 2, content: `${law}。` },
      { title: '风险提示', tag: 3, content: '' },
      { title: '类似案例', tag: COURT_CASES_TAG, content: JSON.stringify(related.slice(0, 1)) },
    ],
    lawyer: lawyers(),
    cases: related,
  }
})

// --- photos ---
export const SAMPLE_EXERCISE_SOLUTION =
  '<p><b>参考答案</b></p><p>板块运动使地壳抬升，加上长期的流水侵蚀，形成了今天的峡谷地貌。</p><p>1. 内力作用：板块碰撞挤压；</p><p>2. 外力作用：流水下切侵蚀。</p>'
const ESSAY =
  '<p><b>那一盏灯</b></p><p>放学的路很长，奶奶总在路口留一盏灯。雨大的那天，她撑着伞，自己湿了半边肩。</p><p>后来我才明白，照亮我的不是灯，是等我的人。</p>'
const ENGLISH =
  '<p><b>My Weekend</b></p><p>Last weekend I helped my grandmother in the garden. We planted some flowers and talked a lot. I was tired but happy.</p>'
// `type` counts from 1: an exercise, a Chinese essay, an English essay.
answer(solve, ({ type }) => ({ result: [SAMPLE_EXERCISE_SOLUTION, ESSAY, ENGLISH][type - 1]! }))
/** A sentence for each `type` of photos: 1 landscapes, 2 people, 3 things, 4 food. */
const scenes = [
  '湖面像一面镜子，远处的山慢慢沉进雾里。',
  '她笑起来眼睛弯弯的，说话很轻，做事却很利落。',
  '它不大，边角磨得发亮，看得出用了很多年，仍然好用。',
  '有菜有肉，颜色清爽；少放一点盐和油，再配一份水果就更好。',
]
// The number of photos is the length of the first message's content, so the sentence is right only
// if the message holds one entry per photo.
answer(visionComposition2, ({ messages, type }) => {
  const content = `<p>我拍下了${messages[0]!.content.length}张照片。</p><p>${scenes[type - 1]}</p>`
  return { choices: [{ message: { content } }] }
})
answer(
  urlMerge,
  ({ templateUrl, targetUrl }, { origin }) => origin + storeGeneratedFile('svg', blendPhotos([templateUrl, targetUrl])),
)

// --- short videos ---
const voiceOf = (voice: string, name: string, styles: string[] = [], roles: string[] = []) => ({
  voice,
  name,
  speechVoiceStyles: styles.map((description, index) => ({ style: `style-${index}`, description })),
  speechVoiceRoles: roles.map((description, index) => ({ role: `role-${index}`, description })),
})
/**
 * Of the 14 samples, the first twelve are pictures (`fileType` 3) and the last two are videos (1).
 * Uploads use the same two codes, and their ids start at 600, above the samples' 500 to 513.
 */
export const shortVideoRecords = createSandboxData(() => ({
  next: 600,
  disk: Array.from({ length: 14 }, (_, index): OwnedRow<shortVideoCalls.VideoMaterial> => ({
    id: 500 + index,
    url: index < 12 ? `/files/paintings/material${index}.png` : '/files/works/clip.mp4',
    fileType: index < 12 ? 3 : 1,
    userId: 1002,
  })),
  tasks: [] as shortVideoCalls.VideoTaskForm[],
}))
answer(shortVideoCalls.source, () =>
  ['全网热搜', '社会新闻', '生活话题'].map((sourceName, index) => ({ id: index + 1, sourceName })),
)
/**
 * One line for each source, in the order of the list above. Source 2 reads the second line, so
 * both lists must be changed together.
 */
const topics = [
  '冬至吃饺子还是吃汤圆 这座城市的地铁开通新线路 年轻人开始流行反向旅游 小店老板的一天有多忙 新规明年一月起施行',
  '老旧小区装上了新电梯 图书馆开放到晚上九点 外卖骑手有了歇脚的驿站 社区食堂一顿八元 一座小城修好了老街',
  '一周菜单怎么安排 出租屋改造花了多少钱 冬天怎样坚持早起 第一次养猫要准备什么 周末两小时能去哪',
].map(line => line.split(' '))
answer(shortVideoCalls.hot, ({ source }) => topics[Number(source) - 1]!.map(title => ({ title })))
answer(
  shortVideoCalls.hotspot,
  ({ title }) =>
    `大家好，今天我们来聊聊“${title}”。很多人都关心这件事，其实只要记住三点，就能轻松应对。第一，提前准备；第二，量力而行；第三，别忘了和家人分享。`,
)
// `fileType` is converted because the rows hold numbers and the comparison is strict; a "3" from
// the request would otherwise match nothing.
answerPage(shortVideoCalls.diskFiles, ({ fileType }, { user }) =>
  ownRows(shortVideoRecords.disk, user).filter(one => one.fileType === Number(fileType)),
)
// One call to unshift with all files keeps their order: of two uploads a and b, a gets the lower
// id and stands first.
answer(shortVideoCalls.quickUpload, ({ files }, { user: { userId } }) => {
  shortVideoRecords.disk.unshift(
    ...files.map(({ ossUrl: url }) => ({
      id: shortVideoRecords.next++,
      url,
      fileType: isVideoPath(url) ? 1 : 3,
      userId,
    })),
  )
})
// Styles and roles are numbered within a voice, so "style-0" means something only together with
// its voice. Voices without them get empty lists.
answer(shortVideoCalls.getSpeakList, () => [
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
answer(shortVideoCalls.createTestAudio, (_, { origin }) => `${origin}/files/yx/sample.mp3`)
// The braces keep the new length of the list, which push returns, from becoming the answer.
answer(shortVideoCalls.createTask, form => {
  shortVideoRecords.tasks.push(form)
})
