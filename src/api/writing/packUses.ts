import { assumed } from '@/api/services'

/** How many essays the user may still have written or expanded. */
export const myShenLunNum = assumed.platform.post<void, number>('yxShenLun/shenLun/myShenLunNum')
/** How many documents the user may still have drafted or polished. */
export const myBriefcaseNum = assumed.platform.post<void, number>('yxBriefCase/myBriefcaseNum')
/** What the uses are for that one gets for points. */
export const UsesType = { essays: 0, documents: 1 } as const
export type UsesType = (typeof UsesType)[keyof typeof UsesType]
export const pointsExchangeAiNum = assumed.platform.post<{ type: UsesType; exchangeNum: number }>(
  'yxShenLun/shenLun/pointsExchangeAiNum',
)
