import { myBriefcaseNum, myShenLunNum } from '@/api/writing/packUses'
import { mayFollow, silent, type ApiResponse, type PageResult } from '@/utils/calls/request'
import { unsettled } from '@/utils/state/unsettled'
import type { Pack } from './packs'

/** The last order of each pack, until its answer has come, with the uses that were left before it; `begun` once it is known to have arrived. */
const sent = unsettled<{ sentAt: number; uses: number; begun?: true }>('uses')
const count = { essay: myShenLunNum, briefcase: myBriefcaseNum }

/** Comes before uses are added: after that, their number would no longer tell whether a lost order has begun. */
export async function noteUses(pack: Pack) {
  const lost = sent.find(pack)
  if (!lost || lost.begun) return
  const { code, data } = await count[pack](undefined, silent)
  if (code === 200) sent.put(pack, data < lost.uses ? { ...lost, begun: true } : undefined)
}

/** Comes before whatever costs a use, with those that are left. If there are fewer than before a lost answer, the platform has accepted that order: this one is refused, once. */
export function settleUses(pack: Pack, uses: number) {
  const lost = sent.find(pack)
  sent.put(pack)
  if (lost && (lost.begun || uses < lost.uses)) throw new Error('上一次已经开始，请查看历史记录')
}

/** For the answers of histories: who finds the lost order there needs not hear of it, his next one is another. `isIt`: some list other things, too. */
export const seeUses =
  <Row extends { createTime: string }>(pack: Pack, isIt: (row: Row) => boolean = () => true) =>
  <Answer extends ApiResponse<PageResult<Row> | null>>(answer: Answer) => {
    const lost = sent.find(pack)
    // by a wider measure, the order before could be taken for it
    const isLost = (row: Row) => isIt(row) && mayFollow(lost!.sentAt, row.createTime, 1000)
    if (lost && answer.data?.data?.some(isLost)) sent.put(pack)
    return answer
  }

export const spendUse = <Answer>(pack: Pack, uses: number, order: () => Promise<Answer>) =>
  sent.during(pack, { sentAt: Date.now(), uses }, order)
