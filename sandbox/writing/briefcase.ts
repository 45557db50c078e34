// The AI briefcase (公文包), in which the AI writes official documents: the region and the office that issue a document, its theme and its
// form, the finished texts, and what users pay.
import dayjs from 'dayjs'
import { groupBy, pull, sortBy } from 'es-toolkit'
import { type PackSpecification, queryInterestsProduct } from '@/api/shopping/platformOrder'
import * as calls from '@/api/writing/briefcase'
import { takingCharacters } from '@/api/writing/document'
import { sameId, type Id } from '@/utils/text/id'
import { userOf, type Account } from '../accounts'
import { answer, answerPage, requireFound, answerPublicly, Refusal, matchesSearch } from '../answers'
import type { Icon } from '../drawings/svg'
import { documentPathAbout, titledTextAbout } from '../library/texts'
import { storeWordFile } from '../library/wordFiles'
import { pollJob, startJob } from '../backgroundJobs'
import { offerPacks } from '../orders/platformOrder'
import { regionsBelow } from '../home/regions'
import { answerDeleteRequest, ownRows, findOwnRow, type OwnedRow } from '../ownRows'
import { addPrepaidAiTexts, spendPrepaidAiTexts } from './toolUses'
import { dictionaryItemsByType } from '../funds/wallet'
import { createSandboxData } from '../sandboxData'
import { ago, now } from '../clock'

// --- the region and the office that issue a document ---
/** The regions below a region, down to the districts. Provinces with the most cities come first. */
const areasBelow = (code = ''): calls.OdAreaNode[] =>
  sortBy(regionsBelow(code), [({ code }) => -regionsBelow(code).length]).map(({ code, name }) => ({
    id: code,
    name,
    odAreas: code.endsWith('00') ? areasBelow(code) : [],
  }))
// The whole country is the single root. Below it, a code that ends in 00, such as 330100, is
// opened further, while a code such as 330106 is a leaf with an empty list.
answer(calls.queryEreaLevel, () => [{ id: 1, name: '全国', odAreas: areasBelow() }])
answer(calls.queryDepartLevel, ({ id }) =>
  ['办公厅 秘书处 综合处', '发展和改革委员会 规划处', '教育局'].map((line, index) => {
    // The first word of a line is the department and the others are its offices; 教育局 has none and
    // gets an empty list.
    const [name, ...offices] = line.split(' ')
    // Ids are built from the region's id, so they differ between regions: region 1 has the
    // departments 100 to 102, and the offices of department 100 are 1000 and 1001. The sample
    // drafts refer to region 1 and department 100.
    const departmentId = Number(id) * 100 + index
    return {
      id: departmentId,
      name: name!,
      odDeparts: offices.map((name, index) => ({ id: departmentId * 10 + index, name })),
    }
  }),
)

// --- themes and their forms ---
/** The second column is the number of the form that the user fills in. The last theme has no form. */
const themes: [group: string, form: number, icon: Icon, title: string, intro: string][] = [
  ['讲话致辞', 1, 'Mic', '会议讲话稿', '说清形势、任务与要求'],
  ['讲话致辞', 2, 'PartyPopper', '开幕致辞', '简短、热情、得体'],
  ['通知公告', 11, 'Megaphone', '会议通知', '时间、地点、议程一次写全'],
  ['通知公告', 12, 'Award', '表彰决定', '事迹与决定并重'],
  ['通知公告', 0, 'BookOpen', '学习体会', '结合岗位谈认识'],
]
/**
 * The id combines type and form: type 2 with form 11 gives 211, titled 国标会议通知. A theme with form 0
 * keeps the id 0 in every type, because `form &&` stops there. The prefixes exist for types 1 to
 * 3, and that of type 1 is empty.
 */
const themesOf = (type = 1) =>
  themes.map(([group, form, icon, title, intro]) => ({
    group,
    id: form && type * 100 + form,
    title: `${['', '', '国标', '党建'][type]}${title}`,
    intro,
    icon: `/files/yx/app${form}-${icon}.png`,
  }))
