import type { Page, Route } from '@playwright/test'
import { addRealname } from '@/api/account/user'
import { orderPayment, payOrderQuery } from '@/api/basics'
import { generateAdvantage } from '@/api/card'
import { type ServiceListQuery, smHomeFindProducts } from '@/api/home/home'
import { type FastOpenStoreOrder, fastOpenStoreAddOrder, openStoreAddOrder, storeCancelApply } from '@/api/shop/opening'
import { storeUpperRenew, storeUpperRenewInfoV2 } from '@/api/shop/shop'
import { accountStore } from '../../sandbox/accounts'
import { companyCertifications } from '../../sandbox/account/profile'
import { moveOrderToState } from '../../sandbox/orders/orders'
import { createPlatformOrder, ordersAwaitingBankTransfer } from '../../sandbox/orders/platformOrder'
import { paymentConfirmationEndpoint as paymentEndpoint } from '../../sandbox/orders/cashier'
import { shopsOfOwners } from '../../sandbox/shop/workplaces'
import { runStaffDuties } from '../../sandbox/staff'
import { createStaffMember, staff } from '../../sandbox/team/staff'
import { expect, startAs, test } from './fixture'
import { button, tapPaymentButton } from './screen'

const BUYER = 1002
const signAgreement = (page: Page) => page.getByText('阅读并签署').click()

/** Chooses a package for a new shop and fills in the form that follows. This is the usual way to open a shop. */
async function fillPackageForm(page: Page, edition: string) {
  await page.goto('/#/pages_invoice/releasePage/postingDetails?id=2')
  await page.getByText(edition).click()
  await button(page, '去开通').click()
  await page.locator('input').locator('visible=true').first().fill('青禾设计小店')
  await page.getByText('设计', { exact: true }).click()
  await signAgreement(page)
}
/** Fills in the short form for a new shop, which also offers a first consultation service. */
async function fillSingleForm(page: Page, edition: string) {
  await page.goto('/#/pages_shop/fastOpenShop/fastOpenShop')
  await page.getByText(edition).click()
  await page.locator('input').locator('visible=true').first().fill('青禾设计小店')
  await page.locator('textarea').locator('visible=true').first().fill('十年产品设计经验，帮你把想法说清楚')
  await button(page, '增加工作时段').click()
  await button(page, '知道了').click()
  await expect(page.getByText('周一至周日  09:00-18:00')).toBeVisible()
  await signAgreement(page)
}
const workspace = /smallpage\/smallpage/
const cardHome = /cardDetail\/index\?.*tab=consultancy/
const application = /shopStatus\?status=2/
const unpaidAnswer = { code: 4002, message: '订单未支付' }

test.describe('opening a shop sends one order, takes at most one payment and ends on the right page', () => {
  const forms = [
    { name: 'the form after the packages', fill: fillPackageForm, order: openStoreAddOrder, home: workspace },
    { name: 'the single form', fill: fillSingleForm, order: fastOpenStoreAddOrder, home: cardHome },
  ]
  const cases = [
    { outcome: 'a free shop opens at once', edition: '个人基础版', payments: 0, open: true },
    { outcome: 'a paid shop opens', edition: '个人旗舰版', tap: '确认支付', payments: 1, open: true },
    {
      outcome: 'a cancelled payment leads to the application',
      edition: '个人旗舰版',
      tap: '取消支付',
      payments: 0,
      open: false,
    },
    {
      outcome: 'a refused payment leads to the application',
      edition: '个人旗舰版',
      refusal: orderPayment,
      payments: 0,
      open: false,
    },
    {
      outcome: 'a payment that is confirmed late opens the shop',
      edition: '个人旗舰版',
      tap: '确认支付',
      isLate: true,
      payments: 1,
      open: true,
    },
    {
      outcome: 'a payment made in another app opens the shop',
      edition: '个人旗舰版',
      tap: '确认支付',
      isInOtherApp: true,
      payments: 1,
      open: true,
    },
  ]
  for (const { name, fill, order, home } of forms)
    for (const { outcome, edition, tap, refusal, isLate, isInOtherApp, payments, open } of cases)
      test(`${name}: ${outcome}`, async ({ page, sandbox }) => {
        await startAs(page, 'buyer')
        await fill(page, edition)
        if (refusal) sandbox.next(refusal, { code: 4008, message: '支付通道维护中' })
        if (isLate) sandbox.next(payOrderQuery, unpaidAnswer, unpaidAnswer, unpaidAnswer)
        await button(page, '立即开通').dblclick()
        if (isInOtherApp) {
          await expect(page.getByRole('dialog')).toBeVisible()
          for (const state of ['hidden', 'visible'])
            await page.evaluate(state => {
              Object.defineProperty(document, 'visibilityState', { value: state, configurable: true })
              document.dispatchEvent(new Event('visibilitychange'))
            }, state)
          await page.waitForTimeout(2000) // Wait long enough for the app to leave the page, which it must not do.
        }
        if (tap) await tapPaymentButton(page, tap)
        if (open) await expect(page.getByText('小店已开通')).toBeVisible({ timeout: 15000 })
        await expect(page).toHaveURL(open ? home : application, { timeout: 15000 })
        expect(sandbox.sent(order)).toHaveLength(1)
        expect(sandbox.sent(paymentEndpoint)).toHaveLength(payments)
        expect(shopsOfOwners.own[BUYER]).toMatchObject({ shop: { name: '青禾设计小店' }, storeStatus: open ? 1 : 0 })
      })
})

