// Works as their authors manage them: publishing, drafts, and works that the members of a shop share with each other.
import * as calls from '@/api/shop/showroom'
import { queryMountedProductsList, recommendHotLabels, uploadOriginalWorks } from '@/api/works/works'
import { sameId, type Id } from '@/utils/text/id'
import { answer, answerPage, requireFound, Refusal, type RequestSender, matchesSearch } from '../answers'
import { catalogue, nameAndPortraitOf } from '../shopping/catalogue'
import { rewardTask } from '../studio/credits'
import { workFiguresOf } from './likes'
import { createWork, type Work } from './works'
import { staff } from '../team/staff'
import { areColleagues, workplaceOf } from '../shop/workplaces'
import { createSandboxData } from '../sandboxData'
import { ago, newestFirst, now } from '../clock'

export interface OriginalWork extends Work {
  /** The state of the work: 0 published, 1 taken down by its author, 2 taken down by the platform, 5 a draft. */
  state: number
  /** 2 means that the title of the work is `fileName`, not `content`. */
  bizType: number
  fileName: string
  reason?: string
  /** The form with which the author has published the work, as the app has sent it. */
  paramJson?: string
}

/** The tab in which the author finds a work, by its state. Works in all other states are in tab 2. */
const TAB_OF_STATE = { 0: 0, 5: 1 } as Record<number, 0 | 1>
const original = (work: Work, more: Partial<OriginalWork> = {}): OriginalWork => {
  const { content, images } = work
  const data = { content, fileName: 'image', fileType: 2, img: images.join(), masterImgUrl: images[0], privilege: 1 }
  return Object.assign(work, {
    state: 0,
    bizType: 1,
    fileName: 'image',
    paramJson: JSON.stringify({ data, viewData: images.map(src => ({ src, path: src })), proItem: null }),
    ...more,
  })
}

/** Sample works that aren't published: drafts, and works that were taken down. */
const unpublishedWorks = (userId: Id, first: number) => [
  original(createWork(first, userId, '年终总结怎么写，才不像流水账'), { state: 5 }),
  original(createWork(first + 1, userId, ''), { state: 5 }),
  original(
    createWork(first + 2, userId, '夏天的会议室，只剩下白板和风扇', { likes: 32, views: 288, createTime: ago(160) }),
    {
      state: 1,
    },
  ),
  original(createWork(first + 3, userId, '加我好友，领取资料', { createTime: ago(12) }), {
    state: 2,
    reason: '图片中含有联系方式，请修改后重新发布。',
  }),
  original(createWork(first + 4, userId, '用 AI 画的第一张海报', { likes: 9, views: 74, createTime: ago(30) }), {
    state: 1,
    bizType: 2,
    fileName: '春山可望',
    paramJson: undefined,
  }),
]
/** The titles of the sample works that the members of the shop share with each other. */
const sharedTitles = ['合同里最容易漏掉的一行', '开庭前夜，我们在核对证据目录', '新同事的第一周', '给创业者的一张清单']
const samples = () => ({
  next: 1800,
  rows: [
    ...catalogue.works.map(work => original(work)),
    ...unpublishedWorks(1002, 1700),
    ...unpublishedWorks(1003, 1710),
    ...Array.from({ length: 12 }, (_, n) =>
      original(createWork(1720 + n, 1301 + (n % 5), sharedTitles[n % 4]!, { createTime: ago(3 + n) })),
    ),
  ],
  /** The works of colleagues that each user shows on his own page, by user and work. 0: shown, 1: taken down. */
  mounts: {} as Record<Id, Record<Id, 0 | 1>>,
})
export const originalWorks = createSandboxData(samples)
const originalOf = (id: unknown) => originalWorks.rows.find(row => sameId(row.id, id))

/** Adds a work to those that all users can see, or removes it. */
function setVisible(row: OriginalWork, isVisible: boolean) {
  const others = catalogue.works.filter(({ id }) => !sameId(id, row.id))
  catalogue.works = isVisible ? [row, ...others] : others
  if (isVisible) rewardTask(row, '发布作品')
}

