import { unsettled } from '@/utils/state/unsettled'
import type { Pack } from './packs'

/** The last order of each pack, until its answer has come, with the uses that were left before it. */
const sent = unsettled<{ sentAt: number; uses: number }>('uses')

/** Comes before whatever costs a use, with those that are left. If there are fewer than before a lost answer, the platform has accepted that order: this one is refused, once. */
export function settleUses(pack: Pack, uses: number) {
  const lost = sent.find(pack)
  sent.put(pack)
  if (lost && uses < lost.uses) throw new Error('上一次已经开始，请查看历史记录')
}

export async function spendUse<Answer>(pack: Pack, uses: number, order: () => Promise<Answer>) {
  sent.put(pack, { sentAt: Date.now(), uses })
  const answer = await order()
  sent.put(pack)
  return answer
}
