import { button, visibleText } from './screen'
import { storeAccountManageV2 } from '@/api/shop/members'
import { buyStoreAccount } from '@/api/shop/shop'
import { SMS_CODE } from '../../sandbox/accounts'
import { staff } from '../../sandbox/team/staff'
import { expect, startAs, test } from './fixture'

const members = () => staff.members[301]!

test('an owner buys an account card and adds a member, whose phone number is checked by SMS; the new member finds the shop at once', async ({
  page,
  other,
  sandbox,
}) => {
  staff.cards[301] = 0
  await startAs(other, 'newcomer')
  await other.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex?index=4')
  await expect(visibleText(other, 'Drelby小店-快速开店')).toBeVisible()
  await startAs(page, 'owner')
  await page.goto('/#/pages_shop/memberList/memberList')
  await expect(page.getByText('总人数:25')).toBeVisible()
  await button(page, '新增成员').click()
  await page.getByText('去购买').click()
  await button(page, '确认购买(￥200)').dblclick()
  await page.getByRole('dialog').getByRole('button', { name: '确认支付' }).click()
  await expect(page.getByText('团队账号卡', { exact: true }).locator('visible=true')).toHaveCount(1) // When the sheet has closed, only the page shows 团队账号卡.
  expect(sandbox.sent(buyStoreAccount)).toHaveLength(1)
  expect(staff.cards[301]).toBe(1)

  await button(page, '新增成员').click()
  const inputs = page.locator('.wd-popup input').locator('visible=true')
  await inputs.first().fill('13800000004')
  await page.getByText('获取验证码').click()
  await expect(page.getByText('该用户已有小店，不能加入')).toBeVisible()
  await inputs.first().fill('13800000001')
  await page.getByText('获取验证码').click()
  await expect(page.getByText('已发送(')).toBeVisible()
  await inputs.last().fill('000000')
  await button(page, '去开通').click()
  await expect(page.getByText('验证码错误')).toBeVisible()
  await inputs.last().fill(SMS_CODE)
  await page.waitForTimeout(200) // a field reports typed text up to 100 ms late
  await button(page, '去开通').click()

  await expect(page.getByText('(补充成员信息)')).toBeVisible()
  await page.getByText('请选择部门').click()
  await page.getByText('诉讼部', { exact: true }).click()
  await page.locator('.wd-popup .min-h-11', { hasText: '劳动争议组' }).locator('.i-lucide-circle').click()
  await button(page, '完成').click()
  await page.getByText('请选择职位').click()
  await page.locator('.wd-popup').getByText('律师助理').click()
  await button(page, '立即开通').click()
  await expect(page.getByText('总人数:26')).toBeVisible()
  expect(members().at(-1)).toMatchObject({ userId: 1001, nickName: '新用户1001', positionName: '律师助理' })
  expect(staff.cards[301]).toBe(0)
  const token = await page.evaluate(() => localStorage.getItem('token'))
  expect(token).toContain('owner') // checking the new member's number must not replace the owner's login
  await expect(visibleText(other, '开店赢现金')).toBeVisible()
  await visibleText(other, '我的小店').click()
  await expect(other).toHaveURL(/smallpage/)
})

test('a new search clears the selection, so that only visible members are deleted; scrolling then shows each remaining member once', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'owner')
  await page.goto('/#/pages_shop/memberList/memberList')
  const tick = (name: string) => page.locator('.rounded-card', { hasText: name }).locator('.i-lucide-circle')
  await expect(page.getByText('陈嘉树')).toBeVisible()
  await page.getByText('删除', { exact: true }).click()
  await tick('陈嘉树').click()
  await tick('林晚晴').click()
  await page.locator('input').fill('1371000130')
  await page.locator('input').press('Enter')
  await expect(page.getByText('总人数:9')).toBeVisible()
  await button(page, '确认删除').click()
  await expect(page.getByText('请选择需要删除的成员')).toBeVisible() // the search has cleared the selection
  await page.locator('input').fill('')
  await page.locator('input').press('Enter')
  await expect(page.getByText('总人数:25')).toBeVisible()
  await tick('赵清越').click()
  await button(page, '确认删除').click()
  await page.locator('.wd-popup').getByText('确认删除').click()
  await expect(page.getByText('总人数:24')).toBeVisible()
  expect(sandbox.sent(storeAccountManageV2)).toEqual([{ operType: 5, userIds: [1304] }])

  const phones = page.getByText('绑定手机号')
  await expect(async () => {
    await page.locator('.list-end').scrollIntoViewIfNeeded()
    await expect(phones).toHaveCount(24, { timeout: 500 })
  }).toPass()
  expect(new Set(await phones.allTextContents()).size).toBe(24)
})

test("a member whose card is frozen on the member's own page is shown as frozen in the list", async ({ page }) => {
  await startAs(page, 'owner')
  await page.goto('/#/pages_shop/memberList/memberList')
  await page.getByText('陈嘉树', { exact: true }).click()
  await button(page, '冻结名片').click()
  await page.getByText('确认冻结').click()
  await expect(page.getByText('该账号处于冻结状态', { exact: true })).toBeVisible()
  expect(members()[0]).toMatchObject({ status: 23 })
  await page.goBack()
  await expect(page.locator('.i-lucide-lock').locator('visible=true')).toHaveCount(3) // Three locks are visible: those of the two frozen members, and the one on the button 冻结.
})
