import type { Page, WebSocketRoute } from '@playwright/test'
import WebSocket from 'ws'
import {
  billing,
  billingHangup,
  cancel,
  createBilling,
  createCloudRecording,
  deleteCloudRecording,
  generateUserSig,
  getThrough,
  hangup,
} from '@/api/calls/call'
import type { RoomParticipant } from '@/platform/room'
import type { useCallStore } from '@/store/call'
import { wrapPhonePage } from '../../phone/webPage'
import { getConsultSkuId } from '../../sandbox/consult/consult'
import { callBillsAndReviews } from '../../sandbox/consult/consultCalls'
import { membersOf, cloudRecordings } from '../../sandbox/calls/rooms'
import { expect, startAs, test, type Sandbox } from './fixture'
import { button, visibleText } from './screen'

const ROOM = 4711
const bill = { cardNo: 'ZX3001', cardId: 3001, skuId: getConsultSkuId(1004), type: 1, roomId: ROOM }
const screen = /video-call\/video-call/

/** Opens the call screen as a consultation page does when it starts a call. */
async function openCallScreen(page: Page, state = {}) {
  await page.evaluate(
    ({ bill, room, state }) => {
      type CallStore = Pick<ReturnType<typeof useCallStore>, 'beginCall' | '$patch'>
      type Stores = { state: { value: Record<string, object> }; _s: Map<string, CallStore> }
      type Phone = { uni: UniApp.Uni & { Pinia: { getActivePinia: () => Stores } } }
      type Root = {
        __vue_app__: { config: { globalProperties: { $pinia: Stores; $router: { push: (to: object) => void } } } }
      }
      const { phone } = window as unknown as { phone?: Phone }
      const web = (document.querySelector('#app') as unknown as Root | null)?.__vue_app__.config.globalProperties
      const stores = phone?.uni.Pinia.getActivePinia() ?? web!.$pinia
      const trtc = stores._s.get('trtc')!
      trtc.beginCall('calling', 1, { userInfo: { name: '林知远', icon: '' } })
      trtc.$patch({ createdBillingParams: bill, roomId: room, invited: { targetId: 1004 }, ...state })
      const path = '/pages_video/video-call/video-call'
      const query = { roomId: room, userId: 1002, callUserId: 1004 }
      const url = `${path}?${Object.entries(query)
        .map(pair => pair.join('='))
        .join('&')}`
      Object.assign(stores.state.value.app!, { begun: url })
      if (phone) void phone.uni.navigateTo({ url })
      else web!.$router.push({ path, query, force: true, state: { __id__: Date.now(), __type__: 'navigateTo' } })
    },
    { bill, room: ROOM, state },
  )
  await page.getByText('挂断', { exact: true }).waitFor()
}
async function openHomePage(page: Page, role: string) {
  await startAs(page, role)
  await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
}
async function leave(page: Page) {
  await page.goBack()
  await tap(page, '结束通话')
  await expect(page).not.toHaveURL(screen)
}
const tap = (page: Page, text: string) => page.getByText(text, { exact: true }).click()

