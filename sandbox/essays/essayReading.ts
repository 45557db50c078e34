// Reading material for essay exams: golden sentences (金句), articles, videos, and the passages that each user has collected in his corpus.
// Also the answers of users that the AI expands.
import dayjs from 'dayjs'
import { groupBy, remove } from 'es-toolkit'
import * as expansionCalls from '@/api/essays/expansion'
import { type QuestionImport, extractWordDocumentContent, uploadFileByUrl } from '@/api/essays/questions'
import * as studyCalls from '@/api/essays/study'
import * as corpusCalls from '@/api/writing/corpus'
import { compositionList } from '@/api/library/texts'
import { ReactionTargetKind } from '@/api/works/works'
import { sameId, type Id } from '@/utils/text/id'
import {
  answer,
  answerPage,
  requireFound,
  requireRow,
  allowVisitors,
  answerPublicly,
  pageOf,
  declarePostEndpoint,
  Refusal,
  matchesSearch,
} from '../answers'
import { storedFiles, type StoredFile } from '../files'
import { briefcaseRecords } from '../writing/briefcase'
import { findMistakes } from '../writing/proofreading'
import { pollJob, startJob, stopJob } from '../backgroundJobs'
import { countFollowersAndLikes, isFollowed } from '../home/userPages'
import { countInteractions, hasInteracted, setInteraction } from '../interactions'
import { hasLikedText } from '../library/reader'
import { documentPathAbout, writeLinesAbout } from '../library/texts'
import { storeWordFile, linesOfFile, linesOf, requireReadableLines } from '../library/wordFiles'
import { isSaved } from '../library/saved'
import { answerDeleteRequest, ownRows, findOwnRow, type OwnedRow } from '../ownRows'
import { videoPathFor, videoFields } from '../works/works'
import { addPrepaidAiTexts, spendPrepaidAiTexts } from '../writing/toolUses'
import { parseExamPaper } from './essays'
import { nameAndPortraitOf } from '../shopping/catalogue'
import { commentsAbout } from '../shopping/comments'
import { dictionaryItemsByType } from '../funds/wallet'
import { parseTable, createSandboxData } from '../sandboxData'
import { ago, now } from '../clock'

const time = (hoursAgo: number) => ago(hoursAgo, 'hour')
const recordsOf = <Row>(records: Row[]) => ({ records, total: records.length })

// --- golden sentences ---
const sentences = parseTable(`
基层治理|<p>基础不牢，地动山摇。把矛盾化解在基层，把服务送到门口，治理才有温度。</p>|人民论坛|民生保障
乡村振兴|<p>产业兴则乡村兴。<b>一村一品</b>，让土特产变成金名片，让绿水青山带来好日子。</p>|农村工作通讯|产业发展
科技创新|<p>关键核心技术要不来、买不来、讨不来，唯有把创新的主动权牢牢握在自己手里。</p>||实干担当
生态文明|<p>良好生态环境是最公平的公共产品，是最普惠的民生福祉。</p>|求是|民生保障
文化自信|<p>让文物说话，让历史说话，让文化说话，古老的文明便有了年轻的表达。</p>|光明日报
营商环境|<p>把麻烦留给自己，把方便让给群众：少跑一趟路，就多一分信任。</p>|经济日报|实干担当
实干担当|<p>空谈误事，实干成事。目标写在纸上，答案写在路上。</p>|人民论坛
民生保障|<p>老人的一餐饭，孩子的一张课桌，都是沉甸甸的大事。</p>|半月谈|基层治理
青年成长|<p>把青春种在泥土里，才能长出结实的年轮。</p>|中国青年报|乡村振兴
法治建设|<p>法律的生命在于实施，公平的分量在于每一件小案。</p>|法治日报|基层治理
数字政府|<p>让数据多跑路，不是为了屏幕好看，而是为了群众少等。</p>||营商环境
科技创新|<p>坐得住冷板凳，才有热成果；守得住十年，才有一朝突破。</p>|科技日报|青年成长`)
/**
 * Returns the golden sentences (金句), which users quote in essays. `examinations` contains the filters under which a sentence is found: 1
 * national exams, 2 local exams, 3 pinned sentences.
 */
