import { button, visibleText } from './screen'
import type { Page } from '@playwright/test'
import {
  getFinanceStatementCount,
  getRedPacketInfo,
  getStoreFinanceById,
  getStoreOtherInfo,
  getUserAllBankCard,
  getUserBankCardInfo,
  getUserSignStatus,
  payEnsureMoney,
  updateUserBankCard,
  usableAmountCashOut,
  withdrawalApplication,
} from '@/api/funds'
import { getUserRealName } from '@/api/partners/programme'
import { accountStore } from '../../sandbox/accounts'
import { shopBalanceOf, shopLedger } from '../../sandbox/funds/ledger'
import { payoutData } from '../../sandbox/funds/payout'
import {
  commissions,
  commissionsOf,
  SOURCE_DIRECT_INVITATION,
  COMMISSION_WITHDRAWABLE,
  COMMISSION_WITHDRAWING,
  SHOP_PRODUCT_LINE,
} from '../../sandbox/partners/commissions'
import { redPacketWithdrawals } from '../../sandbox/funds/wallet'
import { expect, startAs, test } from './fixture'
import { clickWithEndedLogin, logIn, loseNextAnswer } from './prepare'

const S = '/#/pages_potential_stores'
const FORM = `${S}/accountFunds/components/withdraw/withdraw`
const amount = (page: Page) => page.locator('input').locator('visible=true').first()
const text = (page: Page, words: string | RegExp) => page.getByText(words).locator('visible=true').last()
/** The number of withdrawals in the demo data. `requestedWithdrawals` returns only those that a test has added. */
const earlierWithdrawals = shopLedger.applications.length
const requestedWithdrawals = () =>
  shopLedger.applications
    .slice(0, shopLedger.applications.length - earlierWithdrawals)
    .map(({ businessType, storeId, card, fen }) => ({ businessType, storeId, card: card.id, fen }))

