import type { Page } from '@playwright/test'
import { orderPayment } from '@/api/basics'
import { webrtcVoice } from '@/api/calls/call'
import { consultCategory, consultancySkus, pageConsultService } from '@/api/consult'
import { productsSkus } from '@/api/shop/product'
import { getSmOrderDiscount } from '@/api/shopping/shopping'
import { catalogue, personOf } from '../../sandbox/shopping/catalogue'
import { consultCardFunds } from '../../sandbox/consult/consult'
import { callBillsAndReviews, type CallBill } from '../../sandbox/consult/consultCalls'
import { orderData } from '../../sandbox/orders/orders'
import { expect, startAs, test } from './fixture'
import { button, tapBackArrow } from './screen'
import { clickWithEndedLogin, logIn } from './prepare'

const shown = (page: Page, text: string | RegExp) => page.getByText(text, { exact: true }).locator('visible=true')
const person = (page: Page, name: string) =>
  page.locator('.rounded-card', { hasText: name }).locator('visible=true').first()
const pay = (page: Page) => page.getByRole('dialog').getByRole('button', { name: '确认支付' }).click()
const names = (page: Page) =>
  page.locator('.rounded-card .text-title.truncate').locator('visible=true').allTextContents()
/** Changes the app's state of the current phone call, as the call screen does. */
const setCallState = (page: Page, state: object) =>
  page.evaluate(state => {
    type Stores = { state: { value: Record<string, object> } }
    const { phone } = window as unknown as { phone?: { uni: { Pinia: { getActivePinia: () => Stores } } } }
    const web = document.querySelector('#app') as unknown as {
      __vue_app__: { config: { globalProperties: { $pinia: Stores } } }
    }
    const stores = phone?.uni.Pinia.getActivePinia() ?? web.__vue_app__.config.globalProperties.$pinia
    Object.assign(stores.state.value.trtc!, state)
  }, state)
/** Starts the app again on the page of a professional. Otherwise the open page would stay, because only the query changes. */
async function openProfessional(page: Page, userId: number, tabs = 0) {
  await page.goto('about:blank')
  await page.goto(`/#/pages_first_one/purchaseFromPage/purchaseFromPage?userId=${userId}&tabs=${tabs}`)
}

test('a customer finds a professional, tops up his card and calls: a double tap makes one call with one bill', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_first_one/paidConsultationPage/paidConsultationPage')
  await shown(page, '财税咨询').first().click()
  await expect(page).toHaveURL(/enquireSearchPage\?cardRelatesId=52/)
  await expect(person(page, '苏念白')).toBeVisible()
  await shown(page, '筛选').first().click()
  await page
    .getByPlaceholder('最高价')
    .or(page.locator('uni-input', { hasText: '最高价' }).locator('input'))
    .last()
    .fill('5')
  await button(page, '确定').click()
  await expect(shown(page, '最高价￥5')).toBeVisible()
  await expect(shown(page, '苏念白')).toHaveCount(0)
  await person(page, '林知远').locator('uni-button').click()

  await expect(shown(page, '￥128')).toBeVisible()
  await shown(page, '充值').click()
  await shown(page, '赠25元').click()
  await expect(button(page, '确认支付(￥200)')).toBeVisible()
  await shown(page, '红包优惠').click()
  await shown(page, '新人红包').click()
  await button(page, '确定').click()
  await button(page, '确认支付(￥182)').click()
  await pay(page)
  await expect(shown(page, '￥353')).toBeVisible()
  expect(orderData.orders[0]).toMatchObject({ payPrice: 182, orderStatus: 230 })
  await shown(page, '充值').first().click()
  await expect(button(page, '确认支付(￥0)')).toBeVisible() // The first payment has used the red packet, so the red packet is not subtracted again.
  await page.locator('.i-lucide-x').locator('visible=true').click()

  await shown(page, '使用专属卡').click()
  sandbox.next(webrtcVoice, { code: 500, message: '对方暂时无法接听' })
  await button(page, '语音咨询').click()
  await expect(page.getByText('系统错误').or(page.getByText('对方暂时无法接听'))).toBeVisible()
  await expect.poll(() => callBillsAndReviews.bills.map(({ open }) => open)).toEqual([false])

  sandbox.signal(1002, 900, 1005, { name: '欧阳若曦', roomId: 4711 })
  await page.getByRole('button', { name: '接听' }).click()
  await expect(page).toHaveURL(/video-call\?roomId=4711/)
  await shown(page, '挂断').click()
  await expect(page).toHaveURL(/purchaseFromPage/)
  expect(callBillsAndReviews.bills).toHaveLength(1) // The user who is called doesn't pay, so there is no second bill.

  // Each consultation card has a button 语音咨询. This taps the button of the first card.
  await page.locator('uni-button:visible', { hasText: '语音咨询' }).first().dblclick()
  await expect(page).toHaveURL(/video-call\?roomId=\d+&userId=1002&callUserId=1004$/)
  expect(callBillsAndReviews.bills.filter(({ open }) => open)).toMatchObject([{ caller: 1002, card: { id: 3001 } }])
  expect(consultCardFunds.money[1002]).toBe(35300)
})

