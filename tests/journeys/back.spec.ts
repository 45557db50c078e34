import type { Page } from '@playwright/test'
import { back, button, seen } from './screen'
import { expect, startAs, test } from './fixture'

// the browser's arrow, and the key of the phone

const HOME = '/#/pages_first_one/AllHomeIndex/AllHomeIndex'
const question = '修改还没有保存，确定离开吗？'

test('going back closes what lies open, the latest first, and then leaves the page, also for another of its kind', async ({
  page,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
  await page.goto('/#/pages_potential_stores/preview/preview?buyId=501&type=21')
  await button(page, '立即购买').click()
  await expect(seen(page, '加急4小时')).toBeVisible()
  await page.goBack()
  await expect(seen(page, '加急4小时')).toBeHidden()
  await page.goto('/#/pages_potential_stores/preview/preview?buyId=502&type=21')
  await expect(page).toHaveURL(/buyId=502/)
  await expect(seen(page, '加急4小时')).toBeHidden()
  await page.goBack()
  await expect(page).toHaveURL(/buyId=501/)
  await button(page, '立即购买').click()
  await expect(seen(page, '加急4小时')).toBeVisible()
  await page.goBack()
  await expect(seen(page, '加急4小时')).toBeHidden()
  await page.goBack()
  await expect(page).toHaveURL(/AllHomeIndex/)
})

test('on the first page that a link opens, too, going back closes first what lies open', async ({ page, edition }) => {
  test.skip(edition === 'phone', 'a phone has no links')
  await startAs(page, 'buyer')
  await page.goto('/#/pages_potential_stores/preview/preview?buyId=501&type=21')
  await button(page, '立即购买').click()
  await expect(seen(page, '加急4小时')).toBeVisible()
  await page.goBack()
  await expect(seen(page, '加急4小时')).toBeHidden()
  await expect(button(page, '立即购买')).toBeVisible()
  await page.goBack()
  await expect(page).toHaveURL('about:blank')
})

test('a question is answered with 取消, and the page stays as it was', async ({ page }) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
  await page.goto('/#/pages_invoice/myOrderPage/myOrderPage')
  await button(page, '取消订单').click()
  await expect(seen(page, '取消')).toBeVisible()
  await page.goBack()
  await expect(seen(page, '取消')).toBeHidden()
  await expect(button(page, '取消订单')).toBeVisible()
})

test('two presses at once, before the page has heard of the first, leave address and page together', async ({
  page,
  edition,
}) => {
  test.skip(edition === 'phone', 'the key waits for the page')
  await startAs(page, 'buyer')
  await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
  await page.goto('/#/pages_invoice/myOrderPage/myOrderPage')
  await expect(button(page, '取消订单')).toBeVisible()
  await page.goto('/#/pages_potential_stores/preview/preview?buyId=501&type=21')
  await button(page, '立即购买').click()
  await expect(seen(page, '加急4小时')).toBeVisible()
  await page.evaluate(() => {
    history.back()
    history.back()
  })
  await expect(seen(page, '加急4小时')).toBeHidden()
  await expect(page).toHaveURL(/buyId=501/)
  await expect(button(page, '立即购买')).toBeVisible()
})

test('a browser that takes its time over each step still opens a typed address, and asks for changes once', async ({
  page,
  edition,
}) => {
  test.skip(edition === 'phone', 'a phone has no address bar')
  await page.addInitScript(() => {
    const go = history.go.bind(history)
    history.go = steps => void setTimeout(() => go(steps), 1500)
  })
  await startAs(page, 'buyer')
  await page.goto(HOME)
  await page.goto('/#/pages_card/myCard/editCard/index')
  await page.locator('#field-strengths textarea').first().fill('换一句话介绍自己')
  await expect(page.getByText('8/200').first()).toBeVisible()
  await back(page)
  await seen(page, '确认').click()
  await expect(page).toHaveURL(/AllHomeIndex/)
  await page.waitForTimeout(2000) // a question would have come back by now
  await expect(page).toHaveURL(/AllHomeIndex/)
  await expect(seen(page, question)).toBeHidden()
})

test('a page whose code is lost says so, and loads it again', async ({ page, edition }) => {
  test.skip(edition === 'phone', 'a phone has all the code')
  await startAs(page, 'buyer')
  await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
  const product = page.getByText('合同审查与修改').first()
  await product.waitFor()
  await page.route(/\/assets\/.*\.js/, route => route.abort())
  await product.click()
  await expect(seen(page, '加载失败')).toBeVisible()
  await page.unroute(/\/assets\/.*\.js/)
  await seen(page, '重试').click()
  await expect(button(page, '立即购买')).toBeVisible()
  await page.goBack()
  await expect(page).toHaveURL(/AllHomeIndex/)
})
test('after a reload, too, one goes back to the page before', async ({ page, edition }) => {
  test.skip(edition === 'phone', 'a phone has no reload')
  await startAs(page, 'buyer')
  await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
  await page.getByText('搜索微服务/商品/小店/名片').click()
  const word = page.locator('uni-page[data-page="pages_invoice/searchPage/searchPage"] input')
  await word.fill('合同')
  await word.press('Enter')
  await expect(page).toHaveURL(/searchResult/)
  await page.reload()
  await page
    .getByText(/合同审查/)
    .first()
    .waitFor()
  await page.goBack()
  await expect(page).toHaveURL(/searchPage/)
  await expect(word).toBeVisible()
  await page.goForward()
  await expect(page).toHaveURL(/searchResult/)
})

