import { tapBackArrow, button, tapPaymentButton, waitForPrice, visibleText } from './screen'
import type { Page } from '@playwright/test'
import { orderPayment, payOrderQuery } from '@/api/basics'
import { confirmDelivery, pageOrderList } from '@/api/jobs'
import { detail, productPlacardImage, productQrCode } from '@/api/shop/product'
import {
  type SmOrderRequest,
  findPageCommentsByTarget,
  getSmOrderDiscount,
  myDefaultAddress,
  productAddSmOrder,
} from '@/api/shopping/shopping'
import { accountStore } from '../../sandbox/accounts'
import { addressBooks } from '../../sandbox/account/addresses'
import { serviceOf } from '../../sandbox/shopping/catalogue'
import { orderData } from '../../sandbox/orders/orders'
import { createPlatformOrder } from '../../sandbox/orders/platformOrder'
import { checkoutPageSampleData } from '@/areas/shopping/samples'
import { expect, startAs, test } from './fixture'
import { loseNextAnswer, fillStorage } from './prepare'

/** Opens the checkout as the app does when a buyer repeats an order. */
async function toCheckout(page: Page, productId: number) {
  await page.goto(`/#/pages_potential_stores/preview/preview?buyId=${productId}&type=21&shareId=0&isBuyShop=true`)
  await expect(page.getByText('购买数量')).toBeVisible()
  await button(page, '立即购买').click()
  await expect(page).toHaveURL(/preview\/verify/)
}

test('a buyer chooses options and a red packet and pays, and the order contains exactly what was chosen', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_potential_stores/preview/preview?buyId=501&type=21&code=YD1005')
  await button(page, '立即购买').click()
  await page.getByText('房屋租赁合同').click()
  await page.getByText('加急4小时').click()
  await button(page, '立即购买').click()
  await expect(page.getByText('库存不足')).toBeVisible() // the seller does not offer this combination
  await page.getByText('劳动合同').click()
  await button(page, '立即购买').click()

  await expect(page.getByText('￥399.00').last()).toBeVisible()
  await page.locator('input[type=number]').locator('visible=true').first().fill('9')
  await page.locator('input[type=number]').locator('visible=true').first().blur()
  await expect(page.getByText('购买数量不能大于库存')).toBeVisible()
  await expect(page.getByText('￥1197.00').last()).toBeVisible()
  await page.getByText('个可用').click()
  await page.getByText('满1000元可用').click()
  await button(page, '确定').click()
  await expect(page.getByText('￥1097.00').last()).toBeVisible() // 3 pieces for ￥399 each, minus ￥100
  await page
    .locator('input[placeholder="请输入您的联系电话"]')
    .or(page.locator('.uni-input-input[type=number]'))
    .last()
    .fill('13800000002')
  await button(page, '提交订单').click()
  await tapPaymentButton(page, '确认支付')
  await expect(page).toHaveURL(/preview\/result\?flag=true/)
  await expect(page.getByText('￥1097.00')).toBeVisible()
  expect(orderData.orders[0]).toMatchObject({
    orderStatus: 200,
    payPrice: 1097,
    redPacketId: 62,
    orderDetail: [{ skuId: 5011, quantity: 3, buyerDeliveryMethodContact: '13800000002' }],
  })
  expect(sandbox.sent(productAddSmOrder)).toHaveLength(1)
  await button(page, '查看详情').click()
  await tapBackArrow(page)
  await expect(button(page, '立即购买')).toBeVisible()
  await expect(page.getByText('购买数量')).toBeHidden()
})

const unpaidAnswer = { code: 4002, message: '订单未支付' }
const email = (page: Page) => page.locator('input').locator('visible=true').nth(1)

test('a product that is no longer sold says so, and offers no retry', async ({ page, sandbox }) => {
  await startAs(page, 'buyer')
  sandbox.next(detail, { code: 4005, message: '商品已下架' })
  await page.goto('/#/pages_potential_stores/preview/preview?buyId=501&type=21')
  await expect(page.getByText('抱歉,该商品已下架')).toBeVisible()
  await expect(button(page, '重试')).toHaveCount(0)
})

