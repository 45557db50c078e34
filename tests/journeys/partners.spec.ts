import type { Page } from '@playwright/test'
import { button, field } from './screen'
import { queryCardAndStore } from '@/api/basics'
import { getCardInfo } from '@/api/card'
import {
  addMarketingRealname,
  auditCity,
  getCityApplicationList,
  getMarketUserInfo,
  joinNowMarketing,
  joinNowMarketingConfigData,
  myCityList,
  promotionSuperPartner,
  quitCityApplication,
  updateMyCityList,
  userRankPromotion,
} from '@/api/partners/programme'
import { cityApplication } from '@/api/partners/statistics'
import { wordsAndMember } from '@/api/shopping/platformOrder'
import { accountStore } from '../../sandbox/accounts'
import { partnerRequests } from '../../sandbox/partners/marketing'
import { citiesOf } from '../../sandbox/partners/members'
import { orderData } from '../../sandbox/orders/orders'
import { expect, startAs, test } from './fixture'
import { logIn, loseNextAnswer, restartAppAt } from './prepare'

/** The picture shown over the whole screen. The first selector finds it in the browser, the second one on the phone. */
const PREVIEW = '#u-a-p > div, .cover.picture'

test('a newcomer becomes a promoter once, and afterwards the page shows only the rules', async ({ page, sandbox }) => {
  await startAs(page)
  sandbox.next(joinNowMarketingConfigData, { code: 500, message: '没有认证记录', data: null })
  await page.goto('/#/pages_invoice/joinPartner/joinPartner')
  await logIn(page, 'newcomer')
  await field(page, '请输入姓名').fill('李一鸣')
  await field(page, '请输入身份证号').fill('3301061990061800')
  await button(page, '立即成为推广达人').click()
  await expect(page.getByText('请输入正确的身份证号码')).toBeVisible()
  await field(page, '请输入身份证号').fill('33010619900618002X')
  await field(page, '请输入手机号').fill('13800000001')
  await field(page, '请输入邮箱').fill('li@example.com')
  await page.locator('.i-lucide-circle').locator('visible=true').click()

  sandbox.next(joinNowMarketing, { code: 500, message: '', data: null })
  await button(page, '立即成为推广达人').dblclick()
  await expect(page.getByText('网络错误')).toBeVisible()
  expect(sandbox.sent(addMarketingRealname)).toHaveLength(1)
  await button(page, '立即成为推广达人').click()
  await expect.poll(() => accountStore.users.find(({ role }) => role === 'newcomer')!.standing).toBe(3)
  await expect(page).not.toHaveURL(/joinPartner/)

  await page.goto('/#/pages_invoice/joinPartner/joinPartner?standing=3&title=营销规则')
  await expect(page.getByText('营销规则')).toBeVisible()
  await expect(page.getByText('“推广达人”3项核心权益')).toBeVisible()
  await expect(button(page, '立即成为推广达人')).toHaveCount(0)
})

async function chooseCity(page: Page, district: string) {
  await page.getByText('请添加城市1').click()
  for (const region of ['浙江省', '杭州市', district])
    await page.locator('.wd-popup').getByText(region, { exact: true }).locator('visible=true').click()
  await button(page, '选择地址').dblclick() // the second tap hits the closing sheet and must change nothing
  await expect(page.getByText(`浙江省-杭州市-${district}`).first()).toBeVisible()
  await expect(page.getByText('已存在，请选择其他区域!')).toBeHidden()
}

