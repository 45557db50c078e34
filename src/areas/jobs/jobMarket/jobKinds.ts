import { JobStatus, type OwnJob, executeJobList, jobList, productDrafts } from '@/api/jobs'
import { BusinessType } from '@/api/orders/order'
import { DelistingType, deleteShop, productDraftsDelete } from '@/api/shop/product'
import { pageAs } from '@/utils/text/records'
import { rowTime } from '@/utils/text/time'
import type { ApiResponse, PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

/** How the page of a position shows it to its owner. */
export const OwnView = { open: 1, closed: 3 } as const
export type OwnView = (typeof OwnView)[keyof typeof OwnView]

/** A position or a draft of one in its publisher's lists. */
export type ListedJob = Partial<OwnJob> & { id: Id; time?: string }
export type JobAction = 'close' | 'open' | 'delete' | 'edit'
interface JobKind {
  name: string
  /** What is missing, in the words of an empty list. */
  lacks: string
  /** What a row says of its state. */
  label?: string
  load: (query: PageQuery & { keyword: string }) => Promise<ApiResponse<PageResult<ListedJob>>>
  remove?: (id: Id) => Promise<ApiResponse>
  actions?: (row: ListedJob) => JobAction[]
  /** With it a row opens the position's page as its owner sees it. */
  navIndex?: OwnView
}

const own = (job: OwnJob): ListedJob => ({ ...job, id: job.productId, time: rowTime(job.createTime) })
const published = (status: JobStatus) => (query: PageQuery & { keyword: string }) =>
  pageAs(jobList({ ...query, status, userId: '' }), own)
const remove: JobKind['remove'] = id => deleteShop({ productId: [id], userId: '' })

/** The lists of one's own positions, in the order of their tabs. */
export const jobKinds: JobKind[] = [
  {
    name: '开放',
    lacks: '开放职位',
    label: '开放中',
    load: published(JobStatus.open),
    actions: () => ['close', 'edit'],
    navIndex: OwnView.open,
  },
  {
    name: '待审核',
    lacks: '待审核职位',
    label: '审核中',
    load: published(JobStatus.inReview),
    remove,
    actions: () => ['delete', 'edit'],
  },
  {
    name: '已关闭',
    lacks: '已关闭职位',
    load: published(JobStatus.closed),
    remove,
    actions: ({ delistingType }) =>
      delistingType === DelistingType.forGood ? ['delete', 'edit'] : ['delete', 'edit', 'open'],
    navIndex: OwnView.closed,
  },
  {
    name: '草稿',
    lacks: '草稿',
    load: ({ page, limit }) =>
      pageAs(productDrafts({ page, limit, businessType: BusinessType.position }), draft => ({
        ...draft,
        productName: draft.productName || '职位名称',
        time: rowTime(draft.saveTime) || '--',
      })),
    remove: id => productDraftsDelete({ id }),
    actions: () => ['delete', 'edit'],
  },
  {
    name: '负责的职位',
    lacks: '负责的职位',
    label: '开放中',
    load: query => pageAs(executeJobList({ ...query, status: JobStatus.open, userId: '' }), own),
  },
]
export const DRAFTS = 3
