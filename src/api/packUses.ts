import { assumed } from './services'

/** How many essays the user may still have written or expanded. */
export const myShenLunNum = assumed.platform.post<void, number>('yxShenLun/shenLun/myShenLunNum')
/** How many documents the user may still have drafted or polished. */
export const myBriefcaseNum = assumed.platform.post<void, number>('yxBriefCase/myBriefcaseNum')
/** Points for uses; `type` 0: essays, 1: documents. */
export const pointsExchangeAiNum = assumed.platform.post<{ type: 0 | 1; exchangeNum: number }>(
  'yxShenLun/shenLun/pointsExchangeAiNum',
)
