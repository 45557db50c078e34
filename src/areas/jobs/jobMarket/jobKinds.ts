import { JobStatus, type OwnJob, executeJobList, jobList, productDrafts } from '@/api/jobs'
import { BusinessType } from '@/api/orders/order'
import { DelistingType, deleteShop, productDraftsDelete } from '@/api/shop/product'
import { convertPageRows } from '@/utils/text/records'
import { formatRowTime } from '@/utils/text/time'
import type { ApiResponse, PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

/** The states of a published position. When the owner opens the page of his position, the page gets this state as `navIndex`. */
export const JobStateForOwner = { open: 1, closed: 3 } as const
export type JobStateForOwner = (typeof JobStateForOwner)[keyof typeof JobStateForOwner]

/** A published position or a draft, in the lists of its owner. */
export type ListedJob = Partial<OwnJob> & { id: Id; time?: string }
export type JobAction = 'close' | 'open' | 'delete' | 'edit'
interface JobKind {
  name: string
  /** The words after "暂无" in the message that an empty list shows. */
  emptyLabel: string
  /** The state of the positions, shown as a label in each row of the list. */
  label?: string
  load: (query: PageQuery & { keyword: string }) => Promise<ApiResponse<PageResult<ListedJob>>>
  remove?: (id: Id) => Promise<ApiResponse>
  actions?: (row: ListedJob) => JobAction[]
  /** With `navIndex`, a tap on a position in the list opens its page as the owner sees it. */
  navIndex?: JobStateForOwner
}

const toListedJob = (job: OwnJob): ListedJob => ({ ...job, id: job.productId, time: formatRowTime(job.createTime) })
const published = (status: JobStatus) => (query: PageQuery & { keyword: string }) =>
  convertPageRows(jobList({ ...query, status, userId: '' }), toListedJob)
const remove: JobKind['remove'] = id => deleteShop({ productId: [id], userId: '' })

/** The lists of the user's own positions, in the order of their tabs. */
export const ownJobLists: JobKind[] = [
  {
    name: '开放',
    emptyLabel: '开放职位',
    label: '开放中',
    load: published(JobStatus.open),
    actions: () => ['close', 'edit'],
    navIndex: JobStateForOwner.open,
  },
  {
    name: '待审核',
    emptyLabel: '待审核职位',
    label: '审核中',
    load: published(JobStatus.inReview),
    remove,
    actions: () => ['delete', 'edit'],
  },
  {
    name: '已关闭',
    emptyLabel: '已关闭职位',
    load: published(JobStatus.closed),
    remove,
    actions: ({ delistingType }) =>
      delistingType === DelistingType.forGood ? ['delete', 'edit'] : ['delete', 'edit', 'open'],
    navIndex: JobStateForOwner.closed,
  },
  {
    name: '草稿',
    emptyLabel: '草稿',
    load: ({ page, limit }) =>
      convertPageRows(productDrafts({ page, limit, businessType: BusinessType.position }), draft => ({
        ...draft,
        productName: draft.productName || '职位名称',
        time: formatRowTime(draft.saveTime) || '--',
      })),
    remove: id => productDraftsDelete({ id }),
    actions: () => ['delete', 'edit'],
  },
  {
    name: '负责的职位',
    emptyLabel: '负责的职位',
    label: '开放中',
    load: query => convertPageRows(executeJobList({ ...query, status: JobStatus.open, userId: '' }), toListedJob),
  },
]
/** The index of the drafts in `ownJobLists`. */
export const DRAFTS_TAB_INDEX = 3
