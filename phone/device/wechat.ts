/** The functions of WeChat that the app uses: payment, sharing and login. */
import { logFunctionCall } from './calls'
import { askUser } from './dialogs'

type Done<Value = unknown> = (value: Value) => void

/** Asks the user whether to pay, as WeChat does. Then the sandbox records the payment. */
export const payment = {
  getChannels: (done: Done) => done([{ id: 'wxpay', description: '微信', serviceReady: true }]),
  request(_channel: object, { prepayid }: { prepayid: string }, done: Done, failed: Done) {
    logFunctionCall('payment', prepayid)
    askUser(['微信支付'], ['确认支付', '取消支付', '支付失败'], async ({ index }) => {
      if (index) return failed({ code: -100, message: index === 2 ? '' : 'cancel' })
      await fetch('/sandbox/cashier', {
        method: 'POST',
        headers: { 'content-type': 'application/json' },
        body: JSON.stringify({ prepayid }),
      })
      done({ rawdata: '' })
    })
  },
}
export const share = {
  getServices: (done: Done) =>
    done([
      {
        id: 'weixin',
        authenticated: true,
        nativeClient: true,
        send(message: object, sent: Done) {
          logFunctionCall('share', message)
          sent({})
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
        authorize: (authorized: Done) => authorized({ code: 'phone' }),
      },
    ]),
}