test('an unpaid order keeps its price and its red packet, until the customer cancels it for another order', async ({
  page,
  sandbox,
}) => {
  const open = () => shown(page, '充值').first().click()
  const [order] = orderData.orders
  await startAs(page, 'buyer')
  await openProfessional(page, 1003)
  await open()
  await shown(page, '赠25元').click()
  await shown(page, '红包优惠').click()
  await shown(page, '新人红包').click()
  await button(page, '确定').click()
  sandbox.next(orderPayment, { code: 4001, message: '暂时无法支付' })
  await button(page, '确认支付(￥182)').click()
  await expect(page.getByText('暂时无法支付')).toBeVisible()
  await expect(button(page, '确认支付(￥182)')).toBeVisible()

  await openProfessional(page, 1003)
  await open()
  await shown(page, '赠80元').click()
  await button(page, '确认支付(￥500)').click()
  await shown(page, '取消原订单').click()
  await expect(page.getByText('原订单已取消，可重新选择红包')).toBeVisible()
  await shown(page, '红包优惠').click()
  await shown(page, '新人红包').click()
  await button(page, '确定').click()
  await button(page, '确认支付(￥482)').click()
  await pay(page)
  await expect(shown(page, '￥708')).toBeVisible()
  expect(orderData.orders.slice(0, 3)).toMatchObject([
    { payPrice: 482, orderStatus: 230 },
    { payPrice: 182, orderStatus: 110 },
    { orderId: order!.orderId },
  ])
})

test('the customer pays the price that he sees, also when prices arrive late, are refused or have changed', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await openProfessional(page, 1003)
  await shown(page, '充值').click()
  await button(page, '确认支付').click()
  await expect(page.getByText('请选择规格!')).toBeVisible()
  await shown(page, '赠10元').click()
  await expect(button(page, '确认支付(￥100)')).toBeVisible()
  sandbox.next(getSmOrderDiscount, { code: 4001, message: '暂时无法报价' })
  await shown(page, '赠80元').click()
  await expect(page.getByText('暂时无法报价')).toBeVisible()
  await button(page, '确认支付(￥0)').click() // Without a price, a tap buys nothing and only requests the price again.
  await expect(button(page, '确认支付(￥500)')).toBeVisible()
  sandbox.next(getSmOrderDiscount, { code: 200, data: { redPacketList: [] } })
  await shown(page, '赠80元').click()
  await expect(page.getByText('服务异常，请稍后重试')).toBeVisible()
  await button(page, '确认支付(￥0)').click()
  await expect(page.getByRole('dialog')).toHaveCount(0)

  await openProfessional(page, 1005, 1)
  await shown(page, /￥142.50\/30分钟/).click()
  await expect(shown(page, '购买数量')).toBeVisible() // The quantity is 1, which means half an hour.
  await page.locator('.i-lucide-plus').locator('visible=true').click()
  await expect(shown(page, '￥285')).toBeVisible()
  personOf(1005)!.perMinute! *= 2
  await button(page, '立即购买').click()
  await shown(page, '暂不支付').click()
  await expect(shown(page, '￥570')).toBeVisible()
  await button(page, '立即购买').click()
  await pay(page)
  await expect(shown(page, '使用专属卡')).toBeVisible()
  await expect(person(page, '剩余时间')).toContainText('1小时0分钟')
  expect(orderData.orders[0]).toMatchObject({ payPrice: 570 })
})

test('when another user signs in during the purchase, he sees the minutes on offer, too', async ({ page }) => {
  await startAs(page, 'buyer')
  await openProfessional(page, 1005, 1)
  await expect(shown(page, /￥142.50\/30分钟/)).toBeVisible()
  await clickWithEndedLogin(button(page, '立即购买'))
  await logIn(page, 'promoter')
  await expect(shown(page, /￥142.50\/30分钟/)).toBeVisible()
})

test('a call with an empty card offers to top it up; when the offers cannot be loaded, 重试 loads them', async ({
  page,
  sandbox,
}) => {
  consultCardFunds.money[1002] = 0
  await startAs(page, 'buyer')
  sandbox.next(consultancySkus, { code: 500, message: '暂时无法充值' })
  await openProfessional(page, 1003)
  await button(page, '语音咨询').click()
  await expect(page.getByText('剩余金额不足')).toBeVisible()
  await button(page, '重试').click()
  await expect(shown(page, '赠10元')).toBeVisible()
})