const materials = () =>
  sentences.map(
    (
      [title = '', text = '', origin, ...similarLabelList],
      index,
    ): studyCalls.EceMaterial & { examinations: unknown[] } => ({
      esId: 3000 + index,
      indexNo: index,
      contentMd5: `ece${index}`,
      title,
      text,
      hot: 93 - index * 7,
      publishTime: time(index * 9),
      origin,
      eceLabelsList: [title, '为民服务'],
      similarLabelList,
      examinations: [index % 2 ? 2 : 1, index % 9 ? 0 : 3],
    }),
  )

// --- articles, pictures and videos ---
/** The titles of the reading material in each category. The kinds alternate: a text to listen to, a video, pictures, and a document. */
const titles = [
  '今年省考公告解读：这些岗位放宽了专业限制 三分钟看懂职位表 一图读懂报名流程 报名常见问题解答 基层工作经历怎么认定 资格审查带什么材料',
  '老街更新为什么要留住街坊 县城图书馆的夜晚 一图读懂基层减负 “土特产”里的大文章 社区食堂的经济账 指尖上的负担怎么减',
  '概括题怎么做到不漏点 三分钟学会写提纲 一图记住公文格式 申论小题作答规范手册 开头三句别再喊口号 考场时间怎么分配',
  '综合分析题先拆词再作答 拆解一道对策题 一图看懂评分标准 近三年大作文题目汇编 朗读一篇高分作文 公文题的格式分别丢',
].map(line => line.split(' '))
const coverOf = (title: string) => `/files/works/cover-${encodeURIComponent(title)}.jpg`
const filmOf = (title: string) => videoPathFor(title, '学习')
interface Content extends Omit<studyCalls.StudyContentItem, 'isPraise'> {
  category?: number
  commonTopicId: number
}
function contents() {
  const item = (id: number, contentType: 0 | 1 | 2 | 3, title: string, more: Partial<Content> = {}): Content => ({
    id,
    type: 1,
    contentType,
    title,
    coverImg: contentType === 2 ? videoFields(filmOf(title)).images[0]! : coverOf(title),
    commonTopicId: 1103 + (id % 3),
    praiseNum: 68 - (id % 9) * 7,
    url: [
      documentPathAbout(title),
      `${coverOf(title)},/files/sheets/${encodeURIComponent(title)}.png`,
      filmOf(title),
      '',
    ][contentType],
    content: writeLinesAbout(title)
      .map(line => `<p>${line}</p>`)
      .join(''),
    ...more,
  })
  const feeds = titles.flatMap((subject, category) =>
    subject.map((title, n) => item(100 * (category + 1) + n, ([3, 2, 1, 0] as const)[n % 4]!, title, { category })),
  )
  // each text, video or picture has a link to the previous one and the next one of its kind
  for (const feed of Object.values(groupBy(feeds, ({ contentType }) => contentType)))
    feed.forEach((one, place) => Object.assign(one, { preId: feed[place - 1]?.id, nextId: feed[place + 1]?.id }))
  return [
    item(40, 1, '一图读懂新政策'),
    item(41, 2, '三分钟学会写提纲'),
    item(42, 2, '专家谈基层治理', {
      type: 4,
      isPlayBack: 0,
      anchor: '程砚秋',
      keynoteSpeaker: '顾明',
      liveStreamingTime: dayjs().subtract(3, 'day').format('M月D日 19:30'),
      coverImg: coverOf('专家谈基层治理'),
      url: coverOf('专家谈基层治理'),
    }),
    item(43, 0, '秋天的第一场读书会'),
    ...feeds,
  ]
}

