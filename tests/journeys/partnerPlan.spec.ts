import { button, field, waitForPrice } from './screen'
import type { Page } from '@playwright/test'
import { oauthTokenCall } from '@/api/account/login'
import {
  activationPromotion,
  addRealnameForSignatureImg,
  corporatePerformanceInfo,
  getMyPerformanceManagement,
  getStorePageList,
  partnershipApplication,
} from '@/api/partners/commissions'
import {
  addRealnameForOther,
  checkoutUserCodeFun,
  getClassPremium,
  getMyFans,
  setUserldentity,
  transactionDataInfo,
} from '@/api/partners/members'
import { getTeamMemberList, ordinaryUserPageList } from '@/api/partners/programme'
import { SMS_CODE } from '../../sandbox/accounts'
import { now } from '../../sandbox/clock'
import {
  commissions,
  commissionsOf,
  commissionsFromSale,
  COMMISSION_WITHDRAWABLE,
  payOutWithdrawal,
  COMMISSION_LOST,
} from '../../sandbox/partners/commissions'
import { partnerRequests } from '../../sandbox/partners/marketing'
import { memberOf, partnerProgramme } from '../../sandbox/partners/members'
import { backendUploadEndpoints } from '../../sandbox/storage'
import { dragTile } from './album'
import { formatAmount } from '@/utils/text/money'
import { expect, startAs, test } from './fixture'
import { switchUser } from './friend'

/** Waits after typing, because a field reports its text up to 100 ms late. */
async function fillField(page: Page, hint: string, text: string) {
  await field(page, hint).fill(text)
  await page.waitForTimeout(200)
}

test("a partner invites a friend, earns a commission from the friend's purchase and withdraws it", async ({
  page,
  sandbox,
  edition,
}) => {
  delete partnerProgramme.codes[1005]
  await startAs(page, 'partner')
  await page.goto('/#/pages_invoice/InviteUser/InviteUser')
  await fillField(page, '请输入专属推荐码', 'N7q')
  await button(page, '确认').click()
  await expect(page.getByText('我的专属推荐码：')).toContainText('N7q')

  // The friend opens the link on a phone where another user is signed in.
  await switchUser(page, 'buyer')
  await page.goto('/#/pages_draw/InviteLogin/InviteLogin?inviteCode=N7q&isShare=1')
  await button(page, '登录 / 注册').click()
  await expect(page.getByText('手机号不能为空!')).toBeVisible()
  await fillField(page, '请输入手机号', '19912345678')
  await page.getByText('获取验证码').click()
  await expect(page.getByText('重新获取(')).toBeVisible()
  await fillField(page, '请输入验证码', '000000')
  await button(page, '登录 / 注册').click()
  await page.getByText('同意', { exact: true }).click()
  await expect(page.getByText('验证码错误')).toBeVisible()
  await fillField(page, '请输入验证码', SMS_CODE)
  await button(page, '登录 / 注册').click()
  if (edition === 'web') await page.waitForURL(/office\/download\/android/)
  else
    await expect
      .poll(() => page.evaluate(() => JSON.stringify((window as unknown as { phone: { calls: object } }).phone.calls)))
      .toContain('/office/download/')
  expect(sandbox.sent(oauthTokenCall)).toMatchObject([{ inviteCode: 'N7q' }, { inviteCode: 'N7q' }])
  const storedLogin = await page.evaluate(() => [localStorage.getItem('userinfo'), localStorage.getItem('isExpired')])
  expect(storedLogin[0]).toContain('19912345678')
  expect(storedLogin[1]).not.toContain('inviteCode')

  // The friend buys two services, and gets the money for one of them back.
  for (const email of ['one@example.com', 'two@example.com']) {
    await page.goto(`/#/pages_potential_stores/preview/preview?buyId=502&type=21&isBuyShop=true`)
    await expect(page.getByText('购买数量')).toBeVisible()
    await button(page, '立即购买').click()
    await page.locator('input').locator('visible=true').nth(1).fill(email)
    await waitForPrice(page)
    await button(page, '提交订单').click()
    await page.getByRole('dialog').getByRole('button', { name: '确认支付' }).click()
    await expect(page).toHaveURL(/flag=true/)
  }
  const [returned, earned] = commissionsOf(1005)
  returned!.state = COMMISSION_LOST

  await switchUser(page, 'partner')
  await page.goto('/#/pages_draw/myFans/myFans?today=true')
  await expect(page.getByText('用户5678').locator('visible=true')).toBeVisible()
  const entry = page.locator('.rounded-card', { hasText: earned!.businessNo }).locator('visible=true')
  await page.goto('/#/pages_draw/accumulatedCommission/accumulatedCommission?today=true')
  await expect(entry).toContainText('冻结')
  await expect(entry).toContainText(`+${formatAmount(earned!.commission)}元`)
  await expect(page.getByText('已作废')).toBeVisible()

  earned!.state = COMMISSION_WITHDRAWABLE
  await page.goto('/#/pages_draw/brokerage/brokerage?withdraw=0&team=false')
  await entry.locator('.i-lucide-circle').click()
  await button(page, '申请提现').click()
  await fillField(page, '请输入姓名', '欧阳若曦')
  await fillField(page, '请输入支付宝账号', '19900000005')
  await page.locator('.wd-popup uni-button', { hasText: '申请提现' }).click()
  await expect.poll(() => commissions.withdrawals[0]).toMatchObject({ ids: [earned!.id], sum: earned!.commission })
  payOutWithdrawal(commissions.withdrawals[0]!.id)
  await page.getByText('已提现', { exact: true }).locator('visible=true').last().click()
  await expect(page.getByText(commissions.withdrawals[0]!.businessNo)).toBeVisible()
})

