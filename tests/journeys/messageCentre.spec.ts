import { robotAnswerSet } from '@/api/messages/message'
import { sendNotice } from '../../sandbox/messages/notices'
import { robotOf } from '../../sandbox/messages/robots'
import { expect, startAs, test } from './fixture'
import { loseNextAnswer } from './prepare'

test.beforeEach(async ({ page, sandbox }) => {
  await startAs(page, 'owner')
  await page.goto('/#/pages_AIAid/centerMessage/centerMessage')
  await expect.poll(() => sandbox.socketsOf(1003)).toContain('messages')
})

test('a new notice raises the number of unread ones; opening it or tapping 全部已读 lowers the number', async ({
  page,
}) => {
  const orders = page.locator('#tab-1')
  await expect(orders).toHaveText('订单2')
  await orders.click()
  sendNotice(1003, 2, '买家催您发货', '请尽快处理')
  await expect(page.getByText(/买家催您发货|您有新的订单/).first()).toHaveText('买家催您发货')
  await expect(orders).toHaveText('订单3')
  await page.getByText('买家催您发货').click()
  await expect(orders).toHaveText('订单2')

  await page.locator('#tab-0').click()
  await expect(page.locator('#tab-0')).toHaveText('消息2')
  await page.getByText('系统通知').click()
  await expect(page.getByText('店铺认证', { exact: true })).toBeVisible()
  await page.getByText('全部已读').last().click()
  await page.getByText('确认', { exact: true }).click()
  await page.goBack()
  await expect(page.locator('#tab-0')).toHaveText('消息1')
})

test('the settings of the assistant keep a saved change, and show the saved value again after a refused one', async ({
  page,
  sandbox,
}) => {
  robotOf(1003)!.openSetting = 1
  await page.locator('#tab-4').click()
  const hours = page.getByText('08:00-20:00')
  await expect(hours).toHaveClass(/chosen/)
  sandbox.next(robotAnswerSet, { code: 4001, message: '暂时不能修改' })
  await page.getByText('全天').click()
  await expect(page.getByText('暂时不能修改')).toBeVisible()
  await expect(hours).toHaveClass(/chosen/)
  await page.getByText('个人训练库').click()
  await page.getByText('陈嘉树').click()
  await page.getByText('自定义').click()
  await page.locator('uni-button', { hasText: '保存设置' }).click()
  await expect
    .poll(() => sandbox.sent(robotAnswerSet))
    .toEqual([
      { robotNumber: 'R1003', openSetting: 0 },
      { robotNumber: 'R1003', userData: 0, officialQaData: 1, officialModelData: 1 },
      { robotNumber: 'R1003', customerUserIds: '1003,1301' },
      { robotNumber: 'R1003', openSetting: 1, startTime: '21:00', endTime: '09:00' },
    ])
  await page.reload()
  await page.locator('#tab-4').click()
  await expect(page.locator('.tabular-nums', { hasText: '21:00' })).toBeVisible()

  // The platform has saved the assistant's new working hours, but its answer is lost. So the page loads the settings again.
  await loseNextAnswer(page, robotAnswerSet)
  await hours.click()
  await expect(page.getByText('网络').last()).toBeVisible()
  await expect(hours).toHaveClass(/chosen/)
})
