import { back, button, cashier } from './screen'
import type { Page } from '@playwright/test'
import { queryMyStore } from '@/api/basics'
import {
  type SharedCardClaim,
  cancelOrderById,
  myOrderListForPage,
  orderRefund,
  shareToFriend,
  tradeSuccess,
} from '@/api/orders/order'
import { storeTransferred } from '@/api/shop/shop'
import { type NewComment, createWorkComment, deleteUrl } from '@/api/works/works'
import { minuteCards } from '../../sandbox/consult/consultCards'
import { cashier as wechat } from '../../sandbox/orders/cashier'
import { makeOrder, setOrderState, trade } from '../../sandbox/orders/orders'
import { expect, startAs, test } from './fixture'
import { switchUser, logInByMobile, sharedLink } from './friend'
import { loseAnswer } from './prepare'

const shown = (page: Page, text: string) => page.getByText(text, { exact: true }).locator('visible=true')
const confirm = (page: Page) => shown(page, '确认').last().click()
/** The card of an order in the list, by its product. */
const card = (page: Page, title: string) =>
  page.locator('.rounded-card', { hasText: title }).locator('visible=true').first()

test('25 jobs on two open lists: paid, deleted and cancelled, each stays once and in its state', async ({
  page,
  sandbox,
}) => {
  trade.orders = Array.from({ length: 25 }, (_, index) => {
    const order = makeOrder(1002, 5010, 1, { orderStatus: index === 1 ? 110 : 100, businessType: 3 })
    order.orderDetail[0]!.productTitle = `订单${index + 1}号`
    return order
  })
  await startAs(page, 'buyer')
  await page.goto('/#/pages_invoice/professional/index/index?tabIndex=4')
  await expect(shown(page, '订单1号')).toBeVisible()
  await page.goto('/#/pages_invoice/myOrderPage/myOrderPage?type=1')
  await expect(shown(page, '平台订单')).toBeVisible()
  await shown(page, '订单1号').click()
  await expect(page).toHaveURL(/orderDetail/)
  await button(page, '继续付款').click()
  await cashier(page, '确认支付')
  await expect(shown(page, '待发货').first()).toBeVisible()
  await back(page)
  await expect(shown(page, '订单1号')).toHaveCount(0) // it awaits no payment any more
  await back(page)
  await expect(card(page, '订单1号')).toContainText('待发货')

  // an action that is not answered yet does not swallow the next one
  const answer = sandbox.hold(cancelOrderById)
  await card(page, '订单3号').locator('uni-button', { hasText: '取消订单' }).click()
  await confirm(page)
  await card(page, '订单2号').locator('uni-button', { hasText: '删除订单' }).click()
  await confirm(page)
  await expect(shown(page, '订单2号')).toHaveCount(0)
  answer()
  await expect(card(page, '订单3号')).toContainText('已取消')

  // the answer to a tab that one has left comes last
  const late = sandbox.hold(myOrderListForPage)
  await shown(page, '待付款').first().click()
  await shown(page, '全部').click()
  late()
  await expect(card(page, '订单1号')).toContainText('待发货')
  await expect(async () => {
    await page
      .getByText(/^订单\d+号$/)
      .locator('visible=true')
      .last()
      .scrollIntoViewIfNeeded()
    await expect(shown(page, '订单25号')).toBeVisible({ timeout: 300 })
  }).toPass()
  const titles = await page
    .getByText(/^订单\d+号$/)
    .locator('visible=true')
    .allTextContents()
  expect(titles).toHaveLength(24)
  expect(new Set(titles).size).toBe(24)
})

test('an order that was cancelled on another phone says so once one acts on it', async ({ page }) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_invoice/myOrderPage/myOrderPage')
  await expect(button(page, '取消订单')).toBeVisible()
  const order = trade.orders.find(({ userId }) => userId === 1002)
  setOrderState(order!, 110)
  await button(page, '取消订单').click()
  await confirm(page)
  await expect(page.getByText('不能进行此操作')).toBeVisible()
  await expect(card(page, order!.orderDetail[0]!.productTitle)).toContainText('已取消')
})

