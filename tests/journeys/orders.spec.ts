import { tapBackArrow, button, tapPaymentButton } from './screen'
import type { Page } from '@playwright/test'
import { queryMyStore } from '@/api/basics'
import {
  type SharedMinutesCard,
  cancelOrderById,
  myOrderListForPage,
  orderRefund,
  shareToFriend,
  tradeSuccess,
} from '@/api/orders/order'
import { storeTransferred } from '@/api/shop/shop'
import { type NewComment, createWorkComment, deleteUrl } from '@/api/works/works'
import { minuteCards } from '../../sandbox/consult/consultCards'
import { paymentConfirmationEndpoint as paymentEndpoint } from '../../sandbox/orders/cashier'
import { makeOrder, setOrderState, orderData } from '../../sandbox/orders/orders'
import { expect, startAs, test } from './fixture'
import { switchUser, logInByMobile, readSharedLink } from './friend'
import { loseNextAnswer } from './prepare'

const visibleTexts = (page: Page, text: string) => page.getByText(text, { exact: true }).locator('visible=true')
const confirm = (page: Page) => visibleTexts(page, '确认').last().click()
/** Finds a purchase in the list of orders by the title of its product. */
const card = (page: Page, title: string) =>
  page.locator('.rounded-card', { hasText: title }).locator('visible=true').first()

test('paying, deleting and cancelling orders shows in both open lists, and scrolling shows each order once', async ({
  page,
  sandbox,
}) => {
  orderData.orders = Array.from({ length: 25 }, (_, index) => {
    const order = makeOrder(1002, 5010, 1, { orderStatus: index === 1 ? 110 : 100, businessType: 3 })
    order.orderDetail[0]!.productTitle = `订单${index + 1}号`
    return order
  })
  await startAs(page, 'buyer')
  await page.goto('/#/pages_invoice/professional/index/index?tabIndex=4')
  await expect(visibleTexts(page, '订单1号')).toBeVisible()
  await page.goto('/#/pages_invoice/myOrderPage/myOrderPage?type=1')
  await expect(visibleTexts(page, '平台订单')).toBeVisible()
  await visibleTexts(page, '订单1号').click()
  await expect(page).toHaveURL(/orderDetail/)
  await button(page, '继续付款').click()
  await tapPaymentButton(page, '确认支付')
  await expect(visibleTexts(page, '待发货').first()).toBeVisible()
  await tapBackArrow(page)
  await expect(visibleTexts(page, '订单1号')).toHaveCount(0) // The purchase is paid, so it disappears from the list of unpaid orders.
  await tapBackArrow(page)
  await expect(card(page, '订单1号')).toContainText('待发货')

  // While one action waits for its answer, the user can start the next one.
  const releaseCancellation = sandbox.hold(cancelOrderById)
  await card(page, '订单3号').locator('uni-button', { hasText: '取消订单' }).click()
  await confirm(page)
  await card(page, '订单2号').locator('uni-button', { hasText: '删除订单' }).click()
  await confirm(page)
  await expect(visibleTexts(page, '订单2号')).toHaveCount(0)
  releaseCancellation()
  await expect(card(page, '订单3号')).toContainText('已取消')

  // The answer for 待付款 arrives after the user has returned to 全部. It must not replace the list.
  const releaseUnpaidOrders = sandbox.hold(myOrderListForPage)
  await visibleTexts(page, '待付款').first().click()
  await visibleTexts(page, '全部').click()
  releaseUnpaidOrders()
  await expect(card(page, '订单1号')).toContainText('待发货')
  await expect(async () => {
    await page
      .getByText(/^订单\d+号$/)
      .locator('visible=true')
      .last()
      .scrollIntoViewIfNeeded()
    await expect(visibleTexts(page, '订单25号')).toBeVisible({ timeout: 300 })
  }).toPass()
  const titles = await page
    .getByText(/^订单\d+号$/)
    .locator('visible=true')
    .allTextContents()
  expect(titles).toHaveLength(24)
  expect(new Set(titles).size).toBe(24)
})

