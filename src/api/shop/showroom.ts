import { assumed, shop } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

interface Popularity {
  browseNum?: number
  praiseNum?: number
  shareNum?: number
}

/** A published work as its manager sees it. */
export interface WorksEntry extends Popularity {
  id: Id
  /** 2: titled by `fileName`, any other by `content`. */
  bizType: number
  content: string
  fileName: string
  /** 2 pictures, 3 and 4 a video. */
  fileType: number
  /** Joined by ",". */
  img: string
  masterImgUrl: string
  /** 1 shared with the shop. */
  privilege: 0 | 1
  /** 1 the user's own; any other a work of another member, mounted here. */
  isMySelf?: number
  /** 1 can be put up again. */
  upAndDownShelfStatus: number
  downShelfCategory?: string
  downShelfReason?: string
  /** The product mounted on the work. */
  tsmProductId?: Id | null
  /** The editor's state as JSON text. */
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
  /** 0 on show, 1 drafts, 2 taken down. */
  tab: 0 | 1 | 2
  /** The member whose works are managed; none for the user's own. */
  userId?: Id
}
/** `targetUserId`: the member whose work it is, when that is not the user. */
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
  /** Who shares it. */
  headImg: string
  realName: string
  shopkeeperText: string
  /** It belongs to the user. */
  loginUser: boolean
  /** 1 shared with the shop. */
  privilege: 0 | 1
  /** Mounted in the user's shop. */
  mount?: boolean
  /** 1 open, 0 shut. */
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
/** Shares a work with the shop, or no longer. */
export const worksUnShare = shop.form<WorkChoice>('tsm-original-works/worksUnShare')
/** Deletes a draft or a work that was taken down, or gives up a mounted one. */
export const shareCancelDeListingDelete = shop.form<{ id: Id }>('tsm-original-works/shareCancelDeListingDelete')
/** Works of other members that can be mounted. */
export const storeWorksManagement = shop.post<PageQuery, PageResult<SharedWork>>(
  'tsm-original-works/storeWorksManagement',
)
export const oneClickWorksMounting = assumed.shop.post<{ id: Id }>('tsm-original-works/oneClickWorksMounting')

/** `type`: 3 those mounted in the shop, 0 those that can be. */
export const pageStoreUniverse = assumed.shop.post<
  PageQuery & { type: 0 | 3; name?: string },
  PageResult<UniverseEntry>
>('smstore/tsm-universe/pageStoreUniverse')
export const mount = assumed.shop.post<UniverseId>('smstore/tsm-universe/mount')
export const delMountUniverse = assumed.shop.post<UniverseId>('smstore/tsm-universe/delMountUniverse')
/** Opens or shuts a mounted showroom. */
export const universeEnable = shop.form<UniverseId>('smstore/tsm-universe/universeEnable')
/** Shares a showroom with the shop, or no longer. */
export const privilege = shop.form<UniverseId>('smstore/tsm-universe/privilege')
export const customized = assumed.shop.post<CustomizationRequest>('smstore/tsm-universe/customized')
/** `status` -1: nothing has been ordered. */
export const queryCustomizeding = shop.form<void, { status: number; universeId: Id | null }>(
  'smstore/tsm-universe/queryCustomizeding',
)
export const cancelCustomized = assumed.shop.post<UniverseId>('smstore/tsm-universe/cancelCustomized')
