import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { multiplyYuan } from '@/utils/text/money'
import { CallSignalAction, handleCallSignal } from '@/services/calls/callSignals'
import { ringForPushedCall } from '@/services/calls/callPush'
import { cancelUnansweredCall } from '@/services/calls/cancelUnansweredCall'
import { startConsultation, type Consultation } from '@/services/calls/startConsultation'
import { usePriceQuote } from '@/areas/consult/services/usePriceQuote'
import { useStore } from '@/store'
import { useCallStore } from '@/store/call'
import { sleep } from '@/utils/state/timing'
import { phone } from './uni'

vi.mock('@/platform/calls', () => ({
  isCallRunningInAnyWindow: async () => false,
  announceRunningCall() {},
  showCallingDialog: () => new Promise(() => {}),
  dismissCallingDialog() {},
}))

const opened: string[] = []
const screen = { page: {} }
const route = 'pages_video/video-call/video-call'
beforeEach(() => {
  setActivePinia(createPinia())
  useCallStore().$reset()
  opened.length = 0
  phone.storage.set('token', 't').set('userinfo', { userId: 1002, realName: '沈青禾' })
  const callScreens = () => opened.map(fullPath => ({ route, $page: { fullPath } }))
  vi.stubGlobal('getCurrentPages', () => [screen.page, ...callScreens()])
  Object.assign(uni, {
    navigateTo({ url, complete }: { url: string; complete: () => void }) {
      opened.push(url)
      useStore().setBegun('') // the call screen has loaded and begins the call
      complete()
    },
  })
})

const call: Consultation = {
  callee: '1004',
  card: { id: 9, cardNo: 'PT9', surplusTime: 5, money: true },
  skuId: 77,
  price: 4,
  type: 1,
  face: { name: '林知远' },
}
const exclusive = { ...call, billFirst: true, card: { id: 3, cardNo: 'ZX3', surplusTime: 30 } }
const bill = { cardNo: 'PT9', cardId: 9, skuId: 77, type: 1, roomId: 700 }
const refusal = { code: 500, data: null, message: '对方暂时无法接听' }
const service = (consultfeePrice: number) => ({ itemVO: { consultfeePrice, consultfeePricingMethod: '分钟' } })
const nothing = { phase: 'none' }

test.each<[string, Partial<Consultation>, Record<string, object>, string[], object, string[]]>([
  [
    'paid with money',
    {},
    {},
    [],
    { phase: 'calling', billingId: '', createdBillingParams: bill, roomId: 700 },
    ['voice', 'mobilePush'],
  ],
  ['paid with minutes', exclusive, {}, [], { billingId: 81, createdBillingParams: null }, ['createBilling', 'voice']],
  ['to the user himself', { callee: '1002' }, {}, ['不能给自己发起音视频通话!'], nothing, []],
  ['without money on the card', { card: { ...call.card, surplusTime: 0 } }, {}, ['剩余金额不足'], nothing, []],
  ['without minutes on the card', { card: { ...exclusive.card, surplusTime: 0 } }, {}, ['剩余时间不足'], nothing, []],
  [
    'outside the professional’s service time',
    { businessStatus: 1 },
    { selectConsultServiceStatus: { code: 200, data: { status: false } } },
    ['对方不在服务时间内'],
    nothing,
    [],
  ],
  ['while the professional is in another call', {}, { checkServiceBusy: { code: 3 } }, ['对方正在通话中'], nothing, []],
  ['which the platform refuses to announce', {}, { voice: refusal }, ['对方暂时无法接听'], nothing, ['voice']],
  [
    'which the platform refuses to announce after the bill was created',
    exclusive,
    { voice: refusal },
    ['对方暂时无法接听'],
    nothing,
    ['createBilling', 'voice', 'hangup'],
  ],
  [
    'whose bill is refused',
    exclusive,
    { createBilling: { code: 9, data: '余额不足' } },
    ['余额不足'],
    nothing,
    ['createBilling'],
  ],
])(
  'a call %s: the user reads the reason of a refusal, or the call screen opens with the data of the bill',
  async (_, more, answers, toasts, state, callRequests) => {
    const trtc = useCallStore()
    trtc.setBillingId(1) // the id of an earlier call's bill is still stored
    trtc.setCreatedBillingParams({ ...bill, cardNo: 'old' })
    const defaults: Record<string, unknown> = { getRoomInfo: 700, createBilling: 81, consultServiceInfo: service(4) }
    phone.answer = ({ url }) => {
      const name = url.replace(/\?.*/, '').split('/').pop()!
      return { data: answers[name] ?? { code: 200, data: defaults[name] ?? null } }
    }
    await Promise.all([startConsultation({ ...call, ...more }), startConsultation({ ...call, ...more })])
    expect(phone.toasts).toEqual(toasts)
    expect(trtc).toMatchObject(state)
    expect(opened).toEqual(toasts.length ? [] : [expect.stringMatching(/roomId=700&userId=1002&callUserId=1004$/)])
    const names = phone.sent.map(({ url }) => url.split('/').pop())
    expect(names.filter(name => /^(voice|mobilePush|createBilling|hangup)$/.test(name!))).toEqual(callRequests)
    expect(phone.covers).toBe(0)
  },
)

