import { onUnload } from '@dcloudio/uni-app'
import dayjs from 'dayjs'
import { ref } from 'vue'
import { orderPayment } from '@/api/basics'
import { type ConsultPaymentOrder, timePaidConsult, timePaidConsultPayResult } from '@/api/calls/recording'
import { globalData } from '@/env'
import { onLogin } from '@/services/session/signals'
import { pollJob } from '@/utils/calls/pollJob'
import { inBackground } from '@/utils/calls/request'
import { getFailureReason } from '@/utils/text/refusals'
import { readStorage } from '@/platform/phoneStorage'

/** Loads the payment code of a consultation and waits until the client has paid. If he has paid already, there is no code. */
export function usePaymentCode(consultId = '') {
  const orderInfo = ref<ConsultPaymentOrder>()
  const code = ref('')
  const payOrderId = ref<string | number>('')
  const timeText = ref('')
  const isPay = ref(false)
  const state = ref<'idle' | 'loading' | 'ready' | 'failed'>('idle')
  const reason = ref('')
  let poll: ReturnType<typeof pollJob> | undefined
  let hasLeft = false

  async function collect() {
    state.value = 'loading'
    try {
      const result = await timePaidConsultPayResult({ consultId })
      if (result.code === 500) throw result // the platform can't tell whether the consultation is paid
      isPay.value = result.code === 200 && !!result.data?.payStatus
      const order = await timePaidConsult({ client: 'XCX_VX', consultId })
      if ((order.code === 200 || order.code === 6000) && order.data) orderInfo.value = order.data
      else if (!isPay.value) throw order
      if (!isPay.value) await showCode(order.data)
      state.value = 'ready'
    } catch (failure) {
      reason.value = getFailureReason(failure)
      state.value = 'failed'
    }
  }
  async function showCode({ orderId }: ConsultPaymentOrder) {
    const request = {
      applicationTpye: globalData.publicType,
      openId: readStorage('openid'),
      orderId,
      wayCode: 'WX_NATIVE',
    }
    const payment = await orderPayment(JSON.stringify(request))
    if (payment.code !== 200 || !payment.data?.payData) throw payment
    code.value = String(payment.data.payData)
    payOrderId.value = payment.data.payOrderId ?? ''
    if (!hasLeft) watchPayment()
  }
  async function watchPayment() {
    const job = pollJob({
      ask: () => timePaidConsultPayResult({ consultId }, inBackground),
      every: 1000,
      isRunning: ({ code, data }) => code !== 200 || !data?.payStatus,
    })
    poll = job
    if (!(await job.end)) return
    timeText.value = dayjs().format('YYYY-MM-DD HH:mm')
    isPay.value = true
  }

  if (consultId) collect()
  onLogin(() => {
    if (state.value === 'failed') collect()
  })
  onUnload(() => {
    hasLeft = true
    poll?.stop()
  })
  return { orderInfo, code, payOrderId, timeText, isPay, state, reason, collect }
}