/**
 * Reverses the numbering above: 211 / 100 rounds down to type 2, whose themes are then searched
 * for the id 211.
 */
const themeOf = (id: Id) => themesOf(Math.floor(Number(id) / 100)).find(one => sameId(one.id, id))
// The first three themes are the popular ones. The common ones below start at the third, so 会议通知
// is in both lists.
answerPage(calls.hotList, query => themesOf(query.type).slice(0, 3))
answerPage(calls.commonList, query => themesOf(query.type).slice(2))
// The search runs before the grouping, so a group without a match disappears instead of showing up
// empty. Groups keep the order in which they first occur in `themes`.
answer(calls.groupList, ({ type, search }) => {
  const found = themesOf(type).filter(({ title, intro }) => matchesSearch(search, title, intro))
  return Object.entries(groupBy(found, ({ group }) => group)).map(([title, typeList]) => ({ title, typeList }))
})

const field = (
  id: number,
  inputType: calls.DocumentFormField['inputType'],
  title: string,
  paramName: string,
  more: Partial<calls.DocumentFormField> = {},
): calls.DocumentFormField => ({
  id,
  inputType,
  title,
  paramName,
  isRequired: 1,
  placeholder: `请输入${title}`,
  ...more,
})
/**
 * The values are strings that count from "1". `textOfForm` relies on this: for the length, "1"
 * means 简短.
 */
const choice = (...names: string[]) => ({
  optionArray: names.map((name, index) => ({ name, value: String(index + 1) })),
})
function fieldsOf(title: string) {
  // Only the words of the first two fields depend on the theme. Their parameter names stay `name`
  // and `form`, so `textOfForm` can read the input for any theme in the same way.
  const [name, form, ...forms] = title.includes('表彰')
    ? ['表彰对象', '表彰类别', '集体', '个人']
    : ['会议名称', '会议形式', '现场会议', '视频会议']
  return [
    field(1, 1, name!, 'name'),
    field(2, 2, form!, 'form', choice(...forms)),
    field(3, 2, '篇幅', 'length', choice('简短', '详细')),
    field(4, 5, '开始日期', 'from'),
    field(5, 5, '结束日期', 'to', { isRequired: 0 }),
    field(6, 4, '补充说明', 'remark', { isRequired: 0 }),
    field(7, 1, '落款', 'sign', { isRequired: 0, defaultValue: '办公室' }),
  ]
}
// An id that matches no theme is answered with code 4004.
answer(calls.findForm, ({ id }) => {
  const theme = requireFound(themeOf(id), '该文体已下线', 4004)
  return { ...theme, boxTitle: `${theme.title}要素`, options: fieldsOf(theme.title) }
})
/** Writes a document from what the user has typed into its form. If he has chosen a short document, it contains only the first lines. */
function textOfForm(title: string, data: Record<string, unknown>) {
  const { name, remark, sign, length } = data
  // Removes the prefix of the type and the word 会议 from the title, so that the heading doesn't say
  // it twice: 安全生产例会 with 国标会议通知 becomes 安全生产例会通知.
  const [heading, ...lines] = titledTextAbout(`${String(name)}${title.replace(/^(国标|党建)?(会议)?/, '')}`)
  // Goes through the form's fields again, because the input holds only parameter names and raw
  // values. A date arrives in milliseconds: "1767196800000" becomes 2026年1月1日 in China's time
  // zone. A choice is replaced by its name. Plain text fields yield nothing here, as the heading
  // and the last lines already contain them.
  const facts = fieldsOf(title).flatMap(({ title, paramName, inputType, optionArray }) => {
    const value = data[paramName]
    const valueText =
      inputType === 5
        ? value && dayjs(Number(value)).format('YYYY年M月D日')
        : optionArray?.find(one => one.value === value)?.name
    // Empty optional fields are dropped. The length is dropped too, since it controls how much is
    // written and is no fact for the document.
    return valueText && paramName !== 'length' ? `${title}：${valueText}` : []
  })
  // A short document keeps three lines after the heading; an undefined end keeps them all. The
  // facts, the remark and the signature are never cut.
  return [
    heading!,
    ...lines.slice(0, length === '1' ? 3 : undefined),
    ...facts,
    ...[remark, sign].filter(Boolean).map(String),
  ]
}