test('when the answer to an order is lost but the shop exists, the next tap opens the shop and orders nothing', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await fillPackageForm(page, '个人基础版')
  sandbox.next(openStoreAddOrder, { http: 502 })
  await button(page, '立即开通').click()
  await expect(page.getByText('系统错误')).toBeVisible()
  shopsOfOwners.own[BUYER] = { ...shopsOfOwners.own[1003]! }
  await button(page, '立即开通').click()
  await expect(page).toHaveURL(workspace)
  expect(sandbox.sent(openStoreAddOrder)).toHaveLength(1)
})

test('an unpaid application for a shop can be cancelled and started again, or paid later', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await fillPackageForm(page, '个人旗舰版')
  await button(page, '立即开通').click()
  await tapPaymentButton(page, '取消支付')
  await expect(page.getByText('订单未完成支付')).toBeVisible()
  await button(page, '取消申请').click()
  await page.getByText('确认', { exact: true }).click()
  await expect(page.getByText('取消成功')).toBeVisible()
  await expect(page).toHaveURL(/AllHomeIndex/)
  expect(shopsOfOwners.own[BUYER]).toBeUndefined()

  await fillPackageForm(page, '个人旗舰版')
  await button(page, '立即开通').click()
  await tapPaymentButton(page, '取消支付')
  await expect(page.getByText('￥365.00')).toBeVisible()
  await button(page, '立即支付').click()
  await tapPaymentButton(page, '确认支付')
  await expect(page).toHaveURL(workspace)
  expect(sandbox.sent(openStoreAddOrder)).toHaveLength(2)
  expect(sandbox.sent(paymentEndpoint)).toHaveLength(1)
})

test('an application for a shop that may be paid already cannot be cancelled', async ({ page, sandbox }) => {
  await startAs(page, 'buyer')
  const { orderId } = createPlatformOrder(BUYER, '个人旗舰版', 365)
  await page.goto(`/#/pages_shop/openShop/shopStatus?status=2&orderId=${orderId}`)
  sandbox.next(payOrderQuery, ...Array(20).fill(unpaidAnswer))
  await button(page, '立即支付').click()
  await tapPaymentButton(page, '确认支付')
  await expect(button(page, '支付结果确认中')).toBeVisible()
  await button(page, '取消申请').click()
  await page.getByText('确认', { exact: true }).click()
  await expect(page.getByText('支付结果确认中，请在订单中查看')).toBeVisible()
  expect(sandbox.sent(storeCancelApply)).toEqual([])
})

test('changing the address of the page changes no price and pays no order of another user', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto(
    `/#/pages_shop/openShop/createShop?packageId=84&productObj=${encodeURIComponent('{"id":84,"price":0}')}`,
  )
  await expect(button(page, '立即开通(￥4980)')).toBeVisible()

  const { orderId } = createPlatformOrder(1003, '公司机构旗舰版', 4980)
  await page.goto(`/#/pages_shop/openShop/shopStatus?status=2&orderId=${orderId}`)
  await expect(button(page, '返回')).toBeVisible()
  await button(page, '立即支付').click({ force: true })
  await page.goto('about:blank')
  await page.goto(
    `/#/pages_shop/openShop/shopStatus?status=2&orderId=${createPlatformOrder(1002, '个人旗舰版', 365).orderId}`,
  )
  await expect(page.getByText('个人旗舰版')).toBeVisible()
  await expect(page.getByText('365.00')).toBeVisible()
  expect(sandbox.sent(orderPayment)).toEqual([])
})

