import { paymentConfirmationEndpoint } from '../../sandbox/orders/cashier'
import { breakRecordingConnections, freezeRecordingConnections, liveRecordings } from '../../sandbox/calls/recordings'
import { getTencentId } from '@/api/basics'
import { downloadDocx, timePaidConsult, timePaidConsultPayResult } from '@/api/calls/recording'
import { expect, startAs, test } from './fixture'
import { tapBackArrow, button } from './screen'

const newest = () => liveRecordings.recordings[0]!

test('the recording of a meeting can go on after a lost connection, and the history has its sound, its text and a Word file', async ({
  page,
  sandbox,
}) => {
  test.slow()
  await startAs(page, 'buyer')
  await page.goto('/#/pages_AIAid/RecordingSetting/RecordingSetting?type=1')
  await page.getByText('不翻译').click()
  await page.waitForTimeout(400) // wait until the sheet has opened
  await page.getByText('英语', { exact: true }).last().click()
  await button(page, '开始录音').click()
  await expect(page.getByText('大家好，今天我们过一下第三季度的交付计划。')).toBeVisible()
  await expect(page.getByText('Hello everyone')).toBeVisible()

  await tapBackArrow(page)
  await expect(page.getByText('离开后录音将结束，已录的内容可以在录音记录中查看')).toBeVisible()
  await page.getByText('继续录音').click()

  await button(page, '暂停').click()
  await expect(page.getByText('已暂停')).toBeVisible()
  const linesBefore = await page.getByText(/^\d+ : \d\d$/).count()
  await page.waitForTimeout(2500)
  await expect(page.getByText(/^\d+ : \d\d$/)).toHaveCount(linesBefore)
  await button(page, '继续').click()
  // A speaker says the word ERROR. The app must not take it for an error of the speech service.
  await expect(page.getByText('上次日志里一直有 ERROR')).toBeVisible({ timeout: 15000 })
  await expect(page.getByText('去登录')).toHaveCount(0)

  // Answering a call pauses the recording.
  sandbox.signal(1002, 900, 1004, { name: '林知远', roomId: 4711 })
  await page.getByRole('button', { name: '接听' }).click()
  await expect(page.getByText('暂停录音')).toBeVisible()
  await page.getByText('挂断', { exact: true }).click()
  await expect(page.getByText('已暂停')).toBeVisible()
  await button(page, '继续').click()

  const recordingsBefore = liveRecordings.recordings.length
  breakRecordingConnections()
  await expect(page.getByText('连接已断开，之后的内容没有录到')).toBeVisible()
  expect(liveRecordings.recordings).toHaveLength(recordingsBefore + 1)
  await page.getByText('继续录音').click()
  await expect(page.getByText('大家好，今天我们过一下第三季度的交付计划。')).toHaveCount(2, { timeout: 15000 })
  await button(page, '完成').click()

  await expect(page).toHaveURL(/recordHistory\?type=1$/)
  expect(liveRecordings.recordings).toHaveLength(recordingsBefore + 2)
  expect(newest()).toMatchObject({ type: 1, sentence: '大家好，今天我们过一下第三季度的交付计划。' })
  const { duration, task } = newest()
  const length = await page.evaluate(async url => {
    const sound = await (await fetch(url)).arrayBuffer()
    return (await new AudioContext().decodeAudioData(sound)).duration
  }, sandbox.origin + task.Data.OutputMp3Path)
  expect(Math.abs(length - Number(duration) / 1000)).toBeLessThan(0.3)

  await page.getByText('大家好，今天我们过一下第三季度的交付计划。').first().click()
  await expect(page.getByText('全文概要')).toBeVisible()
  await page.getByText('原文', { exact: true }).first().click()
  await expect(page.getByText('发言人1')).toBeVisible()
  await expect(page.getByText('Hello everyone')).toBeVisible()
  await page.getByText('译', { exact: true }).click()
  await page.waitForTimeout(400)
  await page.getByText('不翻译').click()
  await button(page, '确认').click()
  await expect(page.getByText('Hello everyone')).toHaveCount(0)
  await page.locator('.i-lucide-download:visible').click()
  await page.waitForTimeout(400)
  await button(page, '导出文件').click()
  await expect.poll(() => sandbox.sent(downloadDocx)).toMatchObject([{ saveType: 'original', taskId: newest().id }])
  await expect(page.getByText('该文档没有')).toHaveCount(0)
})

