import { assumedPaths } from '@/api/services'

/** Returns how many more essays the AI will write or expand for the user. */
export const myShenLunNum = assumedPaths.platform.post<void, number>('yxShenLun/shenLun/myShenLunNum', {
  shows: 'aiUses',
})
/** Returns how many more documents the AI will write or polish for the user. */
export const myBriefcaseNum = assumedPaths.platform.post<void, number>('yxBriefCase/myBriefcaseNum', {
  shows: 'aiUses',
})
/** The kinds of texts that the AI writes for the user: essays and documents. He can buy more of each kind with points. */
export const AiQuotaType = { essays: 0, documents: 1 } as const
export type AiQuotaType = (typeof AiQuotaType)[keyof typeof AiQuotaType]
export const pointsExchangeAiNum = assumedPaths.platform.post<{ type: AiQuotaType; exchangeNum: number }>(
  'yxShenLun/shenLun/pointsExchangeAiNum',
  { changes: ['points', 'aiUses'] },
)