// --- what each user has written, entered and photographed before ---
/** The text that users get for every photo, because the sandbox can't read photos. */
export const SAMPLE_PHOTO_TEXT = '演示平台不识别照片上的字，这一句是示例。'
/**
 * `data` has the form in which a user's input is stored when a document is ordered: a JSON string
 * with choices as "1" or "2" and dates in milliseconds. Type 111 is 会议通知, that is, type 1 with
 * form 11.
 */
const meeting = (name: string) => ({
  title: '会议通知',
  keyWords: name,
  type: 111,
  data: JSON.stringify({ name, form: '2', length: '1', from: '1767196800000', to: '', remark: '', sign: '办公室' }),
})
export const briefcaseRecords = createSandboxData<{
  /**
   * A `type` of 0 marks a collection of reference texts, which has no form; otherwise it is the
   * theme's id. While a new draft is being written, its `ossUrl` is empty.
   */
  drafts: OwnedRow<calls.DraftRecord & { id: Id }>[]
  polished: OwnedRow<calls.PolishRecord>[]
  /**
   * Earlier entries belong to one field of one theme, so `type` and `inputName` are needed
   * together to find them.
   */
  inputs: OwnedRow<calls.FormInputRecord & { type: Id }>[]
  photos: OwnedRow<calls.PhotoTextRecord>[]
}>(() => ({
  drafts: [
    meeting('年度工作部署会'),
    { title: '主题参阅材料', keyWords: '乡村振兴、基层治理', type: 0 },
    meeting('第四季度安全生产例会'),
    { title: '主题参阅材料', keyWords: '营商环境', type: 0 },
  ].map((draft, index) => ({
    id: 500 + index,
    userId: 1002,
    ...draft,
    createTime: ago(index),
    ossUrl: documentPathAbout(draft.type ? `${draft.keyWords}通知` : draft.keyWords),
    areaId: 1,
    departId: 100,
    dataId: 1 as const,
  })),
  polished: [
    '各部门要把重点工作抓细抓实，确保全年目标顺利完成。',
    '会后请各处室对照清单逐项落实，每周五前报送进展。',
  ].map((originalContent, index) => ({ id: 600 + index, userId: 1002, originalContent, createTime: ago(index) })),
  inputs: ['2026年度工作部署会', '第四季度安全生产例会'].map((inputValue, index) => ({
    id: index + 1,
    userId: 1002,
    type: 101,
    inputName: 'name',
    inputValue,
  })),
  photos: ['各处室要按照分工抓好落实。', '会议强调，要把群众的事放在心上。'].map((characterContent, index) => ({
    id: 300 + index,
    userId: 1002,
    characterContent,
    imgUrl: `/files/word/page-${encodeURIComponent(characterContent)}.png`,
    updateTime: ago(index),
  })),
}))
/**
 * Used both for showing and for clearing the entries, so clearing removes exactly what the user
 * was shown.
 */
const formerInputs = ({ type, inputName }: Pick<calls.FormInputRecord, 'inputName'> & { type: Id }, user: Account) =>
  ownRows(briefcaseRecords.inputs, user).filter(one => sameId(one.type, type) && one.inputName === inputName)
answer(calls.getOdLogRecordsList, (field, { user }) => formerInputs(field, user))
answerDeleteRequest(calls.deleteSingleRecords, () => briefcaseRecords.inputs)
answer(calls.clearedList, (field, { user }) => {
  // `pull` changes the stored list itself and finds the rows by identity. Entries of other users,
  // themes and fields stay.
  pull(briefcaseRecords.inputs, formerInputs(field, user))
})