test('a user who pays for a shop by bank transfer sees the application, even after closing the bank details by a tap beside them, and the approved shop opens', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await fillPackageForm(page, '个人旗舰版')
  await page.getByText('银行卡对公转账').click()
  await button(page, '立即开通').click()
  await expect(page.getByText('沙盒银行杭州支行')).toBeVisible()
  await page
    .locator('.wd-overlay')
    .locator('visible=true')
    .last()
    .click({ position: { x: 20, y: 20 } })
  await expect(page.getByText('您提交的申请信息正在审核中！')).toBeVisible()
  expect(sandbox.sent(openStoreAddOrder)).toHaveLength(1)

  await button(page, '信息补充').click()
  await page.locator('textarea').locator('visible=true').fill('已于今天上午转账')
  await button(page, '提交').click()
  await expect(page.getByText('请上传您的转账凭证')).toBeVisible()

  await expect.poll(() => sandbox.socketsOf(BUYER)).toContain('messages')
  ordersAwaitingBankTransfer()[0]!.transferred = true
  runStaffDuties()
  expect(shopsOfOwners.own[BUYER]).toMatchObject({ storeStatus: 1 })
  await expect(page).toHaveURL(workspace)
})

test("when the order for a shop is refused, the next tap does not submit the user's identity again", async ({
  page,
  sandbox,
}) => {
  accountStore.users.find(({ userId }) => userId === BUYER)!.authenticationStatus = 0
  await startAs(page, 'buyer')
  await fillSingleForm(page, '个人基础版')
  await page.getByText('实名认证').scrollIntoViewIfNeeded()
  const identity = page.locator('input').locator('visible=true')
  await identity.nth(1).fill('沈青禾')
  await identity.nth(2).fill('11010519491231002x')
  sandbox.next(fastOpenStoreAddOrder, { code: 4003, message: '店铺名称已被使用' })
  await button(page, '立即开通').click()
  await expect(page.getByText('店铺名称已被使用')).toBeVisible()
  await button(page, '立即开通').click()
  await expect(page).toHaveURL(cardHome)
  expect(sandbox.sent(addRealname)).toHaveLength(1)
  expect(sandbox.sent<FastOpenStoreOrder>(fastOpenStoreAddOrder)[1]).toMatchObject({
    mobile: '13800000002',
    professionInfo: [{ content: '产品设计' }, { content: '用户研究' }],
    consultancyAddDTO: { categoryName: '法律咨询', businessDays: [{ dayOfWeeks: [1, 2, 3, 4, 5, 6, 7] }] },
  })
})

test('a user who already has a shop cannot open a second one, and returns to the home page', async ({ page }) => {
  await startAs(page, 'owner')
  // Starts to wait before the page opens, because the message can disappear before the whole page has loaded.
  const messageAppears = expect(page.getByText('您已开通小店')).toBeVisible()
  await page.goto('/#/pages_shop/fastOpenShop/fastOpenShop')
  await messageAppears
  await expect(page).toHaveURL(/AllHomeIndex/)
})

test('a member of a shop reads that only its owner can renew it', async ({ page }) => {
  staff.members[301]!.push(createStaffMember({ userId: 1005, name: '欧阳若曦', position: '' }, 0))
  await startAs(page, 'partner')
  await page.goto('/#/pages_potential_stores/upgradeRenewal/upgradeRenewal')
  await expect(page.getByText('仅店主可以续费或升级')).toBeVisible()
})

test('an open order for a shop must be settled before the shop is renewed, and a renewal can be cancelled or paid', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'owner')
  const renew = async () => {
    await page.goto('/#/pages_potential_stores/upgradeRenewal/upgradeRenewal')
    await button(page, '续费').click()
  }
  await renew()
  await button(page, '确认支付').click()
  await page.getByText('去处理').click()
  await expect(page).toHaveURL(/orderDetail\?orderId=20001/)
  moveOrderToState(110)(ordersAwaitingBankTransfer()[0]!)

  // Makes the page show a price that is 1 yuan too low. So the platform asks for more than the user has seen, and the app asks him whether
  // he agrees. When he declines, the page loads the new price.
  const lowerPrice = async (route: Route) => {
    const response = await route.fetch()
    const answer = (await response.json()) as { data: { price: number } }
    await route.fulfill({ response, json: { ...answer, data: { ...answer.data, price: answer.data.price - 1 } } })
  }
  await page.route(`**${storeUpperRenewInfoV2.path}`, lowerPrice, { times: 1 })
  // The user leaves the order's page while its JavaScript may still be loading. The question about the price must appear on the page that
  // he sees.
  await renew()
  await button(page, '确认支付').click()
  await expect(page.getByText('暂不支付')).toBeVisible()
  const loads = sandbox.sent(storeUpperRenewInfoV2).length
  await page.getByText('暂不支付').click()
  await expect.poll(() => sandbox.sent(storeUpperRenewInfoV2).length).toBeGreaterThan(loads)
  await page.waitForTimeout(500)
  await button(page, '确认支付').click()
  await tapPaymentButton(page, '取消支付')
  await button(page, '取消申请').click()
  await page.getByText('确认', { exact: true }).click()
  await expect(page.getByText('取消成功')).toBeVisible()
  await expect(page).toHaveURL(/AllHomeIndex/)
  await renew()
  const releaseAnswer = sandbox.hold(storeUpperRenew)
  await button(page, '确认支付').click()
  await page.goBack() // closes the sheet, so the user isn't asked to pay
  await button(page, '立即升级').click() // this sheet is for another edition
  releaseAnswer()
  await expect(page.getByText('订单已提交，请在订单中付款')).toBeVisible()
  await page.goBack()
  await button(page, '续费').click()
  await button(page, '确认支付').click()
  await tapPaymentButton(page, '确认支付')
  await expect(page).toHaveURL(workspace)
  expect(sandbox.sent(storeUpperRenew)).toHaveLength(3)
})

