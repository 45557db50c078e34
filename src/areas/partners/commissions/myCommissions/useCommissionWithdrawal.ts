import { computed, ref, watch, type Ref } from 'vue'
import { isVerified } from '@/api/account/user'
import { PayoutType } from '@/api/funds'
import {
  type CommissionWalletSummary,
  type CommissionWithdrawalRequest,
  type WalletEntry,
  WalletPart,
  myPremiumDetails,
  withdrawalApplication,
} from '@/api/partners/commissions'
import { usePayoutAccount } from '@/components/money/usePayoutAccount'
import { fetchUserRecord } from '@/services/session/userInfo'
import { isLost } from '@/utils/calls/request'
import { confirm } from '@/utils/pages/confirm'
import { useLayer } from '@/utils/pages/layers'
import { openPage, pageUrl, stillHere } from '@/utils/pages/page'
import { sumYuan } from '@/utils/text/text'
import { useBusy } from '@/utils/state/useBusy'
import { toast } from '@/utils/state/toast'
import { covered } from '@/utils/state/loadingCover'
import { useTicks } from '@/utils/state/useTicks'
import { PAGE } from './walletTabs'

const LOST = '接口异常'
const sumOf = (entries: WalletEntry[]) => sumYuan(entries.map(({ commission }) => commission))

/** Whether these entries have been withdrawn, which happens to all of them or to none. */
async function haveGone(entries: WalletEntry[]) {
  const asked = new Set(entries.map(({ id }) => String(id)))
  for (let page = 1; ; page++) {
    const { code, data } = await myPremiumDetails({ limit: PAGE, page, type: WalletPart.free })
    if (code !== 200) throw new Error(LOST)
    const rows = data?.data ?? []
    if (rows.some(({ id }) => asked.has(String(id)))) return false
    if (rows.length < PAGE || page * PAGE >= data!.total) return true
  }
}

/**
 * Withdrawing commissions: those that are ticked when the form opens, all or none of them, once.
 * When the answer is lost, the next tap first asks what has become of them. `done` follows a withdrawal that was accepted.
 */
export function useCommissionWithdrawal(
  rows: Ref<WalletEntry[]>,
  summary: Ref<Partial<CommissionWalletSummary> | undefined>,
  done: () => void,
) {
  const { ticked, isTicked, toggle, all, clear } = useTicks(rows, ({ id }) => id)
  /** Rows that come later are ticked too. */
  const everything = ref(false)
  watch(rows, () => {
    if (everything.value) all.value = true
  })
  useLayer(
    () => everything.value || ticked.value.length,
    () => {
      everything.value = false
      clear()
    },
  )
  const count = computed(() => ticked.value.length)
  const sum = computed(() => sumOf(ticked.value))
  const quota = computed(() => Number(summary.value?.quota) || 0)

  const { busy, run } = useBusy()
  const payout = usePayoutAccount(PayoutType.alipay)
  const { way, account } = payout
  const shown = ref(false)
  /** The entries that the open form withdraws; the list below it may change meanwhile. */
  const chosen = ref<WalletEntry[]>([])
  const amount = computed(() => sumOf(chosen.value))
  let lost: WalletEntry[] = []

  function close() {
    shown.value = false
    payout.clear()
  }
  function accepted() {
    lost = []
    everything.value = false
    clear()
    close()
    done()
    toast('提现申请已提交，预计T+1到账，可在“提现中”查看进度', { duration: 3000 })
  }
  /** Whether a withdrawal whose answer was lost had been accepted after all. */
  async function wasAccepted() {
    if (!lost.length) return false
    const gone = await covered(() => haveGone(lost)).catch(() => {
      throw new Error(LOST)
    })
    if (gone) accepted()
    lost = []
    return gone
  }

  const open = () =>
    run(async () => {
      const isHere = stillHere()
      const { data } = await fetchUserRecord()
      if (!isHere()) return
      if (!isVerified(data)) {
        const question = { title: '提示', message: '当前功能需要实名认证才能使用', confirmTxt: '去实名' }
        if (await confirm(question)) await openPage(pageUrl('/pages_draw/extend/extend'))
        return
      }
      if (await wasAccepted()) return
      if (!ticked.value.length) throw new Error('请选择提现订单')
      if (sum.value <= 0 || sum.value < quota.value) return
      chosen.value = [...ticked.value]
      shown.value = true
    })

  function request(): CommissionWithdrawalRequest {
    const { name, alipayAccount, unitAccount, openingBankName, subBranchName } = account
    const common = { ids: chosen.value.map(({ id }) => id), userName: name, withdrawalAmount: amount.value }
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
      const answer = await covered(() => withdrawalApplication(request())).catch(failure => {
        if (!isLost(failure)) throw failure // nobody is signed in: nothing was filed
        lost = chosen.value
        throw new Error(LOST)
      })
      if (answer.code !== 200) return toast(answer.message, { mask: true })
      accepted()
    })

  return {
    busy,
    shown,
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
      everything.value = all.value
    },
    toggleAll() {
      everything.value = !everything.value
      all.value = everything.value
    },
    /** For a change of the tab: the ticks go, "全选" stays. */
    clear,
  }
}
