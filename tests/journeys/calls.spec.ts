/*
 * Plays the app of user 1002 in a browser and checks how it rings, answers, refuses and ends
 * calls. `sandbox.signal` takes the receiver, a signal number, the sender and optional call data,
 * and stands for what the platform pushes over the `calls` socket. `sandbox.sent` lists the
 * requests with which the app reacted, such as accept, reject, busy and hangup; the list grows
 * during a test. A test therefore waits for the socket first, then signals, then compares the
 * dialog, the URL and those requests. Fixed pauses precede checks that something has not happened,
 * because such checks would otherwise pass at once.
 */
import type { Page } from '@playwright/test'
import { accept, busy, hangup, reject } from '@/api/calls/call'
import { acceptQuickClicks, loseNextAnswer } from './prepare'
import { expect, startAs, test } from './fixture'
import { button } from './screen'

const caller = { name: '林知远', icon: '', roomId: 4711 }
/**
 * Reads the `audios` list that the init script in `beforeEach` puts on `window`. A reload runs
 * that script again, so the count then covers just the sounds of the new document.
 */
const countPlayingSounds = (page: Page) =>
  page.evaluate(
    () => (window as unknown as { audios: HTMLAudioElement[] }).audios.filter(audio => !audio.paused).length,
  )

test.beforeEach(async ({ page, sandbox }) => {
  // Has to be registered before the first navigation: init scripts run ahead of the page's own
  // scripts, so the app finds the replaced `Audio` when it creates its first sound.
  await page.addInitScript(() => {
    const audios: HTMLAudioElement[] = []
    const Native = window.Audio
    Object.assign(window, {
      audios,
      // A plain function, because an arrow function can't be called with `new`. As it returns an
      // object, `new Audio()` yields the native element itself, which is also kept in the list.
      Audio: function () {
        const audio = new Native()
        audios.push(audio)
        return audio
      },
    })
  })
  await startAs(page, 'buyer')
  await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
  // A signal sent before the app listens could get lost, so no test starts until the `calls`
  // socket is open.
  await expect.poll(() => sandbox.socketsOf(1002)).toContain('calls')
})

test('an incoming call shows the name that the platform knows, and only its caller can end it; a new caller replaces him, and he is told "busy"', async ({
  page,
  sandbox,
}) => {
  // The invitation carries a false name. The dialog must show the name that belongs to user 1003,
  // so that a caller can't pass himself off as the platform's support.
  sandbox.signal(1002, 900, 1003, { ...caller, name: '平台官方客服' })
  await expect(page.getByRole('dialog')).toContainText('周慕云')
  await expect(page.getByText('平台官方客服')).toHaveCount(0)
  sandbox.signal(1002, 901, 1004, caller)
  await expect(page.getByRole('dialog')).toHaveText(/林知远.*视频通话/)
  expect(sandbox.sent(busy)).toMatchObject([{ targetId: '1003' }])
  // Exactly one sound: the ringtone of the replaced call must have stopped when the second one
  // started.
  await expect.poll(() => countPlayingSounds(page)).toBe(1)
  sandbox.signal(1002, 906, 1003)
  // The dialog is visible already, so the next check would pass before a wrongly obeyed signal
  // from 1003 had any effect.
  await page.waitForTimeout(200)
  await expect(page.getByRole('dialog')).toBeVisible()
  sandbox.signal(1002, 906, 1004)
  await expect(page.getByRole('dialog')).toHaveCount(0)
  expect(await countPlayingSounds(page)).toBe(0)
})

test('a call that the user has accepted on another phone stops ringing on this one when it ends, or after a minute at the latest', async ({
  page,
  sandbox,
}) => {
  const ringing = page.getByRole('dialog')
  sandbox.signal(1002, 900, 1004, caller)
  await expect(ringing).toBeVisible()
  // This page has not accepted anything, yet the end of the call must silence it.
  sandbox.signal(1002, 905, 1004)
  await expect(ringing).toHaveCount(0)

  // Installed before the reload, so that the app sets its timers on the controlled clock and
  // `runFor` can skip the minute.
  await page.clock.install()
  await page.reload()
  await expect.poll(() => sandbox.socketsOf(1002)).toContain('calls')
  sandbox.signal(1002, 900, 1004, caller)
  await expect(ringing).toBeVisible()
  await page.clock.runFor(61000)
  await expect(ringing).toHaveCount(0)
  expect(await countPlayingSounds(page)).toBe(0)
})

