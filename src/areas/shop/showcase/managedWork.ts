import {
  type WorksEntry,
  type WorksQuery,
  oneClickWorksMounting,
  shareCancelDeListingDelete,
  worksTakenDown,
  worksTakenUp,
  worksUnShare,
} from '@/api/shop/showroom'
import type { WorkState } from '@/api/works/works'
import { openPage, pageUrl } from '@/utils/pages/page'
import type { ApiResponse } from '@/utils/calls/request'
import { parseJson, splitUrls } from '@/utils/text/text'
import { toast } from '@/utils/state/toast'
import { covered } from '@/utils/state/loadingCover'
import type { Id } from '@/utils/text/id'

type Tab = WorksQuery['tab']

export interface WorkButton {
  label: string
  /** Asked first. */
  question: string
  send: (choice: { id: Id; targetUserId?: Id }) => Promise<ApiResponse>
  /** Told afterwards. */
  told: string
  /** What changes in the row; without it the work leaves the list, which loads again. */
  change?: Partial<WorksEntry>
}
/** The lists of a collection: `count` is the field of their number, `lacks` what an empty one says. */
export const worksTabs = [
  { name: '展示中', count: 'onShowWorksNum', lacks: '暂无展示中作品' },
  { name: '草稿', count: 'draftWorksNum', lacks: '暂无草稿' },
  { name: '已下架', count: 'shelvesWorksNum', lacks: '暂无下架作品' },
] as const

export const isVideo = ({ fileType }: Partial<WorksEntry>) => fileType === 3 || fileType === 4
export const isOwn = ({ isMySelf }: Partial<WorksEntry>) => isMySelf === 1

/** What the publisher begins with when it edits a work. A work that was not made there has its title in `fileName`: its pictures can be taken over, a video cannot. */
export function stateOf(row: WorksEntry, tab: Tab): WorkState | undefined {
  const { bizType, content, fileName, img, masterImgUrl, privilege, upAndDownShelfStatus } = row
  const kept = parseJson<WorkState | undefined>(row.paramJson, undefined)
  if (bizType !== 2 || (tab === 1 && kept)) return kept && { ...kept, data: { ...kept.data, privilege } }
  if (isVideo(row)) return undefined
  return {
    data: {
      content,
      fileName,
      fileType: 2,
      img,
      masterImgUrl,
      privilege,
      tsmProductId: row.tsmProductId ?? '',
      upAndDownShelfStatus: upAndDownShelfStatus === 5 ? 5 : 0,
    },
    viewData: splitUrls(img).map(src => ({ src, name: src.split('/').pop()! })),
  }
}
/** Opens the publisher on a work. */
export const editWork = (row: WorksEntry, { data, viewData, proItem }: WorkState) =>
  openPage(
    pageUrl('/pages_first_one/publishingWorks/publishingWorks', {
      id: row.id,
      type: isVideo(row) ? 'video' : 'image',
      data: JSON.stringify(viewData),
      param: data,
      proItem,
    }),
  )
export const viewWork = (id: Id) =>
  openPage(pageUrl('/pages_first_one/videoList/videoList', { id, isManageWorks: true }))

/** Takes a colleague's work into the user's collection. */
export async function mountWork(id: Id) {
  const answer = await covered(() => oneClickWorksMounting({ id }))
  if (answer.code !== 200) throw answer
  toast('挂载成功')
}

const remove = (label: string, what: string): WorkButton => ({
  label,
  question: `确定删除该${what}吗？`,
  send: ({ id }) => shareCancelDeListingDelete({ id }),
  told: '删除成功',
})

/** What one can do to a work besides editing it. `foreign`: it is a member's collection. */
export function buttonsOf(row: WorksEntry, tab: Tab, foreign: boolean): WorkButton[] {
  const isShared = Number(row.privilege) === 1
  const share: WorkButton = {
    label: isShared ? '取消共享' : '共享',
    question: `是否${isShared ? '取消' : ''}共享该作品？`,
    send: choice => worksUnShare(choice),
    told: isShared ? '取消共享成功' : '共享成功',
    change: { privilege: isShared ? 0 : 1 },
  }
  const takeDown: WorkButton = {
    label: '下架',
    question: '是否下架该作品？',
    send: choice => worksTakenDown(choice),
    told: '下架成功',
  }
  const putUp: WorkButton = {
    label: '上架',
    question: '确定上架该作品吗？',
    send: choice => worksTakenUp(choice),
    told: '上架成功',
  }
  if (tab === 0) return [...(isOwn(row) ? [share] : []), takeDown]
  if (tab === 1) return [remove('删除', '草稿')]
  return [
    ...(foreign ? [] : [remove(isOwn(row) ? '删除' : '取消挂载', '下架作品')]),
    ...(row.upAndDownShelfStatus === 1 ? [putUp] : []),
  ]
}