test('a product shows three reviews, and 查看全部评论 opens all of them', async ({ page }) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_potential_stores/preview/preview?buyId=501&type=21')
  const fourth = page.getByText('已经是第三次合作了').first()
  await page.getByText('查看全部评论').waitFor()
  await expect(fourth).toBeHidden()
  await page.getByText('查看全部评论').click()
  await expect(page.getByText(/^\d+条评论$/)).toBeVisible()
  await expect(fourth).toBeVisible()
})

test('another tab of reviews shows no reviews of the previous tab, neither while loading nor after a lost answer', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_potential_stores/preview/preview?buyId=501&type=21')
  const best = page.getByText('比约定的时间还早半天交付').first()
  const common = page.getByText('回复有点慢，结果还可以。').first()
  const tab = (name: RegExp) => page.getByText(name).click()
  await expect(best).toBeVisible()
  const releaseAnswer = sandbox.hold(findPageCommentsByTarget)
  await tab(/^一般\(/)
  await expect(best).toHaveCount(0)
  releaseAnswer()
  await expect(common).toBeVisible()
  await loseNextAnswer(page, findPageCommentsByTarget)
  await tab(/^强烈推荐\(/)
  await page.getByText('加载失败，点此重试').click()
  await expect(best).toBeVisible()
  await expect(common).toHaveCount(0)
})

test('after a failed payment whose details are lost, 查看订单 opens the list of orders', async ({ page }) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_potential_stores/preview/result?flag=false')
  await expect(page.getByText('支付失败')).toBeVisible()
  await button(page, '查看订单').click()
  await expect(page).toHaveURL(/myOrderPage/)
})

