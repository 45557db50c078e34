import { liveBroadcasts } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

export interface LiveBroadcastRow {
  id: Id
  liveName: string
  mainImage: string
  webName?: string
  viewerShip: number
}
export interface LivePresenter {
  roomId: Id
  headImg: string
  nickName: string
}
/** The state of a live broadcast. Any other number means that it hasn't ended. */
export const LiveStatus = { ended: 2, expired: 3 } as const
/** Whether the broadcast was recorded in advance. */
export const LiveType = { recorded: 1 } as const
/** A live broadcast on its own page. `liveStatus` and `liveType` are sometimes numbers and sometimes text. */
export interface LiveRoom extends Omit<LiveBroadcastRow, 'webName'> {
  liveStatus: number | string
  liveType: number | string
  roleType: 'ROLE_ANCHOR' | 'ROLE_AUDIENCE'
  likeNum: number
  isLike: boolean | number
  recordUrl: string
  liveUrl: string
  chargeType: number
  havePaid: boolean | number
  introduction: string
  prices: number | string
  originalPrices: number | string
  userId: Id
}
interface LiveQuery extends PageQuery {
  code: string
  keyWord?: string
}

export const recommendList = liveBroadcasts.post<LiveQuery, PageResult<LiveBroadcastRow>>('live/room/recommendList')
export const liveAttention = liveBroadcasts.post<LiveQuery, PageResult<LivePresenter>>('live/room/liveAttention')
export const recordList = liveBroadcasts.post<LiveQuery, PageResult<LiveBroadcastRow>>('live/room/recordList')
export const liveInfo = liveBroadcasts.form<{ id: Id }, LiveRoom>('live/room/info')