test('a city partnership is ordered once, even if the payment is cancelled or its answer is lost, and by bank transfer it waits for the proof of payment', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'partner')
  await page.goto('/#/pages_invoice/cityPromotion/cityPromotion')
  await button(page, '加盟晋升').click()
  await expect(page.getByText('请先选择城市')).toBeVisible()
  await chooseCity(page, '萧山区')
  await button(page, '加盟晋升').click()
  await page.getByText('同意', { exact: true }).click()

  // The user chooses WeChat and cancels the payment. He pays later, by a button on the card that shows his application.
  await page.getByText('微信支付', { exact: true }).click()
  await button(page, '确认支付').dblclick()
  await page.getByRole('button', { name: '取消支付' }).click()
  await expect(page.getByText('待支付')).toHaveCount(1)
  await expect(page.getByText('请添加城市1')).toBeVisible()
  await button(page, '继续付款').click()
  await page.getByRole('button', { name: '确认支付' }).click()
  await expect(page.getByText('请加入官方工作群')).toBeVisible()
  expect(sandbox.sent(wordsAndMember)).toHaveLength(1)

  // The partner has paid for the city. His application now waits for the administrators, and the page offers no further payment.
  await page.reload()
  await expect(page.getByText('支付时间：').first()).toBeVisible()
  await expect(button(page, '继续付款')).toHaveCount(0)

  // The platform creates an application even if its answer is lost, whether the user pays by WeChat or by bank transfer. The page then
  // shows a card for this application, on which the user can continue.
  await chooseCity(page, '拱墅区')
  await page.locator('.i-lucide-circle').locator('visible=true').click()
  await button(page, '加盟晋升').click()
  await page.getByText('微信支付', { exact: true }).click()
  await loseNextAnswer(page, wordsAndMember)
  await button(page, '确认支付').click()
  await expect(page.getByText('网络错误，订单可能已经提交')).toBeVisible()
  await expect(button(page, '继续付款')).toHaveCount(1)
  // The user orders the same city again. The page finds the application in the list, so he pays for that one.
  await button(page, '加盟晋升').click()
  await page.getByText('微信支付', { exact: true }).click()
  await button(page, '确认支付').click()
  await page.getByRole('button', { name: '取消支付' }).click()
  await expect(page.getByText('请添加城市1')).toBeVisible()
  await expect(button(page, '继续付款')).toHaveCount(1)
  expect(sandbox.sent(wordsAndMember)).toHaveLength(2)

  await chooseCity(page, '上城区')
  await button(page, '加盟晋升').click()
  await page.getByText('银行卡对公转账', { exact: true }).locator('visible=true').click()
  await loseNextAnswer(page, cityApplication)
  await button(page, '确认支付').dblclick()
  await expect(page.getByText('网络错误，城市合伙人申请可能已经提交')).toBeVisible()
  await page.locator('uni-button', { hasText: '查看对公账户' }).first().click()
  await expect(page.getByText('开户行')).toBeVisible()
  await page.locator('.wd-popup uni-image').locator('visible=true').click()
  await page.locator(PREVIEW).click() // a tap closes the enlarged QR code
  await expect(page.locator(PREVIEW)).toHaveCount(0)
  await button(page, '关闭').click()
  // The user sends the same application again. The page finds it in the list, so nothing is sent, and the form is cleared.
  await button(page, '加盟晋升').click()
  await page.getByText('银行卡对公转账', { exact: true }).locator('visible=true').click()
  await button(page, '确认支付').click()
  await expect(page.getByText('开户行')).toBeVisible()
  await button(page, '关闭').click()
  await button(page, '加盟晋升').click()
  await expect(page.getByText('请先选择城市')).toBeVisible()
  expect(sandbox.sent(cityApplication)).toMatchObject([{ district: [{ text: '浙江省-杭州市-上城区' }] }])
  await page.locator('uni-button', { hasText: '上传凭证' }).first().click()
  await field(page, '请输入银行卡号(必填)').fill('62220212020417')
  await button(page, '提交').click()
  await expect(page.getByText('请输入正确的银行卡号')).toBeVisible()
})

test('after the order for a city was cancelled, the same city can be ordered again although its application still waits', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'partner')
  for (const orders of [1, 2]) {
    await restartAppAt(page, '/#/pages_invoice/cityPromotion/cityPromotion')
    await chooseCity(page, '拱墅区')
    await page.locator('.i-lucide-circle').locator('visible=true').click()
    await button(page, '加盟晋升').click()
    await page.getByText('微信支付', { exact: true }).click()
    await button(page, '确认支付').click()
    await page.getByRole('button', { name: '取消支付' }).click()
    expect(sandbox.sent(wordsAndMember)).toHaveLength(orders)
    orderData.orders[0]!.orderStatus = 110
  }
})

test('a promoter who becomes a city partner for free reads that nothing is to be paid, and is offered no bank transfer', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'promoter')
  await loseNextAnswer(page, userRankPromotion) // this answer is lost, so the page has to ask again whether the promotion to city partner is free
  await page.goto('/#/pages_marketing/cityPromotion/cityPromotion')
  await field(page, '请输入姓名').fill('许知夏')
  await field(page, '请输入身份证号').fill('33010619900618002X')
  await field(page, '请输入邮箱').fill('xu@example.com')
  await page.getByText('请添加城市1').click()
  for (const region of ['浙江省', '杭州市', '萧山区'])
    await page.locator('.wd-popup').getByText(region, { exact: true }).locator('visible=true').click()
  await button(page, '选择地址').click()
  await page.locator('.i-lucide-circle').locator('visible=true').click()
  // While the page doesn't know whether the promotion to city partner is free, it offers both ways to pay. In place of a price, it says
  // that the application will show the amount.
  sandbox.next(userRankPromotion, { code: 500, message: '系统繁忙' })
  await button(page, '加盟晋升').click()
  await expect(page.getByText(/应付金额以申请单为准/)).toBeVisible()
  await page.getByText('更多支付方式').click()
  await expect(page.getByText('微信支付', { exact: true })).toBeVisible()
  await button(page, '确认支付').click()
  await expect(page.getByText('申请已提交，无需付款，请等待平台审核')).toBeVisible()
  const application = page.locator('.rounded-card', { hasText: '浙江省-杭州市-萧山区' }).locator('visible=true')
  await expect(application).toBeVisible()
  await expect(application.locator('uni-button')).toHaveCount(0)
})