test('two people talk: the call has one bill and one review, and is recorded each time that both agree', async ({
  page,
  sandbox,
  browser,
  edition,
  contextOptions,
}) => {
  test.slow()
  const context = await browser.newContext({ ...contextOptions, baseURL: sandbox.origin })
  const calleePage = await context.newPage()
  const callee = edition === 'web' ? calleePage : wrapPhonePage(calleePage)
  await page.clock.install()
  await startAs(page, 'buyer')
  await page.goto('/#/pages_first_one/purchaseFromPage/purchaseFromPage?userId=1004')
  await openHomePage(callee, 'professional')
  for (const user of [1002, 1004]) await expect.poll(() => sandbox.socketsOf(user)).toContain('calls')
  await button(page, '视频咨询').click()
  await tap(callee, '接听')
  await expect(callee.getByText(/\d : \d\d/)).toBeVisible()
  await expect(page.getByText(/\d : \d\d/)).toBeVisible()
  await expect.poll(() => callBillsAndReviews.bills[0]).toMatchObject({ connected: true, open: true })

  sandbox.next(createCloudRecording, { code: 4003, message: '录制服务繁忙' })
  await tap(page, '录音')
  // Waits for both toasts from the beginning, because on a busy machine they could disappear before `tap` has returned.
  await Promise.all([
    page.getByText('录音失败').waitFor(),
    callee.getByText(/^对方关闭了录音/).waitFor(),
    tap(callee, '同意'),
  ])
  await tap(page, '录音') // The other user has already agreed to a recording, so the app doesn't ask him again.
  await expect.poll(() => cloudRecordings.tasks.map(({ runs }) => runs)).toEqual([true])
  await expect(callee.getByText('通话录音中')).toBeVisible()
  await Promise.all([callee.getByText('录音只能由发起者关闭!').waitFor(), tap(callee, '录音')])
  await Promise.all([callee.getByText('录音时不能关闭麦克风').waitFor(), tap(callee, '麦克风')])
  sandbox.next(deleteCloudRecording, { http: 502 }) // The first request to end the recording fails, and the app repeats the request.
  await tap(page, '录音')
  await expect(callee.getByText('通话录音中')).toHaveCount(0)
  await tap(callee, '录音')
  await expect(page.getByText('通话录音中')).toBeVisible()
  await expect.poll(() => cloudRecordings.tasks.map(({ runs }) => runs)).toEqual([false, true])

  await page.clock.runFor(31000)
  const close = sandbox.hold(billingHangup)
  await tap(page, '挂断')
  await expect(callee).not.toHaveURL(screen)
  await expect(page).not.toHaveURL(screen)
  const oldBalance = page.getByText('￥128', { exact: true }).locator('visible=true')
  await expect(oldBalance).toBeVisible()
  close()
  await expect(oldBalance).toHaveCount(0) // The page loads the balance again when the platform has closed the bill of the call.
  await expect.poll(() => callBillsAndReviews.bills.map(({ open }) => open)).toEqual([false])
  expect(sandbox.sent(billingHangup)).toHaveLength(1)
  expect(cloudRecordings.tasks.map(({ runs }) => runs)).toEqual([false, false])
  expect(membersOf(callBillsAndReviews.bills[0]!.roomId!)).toEqual([])
  // Going back concerns the review, although a link has opened this page: it doesn't leave the app.
  await page.locator('textarea').fill('讲得很清楚')
  await page.goBack()
  await visibleText(page, '取消').click()
  await button(page, '提交').click()
  await expect
    .poll(() => callBillsAndReviews.reviews)
    .toMatchObject([{ star: 5, relation: String(callBillsAndReviews.bills[0]!.id) }])
  await context.close()
})

test('when the professional refuses a call on one of her phones, the other one stops ringing, too', async ({
  page,
  other,
  browser,
  sandbox,
  edition,
}) => {
  const context = await browser.newContext({ baseURL: sandbox.origin })
  const third = await context.newPage()
  const phones = [other, edition === 'web' ? third : wrapPhonePage(third)]
  for (const phone of phones) await openHomePage(phone, 'professional')
  await startAs(page, 'buyer')
  await page.goto('/#/pages_first_one/purchaseFromPage/purchaseFromPage?userId=1004')
  await expect.poll(() => sandbox.socketsOf(1004).filter(kind => kind === 'calls')).toHaveLength(2)
  await button(page, '语音咨询').click()
  for (const phone of phones) await expect(phone.getByRole('dialog')).toBeVisible()
  await tap(phones[0]!, '拒绝')
  await expect(page.getByText('对方拒绝了通话请求')).toBeVisible()
  for (const phone of phones) await expect(phone.getByRole('dialog')).toHaveCount(0)
  await expect(page).not.toHaveURL(screen)
  await context.close()
})

