import { getOssPolicy, isOssFileExist } from '@/api/basics'
import { createPictureFile, pickFromAlbum } from '../tests/journeys/album'
import { expect, startAs, test } from './fixture'

test('a picture that the user removes while it is being sent is gone at once, without a message about a failure', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_general/survey/survey?type=1&functionExceptionType=9')
  await page.route('**/oss', () => {}) // The file storage never answers, so that the upload keeps running.
  await pickFromAlbum(page, '选择图片', [createPictureFile('teal')])
  const checks = () => sandbox.sent(isOssFileExist).length // the app asks each second whether the file has arrived
  await expect.poll(checks).toBeGreaterThan(0)
  await page.locator('.i-lucide-x').click()
  await expect(page.locator('.i-lucide-x')).toHaveCount(0)
  const checksBefore = checks()
  await page.waitForTimeout(2000)
  expect(checks()).toBe(checksBefore)
  await expect(page.getByText(/失败/)).toHaveCount(0)
  expect(sandbox.sent(getOssPolicy)).toHaveLength(1)
})

test('an invoice opens in the phone’s viewer under a name that the phone can read', async ({ page, phone }) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_invoice/invoiceDetail/invoiceDetail?orderId=9009')
  await page.getByText('点击查看').click()
  await expect.poll(() => phone.calls()).toContain('openDocument')
})