test('a user becomes a promoter and applies for cities, and after an error no accepted step is sent again', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'newcomer')
  await page.goto('/#/pages_draw/partnerProject/partnerProject')
  await page.getByText('立即加入').click()
  await button(page, '签名并激活').click()
  await expect(page.getByText('请输入姓名').last()).toBeVisible()
  await fillField(page, '请输入姓名', '李一鸣')
  await fillField(page, '请输入身份证号', '330106900618002')
  await button(page, '签名并激活').click()
  await button(page, '保存').click()
  await expect(page.getByText('请手写签名')).toBeVisible()
  await dragTile(page, page.locator('uni-canvas'), page.getByText('请在下方框内签写您的姓名'))
  sandbox.next(backendUploadEndpoints[0]!, { code: 500, message: '存储繁忙' })
  await button(page, '保存').click()
  await expect(page.getByText('上传图片失败')).toBeVisible()
  expect(sandbox.sent(addRealnameForSignatureImg)).toHaveLength(0)
  await button(page, '保存').click()
  await expect(page.getByText('身份信息核验未通过')).toBeVisible()

  // After the error, the page keeps the signature and doesn't repeat the steps that the platform has accepted.
  await fillField(page, '请输入身份证号', '33010619900618002X')
  sandbox.next(activationPromotion, { code: 500, message: '系统繁忙' })
  await button(page, '签名并激活').click()
  await expect(page.getByText('系统繁忙')).toBeVisible()
  await button(page, '签名并激活').click()
  await page.getByText('成为城市合伙人').click()
  expect(sandbox.sent(addRealnameForSignatureImg)).toHaveLength(2)
  expect(partnerRequests.signatures[1001]).toContain('/oss/')

  const choose = async (row: string, ...regions: string[]) => {
    await page.getByText(row).click()
    for (const region of regions)
      await page.locator('.wd-popup').getByText(region, { exact: true }).locator('visible=true').click()
    await button(page, '确定').click()
  }
  await choose('请输入选择地区(1/10)', '浙江省', '嘉兴市', '不限')
  await page.locator('.i-lucide-circle-plus').click()
  await choose('请输入选择地区(2/10)', '浙江省', '嘉兴市', '不限')
  await expect(page.getByText('已存在，请选择其他区域!')).toBeVisible()
  await page.locator('.wd-popup').getByText('南湖区').locator('visible=true').click()
  await button(page, '确定').click()
  await expect(page.getByText('浙江省-嘉兴市-南湖区')).toBeVisible()
  const mobile = page.locator('input[type=number]').locator('visible=true')
  await mobile.fill('19900000001')
  await page.waitForTimeout(200)
  await page.evaluate(() => {
    for (const state of ['hidden', 'visible']) {
      Object.defineProperty(document, 'visibilityState', { value: state, configurable: true })
      document.dispatchEvent(new Event('visibilitychange'))
    }
  })
  await button(page, '提交申请').dblclick()
  await expect(page.getByText('提交申请成功,等待后台审核')).toBeVisible()
  expect(sandbox.sent(partnershipApplication)).toEqual([
    {
      emailAddress: '',
      mobilePhoneNumber: '19900000001',
      district: [
        { text: '浙江省-嘉兴市', value: '330000-330400' },
        { text: '浙江省-嘉兴市-南湖区', value: '330000-330400-330401' },
      ],
    },
  ])
  await page.getByText('确认', { exact: true }).click()
  await expect(page.getByText('待审核')).toHaveCount(2)
  await expect(button(page, '添加城市')).toHaveCount(0)
})