test.describe('the call screen', () => {
  let peer: WebSocket | undefined
  test.afterEach(() => peer?.terminate())
  /** Connects a user to the room of the video call, as the call screen on his phone does. */
  const connectToRoom = (origin: string, id = 1004, room: string | number = ROOM) =>
    new WebSocket(`${origin.replace('http', 'ws')}/sandbox/room/${room}/${id}?userSig=sandbox-${id}`)
  async function join(page: Page, origin: string) {
    peer = connectToRoom(origin)
    await expect(page.getByText(/\d : \d\d/)).toBeVisible()
  }

  /** The user asks for a recording, and the other side agrees. */
  async function agreeToRecord(page: Page, sandbox: Sandbox) {
    await tap(page, '录音')
    await expect(page.getByText(/^已经向对方发起录音申请/)).toBeVisible()
    sandbox.signal(1002, 929, 1004)
  }

  /** Stops the page's clock `ahead` ms later than now. */
  const pauseClock = async (page: Page, ahead: number) =>
    page.clock.pauseAt((await page.evaluate(() => Date.now())) + ahead)
  /** Waits for a toast while the page's clock is stopped. Otherwise a slow machine would miss the toast, because it soon disappears. */
  const waitForToast = (page: Page, text: string) =>
    expect(async () => {
      await page.clock.runFor(100)
      await expect(page.getByText(text)).toBeVisible({ timeout: 500 })
    }).toPass()

  /** Lets the page's time pass until the app has sent the first request that bills the call, 10 s after the call was answered. */
  const waitForBilling = (page: Page, sandbox: Sandbox) =>
    expect.poll(() => page.clock.runFor(2000).then(() => sandbox.sent(billing).length), { intervals: [100] }).toBe(1)

  test.beforeEach(async ({ page, sandbox }) => {
    await page.clock.install()
    await openHomePage(page, 'buyer')
    await expect.poll(() => sandbox.socketsOf(1002)).toContain('calls')
  })

  test('nobody accepts the call: after 60 s, or when the caller leaves, the other phone is told to stop ringing', async ({
    page,
    sandbox,
  }) => {
    // `page.route` switches off the browser's cache. Otherwise the ringing tone could come from the cache, without a request that the test
    // can see.
    await page.route(/chilling-time/, route => route.continue())
    // The app plays the ringing tone to the caller after the platform has created the bill for the call.
    const ringing = () => page.waitForRequest(/chilling-time/)
    await Promise.all([ringing(), openCallScreen(page)])
    expect(membersOf(ROOM)).toEqual(['1002'])
    sandbox.next(cancel, { http: 502 }) // The first request to cancel the phone call fails, and the app repeats the request.
    await leave(page)
    await page.clock.runFor(1500)
    await expect.poll(() => sandbox.sent(cancel)).toHaveLength(2)
    await Promise.all([ringing(), openCallScreen(page)])
    expect(sandbox.sent(createBilling)).toHaveLength(2)
    await pauseClock(page, 60000)
    await waitForToast(page, '未接通，未扣费')
    sandbox.signal(1002, 902, 1004) // The called user accepts too late: the caller's app has already ended the phone call.
    await page.waitForTimeout(300)
    await expect(page.getByText('未接通，未扣费')).toBeVisible()
    await page.clock.runFor(1500)
    await expect(page).not.toHaveURL(screen)
    await expect.poll(() => sandbox.sent(cancel)).toHaveLength(3)
    expect([...sandbox.sent(hangup), ...sandbox.sent(billingHangup)]).toEqual([])
  })

  test('the time that the user spends alone in the room is not billed; hanging up closes the bill, though its first requests fail', async ({
    page,
    sandbox,
  }) => {
    await openCallScreen(page)
    await expect.poll(() => sandbox.sent(createBilling)).toHaveLength(1)
    sandbox.signal(1002, 902, 1004)
    await join(page, sandbox.origin)
    await expect.poll(() => sandbox.sent(getThrough)).toHaveLength(1)
    await waitForBilling(page, sandbox)
    peer!.terminate()
    await expect.poll(() => membersOf(ROOM)).toEqual(['1002'])
    await page.clock.runFor(30000)
    expect(sandbox.sent(billing)).toHaveLength(1)

    sandbox.next(hangup, { code: 500, message: '系统错误' })
    // The phone has no connection for a while, as in a tunnel.
    for (let tries = 0; tries < 5; tries++) sandbox.next(billingHangup, { http: 502 })
    await tap(page, '挂断')
    await page.clock.runFor(3500)
    await expect(page).not.toHaveURL(screen)
    await expect.poll(() => sandbox.sent(billingHangup)).toHaveLength(6)
    expect(callBillsAndReviews.bills[0]!.open).toBe(false)
  })

  test('after a broken connection the user is back in the room with his microphone still off; when the other side is away for a minute, the call ends', async ({
    page,
    sandbox,
  }) => {
    const lines: WebSocketRoute[] = []
    await page.routeWebSocket(/sandbox\/room/, line => {
      lines.push(line)
      line.connectToServer()
    })
    await openCallScreen(page)
    await join(page, sandbox.origin)
    await expect.poll(() => callBillsAndReviews.bills[0]).toMatchObject({ connected: true })
    let members: RoomParticipant[] = []
    peer!.on('message', data => {
      members = (JSON.parse(String(data)) as { members?: RoomParticipant[] }).members ?? members
    })
    const isMicrophoneOn = () => members.find(({ userID }) => userID === '1002')?.mic
    await tap(page, '麦克风')
    await expect.poll(isMicrophoneOn).toBe(false)
    await lines[0]!.close()
    const awayMessage = page.getByText('对方不在房间')
    await expect(awayMessage).toBeVisible()
    await page.clock.runFor(1100)
    await expect(awayMessage).toHaveCount(0)
    await expect.poll(isMicrophoneOn).toBe(false)
    await page.clock.runFor(61000)
    await expect(page).toHaveURL(screen)

    peer!.terminate()
    await expect(awayMessage).toBeVisible()
    await page.clock.runFor(59000)
    expect([...sandbox.sent(hangup), ...sandbox.sent(billingHangup)]).toEqual([])
    await page.clock.runFor(1500)
    await expect(page.getByText('与对方的连接已中断，通话结束')).toBeVisible()
    await page.clock.runFor(1500)
    await expect(page).not.toHaveURL(screen)
    await expect.poll(() => callBillsAndReviews.bills[0]!.open).toBe(false)
    expect(sandbox.sent(hangup)).toEqual([{ targetId: '1004' }])
  })

  test('a bad connection at the start keeps nobody out of the room; a user who stays alone there reads why the call ends', async ({
    page,
    sandbox,
  }) => {
    let connections = 0
    await page.routeWebSocket(
      /sandbox\/room/,
      socket => void (connections++ ? socket.connectToServer() : socket.close()),
    )
    sandbox.next(generateUserSig, { http: 502 })
    const callInfo = { userInfo: {}, sender: 1004 } // this user has accepted a call
    await openCallScreen(page, { phase: 'answered', createdBillingParams: null, callInfo })
    await expect.poll(() => membersOf(ROOM)).toEqual(['1002'])
    await page.clock.pauseAt((await page.evaluate(() => Date.now())) + 60000)
    await page.clock.runFor(500)
    await expect(page.getByText('未能与对方接通，通话结束')).toBeVisible()
    await page.clock.runFor(2500)
    await expect(page).not.toHaveURL(screen)
    expect(sandbox.sent(hangup)).toEqual([{ targetId: '1004' }])
  })

  test('the call begins when the called user enters the room, not when a stranger does', async ({ page, sandbox }) => {
    await openCallScreen(page)
    await expect.poll(() => sandbox.sent(createBilling)).toHaveLength(1)
    const stranger = connectToRoom(sandbox.origin, 1005)
    await expect.poll(() => membersOf(ROOM)).toEqual(['1002', '1005'])
    await page.clock.runFor(3000)
    await expect(page.getByText(/\d : \d\d/)).toHaveCount(0)
    expect(sandbox.sent(getThrough)).toEqual([])
    await join(page, sandbox.origin)
    await expect.poll(() => sandbox.sent(getThrough)).toHaveLength(1)
    stranger.terminate()
  })

  for (const [cause, reason, endBilling] of [
    [
      'the card is used up',
      '余额不足，通话已结束',
      (_, sandbox) => sandbox.next(billing, { code: 1007, message: '余额不足，通话已结束' }),
    ],
    ['the login expires', '登录已过期，通话结束', page => page.evaluate(() => localStorage.setItem('token', 'ended'))],
  ] as [string, string, (page: Page, sandbox: Sandbox) => unknown][])
    test(`when ${cause}, the call ends and the user reads why, also if he is just asked whether it should end`, async ({
      page,
      sandbox,
    }) => {
      await openCallScreen(page)
      await expect.poll(() => sandbox.sent(createBilling)).toHaveLength(1)
      sandbox.signal(1002, 902, 1004)
      await join(page, sandbox.origin)
      await expect.poll(() => sandbox.sent(getThrough)).toHaveLength(1)
      await page.goBack()
      const question = page.getByText('确定要结束通话吗？')
      await expect(question).toBeVisible()
      await endBilling(page, sandbox)
      // The clock stands still while the test looks at the screen. Otherwise, a slow machine would miss the toast.
      await page.clock.pauseAt((await page.evaluate(() => Date.now())) + 10500)
      const waitFor = (seen: () => Promise<unknown>) =>
        expect(() => page.clock.runFor(50).then(seen)).toPass({ intervals: [50] })
      const seeReason = () => expect(page.getByText(reason)).toBeVisible({ timeout: 100 })
      await waitFor(seeReason)
      await expect(question).toHaveCount(0)
      await waitFor(() => expect(page).not.toHaveURL(screen, { timeout: 100 }))
      await waitFor(seeReason)
    })

  test('a call goes on when another phone of the called user refuses it; when hanging up could not be sent, the next start of the app sends it', async ({
    page,
    sandbox,
    edition,
  }) => {
    await openCallScreen(page)
    await expect.poll(() => sandbox.sent(createBilling)).toHaveLength(1)
    sandbox.signal(1002, 902, 1004)
    await join(page, sandbox.origin)
    await expect.poll(() => sandbox.sent(getThrough)).toHaveLength(1)
    for (const refusal of [903, 904]) sandbox.signal(1002, refusal, 1004)
    await waitForBilling(page, sandbox)
    await expect(page).toHaveURL(screen)
    if (edition === 'web') {
      const second = await page.context().newPage()
      await second.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
      await expect.poll(() => sandbox.socketsOf(1002).filter(kind => kind === 'calls')).toHaveLength(2)
      await second.waitForTimeout(500)
      expect(sandbox.sent(billingHangup)).toEqual([])
      await second.close()
    }

    for (const end of [billingHangup, hangup]) for (let tries = 0; tries < 4; tries++) sandbox.next(end, { http: 502 })
    await tap(page, '挂断')
    await expect.poll(() => sandbox.sent(billingHangup)).not.toEqual([])
    expect(callBillsAndReviews.bills[0]!.open).toBe(true)
    await page.goto('about:blank') // Leaves the app, so that the next address starts the app anew.
    await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
    await expect.poll(() => callBillsAndReviews.bills[0]!.open).toBe(false)
    await expect.poll(() => sandbox.sent(hangup)).toHaveLength(5)
  })

  test('a call whose app was closed is ended at the next start; an unanswered 挂断 is not repeated when the other side has called back', async ({
    page,
    sandbox,
  }) => {
    await openCallScreen(page)
    await join(page, sandbox.origin)
    await expect.poll(() => sandbox.sent(getThrough)).toHaveLength(1)
    await page.goto('about:blank')
    await openHomePage(page, 'buyer')
    await expect.poll(() => sandbox.sent(hangup)).toEqual([{ targetId: '1004' }])
    await expect.poll(() => callBillsAndReviews.bills[0]!.open).toBe(false)

    await openCallScreen(page)
    await expect.poll(() => sandbox.sent(getThrough)).toHaveLength(2)
    const answer = sandbox.hold(hangup)
    await tap(page, '挂断')
    await page.clock.runFor(2500)
    await expect(page).not.toHaveURL(screen)
    sandbox.signal(1002, 900, 1004, { name: '', roomId: ROOM })
    await tap(page, '接听')
    await expect(page).toHaveURL(screen)
    // Without an answer, the app would send 挂断 (hang up) again after 8 s.
    for (const time of [9000, 2000]) await page.clock.runFor(time)
    await page.waitForTimeout(300)
    expect(sandbox.sent(hangup)).toHaveLength(2)
    answer()
  })

  test('the call is billed and recorded once the other side is in the room, though the signal that it has accepted was lost', async ({
    page,
    sandbox,
  }) => {
    sandbox.next(getThrough, { http: 502 })
    const open = sandbox.hold(createBilling)
    await openCallScreen(page)
    await join(page, sandbox.origin)
    await agreeToRecord(page, sandbox)
    await expect(page.getByText('通话录音中')).toBeVisible()
    open()
    await expect.poll(() => sandbox.sent(getThrough)).toHaveLength(1)
    await expect.poll(() => cloudRecordings.tasks.map(({ runs }) => runs)).toEqual([true])
    await page.clock.runFor(3500)
    await expect.poll(() => callBillsAndReviews.bills[0]).toMatchObject({ connected: true })
    await waitForBilling(page, sandbox)
  })

  test('a page that another app opens during a call starts no second call; after the end of the call it does, with one bill and one recording', async ({
    page,
    sandbox,
    edition,
  }) => {
    test.skip(edition === 'web', 'no other app opens pages in a browser window')
    await openCallScreen(page)
    await expect.poll(() => sandbox.sent(createBilling)).toHaveLength(1)
    sandbox.signal(1002, 902, 1004)
    await join(page, sandbox.origin)
    await expect.poll(() => sandbox.sent(getThrough)).toHaveLength(1)
    const consultPage = '/pages_first_one/purchaseFromPage/purchaseFromPage?userId=1004'
    await page.evaluate(`phone.openFromMiniProgram('${consultPage}')`)
    // The button is pale and ignores taps until the user's consultation card is loaded.
    await expect(button(page, '语音咨询')).not.toHaveClass(/opacity-50/)
    await button(page, '语音咨询').click()
    await expect(page.getByText('您正在通话中')).toBeVisible()

    sandbox.signal(1002, 905, 1004)
    await expect.poll(() => callBillsAndReviews.bills.map(({ open }) => open)).toEqual([false])
    await button(page, '语音咨询').click()
    await expect(page).toHaveURL(screen)
    await expect.poll(() => sandbox.sent(createBilling)).toHaveLength(2)
    sandbox.signal(1002, 902, 1004)
    peer!.terminate()
    peer = connectToRoom(sandbox.origin, 1004, callBillsAndReviews.bills[0]!.roomId)
    await expect(page.getByText(/\d : \d\d/)).toBeVisible()
    await expect.poll(() => sandbox.sent(getThrough)).toHaveLength(2)
    await agreeToRecord(page, sandbox)
    await expect.poll(() => cloudRecordings.tasks.map(({ runs }) => runs)).toEqual([true])
    await expect.poll(sandbox.quiet).toBe(true)
    expect(sandbox.sent(createCloudRecording)).toHaveLength(1)
  })

  test('when the other side agrees to a recording that nobody has asked for, nothing is recorded', async ({
    page,
    sandbox,
  }) => {
    await openCallScreen(page)
    await join(page, sandbox.origin)
    await expect.poll(() => sandbox.sent(getThrough)).toHaveLength(1)
    sandbox.signal(1002, 929, 1004)
    // The app handles signals in their order. So when the message of this signal appears, the app has also handled the signal before it,
    // which agrees to a recording.
    sandbox.signal(1002, 930, 1004)
    await expect(page.getByText('对方拒绝了录音请求')).toBeVisible()
    await expect.poll(sandbox.quiet).toBe(true)
    await expect(page.getByText('通话录音中')).toHaveCount(0)
    expect(cloudRecordings.tasks).toEqual([])
  })

  test('the call screen closes when the other side had refused before it opened', async ({ page }) => {
    await openCallScreen(page, { phase: 'none' })
    await page.clock.runFor(1500)
    await expect(page).not.toHaveURL(screen)
  })

  test('a call that the other side accepted before the call screen opened is billed, too', async ({
    page,
    sandbox,
  }) => {
    await openCallScreen(page, { phase: 'answered', createdBillingParams: null, billingId: 8101 })
    await expect.poll(() => sandbox.sent(getThrough)).toEqual([{ billingId: '8101' }])
    await leave(page)
    await expect.poll(() => sandbox.sent(billingHangup)).toContainEqual({ billingId: '8101' })
  })

  test('answers that arrive after the end of a call start nothing and leave no bill and no recording open', async ({
    page,
    sandbox,
  }) => {
    const sign = sandbox.hold(generateUserSig)
    await openCallScreen(page)
    await leave(page)
    sign()
    await expect.poll(sandbox.quiet).toBe(true)

    const open = sandbox.hold(createBilling)
    await openCallScreen(page)
    await expect.poll(() => sandbox.sent(createBilling)).toHaveLength(1)
    await leave(page)
    open()
    await expect.poll(() => callBillsAndReviews.bills.map(({ open }) => open)).toEqual([false])

    const record = sandbox.hold(createCloudRecording)
    await openCallScreen(page)
    await expect.poll(() => sandbox.sent(createBilling)).toHaveLength(2)
    sandbox.signal(1002, 902, 1004)
    await join(page, sandbox.origin)
    await agreeToRecord(page, sandbox)
    await expect.poll(() => sandbox.sent(createCloudRecording)).toHaveLength(1)
    sandbox.signal(1002, 905, 1004)
    await page.clock.runFor(1500)
    await expect(page).not.toHaveURL(screen)
    record()
    await expect.poll(() => cloudRecordings.tasks.map(({ runs }) => runs)).toEqual([false])
    expect(callBillsAndReviews.bills.map(({ open }) => open)).toEqual([false, false])
    expect(membersOf(ROOM)).toEqual(['1004'])
  })
})