for (const [name, action, message] of [
  ['cancelling', '取消订单', '不能进行此操作'],
  ['paying', '继续付款', '订单已取消'],
] as const)
  test(`${name} an order that was already cancelled on another phone reports this and shows the new state`, async ({
    page,
  }) => {
    await startAs(page, 'buyer')
    await page.goto('/#/pages_invoice/myOrderPage/myOrderPage')
    await expect(button(page, action)).toBeVisible()
    const order = orderData.orders.find(({ userId }) => userId === 1002)
    setOrderState(order!, 110)
    await button(page, action).click()
    if (name === 'cancelling') await confirm(page)
    await expect(page.getByText(message)).toBeVisible()
    await expect(card(page, order!.orderDetail[0]!.productTitle)).toContainText('已取消')
  })

test('an order whose payment is still being confirmed cannot be cancelled', async ({ page, sandbox }) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_invoice/myOrderPage/myOrderPage?type=1')
  sandbox.next(paymentEndpoint, { code: 200 }) // WeChat has received the money, but the platform has not confirmed the payment yet.
  await button(page, '继续付款').click()
  await tapPaymentButton(page, '确认支付')
  const confirming = page.getByText('支付结果确认中，请在订单中查看')
  await expect(confirming).toBeVisible()
  await expect(confirming).toBeHidden()
  await button(page, '取消订单').click()
  await confirm(page)
  await expect(confirming).toBeVisible()
  expect(sandbox.sent(cancelOrderById)).toEqual([])
})

test('a refund is requested only once, even after a lost answer, and can be cancelled', async ({ page, sandbox }) => {
  const order = orderData.orders[1]!
  order.orderDetail[0]!.productTitle = '全场立减50%'
  await startAs(page, 'buyer')
  await page.goto('/#/pages_invoice/myOrderPage/myOrderPage')
  await card(page, '全场立减50%').locator('uni-button', { hasText: '退款' }).click()
  await expect(page).toHaveURL(/refundRequest/)
  await expect(visibleTexts(page, '全场立减50%')).toBeVisible()
  await button(page, '提交申请').click()
  await expect(page.getByText('请选择收货状态')).toBeVisible()
  await visibleTexts(page, '点击选择收货状态').click()
  await visibleTexts(page, '未收到货').click()
  await visibleTexts(page, '点击选择申请原因').click()
  await visibleTexts(page, '不想要了').click()
  await page.locator('textarea').locator('visible=true').fill('计划有变')
  await loseNextAnswer(page, orderRefund)
  await button(page, '提交申请').click()
  await expect(page.getByText('网络错误，请稍后重试')).toBeVisible()
  await expect(page.getByText('网络错误，请稍后重试')).toBeHidden()
  await button(page, '提交申请').click() // The platform has received the first request for a refund, so this tap sends no second one.
  await expect(card(page, '全场立减50%')).toContainText('退款中')
  expect(sandbox.sent(orderRefund)).toHaveLength(1)
  expect(order).toMatchObject({
    orderStatus: 300,
    applyRefundAmount: 3200,
    refundReason: '不想要了',
    tel: '13800000002',
  })
  await card(page, '全场立减50%').locator('uni-button', { hasText: '取消退款' }).click()
  await confirm(page)
  await expect(card(page, '全场立减50%')).toContainText('待发货')
})

test('a link to a video consultation shows how many minutes are left, and calls only after the user agrees', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto(
    '/#/pages_invoice/trtc/index?userID=1002&type=2&callUserID=1004&cardNo=ZX3001&cardId=3001&token=stranger',
  )
  await expect(visibleTexts(page, '视频咨询').last()).toBeVisible()
  await expect(page.getByText(/^\d+小时|^\d+分钟/)).toBeVisible()
  await expect(page.locator('iframe')).toHaveCount(0)
  await button(page, '开始咨询').click()
  await expect(page.locator('iframe')).toHaveAttribute(
    'src',
    `${sandbox.origin}/trtc/trtc?userID=1002&type=2&callUserID=1004&cardNo=ZX3001&cardId=3001&token=buyer`,
  )

  await page.goto('/#/pages_invoice/myOrderPage/myOrderPage?consult=true')
  await visibleTexts(page, '视频咨询').first().click()
  await confirm(page)
  await expect(page.locator('iframe').last()).toBeVisible() // The video call starts, because the user has just agreed to it.
})

