/** WeChat as the app reaches it: its payment sheet, its chats, and who the user is there. */
import { called } from './calls'
import { ask } from './dialogs'

type Done<Value = unknown> = (value: Value) => void

/** The sandbox's cashier takes the money. */
export const payment = {
  getChannels: (done: Done) => done([{ id: 'wxpay', description: '微信', serviceReady: true }]),
  request(_channel: object, { prepayid }: { prepayid: string }, done: Done, failed: Done) {
    called('payment', prepayid)
    ask(['微信支付'], ['确认支付', '取消支付', '支付失败'], async ({ index }) => {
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
          called('share', message)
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