test('neither a typed address nor a page from outside the platform can open a call', async ({
  page,
  sandbox,
  edition,
}) => {
  await openHomePage(page, 'buyer')
  await page.goto(`/#/pages_video/video-call/video-call?roomId=${ROOM}&userId=1002&callUserId=1004`)
  await expect(page.getByText('通话已结束')).toBeVisible()
  await expect(page).not.toHaveURL(screen)
  expect([...sandbox.sent(generateUserSig), ...sandbox.sent(hangup)]).toEqual([])

  if (edition === 'phone') return // On the phone, embedded pages can't open pages of the app.
  // A file that a user has uploaded isn't a page of the platform, though it lies on the same host.
  const type = 'text/html; charset=utf-8'
  const body = '<script>document.write(localStorage.token)</script><p>文件</p>'
  // Simulates a storage server that sends uploaded files as web pages.
  await page.route('**/oss/uploads/page.html', route => route.fulfill({ contentType: type, body }))
  const opened = (route: string) => page.locator(`uni-page[data-page="${route}"]`)
  const [foreign, own] = ['pages_first_one/settingsPage/settingsPage', 'pages_general/aboutUs/aboutUs'] as const
  for (const [viewer, url, route] of [
    ['pages_card/myCard/cardDetail/webview?src=', '/oss/uploads/page.html', foreign],
    ['pages_secondary/agreement/agreement?url=', '/office/userAgreement', own],
  ] as const) {
    await page.goto(`/#/${viewer}${url}`)
    const shown = page.locator(`iframe[src$="${url}"]`).contentFrame().locator('body')
    await expect(shown).toHaveText(route === own ? /用户服务协议/ : '文件')
    const message = { type: 'WEB_INVOKE_APPSERVICE', data: { name: 'navigateTo', arg: { url: `/${route}` } } }
    await shown.evaluate((_, message) => parent.postMessage(message, '*'), message)
  }
  await expect(opened(own)).toBeVisible()
  await expect(opened(foreign)).toHaveCount(0)
})