test.describe('withdrawing money', () => {
  test.beforeEach(({ page }) => startAs(page, 'owner'))

  test('the bank card that the user has chosen stays chosen while he looks at another page; a double tap withdraws once', async ({
    page,
    sandbox,
  }) => {
    await page.goto(`${FORM}?storeId=301&bankNameAndTailNumber=中国工商银行(5674)`)
    await text(page, '中国工商银行(5674)').click()
    await text(page, '招商银行(5678)').click()
    await page.evaluate(() => {
      location.hash = '/pages_potential_stores/settleQuery/settleQuery'
    })
    await expect(text(page, '查询合计')).toBeVisible()
    await page.goBack()
    await expect(text(page, '到账银行')).toBeVisible()
    await expect.poll(sandbox.quiet).toBe(true)
    await expect(text(page, '招商银行(5678)')).toBeVisible()
    const before = shopBalanceOf(301, 0).usable
    await amount(page).fill('100.5')
    await button(page, '确认提现').dblclick()
    await expect(text(page, '提现申请提交成功！')).toBeVisible()
    expect(requestedWithdrawals()).toEqual([{ businessType: 0, storeId: 301, card: 602, fen: 10050 }])
    await text(page, '关闭').click()
    await expect(amount(page)).toHaveValue(String((before - 10050) / 100))
  })

  test('an amount that the user types before the balance has loaded is the amount that is withdrawn', async ({
    page,
    sandbox,
  }) => {
    const sendAnswer = sandbox.hold(getStoreFinanceById)
    await page.goto(`${FORM}?storeId=301&businessType=0&bankNameAndTailNumber=支付宝`)
    await amount(page).fill('20')
    sendAnswer()
    await expect(text(page, /可提现金额\(元\)：\d/)).toBeVisible()
    await button(page, '确认提现').click()
    await expect(text(page, '提现申请提交成功！')).toBeVisible()
    expect(requestedWithdrawals()).toEqual([{ businessType: 0, storeId: 301, card: 601, fen: 2000 }])
  })

  test('when the answer to withdrawing the whole balance is lost, the page links to the list of withdrawals', async ({
    page,
  }) => {
    await page.goto(`${FORM}?storeId=301&bankNameAndTailNumber=支付宝`)
    await expect(amount(page)).toHaveValue(/\d/)
    await loseNextAnswer(page, usableAmountCashOut)
    await button(page, '确认提现').click()
    await expect(text(page, '网络错误，提现申请可能已经提交')).toBeVisible()
    await expect(page.getByText('可提现金额(元)：0.00元')).toBeVisible()
    expect(requestedWithdrawals()).toHaveLength(1)
    await visibleText(page, '我的提现申请').click()
    await expect(text(page, '审核中')).toBeVisible()
  })

  test('after a refusal the typed amount stays, and the page shows the new balance', async ({ page, sandbox }) => {
    await page.goto(`${FORM}?storeId=301&bankNameAndTailNumber=支付宝`)
    await expect(amount(page)).toHaveValue(/\d/)
    await amount(page).fill('30')
    sandbox.next(usableAmountCashOut, { code: 4009, message: '可提现金额不足' })
    sandbox.next(getStoreFinanceById, { code: 200, data: { storeId: 301, virtualUsableAmount: 12.5, minAccount: 10 } })
    await button(page, '确认提现').click()
    await expect(text(page, '可提现金额不足')).toBeVisible()
    await expect(text(page, '12.50元')).toBeVisible()
    await expect(amount(page)).toHaveValue('30')
  })

  test('the user must choose an account for his commissions, and a part of them is withdrawn to the cent', async ({
    page,
  }) => {
    const [opened] = commissions.entries.filter(
      ({ orderType, source }) => orderType === SHOP_PRODUCT_LINE.orderType && source === SOURCE_DIRECT_INVITATION,
    )
    commissions.entries.unshift({ ...opened!, id: 1, owner: 1003, commission: 0.3, state: COMMISSION_WITHDRAWABLE })
    const earned = () => commissionsOf(1003).map(({ commission, state }) => [commission, state])
    await page.goto(`${FORM}?businessType=2&commission=0.3`)
    await amount(page).fill('0.1')
    await button(page, '确认提现').click()
    await expect(text(page, '请选择提现方式')).toBeVisible()
    await text(page, '支付宝').click()
    await button(page, '确认提现').click()
    await expect(text(page, '提现申请提交成功！')).toBeVisible()
    expect(earned()).toEqual([
      [0.1, COMMISSION_WITHDRAWING],
      [0.2, COMMISSION_WITHDRAWABLE],
    ])
    await text(page, '查看申请').click()
    await expect(text(page, '佣金提现')).toBeVisible()
    await page.goBack()
    await expect(text(page, '可提现佣金(元)：0.20元')).toBeVisible()
  })

  test('when another user logs in, he withdraws from his own shop to his own account', async ({ page }) => {
    payoutData.signed.add('1004')
    await page.goto(`${FORM}?storeId=301&bankNameAndTailNumber=微信`)
    await expect(text(page, '立即绑定')).toBeVisible()
    await clickWithEndedLogin(text(page, '立即绑定'))
    await logIn(page, 'professional')
    await expect(button(page, '修改绑定信息')).toBeVisible()
    await page.goBack()
    await expect(text(page, '账户：林知远')).toBeVisible()
    await expect(amount(page)).toHaveValue(/\d/) // The amount is filled in with the balance of the shop whose owner has just logged in.
    await amount(page).fill('20')
    await button(page, '确认提现').click()
    await expect(text(page, '提现申请提交成功！')).toBeVisible()
    expect(requestedWithdrawals()).toEqual([{ businessType: 0, storeId: 302, card: 604, fen: 2000 }])
  })

  test("the deposit of the user's own shop can be withdrawn, also when the address of the page names no shop", async ({
    page,
  }) => {
    await page.goto(`${S}/marginPayment/marginPayment`)
    await expect(text(page, '最低缴纳500')).toContainText('2500')
    await page.getByText('提现', { exact: true }).first().click()
    await expect(amount(page)).toHaveValue('2500')
    await amount(page).fill('9')
    await button(page, '确认提现').click()
    await expect(text(page, '提现金额不能小于10元')).toBeVisible()
    await amount(page).fill('500')
    await button(page, '确认提现').click()
    await expect(text(page, '提现申请提交成功！')).toBeVisible()
    expect(requestedWithdrawals()).toEqual([{ businessType: 3, storeId: 301, card: 603, fen: 50000 }])
    await text(page, '关闭').click()
    await expect(amount(page)).toHaveValue('2000')
  })
})

