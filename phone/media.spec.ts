/** Pictures, sound and calls, where a phone behaves differently from a browser. */
import type { Page } from '@playwright/test'
import { billingHangup, getThrough } from '@/api/calls/call'
import { button, visibleText } from '../tests/journeys/screen'
import { expect, startAs, test } from './fixture'

/** Sets what the simulated phone lacks, see phone/device/permissions.ts. */
const setPhoneState = (page: Page, state: object) =>
  page.evaluate(state => sessionStorage.setItem('phone', state), JSON.stringify(state))

async function openCamera(page: Page, system: string, state: object) {
  await startAs(page, 'owner')
  await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
  await setPhoneState(page, state)
  await page.goto('/#/pages_potential_stores/camera/camera')
  if (system === 'android') await page.getByText('拍摄', { exact: true }).click()
}
const shutter = (page: Page) => page.locator('.border-4')

test('the product camera also needs the microphone on Android; a refusal is explained, and the way to the settings is open', async ({
  page,
  phone,
  system,
}) => {
  test.skip(system === 'iphone', 'an iPhone takes photos without the microphone')
  await openCamera(page, system, { undecided: ['camera', 'record'] })
  await page.getByText('允许', { exact: true }).click()
  await page.getByText('不允许', { exact: true }).click()
  await expect(page.getByText('当前应用未授权相机或麦克风，是否前往设置授权？')).toBeVisible()
  await visibleText(page, '确认').click()
  await expect.poll(() => phone.calls()).toContain('openAppAuthorizeSetting')
  await expect(page.getByText('相机未开启')).toBeVisible()
})

test('when another app uses the camera, the shutter ends with a message and can be tapped again', async ({
  page,
  system,
}) => {
  await openCamera(page, system, { cameraInUse: true })
  await expect(page.getByText('相机未开启')).toBeHidden()
  for (let tap = 0; tap < 2; tap++) {
    await shutter(page).click()
    await expect(page.getByText('拍照失败，请重试')).toBeVisible({ timeout: 15000 })
    await expect(page.getByText('拍照失败，请重试')).toBeHidden()
  }
})

test('who closes the phone’s camera or album without a video reads no message', async ({ page, system }) => {
  await openCamera(page, system, {})
  const closed = () => page.waitForEvent('filechooser').then(chooser => chooser.setFiles([]))
  await page.getByText('拍视频').click()
  await Promise.all([closed(), shutter(page).click()])
  await page.waitForTimeout(300)
  await expect(page.getByText(/fail|取消/)).toHaveCount(0)
  for (const kind of ['照片', '视频']) {
    await page.getByText('相册', { exact: true }).click()
    await Promise.all([closed(), page.getByText(kind, { exact: true }).click()])
    await page.waitForTimeout(300)
    await expect(page.getByText(/fail|取消/)).toHaveCount(0)
  }
})

test('while the call screen plays a sound, the other side still hears the user', async ({ page, sandbox }) => {
  const microphone = () => page.evaluate('phone.microphone()')
  await startAs(page, 'buyer')
  await page.goto('/#/pages_first_one/purchaseFromPage/purchaseFromPage?userId=1004')
  await page.locator('uni-button', { hasText: '视频咨询' }).locator('visible=true').click()
  await page.getByText('等待对方加入').waitFor()
  await expect.poll(microphone).toBe('on')
  sandbox.signal(1002, 902, 1004)
  sandbox.signal(1002, 928, 1004)
  await page.getByText('同意', { exact: true }).waitFor()
  await page.waitForTimeout(500)
  expect(await microphone()).toBe('on')
})

test('when an iPhone doesn’t let the app record beside a sound, the call is still billed and can be hung up', async ({
  page,
  sandbox,
  system,
}) => {
  test.skip(system === 'android', 'Android needs no permission for that')
  await startAs(page, 'buyer')
  await page.goto('/#/pages_first_one/purchaseFromPage/purchaseFromPage?userId=1004')
  await page.evaluate('phone.plus.ios.importClass = name => { phone.refused = name; throw new Error() }')
  await button(page, '视频咨询').click()
  await expect.poll(() => page.evaluate('phone.refused')).toBe('AVAudioSession') // the ring-back tone has begun
  sandbox.signal(1002, 902, 1004)
  await expect.poll(() => sandbox.sent(getThrough)).toHaveLength(1)
  await page.getByText('挂断', { exact: true }).click()
  await expect.poll(() => sandbox.sent(billingHangup)).toHaveLength(1)
  await expect(page.getByText('挂断', { exact: true })).toHaveCount(0)
})

test('after a meeting was recorded in the background on Android, the page says which part may be missing', async ({
  page,
  system,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_AIAid/recordPage/recordPage?key=cn&type=1')
  await button(page, '开始录音').click()
  await expect(page.getByText('0 : 01').last()).toBeVisible()
  await page.evaluate('phone.app.fire("pause")')
  expect(await page.evaluate('phone.microphone()')).toBe(system === 'android' ? 'silent' : 'on')
  await page.waitForTimeout(2000)
  await page.evaluate('phone.app.fire("resume")')
  const hint = page.getByText('应用在后台时，手机可能没有录到声音')
  if (system === 'iphone') return expect(hint).toHaveCount(0)
  await expect(hint).toBeVisible()
  await expect(page.getByText(/^0 : 0[12] - 0 : 0[345]$/)).toBeVisible()
})

test('on a phone whose pages can’t record, the user reads the true reason', async ({ page }) => {
  await page.addInitScript(() => {
    if (self !== top) Object.defineProperty(navigator, 'mediaDevices', { value: undefined })
  })
  await startAs(page, 'buyer')
  await page.goto('/#/pages_AIAid/recordPage/recordPage?key=cn&type=1')
  await button(page, '开始录音').click()
  await expect(page.getByText('当前系统版本不支持录音，请更新系统').first()).toBeVisible()
  await expect(page.getByText('麦克风未授权')).toHaveCount(0)
})
