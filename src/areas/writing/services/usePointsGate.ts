import { onScopeDispose } from 'vue'
import { checks, usePoints } from '@/api/writing/document'
import { NO_USES_LEFT, useStore, type BuyDialogText } from '@/store'
import type { ApiResponse } from '@/utils/calls/request'
import { draftKey } from '@/utils/calls/token'
import { useBusy } from '@/utils/state/useBusy'
import { useCredits } from '@/services/payment/useCredits'
import { keep, kept } from '@/utils/state/keep'
import { sendOnce } from '@/utils/state/sendOnce'

/** The paid tools, by what the platform calls them. */
const TOOLS = {
  PHOTO_SOLUTION: '拍照解题',
  AI_PPT: 'AI生成PPT',
  AI_LEGAL: 'AI法务',
  DOC_TOOL: '文档工具',
  SET_TYPE: '一键排版',
  AIGC_DETECTION: 'AIGC检测',
  TEXT_CHECK: 'AI核校',
}
type Ask = (use: { key: string; count?: number }) => Promise<ApiResponse<BuyDialogText | null>>

/**
 * What stands before every paid tool: `allow()` asks whether the user may use it now and else opens the page's `buyDialog`, which takes the gate.
 * A use that was granted or paid stays with the user, wherever he goes, until a run has begun: the page then says `spent()`.
 */
export function usePointsGate(key: keyof typeof TOOLS, ask: Ask = checks) {
  const store = useStore()
  const { busy, run } = useBusy()
  const { refresh } = useCredits()
  const place = () => draftKey(`uses:${key}`)
  const held = (mine: string) => Number(kept(mine)) || 0
  const hold = (mine: string) => keep(mine, held(mine) + (counted.count ?? 1))
  let counted: { count?: number } = {}

  async function allow(batch?: number) {
    const mine = place()
    const missing = (batch ?? 1) - held(mine)
    if (missing <= 0) return true
    counted = batch === undefined ? {} : { count: missing }
    const { code, data } = await ask({ key, ...counted })
    if (code === 7003 || code === 7004) {
      store.setBuyDialogText(data || NO_USES_LEFT)
      store.setBugDialog(true)
    }
    if (code === 200) hold(mine)
    return code === 200
  }
  /** True once the use is paid. */
  const pay = () =>
    run(async () => {
      const mine = place()
      const before = await refresh()
      // no list shows what was paid: after a lost answer, the balance tells
      const hasPaid = async (lost: unknown) => ((await refresh())! < before! ? { code: 200 } : Promise.reject(lost))
      const send = () => usePoints({ key, ...counted }).catch(hasPaid)
      const { code } = await sendOnce(`${TOOLS[key]}积分支付`, send, '积分记录')
      if (code !== 200) throw new Error('支付失败，请重试')
      hold(mine)
      store.setBugDialog(false)
      return true
    })

  onScopeDispose(() => store.setBugDialog(false))
  return { allow, pay, paying: busy, spent: () => keep(place()) }
}