test.describe('problems with a payment create no second order unless the buyer wants one', () => {
  test.beforeEach(async ({ page }) => {
    await startAs(page, 'buyer')
    await toCheckout(page, 502)
    await email(page).fill('a@b.cn')
    await waitForPrice(page)
  })

  test('after a refused order and a cancelled payment, the buyer tries again from the result page, and pays one order', async ({
    page,
    sandbox,
  }) => {
    sandbox.next(productAddSmOrder, { code: 5000, message: '库存不足' })
    await button(page, '提交订单').click()
    await expect(page.getByText('库存不足')).toBeVisible()
    await button(page, '重新支付').click()
    await tapPaymentButton(page, '取消支付')
    await expect(page.getByText('由于您的微信余额不足或其他原因支付失败')).toBeVisible()
    await button(page, '重新支付').click()
    await tapPaymentButton(page, '确认支付')
    await expect(page.getByText('支付成功').first()).toBeVisible()
    expect(sandbox.sent(productAddSmOrder)).toHaveLength(2)
    await expect(page).toHaveURL(/flag=true/)
    await page.reload() // the result page uses the details of a payment only once
    await expect(page.getByText('￥')).toHaveCount(0)
    await button(page, '查看订单').click()
    await expect(page).toHaveURL(/myOrderPage/)
  })

  test('a buyer who has paid and declines to buy again is not charged, and sees the first order as paid', async ({
    page,
    sandbox,
  }) => {
    sandbox.next(payOrderQuery, ...Array(5).fill(unpaidAnswer))
    // The buyer types a note. The reload below removes the note, so the second order differs from the first. The app must still ask him
    // whether he wants to buy again.
    await page.locator('textarea').locator('visible=true').fill('请尽快')
    await button(page, '提交订单').click()
    await tapPaymentButton(page, '确认支付')
    await expect(page.getByText('支付结果确认中，请在订单中查看').first()).toBeVisible()
    await page.reload()
    await waitForPrice(page)
    await button(page, '提交订单').click()
    await visibleText(page, '上次的购买正在确认付款结果，是否再次购买？').waitFor()
    await visibleText(page, '取消').click()
    await expect(button(page, '查看订单')).toBeVisible()
    await expect(page).toHaveURL(/flag=true/)
    expect(sandbox.sent(productAddSmOrder)).toHaveLength(1)
    expect(sandbox.sent(orderPayment)).toHaveLength(1)
  })

  test('when the payment is confirmed while the buyer looks at the order, the result opens as soon as he comes back', async ({
    page,
    sandbox,
  }) => {
    sandbox.next(payOrderQuery, ...Array(3).fill(unpaidAnswer))
    await button(page, '提交订单').click()
    await tapPaymentButton(page, '确认支付')
    await button(page, '查看订单').click()
    await expect(page).toHaveURL(/orderDetail/)
    await expect.poll(() => sandbox.sent(payOrderQuery).length, { timeout: 15000 }).toBe(4)
    await expect.poll(sandbox.quiet).toBe(true)
    await expect(page).toHaveURL(/orderDetail/)
    await tapBackArrow(page)
    await expect(page).toHaveURL(/flag=true/)
    await expect(page.getByText('支付成功').first()).toBeVisible()
  })

  test('an existing order is paid without a question, although the answer to another order was lost', async ({
    page,
  }) => {
    await loseNextAnswer(page, productAddSmOrder)
    await button(page, '提交订单').click()
    await expect(page.getByText('网络错误，订单可能已经提交')).toBeVisible()
    const { orderId } = createPlatformOrder(1002, '个人旗舰版', 365)
    await page.goto(`/#/pages_shop/openShop/shopStatus?status=2&orderId=${orderId}`)
    await button(page, '立即支付').click()
    await tapPaymentButton(page, '确认支付')
    await expect(page).toHaveURL(/smallpage/) // the paid shop opens
  })

  test('when the answer to an order was lost, the next tap pays this order, which holds the last piece', async ({
    page,
    sandbox,
  }) => {
    serviceOf(502)!.record!.skus[0]!.stockNum = 1
    await loseNextAnswer(page, productAddSmOrder)
    await button(page, '提交订单').click()
    await expect(page.getByText('网络错误，订单可能已经提交')).toBeVisible()
    await button(page, '提交订单').click()
    await visibleText(page, '支付该订单').click()
    await tapPaymentButton(page, '确认支付')
    await expect(page).toHaveURL(/flag=true/)
    expect(sandbox.sent(productAddSmOrder)).toHaveLength(1)
  })

  test('a buyer whose unpaid order holds the last pieces is offered to pay this order', async ({ page, sandbox }) => {
    serviceOf(502)!.record!.skus[0]!.stockNum = 1
    await button(page, '提交订单').click()
    await tapPaymentButton(page, '取消支付')
    await expect(page).toHaveURL(/flag=false/)
    await page.goto('/#/pages_potential_stores/preview/preview?buyId=502&type=21&shareId=0&isBuyShop=true')
    await expect(page.getByText('购买数量')).toBeVisible()
    await button(page, '立即购买').click()
    await visibleText(page, '去付款').click()
    await button(page, '继续付款').click()
    await tapPaymentButton(page, '确认支付')
    await expect.poll(() => orderData.orders[0]!.orderStatus).toBe(200)
    expect(sandbox.sent(productAddSmOrder)).toHaveLength(1)
  })

  test('a buyer who taps 提交订单, goes back and tries again on a slow line pays one order', async ({
    page,
    sandbox,
  }) => {
    const releaseAnswer = sandbox.hold(productAddSmOrder)
    await button(page, '提交订单').click()
    await expect.poll(() => sandbox.sent(productAddSmOrder).length).toBe(1)
    await tapBackArrow(page)
    await button(page, '立即购买').click()
    await waitForPrice(page)
    await email(page).fill('a@b.cn')
    await button(page, '提交订单').click()
    releaseAnswer()
    await tapPaymentButton(page, '确认支付')
    await expect(page).toHaveURL(/flag=true/)
    expect(sandbox.sent(productAddSmOrder)).toHaveLength(1)
  })

  for (const [since, orderStatus] of [
    ['paid elsewhere', 200],
    ['cancelled', 110],
  ] as const)
    test(`an unpaid order that was ${since} in the meantime is not paid again: the next purchase is a new order`, async ({
      page,
      sandbox,
    }) => {
      await button(page, '提交订单').click()
      await tapPaymentButton(page, '取消支付')
      await expect(button(page, '重新支付')).toBeVisible()
      orderData.orders[0]!.orderStatus = orderStatus
      await button(page, '重新支付').click()
      if (orderStatus === 200) await visibleText(page, '确认').click() // the buyer wants to buy the product again
      await tapPaymentButton(page, '确认支付')
      await expect(page).toHaveURL(/flag=true/)
      expect(sandbox.sent(productAddSmOrder)).toHaveLength(2)
    })
})

