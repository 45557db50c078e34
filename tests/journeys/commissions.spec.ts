import { button, field } from './screen'
import type { Page } from '@playwright/test'
import { getWithdrawing, myPremium, myPremiumDetails, withdrawalApplication } from '@/api/partners/commissions'
import { addToCart, carPromotionCode, productPageList } from '@/api/partners/members'
import { accountStore } from '../../sandbox/accounts'
import { commissions, commissionsOf, payOutWithdrawal, rejectPayout } from '../../sandbox/partners/commissions'
import { promotion } from '../../sandbox/partners/promotion'
import { expect, startAs, test } from './fixture'
import { logIn, loseNextAnswer } from './prepare'

const text = (page: Page, words: string | RegExp) => page.getByText(words).locator('visible=true').last()
const card = (page: Page, words: string) => page.locator('.rounded-card', { hasText: words }).locator('visible=true')

test.describe('withdrawing commissions', () => {
  const WALLET = '/#/pages_draw/brokerage/brokerage'
  /** The withdrawals that the test has requested. */
  const requestedWithdrawals = () =>
    commissions.withdrawals.filter(({ id }) => id > 9002).map(({ ids, sum }) => ({ ids, sum }))
  const tick = (page: Page, id: number) => card(page, `YJ202610${id}`).locator('.i-lucide-circle').click()
  const twoCommissions = { ids: [7000, 7003], sum: 30 }
  /** Adds more commissions than a page of the list holds, among them small ones and a refund. */
  const addCommissions = () =>
    commissions.entries.unshift(
      ...Array.from({ length: 25 }, (_, place) => ({
        ...commissionsOf(1005)[0]!,
        id: 7000 + place,
        businessNo: `YJ202610${7000 + place}`,
        commission: [0.1, 0.2, -5, 29.9][place] ?? 12.5,
        state: 0,
      })),
    )
  async function fillIn(page: Page) {
    await button(page, '申请提现').click()
    await field(page, '请输入姓名').fill('欧阳若曦')
    await field(page, '请输入支付宝账号').fill('19900000005')
    await page.waitForTimeout(200) // Wait, because a field reports its text only ten times a second.
  }
  const send = (page: Page) => page.locator('.wd-popup uni-button', { hasText: '申请提现' })
  const expectWithdrawing = (page: Page) => expect(card(page, 'TX20269003')).toContainText('+30元')

  test.beforeEach(async ({ page }) => {
    addCommissions()
    await startAs(page, 'partner')
    await page.goto(WALLET)
    await expect(card(page, 'YJ2026107000')).toBeVisible()
  })

  test('when the commissions could not be loaded, 重试 loads them', async ({ page }) => {
    await loseNextAnswer(page, myPremium)
    await page.reload()
    await button(page, '重试').click()
    await expect(text(page, '总佣')).toBeVisible()
  })

  test('after a refusal, a double tap sends one request, for the selected commissions', async ({ page, sandbox }) => {
    await tick(page, 7000)
    await tick(page, 7001)
    await expect(text(page, '0.30 元')).toBeVisible()
    await expect(text(page, '注:待提现佣金超过1元(含)方可提现')).toBeVisible()
    await page.locator('.i-lucide-circle-check').locator('visible=true').nth(1).click()
    await tick(page, 7003)
    await expect(text(page, '已选2笔')).toBeVisible()
    await fillIn(page)
    sandbox.next(withdrawalApplication, { code: 4001, message: '今日提现次数已满' })
    await send(page).click()
    await expect(text(page, '今日提现次数已满')).toBeVisible()
    await expect(page.locator('uni-toast')).toBeHidden()
    await send(page).dblclick()
    await expect(text(page, /提现申请已提交/)).toBeVisible()
    await expectWithdrawing(page)
    expect(requestedWithdrawals()).toEqual([twoCommissions])
  })

  test('when the answer to the request is lost, another tap does not request the same commissions again', async ({
    page,
    sandbox,
  }) => {
    await tick(page, 7000)
    await tick(page, 7003)
    await fillIn(page)
    sandbox.next(withdrawalApplication, { http: 502 })
    await send(page).click()
    await expect(text(page, '接口异常')).toBeVisible()
    expect(requestedWithdrawals()).toEqual([])
    await loseNextAnswer(page, withdrawalApplication)
    await send(page).click()
    await expect.poll(requestedWithdrawals).toEqual([twoCommissions])
    await expect(text(page, '接口异常')).toBeVisible()
    await send(page).click()
    await expectWithdrawing(page)
    expect(sandbox.sent(withdrawalApplication)).toHaveLength(2)
    expect(requestedWithdrawals()).toEqual([twoCommissions])
  })

  test('全选 selects the commissions of the tab that is shown, also when the answer of another tab arrives late', async ({
    page,
    sandbox,
  }) => {
    await text(page, '全选').click()
    const sendAnswer = sandbox.hold(getWithdrawing)
    await text(page, '提现中').click()
    await text(page, '待提现').click()
    await expect(card(page, 'YJ2026107000')).toBeVisible()
    sendAnswer()
    await expect.poll(sandbox.quiet).toBe(true)
    await fillIn(page)
    const shown = commissions.entries.filter(({ owner, state }) => owner === 1005 && state === 0).slice(0, 20)
    await send(page).click()
    await expect.poll(requestedWithdrawals).toMatchObject([{ ids: shown.map(({ id }) => id) }])
  })

  test('a refund alone cannot be withdrawn; a user who has been certified meanwhile is not asked for it again', async ({
    page,
    sandbox,
  }) => {
    const user = accountStore.users.find(({ role }) => role === 'partner')!
    Object.assign(user, { authenticationStatus: 0 })
    await button(page, '申请提现').click()
    await expect(text(page, '当前功能需要实名认证才能使用')).toBeVisible()
    await text(page, '取消').click()
    Object.assign(user, { authenticationStatus: 1 })
    await button(page, '申请提现').click()
    await expect(text(page, '请选择提现订单')).toBeVisible()
    await tick(page, 7002)
    await expect(text(page, '-5 元')).toBeVisible()
    await button(page, '申请提现').click()
    await expect.poll(sandbox.quiet).toBe(true)
    await expect(field(page, '请输入姓名')).toBeHidden()
    expect(sandbox.sent(myPremiumDetails)).toHaveLength(1)
  })

  test('a request ends as paid, or as refused with its reason', async ({ page }) => {
    payOutWithdrawal(9002)
    await text(page, '已提现').click()
    await card(page, 'TX20269002').click()
    await expect(text(page, '用户编码:80261005')).toBeVisible()
    await page.goBack()
    rejectPayout(9001, '账户不存在')
    await text(page, '申请单').click()
    await expect(card(page, 'TX20269001')).toContainText('拒绝原因：账户不存在')
    await field(page, '请输入申请单号').fill('9002')
    await text(page, '搜索').click()
    await expect(card(page, 'TX20269001')).toHaveCount(0)
    await card(page, 'TX20269002').click()
    await expect(text(page, '已付款')).toBeVisible()
    await page.goBack()
    await page.goBack()
    await expect(text(page, '已提现')).toHaveClass(/font-600/) // The selected tab must belong to the list that is shown.
  })
})