test('an internal partner makes a member a sales consultant, with exactly the code and the rates that the form shows', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'internal')
  await page.goto('/#/pages_draw/teamManagement/teamManagement')
  await page.getByText('身份设置').first().click()
  await page.getByText('代为设置信息').click()
  await button(page, '确定').click()
  await expect(page.getByText('请选择身份')).toBeVisible()
  await page.getByText('销售顾问', { exact: true }).click()

  // The platform's answer to the first code, which is valid, arrives when the user has already typed another code.
  const answerFirst = sandbox.hold(checkoutUserCodeFun, { when: ({ code }: { code: string }) => code === 'C3102' })
  await fillField(page, '请输入城市合伙人编码', 'C310')
  await page.getByText('C3102').click()
  const code = page.locator('.cell', { hasText: '城市合伙人' }).locator('input')
  await code.fill('C9999')
  await page.waitForTimeout(200)
  answerFirst()
  await button(page, '确定').click()
  await expect(page.getByText(/城市合伙人编码错误|请确认城市合伙人编码正确/)).toBeVisible()
  await code.fill('C10')
  await page.getByText('C1005', { exact: true }).click()

  // The commission rates of the first grade arrive after the user has chosen the second grade. The form must show those of the second
  // grade.
  await page.locator('uni-view.wd-switch').click()
  await button(page, '确定').click()
  await expect(page.getByText('请选择销售等级')).toBeVisible()
  const answerGold = sandbox.hold(getClassPremium)
  await page.getByText('金牌顾问').click()
  await page.getByText('银牌顾问').click()
  const rates = page.locator('.cell', { hasText: '%' }).locator('input')
  await expect(rates).toHaveCount(3)
  answerGold()
  await expect(rates.first()).toHaveValue('46')
  await rates.first().fill('99')
  await page.waitForTimeout(200)
  await rates.last().focus()
  await expect(page.getByText('最大值为51%')).toBeVisible()
  await expect(rates.first()).toHaveValue('51')

  await button(page, '确定').click()
  await expect(page.getByText('请输入姓名').last()).toBeVisible()
  await fillField(page, '请输入姓名', '苏晚晴')
  await fillField(page, '请输入身份证号', '33010619900618002X')
  await button(page, '确定').dblclick()
  await expect(page.getByText('操作成功')).toBeVisible()
  expect(sandbox.sent(addRealnameForOther)).toHaveLength(1)
  const saleConsultantUserId = 3112
  const row = (saleBusinessType: number, commissionAmount: number) => ({
    saleBusinessType,
    commissionAmount,
    gradeCode: 'XS02',
    saleConsultantUserId,
  })
  expect(sandbox.sent(setUserldentity)).toEqual([
    { saleConsultantUserId, userCode: 'C1005', list: [row(1, 51), row(2, 16), row(3, 6)] },
  ])
  await expect(page.getByText(/已实名:苏晚晴$/)).toBeVisible()
})