test('a city partner who meets the conditions applies to become an internal partner, and the application is still shown after a reload', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'partner')
  await page.goto('/#/pages_invoice/partnerPromotion/partnerPromotion')
  sandbox.next(promotionSuperPartner, { code: 4001, message: '名额已满' })
  await button(page, '申请晋升').click()
  await expect(page.getByText('名额已满')).toBeVisible()
  await button(page, '申请晋升').click()
  await expect(page.getByText('晋升申请已提交')).toBeVisible()
  await expect(button(page, '申请晋升')).toHaveCount(0)
  await page.reload()
  await expect(page.getByText('晋升申请已提交')).toBeVisible()
})

test('only an administrator sees the applications for cities; rejecting one needs a reason, and an approved one leaves the list', async ({
  page,
  sandbox,
}) => {
  const district = [{ text: '安徽省-合肥市', value: '340000-340100' }]
  const other = { id: 1, userId: 1007, realName: '', nickName: '许知夏', district }
  partnerRequests.applications.push({ ...partnerRequests.applications[0]!, ...other })
  await startAs(page, 'promoter')
  await page.goto('/#/pages_marketing/auditManagement/auditManagement')
  await expect(page.getByText('无权限访问')).toBeVisible()
  expect(sandbox.sent(getCityApplicationList)).toHaveLength(0)

  const admin = JSON.stringify(accountStore.users.find(({ role }) => role === 'admin'))
  await page.evaluate(user => {
    localStorage.setItem('token', 'admin')
    localStorage.setItem('userinfo', user)
  }, admin)
  await page.reload()
  const audit = button(page, '收款审核')
  await page.getByText('筛选', { exact: true }).click()
  await field(page, '请输入申请人姓名').fill('欧阳')
  await button(page, '确定').click()
  await expect(audit).toHaveCount(1)
  await expect(button(page, '确定')).toHaveCount(0) // Wait until the filter has closed.
  await audit.click()
  await page.getByText('拒绝', { exact: true }).locator('visible=true').last().click()
  await page.getByText('确认', { exact: true }).click()
  await expect(page.getByText('请输入拒绝原因')).toBeVisible()
  await page.locator('textarea').locator('visible=true').fill('金额不符')
  await page.getByText('通过', { exact: true }).locator('visible=true').last().click()
  await page.getByText('确认', { exact: true }).dblclick()
  await expect(page.getByText('确认收款成功')).toBeVisible()
  await expect(audit).toHaveCount(0)
  await expect(page.getByText('金额不符')).toHaveCount(0)
  expect(sandbox.sent(auditCity)).toMatchObject([{ auditResult: 1 }])

  // The answer to the administrator's decision is lost, but the platform has stored the decision. So the dialog closes, and he can't decide
  // twice.
  await page.getByText('筛选', { exact: true }).first().click()
  await field(page, '请输入申请人姓名').fill('')
  await button(page, '确定').click()
  await audit.click()
  await loseNextAnswer(page, auditCity)
  const confirmButton = page.getByText('确认', { exact: true }).locator('visible=true')
  await confirmButton.click()
  await expect(confirmButton).toHaveCount(0)
})