// --- the user's own corpus of passages ---
const passages = parseTable<[title: string, text: string, label: string]>(`
网格员的一天|清晨六点半，社区网格员已经走完第一圈。谁家水管漏了，哪位老人没开窗，都记在她的小本子上。|基层治理
把会议开到田埂上|干部与农户围坐一圈，先听问题，再谈办法，最后把责任和时限写在同一张纸上。|乡村振兴
一枚印章管审批|过去跑七个窗口，如今一次提交、并联办理，平均用时从二十天缩短到三天。|营商环境`)
/** Returns the passages of a file that the user can quote: its longer paragraphs. The title of a passage is its beginning. */
const passagesOf = (lines: string[], origin: string, userId: Id): OwnedRow<corpusCalls.CorpusEntry>[] =>
  lines
    .filter(text => text.length > 12)
    .map(text => ({
      esId: studyMaterials.next++,
      userId,
      title: text.split(/[，。：；]/)[0]!.slice(0, 16),
      text,
      publishTime: time(0),
      origin,
    }))
const SURVEY = '2026年调研材料.docx'
const quotes = () =>
  passages.map(([title, text, label], index): OwnedRow<corpusCalls.CorpusEntry> => ({
    esId: 900 + index,
    userId: 1002,
    title,
    text,
    publishTime: time(index * 20),
    labels: [{ label }, { label: '典型案例' }],
    origin: SURVEY,
  }))

// --- answers that the AI expands ---
const expandedAnswer = (original: string, origin: string, createTime = now()) => {
  const title = '以实干托起群众的幸福'
  const text = `<1>民生连着民心，民心凝聚力量。<1>${original}\n\n<4>治理的温度，藏在群众推门就能找到人的那一刻。<4>把小事办好，就是最大的<7>大事。\n<2>民有所盼，政有所为；\n民有所忧，政有所解。<2>`
  return JSON.stringify({
    title,
    createTime,
    text,
    sources: [{ title: '2026年政府工作报告' }, { title: '基层治理现代化研究' }],
    materialTagsSearchResult: [
      { label: '民生', textInfo: [{ text: '利民之事，丝发必兴。', title: '周官辨非' }] },
      { label: '实干', textInfo: [{ text: '道虽迩，不行不至；事虽小，不为不成。', title: '荀子' }] },
    ],
    ossUrl: origin + storeWordFile([title, ...text.split(/\n+/)]),
  })
}
type Expansion = OwnedRow<expansionCalls.ExpansionHistoryDetail & expansionCalls.ExpandedText>
const expansions = () =>
  [
    '基层治理要有温度。我们要按照部属解决难题，把服务按其做到位。',
    '办好一件小事，胜过开十次会。窗口多开半小时，群众就少请半天假。',
    '乡村要留住人，先要留得住日子：有活干，有学上，有病能看。',
  ].map((originalContent, place): Expansion => ({
    id: 8001 + place,
    userId: 1002,
    vcRecordId: 57 + place,
    createTime: time(place * 30 + 2),
    originalContent,
  }))

export const studyMaterials = createSandboxData(() => ({
  materials: materials(),
  contents: contents(),
  quotes: quotes(),
  files: [
    { id: 700, userId: 1002, filename: SURVEY, url: documentPathAbout('基层治理'), createTime: time(50) },
  ] as OwnedRow<corpusCalls.CorpusFile>[],
  expansions: expansions(),
  next: 8101,
}))
const GOLD = 'ece'

const materialFor = (material: studyCalls.EceMaterial, userId: Id): studyCalls.EceMaterial => ({
  ...material,
  collection: hasInteracted('keep', userId, GOLD, material.contentMd5),
  praise: hasLikedText(userId, material.contentMd5),
  praiseNum: countInteractions('like', 'text', material.contentMd5),
  collectNum: countInteractions('keep', GOLD, material.contentMd5),
  zwCollection: isSaved(userId, material.contentMd5),
})
/**
 * Returns the golden sentences (金句, sentences to quote in essays) that pass these filters. Provincial and city exams have fewer sentences.
 */