test('new orders can be filtered by team, and closing the filter without a change loads nothing', async ({
  page,
  sandbox,
}) => {
  const buyers = [3104, 3104, ...Array<number>(10).fill(1002)]
  commissions.entries = buyers.flatMap((buyer, index) =>
    commissionsFromSale(memberOf(buyer)!, {
      businessNo: `YD${index}`,
      title: '会员 年度',
      price: 198,
      createTime: now(),
    }),
  )
  await startAs(page, 'admin')
  await page.goto('/#/pages_draw/partnerProject/todayNewPerformance')
  const filter = page.getByText('筛选', { exact: true }).first()
  const count = (orders: number) => expect(page.getByText(`成交单数:${orders}单`)).toBeVisible()
  await count(12)
  await filter.click()
  await page.getByText('请选择团队').click() // this tap opens nothing, because the user must choose a root team (根团队) first
  await button(page, '确定').click()
  await expect(button(page, '确定')).toHaveCount(0)
  expect(sandbox.sent(transactionDataInfo)).toHaveLength(1)

  await filter.click()
  await page.getByText('请选择根团队').click()
  await page.locator('.wd-popup').getByText('顾北辰', { exact: true }).click()
  await page.getByText('请选择团队').click()
  await page.getByText('程小满', { exact: true }).last().click()
  await button(page, '确定').click()
  await count(2)
  await filter.click()
  await button(page, '重置').click()
  await count(12)
  const sent = sandbox.sent<{ rootId: unknown; teamId: unknown; startTime: string }>(transactionDataInfo)
  expect(sent.map(({ rootId, teamId }) => [rootId, teamId])).toEqual([
    ['', ''],
    [3101, 3102],
    ['', ''],
  ])
  expect(sent[0]!.startTime).toMatch(/^\d{4}-\d\d-\d\d 00:00:00$/)
})

test("the company's sales are sorted as soon as the user taps a sort order, a user's own sales only when the filter closes", async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'admin')
  for (const [address, endpoint, afterTap] of [
    ['adminPage/performance', corporatePerformanceInfo, [0, 1]],
    ['performance/performance', getMyPerformanceManagement, [0]],
  ] as const) {
    const orders = () => sandbox.sent<{ timeSort: number }>(endpoint).map(({ timeSort }) => timeSort)
    await page.goto(`/#/pages_draw/${address}`)
    await expect.poll(orders).toEqual([0])
    await page.getByText('筛选', { exact: true }).first().click()
    await page.getByText('升', { exact: true }).click()
    await expect(page.locator('.chosen', { hasText: '升' })).toBeVisible()
    await expect.poll(sandbox.quiet).toBe(true)
    expect(orders()).toEqual(afterTap)
    await button(page, '确定').click()
    await expect(button(page, '确定')).toHaveCount(0)
    await expect.poll(orders).toEqual([0, 1]) // closing the filter does not load the same list again
  }
})

