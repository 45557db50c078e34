// The job market: the positions that shops offer, the options of the forms for positions, and the search for a position
import { pick, pull } from 'es-toolkit'
import * as calls from '@/api/jobs'
import { sameId, type Id } from '@/utils/text/id'
import type { Account } from '../accounts'
import {
  answer,
  answerPage,
  requireFound,
  answerPublicly,
  answerPagePublicly,
  Refusal,
  matchesSearch,
} from '../answers'
import { otherServiceSources, nameAndPortraitOf, shopOf, type Service } from '../shopping/catalogue'
import { positionOfCity, regionsAt, distanceInMetres } from '../home/cities'
import { draftsOf } from '../shop/listings'
import { isCollected } from '../shopping/products'
import { regionsBelow } from '../home/regions'
import {
  answerShopMemberRequest,
  responsibleUserOf,
  answerShopMemberPageRequest,
  workplaceOf,
} from '../shop/workplaces'
import { createSandboxData } from '../sandboxData'
import { ago, newestFirst, now } from '../clock'

// --- the options of forms and filters ---
const options = (names: string, from = 0): calls.JobOption[] =>
  names.split(' ').map((name, place) => ({ value: from + place, name }))
const lists = {
  workNature: options('全职 兼职 实习', 1),
  benefits: options('不限 五险一金 双休 带薪年假 弹性工作 餐补 年终奖 定期体检'),
  workExperience: options('不限 应届生 1年以内 1-3年 3-5年 5-10年'),
  educationRequirement: options('不限 高中 大专 本科 硕士'),
  jobTag: options('直聘 急招 校招', 1),
  salary: options('不限 5K以下 5-10K 10-15K 15K以上'),
}
const nameOf = (list: keyof typeof lists, value: unknown) =>
  String(value ?? '') === '' ? '' : (lists[list].find(option => sameId(option.value, value))?.name ?? '')
answerPublicly(calls.workNature, () => lists.workNature)
answerPublicly(calls.benefits, () => lists.benefits)
answerPublicly(calls.workExperience, () => lists.workExperience)
answerPublicly(calls.educations, () => lists.educationRequirement)
answerPublicly(calls.jobTag, () => lists.jobTag)
answerPublicly(calls.salary, () => lists.salary)

/** The id of the category 香港职位. The app's code contains the same number, so it must not change. */
const HONG_KONG = 10220
/** The categories of jobs, each with its subcategories. The last category has none. */
const tree = `互联网:产品经理 前端开发 新媒体运营|财务法务:财务主管 审计助理 法务专员|设计:平面设计师 插画师 摄影助理
教育培训:课程顾问 写作讲师|生活服务:店长 咖啡师|香港职位:跨境电商 金融合规|其他:`
  .split(/[|\n]/)
  .map((line, place) => {
    const [title, below = ''] = line.split(':') as [string, string?]
    const id = title === '香港职位' ? HONG_KONG : 11 + place
    const top: calls.JobCategory = { id, title, img: `/files/yx/${below ? `job${place}` : 'field10'}.png` }
    const sons = below.split(' ').filter(Boolean)
    return { top, sons: sons.map((title, index): calls.JobCategory => ({ id: id * 10 + index + 1, title })) }
  })
const subcategories = tree.flatMap(({ top, sons }) => sons.map(son => ({ ...son, top })))
const mainlandCategories = subcategories.filter(({ top }) => top.id !== HONG_KONG)
const categoryOf = (id: unknown) => subcategories.find(son => sameId(son.id, id))
answerPublicly(calls.getJobClassification, () => tree.map(({ top }) => top))
answerPublicly(calls.children, ({ parentId }) => tree.find(({ top }) => sameId(top.id, parentId))?.sons ?? [])
answerPublicly(calls.homeRecommend, ({ count }) => tree.map(({ top }) => top).slice(0, count))

