import { callOtherApp } from './otherApp'
import { callIosPlugin, getTokenParameter } from './plugins'
import { isIos } from './system'
// #ifdef H5
import * as web from './wechat.web'
// #endif

/** The data of an order for WeChat's payment in the app. */
export type WechatOrder = Record<
  'appid' | 'partnerid' | 'prepayid' | 'package' | 'noncestr' | 'timestamp' | 'sign',
  string
>

/** The types of a shared message: a link with a title, a text and a picture, or only a picture. */
export const ShareType = { link: 0, picture: 2 } as const
export interface SharedMessage {
  provider?: string
  scene?: string
  /** One of `ShareType`. */
  type?: number
  title?: string
  summary?: string
  imageUrl?: string
  href?: string
}

/**
 * Whether WeChat is installed. The app can only check this on an iPhone. On Android, the result is always true, and the call of WeChat
 * fails with the reason.
 */
export const hasWechat = async () =>
  !isIos() || (await callIosPlugin('PVisWXAppInstalled', getTokenParameter())).data.statu !== 0

// #ifndef H5
interface WechatFailure {
  errMsg: string
  code?: number
}
const isWechatMissing = ({ code }: WechatFailure) => code === -8
/**
 * Returns the error of a login or a share that has failed: "cancel" when the user has cancelled. The words of the phone's message depend on
 * the system, but the number for a cancelled call is always -2.
 */
function toWechatError(failure: WechatFailure) {
  if (isWechatMissing(failure)) return new Error('该功能需要微信支持')
  return new Error(failure.code === -2 || failure.errMsg.includes(':-2]') ? 'cancel' : failure.errMsg)
}
// #endif

/**
 * Opens WeChat's payment. Rejects with the runtime's message when the user hasn't paid. The message is "requestPayment:fail no answer" when
 * he has come back and WeChat hasn't answered: then only the backend can know whether he has paid.
 */
export async function requestPayment(order: WechatOrder) {
  // #ifdef H5
  return web.requestPayment(order)
  // #endif
  // #ifndef H5
  // With an empty field, an iPhone neither opens WeChat nor answers. Android reports a failure.
  if (!Object.values(order).every(Boolean)) throw new Error('requestPayment:fail')
  const isPaid = await callOtherApp<true>((resolve, reject) =>
    uni.requestPayment({
      provider: 'wxpay',
      orderInfo: order as unknown as string,
      success: () => resolve(true),
      fail: (failure: WechatFailure) =>
        reject(new Error(isWechatMissing(failure) ? '该支付需要微信支持才能购买' : failure.errMsg)),
    }),
  )
  if (!isPaid) throw new Error('requestPayment:fail no answer')
  // #endif
}

/** Opens WeChat and returns a new login code. With it, the backend finds out who the user is at WeChat. */
export async function requestWechatLoginCode() {
  // #ifdef H5
  return web.requestWechatLoginCode()
  // #endif
  // #ifndef H5
  const code = await callOtherApp<string>((resolve, reject) =>
    uni.login({
      provider: 'weixin',
      onlyAuthorize: true,
      success: answer => resolve(answer.code),
      fail: failure => reject(toWechatError(failure)),
    }),
  )
  return code ?? Promise.reject(new Error('cancel'))
  // #endif
}

/**
 * Shares a link into a WeChat chat. Returns the message for the user. WeChat never reports whether he has sent the link, so his return to
 * the app counts as a success. Rejects with "cancel" when he has cancelled, or when the phone's answer is empty.
 */
export async function share(record: SharedMessage) {
  // #ifdef H5
  return web.share(record)
  // #endif
  // #ifndef H5
  await callOtherApp((resolve, reject) =>
    uni.share({
      provider: 'weixin',
      scene: 'WXSceneSession',
      type: ShareType.link,
      ...(record as UniApp.ShareOptions),
      success: answer => (answer ? resolve(answer) : reject(new Error('cancel'))),
      fail: (failure: { errMsg: string }) => reject(toWechatError(failure)),
    }),
  )
  return '分享成功'
  // #endif
}
