import type { BusinessType, Order, OrderId } from '@/api/orders/order'
import { market, shop } from '@/api/services'
import type { ListingQuery, ProductId, SharedProductQuery } from '@/api/shop/product'
import type { StoreAccount } from '@/api/shop/shop'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

/** An option in the form for publishing a job, such as a benefit. The job stores the `value` of the option. */
export interface JobOption {
  value: Id
  name: string
}
export interface JobCategory {
  id: Id
  title: string
  img?: string
}

interface JobTitle {
  productName: string
  cityName: string
  educationRequirementName?: string
  workExperienceName?: string
  workNatureName?: string
}
interface JobSalary {
  salaryNegotiable: boolean
  /** The lowest salary of the position in thousands of yuan, as the app shows it. */
  minSalaryK?: string
  maxSalaryK?: string
}
export interface JobListItem extends JobTitle, JobSalary, ProductId {
  jobTag?: Id
  jobTagName?: string
  workDistrictName?: string
  detailedDescription: string
  headImg: string
  executorName: string
  /** The fee (推荐费) that an applicant pays to be recommended for this position, in yuan. */
  price: number | string
}
/** A position in the lists of the user who published it. */
export interface OwnJob extends JobTitle, ProductId {
  createTime: string
  /** 0 when the position isn't pinned to the top of its list. */
  topId: number
  /** The reason why the position is closed. */
  delistingType?: number
  delistingTypeName?: string
  delistingReason?: string
}
export interface JobDraftRow extends JobTitle {
  id: Id
  saveTime: string
}
export interface SharedJob extends JobTitle, ProductId {
  id: Id
  createTime: string
  canShare: boolean
  /**
   * Despite its name, it is true when the position is not shared with the other members of the shop. For products, `isShared` is true when
   * the product is shared.
   */
  isShared: boolean
}

/** The filters for a list of positions. Fields without a selection are empty texts. */
export interface JobFilter extends PageQuery {
  /** Which positions are returned: 1 recommended, 2 popular, 3 latest ones. */
  type: 1 | 2 | 3
  jobName: string
  /** The id of a main category. Positions in its subcategories are returned, too. */
  oneCategoryId: Id | null
  /** The id of a subcategory of positions. */
  categoryId: Id
  workExperience: Id
  workNature: Id
  educationRequirement: Id
  jobTag: Id
  salaryId: Id
  /** The values of the selected benefits, joined by ",". */
  benefits: string
  minSalary: number | string
  maxSalary: number | string
  salaryNegotiable: boolean | null
  workProvince?: string | null
  workCity?: string | null
  workDistrict?: string | null
  latitude?: number
  longitude?: number
  /** The largest distance between the user and the place of work, in metres. */
  searchScope?: number
}

interface WorkPlace {
  companyName: string
  workAddress: string
  workLongitude: number | null
  workLatitude: number | null
}
export interface JobDetail extends JobSalary, WorkPlace, ProductId {
  productName: string
  price: number | string
  /** The fee that an applicant pays to be recommended for the position (推荐费). */
  discountPrice: number | string
  viewCount: number
  collectCount?: number
  createTime: string
  workCity: string
  workDistrict?: string
  educationRequirementName?: string
  workExperienceName?: string
  workNatureName?: string
  /** The names of the position's benefits, joined by ",". */
  benefitsName?: string
  detailedDescription: string
  images: { url: string }[]
  video?: { url: string } | null
  style?: string
  /** The user who is responsible for the position. */
  userId: Id
  executorName: string
  storeId: Id
  storeName: string
  bookmarked: boolean
}

/** The fields of a position that have the same names when they are sent and when they are loaded. */
interface JobForm extends WorkPlace {
  categoryId: Id
  workNature: Id
  /** The values of the selected benefits, joined by ",". */
  benefits: string
  workExperience: Id
  educationRequirement: Id
  jobTag: Id
  salaryNegotiable: boolean
  minSalary: number | string
  maxSalary: number | string
  price: number | string
  /** How long the work is expected to take, in days. */
  expectedDuration: number | string
  isPublic: number
  executorId: Id
}
export interface JobPosting extends JobForm {
  jobName: string
  jobDescription: string
  /** When the position has a video, the first picture is the video's cover. */
  images: { src: string; name: string }[]
  video: { id: Id | null; name: string | null; src: string | null }
  workProvince: string
  workCity: string
  workDistrict: string
  /** The number of people to be hired. */
  jobNumber: number | string
  /** Always true: the backend only accepts forms that the app has checked. */
  flag: true
}
export interface PublishedJob extends JobForm {
  productName: string
  detailedDescription: string
  images: { url: string; name?: string }[]
  video?: { id: Id; url: string; name: string } | null
  stockNum: number
  categoryName: string
  oneCategoryId: Id
  workNatureName: string
  benefitsName: string
  workExperienceName?: string
  educationRequirementName?: string
  jobTagName?: string
  executorName: string
}
export interface ShopOrderQuery extends PageQuery {
  queryStatus: number | string
  orderProperty?: number | string
  beginDay?: string
  endDay?: string
  keyword?: string
  orderType?: number | string
}

