import { onLoad, onUnload } from '@dcloudio/uni-app'
import dayjs from 'dayjs'
import { ref } from 'vue'
import { orderPayment } from '@/api/common'
import { globalData } from '@/env'
import { onLogin } from '@/services/signals'
import { pollJob } from '@/utils/pollJob'
import { quiet, silent } from '@/utils/request'
import { reasonOf } from '@/utils/text'
import { timePaidConsult, timePaidConsultPayResult, type ConsultOrderInfo } from '../api/recording'

/** Collects the fee of a consultation: a code for the client, until he has paid. What is paid already asks for nothing more. */
export function useCollection() {
  const consultId = ref('')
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
      const { code, data } = await timePaidConsultPayResult({ consultId: consultId.value }, quiet)
      isPay.value = code === 200 && !!data?.payStatus
      const order = await timePaidConsult({ client: 'XCX_VX', consultId: consultId.value })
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
    const payment = await orderPayment(JSON.stringify(request), quiet)
    if (payment.code !== 200 || !payment.data?.payData) throw payment
    code.value = String(payment.data.payData)
    payOrderId.value = payment.data.payOrderId ?? ''
    if (!left) watchPayment()
  }
  async function watchPayment() {
    const job = pollJob({
      ask: () => timePaidConsultPayResult({ consultId: consultId.value }, silent),
      every: 1000,
      patience: Infinity,
      judge: ({ code, data }) => (code === 200 && data?.payStatus ? 'done' : 'running'),
    })
    poll = job
    if ((await job.end).how !== 'done') return
    timeText.value = dayjs().format('YYYY-MM-DD HH:mm')
    isPay.value = true
  }

  onLoad((query: { oid?: string } = {}) => {
    consultId.value = query.oid ?? ''
    if (consultId.value) collect()
  })
  onLogin(() => {
    if (state.value === 'failed') collect()
  })
  onUnload(() => {
    left = true
    poll?.stop()
  })
  return { orderInfo, code, payOrderId, timeText, isPay, state, reason, collect }
}
