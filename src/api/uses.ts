import { service } from './endpoint'

const base = service('/inkvaleapi/')

/** How many essays the user may still have written or expanded. */
export const myShenLunNum = base.post<void, number>('yxShenLun/shenLun/myShenLunNum')
/** How many documents the user may still have drafted or polished. */
export const myBriefcaseNum = base.post<void, number>('yxBriefCase/myBriefcaseNum')
/** Points for uses; `type` 0: essays, 1: documents. */
export const pointsExchangeAiNum = base.post<{ type: 0 | 1; exchangeNum: number }>(
  'yxShenLun/shenLun/pointsExchangeAiNum',
)