test('a buyer who cancels the payment and then corrects the address gets the order sent to the new address', async ({
  page,
}) => {
  await startAs(page, 'buyer')
  await toCheckout(page, 509)
  await waitForPrice(page)
  await visibleText(page, /曙光路122号/).waitFor()
  await page.locator('input[type=number]').locator('visible=true').last().fill('13800000002')
  await button(page, '提交订单').click()
  await tapPaymentButton(page, '取消支付')
  await expect(page).toHaveURL(/flag=false/)
  await tapBackArrow(page)
  await visibleText(page, /曙光路122号/).click()
  await page.locator('.i-lucide-pencil').locator('visible=true').first().click()
  const detail = page.locator('textarea').locator('visible=true')
  await expect(detail).toHaveValue(/曙光路/)
  await detail.fill('解放路9号')
  await button(page, '保存').click()
  await visibleText(page, /解放路9号/).click()
  await expect(page).toHaveURL(/verify/)
  await visibleText(page, /解放路9号/).waitFor()
  await button(page, '提交订单').click()
  await tapPaymentButton(page, '确认支付')
  await expect(page).toHaveURL(/flag=true/)
  expect(orderData.orders[0]!.orderDetail[0]!.buyerDeliveryMethodContact).toContain('解放路9号')
})

test('when an order does not reach the platform, the next payment is for a new order, not for an older one', async ({
  page,
  context,
}) => {
  await startAs(page, 'buyer')
  await toCheckout(page, 502)
  await waitForPrice(page)
  await email(page).fill('wrong@old.cn')
  await button(page, '提交订单').click()
  await tapPaymentButton(page, '取消支付')
  await expect(page).toHaveURL(/flag=false/)
  await tapBackArrow(page)
  await expect(page).toHaveURL(/verify/)
  await email(page).fill('right@new.cn')
  await context.route('**/addSmOrder', route => route.abort(), { times: 1 })
  await button(page, '提交订单').click()
  await expect(page.getByText('网络错误，订单可能已经提交')).toBeVisible()
  await button(page, '提交订单').click()
  await tapPaymentButton(page, '确认支付')
  await expect(page).toHaveURL(/flag=true/)
  const [paid] = orderData.orders.filter(({ orderStatus }) => orderStatus === 200)
  expect(paid!.orderDetail[0]!.buyerDeliveryMethodContact).toBe('right@new.cn')
})

test('nothing is ordered when the address appears only after the tap on 提交订单', async ({ page, sandbox }) => {
  await startAs(page, 'buyer')
  const releaseAnswer = sandbox.hold(myDefaultAddress)
  await toCheckout(page, 509)
  await waitForPrice(page)
  await page.locator('input[type=number]').locator('visible=true').last().fill('13800000002')
  await button(page, '提交订单').click()
  releaseAnswer()
  await expect(page.getByText('请核对收货地址后再提交')).toBeVisible()
  await visibleText(page, /曙光路122号/).waitFor()
  expect(sandbox.sent(productAddSmOrder)).toEqual([])
})

test('when the price has risen since the checkout showed it, the buyer is asked before paying', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await toCheckout(page, 502)
  await email(page).fill('a@b.cn')
  await expect(page.getByText('￥88.00').last()).toBeVisible()
  serviceOf(502)!.record!.skus[0]!.price = 880
  const question = page.getByText('订单金额为￥880.00，页面显示为￥88.00，是否继续支付？')
  await button(page, '提交订单').click()
  await expect(question).toBeVisible()
  await visibleText(page, '暂不支付').click()
  await expect(page.getByText('订单已提交，请在订单中付款')).toBeVisible()
  expect(sandbox.sent(orderPayment)).toEqual([])

  // The page now shows the new price, so the same order is paid without a question.
  await expect(page.getByText('￥88.00').locator('visible=true')).toHaveCount(0)
  await expect(page.getByText('￥880.00').locator('visible=true')).toHaveCount(2)
  await button(page, '提交订单').click()
  await tapPaymentButton(page, '确认支付')
  await expect(page).toHaveURL(/flag=true/)
  await expect(page.getByText('￥880.00')).toBeVisible()
  expect(sandbox.sent(productAddSmOrder)).toHaveLength(1)
})