test('an old link to a page that is gone leads home', async ({ page, edition }) => {
  test.skip(edition === 'phone', 'a phone has no address bar')
  await startAs(page, 'buyer')
  await page.goto('/#/pages_card/gone/gone')
  await expect(seen(page, '推荐服务')).toBeVisible()
})
test('changes to a card are asked for', async ({ page }) => {
  await startAs(page, 'buyer')
  await page.goto(HOME)
  await page.goto('/#/pages_card/myCard/editCard/index')
  const strengths = page.locator('#field-strengths textarea').first()
  await strengths.fill('换一句话介绍自己')
  await expect(page.getByText('8/200').first()).toBeVisible()
  await back(page)
  await expect(seen(page, question)).toBeVisible()
  await seen(page, '取消').click()
  await expect(strengths).toHaveValue('换一句话介绍自己')
  await back(page)
  await seen(page, '确认').click()
  await expect(page).toHaveURL(/AllHomeIndex/)
})

const tick = (page: Page) => page.locator('.rounded-card .i-lucide-circle').locator('visible=true').first().click()
for (const [name, url, begin, sign, role = 'buyer'] of [
  ['members', 'pages_shop/memberList/memberList', (page: Page) => seen(page, '冻结').click(), '确认冻结', 'owner'],
  ['orders to invoice', 'pages_invoice/invoiceListPage/invoiceListPage', tick, /^1项订单/],
  [
    'the works of an author',
    'pages_draw/search/search?keyword=AI',
    async (page: Page) => {
      await seen(page, '云海之上').click()
      await page.locator('.shown .i-lucide-chevron-left').locator('visible=true').click()
    },
    '他的作品',
  ],
] as const)
  test(`going back ends first what one has begun: ${name}`, async ({ page }) => {
    await startAs(page, role)
    await page.goto(HOME)
    await page.goto(`/#/${url}`)
    await begin(page)
    await expect(seen(page, sign)).toBeVisible()
    const here = page.url()
    await page.goBack()
    await expect(seen(page, sign)).toBeHidden()
    expect(page.url()).toBe(here)
    await page.goBack()
    await expect(page).not.toHaveURL(here)
  })

test('the arrow of the page does what the key does: it ends the ticking, and then leaves', async ({ page }) => {
  await startAs(page, 'buyer')
  await page.goto(HOME)
  await page.goto('/#/pages_invoice/invoiceListPage/invoiceListPage')
  await tick(page)
  await expect(seen(page, /^1项订单/)).toBeVisible()
  await back(page)
  await expect(seen(page, /^0项订单/)).toBeVisible()
  await back(page)
  await expect(page).toHaveURL(/AllHomeIndex/)
})

test('what lies open in another tab is not closed: a newcomer still finds his red packet', async ({ page }) => {
  await startAs(page, 'newcomer')
  await page.goto('/#/pages_invoice/myOrderPage/myOrderPage')
  await page.goto(`${HOME}?index=3`)
  await expect(seen(page, '发现')).toBeVisible()
  await page.waitForTimeout(1000) // the platform has named the packet
  await page.goBack()
  await expect(page).toHaveURL(/myOrderPage/)
  await page.goto(HOME)
  await expect(seen(page, '立即领取')).toBeVisible()
})

const stored = JSON.stringify([{ src: '/files/people/avatar1001.png' }])
const param = JSON.stringify({ content: '#夜景', privilege: 1 })
for (const [name, url, ready, role = 'buyer'] of [
  ['card', 'pages_card/myCard/editCard/index', '联系信息'],
  ['address', 'pages_potential_stores/addShippingAddress/addShippingAddress?addressId=1', '地址信息'],
  ['certificate', 'pages_first_one/realNameVerification/realNameVerification', '真实姓名'],
  ['work', `pages_first_one/publishingWorks/publishingWorks?id=1&type=image&data=${stored}&param=${param}`, '添加商品'],
  ['assistant', 'pages_AIAid/feedData/feedData?type=3', '请设置您的欢迎语'],
  ['greeting', 'pages_card/shareSetting/shareSetting?cardId=9002', '欢迎语'],
  ['collection', 'pages_editor/setTerm/setTerm?data={"id":1,"fileTitle":"报名表"}', '设置截止时间'],
  ['consultation', 'pages_invoice/publishConsultation/publishConsultation?id=601003', '接听设置', 'owner'],
] as const)
  test(`who has changed nothing is not asked: ${name}`, async ({ page, sandbox }) => {
    await startAs(page, role)
    await page.goto(HOME)
    await page.goto(`/#/${url}`)
    await expect(page.getByText(ready).first()).toBeVisible()
    await page.waitForTimeout(500) // all has been asked for
    await expect.poll(() => sandbox.quiet()).toBe(true)
    await back(page)
    await expect(page).toHaveURL(/AllHomeIndex/)
  })

for (const [role, url, why, step, next] of [
  ['newcomer', 'pages_invoice/orderDetail/orderDetail?orderId=9001', '订单不存在', '返回', /AllHomeIndex/],
  ['promoter', 'pages_marketing/administrator/index/index', '无权限访问', '返回', /AllHomeIndex/],
  ['newcomer', 'pages_potential_stores/addressBook/addressBook', '您还没有小店', '去开通', /openingastore/],
  [
    'newcomer',
    'pages_potential_stores/personalOrders/personalOrders?userId=1003&storeId=301',
    '您还没有小店',
    '去开通',
    /openingastore/,
  ],
] as const)
  test(`what asking again cannot mend names the step that helps: ${url}`, async ({ page }) => {
    await startAs(page, role)
    await page.goto(HOME)
    await page.goto(`/#/${url}`)
    await expect(seen(page, why)).toBeVisible()
    await expect(button(page, '重试')).toHaveCount(0)
    await button(page, step).click()
    await expect(page).toHaveURL(next)
  })
