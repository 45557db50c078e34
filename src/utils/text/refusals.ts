import { reportFault } from '@/utils/calls/reportFault'

/**
 * Whether it is useless to try again, because the platform would refuse the request again. Only the text of the message shows that, not its
 * code.
 */
export const isFinalRefusal = (reason: string) =>
  /不存在|未找到|^暂无|已被?(删除|下架|下线|关闭|关停)|已失效|无权|没有权限|没有小店|未开通/.test(reason)

/** Whether the platform refused because the user has no shop. */
export const isShopMissing = (reason: string) => /没有小店|未开通小店/.test(reason)

/** The runtime's error texts when the user closes the album or the camera without a picture. Some phones don't write "cancel". */
const CLOSED_PICKER = /^choose(Image|Video):fail( 用户取消| resultCode is wrong)?$/

const UNKNOWN_REASON = '服务异常，请稍后重试'
const FAULT = '程序出错了，请稍后重试'
/**
 * Returns the reason of a failure for the user. `failure` is an answer with another code than 200, or the error of a rejected promise.
 * Returns an empty text when the user has cancelled, or when the app asks him to log in.
 */
export function getFailureReason(failure: unknown): string {
  if (reportFault(failure)) return FAULT
  const { code, data, message, errMsg } = (failure ?? {}) as Record<string, unknown>
  if (code === 401) return ''
  const reason = [data, message, errMsg].find(text => text && (typeof text === 'string' || text instanceof Error))
  const otherwise = failure && typeof failure === 'object' ? UNKNOWN_REASON : (failure ?? '')
  const text = reason instanceof Error ? reason.message : String(reason ?? otherwise)
  // A cancelled request isn't a failure, so it needs no message. But "abort statusCode:-1" is a failure: a phone reports it when there is
  // no network.
  if (/cancel|abort$/i.test(text) || CLOSED_PICKER.test(text)) return ''
  return /^(request|uploadFile|downloadFile):fail/.test(text) ? '网络错误，请稍后重试' : text
}
