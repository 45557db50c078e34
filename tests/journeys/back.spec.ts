import type { Page } from '@playwright/test'
import { consultServiceInfo } from '@/api/card'
import { checkDownloadBenefits } from '@/api/library/reader'
import { createOneClickAuthoringVideo } from '@/api/studio/aiVideo'
import { getClickCreationWorkInfo } from '@/api/studio/wordArt'
import { myShenLunNum } from '@/api/writing/packUses'
import { tapBackArrow, button, visibleText } from './screen'
import { expect, startAs, test } from './fixture'

// `page.goBack()` is the browser's back arrow. In the phone edition it presses the phone's back key.

const HOME = '/#/pages_first_one/AllHomeIndex/AllHomeIndex'
const question = '修改还没有保存，确定离开吗？'

test('going back closes an open sheet first and then leaves the page, also when the page below shows another product', async ({
  page,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
  await page.goto('/#/pages_potential_stores/preview/preview?buyId=501&type=21')
  await button(page, '立即购买').click()
  await expect(visibleText(page, '加急4小时')).toBeVisible()
  await page.goBack()
  await expect(visibleText(page, '加急4小时')).toBeHidden()
  await page.goto('/#/pages_potential_stores/preview/preview?buyId=502&type=21')
  await expect(page).toHaveURL(/buyId=502/)
  await expect(visibleText(page, '加急4小时')).toBeHidden()
  await page.goBack()
  await expect(page).toHaveURL(/buyId=501/)
  await button(page, '立即购买').click()
  await expect(visibleText(page, '加急4小时')).toBeVisible()
  await page.goBack()
  await expect(visibleText(page, '加急4小时')).toBeHidden()
  await page.goBack()
  await expect(page).toHaveURL(/AllHomeIndex/)
})

test('when a link has opened the app, going back closes an open sheet first, too, and then leaves the app', async ({
  page,
  edition,
}) => {
  test.skip(edition === 'phone', 'a phone has no links')
  await startAs(page, 'buyer')
  await page.goto('/#/pages_potential_stores/preview/preview?buyId=501&type=21')
  await button(page, '立即购买').click()
  await expect(visibleText(page, '加急4小时')).toBeVisible()
  await page.goBack()
  await expect(visibleText(page, '加急4小时')).toBeHidden()
  await expect(button(page, '立即购买')).toBeVisible()
  await page.goBack()
  await expect(page).toHaveURL('about:blank')
})

test('going back answers an open question with 取消, and the page stays as it was', async ({ page }) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
  await page.goto('/#/pages_invoice/myOrderPage/myOrderPage')
  await button(page, '取消订单').click()
  await expect(visibleText(page, '取消')).toBeVisible()
  await page.goBack()
  await expect(visibleText(page, '取消')).toBeHidden()
  await expect(button(page, '取消订单')).toBeVisible()
})