// --- texts that the AI writes in the background; users pay for a number of texts in advance ---
const NO_USES = new Refusal(4009, 'AI公文包次数不足')
function draft(userId: Id, draft: Omit<calls.DraftRecord, 'id' | 'createTime'>, origin: string, text: string[]) {
  // The payment comes first. If no prepaid text is left, neither a job nor a row in the list is
  // created. Drafts and polished texts use up the same stock.
  if (!spendPrepaidAiTexts(1, userId)) return NO_USES
  // The callback uses `id` and `record`, which get their values only after startJob has returned.
  // A job that ran during this call would fail, so its work has to start later.
  const id: number = startJob(userId, 'draft', () => {
    record.ossUrl = origin + storeWordFile(text)
    // every second document has another version, which names its sources
    const extraOssUrl = id % 2 ? '' : origin + storeWordFile([...text, '来源：2026年政府工作报告'])
    return { status: 1, ossUrl: record.ossUrl, extraOssUrl }
  })
  const record = { ...draft, id, userId, ossUrl: '', createTime: now() }
  // The draft is listed at once, with an empty address. The job later fills in the address on this
  // same object, so no copy may be stored here.
  briefcaseRecords.drafts.unshift(record)
  return id
}
// `dataType` is taken out so that it isn't stored with the draft; the remaining fields are.
answer(calls.referenceDetails, ({ dataType: _kinds, ...scope }, { user, origin }) =>
  draft(user.userId, { title: '主题参阅材料', type: 0, ...scope }, origin, titledTextAbout(scope.keyWords)),
)
// The text is composed here, before `draft` takes the payment; only storing it as a Word file
// waits for the job. An unknown theme gives an empty title, for which the fields of a meeting are
// used.
answer(calls.getDocumentResolution, ({ id, data, ...scope }, { user, origin }) => {
  const title = themeOf(id)?.title ?? ''
  const record = { title, keyWords: String(data.name), type: Number(id), data: JSON.stringify(data), ...scope }
  return draft(user.userId, record, origin, textOfForm(title, data))
})
answer(calls.getReferenceDetailsById, ({ id }, { user }) => {
  const job = pollJob<calls.DraftJobStatus>(id, user.userId)
  // The job's own result is preferred because it alone contains `extraOssUrl`, the second version.
  if (job.state === 'done') return job.result
  const earlier = requireFound(findOwnRow(briefcaseRecords.drafts, id, user), '任务不存在', 4004)
  // While the job is running, the status is 0 and the address still empty. A draft without a known
  // job, such as a sample, counts as finished and gives its stored address.
  return { status: job.state === 'running' ? 0 : 1, ossUrl: earlier.ossUrl }
})
answerPage(calls.getReferenceDetailsList, (_, { user }) => ownRows(briefcaseRecords.drafts, user))

answer(calls.manuscriptPolishing, ({ content }, { user: { userId } }) => {
  if (!spendPrepaidAiTexts(1, userId)) return NO_USES
  // Unlike a draft, a polished text is added to the list only when its job is done.
  const id: number = startJob(userId, 'polish', () =>
    briefcaseRecords.polished.unshift({ id, userId, originalContent: content, createTime: now() }),
  )
  return id
})
answer(calls.finalExpansionResultDetail, ({ id }, { user }) => ({
  id,
  status: ({ running: 0, done: 1, unknown: 2 } as const)[pollJob(id, user.userId).state],
}))
answerPage(calls.finalExpansionResultList, ({ keywords }, { user }) =>
  ownRows(briefcaseRecords.polished, user).filter(({ originalContent }) => matchesSearch(keywords, originalContent)),
)

// --- photos ---
answer(takingCharacters, ({ fileUrl }, { user: { userId } }) => {
  // Without a photo, the answer is an empty text and no row is stored.
  if (!fileUrl) return ''
  // Two photos stored in the same millisecond still get different ids, because the list has grown
  // by one in between.
  const id = Date.now() + briefcaseRecords.photos.length
  briefcaseRecords.photos.unshift({
    id,
    userId,
    characterContent: SAMPLE_PHOTO_TEXT,
    imgUrl: fileUrl,
    updateTime: now(),
  })
  return SAMPLE_PHOTO_TEXT
})
answerPage(calls.getTakingCharactersList, ({ text }, { user }) =>
  ownRows(briefcaseRecords.photos, user).filter(({ characterContent }) => matchesSearch(text, characterContent)),
)
answer(calls.editTakingCharacter, ({ id, characterContent }, { user }) => {
  const record = requireFound(findOwnRow(briefcaseRecords.photos, id, user), '记录不存在', 4004)
  record.characterContent = characterContent
})
answerDeleteRequest(calls.deleteTakingCharactersById, () => briefcaseRecords.photos)
// The same sample card is returned whatever picture is sent.
answer(calls.identifyBusinessCardInfo, () => ({
  name: '顾明远',
  position: '总经理',
  workUnit: '杭州明远科技有限公司',
  mobile: '13900000088',
  email: 'gu@example.com',
  detailAddress: '浙江省杭州市西湖区文三路188号',
}))