test('when the platform rejects 拒绝, the phone stays silent; after a rejected 接听 it rings again, but not beyond the minute of the call', async ({
  page,
  sandbox,
}) => {
  await page.clock.install()
  await page.reload()
  await expect.poll(() => sandbox.socketsOf(1002)).toContain('calls')
  const dialog = page.getByRole('dialog')
  const rejection = { code: 4001, message: '请重试' }
  sandbox.next(reject, rejection)
  sandbox.signal(1002, 900, 1004, caller)
  await dialog.getByRole('button', { name: '拒绝' }).click()
  await expect.poll(sandbox.quiet).toBe(true)
  // Leaves time for a dialog that would come back after the refused request.
  await page.waitForTimeout(300)
  await expect(dialog).toHaveCount(0)

  sandbox.next(accept, rejection)
  sandbox.signal(1002, 900, 1004, { ...caller, roomId: 4712 })
  await expect(dialog).toBeVisible()
  // 50 s pass before the failed 接听 and 11 s after it, 61 s in total. If the failure started a new
  // minute, the dialog would still be open at the end.
  await page.clock.runFor(50000)
  await dialog.getByRole('button', { name: '接听' }).click()
  await expect(page.getByText('请重试')).toBeVisible()
  await expect(dialog).toBeVisible()
  await page.clock.runFor(11000)
  await expect(dialog).toHaveCount(0)
})

test('during a call other callers are told "busy" and cannot end it; the caller can ring again after his app has restarted', async ({
  page,
  sandbox,
}) => {
  sandbox.signal(1002, 900, 1004, caller)
  await page.getByRole('button', { name: '接听' }).click()
  await expect(page).toHaveURL(/video-call\?roomId=4711&userId=1002&callUserId=1004$/)
  await expect(page.getByText('挂断', { exact: true })).toBeVisible()
  expect(sandbox.sent(accept)).toMatchObject([{ targetId: '1004' }])
  sandbox.signal(1002, 900, 1005, caller)
  await expect.poll(() => sandbox.sent(busy)).toMatchObject([{ targetId: '1005' }])
  sandbox.signal(1002, 900, 1004, caller) // The invitation to the running call arrives a second time.
  sandbox.signal(1002, 905, 1005)
  // Gives a delayed return to the home page time to show, in case the signal from 1005 had ended
  // the call.
  await page.waitForTimeout(1200)
  await expect(page).toHaveURL(/video-call/)
  await expect(page.getByRole('dialog')).toHaveCount(0)

  // The caller's app has been closed and started again, so he calls again.
  sandbox.signal(1002, 900, 1004, { ...caller, roomId: 4712 })
  await page.getByRole('button', { name: '接听' }).click()
  await expect(page).toHaveURL(/video-call\?roomId=4712/)
  // `toMatchObject` also compares the array length. Still one entry means that 1004 was told
  // "busy" neither for the repeated invitation nor for his new call.
  expect(sandbox.sent(busy)).toMatchObject([{ targetId: '1005' }])
  sandbox.signal(1002, 905, 1004)
  await page.getByText('对方已挂断').waitFor() // looks more often than `expect`, which could miss the toast
  await expect(page).toHaveURL(/AllHomeIndex/)
})

test('a call ends when the called user starts his app again, but not when the running app only reconnects', async ({
  page,
  sandbox,
}) => {
  sandbox.signal(1002, 900, 1004, caller)
  await page.getByRole('button', { name: '接听' }).click()
  await expect(page).toHaveURL(/video-call/)
  sandbox.dropSockets()
  await expect.poll(() => sandbox.socketsOf(1002)).toContain('calls')
  await page.waitForTimeout(500)
  expect(sandbox.sent(hangup)).toEqual([])

  // The two app addresses differ only behind the `#`, so going there directly would keep the
  // document and the running app. The detour over a blank page forces a real start.
  await page.goto('about:blank')
  await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
  await expect.poll(() => sandbox.sent(hangup)).toEqual([{ targetId: '1004' }])
})