test('a bank transfer is not reported while the shop fails to load; the next tap reports it once', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'owner')
  await page.goto('/#/pages_invoice/myOrderPage/myOrderPage')
  await button(page, '对公转账').click()
  sandbox.next(queryMyStore, { code: 500, message: '系统繁忙' })
  await button(page, '已转账').click()
  await expect(page.getByText('获取小店信息失败')).toBeVisible()
  await button(page, '已转账').click()
  await expect(page).toHaveURL(/shopStatus\?status=1&storeId=301/)
  expect(sandbox.sent(storeTransferred)).toHaveLength(1)
})

test.describe('a consultation card shared with a friend', () => {
  test.beforeEach(async ({ page }) => {
    await page.context().grantPermissions(['clipboard-read', 'clipboard-write'])
    await startAs(page, 'buyer')
    await page.goto('/#/pages_invoice/myOrderPage/myOrderPage?consult=1')
    const share = page.getByText('分享给朋友使用').locator('visible=true')
    await share.first().click()
    await visibleTexts(page, '自定义时间').click()
    await page.locator('.wd-input-number input').first().fill('120')
    await page.locator('.i-lucide-x').locator('visible=true').last().click()
    await share.nth(2).click() // The third consultation card has no minutes left to share.
    await visibleTexts(page, '自定义时间').click()
    await expect(page.getByText('时间卡余额不足')).toBeVisible()
    await page.locator('.i-lucide-x').locator('visible=true').last().click()
    await share.nth(1).click() // The second consultation card has 30 minutes left to share.
    await button(page, '立即分享').click()
    await expect(page.getByText(/分享成功|链接已复制/)).toBeVisible()
  })

  test('a friend who is signed in is asked first, and cannot receive the minutes twice', async ({ page, sandbox }) => {
    const link = await readSharedLink(page)
    await switchUser(page, 'owner')
    await page.goto(link)
    await expect(page.getByText('领取咨询卡')).toBeVisible()
    expect(sandbox.sent(shareToFriend)).toEqual([])
    await confirm(page)
    await expect(page.getByText('领取成功')).toBeVisible()
    await expect(page.getByText('来自好友(沈青禾)的分享')).toBeVisible()
    expect(sandbox.sent<SharedMinutesCard>(shareToFriend)).toMatchObject([{ customTime: 30, cardNo: 'ZX3002' }])
    expect(minuteCards.cards[0]).toMatchObject({ holder: 1003, left: 30 })
    await page.reload()
    await confirm(page)
    await expect(page.getByText('该分享已被领取')).toBeVisible()
  })

  test('a friend who is signed out receives the minutes after logging in', async ({ page }) => {
    const link = await readSharedLink(page)
    await switchUser(page, '')
    await page.goto(link)
    await logInByMobile(page, '13800000003')
    await expect(page.getByText('领取成功')).toBeVisible()
    await expect(page.getByText('来自好友(沈青禾)的分享')).toBeVisible()
  })
})

