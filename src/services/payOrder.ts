import { orderPayment, payOrderQuery, payUserOrderQuery, userOrderPay } from '@/api/common'
import { globalData } from '@/env'
import { hasWechat, requestPayment } from '@/platform/native'
import { delay } from 'es-toolkit'
import { quiet } from '@/utils/request'
import { parseJson, reasonOf } from '@/utils/text'

/**
 * paid: the backend confirmed it. unconfirmed: WeChat took the money, the backend has not said so yet.
 * stopped: it never came to WeChat. The user has been told in each case.
 */
export type PaymentOutcome = 'paid' | 'unconfirmed' | 'cancelled' | 'failed' | 'stopped'

interface PayData {
  appId: string
  partnerId: string
  prepayId: string
  package: string
  nonceStr: string
  timeStamp: string
  sign: string
}

const toast = (title: string) => uni.showToast({ title, icon: 'none' })

/** The notification of WeChat may reach the backend later than the phone's answer reaches us. */
async function confirmed(payOrderId: string | number, query: typeof payOrderQuery) {
  for (let turn = 0; turn < 3; turn++) {
    if (turn) await delay(1000)
    const answer = await query({ payOrderId }, quiet).catch(() => undefined)
    if (answer?.code === 200) return true
  }
  return false
}

/** Pays an order with WeChat; `flag` 1 for store orders, 2 for user orders. */
export async function pay(
  orderId: string | number,
  flag = 1,
  wayCode: 'WX_APP' | 'WX_LITE' = 'WX_APP',
): Promise<PaymentOutcome> {
  uni.showLoading({ title: '支付中', mask: true })
  if (!(await hasWechat())) {
    uni.hideLoading()
    toast('该支付需要微信支持才能购买')
    return 'stopped'
  }
  const order = JSON.stringify({
    applicationTpye: globalData.publicType,
    openId: uni.getStorageSync('openid') || '',
    orderId,
    wayCode,
  })
  const answer = await (flag === 2 ? userOrderPay : orderPayment)(order, quiet).catch(
    (reason: { message: string }) => reason,
  )
  uni.hideLoading()
  if (!('code' in answer && answer.code === 200 && 'data' in answer)) {
    const reason = reasonOf(answer)
    if (reason) toast(reason)
    return 'stopped'
  }

  const { payData, payOrderId } = answer.data
  const data = parseJson<Partial<PayData>>(payData, {})
  try {
    await requestPayment({
      appid: data.appId ?? '',
      partnerid: data.partnerId ?? '',
      prepayid: data.prepayId ?? '',
      package: data.package ?? '',
      noncestr: data.nonceStr ?? '',
      timestamp: data.timeStamp ?? '',
      sign: data.sign ?? '',
    })
  } catch (error) {
    const cancelled = (error as Error).message === 'requestPayment:fail cancel'
    setTimeout(() => toast(cancelled ? '取消支付' : '支付失败')) // after the caller has heard of it
    return cancelled ? 'cancelled' : 'failed'
  }
  toast('支付成功')
  return (await confirmed(payOrderId, flag === 2 ? payUserOrderQuery : payOrderQuery)) ? 'paid' : 'unconfirmed'
}

interface PayOptions {
  orderId?: string | number
  flag?: number
}
interface PayResult {
  code: 200 | 400
  message?: string
}

/** `pay` for screens that are called back: 200 paid, 400 not paid or not yet confirmed, nothing when it never came to WeChat. */
export class PayOrder {
  constructor({ orderId, flag }: PayOptions, callback?: (result: PayResult) => void) {
    if (!orderId) {
      toast('请传入订单id')
      return
    }
    pay(orderId, flag || 1).then(outcome => {
      if (outcome === 'paid') callback?.({ code: 200 })
      else if (outcome === 'unconfirmed') callback?.({ code: 400, message: '支付结果确认中，请在订单中查看' })
      else if (outcome !== 'stopped') callback?.({ code: 400 })
    })
  }
}
