import { webPage } from '../../phone/webPage'
import { membersOf } from '../../sandbox/calls/rooms'
import { expect, startAs, test } from './fixture'

test('people come into a room, switch each other off on their own phone only, and leave', async ({
  page,
  sandbox,
  browser,
  edition,
  contextOptions,
}) => {
  const context = await browser.newContext({ ...contextOptions, baseURL: sandbox.origin })
  const plain = await context.newPage()
  const other = edition === 'web' ? plain : webPage(plain)
  await startAs(page, 'buyer')
  await startAs(other, 'professional')
  await page.goto('/#/pages_media/meetingRoom/meetingRoomConfig')
  await page.getByText('进入会议室').click()
  await expect(page.getByText('房间号：50001')).toBeVisible()
  await expect.poll(() => membersOf(50001)).toEqual(['1002'])
  await other.goto('/#/pages_media/meetingRoom/meetingRoom?roomId=50001&userId=1004&enableCamera=false&enableMic=true')
  await other.getByText('进入会议室').click() // a link sends nobody's picture and sound

  await expect(page.getByText('1004 进入了房间')).toBeVisible()
  const heard = page.locator('#picture-1004 video')
  const plays = () => heard.evaluate((video: HTMLVideoElement) => !video.paused && !video.muted)
  await expect.poll(plays).toBe(true)
  await expect(heard).toBeHidden() // his camera is off
  await page.locator('.i-lucide-mic').first().click()
  await expect.poll(plays).toBe(false)
  await expect
    .poll(() => other.locator('#picture-1002 video').evaluate((video: HTMLVideoElement) => video.muted))
    .toBe(false)

  await other.getByText('挂断').click()
  await expect(page.getByText('1004 离开了房间')).toBeAttached()
  await expect(heard).toHaveCount(0)
  await context.close()
})