function findMaterials({
  eceAreaId,
  keyword,
  examinationType,
  sortType,
  orderBy,
}: Partial<studyCalls.ModelSentenceFilter>) {
  const sortValue = (row: studyCalls.EceMaterial) =>
    sortType === 2 ? row.hot : sortType === 3 ? -Number(row.indexNo) : Date.parse(row.publishTime)
  const rows = studyMaterials.materials.filter(
    ({ title, text, origin, eceLabelsList, examinations }) =>
      (!eceAreaId || sameId(eceAreaId, 1) || examinations.includes(2)) &&
      matchesSearch(keyword, title, text, origin, eceLabelsList) &&
      (!examinationType || examinations.includes(examinationType)),
  )
  return sortType ? rows.sort((a, b) => (sortValue(a) - sortValue(b)) * (orderBy === 'ASC' ? 1 : -1)) : rows
}
const todaysMaterials = () =>
  studyMaterials.materials.filter(({ publishTime }) => publishTime.slice(0, 10) === now().slice(0, 10))
answerPage(studyCalls.pageEceData, (query, { user }) =>
  (query.type === 1 ? todaysMaterials() : findMaterials(query)).map(row => materialFor(row, user.userId)),
)
answer(studyCalls.queryeceDataALLAndToDayCount, query => ({
  toDayCount: todaysMaterials().length,
  allCount: findMaterials(query).length,
}))
answer(studyCalls.handbookList, () =>
  recordsOf(
    studyMaterials.materials.slice(0, 4).map(({ title }, index) => {
      const fileName = `金句手册：${title}`
      const about = studyMaterials.materials.filter(one => [one.title, ...one.similarLabelList!].includes(title))
      return {
        fileName,
        url: storeWordFile([fileName, ...about.map(({ text }) => text)]),
        createTime: time(index * 170),
      }
    }),
  ),
)
/** The topics of the golden sentences. The letter before each topic is the first letter of its pinyin. */
const TOPICS = 'J基层治理 K科技创新 S生态文明 W文化自信 X乡村振兴'.split(' ')
answerPage(studyCalls.queryTopicWordData, ({ keywordAZ, keyword }) =>
  TOPICS.filter(topic => topic.startsWith(keywordAZ) && matchesSearch(keyword, topic.slice(1)))
    .map(topic => ({ topicWord: topic.slice(1) }))
    .filter(({ topicWord }) => studyMaterials.materials.some(({ title }) => title === topicWord)),
)
answerPage(studyCalls.myEceDataCollect, (_, { user }) =>
  studyMaterials.materials.map(row => materialFor(row, user.userId)).filter(({ collection }) => collection),
)
const withoutTags = (row: studyCalls.EceMaterial) => ({ ...row, text: row.text.replace(/<[^>]+>/g, '') })
answer(studyCalls.eceTopicMore, ({ esId }, { user }) => {
  const row = studyMaterials.materials.find(one => sameId(one.esId, esId))
  if (!row) return new Refusal(4004, '该金句已下线')
  const before = withoutTags(materialFor(row, user.userId))
  row.hot++
  return before
})
answer(studyCalls.nextEceData, ({ indexNo, ...query }, { user }) => {
  const rows = findMaterials(query)
  const row = rows[rows.findIndex(one => sameId(one.indexNo, indexNo)) + 1]
  return row ? withoutTags(materialFor(row, user.userId)) : null
})
/**
 * The library's list of compositions contains the golden sentences (金句) of the essay training. `collect` is true if the user has saved the
 * sentence.
 */