test('what is paid and not confirmed yet cannot be cancelled', async ({ page, sandbox }) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_invoice/myOrderPage/myOrderPage?type=1')
  sandbox.next(wechat, { code: 200 }) // it has the money, and the platform has not heard of it
  await button(page, '继续付款').click()
  await cashier(page, '确认支付')
  const confirming = page.getByText('支付结果确认中，请在订单中查看')
  await expect(confirming).toBeVisible()
  await expect(confirming).toBeHidden()
  await button(page, '取消订单').click()
  await confirm(page)
  await expect(confirming).toBeVisible()
  expect(sandbox.sent(cancelOrderById)).toEqual([])
})

test('a refund is asked for with all it needs, once, and taken back', async ({ page, sandbox }) => {
  const order = trade.orders[1]!
  order.orderDetail[0]!.productTitle = '全场立减50%'
  await startAs(page, 'buyer')
  await page.goto('/#/pages_invoice/myOrderPage/myOrderPage')
  await card(page, '全场立减50%').locator('uni-button', { hasText: '退款' }).click()
  await expect(page).toHaveURL(/refundRequest/)
  await expect(shown(page, '全场立减50%')).toBeVisible()
  await button(page, '提交申请').click()
  await expect(page.getByText('请选择收货状态')).toBeVisible()
  await shown(page, '点击选择收货状态').click()
  await shown(page, '未收到货').click()
  await shown(page, '点击选择申请原因').click()
  await shown(page, '不想要了').click()
  await page.locator('textarea').locator('visible=true').fill('计划有变')
  await loseAnswer(page, orderRefund)
  await button(page, '提交申请').click()
  await expect(page.getByText('网络错误，请稍后重试')).toBeVisible()
  await expect(page.getByText('网络错误，请稍后重试')).toBeHidden()
  await button(page, '提交申请').click() // it has been filed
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

test('a link to a consultation says whom it calls and what pays for it, and calls only when one agrees', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto(
    '/#/pages_invoice/trtc/index?userID=1002&type=2&callUserID=1004&cardNo=ZX3001&cardId=3001&token=stranger',
  )
  await expect(shown(page, '视频咨询').last()).toBeVisible()
  await expect(page.getByText(/^\d+小时|^\d+分钟/)).toBeVisible()
  await expect(page.locator('iframe')).toHaveCount(0)
  await button(page, '开始咨询').click()
  await expect(page.locator('iframe')).toHaveAttribute(
    'src',
    `${sandbox.origin}/trtc/trtc?userID=1002&type=2&callUserID=1004&cardNo=ZX3001&cardId=3001&token=buyer`,
  )

  await page.goto('/#/pages_invoice/myOrderPage/myOrderPage?consult=true')
  await shown(page, '视频咨询').first().click()
  await confirm(page)
  await expect(page.locator('iframe').last()).toBeVisible() // it has been agreed to
})

test('a bank transfer is reported once the shop is known', async ({ page, sandbox }) => {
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

test.describe('a card of minutes for a friend', () => {
  test.beforeEach(async ({ page }) => {
    await page.context().grantPermissions(['clipboard-read', 'clipboard-write'])
    await startAs(page, 'buyer')
    await page.goto('/#/pages_invoice/myOrderPage/myOrderPage?consult=1')
    const share = page.getByText('分享给朋友使用').locator('visible=true')
    await share.first().click()
    await shown(page, '自定义时间').click()
    await page.locator('.wd-input-number input').first().fill('120')
    await page.locator('.i-lucide-x').locator('visible=true').last().click()
    await share.nth(2).click() // this one is empty: there is no part to give
    await shown(page, '自定义时间').click()
    await expect(page.getByText('时间卡余额不足')).toBeVisible()
    await page.locator('.i-lucide-x').locator('visible=true').last().click()
    await share.nth(1).click() // this one holds 30
    await button(page, '立即分享').click()
    await expect(page.getByText(/分享成功|链接已复制/)).toBeVisible()
  })

  test('who is signed in is asked; nobody gets it twice', async ({ page, sandbox }) => {
    const link = await sharedLink(page)
    await switchUser(page, 'owner')
    await page.goto(link)
    await expect(page.getByText('领取咨询卡')).toBeVisible()
    expect(sandbox.sent(shareToFriend)).toEqual([])
    await confirm(page)
    await expect(page.getByText('领取成功')).toBeVisible()
    await expect(page.getByText('来自好友(沈青禾)的分享')).toBeVisible()
    expect(sandbox.sent<SharedCardClaim>(shareToFriend)).toMatchObject([{ customTime: 30, cardNo: 'ZX3002' }])
    expect(minuteCards.cards[0]).toMatchObject({ holder: 1003, left: 30 })
    await page.reload()
    await confirm(page)
    await expect(page.getByText('该分享已被领取')).toBeVisible()
  })

  test('who is signed out gets it with the login', async ({ page }) => {
    const link = await sharedLink(page)
    await switchUser(page, '')
    await page.goto(link)
    await logInByMobile(page, '13800000003')
    await expect(page.getByText('领取成功')).toBeVisible()
    await expect(page.getByText('来自好友(沈青禾)的分享')).toBeVisible()
  })
})

test('an order is received and reviewed once, and the list of jobs below knows', async ({ page, sandbox }) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_invoice/professional/index/index?tabIndex=4')
  await shown(page, '高级产品经理').click()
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
  await expect(shown(page, '已完成').first()).toBeVisible()
  expect(sandbox.sent<NewComment>(createWorkComment)).toMatchObject([{ content: '推荐得很准', star: 5 }])
  await back(page)
  await expect(card(page, '高级产品经理')).toContainText('已完成')
})

test('who has sold an order cannot confirm it for its buyer', async ({ page }) => {
  const order = makeOrder(1002, 5010, 1, { orderStatus: 210 })
  trade.orders.unshift(order)
  await startAs(page, 'owner')
  await page.goto(`/#/pages_invoice/orderDetail/orderDetail?orderId=${order.orderId}`)
  await expect(shown(page, '订单信息')).toBeVisible()
  await expect(button(page, '确认')).toHaveCount(0)
})

test('of two products each opens by itself, and is reviewed once; the last review closes the trade, or a later tap', async ({
  page,
  sandbox,
}) => {
  const order = makeOrder(1002, 5080, 1, { orderStatus: 220 })
  const [first] = order.orderDetail
  order.orderDetail.push({ ...first!, productId: 509, skuId: 5090, productTitle: '第二件' })
  trade.orders.unshift(order)
  await startAs(page, 'buyer')
  await page.goto(`/#/pages_invoice/orderDetail/orderDetail?orderId=${order.orderId}`)
  await shown(page, '第二件').click()
  await expect(page).toHaveURL(/preview\/preview\?.*buyId=509/)
  await back(page)
  await button(page, '立即评价').click()
  await expect(page).toHaveURL(/commentCenter/)
  const review = async (left: number) => {
    await expect(shown(page, '立即评价')).toHaveCount(left)
    await shown(page, '立即评价').first().click()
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
  await back(page)
  await expect(shown(page, '立即评价')).toHaveCount(0)
  await button(page, '完成订单').first().click()
  await expect(page.getByText('订单还未完成，请再次提交')).toBeVisible()
  await button(page, '提交').click()
  await expect(page).toHaveURL(/commentCenter/)
  await expect(shown(page, '完成订单')).toHaveCount(0)
  expect(order.orderStatus).toBe(230)
  expect(sandbox.sent(createWorkComment)).toHaveLength(2)
})

test('minutes of a professional are bought again from the card', async ({ page }) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_invoice/myOrderPage/myOrderPage')
  await shown(page, '咨询卡').click()
  await shown(page, '充值').first().click()
  await shown(page, '30分钟').click()
  await page.locator('uni-button', { hasText: '立即购买' }).locator('visible=true').last().click()
  await expect(page).toHaveURL(/preview\/verify/)
  await expect(shown(page, '30分钟')).toBeVisible()
})

test.describe('the draft of a review', () => {
  const [first, second] = [9005, 9012] // both hold product 508
  const picture = '/files/goods/poster-sand.png'
  const draft = { star: 4, content: '批改很细', files: picture, relation: first, target: 508, type: 21 }
  const review = (page: Page, orderId: number, productId = 508) =>
    page.goto(`/#/pages_invoice/commentPage/commentPage?orderId=${orderId}&productId=${productId}`)
  const kept = (page: Page) => page.evaluate(() => localStorage.getItem('draft:orderComment:1002'))
  const text = (page: Page) => page.locator('textarea').locator('visible=true')

  test.beforeEach(async ({ page }) => {
    await startAs(page, 'buyer')
    await page.addInitScript(text => {
      if (self === top && !sessionStorage.getItem('begun')) localStorage.setItem('draft:orderComment:1002', text)
      sessionStorage.setItem('begun', '1')
    }, JSON.stringify(draft))
    await page.goto('/#/pages_invoice/myOrderPage/myOrderPage')
    await expect(shown(page, '劳动仲裁全程代理')).toBeVisible()
  })

  test('serves another order of the product, which is the one that is reviewed', async ({ page, sandbox }) => {
    await review(page, second)
    await expect(text(page)).toHaveValue('批改很细')
    sandbox.next(createWorkComment, { code: 500, message: '评论失败' })
    await button(page, '提交').click()
    await expect(page.getByText('评论失败')).toBeVisible()
    expect(await kept(page)).toContain('批改很细')
    await button(page, '提交').click()
    await expect(page).toHaveURL(/myOrderPage/)
    expect(sandbox.sent<NewComment>(createWorkComment).at(-1)).toMatchObject({ relation: String(second), star: 4 })
    expect(await kept(page)).toBeNull()
  })

  test('an answer that comes after one has left closes no other page', async ({ page, sandbox }) => {
    await button(page, '立即评价').click()
    await expect(page).toHaveURL(/commentPage/)
    const answer = sandbox.hold(createWorkComment)
    await button(page, '提交').click()
    await back(page)
    await expect(page).toHaveURL(/myOrderPage/)
    answer()
    await expect(page.getByText('发表成功')).toBeVisible()
    await expect(page.getByText('发表成功')).toBeHidden()
    await expect(page).toHaveURL(/myOrderPage/)
  })

  test('stays after a lost answer; the order can be closed although the platform takes no second review', async ({
    page,
    sandbox,
  }) => {
    await review(page, second)
    await loseAnswer(page, createWorkComment)
    await button(page, '提交').click()
    await expect(page.getByText('网络错误')).toBeVisible()
    await page.reload()
    await expect(text(page)).toHaveValue('批改很细')
    await button(page, '提交').click()
    await expect(shown(page, '您已经评价过了，是否直接完成订单？')).toBeVisible()
    await confirm(page)
    await expect.poll(() => sandbox.sent(tradeSuccess)).toHaveLength(1)
    expect(await kept(page)).toBeNull()
  })

  test('stays when another product is reviewed', async ({ page }) => {
    await review(page, second, 510)
    await expect(text(page)).toHaveValue('')
    await text(page).fill('写到一半')
    await page.reload()
    await expect(text(page)).toHaveValue('写到一半')
    await button(page, '提交').click()
    await expect(page).not.toHaveURL(/commentPage/) // a phone that began anew has no list below
    expect(await kept(page)).toContain('批改很细')
  })

  test('keeps its picture when a change is not saved', async ({ page, sandbox }) => {
    await review(page, first)
    await page.locator('.i-lucide-x').locator('visible=true').first().click()
    await back(page)
    await expect(page.getByText('要不要先存个草稿')).toBeVisible()
    await button(page, '不保存').click()
    await expect(page).toHaveURL(/myOrderPage/)
    expect(await kept(page)).toContain(picture)
    expect(sandbox.sent(deleteUrl)).toEqual([])
  })
})
