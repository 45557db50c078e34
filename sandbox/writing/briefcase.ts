// the AI briefcase: where a document may come from, its themes and forms, the texts that it writes, what it costs
import dayjs from 'dayjs'
import { type PackSpecification, queryInterestsProduct } from '@/api/shopping/platformOrder'
import {
  type DocumentFormField,
  type DraftJobStatus,
  type DraftRecord,
  type DraftTheme,
  type FormInputRecord,
  type OdAreaNode,
  type PhotoTextRecord,
  type PolishRecord,
  allProvinceUserSavetime,
  clearedList,
  commonList,
  deleteSingleRecords,
  deleteTakingCharactersById,
  editTakingCharacter,
  finalExpansionResultDetail,
  finalExpansionResultList,
  findForm,
  getDocumentResolution,
  getOdLogRecordsList,
  getReferenceDetailsById,
  getReferenceDetailsList,
  getTakingCharactersList,
  groupList,
  hotList,
  identifyBusinessCardInfo,
  manuscriptPolishing,
  queryAiDocumentProduct,
  queryDepartLevel,
  queryEreaLevel,
  referenceDetails,
  userSavetime,
} from '@/api/writing/briefcase'
import { takingCharacters } from '@/api/writing/document'
import { sameId, type Id } from '@/utils/text/id'
import { userOf } from '../accounts'
import { answer, answerPage, Refusal } from '../answers'
import { fileAbout, textAbout } from '../library/texts'
import { keepWord } from '../library/wordFiles'
import { askJob, startJob } from '../longWork'
import { sell } from '../orders/platformOrder'
import { addToPack, takeFromPack } from './uses'
import { dictionary } from '../funds/wallet'
import { world } from '../world'
import { ago, now } from '../clock'

const time = (daysAgo: number) => ago(daysAgo)

// --- where a document comes from ---
const places: [province: string, cities: [city: string, districts: string[]][]][] = [
  [
    '浙江省',
    [
      ['杭州市', ['西湖区', '余杭区', '滨江区']],
      ['宁波市', []],
    ],
  ],
  ['广东省', [['广州市', ['天河区', '越秀区']]]],
  ['黑龙江省', [['哈尔滨市', ['道里区']]]],
]
const country: OdAreaNode = {
  id: 1,
  name: '全国',
  odAreas: places.map(([name, cities], p) => ({
    id: 10 + p,
    name,
    odAreas: cities.map(([name, districts], c) => ({
      id: (10 + p) * 10 + c,
      name,
      odAreas: districts.map((name, d) => ({ id: ((10 + p) * 10 + c) * 10 + d, name })),
    })),
  })),
}
answer(queryEreaLevel, () => [country])
answer(queryDepartLevel, ({ id }) =>
  [
    ['办公厅', ['秘书处', '综合处']],
    ['发展和改革委员会', ['规划处']],
    ['教育局', []],
  ].map(([name, below], index) => ({
    id: Number(id) * 100 + index,
    name: name as string,
    odDeparts: (below as string[]).map((name, place) => ({ id: (Number(id) * 100 + index) * 10 + place, name })),
  })),
)

// --- themes and their forms ---
const themes: [group: string, titles: [title: string, intro: string][]][] = [
  [
    '讲话致辞',
    [
      ['会议讲话稿', '说清形势、任务与要求'],
      ['开幕致辞', '简短、热情、得体'],
    ],
  ],
  [
    '通知公告',
    [
      ['会议通知', '时间、地点、议程一次写全'],
      ['表彰决定', '事迹与决定并重'],
      ['学习体会', '结合岗位谈认识'],
    ],
  ],
]
/** The last one has no form. */
const groupsOf = (type: number) =>
  themes.map(([title, list], group) => ({
    title,
    typeList: list.map(([title, intro], place): DraftTheme => ({
      id: title === '学习体会' ? '' : type * 100 + group * 10 + place + 1,
      title: type === 1 ? title : `${['', '', '国标', '党建'][type]}${title}`,
      intro,
      icon: `/files/yx/icon_text${group}${place}.png`,
      boxTitle: '主题词',
      placeholder: '请输入主题词',
    })),
  }))
const themesOf = (type = 1) => groupsOf(type).flatMap(({ typeList }) => typeList)
answerPage(hotList, query => themesOf(query.type).slice(0, 3))
answerPage(commonList, query => themesOf(query.type).slice(2))
answer(groupList, ({ type = 1, search = '' }) =>
  groupsOf(type).map(group => ({ ...group, typeList: group.typeList.filter(({ title }) => title.includes(search)) })),
)

