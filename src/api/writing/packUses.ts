import { assumed } from '@/api/services'

/** Returns how many more essays the AI will write or expand for the user. */
export const myShenLunNum = assumed.platform.post<void, number>('yxShenLun/shenLun/myShenLunNum')
/** Returns how many more documents the AI will write or polish for the user. */
export const myBriefcaseNum = assumed.platform.post<void, number>('yxBriefCase/myBriefcaseNum')
/** The kinds of AI use that the user can buy for points: for essays, or for documents. */
export const UsesType = { essays: 0, documents: 1 } as const
export type UsesType = (typeof UsesType)[keyof typeof UsesType]
export const pointsExchangeAiNum = assumed.platform.post<{ type: UsesType; exchangeNum: number }>(
  'yxShenLun/shenLun/pointsExchangeAiNum',
)
