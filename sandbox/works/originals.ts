// works from their author's side: publishing, drafts, what is shared within a shop and mounted by its members
import * as calls from '@/api/shop/showroom'
import { queryMountedProductsList, recommendHotLabels, uploadOriginalWorks } from '@/api/works/works'
import { sameId, type Id } from '@/utils/text/id'
import { answer, answerPage, need, Refusal, type Caller, says } from '../answers'
import { catalogue, faceOf } from '../shopping/catalogue'
import { reward } from '../studio/credits'
import { totalsOf } from './likes'
import { work, type Work } from './works'
import { staff } from '../team/staffBook'
import { areColleagues, workplaceOf } from '../shop/places'
import { world } from '../world'
import { ago, newestFirst, now } from '../clock'

export interface Original extends Work {
  /** 0 on show, 1 taken down by its author, 2 by the platform, 5 a draft. */
  state: number
  /** 2: titled by `fileName`. */
  bizType: number
  fileName: string
  reason?: string
  /** As the publisher sent it; works from elsewhere have none. */
  paramJson?: string
}

const SHOW = { 0: 0, 5: 1 } as Record<number, 0 | 1>
const original = (work: Work, more: Partial<Original> = {}): Original => {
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

/** What the buyer and the owner have besides the works that everybody sees, and what the owner's colleagues share. */
const own = (userId: Id, first: number) => [
  original(work(first, userId, '年终总结怎么写，才不像流水账'), { state: 5 }),
  original(work(first + 1, userId, ''), { state: 5 }),
  original(work(first + 2, userId, '夏天的会议室，只剩下白板和风扇', { likes: 32, views: 288, createTime: ago(160) }), {
    state: 1,
  }),
  original(work(first + 3, userId, '加我好友，领取资料', { createTime: ago(12) }), {
    state: 2,
    reason: '图片中含有联系方式，请修改后重新发布。',
  }),
  original(work(first + 4, userId, '用 AI 画的第一张海报', { likes: 9, views: 74, createTime: ago(30) }), {
    state: 1,
    bizType: 2,
    fileName: '春山可望',
    paramJson: undefined,
  }),
]
const talks = ['合同里最容易漏掉的一行', '开庭前夜，我们在核对证据目录', '新同事的第一周', '给创业者的一张清单']
const make = () => ({
  next: 1800,
  rows: [
    ...catalogue.works.map(work => original(work)),
    ...own(1002, 1700),
    ...own(1003, 1710),
    ...Array.from({ length: 12 }, (_, n) =>
      original(work(1720 + n, 1301 + (n % 5), talks[n % 4]!, { createTime: ago(3 + n) })),
    ),
  ],
  /** By user and work: 0 on show, 1 taken down. */
  mounts: {} as Record<Id, Record<Id, 0 | 1>>,
})
export const originals = world(make)
const originalOf = (id: unknown) => originals.rows.find(row => sameId(row.id, id))

/** A work is among those of all users while it is on show. */
function show(row: Original, on: boolean) {
  const others = catalogue.works.filter(({ id }) => !sameId(id, row.id))
  catalogue.works = on ? [row, ...others] : others
  if (on) reward(row, '发布作品')
}

// --- publishing ---
answer(recommendHotLabels, () =>
  ['#开店日记', '#西湖', '#包装设计', '#AI绘画', '#法律小知识'].map((labelName, id) => ({ id, labelName })),
)
answerPage(queryMountedProductsList, (query, { user }) => {
  const shop = workplaceOf(user.userId)
  return catalogue.services
    .filter(({ storeId, name }) => sameId(storeId, shop?.storeId) && says(query.productsName, name))
    .map(({ productId, image, name, sold, price }) => ({
      id: productId,
      productImage: image,
      productName: name,
      salesVolume: sold,
      price,
    }))
})
answer(uploadOriginalWorks, (sent, { user, origin }) => {
  const { id, content, fileName, img, fileUrl, tsmProductId, privilege, upAndDownShelfStatus: state, paramJson } = sent
  const images = img?.split(',') ?? [sent.masterImgUrl]
  for (const url of [...images, fileUrl ?? ''].filter(Boolean))
    if (!/^\/(oss|files)\//.test(url.replace(origin, ''))) throw new Error(`${url} is not in the storage`)
  if (content.includes('违规')) return new Refusal(4001, '发布失败', '内容含有敏感信息，请修改后再发布')
  const known = id === undefined ? undefined : originalOf(id)
  if (id !== undefined && !sameId(known?.userId, user.userId)) return new Refusal(4001, '发布失败', '该作品不存在')
  const row = known ?? original(work(originals.next++, user.userId, ''))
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
  if (!known) originals.rows.unshift(row)
  show(row, state === 0)
})

/** A picture or video of the studio that its maker shares, with everybody or with himself alone. */
export function publishMade(userId: Id, title: string, more: Partial<Original>) {
  const row = original(work(originals.next++, userId, title), { bizType: 2, fileName: title, ...more })
  originals.rows.unshift(row)
  show(row, true)
}

// --- managing ---
interface Held {
  row: Original
  state: number
  mine: boolean
}
/** Others may show it for as long as its author does. */
const isShared = (row?: Original): row is Original => !!row && !row.isPrivate && row.state === 0
const heldBy = (userId: Id): Held[] => [
  ...Object.entries(originals.mounts[userId] ?? {}).flatMap(([id, state]) => {
    const row = originalOf(id)
    return isShared(row) && areColleagues(userId, row.userId) ? [{ row, state, mine: false }] : []
  }),
  ...newestFirst(originals.rows)
    .filter(row => sameId(row.userId, userId))
    .map(row => ({ row, state: row.state, mine: true })),
]
const shown = (row: Original) => {
  const { views: browseNum, likes: praiseNum, shares: shareNum } = totalsOf(row)
  return { browseNum, praiseNum, shareNum }
}
const titleOf = ({ bizType, fileName, content }: Original) => (bizType === 2 ? fileName : content)
const entryOf = ({ row, state, mine }: Held): calls.WorksEntry => ({
  ...shown(row),
  id: row.id,
  bizType: row.bizType,
  content: row.content,
  fileName: row.fileName,
  fileType: row.video ? 3 : 2,
  img: row.video ? '' : row.images.join(),
  masterImgUrl: row.images[0]!,
  privilege: row.isPrivate ? 0 : 1,
  isMySelf: mine ? 1 : 0,
  upAndDownShelfStatus: state,
  downShelfCategory: state === 2 ? '平台下架' : state === 1 ? '自主下架' : '',
  downShelfReason: state === 2 ? row.reason : undefined,
  tsmProductId: row.productId,
  paramJson: row.paramJson,
  createTime: row.createTime,
})
/** The owner of a shop manages the works of its members too. */
function ownerOf(target: Id | undefined, { user }: Caller) {
  if (!target || sameId(target, user.userId)) return user.userId
  const shop = workplaceOf(user.userId)
  return shop?.shopkeeper && staff.members[shop.storeId]?.some(({ userId }) => sameId(userId, target)) ? target : 0
}
/** What is on show, and all that he manages. */
export const worksOpenTo = (caller: Caller) =>
  originals.rows.filter(row => ownerOf(row.userId, caller) || isShared(row))
const tabOf = ({ state }: Held) => SHOW[state] ?? 2
export const worksOnShow = (userId: Id) => heldBy(userId).filter(held => !tabOf(held))

answerPage(calls.worksManagementPage, (query, caller) =>
  heldBy(ownerOf(query.userId, caller))
    .filter(held => tabOf(held) === query.tab && says(query.content, titleOf(held.row)))
    .map(entryOf),
)
answer(calls.worksManagementStatisticNum, ({ userId }, caller) => {
  const tabs = heldBy(ownerOf(userId, caller)).map(tabOf)
  const count = (tab: number) => tabs.filter(one => one === tab).length
  return { data: { onShowWorksNum: count(0), draftWorksNum: count(1), shelvesWorksNum: count(2) } }
})

/** Does something to a work that the user holds. */
const act =
  (run: (held: Held, userId: Id) => void) =>
  ({ id, targetUserId }: { id: Id; targetUserId?: Id }, caller: Caller) => {
    const userId = ownerOf(targetUserId, caller)
    const held = heldBy(userId).find(({ row }) => sameId(row.id, id))
    run(need(held, '该作品不存在'), userId)
    return null
  }
const put = (state: 0 | 1) =>
  act(({ row, mine }, userId) => {
    if (!mine) return void (originals.mounts[userId]![row.id] = state)
    row.state = state
    show(row, state === 0)
  })
answer(calls.worksTakenDown, put(1))
answer(calls.worksTakenUp, put(0))
answer(
  calls.worksUnShare,
  act(({ row, mine }) => {
    need(mine, '只能修改自己的作品')
    row.isPrivate = !row.isPrivate
  }),
)
answer(
  calls.shareCancelDeListingDelete,
  act(({ row, mine }, userId) => {
    if (!mine) return void delete originals.mounts[userId]![row.id]
    show(row, false)
    originals.rows = originals.rows.filter(one => one !== row)
  }),
)

// --- within a shop ---
const sharedWith = (userId: Id) =>
  originals.rows.filter(
    row => isShared(row) && areColleagues(userId, row.userId) && !(row.id in (originals.mounts[userId] ?? {})),
  )
answerPage(calls.storeWorksManagement, (_, { user }) =>
  sharedWith(user.userId).map(row => {
    const { headImg, nickName: userName } = faceOf(row.userId)
    return { ...entryOf({ row, state: 0, mine: false }), headImg, userName }
  }),
)
answer(calls.oneClickWorksMounting, ({ id }, { user }) => {
  if (!sharedWith(user.userId).some(row => sameId(row.id, id))) return new Refusal(4001, '该作品已不再共享')
  ;(originals.mounts[user.userId] ??= {})[id] = 0
})