test('the user adds a service to his promotion cart and saves its poster; its link opens the service after a login', async ({
  page,
  sandbox,
}) => {
  for (let place = 5; place < 25; place++) promotion.practitioners.push(`叶知秋${place}`)
  await startAs(page, 'partner')
  await page.goto('/#/pages_draw/shoping/shoping')
  await expect(card(page, '品牌标志设计')).toBeVisible()
  const sendAnswer = sandbox.hold(productPageList)
  await text(page, '律师').click()
  await text(page, '注册会计师').click()
  await expect(card(page, '税务筹划方案')).toBeVisible()
  sendAnswer()
  await expect.poll(sandbox.quiet).toBe(true)
  await expect(card(page, '劳动争议仲裁代理')).toHaveCount(0)

  // The user chooses the kind of service, and a practitioner from the third page of the list.
  await card(page, '年度汇算清缴').locator('uni-button').click()
  await text(page, '请选择').click()
  await expect(text(page, '请先选择服务类型')).toBeVisible()
  await text(page, '请选择服务类型').click()
  await text(page, '标准服务').click()
  await page.getByText('请选择', { exact: true }).click()
  const people = page.locator('.wd-popup .cell').locator('visible=true')
  await expect(async () => {
    await people.first().scrollIntoViewIfNeeded()
    await people.last().scrollIntoViewIfNeeded()
    await expect(text(page, '叶知秋24')).toBeVisible({ timeout: 500 })
  }).toPass()
  await text(page, '叶知秋24').click()
  await expect(text(page, '￥128')).toBeVisible()
  await button(page, '加推广车').dblclick()
  await expect(text(page, '加入推广车成功')).toBeVisible()
  expect(sandbox.sent(addToCart)).toMatchObject([
    { service: [{ serviceId: 7304, sonServiceType: 1, sonUserId: 7525 }] },
  ])

  // 全选 and 删除 must delete only the services that the search shows.
  await page.getByText('推广车', { exact: true }).locator('visible=true').click()
  await expect(text(page, '共5个服务')).toBeVisible()
  await field(page, '搜服务').fill('合同')
  await text(page, '搜索').click()
  await expect(text(page, '共2个服务')).toBeVisible()
  await text(page, '编辑').click()
  await text(page, '全选').click()
  await button(page, '删除').click()
  await page.locator('.wd-popup').getByText('删除', { exact: true }).locator('visible=true').click()
  await expect(text(page, '删除成功')).toBeVisible()
  expect(promotion.carts[1005]!.map(({ serviceId }) => serviceId)).toEqual([7304, 7311, 7305])

  // The picture of the QR code fails to load, so the poster can't be saved.
  const code = { url: `${sandbox.origin}/oss/gone.png`, link: '' }
  await page.locator('.i-lucide-circle-x').locator('visible=true').click()
  sandbox.next(carPromotionCode, { code: 200, data: code })
  await card(page, '年度汇算清缴').click()
  await expect(text(page, '加载失败')).toBeVisible()
  await text(page, '加载失败').click()
  await expect(text(page, '图片保存失败')).toBeVisible()
  await page.goBack()
  await card(page, '年度汇算清缴').click()
  await text(page, '点击二维码，生成推广海报').click()
  const poster = page.locator('.wd-popup img').locator('visible=true')
  expect(await poster.evaluate(async ({ src }: HTMLImageElement) => (await (await fetch(src)).blob()).type)).toBe(
    'image/jpeg',
  )
  await button(page, '保存图片').click()
  await expect(text(page, '图片保存成功，请到手机相册查看')).toBeVisible()
  await page.reload()
  await expect(text(page, '￥128')).toBeVisible() // the price of the professional in the cart

  const { id } = promotion.carts[1005]![0]!
  await page.evaluate(() => localStorage.setItem('token', ''))
  await page.goto('about:blank') // The app starts again.
  await page.goto(`/#/pages_draw/marketingCart/bridge?id=${id}`)
  await logIn(page, 'promoter')
  await expect(text(page, '年度汇算清缴')).toBeVisible()
  await expect(button(page, '立即购买')).toBeVisible()
})