test('a buyer completes an order and sends one review, even if the first attempt fails, and the list below shows the order as completed', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_invoice/professional/index/index?tabIndex=4')
  await visibleTexts(page, '高级产品经理').click()
  await expect(page).toHaveURL(/orderDetail/)
  await button(page, '确认完成').click()
  await confirm(page)
  await expect(page).toHaveURL(/commentPage/)
  await page.locator('textarea').locator('visible=true').fill('推荐得很准')
  sandbox.next(tradeSuccess, { code: 500, message: '系统繁忙' })
  await button(page, '提交').click()
  await expect(page.getByText('系统繁忙')).toBeVisible()
  await button(page, '提交').click()
  await expect(page).toHaveURL(/orderDetail/)
  await expect(visibleTexts(page, '已完成').first()).toBeVisible()
  expect(sandbox.sent<NewComment>(createWorkComment)).toMatchObject([{ content: '推荐得很准', star: 5 }])
  await tapBackArrow(page)
  await expect(card(page, '高级产品经理')).toContainText('已完成')
})

test("the seller of an order cannot confirm it in the buyer's place", async ({ page }) => {
  const order = makeOrder(1002, 5010, 1, { orderStatus: 210 })
  orderData.orders.unshift(order)
  await startAs(page, 'owner')
  await page.goto(`/#/pages_invoice/orderDetail/orderDetail?orderId=${order.orderId}`)
  await expect(visibleTexts(page, '订单信息')).toBeVisible()
  await expect(button(page, '确认')).toHaveCount(0)
})

test('an order of two products is completed by the second review, or by 完成订单 if that fails', async ({
  page,
  sandbox,
}) => {
  const order = makeOrder(1002, 5080, 1, { orderStatus: 220 })
  const [first] = order.orderDetail
  order.orderDetail.push({ ...first!, productId: 509, skuId: 5090, productTitle: '第二件' })
  orderData.orders.unshift(order)
  await startAs(page, 'buyer')
  await page.goto(`/#/pages_invoice/orderDetail/orderDetail?orderId=${order.orderId}`)
  await visibleTexts(page, '第二件').click()
  await expect(page).toHaveURL(/preview\/preview\?.*buyId=509/)
  await tapBackArrow(page)
  await button(page, '立即评价').click()
  await expect(page).toHaveURL(/commentCenter/)
  const review = async (unreviewed: number) => {
    await expect(visibleTexts(page, '立即评价')).toHaveCount(unreviewed)
    await visibleTexts(page, '立即评价').first().click()
    await expect(page).toHaveURL(/commentPage/)
  }
  await review(2)
  await button(page, '提交').click()
  await expect(page).toHaveURL(/commentCenter/)
  expect(order.orderStatus).toBe(220)
  await expect(button(page, '完成订单')).toHaveCount(0)
  await review(1)
  sandbox.next(tradeSuccess, { code: 500, message: '系统繁忙' })
  await button(page, '提交').click()
  await expect(page.getByText('系统繁忙')).toBeVisible()
  await tapBackArrow(page)
  await expect(visibleTexts(page, '立即评价')).toHaveCount(0)
  await button(page, '完成订单').first().click()
  await expect(page.getByText('订单还未完成，请再次提交')).toBeVisible()
  await button(page, '提交').click()
  await expect(page).toHaveURL(/commentCenter/)
  await expect(visibleTexts(page, '完成订单')).toHaveCount(0)
  expect(order.orderStatus).toBe(230)
  expect(sandbox.sent(createWorkComment)).toHaveLength(2)
})

test('a buyer tops up the minutes for a professional from the consultation card', async ({ page }) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_invoice/myOrderPage/myOrderPage')
  await visibleTexts(page, '咨询卡').click()
  await visibleTexts(page, '充值').first().click()
  await visibleTexts(page, '30分钟').click()
  await page.locator('uni-button', { hasText: '立即购买' }).locator('visible=true').last().click()
  await expect(page).toHaveURL(/preview\/verify/)
  await expect(visibleTexts(page, '30分钟')).toBeVisible()
})

