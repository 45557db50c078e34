import { tapBackArrow, button } from './screen'
import type { Page } from '@playwright/test'
import { type CallInvitation, webrtcVoice } from '@/api/calls/call'
import {
  batchRetBalance,
  consultCardShareSwitch,
  getPlatformCardRetBalance,
  myRefundConsultCustomer,
  retBalance,
  shareToFriend,
} from '@/api/consult'
import { consultServiceInfo } from '@/api/card'
import { productsSkus } from '@/api/shop/product'
import { minuteCards } from '../../sandbox/consult/consultCards'
import { cardsWithBalance } from '../../sandbox/consult/consultRefunds'
import { expect, startAs, test } from './fixture'
import { switchUser, logInByMobile, readSharedLink } from './friend'
import { loseNextAnswer } from './prepare'

const PACKAGE = '/#/pages_first_one/newConsultationCardPackage/newConsultationCardPackage'
const shown = (page: Page, text: string | RegExp) =>
  page.getByText(text, { exact: typeof text === 'string' }).locator('visible=true')
const confirm = (page: Page) => shown(page, '确认').last()
const delay = (ms: number) => new Promise(resolve => setTimeout(resolve, ms))

test('a friend receives a shared card once, after his login, and can call with it until its owner stops sharing', async ({
  page,
  sandbox,
}) => {
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  await startAs(page, 'buyer')
  await page.goto(PACKAGE)
  await shown(page, '分享给朋友使用').first().click()
  await button(page, '微信分享').click()
  await expect(shown(page, '请将共享开关开启后再进行分享！')).toBeVisible()
  await confirm(page).click()
  await loseNextAnswer(page, consultCardShareSwitch) // The platform switches sharing on, although its answer is lost.
  await page.locator('.wd-switch').click()
  await expect(page.locator('.wd-switch.is-checked')).toBeVisible()
  await button(page, '微信分享').click()
  await expect(shown(page, /分享成功|链接已复制/)).toBeVisible()
  const link = await readSharedLink(page)

  await switchUser(page, '')
  await page.goto(link)
  await expect(shown(page, '专属卡余额：2小时5分钟')).toBeVisible()
  expect(sandbox.sent(shareToFriend)).toEqual([])
  await logInByMobile(page, '13800000003')
  await expect(shown(page, '领取成功！')).toBeVisible()
  expect(sandbox.sent(shareToFriend)).toHaveLength(1)
  const friends = () => minuteCards.cards.filter(({ from }) => from?.id === 3001).map(({ holder }) => holder)
  expect(friends()).toEqual([1003])
  await button(page, '去卡包').click()
  await shown(page, '我的共享卡').click()
  await expect(shown(page, '卡主：沈青禾')).toBeVisible()
  await button(page, '语音咨询').click()
  await expect(page).toHaveURL(/video-call/)
  expect(sandbox.sent<CallInvitation>(webrtcVoice)).toMatchObject([{ targetId: '1004', name: '周慕云' }])

  await switchUser(page, 'buyer')
  await page.goto(PACKAGE)
  await expect(shown(page, '(共享中)')).toBeVisible()
  await shown(page, '分享给朋友使用').first().click()
  await expect(shown(page, '周慕云').last()).toBeVisible()
  await page.evaluate(() => (location.hash = '/pages_general/aboutUs/aboutUs'))
  await expect(shown(page, '公司信息')).toBeVisible()
  await page.goBack() // The consultation cards on the previous page load again, as they do when the user returns from WeChat.
  await expect.poll(sandbox.quiet).toBe(true)
  await page.locator('.wd-switch').click()
  await confirm(page).click()
  await expect(shown(page, '操作成功')).toBeVisible()
  await expect(shown(page, /^暂无用户共享/)).toBeVisible()
  expect(friends()).toEqual([])
  await page.locator('.i-lucide-x').locator('visible=true').last().click()
  await expect(shown(page, '(共享中)')).toHaveCount(0)
})

test('the price of the minutes is that of the professional opened last, also when the answer for another one arrives late', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto(PACKAGE)
  const answer = sandbox.hold(productsSkus)
  await shown(page, '充值时长').first().click()
  await expect(button(page, '确认支付')).toHaveCount(0)
  await page.locator('.i-lucide-x').locator('visible=true').last().click()
  await shown(page, '充值时长').nth(1).click()
  await expect(button(page, '确认支付(￥6)')).toBeVisible()
  answer()
  await expect.poll(sandbox.quiet).toBe(true)
  await expect(button(page, '确认支付(￥6)')).toBeVisible()

  await page.locator('.i-lucide-x').locator('visible=true').last().click()
  sandbox.next(consultServiceInfo, { code: 200, data: {} }) // The professional has closed his service.
  await shown(page, '充值时长').nth(1).click()
  await expect(shown(page, '暂未开通咨询服务')).toBeVisible()
  await expect(button(page, '确认支付')).toHaveCount(0)
})

test('a professional refunds each customer once and then closes his service', async ({ page, sandbox }) => {
  await startAs(page, 'professional')
  await page.goto('/#/pages_first_one/myConsultationPage/myConsultationPage')
  await button(page, '关闭服务').click()
  await button(page, '仍要关闭').click()
  await expect(page).toHaveURL(/seekAdviceFromRefund/)

  sandbox.next(retBalance, { after: delay(500) })
  await shown(page, '退款').nth(1).click()
  await confirm(page).dblclick()
  await expect(shown(page, '退还成功')).toBeVisible()
  await expect(shown(page, '沈青禾')).toHaveCount(0)
  expect(sandbox.sent(retBalance)).toEqual([{ cardId: '3001', userId: '1002' }])

  // The list of customers loads again while the professional looks at the calls of a customer.
  const answer = sandbox.hold(myRefundConsultCustomer)
  await button(page, '一键全部退款').click()
  await confirm(page).dblclick()
  await expect(shown(page, '操作成功！')).toBeVisible()
  await shown(page, '通话记录').click()
  await expect(page).toHaveURL(/consultationRecordDetails/)
  answer()
  await page.waitForTimeout(1200)
  await expect(page).toHaveURL(/consultationRecordDetails/)
  expect(sandbox.sent(batchRetBalance)).toHaveLength(1)
  expect(cardsWithBalance(1004)).toEqual([])

  await tapBackArrow(page)
  await tapBackArrow(page)
  await button(page, '关闭服务').click()
  await confirm(page).click()
  await expect(button(page, '开启服务')).toBeVisible()
})

test('the holder of a platform card is refunded once, for the amount that he has paid, without the gift', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto(PACKAGE)
  await shown(page, '我要退款').first().click()
  await expect(shown(page, '折扣/赠送金余额(不可退)')).toBeVisible()
  await button(page, '确认退款').click()
  // The new balance of the consultation card can't be loaded. The page must not show the old balance, because that has been refunded.
  sandbox.next(getPlatformCardRetBalance, { code: 500 })
  await confirm(page).dblclick()
  await expect(shown(page, '提交成功')).toBeVisible()
  await button(page, '确定').click()
  await expect(button(page, '无退款')).toBeVisible()
  expect(sandbox.sent(retBalance)).toEqual([{ cardId: '21002', userId: '1002' }])
  await tapBackArrow(page)
  await expect(page.locator('.bg-brand-grad').locator('visible=true')).toContainText('10')
})
