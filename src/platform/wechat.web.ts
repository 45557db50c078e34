import { env } from '@/env'
import { showDialog } from './dialog.web'
import type { SharedMessage, WechatOrder } from './wechat'

/** In the sandbox, a dialog replaces WeChat's payment. Other web editions can't take payments. */
export async function requestPayment(order: WechatOrder) {
  if (!env.SANDBOX) throw new Error('请在手机App中完成支付')
  const answer = await showDialog('微信支付', '沙盒收银台，不会产生费用', ['确认支付', '取消支付', '支付失败']).answer
  if (answer !== '确认支付')
    throw new Error(answer === '支付失败' ? 'requestPayment:fail' : 'requestPayment:fail cancel')
  await new Promise((success, fail) =>
    uni.request({
      url: `${env.API_URL}/sandbox/cashier`,
      method: 'POST',
      data: { prepayid: order.prepayid },
      success,
      fail: () => fail(new Error('requestPayment:fail')),
    }),
  )
}

/** A browser can't ask WeChat who the user is. Only the sandbox accepts a made-up code. */
export async function requestWechatLoginCode() {
  if (!env.SANDBOX) throw new Error('请在手机App中使用微信')
  return 'sandbox'
}

/** Copies the link, because a browser can't open a WeChat chat. The user pastes it there himself. */
export const share = ({ href }: SharedMessage) =>
  new Promise<string>((resolve, reject) =>
    uni.setClipboardData({
      data: href ?? '',
      showToast: false,
      success: () => resolve('链接已复制，粘贴给好友即可'),
      fail: ({ errMsg }: { errMsg: string }) => reject(new Error(errMsg)),
    }),
  )
