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
import type { Player } from '@/platform/room'
import { webPage } from '../../phone/webPage'
import { consultSku } from '../../sandbox/consult/consult'
import { callRecords } from '../../sandbox/consult/consultCalls'
import { membersOf, recordings } from '../../sandbox/calls/rooms'
import { expect, startAs, test, type Sandbox } from './fixture'
import { button } from './screen'

const ROOM = 4711
const bill = { cardNo: 'ZX3001', cardId: 3001, skuId: consultSku(1004), type: 1, roomId: ROOM }
const screen = /video-call\/video-call/

/** Opens the call screen as a consultation page does once it rings. */
async function place(page: Page, state = {}) {
  await page.evaluate(
    ({ bill, room, state }) => {
      type Stores = { state: { value: Record<string, object> } }
      type Phone = { uni: UniApp.Uni & { Pinia: { getActivePinia: () => Stores } } }
      type Root = {
        __vue_app__: { config: { globalProperties: { $pinia: Stores; $router: { push: (to: object) => void } } } }
      }
      const { phone } = window as unknown as { phone?: Phone }
      const web = (document.querySelector('#app') as unknown as Root | null)?.__vue_app__.config.globalProperties
      const stores = phone?.uni.Pinia.getActivePinia() ?? web!.$pinia
      const callInfo = { userInfo: { name: '林知远', icon: '' } }
      Object.assign(stores.state.value.trtc!, { createdBillingParams: bill, roomId: room, callInfo, type: 1, ...state })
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
async function start(page: Page, role: string) {
  await startAs(page, role)
  await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
}
async function leave(page: Page) {
  await page.goBack()
  await page.getByText('确定要结束通话吗？').waitFor()
  await page.locator('.uni-modal__btn_primary').click()
  await expect(page).not.toHaveURL(screen)
}
const tap = (page: Page, text: string) => page.getByText(text, { exact: true }).click()

test('two people talk: one bill, one recording for each time that both agree, one review', async ({
  page,
  sandbox,
  browser,
  edition,
  contextOptions,
}) => {
  const context = await browser.newContext({ ...contextOptions, baseURL: sandbox.origin })
  const plain = await context.newPage()
  const callee = edition === 'web' ? plain : webPage(plain)
  await page.clock.install()
  await startAs(page, 'buyer')
  await page.goto('/#/pages_first_one/purchaseFromPage/purchaseFromPage?userId=1004')
  await start(callee, 'professional')
  for (const user of [1002, 1004]) await expect.poll(() => sandbox.socketsOf(user)).toContain('calls')
  await button(page, '视频咨询').click()
  await tap(callee, '接听')
  await expect(callee.getByText(/0 : 0\d/)).toBeVisible()
  await expect(page.getByText(/0 : 0\d/)).toBeVisible()
  await expect.poll(() => callRecords.bills[0]).toMatchObject({ connected: true, open: true })

  sandbox.next(createCloudRecording, { code: 4003, message: '录制服务繁忙' })
  await tap(page, '录音')
  await tap(callee, '同意')
  await expect(page.getByText('录音失败')).toBeVisible()
  await expect(callee.getByText(/^对方关闭了录音/)).toBeVisible()
  await tap(page, '录音') // nobody is asked again
  await expect.poll(() => recordings.tasks.map(({ runs }) => runs)).toEqual([true])
  await tap(callee, '录音')
  await expect(callee.getByText('录音只能由发起者关闭!')).toBeVisible()
  await tap(callee, '麦克风')
  await expect(callee.getByText('录音时不能关闭麦克风')).toBeVisible()
  sandbox.next(deleteCloudRecording, { http: 502 }) // it is told again
  await tap(page, '录音')
  await expect(callee.getByText('通话录音中')).toHaveCount(0)
  await tap(callee, '录音')
  await expect(page.getByText('通话录音中')).toBeVisible()
  await expect.poll(() => recordings.tasks.map(({ runs }) => runs)).toEqual([false, true])

  await page.clock.runFor(31000)
  const close = sandbox.hold(billingHangup)
  await tap(callee, '挂断')
  await expect(callee).not.toHaveURL(screen)
  await expect(page).not.toHaveURL(screen)
  const before = page.getByText('￥128', { exact: true }).locator('visible=true')
  await expect(before).toBeVisible()
  close()
  await expect(before).toHaveCount(0) // what is left by now
  await expect.poll(() => callRecords.bills.map(({ open }) => open)).toEqual([false])
  expect(sandbox.sent(billingHangup)).toHaveLength(1)
  expect(recordings.tasks.map(({ runs }) => runs)).toEqual([false, false])
  expect(membersOf(callRecords.bills[0]!.roomId!)).toEqual([])
  await button(page, '提交').click()
  await expect.poll(() => callRecords.reviews).toMatchObject([{ star: 5, relation: String(callRecords.bills[0]!.id) }])
  await context.close()
})

test.describe('a call ends', () => {
  let peer: WebSocket | undefined
  test.afterEach(() => peer?.terminate())
  /** The other side comes into the room, and this one sees it. */
  const enter = (origin: string, id = 1004) =>
    new WebSocket(`${origin.replace('http', 'ws')}/sandbox/room/${ROOM}/${id}?userSig=sandbox-${id}`)
  async function join(page: Page, origin: string) {
    peer = enter(origin)
    await expect(page.getByText(/\d : \d\d/)).toBeVisible()
  }

  /** This side asks, the other one agrees. */
  async function agreeToRecord(page: Page, sandbox: Sandbox) {
    await tap(page, '录音')
    await expect(page.getByText(/^已经向对方发起录音申请/)).toBeVisible()
    sandbox.signal(1002, 929, 1004)
  }

  test.beforeEach(async ({ page, sandbox }) => {
    await page.clock.install()
    await start(page, 'buyer')
    await expect.poll(() => sandbox.socketsOf(1002)).toContain('calls')
  })

  test('nobody comes: after 60 s, or when the caller leaves, the other phone stops ringing', async ({
    page,
    sandbox,
  }) => {
    await page.route(/chilling-time/, route => route.continue()) // from the cache it would come without a request
    // the caller hears it ring once the bill is there
    const ringing = () => page.waitForRequest(/chilling-time/)
    await Promise.all([ringing(), place(page)])
    expect(membersOf(ROOM)).toEqual(['1002'])
    sandbox.next(cancel, { http: 502 }) // it is said again
    await leave(page)
    await page.clock.runFor(1500)
    await expect.poll(() => sandbox.sent(cancel)).toHaveLength(2)
    await Promise.all([ringing(), place(page)])
    expect(sandbox.sent(createBilling)).toHaveLength(2)
    // the words stay for a second, which a slow machine would miss
    await page.clock.pauseAt((await page.evaluate(() => Date.now())) + 60000)
    await page.clock.runFor(500)
    await expect(page.getByText('未接通，未扣费')).toBeVisible()
    sandbox.signal(1002, 902, 1004) // too late
    await page.waitForTimeout(300)
    await expect(page.getByText('未接通，未扣费')).toBeVisible()
    await page.clock.runFor(1500)
    await expect(page).not.toHaveURL(screen)
    await expect.poll(() => sandbox.sent(cancel)).toHaveLength(3)
    expect([...sandbox.sent(hangup), ...sandbox.sent(billingHangup)]).toEqual([])
  })

  test('an empty room is not billed; hanging up closes the bill, though the signal is refused', async ({
    page,
    sandbox,
  }) => {
    await place(page)
    await expect.poll(() => sandbox.sent(createBilling)).toHaveLength(1)
    sandbox.signal(1002, 902, 1004)
    await join(page, sandbox.origin)
    await expect.poll(() => sandbox.sent(getThrough)).toHaveLength(1)
    await page.clock.runFor(10500)
    await expect.poll(() => sandbox.sent(billing)).toHaveLength(1)
    peer!.terminate()
    await expect.poll(() => membersOf(ROOM)).toEqual(['1002'])
    await page.clock.runFor(30000)
    expect(sandbox.sent(billing)).toHaveLength(1)

    sandbox.next(hangup, { code: 500, message: '系统错误' })
    for (let tries = 0; tries < 5; tries++) sandbox.next(billingHangup, { http: 502 }) // a tunnel
    await tap(page, '挂断')
    await page.clock.runFor(3500)
    await expect(page).not.toHaveURL(screen)
    await expect.poll(() => sandbox.sent(billingHangup)).toHaveLength(6)
    expect(callRecords.bills[0]!.open).toBe(false)
  })

  test('a broken line leads back into the room, with what was switched off; a room that stays without the other side for a minute ends the call and its bill', async ({
    page,
    sandbox,
  }) => {
    const lines: WebSocketRoute[] = []
    await page.routeWebSocket(/sandbox\/room/, line => {
      lines.push(line)
      line.connectToServer()
    })
    await place(page)
    await join(page, sandbox.origin)
    await expect.poll(() => callRecords.bills[0]).toMatchObject({ connected: true })
    let members: Player[] = []
    peer!.on('message', data => {
      members = (JSON.parse(String(data)) as { members?: Player[] }).members ?? members
    })
    const hears = () => members.find(({ userID }) => userID === '1002')?.mic
    await tap(page, '麦克风')
    await expect.poll(hears).toBe(false)
    await lines[0]!.close()
    const isAway = page.getByText('对方不在房间')
    await expect(isAway).toBeVisible()
    await page.clock.runFor(1100)
    await expect(isAway).toHaveCount(0)
    await expect.poll(hears).toBe(false)
    await page.clock.runFor(61000)
    await expect(page).toHaveURL(screen)

    peer!.terminate()
    await expect(isAway).toBeVisible()
    await page.clock.runFor(59000)
    expect([...sandbox.sent(hangup), ...sandbox.sent(billingHangup)]).toEqual([])
    await page.clock.runFor(1500)
    await expect(page.getByText('与对方的连接已中断，通话结束')).toBeVisible()
    await page.clock.runFor(1500)
    await expect(page).not.toHaveURL(screen)
    await expect.poll(() => callRecords.bills[0]!.open).toBe(false)
    expect(sandbox.sent(hangup)).toEqual([{ targetId: '1004' }])
  })

  test('somebody else in the room is not the other side', async ({ page, sandbox }) => {
    await place(page)
    await expect.poll(() => sandbox.sent(createBilling)).toHaveLength(1)
    const stranger = enter(sandbox.origin, 1005)
    await expect.poll(() => membersOf(ROOM)).toEqual(['1002', '1005'])
    await page.clock.runFor(3000)
    await expect(page.getByText(/\d : \d\d/)).toHaveCount(0)
    expect(sandbox.sent(getThrough)).toEqual([])
    await join(page, sandbox.origin)
    await expect.poll(() => sandbox.sent(getThrough)).toHaveLength(1)
    stranger.terminate()
  })

  test('who has nothing left on his card reads why the call has ended', async ({ page, sandbox }) => {
    await place(page)
    await expect.poll(() => sandbox.sent(createBilling)).toHaveLength(1)
    sandbox.signal(1002, 902, 1004)
    await join(page, sandbox.origin)
    await expect.poll(() => sandbox.sent(getThrough)).toHaveLength(1)
    sandbox.next(billing, { code: 1007, message: '余额不足，通话已结束' })
    await page.clock.runFor(10500)
    await expect(page.getByText('余额不足，通话已结束')).toBeVisible()
    await page.clock.runFor(1500)
    await expect(page).not.toHaveURL(screen)
    await expect(page.getByText('余额不足，通话已结束')).toBeVisible()
  })

  test('neither another phone of the callee nor another window ends a call; an end that cannot be told is told with the next connection', async ({
    page,
    sandbox,
    edition,
  }) => {
    await place(page)
    await expect.poll(() => sandbox.sent(createBilling)).toHaveLength(1)
    sandbox.signal(1002, 902, 1004)
    await join(page, sandbox.origin)
    await expect.poll(() => sandbox.sent(getThrough)).toHaveLength(1)
    for (const refusal of [903, 904]) sandbox.signal(1002, refusal, 1004)
    await page.clock.runFor(10500)
    await expect.poll(() => sandbox.sent(billing)).toHaveLength(1)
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
    expect(callRecords.bills[0]!.open).toBe(true)
    await page.goto('about:blank') // the app is started again
    await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
    await expect.poll(() => callRecords.bills[0]!.open).toBe(false)
    await expect.poll(() => sandbox.sent(hangup)).toHaveLength(5)
  })

  test('the other side hears of a call whose app has ended; who rings back is not told of the end before', async ({
    page,
    sandbox,
  }) => {
    await place(page)
    await join(page, sandbox.origin)
    await expect.poll(() => sandbox.sent(getThrough)).toHaveLength(1)
    await page.goto('about:blank')
    await start(page, 'buyer')
    await expect.poll(() => sandbox.sent(hangup)).toEqual([{ targetId: '1004' }])
    await expect.poll(() => callRecords.bills[0]!.open).toBe(false)

    await place(page)
    await expect.poll(() => sandbox.sent(getThrough)).toHaveLength(2)
    const answer = sandbox.hold(hangup)
    await tap(page, '挂断')
    await page.clock.runFor(2500)
    await expect(page).not.toHaveURL(screen)
    sandbox.signal(1002, 900, 1004, { name: '', roomId: ROOM })
    await tap(page, '接听')
    await expect(page).toHaveURL(screen)
    for (const time of [9000, 2000]) await page.clock.runFor(time) // after 8 s it would be told again
    await page.waitForTimeout(300)
    expect(sandbox.sent(hangup)).toHaveLength(2)
    answer()
  })

  test('who comes into the room has accepted: signals and answers may be lost, the call is billed and recorded', async ({
    page,
    sandbox,
  }) => {
    sandbox.next(getThrough, { http: 502 })
    const open = sandbox.hold(createBilling)
    await place(page)
    await join(page, sandbox.origin)
    await agreeToRecord(page, sandbox)
    await expect(page.getByText('通话录音中')).toBeVisible()
    open()
    await expect.poll(() => sandbox.sent(getThrough)).toHaveLength(1)
    await expect.poll(() => recordings.tasks.map(({ runs }) => runs)).toEqual([true])
    await page.clock.runFor(3500)
    await expect.poll(() => callRecords.bills[0]).toMatchObject({ connected: true })
    await page.clock.runFor(10500)
    await expect.poll(() => sandbox.sent(billing)).toHaveLength(1)
  })

  test('nothing is recorded because the other side agrees to what nobody has asked', async ({ page, sandbox }) => {
    await place(page)
    await join(page, sandbox.origin)
    await expect.poll(() => sandbox.sent(getThrough)).toHaveLength(1)
    sandbox.signal(1002, 929, 1004)
    sandbox.signal(1002, 930, 1004) // comes after it
    await expect(page.getByText('对方拒绝了录音请求')).toBeVisible()
    await expect.poll(sandbox.quiet).toBe(true)
    await expect(page.getByText('通话录音中')).toHaveCount(0)
    expect(recordings.tasks).toEqual([])
  })

  test('who is refused before the screen is there does not stay on it', async ({ page }) => {
    await place(page, { isOver: true })
    await page.clock.runFor(1500)
    await expect(page).not.toHaveURL(screen)
  })

  test('a call that is accepted before the screen is there is billed too', async ({ page, sandbox }) => {
    await place(page, { createdBillingParams: null, billingId: 8101, isAnswer: true })
    await expect.poll(() => sandbox.sent(getThrough)).toEqual([{ billingId: '8101' }])
    await leave(page)
    await expect.poll(() => sandbox.sent(billingHangup)).toContainEqual({ billingId: '8101' })
  })

  test('what the platform answers after the end starts nothing and leaves nothing open', async ({ page, sandbox }) => {
    const sign = sandbox.hold(generateUserSig)
    await place(page)
    await leave(page)
    sign()
    await expect.poll(sandbox.quiet).toBe(true)

    const open = sandbox.hold(createBilling)
    await place(page)
    await expect.poll(() => sandbox.sent(createBilling)).toHaveLength(1)
    await leave(page)
    open()
    await expect.poll(() => callRecords.bills.map(({ open }) => open)).toEqual([false])

    const record = sandbox.hold(createCloudRecording)
    await place(page)
    await expect.poll(() => sandbox.sent(createBilling)).toHaveLength(2)
    sandbox.signal(1002, 902, 1004)
    await join(page, sandbox.origin)
    await agreeToRecord(page, sandbox)
    await expect.poll(() => sandbox.sent(createCloudRecording)).toHaveLength(1)
    sandbox.signal(1002, 905, 1004)
    await page.clock.runFor(1500)
    await expect(page).not.toHaveURL(screen)
    record()
    await expect.poll(() => recordings.tasks.map(({ runs }) => runs)).toEqual([false])
    expect(callRecords.bills.map(({ open }) => open)).toEqual([false, false])
    expect(membersOf(ROOM)).toEqual(['1004'])
  })
})

test('neither an address nor a foreign page leads into a room', async ({ page, sandbox, edition }) => {
  await start(page, 'buyer')
  await page.goto(`/#/pages_video/video-call/video-call?roomId=${ROOM}&userId=1002&callUserId=1004`)
  await expect(page.getByText('通话已结束')).toBeVisible()
  await expect(page).not.toHaveURL(screen)
  expect([...sandbox.sent(generateUserSig), ...sandbox.sent(hangup)]).toEqual([])

  if (edition === 'phone') return // embedded pages have no way to the app there
  // a file that somebody has uploaded is not the platform, though it lies on the same host
  const type = 'text/html; charset=utf-8'
  const body = '<script>document.write(localStorage.token)</script><p>文件</p>'
  await page.route('**/oss/uploads/page.html', route => route.fulfill({ contentType: type, body })) // by a careless storage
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