test('a new professional certifies himself, signs the contract and withdraws; when that is refused, he sees the reason and has the money back', async ({
  page,
  sandbox,
}) => {
  const user = accountStore.users.find(({ role }) => role === 'professional')!
  Object.assign(user, { authenticationStatus: 0 })
  payoutData.of[1004] = []
  await startAs(page, 'professional')
  await page.goto(`${S}/accountFunds/accountFunds?storeId=302`)
  // The first of these buttons withdraws the income from services.
  const withdraw = page.locator('uni-button', { hasText: '提现' }).locator('visible=true').first()
  await withdraw.click()
  await expect(text(page, '灵工签约需要实名认证，请完成后再开通！')).toBeVisible()
  await text(page, '取消').click()
  Object.assign(user, { authenticationStatus: 1 })
  await withdraw.click()
  await expect(text(page, '您需完成灵工签约才能进行提现')).toBeVisible()
  await button(page, '确定签约').click()
  await expect(text(page, '签约成功')).toBeVisible()

  // When the user taps before the answers have arrived, the app waits for the answers.
  const sendAnswer = sandbox.hold(getUserSignStatus)
  await page.reload()
  await withdraw.click()
  sendAnswer()
  await expect(text(page, '虚拟服务资金提现')).toBeVisible()
  await text(page, '银行卡').click()
  await text(page, '请选择银行卡').click()
  await text(page, '添加银行卡').click()
  for (const [place, value] of ['6225880112345678', '招商银行', '杭州滨江支行', '13800000004'].entries())
    await page.locator('input').locator('visible=true').nth(place).fill(value)
  await button(page, '提交保存').click()
  await text(page, '招商银行(5678)').click()
  await amount(page).fill('50')
  await button(page, '确认提现').click()
  await expect(text(page, '提现申请提交成功！')).toBeVisible()
  expect(requestedWithdrawals()).toMatchObject([{ businessType: 0, storeId: 302, fen: 5000 }])

  Object.assign(shopLedger.applications[0]!, { status: 2, remark: '银行卡已注销' })
  await page.goto(`${S}/capitalFlow/capitalFlow?storeId=302&businessTypeIndex=1&statusIndex=5`)
  await text(page, '备注: 提现至招商银行').first().waitFor()
  await page.getByText('查看详情').first().click()
  await expect(text(page, '拒绝原因: 银行卡已注销')).toBeVisible()
  await page.goto(`${S}/accountFunds/accountFunds?storeId=302`)
  // After the refused withdrawal, the money is back in the balance.
  await expect(text(page, String(Math.floor(shopBalanceOf(302, 0).usable / 100)))).toBeVisible()
})

test('a user must be certified before he adds a bank card, and is not asked again when he returns certified', async ({
  page,
}) => {
  const user = accountStore.users.find(({ role }) => role === 'professional')!
  Object.assign(user, { authenticationStatus: 0 })
  await startAs(page, 'professional')
  await page.goto(`${S}/bankCard/bankCard`)
  await page.goto(`${S}/addBankCard/addBankCard`)
  const question = page.getByText('您还未实名，实名后才能添加银行卡！').locator('visible=true')
  for (const authenticationStatus of [0, 1]) {
    await text(page, '前往实名').click()
    await text(page, '真实姓名').waitFor()
    Object.assign(user, { authenticationStatus })
    await page.goBack()
    await expect(page).toHaveURL(/addBankCard/)
    await expect(question).toHaveCount(1 - authenticationStatus)
  }
  await expect(text(page, '林知远')).toBeVisible()
})

