import { getOpenId } from '@/api/basics'
import { globalData } from '@/env'
import { requestWechatLoginCode } from '@/platform/wechat'
import { accepted } from '@/utils/calls/request'
import { getToken } from '@/utils/calls/token'
import { writeStorage } from '@/platform/phoneStorage'

/**
 * Returns the user's id at WeChat. WeChat opens and asks him whether the app may know who he is, so call this only when the user wants
 * something that needs the id. Orders and payments contain the stored id, or an empty text while it is unknown.
 */
export async function requestWechatOpenId() {
  const token = getToken()
  const jscode = await requestWechatLoginCode()
  const openId = await accepted(getOpenId({ jscode, type: globalData.publicType }))
  if (!openId) throw new Error('获取微信信息失败，请稍后重试')
  if (token === getToken()) writeStorage('openid', openId)
  return openId
}