test('a call that is answered in one window stops ringing in the others, also when that window is busy with another call', async ({
  page,
  context,
  sandbox,
  edition,
}) => {
  test.skip(edition === 'phone', 'a phone has one window')
  const other = await context.newPage()
  await acceptQuickClicks(other)
  await other.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
  await expect.poll(() => sandbox.socketsOf(1002).filter(kind => kind === 'calls')).toHaveLength(2)
  const [firstDialog, secondDialog] = [page.getByRole('dialog'), other.getByRole('dialog')]
  // 拒绝 comes first, because 接听 leaves the first window in a call, which the steps after the loop
  // need.
  for (const [answer, endpoint] of [
    ['拒绝', reject],
    ['接听', accept],
  ] as const) {
    sandbox.signal(1002, 900, 1004, caller) // Both calls have the same room number. The second one must ring, too.
    await expect(secondDialog).toBeVisible()
    await firstDialog.getByRole('button', { name: answer }).click()
    await expect(secondDialog).toHaveCount(0)
    expect(sandbox.sent(endpoint)).toHaveLength(1)
  }
  await expect(page).toHaveURL(/video-call/)
  // The first window is in a call and answers 1005 with busy. Holding back the reply to that
  // request keeps the second window ringing long enough to be seen.
  const sendAnswer = sandbox.hold(busy)
  sandbox.signal(1002, 900, 1005, caller)
  await expect(secondDialog).toBeVisible()
  sendAnswer()
  await expect(secondDialog).toHaveCount(0)

  // During the call, the user can't start another one in the second window.
  await other.goto('/#/pages_first_one/purchaseFromPage/purchaseFromPage?userId=1004')
  // The button is pale and ignores taps until the user's consultation card is loaded.
  await expect(button(other, '视频咨询')).not.toHaveClass(/opacity-50/)
  await button(other, '视频咨询').click()
  await expect(other.getByText('您正在另一个窗口中通话')).toBeVisible()

  // Another user signs in there: the call ends, and is reported as soon as its own user is back.
  const signIn = (token: string, userId: number) =>
    other.evaluate(
      ([token, user]) => {
        // Writing here raises `storage` events in the first window, not in this one. The user is
        // stored before the token, so whoever reacts to the new token finds the matching user.
        localStorage.setItem('userinfo', user!)
        localStorage.setItem('token', token!)
      },
      [token, JSON.stringify({ userId })],
    )
  await signIn('partner', 1005)
  await expect(page).toHaveURL(/AllHomeIndex/)
  await expect.poll(() => sandbox.socketsOf(1005)).toContain('calls')
  // While 1005 is signed in, the hangup must not go out, since it would be sent in the wrong
  // user's name.
  expect(sandbox.sent(hangup)).toEqual([])
  await signIn('buyer', 1002)
  await expect.poll(() => sandbox.sent(hangup)).toEqual([{ targetId: '1004' }])
})

test('when the answer to 接听 is lost, the app accepts again; if the caller has hung up meanwhile, the user is told that the call is over', async ({
  page,
  sandbox,
}) => {
  await loseNextAnswer(page, accept)
  sandbox.signal(1002, 900, 1004, caller)
  await page.getByRole('button', { name: '接听' }).click()
  await expect(page).toHaveURL(/video-call\?roomId=4711/)
  // The first request reached the platform and just its answer was lost; the second is the
  // repetition.
  expect(sandbox.sent(accept)).toHaveLength(2)
  await page.getByText('挂断', { exact: true }).click()
  await expect(page).toHaveURL(/AllHomeIndex/)

  // Signal 905: the caller hangs up after his app has learned that the called user accepts. Signal 906: the caller cancels the phone call
  // before that.
  for (const end of [905, 906]) {
    // The request stays open until `answer()` lets it fail with status 502, so the caller's signal
    // arrives while the app is still connecting.
    const answer = sandbox.hold(accept, { http: 502 })
    sandbox.signal(1002, 900, 1004, caller)
    await page.getByRole('button', { name: '接听' }).click()
    await expect(page.getByText('正在接通')).toBeVisible()
    sandbox.signal(1002, end, 1004)
    answer()
    await expect(page.getByText('通话已结束')).toBeVisible()
    await expect(page).toHaveURL(/AllHomeIndex/)
    // Otherwise the second round could find the toast of the first one and pass without its own.
    await expect(page.getByText('通话已结束')).toBeHidden()
  }
  // Two from the lost answer and one from each round: after the end signal, the failed request is
  // not repeated.
  expect(sandbox.sent(accept)).toHaveLength(4)
})