// --- the positions ---
interface Position {
  productId: number
  storeId: Id
  publisher: Id
  posting: calls.JobPosting
  state: 'open' | 'review' | 'closed'
  /**
   * Set when the position is closed. `delistingType` 0 means that the platform has closed it, so that its publisher can't open it again.
   */
  closed?: Pick<calls.OwnJob, 'delistingType' | 'delistingTypeName' | 'delistingReason'>
  createTime: string
  /** Whether the position is shared with all members of its shop. */
  shared?: boolean
  /** Whether the position is private to its publisher. Then it can't be shared with the other members of the shop. */
  own?: boolean
  views: number
  recommended: number
}
const OWNER = 1003
/** The duties that are written into the sample positions: one text for each category, in the order of the categories. */
const duties =
  '跟进需求与上线，每周复盘数据 审核单据与合同，按月出具报告 按需求出稿，整理素材 备课授课，跟进学员进度 接待顾客，安排排班与备货 对接两地团队，核对单证'.split(
    ' ',
  )
const about = (top: calls.JobCategory) =>
  `岗位职责：\n1. ${duties[tree.findIndex(one => one.top === top)]}；\n2. 与客户保持沟通，把需求写成清楚的方案。\n\n任职要求：\n1. 认真、守时，表达清楚；\n2. 有相关作品或项目经历者优先。`
function posting(place: number, userId: Id, jobName: string, near: string): calls.JobPosting {
  const category =
    subcategories.find(({ title }) => jobName.includes(title)) ?? mainlandCategories[place % mainlandCategories.length]!
  const [workLatitude, workLongitude] = positionOfCity(category.top.id === HONG_KONG ? '香港特别行政区' : near)
  const [province, city, district] = regionsAt({ latitude: workLatitude, longitude: workLongitude })
  return {
    jobName,
    jobDescription: about(category.top),
    images: [{ src: `/files/goods/${['chart-teal', 'contract-ink', 'poster-sand'][place % 3]}.png`, name: 'a.png' }],
    video: { id: null, name: null, src: null },
    categoryId: category.id,
    workNature: place % 7 === 3 ? 2 : 1,
    benefits: ['1,2,3', '1,4', '2,5,6,7'][place % 3]!,
    workExperience: place % 6,
    educationRequirement: place % 5,
    jobTag: (place % 3) + 1,
    salaryNegotiable: place % 8 === 5,
    minSalary: place % 8 === 5 ? '' : String(6000 + (place % 6) * 2000),
    maxSalary: place % 4 === 1 ? '' : String(9000 + (place % 6) * 3000),
    companyName: shopOf(workplaceOf(userId)?.storeId)?.name ?? '',
    workAddress: `${district!.name}文华路${80 + place}号创意园`,
    workProvince: province!.code,
    workCity: city!.code,
    workDistrict: district!.code,
    workLongitude,
    workLatitude,
    price: [500, 800, 300, 1200][place % 4]!,
    expectedDuration: '15',
    jobNumber: place === 1 ? 1 : 3 + (place % 5),
    executorId: userId,
    isPublic: 1,
    flag: true,
  }
}
const titles =
  '新媒体运营（可远程） 审计助理 平面设计师 法务专员 高级产品经理 前端开发工程师 课程顾问 插画师 店长 咖啡师 财务主管 摄影助理 写作讲师 跨境电商运营 金融合规专员 品牌策划 客服专员 行政助理 市场专员 数据分析师 短视频剪辑 人事专员 税务顾问 合同管理员 项目助理 商务拓展经理 社群运营 展会执行 资深法律编辑（负责公众号与短视频脚本） 律师助理'.split(
    ' ',
  )