test('when the price has risen since the page loaded, the user is asked before the professional’s phone rings', async () => {
  phone.answer = ({ url }) => ({ data: { code: 200, data: url.includes('consultServiceInfo') ? service(100) : 700 } })
  await startConsultation(call)
  expect(phone.modals).toEqual(['咨询费已调整为￥100/分钟，页面显示为￥4，是否继续咨询？'])
  expect(phone.sent.filter(({ url }) => url.endsWith('voice'))).toEqual([])
})

test('a user who leaves the page while it rings is neither connected nor billed', async () => {
  phone.answer = ({ url }) => {
    if (url.endsWith('voice')) screen.page = {}
    return { data: { code: 200, data: url.includes('consultServiceInfo') ? {} : 700 } }
  }
  await startConsultation(exclusive)
  expect(opened).toEqual([])
  expect(useCallStore()).toMatchObject(nothing)
  expect(phone.sent.map(({ url }) => url.split('/').slice(-2).join('/'))).toEqual(
    expect.arrayContaining(['webrtc/cancel', 'tsm-consult-card-billing/hangup']),
  )
})

const { accepted, refused, wasBusy, hungUp, withdrew } = CallSignalAction
test.each([
  ['a stranger', 1005, [accepted, refused, wasBusy, hungUp, withdrew], 'calling', 1],
  ['the callee, who accepts; another phone of his refuses', 1004, [accepted, refused, wasBusy], 'answered', 1],
  ['the callee, whose earlier call ends only now', 1004, [hungUp, withdrew, accepted, withdrew], 'answered', 1],
  ['the callee, who refuses', 1004, [refused, accepted], 'none', 0],
  ['the callee, who accepts and hangs up', 1004, [accepted, hungUp, accepted, hungUp], 'none', 0],
])('signals of %s: only the called person can accept or end the call', async (_, sender, actions, phase, screens) => {
  const trtc = useCallStore()
  const signal = () => actions.forEach(action => handleCallSignal({ action, sender, receiver: 1002 }))
  trtc.setCallInfo({ userInfo: {}, sender: 1005 }) // the stranger (user 1005) has called the signed-in user before
  phone.answer = ({ url }) => {
    if (url.endsWith('voice')) signal()
    return { data: { code: 200, data: url.includes('consultServiceInfo') ? service(4) : 700 } }
  }
  await startConsultation(call)
  expect(opened).toHaveLength(screens)
  expect(trtc.phase).toBe(phase)

  trtc.beginCall('calling', 1, { userInfo: {} })
  vi.stubGlobal('getCurrentPages', () => [{ route, $page: { fullPath: `/${route}?callUserId=1004` } }])
  signal()
  expect(trtc.phase).toBe(phase)
})

test('a refusal that arrives while the call screen is still loading ends the call', async () => {
  let isLoaded = false
  const callScreen = { route, $page: { fullPath: `/${route}?callUserId=1004` } }
  vi.stubGlobal('getCurrentPages', () => (isLoaded ? [screen.page, callScreen] : [screen.page]))
  phone.answer = ({ url }) => ({ data: { code: 200, data: url.includes('consultServiceInfo') ? service(4) : 700 } })
  const started = startConsultation(call)
  await vi.waitFor(() => expect(opened).toHaveLength(1))
  await sleep(10)
  handleCallSignal({ action: refused, sender: 1004, receiver: 1002 })
  isLoaded = true
  await started
  expect(useCallStore().phase).toBe('none')
})

test('after the user has given up a call, its late answers end neither his next call nor one that he makes with another phone', async () => {
  const trtc = useCallStore()
  const cancelled = () => phone.sent.filter(({ url }) => url.endsWith('webrtc/cancel')).length
  const signal = (action: number) => handleCallSignal({ action, sender: 1004, receiver: 1002 })
  phone.answer = ({ url }) => ({ data: { code: 200, data: url.includes('consultServiceInfo') ? service(4) : 700 } })
  await startConsultation(call)
  trtc.report('hangUp')
  opened.length = 0
  await cancelUnansweredCall(1004)
  signal(accepted) // the professional accepts the call that the user makes with another phone
  await startConsultation(call)
  signal(refused)
  expect([trtc.phase, cancelled()]).toEqual(['calling', 1])
  vi.useFakeTimers({ now: Date.now() + 5500 })
  signal(refused)
  vi.useRealTimers()
  expect([trtc.phase, cancelled()]).toEqual(['none', 2]) // `cancel` stops the ringing on the professional's other phones
})