const field = (
  id: number,
  inputType: DocumentFormField['inputType'],
  title: string,
  paramName: string,
  more: Partial<DocumentFormField> = {},
): DocumentFormField => ({ id, inputType, title, paramName, isRequired: 1, placeholder: `请输入${title}`, ...more })
const choice = (...names: string[]) => ({
  optionArray: names.map((name, index) => ({ name, value: String(index + 1) })),
})
answer(findForm, ({ id }) => {
  const theme = themesOf(Math.floor(Number(id) / 100)).find(one => sameId(one.id, id))
  if (!theme) return new Refusal(4004, '该文体已下线')
  return {
    title: theme.title,
    icon: theme.icon,
    boxTitle: `${theme.title}要素`,
    intro: theme.intro,
    options: [
      field(1, 1, '会议名称', 'name'),
      field(2, 2, '会议形式', 'form', choice('现场会议', '视频会议')),
      field(3, 2, '篇幅', 'length', choice('简短', '详细')),
      field(4, 5, '开始日期', 'from'),
      field(5, 5, '结束日期', 'to', { isRequired: 0 }),
      field(6, 4, '补充说明', 'remark', { isRequired: 0 }),
      field(7, 1, '落款', 'sign', { isRequired: 0, defaultValue: '办公室' }),
    ],
  }
})

// --- what each user has ---
const meeting = (name: string) => ({
  title: '会议通知',
  keyWords: name,
  type: 111,
  data: JSON.stringify({ name, form: '2', length: '1', from: '1767196800000', to: '', remark: '', sign: '办公室' }),
})
export const briefcase = world<{
  drafts: (DraftRecord & { id: Id; userId: Id })[]
  polished: (PolishRecord & { userId: Id })[]
  inputs: (FormInputRecord & { userId: Id; type: Id })[]
  photos: (PhotoTextRecord & { userId: Id })[]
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
    createTime: time(index),
    ossUrl: fileAbout(draft.keyWords),
    areaId: 1,
    departId: 100,
    dataId: 1 as const,
  })),
  polished: [
    '各部门要把重点工作抓细抓实，确保全年目标顺利完成。',
    '会后请各处室对照清单逐项落实，每周五前报送进展。',
  ].map((originalContent, index) => ({ id: 600 + index, userId: 1002, originalContent, createTime: time(index) })),
  inputs: ['2026年度工作部署会', '第四季度安全生产例会'].map((inputValue, index) => ({
    id: index + 1,
    userId: 1002,
    type: 101,
    inputName: 'name',
    inputValue,
  })),
  photos: ['各处室要按照分工抓好落实，每周五前报送进展。', '会议强调，要把群众的事放在心上。'].map(
    (characterContent, index) => ({
      id: 300 + index,
      userId: 1002,
      characterContent,
      imgUrl: `/files/word/page${index}.png`,
      updateTime: time(index),
    }),
  ),
}))
answer(getOdLogRecordsList, ({ type, inputName }, { user }) =>
  briefcase.inputs.filter(
    one => sameId(one.userId, user.userId) && sameId(one.type, type) && one.inputName === inputName,
  ),
)
answer(deleteSingleRecords, ({ id }) => {
  briefcase.inputs = briefcase.inputs.filter(one => !sameId(one.id, id))
})
answer(clearedList, ({ type, inputName }, { user }) => {
  briefcase.inputs = briefcase.inputs.filter(
    one => !(sameId(one.userId, user.userId) && sameId(one.type, type) && one.inputName === inputName),
  )
})

// --- texts in the making ---
/** Each costs a use; one that fails gives it back. */
const NO_USES = new Refusal(4009, 'AI公文包次数不足')
const take = (userId: Id) => takeFromPack(1, userId)
const giveBack = (userId: Id) => addToPack(1, userId, 1)
const draft = (userId: Id, record: Omit<DraftRecord, 'id' | 'createTime'>, origin: string, end: string[] = []) => {
  if (!take(userId)) return NO_USES
  const id: number = startJob(userId, 'draft', () => ({
    status: 1,
    ossUrl: origin + keepWord([record.keyWords, ...textAbout(record.keyWords), ...end]),
    // every other one comes with what it draws on
    extraOssUrl: id % 2 ? '' : origin + keepWord([...textAbout(record.keyWords), '来源：2026年政府工作报告']),
  }))
  briefcase.drafts.unshift({ ...record, id, userId, ossUrl: '', createTime: time(0) })
  return id
}
answer(referenceDetails, ({ dataType: _kinds, ...scope }, { user, origin }) =>
  draft(user.userId, { title: '主题参阅材料', type: 0, ...scope }, origin),
)
answer(getDocumentResolution, ({ id, data, ...scope }, { user, origin }) => {
  const title = themesOf(Math.floor(Number(id) / 100)).find(one => sameId(one.id, id))?.title ?? ''
  const record = { title, keyWords: String(data.name), type: Number(id), data: JSON.stringify(data), ...scope }
  return draft(user.userId, record, origin, [data.remark, data.sign].filter(Boolean).map(String))
})
answer(getReferenceDetailsById, ({ id }, { user }) => {
  const job = askJob<DraftJobStatus>(id, user.userId)
  const earlier = briefcase.drafts.find(one => sameId(one.id, id) && sameId(one.userId, user.userId))
  if (job.state === 'unknown') return earlier ? { status: 1, ossUrl: earlier.ossUrl } : new Refusal(4004, '任务不存在')
  if (job.state === 'done') {
    if (earlier) earlier.ossUrl = job.result.ossUrl
    return job.result
  }
  if (job.state === 'failed') giveBack(user.userId)
  return { status: job.state === 'failed' ? -1 : 0, ossUrl: '' }
})
answerPage(getReferenceDetailsList, (_, { user }) =>
  briefcase.drafts.filter(({ userId }) => sameId(userId, user.userId)),
)

