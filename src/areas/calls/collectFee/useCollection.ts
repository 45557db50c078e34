import { onUnload } from '@dcloudio/uni-app'
import dayjs from 'dayjs'
import { ref } from 'vue'
import { orderPayment } from '@/api/basics'
import { type ConsultOrderInfo, timePaidConsult, timePaidConsultPayResult } from '@/api/calls/recording'
import { globalData } from '@/env'
import { onLogin } from '@/services/session/signals'
import { pollJob } from '@/utils/calls/pollJob'
import { silent } from '@/utils/calls/request'
import { reasonOf } from '@/utils/text/text'

/** Collects the fee of a consultation: a code for the client, until he has paid. What is paid already asks for nothing more. */
export function useCollection(consultId = '') {
  const orderInfo = ref<ConsultOrderInfo>()
  const code = ref('')
  const payOrderId = ref<string | number>('')
  const timeText = ref('')
  const isPay = ref(false)
  const state = ref<'idle' | 'loading' | 'ready' | 'failed'>('idle')
  const reason = ref('')
  let poll: ReturnType<typeof pollJob> | undefined
  let left = false

  async function collect() {
    state.value = 'loading'
    try {
      const result = await timePaidConsultPayResult({ consultId })
      if (result.code === 500) throw result // nobody knows whether it is paid
      isPay.value = result.code === 200 && !!result.data?.payStatus
      const order = await timePaidConsult({ client: 'XCX_VX', consultId })
      if (order.code === 200 || order.code === 6000) orderInfo.value = order.data
      else if (!isPay.value) throw order
      if (!isPay.value) await showCode(order.data)
      state.value = 'ready'
    } catch (failure) {
      reason.value = reasonOf(failure)
      state.value = 'failed'
    }
  }
  async function showCode({ orderId }: ConsultOrderInfo) {
    const request = {
      applicationTpye: globalData.publicType,
      openId: uni.getStorageSync('openid'),
      orderId,
      wayCode: 'WX_NATIVE',
    }
    const payment = await orderPayment(JSON.stringify(request))
    if (payment.code !== 200 || !payment.data?.payData) throw payment
    code.value = String(payment.data.payData)
    payOrderId.value = payment.data.payOrderId ?? ''
    if (!left) watchPayment()
  }
  async function watchPayment() {
    const job = pollJob({
      ask: () => timePaidConsultPayResult({ consultId }, silent),
      every: 1000,
      patience: Infinity,
      judge: ({ code, data }) => (code === 200 && data?.payStatus ? 'done' : 'running'),
    })
    poll = job
    const { endState: how } = await job.end
    if (how !== 'done') {
      if (!left) state.value = 'failed' // the login has ended: a payment would go unnoticed
      return
    }
    timeText.value = dayjs().format('YYYY-MM-DD HH:mm')
    isPay.value = true
  }

  if (consultId) collect()
  onLogin(() => {
    if (state.value === 'failed') collect()
  })
  onUnload(() => {
    left = true
    poll?.stop()
  })
  return { orderInfo, code, payOrderId, timeText, isPay, state, reason, collect }
}
