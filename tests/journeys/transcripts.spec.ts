import { liveRecordings } from '../../sandbox/calls/recordings'
import { speechToTextEndpoint as speechFile2Text, recognisedTexts } from '../../sandbox/calls/speech'
import { getSampleFile } from '../../sandbox/drawings/samples'
import { storedFiles } from '../../sandbox/files'
import { formatRowTime } from '@/utils/text/time'
import { expect, startAs, test } from './fixture'

test('the transcript of a call appears as soon as it is ready, without a damaged part, and a failure is reported', async ({
  page,
}) => {
  const { Data, ...task } = liveRecordings.tasks.call!
  const state = (TaskStatus: 'ONGOING' | 'FAILED') => ({ ...task, Data: { TaskId: 'call', TaskStatus } })
  await startAs(page, 'buyer')
  storedFiles.set('transcripts/call/sound.mp3', getSampleFile('tone.mp3')!) // The recording of the phone call is a sound of three seconds.
  liveRecordings.tasks.call = state('ONGOING')
  await page.goto('/#/pages_media/transferRoom/transferRoom?billingId=8007')
  await expect(page.getByText('正在重新构建数据中，请稍后')).toBeVisible()
  const Result = { ...Data.Result, Summarization: '/files/yx/call.mp3' }
  liveRecordings.tasks.call = { ...task, Data: { ...Data, Result } }
  await expect(page.getByText('章节速览')).toBeVisible()
  await expect(page.getByText('全文概要')).toHaveCount(0)
  await expect(page.getByText('00:03')).toBeVisible()
  await page.locator('.i-lucide-circle-play').click()
  await expect(page.getByText('00:01')).toBeVisible()
  await expect(page.getByText('00:03')).toBeVisible()
  await expect(page.locator('.i-lucide-circle-play')).toBeVisible()

  await page.goto('about:blank') // Leaves the app first. Otherwise the browser would not load the page again, because the address below is the same as before.
  const noSound = '**/sound.mp3'
  await page.route(noSound, route => route.fulfill({ status: 502 }))
  liveRecordings.tasks.call = state('FAILED')
  await page.goto('/#/pages_media/transferRoom/transferRoom?billingId=8007')
  await expect(page.getByText('构建数据失败')).toBeVisible()
  await page.locator('.i-lucide-circle-play').click()
  await expect(page.getByText('音频播放失败，请重试')).toBeVisible()
  await page.unroute(noSound)
  await page.locator('.i-lucide-circle-play').click()
  await expect(page.getByText('00:01')).toBeVisible()
})

test('a spoken sentence appears with its translation at the top of the list until the user deletes it', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_media/soundTransfer/soundTransfer')
  await expect(page.getByText('原文：')).toHaveCount(6)
  await page.locator('.i-lucide-mic').click({ trial: true }) // waits until nothing covers the button, such as the start picture
  const { x, y } = (await page.locator('.i-lucide-mic').boundingBox())!
  const devTools = await page.context().newCDPSession(page)
  const speak = async (ms: number) => {
    await devTools.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x: x + 10, y: y + 10 }] })
    await page.waitForTimeout(ms)
    await devTools.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  }
  sandbox.next(speechFile2Text, { code: 1 })
  await speak(2000)
  await expect(page.getByText('语音识别失败，请重试')).toBeVisible()
  await page.getByText('重新录制').click()
  const recordsBefore = recognisedTexts.records.length
  await speak(2000)
  await expect.poll(() => recognisedTexts.records.length).toBe(recordsBefore + 1)
  const time = formatRowTime(recognisedTexts.records[0]!.createTime)
  const sameMinute = recognisedTexts.records.filter(({ createTime }) => formatRowTime(createTime) === time).length
  await expect(page.getByText(time)).toHaveCount(sameMinute)
  await page.locator('.i-lucide-trash-2').first().click()
  await expect(page.getByText('删除成功')).toBeVisible()
  await expect(page.getByText(time)).toHaveCount(sameMinute - 1)
})