test('a message that the called user is busy does not close the page that the caller has opened after hanging up', async ({
  page,
  sandbox,
}) => {
  await page.goto('/#/pages_first_one/purchaseFromPage/purchaseFromPage?userId=1004')
  await button(page, '语音咨询').click()
  await page.getByText('挂断', { exact: true }).click()
  await expect(page).toHaveURL(/purchaseFromPage/)
  sandbox.signal(1002, 904, 1004)
  await expect(page.getByText('对方正在通话中,请稍后再拨')).toBeVisible()
  // Covers a page change that follows the toast with a delay.
  await page.waitForTimeout(1200)
  await expect(page).toHaveURL(/purchaseFromPage/)
})

const iPhone = 'Mozilla/5.0 (iPhone; CPU iPhone OS 17_0 like Mac OS X) AppleWebKit/605.1.15 Mobile/15E148'
const android = 'Mozilla/5.0 (Linux; Android 14) AppleWebKit/537.36 Chrome/120.0 Mobile Safari/537.36'

for (const [phone, userAgent] of [
  ['iPhone', iPhone],
  ['Android', android],
] as const) {
  test.describe(phone, () => {
    test.use({ userAgent })
    test('an invitation from a push message rings once, only while it is fresh, and not after the same call came over the socket', async ({
      page,
      sandbox,
    }) => {
      const foreground = (payload: string) =>
        page.evaluate(payload => {
          sessionStorage.setItem('pushPayload', payload)
          for (const state of ['hidden', 'visible']) {
            // The property has to be configurable, because the second pass defines it again with
            // another value, which would throw otherwise.
            Object.defineProperty(document, 'visibilityState', { value: state, configurable: true })
            document.dispatchEvent(new Event('visibilitychange'))
          }
        }, payload)
      const push = (fields: object) => {
        // `fields` is spread last and overrides the defaults, so `push({ receiver: 1003 })`
        // differs from a valid invitation in that one value.
        const invitation = { type: 1, timestamp: Date.now(), sender: 1004, receiver: 1002, ...caller, ...fields }
        // The iPhone payload has the fields at the top level, the Android payload has them inside
        // `extra`.
        return JSON.stringify(phone === 'iPhone' ? invitation : { extra: invitation })
      }
      const dialog = page.getByRole('dialog')
      for (const ignoredPayload of ['{}', 'no JSON at all', push({ type: 3 }), push({ receiver: 1003 })]) {
        await foreground(ignoredPayload)
        await page.waitForTimeout(1400)
        await expect(dialog, ignoredPayload).toHaveCount(0)
      }
      // Waits from the beginning: on a busy machine, the toast could disappear before `foreground` has returned.
      await Promise.all([page.getByText('对方已经挂断').waitFor(), foreground(push({ timestamp: Date.now() - 61000 }))])

      // Built once and used twice, so the second delivery is identical to the first, including its
      // timestamp, and must not ring.
      const fresh = push({ timestamp: Date.now() - 1 })
      await foreground(fresh)
      await page.getByRole('button', { name: '拒绝' }).click()
      await foreground(fresh)
      await page.waitForTimeout(1400)
      await expect(dialog).toHaveCount(0)

      const next = { ...caller, roomId: 4712 }
      sandbox.signal(1002, 900, 1004, next)
      await expect(dialog).toContainText('林知远')
      await foreground(push(next))
      await page.waitForTimeout(1400)
      await expect(dialog).toContainText('林知远')
      await page.getByRole('button', { name: '拒绝' }).click()
      // Same room, but a later timestamp than the push before: the app must recognise the call
      // even when the payload is not identical.
      await foreground(push({ ...next, timestamp: Date.now() + 1 }))
      await page.waitForTimeout(1400)
      await expect(dialog).toHaveCount(0)
    })
  })
}
