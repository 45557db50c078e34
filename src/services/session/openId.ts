import { getOpenId } from '@/api/basics'
import { globalData } from '@/env'
import { requestWechatLoginCode } from '@/platform/native'
import { inBackground } from '@/utils/calls/request'
import { getToken } from '@/utils/calls/token'

/** Stores the user's WeChat id, which payments contain. If the phone has no WeChat, nothing is stored. */
export async function saveWechatOpenId() {
  const token = getToken()
  const answer = await requestWechatLoginCode()
    .then(jscode => getOpenId({ jscode, type: globalData.publicType }, inBackground))
    .catch(() => undefined)
  if (answer?.code === 200 && answer.data && token === getToken()) uni.setStorageSync('openid', answer.data)
}