test('the person whom the owner of a shop has chosen for a new consultation service is there again when he returns to the form', async ({
  page,
}) => {
  const openForm = () => page.goto('/#/pages_invoice/publishConsultation/publishConsultation')
  const executor = page.locator('#field-executor').locator('visible=true').last()
  await startAs(page, 'owner')
  await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
  await expect(page.locator('uni-page[data-page="pages_first_one/AllHomeIndex/AllHomeIndex"]')).toBeVisible()
  await openForm()
  await executor.click()
  await shown(page, '陈嘉树').click()
  await expect(executor).toContainText('陈嘉树')
  await tapBackArrow(page)
  await expect(executor).toHaveCount(0)
  await openForm()
  await expect(executor).toContainText('陈嘉树')
})

test('a professional without a consultation service cannot be called; a refused review stays in its form', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await openProfessional(page, 1102)
  await expect(shown(page, '暂未开通咨询服务')).toBeVisible()
  await expect(button(page, '语音咨询')).toHaveCount(0)
  sandbox.next(productsSkus, { code: 200, data: [] })
  await openProfessional(page, 1103, 1)
  await expect(shown(page, '暂无规格')).toBeVisible()
  await expect(button(page, '立即购买')).toHaveCount(0)

  await setCallState(page, { billingIdBackup: 8101, showCommentPopup: true })
  await shown(page, '非常专业').click()
  await page.locator('.i-solid-star').locator('visible=true').nth(2).click()
  await shown(page, '其他').click()
  await shown(page, '费用不合理').click()
  await page.locator('textarea').locator('visible=true').fill('讲得太快')
  await button(page, '提交').click()
  await expect(page.getByText('通话不存在')).toBeVisible()
  callBillsAndReviews.bills.push({ id: 8101, caller: 1002 } as CallBill)
  await button(page, '提交').click()
  await expect(page.getByText('提交评论成功!')).toBeVisible()
  await expect(button(page, '提交')).toHaveCount(0)
  expect(callBillsAndReviews.reviews).toEqual([
    { star: 3, typeList: ['其他', '费用不合理'], reasonType: '其他,费用不合理', content: '讲得太快', relation: '8101' },
  ])
})

test('the list of professionals always fits the last filter, also when answers are late or refused', async ({
  page,
  sandbox,
}) => {
  for (const consultant of catalogue.consultants) consultant.city = '杭州市'
  await startAs(page)
  sandbox.next(consultCategory, { code: 500 })
  // The category in this address belongs to no tab.
  await page.goto('/#/pages_first_one/enquireSearchPage/enquireSearchPage?cardRelatesId=56')
  const all = ['程砚秋', '夏语冰', '顾行简', '安知鱼']
  await expect.poll(() => names(page)).toEqual(all)
  const field = page.locator('input').first()
  await field.fill('夏语冰')
  await field.press('Enter')
  await expect.poll(() => names(page)).toEqual(['夏语冰'])
  await field.fill('')
  await expect.poll(() => names(page)).toEqual(all)

  await page.goto('/#/pages_first_one/paidConsultationPage/paidConsultationPage')
  await expect(person(page, '周慕云')).toBeVisible()
  const answer = sandbox.hold(pageConsultService)
  await shown(page, '法律咨询').last().click()
  await shown(page, '心理咨询').last().click()
  answer()
  await page.waitForTimeout(200)
  await expect.poll(() => names(page)).toEqual(['许一诺', '何清欢', '陆星野'])

  await shown(page, '全部').click()
  await shown(page, '区域').click()
  await shown(page, '浙江省').click()
  await shown(page, '杭州市').click()
  await button(page, '确认').click()
  await shown(page, '杭州市').first().click()
  await button(page, '重置').click()
  await page.locator('.i-lucide-x').locator('visible=true').click()
  await page.locator('.list-end').locator('visible=true').scrollIntoViewIfNeeded()
  await expect.poll(() => sandbox.sent(pageConsultService).at(-1)).toMatchObject({ page: 2, cityCode: '330100' })
  await shown(page, '新发布').click()
  await expect.poll(() => sandbox.sent(pageConsultService).at(-1)).toMatchObject({ page: 1, cityCode: '330100' })
})

test('after sorting, the first row begins below the sort buttons, which stay where they were', async ({ page }) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_first_one/paidConsultationPage/paidConsultationPage')
  await expect(person(page, '周慕云')).toBeVisible()
  await page.locator('.rounded-card').locator('visible=true').last().scrollIntoViewIfNeeded()
  const price = shown(page, '价格')
  const top = async () => Math.round((await price.boundingBox())!.y)
  await expect.poll(top).toBeLessThan(200)
  const before = await top()
  await price.click()
  await page.waitForTimeout(500) // Wait a moment for the sorted list, because the sort buttons must not move when it appears.
  const first = page.locator('uni-button', { hasText: '立即咨询' }).first()
  await expect(async () => {
    expect((await first.boundingBox())!.y).toBeGreaterThan(before)
    expect(Math.abs((await top()) - before)).toBeLessThan(3)
  }).toPass()
})