test('a client pays for a consultation once: the old link and the history then show it as paid', async ({
  page,
  sandbox,
}) => {
  test.slow()
  await page.clock.install()
  await startAs(page, 'buyer')
  await page.goto('/#/pages_AIAid/RecordingSetting/RecordingSetting?type=2')
  await button(page, '开始录音').click()
  await expect(page.getByText('价格不能为空')).toBeVisible()
  const price = page.locator('input:visible')
  await price.pressSequentially('1.234')
  await expect(price).toHaveValue('1.23')
  await button(page, '开始录音').click()
  await expect(page.getByText('Yondrel正在听...')).toBeVisible()
  await page.clock.runFor(31000)
  await button(page, '完成').click()

  await expect(page).toHaveURL(/collectionPage\?oid=\d{19}$/)
  const code = page.locator('uni-image:visible img:not([src*="/people/"])')
  await expect(code).toHaveCount(1)
  await expect(button(page, '取消收款')).toBeVisible()
  const link = page.url()
  const pay = { prepayid: newest().orderNo! }
  await page.request.post(sandbox.origin + (paymentConfirmationEndpoint as { path: string }).path, { data: pay })
  await page.clock.runFor(1500)
  await expect(page.getByText('收款成功')).toBeVisible()
  await expect(page.getByText(pay.prepayid)).toBeVisible()
  await button(page, '资讯记录').click()
  await expect(page.getByText('完成收款').first()).toBeVisible()

  const requestsBefore = sandbox.sent(timePaidConsult).length
  await page.goto('about:blank')
  sandbox.next(timePaidConsultPayResult, { code: 500, message: '系统错误' })
  await page.goto(link)
  await button(page, '重试').click() // while the app does not know whether the consultation is paid, it shows no QR code
  await expect(page.getByText('收款成功')).toBeVisible()
  await expect(code).toHaveCount(0)
  expect(sandbox.sent(timePaidConsult).length).toBeGreaterThan(requestsBefore)
})

test('the app notices a network that has stopped answering, and does not wait forever for a recording to be saved', async ({
  page,
  sandbox,
}) => {
  await page.clock.install()
  await startAs(page, 'buyer')
  await page.goto('/#/pages_AIAid/recordPage/recordPage?key=cn&type=1')
  await button(page, '开始录音').click() // Opening the page must not start a recording: only this tap does.
  await expect(page.getByText('Yondrel正在听...')).toBeVisible()
  freezeRecordingConnections()
  await page.clock.runFor(26000)
  await expect.poll(() => sandbox.sent(getTencentId).length).toBeGreaterThan(1)
  await expect(page.getByText('Yondrel正在听...')).toBeVisible() // the network works, so the app takes the silence for a pause in speaking
  const isNetworkCheck = (url: URL) => url.pathname.endsWith('tencent/app/info')
  await page.context().route(isNetworkCheck, route => route.abort())
  await page.clock.runFor(26000)
  await expect(page.getByText('连接已断开，之后的内容没有录到')).toBeVisible()

  await page.context().unroute(isNetworkCheck)
  await page.getByText('继续录音').click()
  await expect(page.getByText('Yondrel正在听...')).toBeVisible()
  freezeRecordingConnections()
  await button(page, '完成').click()
  await expect(page.getByText('正在保存...')).toBeVisible()
  await page.clock.runFor(30000) // Moves the clock by only 30 s, because the expected message would have disappeared later.
  await expect(page.getByText('录音仍在保存')).toBeVisible()
  await expect(page).toHaveURL(/recordHistory\?type=1$/)
})

test('a recording starts only when the app may use the microphone and the user is signed in', async ({ page }) => {
  await startAs(page, 'buyer')
  await page.addInitScript(() => sessionStorage.setItem('phone', '{"denied":["record"]}'))
  await page.goto('/#/pages_AIAid/recordPage/recordPage?key=cn&type=1')
  await button(page, '开始录音').click() // Opening the page must not start a recording: only this tap does.
  await expect(page.getByText('由于您还没有允许授权麦克风')).toBeVisible()
  await page.getByText('取消', { exact: true }).click()
  await page.evaluate(() => sessionStorage.removeItem('phone'))
  await button(page, '继续').click()
  await expect(page.getByText('Yondrel正在听...')).toBeVisible()
  await page.evaluate(() => localStorage.setItem('token', ''))
  await page.reload()
  await button(page, '开始录音').click()
  await expect(page.getByText('去登录')).toBeVisible()
  await expect(page.getByText('录音还没有开始')).toHaveCount(0)
})
