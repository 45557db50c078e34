import { env } from '@/env'
import { callIosPlugin, getNativePlugin } from '@/platform/plugins'
import { isIos } from '@/platform/system'
import { hasWechat } from '@/platform/wechat'
import { reportFault } from '@/utils/calls/reportFault'
import { toast } from '@/utils/state/toast'

function fail(failure: unknown) {
  reportFault(failure)
  toast('联系平台失败！')
}

/** Opens the platform's customer service in WeChat. */
export async function gotoWXCustomerPage() {
  try {
    if (!isIos()) return getNativePlugin('BaseModule').openWXKefu()
    if (!(await hasWechat())) return toast('该功能需要微信支持')
    // this call isn't awaited, because the plugin may never answer
    callIosPlugin('yxOpWechatCustomerService', { url: env.CUSTOMER_URL, corpid: env.CUSTOMER_CORP }).catch(fail)
  } catch (failure) {
    fail(failure)
  }
}