export const getJobClassification = shop.get<void, JobCategory[]>('/smjob/categories/getJobClassification')
/** Returns the subcategories of a main category. */
export const children = shop.postQuery<{ parentId: Id }, JobCategory[]>('/smjob/categories/children')
export const homeRecommend = shop.postQuery<{ count: number }, JobCategory[]>('/smjob/categories/homeRecommend')
export const benefits = market.post<void, JobOption[]>('/job/benefits')
export const educations = market.post<void, JobOption[]>('/job/educations')
export const jobTag = market.post<void, JobOption[]>('/job/jobTag')
export const salary = market.post<void, JobOption[]>('/job/salary')
export const workExperience = market.post<void, JobOption[]>('/job/workExperience')
export const workNature = market.post<void, JobOption[]>('/job/workNature')
export const recommendJob = market.post<JobFilter, PageResult<JobListItem>>('/job/recommendJob', { shows: 'products' })
export const userRecommendJobList = market.post<PageQuery & ProductId & { executorId: Id }, PageResult<JobListItem>>(
  '/job/userRecommendJobList',
  { shows: 'products' },
)
/** Returns a position as other users see it. Code 4001: there is no such position. Code 4005: the position is closed. */
export const detail = market.postQuery<ProductId & { sharedId: Id }, JobDetail>('/job/detail', { shows: 'products' })
export const jobAdd = market.post<JobPosting>('/job/add', { changes: 'products' })
export const jobEdit = market.postValue<ProductId, PublishedJob>('/job/edit', { shows: 'products' })
export const update = market.post<JobPosting & ProductId>('/job/update', { changes: 'products' })
export const JobStatus = { open: 1, closed: 2, inReview: 3 } as const
export type JobStatus = (typeof JobStatus)[keyof typeof JobStatus]
export const jobList = market.post<ListingQuery & { status: JobStatus }, PageResult<OwnJob>>('/job/list', {
  shows: 'products',
})
/** Returns the positions that the user is responsible for. */
export const executeJobList = market.post<ListingQuery & { status: typeof JobStatus.open }, PageResult<OwnJob>>(
  '/job/executeJobList',
  { shows: 'products' },
)
export const productDrafts = market.post<
  PageQuery & { businessType: typeof BusinessType.position },
  PageResult<JobDraftRow>
>('/productDrafts/jobList', { shows: 'products' })

/** Returns the members of the shop who can be responsible for a position or a product. */
export const pageStoreAccount = shop.post<PageQuery & { accountStatus: 0; productId?: Id }, PageResult<StoreAccount>>(
  'smstore/tsm-store-account/pageStoreAccount',
)
export const workBusinessCardInfo = shop.get<void, { userId: Id; name: string }>(
  '/yx/my-business-card/workBusinessCardInfo',
)

export const storeSharedProductsList = market.post<SharedProductQuery, PageResult<SharedJob>>(
  '/job/storeSharedJobList',
  { shows: 'products' },
)
export const addStoreSharedProducts = market.postQuery<ProductId>('/job/addStoreSharedJob', { changes: 'products' })
export const sharedJobDelete = market.post<{ productId: Id[] }>('/job/sharedJob/delete', { changes: 'products' })
export const sharedJobList = market.post<object, unknown>('/job/sharedJobList')
export const recommendSharedProductsList = market.post<void, unknown>('/job/recommendSharedJobList')

export const pageOrderList = shop.post<ShopOrderQuery, PageResult<Order>>('smstore/tsm-order/pageOrderList', {
  shows: 'shopOrders',
})
export const editPrice = shop.post<OrderId & { skuPrice: number | string }>('smstore/tsm-order/editPrice', {
  changes: 'shopOrders',
})
export const modOrderRemark = shop.post<OrderId & { remark: string }>('smstore/tsm-order/modOrderRemark', {
  changes: 'shopOrders',
})
/**
 * Reports that the seller has shipped the goods or finished the service. For goods, the request contains the tracking number. For a
 * service, it contains the fields of the order.
 */
export const confirmDelivery = shop.form<
  OrderId & { trackingNumber?: string; shipAddressId?: Id; shipAddress?: string; openid?: string }
>('smstore/tsm-order/confirmDelivery', { changes: 'shopOrders' })
/** Sends the seller's answer to a buyer who wants his money back. `action` is true to accept the refund. A refusal needs a `reason`. */
export const orderStoreRefund = shop.post<OrderId & { action: boolean; reason: string }>(
  'smstore/tsm-order/orderStoreRefund',
  { changes: ['shopOrders', 'money'] },
)
