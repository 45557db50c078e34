import { onScopeDispose } from 'vue'
import { checks, usePoints } from '@/api/writing/document'
import { DEFAULT_BUY_DIALOG_TEXT, useStore, type BuyDialogText } from '@/store'
import { rememberCurrentPage, whileHere } from '@/utils/pages/page'
import type { ApiResponse } from '@/utils/calls/request'
import { getUserStorageKey } from '@/utils/calls/token'
import { useBusy } from '@/utils/state/useBusy'
import { useCredits } from '@/services/payment/useCredits'
import { createHandover } from '@/store/handovers'
import { writeStorage, readStorage } from '@/platform/phoneStorage'
import { sendOnce, findUnansweredRequest } from '@/utils/state/sendOnce'
import { tellUser } from '@/utils/state/toast'
import type { Id } from '@/utils/text/id'

/** The names of the paid tools, by their keys on the platform. */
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
 * A payment for uses of a tool. The platform has no list of payments. So if the answer to a payment is lost, the app looks at the user's
 * balance: when it has fallen, the payment has succeeded.
 */
interface Payment {
  id: number
  balanceBefore: number
  /** The number of uses of the tool that the user has paid for. */
  count: number
}
/**
 * The ids of the payments whose uses of the tool the user has already received. Without these ids, a late answer would add the same uses
 * again.
 */
const addedPayments = new Set<number>()

const getUsesKey = (key: keyof typeof TOOLS) => getUserStorageKey(`uses:${key}`)
const countUses = (storageKey: string) => Number(readStorage(storageKey)) || 0
const addUses = (storageKey: string, count: number) =>
  writeStorage(storageKey, Math.max(countUses(storageKey) + count, 0) || undefined)
/**
 * How many uses `spend` has taken for orders that the platform hasn't answered yet, by their storage keys. The phone stores these uses
 * until the answer arrives, so that the user still has them if the app is closed before.
 */
const takenUses: Record<string, number> = {}
const countFreeUses = (storageKey: string) => countUses(storageKey) - (takenUses[storageKey] ?? 0)
const takeUses = (storageKey: string, count: number) => (takenUses[storageKey] = (takenUses[storageKey] ?? 0) + count)

/**
 * Gives the user back the use of a tool whose job has failed on the platform, after `spend` has taken it. Each job gives back only one use,
 * although other windows of the browser, and the app after a restart, notice the same failure.
 */
export function returnUse(key: keyof typeof TOOLS, jobId: Id) {
  const returnedKey = getUserStorageKey(`returnedUse:${key}:${jobId}`)
  if (!readStorage(returnedKey)) addUses(getUsesKey(key), 1)
  writeStorage(returnedKey, true)
}

/**
 * Controls the use of a paid tool. Call `allow()` before the tool starts. It returns whether the user may use the tool now, and is still on
 * the page. If he has to pay first, it opens the page's `buyDialog`, which needs the result of this function as its prop `gate`.
 *
 * A use that was granted or paid stays with the user, also on other pages, until he starts the tool with `spend`.
 */
export function usePaidToolAccess(key: keyof typeof TOOLS, ask: Ask = checks) {
  const store = useStore()
  const { busy, run } = useBusy()
  const { load, refresh } = useCredits()
  /** How many uses the user needs for the next run of the tool. */
  let needed = 1
  /**
   * How many more uses of the tool the user needed when `allow` was last called. `count` is only set for tools that can need several uses
   * at once.
   */
  let missing: { count?: number } = {}

  async function allow(batch?: number) {
    const stored = getUsesKey(key)
    needed = batch ?? 1
    const count = needed - countFreeUses(stored)
    if (count <= 0) return true
    missing = batch === undefined ? {} : { count }
    const isHere = rememberCurrentPage()
    const answer = await ask({ key, ...missing })
    if (answer.code === 200) addUses(stored, count)
    if (!isHere()) return false
    if (answer.code === 200) return true
    if (answer.code === 7003 || answer.code === 7004) {
      store.setBuyDialogText(answer.data || DEFAULT_BUY_DIALOG_TEXT)
      store.setBugDialog(true)
    } else tellUser(answer)
    return false
  }
  /** Runs the tool after `allow` has returned true. Takes the uses at once, and gives them back when `work` fails. */
  async function spend<Result>(work: () => Promise<Result>) {
    const stored = getUsesKey(key)
    const count = Math.min(needed, countFreeUses(stored))
    takeUses(stored, count)
    try {
      const result = await work()
      addUses(stored, -count)
      return result
    } finally {
      takeUses(stored, -count)
    }
  }

  /** Buys the uses of the tool that the user still needs for the next run, with points. Returns true if the payment has succeeded. */
  const pay = () =>
    run(async () => {
      const stored = getUsesKey(key)
      const lastPayment = createHandover<Payment>(getUserStorageKey(`payment:${key}`))
      const name = `${TOOLS[key]}积分支付`

      function addPaidUses({ id, count }: Payment) {
        if (!addedPayments.has(id)) addUses(stored, count)
        addedPayments.add(id)
      }
      /**
       * Returns whether a payment has succeeded although its answer was lost. In this case, the user has fewer points than before the
       * payment.
       */
      function hasSucceeded(payment: Payment, balance = Infinity) {
        if (balance < payment.balanceBefore) addPaidUses(payment)
        return addedPayments.has(payment.id)
      }
      async function send(balanceBefore: number, last?: Payment) {
        // the last payment may have succeeded although its answer was lost
        if (last && hasSucceeded(last, await refresh())) return { code: 200 }
        const payment = { id: Math.random(), balanceBefore, count: missing.count ?? 1 }
        lastPayment.put(payment)
        const answer = await usePoints({ key, ...missing }).catch(async (failure: unknown) => {
          if (hasSucceeded(payment, await refresh())) return { code: 200 }
          throw failure
        })
        if (answer.code === 200) addPaidUses(payment)
        return answer
      }

      const lost = findUnansweredRequest(name)
      const last = lost && lastPayment.read()
      // without the balance, the app couldn't find out after a lost answer whether the user has paid
      const balance = await whileHere(load())
      if (last && hasSucceeded(last, balance)) lost.forget()
      else {
        const { code } = await sendOnce(name, () => send(balance, last), '积分记录')
        if (code !== 200) throw new Error('支付失败，请重试')
      }
      lastPayment.drop()
      store.setBugDialog(false)
      return true
    })

  onScopeDispose(() => store.setBugDialog(false))
  return { allow, spend, pay, paying: busy }
}