test('a tap on 提交订单 orders only a quantity and an amount that the buyer has seen on the screen', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await toCheckout(page, 502)
  const amount = (yuan: string) => expect(page.getByText(`￥${yuan}`).last()).toBeVisible()
  const quantity = page.locator('input[type=number]').locator('visible=true').first()
  await amount('88.00')
  await email(page).fill('a@b.cn')
  for (const [typed, message, yuan] of [
    ['99', '购买数量不能大于库存', '3168.00'],
    ['', '购买数量最少为1', '88.00'],
    ['2', '金额有变化，请核对后再提交', '176.00'],
  ] as const) {
    await quantity.fill(typed)
    await button(page, '提交订单').click({ clickCount: 4, delay: 50 })
    await expect(page.getByText(message)).toBeVisible()
    await amount(yuan)
    await expect(page.getByText(message)).toBeHidden()
  }
  expect(sandbox.sent(productAddSmOrder)).toEqual([])
  await button(page, '提交订单').click()
  await tapPaymentButton(page, '确认支付')
  await expect(page).toHaveURL(/flag=true/)
  expect(sandbox.sent(productAddSmOrder)).toMatchObject([{ quantity: 2 }])
  expect(sandbox.sent(productAddSmOrder)[0]).not.toHaveProperty('userProductShareId') // The buyer has not opened the product by a shared link, so the order contains no id of a link.
})

test('nothing is ordered while the platform refuses to return a price', async ({ page, sandbox }) => {
  await startAs(page, 'buyer')
  sandbox.next(getSmOrderDiscount, { http: 502 })
  await toCheckout(page, 502)
  await expect(page.getByText('系统错误')).toBeVisible()
  await email(page).fill('a@b.cn')
  sandbox.next(getSmOrderDiscount, { code: 4000, message: '暂时无法报价' })
  await button(page, '提交订单').click()
  await expect(page.getByText('暂时无法报价')).toBeVisible()
  sandbox.next(getSmOrderDiscount, { code: 9002, message: '该商品已下架' })
  await button(page, '提交订单').click()
  await expect(page.getByText('该商品已下架，是否去购买商家其他商品？')).toBeVisible()
  expect(sandbox.sent(productAddSmOrder)).toHaveLength(0)
})

test('an order contains the texts as they were typed last, each from its own field', async ({ page, sandbox }) => {
  await startAs(page, 'buyer')
  await toCheckout(page, 502)
  await email(page).focus()
  await page.locator('textarea').locator('visible=true').fill('请尽快')
  // The focus must not jump to the e-mail address, which is still missing.
  await expect(page.locator('textarea').locator('visible=true')).toBeFocused()
  await email(page).fill('a@b.cn')
  await page.locator('input').locator('visible=true').last().fill('YD1003')
  await button(page, '提交订单').click()
  await tapPaymentButton(page, '确认支付')
  await expect(page).toHaveURL(/flag=true/)
  expect(sandbox.sent(productAddSmOrder)).toMatchObject([
    { remark: '请尽快', email: 'a@b.cn', customInviteCode: 'YD1003' },
  ])
})

test('when another user signs in in a second window, the checkout no longer shows the texts of the first user', async ({
  page,
  context,
  sandbox,
  edition,
}) => {
  test.skip(edition === 'phone', 'a phone has one window')
  await startAs(page, 'buyer')
  await toCheckout(page, 502)
  await email(page).fill('buyer@a.cn')
  await page.locator('textarea').locator('visible=true').fill('放在门口')
  const other = await context.newPage()
  await startAs(other, 'partner')
  await other.goto('/#/pages_general/aboutUs/aboutUs')
  await other.evaluate(
    user => {
      localStorage.setItem('userinfo', user)
      localStorage.setItem('token', 'partner')
    },
    JSON.stringify(accountStore.users.find(({ role }) => role === 'partner')),
  )
  await expect(email(page)).toHaveValue('')
  await expect(page.locator('textarea').locator('visible=true')).toHaveValue('')
  await button(page, '提交订单').click()
  await expect(page.getByText(/邮箱/).locator('visible=true').first()).toBeVisible()
  expect(sandbox.sent(productAddSmOrder)).toEqual([])
})