const others: [userId: number, city: string][] = [
  [1101, '杭州市'],
  [1004, '上海市'],
  [1102, '深圳市'],
  [1104, '南京市'],
]
const row = (jobName: string, place: number, more: Partial<Position> = {}): Position => {
  const [userId, city] = others[place] ?? [OWNER, place % 2 ? '上海市' : '杭州市']
  return {
    productId: 601 + place,
    storeId: workplaceOf(userId)!.storeId!,
    publisher: userId,
    posting: posting(place, userId, jobName, city),
    state: 'open',
    createTime: ago(place * 1493, 'minute'),
    shared: place % 3 === 2,
    own: place === 6,
    views: 728 - place * 15,
    recommended: 30 - (place % 30),
    ...more,
  }
}
const closed = (delistingType: 0 | 1, delistingTypeName: string, delistingReason = '') => ({
  state: 'closed' as const,
  closed: { delistingType, delistingTypeName, delistingReason },
})
export const positions = createSandboxData(() => ({
  next: 661,
  rows: [
    ...titles.map((title, place) => row(title, place)),
    row('知识产权顾问', 40, { state: 'review' }),
    row('兼职录入员', 41, closed(0, '平台关闭', '职位描述中要求求职者缴纳押金，请修改后重新提交')),
    row('前台接待', 42, closed(1, '手动关闭')),
  ],
}))

export const positionOf = (id: unknown) => positions.rows.find(({ productId }) => sameId(productId, id))
const isOpen = ({ state }: Position) => state === 'open'
const publisherOf = ({ storeId, publisher }: Position) => responsibleUserOf(storeId, publisher)
const executorOf = ({ storeId, posting }: Position) => responsibleUserOf(storeId, posting.executorId)
const regionName = (parent: string, code: string) => regionsBelow(parent).find(region => region.code === code)?.name

otherServiceSources.push(() =>
  positions.rows.filter(isOpen).map(({ productId, storeId, posting }): Service => ({
    productId,
    storeId: Number(storeId),
    name: posting.jobName,
    image: posting.images[0]?.src ?? '',
    price: Number(posting.price),
    category: '职位',
    city: '',
    tags: [],
    sold: 0,
    about: posting.jobDescription,
    places: Number(posting.jobNumber),
  })),
)

/** Returns a salary as the app shows it, such as "8K". */
const inThousands = (yuan: number | string) => (yuan === '' ? '' : `${Number(yuan) / 1000}K`)
/** Returns the names of the options and regions that were chosen in the form of a position. The form itself contains only their values. */
const namesFor = (posting: calls.JobPosting) => ({
  cityName: regionName(posting.workProvince, posting.workCity) ?? '',
  workDistrictName: regionName(posting.workCity, posting.workDistrict) ?? '',
  workNatureName: nameOf('workNature', posting.workNature),
  workExperienceName: nameOf('workExperience', posting.workExperience),
  educationRequirementName: nameOf('educationRequirement', posting.educationRequirement),
  jobTagName: nameOf('jobTag', posting.jobTag),
  benefitsName: posting.benefits
    .split(',')
    .map(value => nameOf('benefits', value))
    .filter(Boolean)
    .join(),
})
function jobRow(position: Position) {
  const { productId, posting } = position
  const { nickName: executorName, headImg } = nameAndPortraitOf(executorOf(position))
  return {
    ...namesFor(posting),
    productId,
    productName: posting.jobName,
    productImage: posting.images[0]?.src ?? '',
    salaryNegotiable: posting.salaryNegotiable,
    minSalaryK: inThousands(posting.minSalary),
    maxSalaryK: inThousands(posting.maxSalary),
    jobTag: posting.jobTag,
    detailedDescription: posting.jobDescription,
    headImg,
    executorName,
    price: posting.price,
  }
}
/** The latest positions, for the home tab. */
export const latestJobs = () => positions.rows.filter(isOpen).slice(0, 2).map(jobRow)
const ownJobRow = (position: Position): calls.OwnJob => ({
  ...jobRow(position),
  createTime: position.createTime,
  topId: position.productId === 605 ? 1 : 0,
  ...position.closed,
})

