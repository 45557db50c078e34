import { assumedPaths, shop } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

interface Popularity {
  browseNum?: number
  praiseNum?: number
  shareNum?: number
}

/** A work in the lists of the user who manages it: a published work, a draft, or a work that was taken down. */
export interface WorksEntry extends Popularity {
  id: Id
  /** Which field contains the title of the work. 2: `fileName`. Any other number: `content`. */
  bizType: number
  content: string
  fileName: string
  /** Whether the work consists of pictures (2) or of a video (3 and 4). */
  fileType: number
  /** The addresses of the work's pictures, joined by ",". */
  img: string
  masterImgUrl: string
  /** Whether the work is shared with the shop: 1 when it is. */
  privilege: 0 | 1
  /** Who made the work. 1: the user himself. Any other number: another member, whose work the user shows in his shop. */
  isMySelf?: number
  /**
   * The state of the work. 0: published. 5: a draft. 1: taken down, but the user can publish it again. Any other number: taken down for
   * good.
   */
  upAndDownShelfStatus: number
  downShelfCategory?: string
  downShelfReason?: string
  /** The product that the work advertises. */
  tsmProductId?: Id | null
  /** The content of the publishing form as JSON text, so that the author can edit the work later. */
  paramJson?: string
  createTime: string
}
export interface SharedWork extends WorksEntry {
  headImg: string
  userName: string
}
export interface WorksQuery extends PageQuery {
  /** The search text for the list of works. */
  content: string
  /** Which works are returned: 0 published ones, 1 drafts, 2 works that were taken down. */
  tab: 0 | 1 | 2
  /** The id of the member whose works are returned. Missing for the user's own works. */
  userId?: Id
}
/** The work that a request changes. `targetUserId` is the id of its author when the author is another member. */
interface WorkChoice {
  id: Id
  targetUserId?: Id
}

/** A 3D showroom. */
export interface UniverseEntry extends Popularity {
  id: Id
  name: string
  imgUrl: string
  universeUrl: string
  /** The picture of the user who shares the showroom. */
  headImg: string
  realName: string
  shopkeeperText: string
  /** Whether the showroom belongs to the signed-in user. */
  loginUser: boolean
  /** Whether the showroom is shared with the shop: 1 when it is. */
  privilege: 0 | 1
  /** Whether the user's shop shows the showroom. */
  mount?: boolean
  /** Whether the showroom is open to visitors: 1 open, 0 closed. */
  mountStatus?: 0 | 1
}
interface UniverseId {
  universeId: Id
}
export interface CustomizationRequest {
  userName: string
  /** The mobile number of the user who orders a showroom. */
  contact: string
  address: string
  content: string
  materials: string[]
  universeType?: 0 | 1
}

export const worksManagementPage = shop.post<WorksQuery, PageResult<WorksEntry>>(
  'tsm-original-works/worksManagementPage',
  { shows: 'works' },
)
export const worksManagementStatisticNum = shop.form<
  { userId: Id },
  {
    data: Record<'onShowWorksNum' | 'draftWorksNum' | 'shelvesWorksNum', number>
  }
>('tsm-original-works/worksManagementStatisticNum', { shows: 'works' })
export const worksTakenDown = shop.form<WorkChoice>('tsm-original-works/worksTakenDown', { changes: 'works' })
export const worksTakenUp = shop.form<WorkChoice>('tsm-original-works/worksTakenUp', { changes: 'works' })
/** Shares a work with the shop, or stops sharing it. */
export const worksUnShare = shop.form<WorkChoice>('tsm-original-works/worksUnShare', { changes: 'works' })
/** Deletes a draft or a work that was taken down. The work of another member only disappears from the user's list. */
export const shareCancelDeListingDelete = shop.form<{ id: Id }>('tsm-original-works/shareCancelDeListingDelete', {
  changes: 'works',
})
/** Returns the works of other members that the user can show in his shop. */
export const storeWorksManagement = shop.post<PageQuery, PageResult<SharedWork>>(
  'tsm-original-works/storeWorksManagement',
  { shows: 'works' },
)
export const oneClickWorksMounting = assumedPaths.shop.post<{ id: Id }>('tsm-original-works/oneClickWorksMounting', {
  changes: 'works',
})

/** Returns showrooms of the shop's members. `type` 3 returns those that the shop shows, 0 those that it could show. */
export const pageStoreUniverse = assumedPaths.shop.post<
  PageQuery & { type: 0 | 3; name?: string },
  PageResult<UniverseEntry>
>('smstore/tsm-universe/pageStoreUniverse', { shows: 'showrooms' })
export const mount = assumedPaths.shop.post<UniverseId>('smstore/tsm-universe/mount', { changes: 'showrooms' })
export const delMountUniverse = assumedPaths.shop.post<UniverseId>('smstore/tsm-universe/delMountUniverse', {
  changes: 'showrooms',
})
/** Opens a showroom to visitors, or closes it. */
export const universeEnable = shop.form<UniverseId>('smstore/tsm-universe/universeEnable', { changes: 'showrooms' })
/** Shares a showroom with the shop, or stops sharing it. */
export const privilege = shop.form<UniverseId>('smstore/tsm-universe/privilege', { changes: 'showrooms' })
export const customized = assumedPaths.shop.post<CustomizationRequest>('smstore/tsm-universe/customized')
/** Returns the showroom that the user has ordered. `status` -1: he has ordered none. */
export const queryCustomizeding = shop.form<void, { status: number; universeId: Id | null }>(
  'smstore/tsm-universe/queryCustomizeding',
)
export const cancelCustomized = assumedPaths.shop.post<UniverseId>('smstore/tsm-universe/cancelCustomized')