test('payout accounts that could not be loaded are not overwritten', async ({ page, sandbox }) => {
  await startAs(page, 'owner')
  const refused = { code: 500, message: '系统错误' }
  sandbox.next(getUserAllBankCard, refused)
  await page.goto(`${S}/bankCard/bankCard?index=1`)
  await expect(text(page, '加载失败')).toBeVisible()
  await expect(button(page, '绑定')).toHaveCount(0)
  await button(page, '重试').click()
  await text(page, '默认提现方式').click()
  await button(page, '修改绑定信息').click()
  await expect(text(page, '修改成功')).toBeVisible()
  expect(payoutData.of[1003]).toMatchObject([{ id: 601, isDefault: 1 }, { isDefault: 0 }, { isDefault: 0 }])

  sandbox.next(getUserBankCardInfo, refused)
  await page.goto(`${S}/addBankCard/addBankCard?id=602`)
  await button(page, '重试').click()
  await page.locator('input').locator('visible=true').last().fill('13900000003')
  await button(page, '提交保存').click()
  await expect.poll(() => sandbox.sent(updateUserBankCard).length).toBe(2)
  expect(payoutData.of[1003]![1]).toMatchObject({ unitAccount: '6225880112345678', mobile: '13900000003', type: 2 })
})

test('a payout account is added once, under the certified name of its holder', async ({ page, sandbox }) => {
  await startAs(page, 'buyer')
  const sendRealName = sandbox.hold(getUserRealName)
  await page.goto(`${S}/bankCard/bankCard?index=1`)
  await expect(text(page, '卡包')).toBeVisible()
  await expect(button(page, '绑定支付宝')).toHaveCount(0)
  sendRealName()
  await amount(page).fill('13800000002')
  sandbox.next(getUserAllBankCard, { code: 500, message: '系统错误' })
  await button(page, '绑定支付宝').click()
  // The platform has added the payout account, but the app fails to load it. So the page must not say that the user has no account.
  await expect(button(page, '重试')).toBeVisible()
  await expect(button(page, '绑定支付宝')).toHaveCount(0)
  await button(page, '重试').click()
  await expect(button(page, '修改绑定信息')).toBeVisible()
  expect(payoutData.of[1002]).toMatchObject([{ alipayAccount: '13800000002', userName: '沈青禾' }])
})

test('a default account that could not be loaded is requested again by the tap on 提现', async ({ page, sandbox }) => {
  await startAs(page, 'owner')
  sandbox.next(getStoreOtherInfo, { code: 500, message: '系统错误' })
  await page.goto(`${S}/accountFunds/accountFunds?storeId=301`)
  await expect(page.locator('.cell', { hasText: '保证金' })).toContainText('–')
  await page.locator('uni-button', { hasText: '提现' }).first().click()
  await expect(text(page, '中国工商银行(5674)')).toBeVisible()
})

test('a deposit is ordered once, and counts when it has been paid', async ({ page, sandbox }) => {
  await startAs(page, 'owner')
  await page.goto(`${S}/accountFunds/accountFunds?storeId=301`)
  await text(page, '保证金(充值/提现)').click()
  await button(page, '确认缴纳').click()
  await expect(text(page, '请阅读并同意《保证金服务协议》')).toBeVisible()
  await text(page, '我已经阅读并同意').click({ position: { x: 60, y: 8 } })
  sandbox.next(payEnsureMoney, { code: 4001, message: '店铺已冻结' })
  await button(page, '确认缴纳').click()
  await expect(text(page, '店铺已冻结')).toBeVisible()
  await button(page, '确认缴纳').click()
  await page.getByRole('dialog').getByRole('button', { name: '取消支付' }).click()
  await button(page, '确认缴纳').click()
  await page.getByRole('dialog').getByRole('button', { name: '确认支付' }).click()
  await expect(text(page, '保证金(充值/提现)')).toBeVisible()
  await expect(text(page, '3000')).toBeVisible()
  expect(sandbox.sent(payEnsureMoney)).toHaveLength(2) // The platform has received two requests for the deposit: it has refused the first one, and the user has paid the second one.
})