test('an administrator opens one team after the other, and each list shows the data of the member whom he has tapped', async ({
  page,
  sandbox,
}) => {
  memberOf(3101)!.nickName = 'A&B "50%"'
  await startAs(page, 'admin')
  await page.goto('/#/pages_draw/superPartner/superPartner?standing=1&today=false')
  const firstVisible = (words: string | RegExp) => page.getByText(words).locator('visible=true').first()
  const tapOnCard = (name: string, words: string) =>
    page
      .locator('.rounded-card', { has: page.getByText(name, { exact: true }) })
      .locator('visible=true')
      .getByText(words)
      .click()
  const expectRequest = (endpoint: Parameters<typeof sandbox.sent>[0], body: Record<string, unknown>) =>
    expect.poll(() => sandbox.sent(endpoint).at(-1)).toMatchObject(body)

  await tapOnCard('A&B "50%"', '他的团队2人')
  await expect(firstVisible('A&B "50%"-内部合伙人 团队总人数:2人')).toBeVisible()
  await expectRequest(getTeamMemberList, { userId: '3101', page: 1 })
  await tapOnCard('程小满', '他的团队2人')
  await expect(firstVisible('程小满-城市合伙人')).toBeVisible()
  await expectRequest(getTeamMemberList, { userId: '3102' })
  await tapOnCard('叶知秋', '他的团队1人')
  await expectRequest(ordinaryUserPageList, { userId: '3103' })
  await expect(firstVisible('江临')).toBeVisible()
  await expect(firstVisible('总数:1人')).toBeVisible()
  await page.goBack()
  await tapOnCard('叶知秋', '查看直/间邀')
  await expect(firstVisible('他的直邀(')).toBeVisible()
  await expectRequest(getMyFans, { userId: '3103' })

  // Clearing the text of a search shows the whole list again.
  await page.goto('/#/pages_draw/teamManagement/teamManagement?standing=3')
  await expect(firstVisible('总数:4人')).toBeVisible()
  await page.locator('input').locator('visible=true').first().fill('叶知秋')
  await firstVisible('搜索').click()
  await expect(firstVisible('总数:1人')).toBeVisible()
  await page.locator('.i-lucide-circle-x').locator('visible=true').click()
  await expect(firstVisible('总数:4人')).toBeVisible()

  await switchUser(page, 'buyer')
  await page.goto('/#/pages_draw/cityPartnerList/cityPartnerList?standing=2')
  await expect(firstVisible('无权限访问')).toBeVisible()
})

test("a partner's lists keep the chosen filter, and the scroll position after a look at another tab", async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'partner')
  await page.goto('/#/pages_draw/partnerProject/partnerProject')
  await page.getByText('团队钱包').click()
  await expect(page.getByText('账户可用佣金')).toBeVisible()
  await expect(page.getByText('申请单', { exact: true })).toHaveCount(0) // only the partner's own wallet shows withdrawal requests

  // The state of the shop must stay visible beside a long name. Resetting the filter must not change the state of the deposit, which the
  // user chooses outside the filter.
  const shop = { storeName: '杭州西湖区知识产权与合同审查一站式法律服务中心', statusName: '正常营业' }
  sandbox.next(getStorePageList, { code: 200, data: { data: [shop], total: 1 } })
  await page.goto('/#/pages_draw/storeStatistics/storeStatistics?standing=2&isMy=true')
  await expect(page.getByText('正常营业')).toBeInViewport({ ratio: 1 })
  await page.getByText('保证金状态：全部').click()
  await page.getByText('已缴纳', { exact: true }).click()
  await page.getByText('筛选', { exact: true }).first().click()
  await button(page, '重置').click()
  await expect.poll(() => sandbox.sent(getStorePageList).at(-1)).toMatchObject({ isGuarantee: true, phone: '' })
  await expect(page.getByText('保证金状态：已缴纳')).toBeVisible()

  await page.goto('/#/pages_draw/myFans/myFans?mySelf=true')
  const rows = page.locator('.list-box').locator('visible=true')
  const scrollPosition = () =>
    rows.evaluate(box => Math.max(...[box, ...box.querySelectorAll('*')].map(element => element.scrollTop)))
  await page.locator('.rounded-card').locator('visible=true').nth(5).scrollIntoViewIfNeeded()
  const positionBefore = await scrollPosition()
  expect(positionBefore).toBeGreaterThan(100)
  await page.getByText(/^间邀用户/).click()
  const requestsBefore = sandbox.sent(getMyFans).length
  await page.getByText(/^直邀用户/).click()
  expect(await scrollPosition()).toBe(positionBefore)
  expect(sandbox.sent(getMyFans)).toHaveLength(requestsBefore)
})
