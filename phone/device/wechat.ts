/** The functions of WeChat that the app uses: payment, sharing and login. */
import { logFunctionCall } from './calls'
import { askUser } from './dialogs'
import { comeBack, leaveApp } from './events'
import { toBrowserUrl } from './files'

type Done<Value = unknown> = (value: Value) => void
interface Failure {
  code: number
  message: string
}
type Failed = Done<Failure>

const ios = navigator.userAgent.includes('iPhone')

/** "switchBack": the user comes back by the phone's app switcher, so that WeChat doesn't answer. */
type Action = 'finish' | 'cancel' | 'refuse' | 'switchBack'
/** WeChat on this phone. Tests change it. */
export const wechat = {
  isInstalled: true,
  /**
   * What the user does in WeChat when the app shares something or requests his WeChat id. For a payment, a dialog offers the choices
   * instead.
   */
  action: 'finish' as Action,
  /** Sends the answer that is missing after "switchBack", as if the user had opened WeChat once more and finished there. */
  answerLate: () => {},
}

const notInstalled = (): Failure => ({ code: -8, message: '客户端未安装' }) // a new object each time, because the runtime changes it
/** WeChat's own numbers for its refusals, with Android's words. The iPhone's words aren't documented. */
const refusals = {
  '-1': 'General errors',
  '-2': 'User canceled',
  '-3': 'Unable to send',
  '-4': 'Authentication failed',
}
const refusal = (channel: string, number: keyof typeof refusals): Failure => ({
  code: -100,
  message: `[${channel}:${number}]${ios ? '未知错误' : refusals[number]}`,
})

/**
 * Moves the app to the background while WeChat is open. The user does something there and comes back, and then WeChat answers. An iPhone
 * reports the return before the answer, Android after it.
 */
async function openWechat(getAction: () => Action | Promise<Action>, answer: (action: Action) => void) {
  leaveApp()
  const action = await getAction()
  if (action === 'switchBack') wechat.answerLate = () => answer('finish')
  else if (!ios) answer(action)
  comeBack()
  if (ios && action !== 'switchBack') answer(action)
}
const actInWechat = () => new Promise<Action>(resolve => setTimeout(() => resolve(wechat.action), 300))

const orderFields = ['appid', 'partnerid', 'prepayid', 'package', 'noncestr', 'timestamp', 'sign']
/** Pays an order as WeChat's server does: the sandbox records the payment. */
const pay = (prepayid: string) =>
  fetch('/sandbox/cashier', {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ prepayid }),
  })
export const payment = {
  getChannels: (done: Done) => done([{ id: 'wxpay', description: '微信', serviceReady: wechat.isInstalled }]),
  request(_channel: object, order: Record<string, string>, done: Done, failed: Failed) {
    logFunctionCall('payment', order.prepayid)
    if (!wechat.isInstalled) return failed(notInstalled())
    if (!orderFields.every(field => order[field])) {
      if (!ios) failed(refusal('payment微信', '-1')) // an iPhone doesn't answer at all
      return
    }
    const choices: [label: string, action: Action, isPaid?: true][] = [
      ['确认支付', 'finish'],
      ['取消支付', 'cancel'],
      ['支付失败', 'refuse'],
      ['付款后切回应用', 'switchBack', true],
      ['不付款，切回应用', 'switchBack'],
    ]
    const askForPayment = () =>
      new Promise<Action>(resolve =>
        askUser(
          ['微信支付'],
          choices.map(([label]) => label),
          async ({ index }) => {
            const [, action, isPaid] = choices[index] ?? choices[1]!
            if (isPaid) await pay(order.prepayid!)
            resolve(action)
          },
        ),
      )
    void openWechat(askForPayment, async action => {
      if (action !== 'finish') return failed(refusal('payment微信', action === 'cancel' ? '-2' : '-1'))
      await pay(order.prepayid!)
      done({ rawdata: '' })
    })
  },
}

interface Message {
  type: string
  title?: string
  content?: string
  href?: string
  pictures: (string | undefined)[]
}
/** Android counts the characters of a text, an iPhone its bytes: three for each Chinese character. */
const lengthOf = (text = '') => (ios ? new TextEncoder().encode(text).length : text.length)
/** The largest picture beside a link on an iPhone, in bytes. Android makes a small copy by itself. */
const LARGEST_THUMBNAIL = 20480
async function isPictureAccepted({ type, pictures: [address = ''] }: Message) {
  if (type === 'web' && !ios) return true // Android replaces a wrong picture by the icon of the app
  const picture = await fetch(toBrowserUrl(address)).then(
    answer => (answer.ok ? answer.blob() : undefined),
    () => undefined,
  )
  // The sandbox's file storage makes no small copies of pictures. So the address of such a copy counts as a small picture.
  const isSmall = type !== 'web' || address.includes('image/resize') || (picture?.size ?? 0) <= LARGEST_THUMBNAIL
  return !!picture?.type.startsWith('image/') && isSmall
}
const isAccepted = async (message: Message) =>
  lengthOf(message.title) <= 512 &&
  lengthOf(message.content) <= 1024 &&
  lengthOf(message.href) <= 10240 &&
  (await isPictureAccepted(message))

export const share = {
  getServices: (done: Done) =>
    done([
      {
        id: 'weixin',
        authenticated: wechat.isInstalled,
        nativeClient: wechat.isInstalled,
        authorize: (_authorized: Done, failed: Failed) => failed(notInstalled()),
        async send(message: Message, sent: Done, failed: Failed) {
          logFunctionCall('share', message)
          if (!(await isAccepted(message))) return failed(refusal('Share微信分享', '-3'))
          // WeChat also reports a success when the user has sent the message to nobody.
          void openWechat(actInWechat, action =>
            action === 'refuse' ? failed(refusal('Share微信分享', '-4')) : sent(undefined),
          )
        },
      },
    ]),
}

export const oauth = {
  getServices: (done: Done) =>
    done([
      {
        id: 'weixin',
        logout: (left: Done) => left({}),
        authorize(authorized: Done, failed: Failed) {
          logFunctionCall('login')
          if (!wechat.isInstalled) return failed(notInstalled())
          void openWechat(actInWechat, action => {
            if (action === 'finish') authorized({ code: 'phone' })
            else if (action === 'cancel') failed({ code: -2, message: '用户取消' })
            else failed({ code: -100, message: refusals['-4'] })
          })
        },
      },
    ]),
}
