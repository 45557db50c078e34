import { env } from '@/env'
import { askIos, hasWechat, isIos, plugin } from '@/platform/native'

const toast = (title: string) => uni.showToast({ title, icon: 'none' })

/** Opens the platform's customer service in WeChat. */
export async function gotoWXCustomerPage() {
  try {
    if (!isIos()) return plugin('BaseModule').openWXKefu()
    if (!(await hasWechat())) return toast('该功能需要微信支持')
    askIos('yxOpWechatCustomerService', { url: env.CUSTOMER_URL, corpid: env.CUSTOMER_CORP })
  } catch {
    toast('联系平台失败！')
  }
}