answerPublicly(compositionList, ({ page, size: limit, sortField, sort }, { user }) => {
  const rows = findMaterials({ sortType: sortField ? 2 : 1, orderBy: sort ? 'DESC' : 'ASC' }).map(row => ({
    ...row,
    esId: String(row.esId),
    labels: row.eceLabelsList!.map(label => ({ label })),
    collect: isSaved(user.userId, row.contentMd5),
  }))
  return pageOf(rows, { page, limit })
})
answer(studyCalls.eceCollect, ({ contentMd5 }, { user }) => {
  setInteraction('keep', user.userId, GOLD, contentMd5)
})
const EDITOR = 1002
dictionaryItemsByType.DEL_SHUN_LUN_ECE_DATA = [{ text: '金句编辑', values: `${EDITOR},1009` }]
answer(studyCalls.delEceData, ({ contentMd5 }, { user }) => {
  if (!sameId(user.userId, EDITOR)) return new Refusal(403, '没有删除权限')
  studyMaterials.materials = studyMaterials.materials.filter(row => row.contentMd5 !== contentMd5)
})

const contentFor = ({ commonTopicId, ...item }: Content, userId: Id): studyCalls.StudyContentItem => ({
  ...item,
  commonTopicId,
  name: nameAndPortraitOf(commonTopicId).nickName,
  icon: nameAndPortraitOf(commonTopicId).headImg,
  fansNum: countFollowersAndLikes(commonTopicId).fansNum,
  isPraise: hasInteracted('like', userId, 'QOWORKS', item.id),
  praiseNum: item.praiseNum + countInteractions('like', 'QOWORKS', item.id),
  collectionNum: countInteractions('keep', 'AIQO', item.id),
  commentNum: commentsAbout({ type: ReactionTargetKind.content, target: item.id }).length,
  isCollection: isSaved(userId, item.id),
  isAttention: isFollowed(userId, commonTopicId),
})
answerPage(studyCalls.homeContentList, ({ isRecommend, type, keyWord }, { user }) =>
  studyMaterials.contents
    .filter(({ category }) => category === (isRecommend === '' ? type : undefined))
    .map(row => contentFor(row, user.userId))
    .filter(({ title, name }) => matchesSearch(keyWord, title, name)),
)
answerPage(studyCalls.getQOCollectData, (_, { user }) =>
  studyMaterials.contents.map(row => contentFor(row, user.userId)).filter(({ isCollection }) => isCollection),
)
for (const endpoint of [studyCalls.getContentById, studyCalls.getHomeContentById])
  answer(endpoint, ({ id }, { user }) =>
    contentFor(requireRow(studyMaterials.contents, id, '内容已下线', 4004), user.userId),
  )
answer(studyCalls.praise, ({ type, targetId }, { user }) => {
  setInteraction('like', user.userId, type, targetId)
})

answerPage(corpusCalls.pageQuery, ({ keyword, type, orderBy }, { user }) => {
  const rows = ownRows(studyMaterials.quotes, user).filter(({ title, text, labels }) => {
    const names = labels?.map(({ label }) => label) ?? []
    return type === 2 ? names.includes(keyword) : matchesSearch(keyword, title, text, names)
  })
  return orderBy === 'ASC' ? rows.reverse() : rows
})
answer(
  corpusCalls.materialDetail,
  ({ esId }, { user }) =>
    ownRows(studyMaterials.quotes, user).find(quote => sameId(quote.esId, esId)) ?? new Refusal(4004, '语料已删除'),
)
answer(corpusCalls.delMaterialData, ({ esIds }, { user }) => {
  const deletedIds = [esIds].flat().map(String)
  remove(studyMaterials.quotes, ({ esId, userId }) => sameId(userId, user.userId) && deletedIds.includes(String(esId)))
})
answer(corpusCalls.memory, (_, { user }) => ({
  usedSpace: `${ownRows(studyMaterials.files, user).length}M`,
  totalSpace: '100M',
}))
answer(corpusCalls.listFiles, (_, { user }) => recordsOf(ownRows(studyMaterials.files, user)))
answerDeleteRequest(corpusCalls.deleteFiles, () => studyMaterials.files)
const upload = declarePostEndpoint<{ file: StoredFile; fileName?: string }>(
  '/inkvaleapi/yxBriefCase/database/uploadFile',
)
answer(upload, ({ file, fileName }, { user: { userId }, origin }) => {
  const lines = requireReadableLines(linesOf(file.bytes))
  const id = studyMaterials.next++
  const filename = fileName || file.name || '文档.docx'
  const key = `corpus/${id}${/\.\w+$/.exec(filename)?.[0] ?? '.docx'}`
  storedFiles.set(key, file)
  studyMaterials.files.unshift({ id, userId, filename, url: `${origin}/oss/${key}`, createTime: time(0) })
  studyMaterials.quotes.unshift(...passagesOf(lines, filename, userId))
})

