import { computed, ref, watch, type Ref } from 'vue'
import { isVerified } from '@/api/account/user'
import { PayoutType } from '@/api/funds'
import {
  type CommissionWalletSummary,
  type CommissionWithdrawalRequest,
  type WalletEntry,
  WalletListType,
  myPremiumDetails,
  withdrawalApplication,
} from '@/api/partners/commissions'
import { usePayoutAccount } from '@/components/money/usePayoutAccount'
import { fetchUserRecord } from '@/services/session/userInfo'
import { failWith } from '@/utils/calls/reportFault'
import { isAnswerLost } from '@/utils/calls/request'
import { confirm } from '@/utils/pages/confirm'
import { closeOnBack } from '@/utils/pages/layers'
import { openPage, pageUrl, whileHere } from '@/utils/pages/page'
import { sumYuan } from '@/utils/text/money'
import { useBusy } from '@/utils/state/useBusy'
import { toast } from '@/utils/state/toast'
import { withLoadingCover } from '@/utils/state/loadingCover'
import { useTickedRows } from '@/utils/state/useTicks'
import { WALLET_PAGE_SIZE } from './walletTabs'

const REQUEST_FAILED = '接口异常'
const sumOf = (entries: WalletEntry[]) => sumYuan(entries.map(({ commission }) => commission))

/**
 * Returns whether these commissions have been withdrawn. The platform accepts all commissions of a request or none. So if one of them can
 * still be withdrawn, none has been withdrawn.
 */
async function areWithdrawn(entries: WalletEntry[]) {
  const ids = new Set(entries.map(({ id }) => String(id)))
  for (let page = 1; ; page++) {
    const { code, data } = await myPremiumDetails({ limit: WALLET_PAGE_SIZE, page, type: WalletListType.free })
    if (code !== 200) throw new Error(REQUEST_FAILED)
    const rows = data?.data ?? []
    if (rows.some(({ id }) => ids.has(String(id)))) return false
    if (rows.length < WALLET_PAGE_SIZE || page * WALLET_PAGE_SIZE >= data!.total) return true
  }
}

/**
 * Withdraws the commissions that the user had ticked when he opened the form.
 * When the answer to a request is lost, the next attempt first checks whether the platform has accepted that request. Otherwise the same
 * commissions could be requested twice.
 * @param onAccepted Called after each accepted withdrawal.
 */
export function useCommissionWithdrawal(
  rows: Ref<WalletEntry[]>,
  summary: Ref<Partial<CommissionWalletSummary> | undefined>,
  onAccepted: () => void,
) {
  const { ticked, isTicked, toggle, all, clear } = useTickedRows(rows, ({ id }) => id)
  /** Whether the user has tapped 全选. Commissions that load later are then ticked, too. */
  const isSelectingAll = ref(false)
  watch(rows, () => {
    if (isSelectingAll.value) all.value = true
  })
  closeOnBack(
    () => isSelectingAll.value || ticked.value.length,
    () => {
      isSelectingAll.value = false
      clear()
    },
  )
  const count = computed(() => ticked.value.length)
  const sum = computed(() => sumOf(ticked.value))
  const quota = computed(() => Number(summary.value?.quota) || 0)

  const { busy, run } = useBusy()
  const payout = usePayoutAccount(PayoutType.alipay)
  const { way, account } = payout
  const isFormOpen = ref(false)
  /**
   * The commissions that the user withdraws with the open form. This is a copy, because the list of commissions may load again meanwhile.
   */
  const formEntries = ref<WalletEntry[]>([])
  const amount = computed(() => sumOf(formEntries.value))
  let unansweredEntries: WalletEntry[] = []

  function close() {
    isFormOpen.value = false
    payout.clear()
  }
  function finish() {
    unansweredEntries = []
    isSelectingAll.value = false
    clear()
    close()
    onAccepted()
    toast('提现申请已提交，预计T+1到账，可在“提现中”查看进度', { duration: 3000 })
  }
  /** Returns whether the platform has accepted the withdrawal whose answer was lost. */
  async function wasAccepted() {
    if (!unansweredEntries.length) return false
    const isWithdrawn = await withLoadingCover(() => areWithdrawn(unansweredEntries)).catch(failWith(REQUEST_FAILED))
    if (isWithdrawn) finish()
    unansweredEntries = []
    return isWithdrawn
  }

  const open = () =>
    run(async () => {
      const { data } = await whileHere(fetchUserRecord())
      if (!isVerified(data)) {
        const question = { title: '提示', message: '当前功能需要实名认证才能使用', confirmTxt: '去实名' }
        if (await confirm(question)) await openPage(pageUrl('/pages_draw/extend/extend'))
        return
      }
      if (await wasAccepted()) return
      if (!ticked.value.length) throw new Error('请选择提现订单')
      if (sum.value <= 0 || sum.value < quota.value) return
      formEntries.value = [...ticked.value]
      isFormOpen.value = true
    })

  function request(): CommissionWithdrawalRequest {
    const { name, alipayAccount, unitAccount, openingBankName, subBranchName } = account
    const common = { ids: formEntries.value.map(({ id }) => id), userName: name, withdrawalAmount: amount.value }
    return way.value === PayoutType.alipay
      ? { channel: PayoutType.alipay, ...common, alipayAccount }
      : {
          channel: PayoutType.bankCard,
          ...common,
          bankAccountNumber: unitAccount,
          bankName: openingBankName,
          subBranchName,
        }
  }
  const submit = () =>
    run(async () => {
      if (!payout.isComplete()) return
      if (await wasAccepted()) return
      const answer = await withLoadingCover(() => withdrawalApplication(request())).catch(failure => {
        if (!isAnswerLost(failure)) throw failure // the platform has refused the request because the user is signed out, so nothing was withdrawn
        unansweredEntries = formEntries.value
        throw new Error(REQUEST_FAILED)
      })
      if (answer.code !== 200) return toast(answer.message, { mask: true })
      finish()
    })

  return {
    busy,
    isFormOpen,
    payout,
    amount,
    count,
    sum,
    quota,
    all,
    isTicked,
    open,
    close,
    submit,
    toggle(row: WalletEntry) {
      toggle(row)
      isSelectingAll.value = all.value
    },
    toggleAll() {
      isSelectingAll.value = !isSelectingAll.value
      all.value = isSelectingAll.value
    },
    /**
     * Removes the ticks of all commissions. To be called when the user changes the tab. If 全选 is switched on, it stays on, and the
     * commissions that load afterwards are ticked again.
     */
    clear,
  }
}
