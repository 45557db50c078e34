import {
  type WorksEntry,
  type WorksQuery,
  oneClickWorksMounting,
  shareCancelDeListingDelete,
  worksTakenDown,
  worksTakenUp,
  worksUnShare,
} from '@/api/shop/showroom'
import type { PublishingFormState } from '@/api/works/works'
import { openPage, pageUrl } from '@/utils/pages/page'
import { accepted, type ApiResponse } from '@/utils/calls/request'
import { parseJson, splitUrls } from '@/utils/text/text'
import { toast } from '@/utils/state/toast'
import { withLoadingCover } from '@/utils/state/loadingCover'
import type { Id } from '@/utils/text/id'

type Tab = WorksQuery['tab']

export interface WorkButton {
  label: string
  /** The question that the user has to confirm before the app sends the change. */
  question: string
  send: (choice: { id: Id; targetUserId?: Id }) => Promise<ApiResponse>
  /** The message after a successful change. */
  success: string
}
/** The lists in a collection of works. `count` is the field with the number of works in a list, `lacks` the text of an empty list. */
export const worksTabs = [
  { name: '展示中', count: 'onShowWorksNum', lacks: '暂无展示中作品' },
  { name: '草稿', count: 'draftWorksNum', lacks: '暂无草稿' },
  { name: '已下架', count: 'shelvesWorksNum', lacks: '暂无下架作品' },
] as const

/** Returns the title of a work; empty when its author has written none. */
export const titleOfWork = ({ bizType, fileName, content }: WorksEntry) => (bizType === 2 ? fileName : content)
export const isVideoWork = ({ fileType }: Partial<WorksEntry>) => fileType === 3 || fileType === 4
export const isOwnWork = ({ isMySelf }: Partial<WorksEntry>) => isMySelf === 1

/**
 * Returns the entries with which the publishing page opens to edit a work; undefined when the work can't be edited. Pictures can be edited
 * even if they were not published on that page. Videos that were not published on that page can't be edited.
 */
export function toPublishingFormState(row: WorksEntry, tab: Tab): PublishingFormState | undefined {
  const { bizType, content, fileName, img, masterImgUrl, privilege, upAndDownShelfStatus } = row
  const storedState = parseJson<PublishingFormState | undefined>(row.paramJson, undefined)
  if (bizType !== 2 || (tab === 1 && storedState))
    return storedState && { ...storedState, data: { ...storedState.data, privilege } }
  if (isVideoWork(row)) return undefined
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
/** Opens the publishing page to edit a work. */
export const openWorkEditor = (row: WorksEntry, { data, viewData, proItem }: PublishingFormState) =>
  openPage(
    pageUrl('/pages_first_one/publishingWorks/publishingWorks', {
      id: row.id,
      type: isVideoWork(row) ? 'video' : 'image',
      data: JSON.stringify(viewData),
      param: data,
      proItem,
    }),
  )
export const viewWork = (id: Id) =>
  openPage(pageUrl('/pages_first_one/videoList/videoList', { id, isManageWorks: true }))

/** Adds a colleague's work to the user's collection. */
export async function addSharedWork(id: Id) {
  await accepted(withLoadingCover(() => oneClickWorksMounting({ id })))
  toast('挂载成功')
}

const remove = (label: string, workName: string): WorkButton => ({
  label,
  question: `确定删除该${workName}吗？`,
  send: ({ id }) => shareCancelDeListingDelete({ id }),
  success: '删除成功',
})

/** Returns the buttons of a work, except 编辑. With `foreign`, the work is in the portfolio (作品集) of another member of the shop. */
export function getWorkButtons(row: WorksEntry, tab: Tab, foreign: boolean): WorkButton[] {
  const isShared = Number(row.privilege) === 1
  const share: WorkButton = {
    label: isShared ? '取消共享' : '共享',
    question: `是否${isShared ? '取消' : ''}共享该作品？`,
    send: choice => worksUnShare(choice),
    success: isShared ? '取消共享成功' : '共享成功',
  }
  const takeDown: WorkButton = {
    label: '下架',
    question: '是否下架该作品？',
    send: choice => worksTakenDown(choice),
    success: '下架成功',
  }
  const putUp: WorkButton = {
    label: '上架',
    question: '确定上架该作品吗？',
    send: choice => worksTakenUp(choice),
    success: '上架成功',
  }
  if (tab === 0) return [...(isOwnWork(row) ? [share] : []), takeDown]
  if (tab === 1) return [remove('删除', '草稿')]
  return [
    ...(foreign ? [] : [remove(isOwnWork(row) ? '删除' : '取消挂载', '下架作品')]),
    ...(row.upAndDownShelfStatus === 1 ? [putUp] : []),
  ]
}