test.describe('drafts of reviews', () => {
  const [first, second] = [9005, 9012] // Two purchases that both contain product 508.
  const picture = '/files/goods/poster-sand.png'
  const draft = { star: 4, content: '批改很细', files: picture, relation: first, target: 508, type: 21 }
  const review = (page: Page, orderId: number, productId = 508) =>
    page.goto(`/#/pages_invoice/commentPage/commentPage?orderId=${orderId}&productId=${productId}`)
  const storedDraft = (page: Page) => page.evaluate(() => localStorage.getItem('draft:orderComment:1002'))
  const reviewText = (page: Page) => page.locator('textarea').locator('visible=true')

  test.beforeEach(async ({ page }) => {
    await startAs(page, 'buyer')
    await page.addInitScript(text => {
      if (self === top && !sessionStorage.getItem('begun')) localStorage.setItem('draft:orderComment:1002', text)
      sessionStorage.setItem('begun', '1')
    }, JSON.stringify(draft))
    await page.goto('/#/pages_invoice/myOrderPage/myOrderPage')
    await expect(visibleTexts(page, '劳动仲裁全程代理')).toBeVisible()
  })

  test('the draft of a review also appears for another order of the same product, and the review is saved for that order', async ({
    page,
    sandbox,
  }) => {
    await review(page, second)
    await expect(reviewText(page)).toHaveValue('批改很细')
    sandbox.next(createWorkComment, { code: 500, message: '评论失败' })
    await button(page, '提交').click()
    await expect(page.getByText('评论失败')).toBeVisible()
    expect(await storedDraft(page)).toContain('批改很细')
    await button(page, '提交').click()
    await expect(page).toHaveURL(/myOrderPage/)
    expect(sandbox.sent<NewComment>(createWorkComment).at(-1)).toMatchObject({ relation: String(second), star: 4 })
    expect(await storedDraft(page)).toBeNull()
  })

  test('an answer that arrives after the user has left the review closes no other page', async ({ page, sandbox }) => {
    await button(page, '立即评价').click()
    await expect(page).toHaveURL(/commentPage/)
    const answer = sandbox.hold(createWorkComment)
    await button(page, '提交').click()
    await tapBackArrow(page)
    await expect(page).toHaveURL(/myOrderPage/)
    answer()
    await expect(page.getByText('发表成功')).toBeVisible()
    await expect(page.getByText('发表成功')).toBeHidden()
    await expect(page).toHaveURL(/myOrderPage/)
  })

  test('the draft of a review stays after a lost answer, and the order can be completed although the platform refuses a second review', async ({
    page,
    sandbox,
  }) => {
    await review(page, second)
    await loseNextAnswer(page, createWorkComment)
    await button(page, '提交').click()
    await expect(page.getByText('网络错误')).toBeVisible()
    await page.reload()
    await expect(reviewText(page)).toHaveValue('批改很细')
    await button(page, '提交').click()
    await expect(visibleTexts(page, '您已经评价过了，是否直接完成订单？')).toBeVisible()
    await confirm(page)
    await expect.poll(() => sandbox.sent(tradeSuccess)).toHaveLength(1)
    expect(await storedDraft(page)).toBeNull()
  })

  test('the draft of a review stays when the user reviews another product', async ({ page }) => {
    await review(page, second, 510)
    await expect(reviewText(page)).toHaveValue('')
    await reviewText(page).fill('写到一半')
    await page.reload()
    await expect(reviewText(page)).toHaveValue('写到一半')
    await button(page, '提交').click()
    await expect(page).not.toHaveURL(/commentPage/) // after the reload, no list of orders lies below the review, but the app still leaves the review
    expect(await storedDraft(page)).toContain('批改很细')
  })

  test('the draft of a review keeps its picture when the user removes the picture and then taps 不保存', async ({
    page,
    sandbox,
  }) => {
    await review(page, first)
    await page.locator('.i-lucide-x').locator('visible=true').first().click()
    await tapBackArrow(page)
    await expect(page.getByText('要不要先存个草稿')).toBeVisible()
    await button(page, '不保存').click()
    await expect(page).toHaveURL(/myOrderPage/)
    expect(await storedDraft(page)).toContain(picture)
    expect(sandbox.sent(deleteUrl)).toEqual([])
  })
})