answer(manuscriptPolishing, ({ content }, { user: { userId } }) => {
  if (!take(userId)) return NO_USES
  const id: number = startJob(userId, 'polish', () => {
    if (!briefcase.polished.some(one => one.id === id))
      briefcase.polished.unshift({ id, userId, originalContent: content, createTime: time(0) })
    return id
  })
  return id
})
answer(finalExpansionResultDetail, ({ id }, { user }) => {
  const { state } = askJob(id, user.userId)
  if (state === 'unknown') return new Refusal(4004, '任务不存在')
  if (state === 'failed') giveBack(user.userId)
  return { id, status: state === 'done' ? 1 : state === 'failed' ? 2 : 0 }
})
answerPage(finalExpansionResultList, (query, { user }) =>
  briefcase.polished.filter(one => sameId(one.userId, user.userId) && one.originalContent.includes(query.keywords)),
)

// --- photos ---
const photosOf = (userId: Id) => briefcase.photos.filter(one => sameId(one.userId, userId))
answer(takingCharacters, ({ fileUrl }, { user }) => {
  if (!fileUrl) return ''
  const characterContent = '各处室要按照分工抓好落实，每周五前报送进展。'
  const id = Date.now() + briefcase.photos.length
  briefcase.photos.unshift({ id, userId: user.userId, characterContent, imgUrl: fileUrl, updateTime: time(0) })
  return characterContent
})
answerPage(getTakingCharactersList, (query, { user }) =>
  photosOf(user.userId).filter(({ characterContent }) => characterContent.includes(query.text)),
)
answer(editTakingCharacter, ({ id, characterContent }, { user }) => {
  const record = photosOf(user.userId).find(one => sameId(one.id, id))
  if (!record) return new Refusal(4004, '记录不存在')
  record.characterContent = characterContent
})
answer(deleteTakingCharactersById, ({ ids }, { user }) => {
  briefcase.photos = briefcase.photos.filter(
    one => !sameId(one.userId, user.userId) || !ids.some(id => sameId(id, one.id)),
  )
})
answer(identifyBusinessCardInfo, () => ({
  name: '顾明远',
  position: '总经理',
  workUnit: '杭州明远科技有限公司',
  mobile: '13900000088',
  email: 'gu@example.com',
  detailAddress: '浙江省杭州市西湖区文三路188号',
}))

// --- packs and the membership ---
const packs: PackSpecification[] = [
  [1, 9.9],
  [10, 68],
  [50, 298],
  [200, 798],
  [500, 1680],
  [1000, 2980],
].map(([quantity, price], index) => ({ id: 9701 + index, name: `${quantity}次`, price: price!, quantity }))
const member = (
  id: number,
  name: string,
  months: number,
  price: number,
  servicesDiscount: number,
  icon: string,
  code: string,
) => ({
  months,
  id,
  name,
  price,
  servicesDiscount,
  iconImg: `/files/yx/${icon}.png`,
  productCode: `sandbox.vip.${code}`,
})
const memberships = [
  member(9801, '银卡会员', 1, 25, 0.95, 'yin', 'month1'),
  member(9802, '金卡会员', 3, 68, 0.9, 'jin', 'quarter1'),
  member(9803, '钻石会员', 12, 199, 0.85, 'zuan', 'year1'),
]
sell('公文包', packs, ({ quantity }, userId, times) => addToPack(1, userId, quantity! * times))
sell('会员', memberships, ({ months }, userId) => {
  const user = userOf(userId)!
  const isMember = Number(user.memberlevel) > 1 && user.expirationDate > now()
  const until = dayjs(isMember ? user.expirationDate : undefined).add(months, 'month')
  Object.assign(user, { memberlevel: 2, expirationDate: until.format('YYYY-MM-DD') })
})
answer(queryAiDocumentProduct, () => [{ id: 97, productSpecifications: packs }])
answer(queryInterestsProduct, () => [{ id: 98, productSpecifications: memberships }])

// --- the time that it has saved ---
answer(userSavetime, (_, { user }) => briefcase.drafts.filter(({ userId }) => sameId(userId, user.userId)).length * 3)
answer(allProvinceUserSavetime, () => ({ province: 31, savetimeNum: 128600, userNum: 14500 }))
dictionary.AI_CASE_VIDEO = Array.from({ length: 4 }, (_, index) => ({
  text: String(index),
  values: `/files/works/briefcase${index}.jpg|/files/works/briefcase${index}.mp4`,
}))
dictionary.AI_BRIEF_CASE_EXAMPLE_KEYWORD = ['乡村振兴', '基层治理', '数字政府', '营商环境'].map(values => ({
  text: '',
  values,
}))
dictionary.PROMOTION_ACTIVITY!.push({ text: 'date_limit', values: '2026年12月1日至2027年1月31日' })