// --- packs of texts that the user can buy, and memberships ---
const PRICES = { 1: 9.9, 10: 68, 50: 298, 200: 798, 500: 1680, 1000: 2980 }
/**
 * JavaScript goes through whole-number keys in ascending order, however they are written, so the
 * pack of 10 gets the id 9702. Adding a pack of 5 would move it to 9703, so new sizes change the
 * ids of all larger packs.
 */
const packs = Object.entries(PRICES).map(([quantity, price], index): PackSpecification => ({
  id: 9701 + index,
  name: `${quantity}次`,
  price,
  quantity: Number(quantity),
}))
const memberships = (
  [
    ['银卡会员', 1, 25, 0.95, 'yin', 'month1'],
    ['金卡会员', 3, 68, 0.9, 'jin', 'quarter1'],
    ['钻石会员', 12, 199, 0.85, 'zuan', 'year1'],
  ] as const
).map(([name, months, price, servicesDiscount, icon, code], index) => ({
  id: 9801 + index,
  name,
  months,
  price,
  servicesDiscount,
  iconImg: `/files/yx/${icon}.png`,
  productCode: `sandbox.vip.${code}`,
}))
// Three packs of 50 add 150 texts. The first argument must be the same 1 that is used when texts
// are spent.
offerPacks('公文包', packs, ({ quantity }, userId, times) => addPrepaidAiTexts(1, userId, quantity! * times))
offerPacks('会员', memberships, ({ months }, userId, times) => {
  const user = userOf(userId)!
  // A membership that is still running is extended from its last day, so no paid time is lost;
  // otherwise it starts today. Two quarters bought with an end on 2027-01-15 lead to 2027-07-15.
  // The comparison is one of strings, so it needs dates with the year first and padded zeros, as
  // the next line writes them.
  const until = dayjs(user.expirationDate > now() ? user.expirationDate : undefined).add(months * times, 'month')
  Object.assign(user, { memberlevel: 2, expirationDate: until.format('YYYY-MM-DD') })
})
answer(calls.queryAiDocumentProduct, () => [{ id: 97, productSpecifications: packs }])
answer(queryInterestsProduct, () => [{ id: 98, productSpecifications: memberships }])

// --- the time that users save with the AI ---
answer(calls.userSavetime, (_, { user }) => ownRows(briefcaseRecords.drafts, user).length * 3)
answerPublicly(calls.allProvinceUserSavetime, () => ({ province: 31, savetimeNum: 128600, userNum: 14500 }))
// Each value joins the cover and the film with "|". The ending -3x4 is the one that `videoPathFor`
// creates for its default ratio.
dictionaryItemsByType.AI_CASE_VIDEO = ['desk', 'room', 'city', 'harvest']
  .map(scene => `/files/clips/${scene}-3x4.mp4`)
  .map((film, index) => ({ text: String(index), values: `${film}?frame|${film}` }))
dictionaryItemsByType.AI_BRIEF_CASE_EXAMPLE_KEYWORD = '乡村振兴 基层治理 数字政府 营商环境'
  .split(' ')
  .map(values => ({ text: '', values }))
// This type already has entries from the wallet, so the new one is added instead of replacing the
// list. The wallet's module must have created the list before this line runs.
dictionaryItemsByType.PROMOTION_ACTIVITY!.push({ text: 'date_limit', values: '2026年12月1日至2027年1月31日' })
