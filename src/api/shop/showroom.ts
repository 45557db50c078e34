import { assumed, shop } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

interface Popularity {
  browseNum?: number
  praiseNum?: number
  shareNum?: number
}

/** A published work, in the lists of the user who manages it. */
export interface WorksEntry extends Popularity {
  id: Id
  /** 2: the title is `fileName`. Any other number: it is `content`. */
  bizType: number
  content: string
  fileName: string
  /** 2 pictures, 3 and 4 a video. */
  fileType: number
  /** The addresses, joined by ",". */
  img: string
  masterImgUrl: string
  /** 1: the work is shared with the shop. */
  privilege: 0 | 1
  /** 1: the user's own work. Any other number: the work of another member that the user shows in his shop. */
  isMySelf?: number
  /** 1: the work can be published again. */
  upAndDownShelfStatus: number
  downShelfCategory?: string
  downShelfReason?: string
  /** The product that the work advertises. */
  tsmProductId?: Id | null
  /** The state of the editor as JSON text. */
  paramJson?: string
  createTime: string
}
export interface SharedWork extends WorksEntry {
  headImg: string
  userName: string
}
export interface WorksQuery extends PageQuery {
  /** The search text. */
  content: string
  /** 0 published works, 1 drafts, 2 works that were taken down. */
  tab: 0 | 1 | 2
  /** The id of the member whose works are managed; missing for the user's own. */
  userId?: Id
}
/** `targetUserId` is the id of the work's author when he is another member. */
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
  /** The picture of the user who shares it. */
  headImg: string
  realName: string
  shopkeeperText: string
  /** It belongs to the signed-in user. */
  loginUser: boolean
  /** 1: it is shared with the shop. */
  privilege: 0 | 1
  /** The user's shop shows it. */
  mount?: boolean
  /** 1 open to visitors, 0 closed. */
  mountStatus?: 0 | 1
}
interface UniverseId {
  universeId: Id
}
export interface CustomizationRequest {
  userName: string
  /** A mobile number. */
  contact: string
  address: string
  content: string
  materials: string[]
  universeType?: 0 | 1
}

export const worksManagementPage = shop.post<WorksQuery, PageResult<WorksEntry>>(
  'tsm-original-works/worksManagementPage',
)
export const worksManagementStatisticNum = shop.form<
  { userId: Id },
  {
    data: Record<'onShowWorksNum' | 'draftWorksNum' | 'shelvesWorksNum', number>
  }
>('tsm-original-works/worksManagementStatisticNum')
export const worksTakenDown = shop.form<WorkChoice>('tsm-original-works/worksTakenDown')
export const worksTakenUp = shop.form<WorkChoice>('tsm-original-works/worksTakenUp')
/** Shares a work with the shop, or stops sharing it. */
export const worksUnShare = shop.form<WorkChoice>('tsm-original-works/worksUnShare')
/** Deletes a draft or a work that was taken down. The work of another member only disappears from the user's list. */
export const shareCancelDeListingDelete = shop.form<{ id: Id }>('tsm-original-works/shareCancelDeListingDelete')
/** Returns the works of other members that the user can show in his shop. */
export const storeWorksManagement = shop.post<PageQuery, PageResult<SharedWork>>(
  'tsm-original-works/storeWorksManagement',
)
export const oneClickWorksMounting = assumed.shop.post<{ id: Id }>('tsm-original-works/oneClickWorksMounting')

/** `type` 3 returns the showrooms that the shop shows, 0 those that it could show. */
export const pageStoreUniverse = assumed.shop.post<
  PageQuery & { type: 0 | 3; name?: string },
  PageResult<UniverseEntry>
>('smstore/tsm-universe/pageStoreUniverse')
export const mount = assumed.shop.post<UniverseId>('smstore/tsm-universe/mount')
export const delMountUniverse = assumed.shop.post<UniverseId>('smstore/tsm-universe/delMountUniverse')
/** Opens a showroom to visitors, or closes it. */
export const universeEnable = shop.form<UniverseId>('smstore/tsm-universe/universeEnable')
/** Shares a showroom with the shop, or stops sharing it. */
export const privilege = shop.form<UniverseId>('smstore/tsm-universe/privilege')
export const customized = assumed.shop.post<CustomizationRequest>('smstore/tsm-universe/customized')
/** `status` -1: nothing has been ordered. */
export const queryCustomizeding = shop.form<void, { status: number; universeId: Id | null }>(
  'smstore/tsm-universe/queryCustomizeding',
)
export const cancelCustomized = assumed.shop.post<UniverseId>('smstore/tsm-universe/cancelCustomized')
