import { platform } from './services'

/** How many essays the user may still have written or expanded. */
export const myShenLunNum = platform.post<void, number>('yxShenLun/shenLun/myShenLunNum')
/** How many documents the user may still have drafted or polished. */
export const myBriefcaseNum = platform.post<void, number>('yxBriefCase/myBriefcaseNum')
/** Points for uses; `type` 0: essays, 1: documents. */
export const pointsExchangeAiNum = platform.post<{ type: 0 | 1; exchangeNum: number }>(
  'yxShenLun/shenLun/pointsExchangeAiNum',
)