test('a partner changes the cities exactly as shown, even after a lost answer, and applies only once to leave a city', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'partner')
  sandbox.next(myCityList, { code: 500, message: '系统繁忙', data: null })
  await page.goto('/#/pages_invoice/modifiedCity/modifiedCity')
  await expect(button(page, '同意')).toHaveCount(0)
  await button(page, '重试').click()
  await expect(page.getByText('浙江省-杭州市-西湖区')).toBeVisible()
  await page.getByText('浙江省-杭州市-西湖区').click()
  const choose = (region: string) =>
    page.locator('.wd-popup').getByText(region, { exact: true }).locator('visible=true').click()
  for (const region of ['江苏省', '苏州市', '不限']) await choose(region)
  await button(page, '确定').click()
  await expect(page.getByText('已存在，请选择其他区域!')).toBeVisible()
  for (const region of ['无锡市', '滨湖区']) await choose(region)
  await button(page, '确定').click()
  await page.locator('.cell').nth(1).locator('.i-lucide-x').click()
  await page.locator('.cell').nth(1).click()
  for (const region of ['江苏省', '苏州市', '不限']) await choose(region)
  await button(page, '确定').click()
  await loseNextAnswer(page, updateMyCityList)
  await button(page, '同意').click()
  await expect(page.getByText('修改城市失败，请稍后再试')).toBeVisible()
  const [first, second] = citiesOf(1005)
  expect(first).toMatchObject({ id: 61, address: '江苏省-无锡市-滨湖区' })
  await button(page, '同意').click()
  await expect(page.getByText('修改成功')).toBeVisible()
  expect(citiesOf(1005)).toMatchObject([{ id: 61 }, { id: second!.id }]) // no city is stored twice

  citiesOf(1005)[1]!.status = 2 // the partner has left this city already
  await page.goto('/#/pages_invoice/exitCity/exitCity')
  await button(page, '申请退出').click()
  await field(page, '请输入收款人卡号').fill('6222021202041701')
  await field(page, '请输入收款银行').fill('杭州银行')
  await page.locator('textarea').locator('visible=true').fill('搬家了')
  await loseNextAnswer(page, quitCityApplication) // the platform has received the request, although its answer is lost
  await button(page, '提交').dblclick()
  await expect(page.getByText('城市退出申请中')).toBeVisible()
  await expect(button(page, '申请退出')).toHaveCount(0)
  expect(sandbox.sent(quitCityApplication)).toMatchObject([{ payeeCardNumber: '6222021202041701', year: 1 }])
})

test("the marketing centre shows a user's figures after the login, and a late refusal does not close the page opened since then", async ({
  page,
  sandbox,
}) => {
  await startAs(page)
  await page.goto('/#/pages_invoice/marketingCenter/marketingCenter')
  await expect(page.getByText('去登录', { exact: true }).last()).toBeVisible()
  expect(sandbox.sent(getMarketUserInfo)).toHaveLength(0)
  await logIn(page, 'promoter')
  await expect(page.getByText('我的会员总数(人)')).toBeVisible()

  // After a reload, the app has no previous page. So the back arrow leads to the user's profile.
  await page.reload()
  await page.locator('.i-lucide-chevron-left').locator('visible=true').click()
  await expect(page).toHaveURL(/AllHomeIndex\?index=4/)
  await page.goto('/#/pages_invoice/marketingCenter/marketingCenter')

  // The platform refuses the request for the user's figures, but its answer arrives late. Meanwhile the user has opened the next form,
  // which must stay open.
  await page.getByText('营销规则').click()
  await expect(page.getByText('“推广达人”3项核心权益')).toBeVisible()
  const releaseAnswer = sandbox.hold(getMarketUserInfo, { code: 6000, message: '您还不是合伙人' })
  await page.goBack()
  await button(page, '升级').click()
  await page.getByText('请添加城市1').waitFor()
  releaseAnswer()
  await expect(page.getByText('您还不是合伙人')).toBeVisible()
  await page.waitForTimeout(1200) // If the app left the page by mistake, it would do so within this time.
  await expect(page.getByText('请添加城市1')).toBeVisible()

  // The user opens the page about the rights of partners before the app has loaded his role.
  await page.goto('/#/pages_invoice/promoteProduct/promoteProduct')
  await page.getByText('我的权益').click()
  await expect(page.getByText('升级成为“城市合伙人”的条件')).toBeVisible()
})

test('deleting remarks one by one removes no others, and the list loads more of them in their place', async ({
  page,
}) => {
  const [remark] = partnerRequests.remarks
  partnerRequests.remarks = Array.from({ length: 25 }, (_, index) => ({ ...remark!, id: 500 + index }))
  await startAs(page, 'promoter')
  await page.goto('/#/pages_invoice/myReview/myReview')
  const remove = page.getByText('删除', { exact: true }).locator('visible=true')
  await expect(remove).toHaveCount(10)
  for (const remaining of [24, 23, 22, 21, 20]) {
    await remove.first().click()
    await page.locator('.wd-popup').getByText('删除', { exact: true }).locator('visible=true').click()
    await expect.poll(() => partnerRequests.remarks.length).toBe(remaining)
  }
  await expect(async () => {
    await page.locator('.list-end').scrollIntoViewIfNeeded()
    await expect(remove).toHaveCount(20, { timeout: 500 })
  }).toPass()
})

test("while the user's business card is loading, the page does not offer to create one", async ({ page, sandbox }) => {
  await startAs(page, 'partner')
  const releaseAnswer = sandbox.hold(getCardInfo)
  await page.goto('/#/pages_invoice/InviteUser/InviteUser')
  await expect(page.getByText('我的邀请码：')).toBeVisible()
  await expect.poll(() => sandbox.sent(queryCardAndStore).length).toBeGreaterThan(0)
  await expect(page.getByText('创建你的电子名片')).toHaveCount(0)
  releaseAnswer()
  await expect(page.getByText('品牌顾问')).toBeVisible()
})