answer(expansionCalls.finalExpansionResult, ({ originalContent, vcRecordId }, { user: { userId }, origin }) => {
  if (!spendPrepaidAiTexts(0, userId)) return new Refusal(4001, 'AI申论90分提级包次数不足')
  return startJob(userId, 'expand', () => {
    studyMaterials.expansions.unshift({
      id: studyMaterials.next++,
      userId,
      vcRecordId,
      originalContent,
      createTime: time(0),
    })
    return expandedAnswer(originalContent, origin)
  })
})
answer(expansionCalls.getExpansionResultByExpandId, ({ expandId }, { user }) => {
  const job = pollJob<string>(expandId, user.userId)
  if (job.state === 'done') return job.result
  return job.state === 'running' ? new Refusal(2004, '拓展中') : new Refusal(2002, '拓展失败')
})
answer(expansionCalls.terminationExpansionResult, ({ expandId }, { user }) => {
  if (!stopJob(expandId, user.userId)) return new Refusal(4001, '任务已结束')
  addPrepaidAiTexts(0, user.userId, 1)
})
answerPage(expansionCalls.listExpansionHistoryRecord, (_, { user }) => ownRows(studyMaterials.expansions, user))
answer(expansionCalls.listExpansionHistoryDetailById, ({ id }, { user, origin }) => {
  const rows: (Partial<Expansion> & (typeof briefcaseRecords.polished)[0])[] = [
    ...briefcaseRecords.polished,
    ...studyMaterials.expansions,
  ]
  const record = requireFound(findOwnRow(rows, id, user), '记录不存在', 4004)
  const { originalContent, verificationContent = originalContent, createTime } = record
  record.expansionContent ??= expandedAnswer(originalContent, origin, createTime)
  return {
    vcRecordId: 57,
    ...record,
    verificationContent,
    datailsList: findMistakes(originalContent).map(found => ({
      ...found,
      source: found.sentence,
      vec_fragment: found.vec_fragment.map(part => ({
        ...part,
        use: part.operation !== 3 && !verificationContent!.includes(part.ori_frag),
      })),
    })),
  }
})
answer(expansionCalls.deleteExpansionHistoryById, ({ id }, { user }) => {
  studyMaterials.expansions = studyMaterials.expansions.filter(
    one => !sameId(one.id, id) || !sameId(one.userId, user.userId),
  )
  briefcaseRecords.polished = briefcaseRecords.polished.filter(
    one => !sameId(one.id, id) || !sameId(one.userId, user.userId),
  )
})
answer(expansionCalls.updateVerificationContent, ({ vcRecordId, verificationContent }, { user }) => {
  for (const one of ownRows(studyMaterials.expansions, user))
    if (sameId(one.vcRecordId, vcRecordId)) one.verificationContent = verificationContent
})

const imported = (lines: string[]) => ({ data: parseExamPaper(requireReadableLines(lines)) })
answer(uploadFileByUrl, ({ fileUrl }) => imported(linesOfFile(fileUrl)))
answer(
  declarePostEndpoint<{ file: StoredFile }, { data: QuestionImport }>('/inkvaleapi/yxShenLun/shenLun/uploadFile'),
  ({ file }) => imported(linesOf(file.bytes)),
)
answer(extractWordDocumentContent, ({ url }) => requireReadableLines(linesOfFile(url)).join('\n'))

allowVisitors(
  studyCalls.homeContentList,
  studyCalls.getContentById,
  studyCalls.getHomeContentById,
  studyCalls.pageEceData,
  studyCalls.eceTopicMore,
  studyCalls.nextEceData,
)