test('a red packet that was cashed out is not offered again when the page fails to load', async ({ page, sandbox }) => {
  await startAs(page, 'buyer')
  await page.goto(`${S}/redPacket/details?id=62`)
  await button(page, '提现').click()
  sandbox.next(getRedPacketInfo, { code: 500, message: '系统错误' })
  await button(page, '申请提现').click()
  await expect(button(page, '重试')).toBeVisible()
  await expect(button(page, '提现')).toHaveCount(0)
  expect(redPacketWithdrawals.cashedOut).toHaveLength(1)
})

test('cashing out a red packet also changes the wallet on the page below', async ({ page }) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_invoice/myWallet/myWallet')
  const usable = page.locator('uni-button', { hasText: '查看' }).locator('visible=true')
  await usable.first().waitFor()
  const before = await usable.count()
  const balance = await page.locator('.text-hero').locator('visible=true').first().innerText()
  await usable.first().click()
  await button(page, '提现').click()
  await button(page, '申请提现').click()
  await expect(text(page, '提现申请提交成功！')).toBeVisible()
  await page.goBack()
  await expect(usable).toHaveCount(before - 1)
  await expect(text(page, balance)).toHaveCount(0)
})

test('a red packet is cashed out once, also when the answer is lost', async ({ page, sandbox }) => {
  await startAs(page, 'buyer')
  await page.goto(`${S}/redPacket/myRedPacket`)
  await page.getByText('查看详情').first().click()
  await button(page, '提现').click()
  await text(page, '微信').click()
  await text(page, '支付宝').click()
  const fields = page.locator('input').locator('visible=true')
  await fields.nth(0).fill('沈青禾')
  await fields.nth(1).fill('13800000002')
  await button(page, '申请提现').dblclick()
  await expect(text(page, '提现申请提交成功！')).toBeVisible()
  await expect(button(page, '去使用')).toHaveCount(0)
  expect(redPacketWithdrawals.cashedOut).toMatchObject([{ redPacketId: '61', type: 1, name: '沈青禾', paid: 18 }])
  await page.goBack()
  await expect(page.getByText('新人红包')).toHaveCount(0)

  await page.getByText('查看详情').first().click()
  await button(page, '提现').click()
  await loseNextAnswer(page, withdrawalApplication)
  await button(page, '申请提现').click()
  await expect(text(page, '网络错误，请稍后重试')).toBeVisible()
  await expect(text(page, '已提现')).toBeVisible()
  await expect(button(page, '提现')).toHaveCount(0)
  expect(redPacketWithdrawals.cashedOut).toMatchObject([{}, { redPacketId: '62', type: 0, paid: 100 }])
  expect(sandbox.sent(getRedPacketInfo).length).toBeGreaterThan(3)
})

test('a filter opens at the first touch, also at a slow one, and a single day can be the whole period', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'owner', { quick: false })
  await page.goto(`${S}/settleQuery/settleQuery`)
  const finger = await page.context().newCDPSession(page)
  async function touch(words: string) {
    const element = page.getByText(words, { exact: true }).locator('visible=true').last()
    await element.click({ trial: true })
    await page.waitForTimeout(600) // Waits, because the app ignores a tap on something that has only just appeared.
    const { x, y, width, height } = (await element.boundingBox())!
    const touchPoints = [{ x: x + width / 2, y: y + height / 2 }]
    await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints })
    await page.waitForTimeout(150)
    await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  }
  await touch('结算单号')
  await touch('订单编号')
  await expect(page.locator('.wd-drop-menu__item').first()).toHaveText('订单编号')

  await touch('结算时间')
  await touch('选择开始结算时间')
  await touch('完成')
  // A single day is a complete period, so the app doesn't ask for its end.
  await expect(text(page, '选择结束结算时间')).toHaveCount(0)
  await touch('确定')
  await expect
    .poll(() => sandbox.sent<{ endTime: string }>(getFinanceStatementCount).at(-1)!.endTime)
    .toMatch(/ 23:59:59$/)
})