// --- searching for a position ---
const searchTextsOf = (posting: calls.JobPosting) => [
  posting.jobName,
  posting.companyName,
  Object.values(namesFor(posting)),
]
/** A filter that is empty or has its first option, 不限, lets all positions pass. */
const passesFilter = (wanted: unknown, value: unknown) => !Number(wanted) || sameId(wanted, value)
const salaryInThousands = ({ minSalary, maxSalary }: calls.JobPosting) => Number(maxSalary || minSalary) / 1000
const RANGES = [
  [0, Infinity],
  [0, 5],
  [5, 10],
  [10, 15],
  [15, Infinity],
] as const
const KEYS = [
  ...(['categoryId', 'workExperience', 'workNature', 'educationRequirement', 'jobTag'] as const),
  ...(['workProvince', 'workCity', 'workDistrict'] as const),
]
answerPagePublicly(calls.recommendJob, query => {
  const [least, most] = RANGES[Number(query.salaryId)] ?? RANGES[0]
  const found = positions.rows.filter(isOpen).filter(({ posting }) => {
    const { workLatitude, workLongitude, benefits } = posting
    return (
      matchesSearch(query.jobName, searchTextsOf(posting)) &&
      KEYS.every(key => passesFilter(query[key], posting[key])) &&
      passesFilter(query.oneCategoryId, categoryOf(posting.categoryId)?.top.id) &&
      query.benefits.split(',').every(value => !Number(value) || benefits.split(',').includes(value)) &&
      (!Number(query.salaryId) || (salaryInThousands(posting) >= least && salaryInThousands(posting) <= most)) &&
      (!query.searchScope || distanceInMetres([workLatitude, workLongitude], query) <= query.searchScope)
    )
  })
  if (query.type === 2) found.sort((a, b) => Number(b.posting.price) - Number(a.posting.price))
  return (query.type === 3 ? newestFirst(found) : found).map(jobRow)
})
answerPagePublicly(calls.userRecommendJobList, ({ executorId, productId }) =>
  positions.rows
    .filter(row => isOpen(row) && sameId(executorOf(row), executorId) && !sameId(row.productId, productId))
    .map(jobRow),
)
answerPublicly(calls.detail, ({ productId }, { user }) => {
  const position = requireFound(positionOf(productId), NONE)
  const { posting, storeId, createTime } = position
  const isOwn = sameId(publisherOf(position), user.userId)
  if (!isOpen(position) && !isOwn) return new Refusal(4005, '该职位已关闭')
  if (!isOwn) position.views++
  const found = jobRow(position)
  return {
    ...pick(posting, ['companyName', 'workAddress', 'workLongitude', 'workLatitude']),
    ...found,
    discountPrice: posting.price,
    viewCount: position.views,
    createTime,
    workCity: found.cityName,
    workDistrict: found.workDistrictName,
    images: posting.images.map(({ src }) => ({ url: src })),
    video: posting.video.src ? { url: posting.video.src } : null,
    userId: executorOf(position),
    storeId,
    storeName: shopOf(storeId)?.name ?? '',
    bookmarked: isCollected(user.userId, 24, position.productId),
  }
})

// --- the publisher's positions ---
answerShopMemberRequest(calls.jobAdd, ({ storeId }, posting, { userId }) => {
  positions.rows.unshift({
    productId: positions.next++,
    storeId,
    publisher: userId,
    posting,
    state: 'review',
    createTime: now(),
    views: 0,
    recommended: 0,
  })
})
const NONE = '该职位不存在'
const ownPosition = (id: unknown, userId: Id) => {
  const position = positionOf(id)
  return requireFound(position && sameId(publisherOf(position), userId) && position, NONE)
}
answerShopMemberRequest(calls.update, (_, { productId, ...posting }, { userId }) => {
  Object.assign(ownPosition(productId, userId), { posting, state: 'review', closed: undefined })
})
answerShopMemberRequest(calls.jobEdit, (_, { productId }, { userId }) => {
  const position = ownPosition(productId, userId)
  const { jobName, jobDescription, images, video, jobNumber, ...posting } = position.posting
  const category = categoryOf(posting.categoryId)
  return {
    ...posting,
    ...namesFor(position.posting),
    productName: jobName,
    detailedDescription: jobDescription,
    images: images.map(({ src, ...image }) => ({ ...image, url: src })),
    video: video.src ? { id: 1, url: video.src, name: video.name ?? '' } : null,
    stockNum: Number(jobNumber),
    categoryName: category?.title ?? '',
    oneCategoryId: category?.top.id ?? '',
    executorName: nameAndPortraitOf(executorOf(position)).nickName,
  }
})
/** Publishes a position that the platform has reviewed. */
export const approvePosition = (productId: number) => {
  positionOf(productId)!.state = 'open'
}

