import { getOpenId } from '@/api/basics'
import { globalData } from '@/env'
import { wechatCode } from '@/platform/native'
import { inBackground } from '@/utils/calls/request'
import { getToken } from '@/utils/calls/token'

/** Stores the id under which WeChat knows the user, which payments contain. Without WeChat there is none. */
export async function storeOpenId() {
  const token = getToken()
  const answer = await wechatCode()
    .then(jscode => getOpenId({ jscode, type: globalData.publicType }, inBackground))
    .catch(() => undefined)
  if (answer?.code === 200 && answer.data && token === getToken()) uni.setStorageSync('openid', answer.data)
}
