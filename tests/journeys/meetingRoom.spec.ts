import { wrapPhonePage } from '../../phone/webPage'
import { membersOf } from '../../sandbox/calls/rooms'
import { expect, startAs, test } from './fixture'

test('in a meeting room a user can mute another person on their own phone only, and a person who leaves disappears', async ({
  page,
  sandbox,
  browser,
  edition,
  contextOptions,
}) => {
  const context = await browser.newContext({ ...contextOptions, baseURL: sandbox.origin })
  const newPage = await context.newPage()
  const other = edition === 'web' ? newPage : wrapPhonePage(newPage)
  await startAs(page, 'buyer')
  await startAs(other, 'professional')
  await page.goto('/#/pages_media/meetingRoom/meetingRoomConfig')
  await page.getByText('进入会议室').click()
  await expect(page.getByText('房间号：50001')).toBeVisible()
  await expect.poll(() => membersOf(50001)).toEqual(['1002'])
  await other.goto('/#/pages_media/meetingRoom/meetingRoom?roomId=50001&userId=1004&enableCamera=false&enableMic=true')
  // Opening a link must not switch on the camera or the microphone: the user has to tap first.
  await other.getByText('进入会议室').click()

  await expect(page.getByText('1004 进入了房间')).toBeVisible()
  const remoteVideo = page.locator('#picture-1004 video')
  const isAudible = () => remoteVideo.evaluate((video: HTMLVideoElement) => !video.paused && !video.muted)
  await expect.poll(isAudible).toBe(true)
  await expect(remoteVideo).toBeHidden() // the other person's camera is off
  await page.locator('.i-lucide-mic').first().click()
  await expect.poll(isAudible).toBe(false)
  await expect
    .poll(() => other.locator('#picture-1002 video').evaluate((video: HTMLVideoElement) => video.muted))
    .toBe(false)

  await other.getByText('挂断').click()
  await expect(page.getByText('1004 离开了房间')).toBeAttached()
  await expect(remoteVideo).toHaveCount(0)
  await context.close()
})