const STATES = { 1: 'open', 2: 'closed', 3: 'review' } as const
const matchesKeyword = (keyword?: string) => (position: Position) =>
  matchesSearch(keyword, searchTextsOf(position.posting))
answerShopMemberPageRequest(calls.jobList, (_, { status, keyword }, { userId }) =>
  positions.rows
    .filter(row => sameId(publisherOf(row), userId) && row.state === STATES[status] && matchesKeyword(keyword)(row))
    .map(ownJobRow),
)
answerPage(calls.executeJobList, ({ keyword }, { user }) =>
  positions.rows
    .filter(row => isOpen(row) && sameId(executorOf(row), user.userId) && matchesKeyword(keyword)(row))
    .map(ownJobRow),
)
answerPage(calls.productDrafts, (_, { user }) => {
  const rows = draftsOf(user.userId, 3).map(([id, { productData, saveTime }]) => {
    const draft = JSON.parse(productData) as calls.JobPosting
    return { id, productName: draft.jobName, ...namesFor(draft), saveTime }
  })
  return rows.reverse()
})

/** Returns a position of this shop. The request is refused if the shop has no such position, or if `isReady` returns false for it. */
function shopPosition(id: unknown, storeId?: Id, isReady = (_: Position) => true) {
  const position = positionOf(id)
  return requireFound(position && sameId(position.storeId, storeId) && isReady(position) && position, NONE)
}
export const closePosition = (id: unknown, storeId: Id) =>
  Object.assign(shopPosition(id, storeId, isOpen), closed(1, '手动关闭'))
export const reopenPosition = (id: unknown, storeId: Id) =>
  Object.assign(
    shopPosition(id, storeId, row => !!row.closed?.delistingType),
    { state: 'open', closed: undefined },
  )
export const removePosition = (id: unknown, storeId: Id) =>
  pull(positions.rows, [shopPosition(id, storeId, row => !isOpen(row))])

// --- positions that the members of a shop share with each other ---
const BY = {
  listing_time: ({ createTime }: Position) => Date.parse(createTime),
  price: ({ posting }: Position) => Number(posting.price),
  sales_rank: ({ recommended }: Position) => recommended,
} as Record<string, (position: Position) => number>
answerPage(calls.storeSharedProductsList, ({ keyword, sidx, order }, { user }) => {
  const storeId = workplaceOf(user.userId)?.storeId
  const found = positions.rows
    .filter(row => isOpen(row) && sameId(row.storeId, storeId))
    .filter(matchesKeyword(keyword))
  const sortValue = BY[sidx ?? '']
  if (sortValue) found.sort((a, b) => (order === 'asc' ? sortValue(a) - sortValue(b) : sortValue(b) - sortValue(a)))
  return found.map(position => ({
    ...ownJobRow(position),
    id: position.productId,
    canShare: !position.own,
    isShared: !position.shared,
  }))
})
const share = (productId: Id, { userId }: Account, shared: boolean) => {
  shopPosition(productId, workplaceOf(userId)?.storeId).shared = shared
}
answer(calls.addStoreSharedProducts, ({ productId }, { user }) => share(productId, user, true))
answer(calls.sharedJobDelete, ({ productId: [productId] }, { user }) => share(productId!, user, false))