test('a product without a delivery method, whose price comes as text, can be ordered', async ({ page, sandbox }) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_potential_stores/buyAiNum/buyAiNum')
  await fillStorage(page, {
    shopInfo: { ...checkoutPageSampleData.shopInfo, wayType: null, price: '460', specification: null },
  })
  sandbox.next(getSmOrderDiscount, { code: 200, data: { orderPrice: '932', orderDiscountBeans: [{ name: '满减' }] } })
  await page.goto('/#/pages_potential_stores/preview/verify')
  await expect(page.getByText('￥932.00')).toBeVisible()
  await button(page, '提交订单').click()
  await tapPaymentButton(page, '确认支付')
  await expect(page).toHaveURL(/flag=true/)
  expect(sandbox.sent(productAddSmOrder)).toMatchObject([{ deliveryMethod: ['0'] }])
})

test('the chosen address stays when the buyer chooses a red packet afterwards', async ({ page, sandbox }) => {
  await startAs(page, 'buyer')
  await toCheckout(page, 509)
  await expect(page.getByText('曙光路122号')).toBeVisible()
  await page.evaluate(address => {
    localStorage.setItem('receiving_address', JSON.stringify(address))
    location.hash = '/pages_potential_stores/preview/components/selectRedPacket?redPacketId=0'
  }, addressBooks.of[1002]![1])
  await button(page, '取消').click()
  await expect(page.getByText('南山路218号')).toBeVisible()
  await page.getByText('个可用').click()
  await page.getByText('满100元可用').click()
  await button(page, '确定').click()
  await expect(page.getByText('-￥18.00')).toBeVisible()
  await expect(page.getByText('南山路218号')).toBeVisible()
  await page.locator('input[type=number]').locator('visible=true').last().fill('13800000002')
  await button(page, '提交订单').click()
  await tapPaymentButton(page, '确认支付')
  await expect(page).toHaveURL(/flag=true/)
  expect(sandbox.sent<SmOrderRequest>(productAddSmOrder)).toMatchObject([{ myAddressId: 2, redPacketId: 61 }])
})

test('a seller changes the price of an unpaid order and accepts a refund, and the list below shows the new state', async ({
  page,
}) => {
  const statement = '方案没有按约定时间交付，'.repeat(5)
  for (const order of orderData.orders) if (order.orderStatus === 300) order.applyRemark = statement
  await startAs(page, 'owner')
  await page.goto('/#/pages_potential_stores/accountFunds/accountFunds?storeId=301') // The refund also changes the shop's money.
  await visibleText(page, '总资金').waitFor()
  await page.goto('/#/pages_potential_stores/orderManage/orderManage')
  await button(page, '修改单价').click()
  await page.locator('input[type=text], input[type=number]').locator('visible=true').last().fill('259')
  await button(page, '立即修改').click()
  await expect(page.getByText('修改成功')).toBeVisible()
  expect(orderData.orders.find(({ orderStatus }) => orderStatus === 100)).toMatchObject({ payPrice: 259 })

  await page.getByText('售后', { exact: true }).click()
  await page.getByText('创建时间').locator('visible=true').first().click()
  const fullReason = page.getByText(statement).locator('visible=true')
  await expect.poll(async () => (await fullReason.boundingBox())?.height).toBeGreaterThan(50) // the whole reason for the refund is visible
  await button(page, '同意退款').click()
  const { orderNo } = orderData.orders.find(({ orderStatus }) => orderStatus === 300)!
  await expect(page.locator('.wd-popup', { hasText: '确定同意这笔订单的退款申请吗？' })).toContainText(orderNo)
  await page.getByText('立即退款').click()
  await expect(page.getByText('已退款').first()).toBeVisible()
  await page.goBack()
  await expect(page.getByText('已退款').locator('visible=true').first()).toBeVisible()
})