test('going back twice at once closes the sheet, and the address still belongs to the page that is shown', async ({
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
  await expect(visibleText(page, '加急4小时')).toBeVisible()
  await page.evaluate(() => {
    history.back()
    history.back()
  })
  await expect(visibleText(page, '加急4小时')).toBeHidden()
  await expect(page).toHaveURL(/buyId=501/)
  await expect(button(page, '立即购买')).toBeVisible()
})

test('in a browser with a slow history a typed address still opens, and the question about unsaved changes comes only once', async ({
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
  await tapBackArrow(page)
  await visibleText(page, '确认').click()
  await expect(page).toHaveURL(/AllHomeIndex/)
  await page.waitForTimeout(2000) // Wait long enough for a second question about unsaved changes to appear, which must not happen.
  await expect(page).toHaveURL(/AllHomeIndex/)
  await expect(visibleText(page, question)).toBeHidden()
})

test('when the code of a page cannot be loaded, the page says so, and 重试 loads it', async ({ page, edition }) => {
  test.skip(edition === 'phone', 'a phone has all the code')
  await startAs(page, 'buyer')
  await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
  const product = page.getByText('合同审查与修改').first()
  await product.waitFor()
  await page.route(/\/assets\/.*\.js/, route => route.abort())
  await product.click()
  await expect(visibleText(page, '加载失败')).toBeVisible()
  await page.unroute(/\/assets\/.*\.js/)
  await visibleText(page, '重试').click()
  await expect(button(page, '立即购买')).toBeVisible()
  await page.goBack()
  await expect(page).toHaveURL(/AllHomeIndex/)
})
test('after a reload, going back still opens the page before', async ({ page, edition }) => {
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

test('an old link to a page that no longer exists opens the home page', async ({ page, edition }) => {
  test.skip(edition === 'phone', 'a phone has no address bar')
  await startAs(page, 'buyer')
  await page.goto('/#/pages_card/gone/gone')
  await expect(visibleText(page, '推荐服务')).toBeVisible()
})
test('leaving a card with unsaved changes asks first: 取消 keeps the page and the changes, 确认 leaves', async ({
  page,
}) => {
  await startAs(page, 'buyer')
  await page.goto(HOME)
  await page.goto('/#/pages_card/myCard/editCard/index')
  const strengths = page.locator('#field-strengths textarea').first()
  await strengths.fill('换一句话介绍自己')
  await expect(page.getByText('8/200').first()).toBeVisible()
  await tapBackArrow(page)
  await expect(visibleText(page, question)).toBeVisible()
  await visibleText(page, '取消').click()
  await expect(strengths).toHaveValue('换一句话介绍自己')
  await tapBackArrow(page)
  await visibleText(page, '确认').click()
  await expect(page).toHaveURL(/AllHomeIndex/)
})

const tick = (page: Page) => page.locator('.rounded-card .i-lucide-circle').locator('visible=true').first().click()
for (const [name, url, begin, sign, role = 'buyer'] of [
  [
    'selecting members',
    'pages_shop/memberList/memberList',
    (page: Page) => visibleText(page, '冻结').click(),
    '确认冻结',
    'owner',
  ],
  ['selecting orders for an invoice', 'pages_invoice/invoiceListPage/invoiceListPage', tick, /^1项订单/],
  [
    'viewing the works of an author',
    'pages_draw/search/search?keyword=AI',
    async (page: Page) => {
      await visibleText(page, '云海之上').click()
      await page.locator('.shown .i-lucide-chevron-left').locator('visible=true').click()
    },
    '他的作品',
  ],
] as const)
  test(`going back ends a mode that the user has started, and only then leaves the page: ${name}`, async ({ page }) => {
    await startAs(page, role)
    await page.goto(HOME)
    await page.goto(`/#/${url}`)
    await begin(page)
    await expect(visibleText(page, sign)).toBeVisible()
    const pageUrl = page.url()
    await page.goBack()
    await expect(visibleText(page, sign)).toBeHidden()
    expect(page.url()).toBe(pageUrl)
    await page.goBack()
    await expect(page).not.toHaveURL(pageUrl)
  })

test("the arrow of the page works like the phone's back key: it first clears the selection and then leaves", async ({
  page,
}) => {
  await startAs(page, 'buyer')
  await page.goto(HOME)
  await page.goto('/#/pages_invoice/invoiceListPage/invoiceListPage')
  await tick(page)
  await expect(visibleText(page, /^1项订单/)).toBeVisible()
  await tapBackArrow(page)
  await expect(visibleText(page, /^0项订单/)).toBeVisible()
  await tapBackArrow(page)
  await expect(page).toHaveURL(/AllHomeIndex/)
})

test('going back does not close a dialog in another tab: a new user still finds his red packet there', async ({
  page,
}) => {
  await startAs(page, 'newcomer')
  await page.goto('/#/pages_invoice/myOrderPage/myOrderPage')
  await page.goto(`${HOME}?index=3`)
  await expect(visibleText(page, '发现')).toBeVisible()
  await page.waitForTimeout(1000) // Wait until the platform has sent the red packet.
  await page.goBack()
  await expect(page).toHaveURL(/myOrderPage/)
  await page.goto(HOME)
  await expect(visibleText(page, '立即领取')).toBeVisible()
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
  test(`leaving a form without changes asks nothing: ${name}`, async ({ page, sandbox }) => {
    await startAs(page, role)
    await page.goto(HOME)
    await page.goto(`/#/${url}`)
    await expect(page.getByText(ready).first()).toBeVisible()
    await page.waitForTimeout(500) // Wait until the form has sent all its requests.
    await expect.poll(() => sandbox.quiet()).toBe(true)
    await tapBackArrow(page)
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
  test(`where a retry cannot help, the page offers a step that does: ${url}`, async ({ page }) => {
    await startAs(page, role)
    await page.goto(HOME)
    await page.goto(`/#/${url}`)
    await expect(visibleText(page, why)).toBeVisible()
    await expect(button(page, '重试')).toHaveCount(0)
    await button(page, step).click()
    await expect(page).toHaveURL(next)
  })

const topic = JSON.stringify({ bizid: 0, textMd5: 'text6', dataType: 'WK', topUserType: 1, tyxTopicId: 1 })
for (const [name, url, tapped, loaded] of [
  [
    'copying a work for points',
    'pages_video/firstOneKeyCreate/firstOneKeyCreate?id=7106&userId=1101',
    '一键创作',
    getClickCreationWorkInfo,
  ],
  ['expanding an essay', 'pages_adhibition/essayModule/essayModule?nav_xz=2', '点击开始高分拓展', myShenLunNum],
  [
    'downloading a document',
    `pages_invoice/informationBaseDetails/informationBaseDetails?type=3&md5Label=text6&topicItem=${encodeURIComponent(topic)}`,
    '下载',
    checkDownloadBenefits,
  ],
  ['publishing a service', 'pages_invoice/releasePage/middle', '付费咨询', consultServiceInfo],
] as const)
  test(`a tap has no effect any more when the user goes back before the app has answered: ${name}`, async ({
    page,
    sandbox,
  }) => {
    await startAs(page, 'buyer')
    await page.goto(HOME)
    await page.goto(`/#/${url}`)
    if (loaded === myShenLunNum) await page.locator('textarea').first().fill('基层治理要有温度。')
    await visibleText(page, tapped).waitFor()
    await expect.poll(() => sandbox.quiet()).toBe(true)
    const sendAnswer = sandbox.hold(loaded)
    const before = sandbox.sent(loaded).length
    await visibleText(page, tapped).click()
    await expect.poll(() => sandbox.sent(loaded).length).toBe(before + 1)
    await page.goBack()
    await expect(page).toHaveURL(/AllHomeIndex/)
    sendAnswer()
    await page.waitForTimeout(1000) // Wait long enough for the next page, a dialog or a message to appear, which must not happen.
    await expect(page).toHaveURL(/AllHomeIndex/)
    await expect(page.locator('.wd-popup, uni-toast').locator('visible=true')).toHaveCount(0)
    expect(sandbox.sent(createOneClickAuthoringVideo)).toEqual([])
  })