test("a personal shop needs a certified person, and a company's shop also needs a certified company", async ({
  page,
}) => {
  await startAs(page, 'newcomer')
  await page.goto('/#/pages_invoice/releasePage/postingDetails?id=2')
  const open = () => button(page, '去开通').click()
  await open()
  await page.getByText('去认证').click()
  await expect(page).toHaveURL(/realNameVerification/)
  accountStore.users.find(({ role }) => role === 'newcomer')!.authenticationStatus = 1
  await page.goBack()
  await page.getByText('公司机构旗舰版').click()
  await expect(button(page, '去开通(￥4980)')).toBeVisible()
  await open()
  await expect(page.getByText('请完成认证后再申请！')).toBeVisible()
  await page.getByText('取消', { exact: true }).click()
  companyCertifications.of[1001] = { enterpriseAuthenticationStatus: 1 }
  await page.reload()
  await page.getByText('公司机构旗舰版').click()
  await open()
  await page.getByText('知道了').click()
  companyCertifications.of[1001] = { enterpriseAuthenticationStatus: 2 }
  await page.reload()
  await page.getByText('公司机构旗舰版').click()
  await open()
  await expect(page.getByText('专属客服')).toBeVisible()
})

test('the AI writes an introduction from keywords, and a text that the user cancels does not appear later', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'newcomer')
  await page.goto('/#/pages_shop/fastOpenShop/fastOpenShop')
  const texts = page.locator('textarea').locator('visible=true')
  const write = async () => {
    await page.getByText('AI生成简介').locator('visible=true').first().click()
    await page.locator('.wd-popup textarea').locator('visible=true').first().fill('擅长：包装设计')
    await button(page, '开始生成').click()
  }
  const releaseAnswer = sandbox.hold(generateAdvantage)
  await write()
  await expect(button(page, '正在生成中')).toBeVisible()
  await page.locator('.wd-popup .i-lucide-x').locator('visible=true').click()
  await page.getByText('取消生成', { exact: true }).locator('visible=true').click()
  releaseAnswer()
  await write()
  await expect(button(page, '重新生成')).toBeVisible()
  await button(page, '应用').click()
  await expect(texts.first()).toHaveValue(/^擅长：包装设计。/)
})

test('on the page of a shop a buyer sorts and filters the services, follows the shop and opens a chat with it', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_shop/storeCenter/storeCenter?userId=1003')
  const names = page.locator('.line-clamp-2').locator('visible=true')
  await page.getByText('价格', { exact: true }).click()
  await expect(names.first()).toContainText('买卖合同起草') // After sorting by price, the list begins with the cheapest service.
  await page.locator('.i-lucide-layout-grid').locator('visible=true').click()
  await page.locator('.wd-popup').getByText('法律').click()
  await page.locator('.wd-popup').getByText('仲裁').click()
  await button(page, '确定').click()
  await expect(names).toHaveCount(2)
  await expect
    .poll(() => sandbox.sent<ServiceListQuery>(smHomeFindProducts).at(-1))
    .toMatchObject({
      storeId: 301,
      categoryId: 111,
      sidx: 'price',
      order: 'asc',
    })
  await button(page, '关注').click()
  await expect(page.getByText('10人关注')).toBeVisible()
  await button(page, '咨询客服').click()
  await expect(page).toHaveURL(/msgdialogue/)
})