test('the orders of a shop are loaded for the chosen tab and search text, and are shipped only once after a lost answer', async ({
  page,
  sandbox,
}) => {
  const goods = orderData.orders.find(({ sellerId, orderStatus }) => Number(sellerId) === 1003 && orderStatus === 200)!
  goods.orderProperty = 2
  await startAs(page, 'owner')
  const status = encodeURIComponent('{"status":4}')
  await page.goto(`/#/pages_potential_stores/orderManage/orderManage?status=${status}&newStatus=5`)
  const expectRequest = (filter: object) =>
    expect.poll(() => sandbox.sent<object>(pageOrderList).at(-1)).toMatchObject({ keyword: '', ...filter })
  const tap = (text: string) => page.getByText(text, { exact: true }).locator('visible=true').first().click()
  await expectRequest({ queryStatus: 5 })
  await tap('售后')
  await expectRequest({ queryStatus: 4 })

  const search = page.locator('input').locator('visible=true').first()
  await search.fill('仲裁')
  await search.press('Enter')
  await expectRequest({ keyword: '仲裁' })
  await search.fill('')
  await expectRequest({ keyword: '' })

  await tap('实物订单')
  await expectRequest({ orderProperty: 2 })
  await tap('员工订单')
  await tap('待处理订单')
  await expectRequest({ orderProperty: 0, queryStatus: 2 })

  await page.evaluate(() => localStorage.setItem('openid', 'wx-1003'))
  await button(page, '确认发货').click()
  const number = page.locator('uni-input', { hasText: '请输入物流单号' }).locator('input')
  await number.fill('SF1001')
  await loseNextAnswer(page, confirmDelivery)
  await button(page, '立即发货').click()
  await expect(page.getByText('网络错误，请稍后重试')).toBeVisible()
  await number.fill('SF1002') // This change comes too late: the order has been shipped with the first tracking number.
  await button(page, '立即发货').click()
  await expect(page.getByText('订单已发货，物流单号：SF1001')).toBeVisible()
  expect(sandbox.sent(confirmDelivery)).toMatchObject([{ trackingNumber: 'SF1001', openid: 'wx-1003' }])
})

for (const [subject, url] of [
  ['a product', '/#/pages_potential_stores/preview/preview?buyId=502&type=21'],
  ['a position', '/#/pages_invoice/preview/preview?productId=602'],
] as const)
  test(`${subject} is shared: the QR code opens at the first tap and can be saved, and a refused poster is reported`, async ({
    page,
    sandbox,
  }) => {
    await startAs(page, 'buyer')
    const releaseAnswer = sandbox.hold(productQrCode)
    await page.goto(url)
    const share = page.locator('.i-lucide-share-2').locator('visible=true')
    await share.click()
    await page.getByText('二维码下载').click()
    await expect(page.getByText('二维码下载')).toBeHidden()
    releaseAnswer()
    await expect(button(page, '立即保存')).toBeVisible()
    expect(sandbox.sent(productQrCode)).toHaveLength(1)
    await button(page, '立即保存').click()
    await expect(page.getByText('已保存到相册')).toBeVisible()
    await page.locator('.i-lucide-circle-x').locator('visible=true').click()
    await expect(button(page, '立即保存')).toBeHidden()

    sandbox.next(productPlacardImage, { code: 4001, message: '' })
    await share.click()
    await page.getByText('生成海报').click()
    await expect(page.getByText('获取海报失败，请稍后重试')).toBeVisible()
    await expect(button(page, '立即保存')).toBeHidden()
  })

test('a swipe that begins on an option scrolls the sheet', async ({ page }) => {
  await startAs(page, 'buyer')
  await page.setViewportSize({ width: 390, height: 440 })
  await page.goto('/#/pages_potential_stores/preview/preview?buyId=501&type=21&shareId=0&isBuyShop=true')
  const choice = visibleText(page, '劳动合同')
  await choice.click({ trial: true })
  const devTools = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
    devTools.send('Input.dispatchTouchEvent', { type, touchPoints })
  async function pull(pixelsPerStep: number) {
    const { x, y } = (await choice.boundingBox())!
    await touch('touchStart', { x: x + 9, y: y + 9 })
    for (let step = 1; step <= 10; step++) await touch('touchMove', { x: x + 9, y: y + 9 + step * pixelsPerStep })
    await touch('touchEnd')
    await page.waitForTimeout(300)
    return (await choice.boundingBox())!.y
  }
  const top = await pull(10)
  expect(await pull(-10)).toBeLessThan(top - 10)
})
