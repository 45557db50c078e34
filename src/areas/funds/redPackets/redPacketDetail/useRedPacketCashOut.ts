import { ref } from 'vue'
import { isVerified } from '@/api/account/user'
import { PayoutType, type RedPacketCashOutRequest, type RedPacketDetail, withdrawalApplication } from '@/api/funds'
import { usePayoutAccount } from '@/components/money/usePayoutAccount'
import { requestWechatLoginCode } from '@/platform/wechat'
import { openCertification } from '@/services/shops/certification'
import { fetchUserRecord } from '@/services/session/userInfo'
import { confirm } from '@/utils/pages/confirm'
import { whileHere } from '@/utils/pages/page'
import { isAnswerLost, type ApiResponse } from '@/utils/calls/request'
import { useBusy } from '@/utils/state/useBusy'
import { toast } from '@/utils/state/toast'
import { withLoadingCover } from '@/utils/state/loadingCover'
import type { Id } from '@/utils/text/id'

/**
 * Cashes out a red packet. Each time, the user enters the account that the money is paid to. `renew` loads the packet again, because its
 * state shows whether it was cashed out.
 */
export function useRedPacketCashOut(
  packet: () => { id: Id; detail: RedPacketDetail },
  renew: () => Promise<ApiResponse<RedPacketDetail> | undefined>,
) {
  const { busy, run } = useBusy()
  const shown = ref(false)
  const payout = usePayoutAccount(PayoutType.wechat)
  const { way, account } = payout

  const open = () =>
    run(async () => {
      const { data } = await whileHere(fetchUserRecord())
      if (isVerified(data)) return void (shown.value = true)
      const message = '当前功能需要实名认证才能使用'
      if (await confirm({ title: '提示', message, confirmTxt: '去实名' })) openCertification('person')
    })
  function close() {
    shown.value = false
    payout.clear()
  }

  async function createRequest(): Promise<RedPacketCashOutRequest> {
    const { id: redPacketId, detail } = packet()
    if (way.value === PayoutType.wechat)
      return { type: PayoutType.wechat, redPacketId, openId: await requestWechatLoginCode() }
    const { name, alipayAccount, ...bank } = account
    const common = { redPacketId, name, amount: detail.transactionAmount }
    return way.value === PayoutType.alipay
      ? { ...common, type: PayoutType.alipay, alipayAccount }
      : { ...common, ...bank, type: PayoutType.bankCard }
  }
  const submit = () =>
    run(async () => {
      if (!payout.isComplete()) return
      const request = await createRequest()
      const answer = await withLoadingCover(() => withdrawalApplication(request)).catch(failure => {
        if (isAnswerLost(failure)) {
          shown.value = false
          void renew() // loads the red packet again, because it may have been cashed out although the answer was lost
        }
        throw failure
      })
      if (answer.code !== 200) return toast(answer.message, { mask: true })
      close()
      toast('提现申请提交成功！')
      await renew()
    })
  return { busy, shown, payout, open, close, submit }
}