test('a professional who refuses a call, and the next one at once, ends both', async () => {
  phone.answer = ({ url }) => ({ data: { code: 200, data: url.includes('consultServiceInfo') ? service(4) : 700 } })
  for (let calls = 0; calls < 2; calls++) {
    opened.length = 0
    await startConsultation(call)
    expect(useCallStore().phase).toBe('calling')
    handleCallSignal({ action: refused, sender: 1004, receiver: 1002 })
    expect(useCallStore().phase).toBe('none')
  }
})

test('an accepted call ends when its caller has withdrawn it, not when he refuses an earlier call of this user', () => {
  const trtc = useCallStore()
  const signal = (action: number) => handleCallSignal({ action, sender: 1005, receiver: 1002 })
  trtc.setInvited({ targetId: 1005 })
  trtc.beginCall('ringing', 1, { userInfo: {}, sender: 1005 })
  trtc.report('accept')
  trtc.report('answerConfirmed')
  opened.push('the call screen')
  for (const answer of [refused, wasBusy, accepted]) signal(answer)
  expect([trtc.phase, phone.toasts]).toEqual(['answered', []])
  signal(withdrew)
  expect(trtc.phase).toBe('none')
})

test('a call that has ended does not ring again for its push message, though the user has called somebody since', async () => {
  Object.assign(uni, { createInnerAudioContext: () => ({ play() {}, stop() {}, destroy() {} }) })
  const trtc = useCallStore()
  const push = { type: 1, sender: 1005, receiver: 1002, roomId: 5, timestamp: Date.now() }
  const signal = { sender: 1005, receiver: 1002 }
  handleCallSignal({ ...signal, action: CallSignalAction.invitedToVoice, content: '{"roomId":5}' })
  expect(trtc.phase).toBe('ringing')
  handleCallSignal({ ...signal, action: withdrew })
  trtc.beginCall('calling', 1, { userInfo: {} })
  trtc.report('hangUp')
  ringForPushedCall(push)
  await sleep(10)
  expect(trtc.phase).toBe('none')
  ringForPushedCall({ ...push, roomId: 6 })
  await sleep(10)
  expect(trtc.phase).toBe('ringing')
})

test('a caller who has lost his connection or was missed can ring again at once from the same room, also by a push message', async () => {
  Object.assign(uni, { createInnerAudioContext: () => ({ play() {}, stop() {}, destroy() {} }) })
  const trtc = useCallStore()
  const signal = { sender: 1006, receiver: 1002, content: '{"roomId":5}' }
  const invite = () => handleCallSignal({ ...signal, action: CallSignalAction.invitedToVoice })
  invite()
  trtc.report('accept')
  trtc.report('answerConfirmed')
  opened.push('the call screen')
  trtc.report('otherEntersRoom')
  invite()
  expect(trtc.phase).toBe('talking') // the invitation to the running call has only arrived a second time
  trtc.report('otherLeavesRoom')
  invite()
  expect(trtc.phase).toBe('ringing')

  opened.length = 0
  handleCallSignal({ ...signal, action: withdrew })
  expect(trtc.phase).toBe('none')
  vi.useFakeTimers({ now: Date.now() + 30000 })
  ringForPushedCall({ type: 1, sender: 1006, receiver: 1002, roomId: 5, timestamp: Date.now() })
  vi.runOnlyPendingTimers()
  vi.useRealTimers()
  expect(trtc.phase).toBe('ringing')
})

test('while somebody else is calling, the user answers him before he calls a professional himself', async () => {
  useCallStore().beginCall('ringing', 1, { userInfo: {}, sender: 1005 })
  await startConsultation(call)
  expect(phone.toasts).toEqual(['请先接听或拒绝来电'])
  expect(phone.sent).toEqual([])
})

test('the shown price belongs to the latest choice, even if an earlier answer arrives later', async () => {
  const answers: ((answer: object) => void)[] = []
  const { amount, ready, show } = usePriceQuote<{ orderPrice: number }>()
  const showNext = () => show(new Promise(resolve => answers.push(resolve as never)))
  const first = showNext()
  const second = showNext()
  answers[1]!({ code: 200, data: { orderPrice: 20 } })
  await second
  answers[0]!({ code: 200, data: { orderPrice: 10 } })
  await first
  expect(amount.value).toBe(20)
  const third = showNext()
  expect(ready.value).toBe(false)
  answers[2]!({ code: 9002, data: null, message: '已下架' })
  await third
  expect(ready.value).toBe(false)
})

test('prices are multiplied without rounding errors', () => {
  expect([multiplyYuan(0.1, 3), multiplyYuan('10', 3), multiplyYuan(1.15, 100), multiplyYuan(undefined, 2)]).toEqual([
    0.3, 30, 115, 0,
  ])
})