// --- publishing ---
answer(recommendHotLabels, () =>
  ['#开店日记', '#西湖', '#包装设计', '#AI绘画', '#法律小知识'].map((labelName, id) => ({ id, labelName })),
)
answerPage(queryMountedProductsList, (query, { user }) => {
  const shop = workplaceOf(user.userId)
  return catalogue.services
    .filter(({ storeId, name }) => sameId(storeId, shop?.storeId) && matchesSearch(query.productsName, name))
    .map(({ productId, image, name, sold, price }) => ({
      id: productId,
      productImage: image,
      productName: name,
      salesVolume: sold,
      price,
    }))
})
answer(uploadOriginalWorks, (form, { user, origin }) => {
  const { id, content, fileName, img, fileUrl, tsmProductId, privilege, upAndDownShelfStatus: state, paramJson } = form
  const images = img?.split(',') ?? [form.masterImgUrl]
  for (const url of [...images, fileUrl ?? ''].filter(Boolean))
    if (!/^\/(oss|files)\//.test(url.replace(origin, ''))) throw new Error(`${url} is not in the storage`)
  if (content.includes('违规')) return new Refusal(4001, '发布失败', '内容含有敏感信息，请修改后再发布')
  const existing = id === undefined ? undefined : originalOf(id)
  if (id !== undefined && !sameId(existing?.userId, user.userId)) return new Refusal(4001, '发布失败', '该作品不存在')
  const row = existing ?? original(createWork(originalWorks.next++, user.userId, ''))
  Object.assign(row, {
    content,
    fileName,
    images,
    video: fileUrl,
    state,
    paramJson,
    isPrivate: !privilege,
    productId: Number(tsmProductId) || undefined,
    createTime: now(),
  })
  if (!existing) originalWorks.rows.unshift(row)
  setVisible(row, state === 0)
})

/** Publishes a picture or a video of the AI studio, for everybody or only for its author. */
export function publishStudioWork(userId: Id, title: string, more: Partial<OriginalWork>) {
  const row = original(createWork(originalWorks.next++, userId, title), { bizType: 2, fileName: title, ...more })
  originalWorks.rows.unshift(row)
  setVisible(row, true)
}

// --- managing one's own works ---
interface ManagedWork {
  row: OriginalWork
  state: number
  isOwn: boolean
}
/** Whether colleagues can show this work, too: only while it is published and not private. */
const isShared = (row?: OriginalWork): row is OriginalWork => !!row && !row.isPrivate && row.state === 0
const managedBy = (userId: Id): ManagedWork[] => [
  ...Object.entries(originalWorks.mounts[userId] ?? {}).flatMap(([id, state]) => {
    const row = originalOf(id)
    return isShared(row) && areColleagues(userId, row.userId) ? [{ row, state, isOwn: false }] : []
  }),
  ...newestFirst(originalWorks.rows)
    .filter(row => sameId(row.userId, userId))
    .map(row => ({ row, state: row.state, isOwn: true })),
]
const figuresOf = (row: OriginalWork) => {
  const { views: browseNum, likes: praiseNum, shares: shareNum } = workFiguresOf(row)
  return { browseNum, praiseNum, shareNum }
}
const titleOf = ({ bizType, fileName, content }: OriginalWork) => (bizType === 2 ? fileName : content)
const entryOf = ({ row, state, isOwn }: ManagedWork): calls.WorksEntry => ({
  ...figuresOf(row),
  id: row.id,
  bizType: row.bizType,
  content: row.content,
  fileName: row.fileName,
  fileType: row.video ? 3 : 2,
  img: row.video ? '' : row.images.join(),
  masterImgUrl: row.images[0]!,
  privilege: row.isPrivate ? 0 : 1,
  isMySelf: isOwn ? 1 : 0,
  upAndDownShelfStatus: state,
  downShelfCategory: state === 2 ? '平台下架' : state === 1 ? '自主下架' : '',
  downShelfReason: state === 2 ? row.reason : undefined,
  tsmProductId: row.productId,
  paramJson: row.paramJson,
  createTime: row.createTime,
})
/**
 * Returns the id of the user whose works the signed-in user manages: his own id or, if he owns a shop, the id of the member `target`.
 * Returns 0 if he can't manage the works of `target`.
 */
function managedAuthor(target: Id | undefined, { user }: RequestSender) {
  if (!target || sameId(target, user.userId)) return user.userId
  const shop = workplaceOf(user.userId)
  return shop?.shopkeeper && staff.members[shop.storeId]?.some(({ userId }) => sameId(userId, target)) ? target : 0
}
/** The works that the signed-in user can open: all works that are published and not private, and the works that he manages. */
export const worksAccessibleTo = (caller: RequestSender) =>
  originalWorks.rows.filter(row => managedAuthor(row.userId, caller) || isShared(row))
const tabOf = ({ state }: ManagedWork) => TAB_OF_STATE[state] ?? 2
export const publishedWorksOf = (userId: Id) => managedBy(userId).filter(managed => !tabOf(managed))

answerPage(calls.worksManagementPage, (query, caller) =>
  managedBy(managedAuthor(query.userId, caller))
    .filter(managed => tabOf(managed) === query.tab && matchesSearch(query.content, titleOf(managed.row)))
    .map(entryOf),
)
answer(calls.worksManagementStatisticNum, ({ userId }, caller) => {
  const tabs = managedBy(managedAuthor(userId, caller)).map(tabOf)
  const count = (tab: number) => tabs.filter(one => one === tab).length
  return { data: { onShowWorksNum: count(0), draftWorksNum: count(1), shelvesWorksNum: count(2) } }
})

/** Returns a function that answers a request to change a work. The signed-in user must be able to manage this work. */
const changeWork =
  (run: (managed: ManagedWork, userId: Id) => void) =>
  ({ id, targetUserId }: { id: Id; targetUserId?: Id }, caller: RequestSender) => {
    const userId = managedAuthor(targetUserId, caller)
    const managed = managedBy(userId).find(({ row }) => sameId(row.id, id))
    run(requireFound(managed, '该作品不存在'), userId)
    return null
  }
const setState = (state: 0 | 1) =>
  changeWork(({ row, isOwn }, userId) => {
    if (!isOwn) return void (originalWorks.mounts[userId]![row.id] = state)
    row.state = state
    setVisible(row, state === 0)
  })
answer(calls.worksTakenDown, setState(1))
answer(calls.worksTakenUp, setState(0))
answer(
  calls.worksUnShare,
  changeWork(({ row, isOwn }) => {
    requireFound(isOwn, '只能修改自己的作品')
    row.isPrivate = !row.isPrivate
  }),
)
answer(
  calls.shareCancelDeListingDelete,
  changeWork(({ row, isOwn }, userId) => {
    if (!isOwn) return void delete originalWorks.mounts[userId]![row.id]
    setVisible(row, false)
    originalWorks.rows = originalWorks.rows.filter(one => one !== row)
  }),
)

// --- works that colleagues share ---
const sharedWith = (userId: Id) =>
  originalWorks.rows.filter(
    row => isShared(row) && areColleagues(userId, row.userId) && !(row.id in (originalWorks.mounts[userId] ?? {})),
  )
answerPage(calls.storeWorksManagement, (_, { user }) =>
  sharedWith(user.userId).map(row => {
    const { headImg, nickName: userName } = nameAndPortraitOf(row.userId)
    return { ...entryOf({ row, state: 0, isOwn: false }), headImg, userName }
  }),
)
answer(calls.oneClickWorksMounting, ({ id }, { user }) => {
  if (!sharedWith(user.userId).some(row => sameId(row.id, id))) return new Refusal(4001, '该作品已不再共享')
  ;(originalWorks.mounts[user.userId] ??= {})[id] = 0
})
