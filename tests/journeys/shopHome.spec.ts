import { button, tapBackArrow } from './screen'
import { checkoutActivityAssist, userActivityHelp } from '@/api/funds'
import { listCategory } from '@/api/home/search'
import { batchAddProductShareByCart } from '@/api/shop/product'
import { getUserStoreData } from '@/api/shop/report'
import { modifyStoreInfo, queryStoreInfo } from '@/api/shop/shop'
import { sendNotice, WORKPLACE_NOTICE_TYPE } from '../../sandbox/messages/notices'
import { redPackets } from '../../sandbox/shopping/products'
import { shopsOfOwners } from '../../sandbox/shop/workplaces'
import { createStaffMember, staff } from '../../sandbox/team/staff'
import { expect, startAs, test } from './fixture'
import { logIn } from './prepare'

const HOME = '/#/pages_potential_stores/smallpage/smallpage'
const SETTINGS = '/#/pages_potential_stores/adminSettings/adminSettings?index=8'

test("an owner sees the money and the members of the shop, offers another shop's product once, and reads why a second product is refused", async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'owner')
  await page.goto(HOME)
  await expect(page.getByText(/^总资金\s*￥\s*[1-9]/)).toBeVisible()
  await expect(page.getByText('店铺成员')).toBeVisible()
  await expect(page.getByText('25', { exact: true }).last()).toBeVisible()
  const agentButtons = page.locator('uni-button', { hasText: '一键代理' }).locator('visible=true')
  await expect(agentButtons).toHaveCount(2)
  await agentButtons.first().dblclick()
  await expect(page.getByText('带货成功')).toBeVisible()
  await expect(page.getByText('带货成功')).toBeHidden()
  sandbox.next(batchAddProductShareByCart, { code: 4018, message: '失败', data: '该商品暂不支持代理' })
  await agentButtons.first().click()
  await expect(page.getByText('该商品暂不支持代理')).toBeVisible()
  expect(sandbox.sent(batchAddProductShareByCart)).toHaveLength(2)

  await page.getByText('纠纷处理').click()
  await expect(page).toHaveURL(/orderManage\?status=.+&newStatus=6/)
})

test('a member of a shop sees notices about their own tasks, but not the figures, members and settings of the shop', async ({
  page,
}) => {
  staff.members[301]!.push(createStaffMember({ userId: 1002, name: '沈青禾', position: '' }, 0))
  for (const title of ['录入系统', '整理客户资料'])
    sendNotice(
      1002,
      WORKPLACE_NOTICE_TYPE,
      '任务提醒',
      `任务“${title}”后天到期`,
      '/pages_potential_stores/taskManager/taskManager?index=2',
    )
  await startAs(page, 'buyer')
  await page.goto(HOME)
  await expect(page.getByText('子账号')).toBeVisible()
  for (const text of ['店铺数据', '店铺成员', '店铺设置']) await expect(page.getByText(text)).toHaveCount(0)
  await page.getByText('个人旗舰版').click()
  await page.getByText('工作台', { exact: true }).dblclick()
  const group = page.locator('.gap-3', { hasText: '任务“整理客户资料”后天到期' }).last()
  await expect(group.getByText('2', { exact: true })).toBeVisible()
  await group.click()
  await page.getByText('任务“整理客户资料”后天到期').locator('visible=true').click()
  await expect(page).toHaveURL(/taskManager\?index=2/)
  await tapBackArrow(page)
  await expect(page).toHaveURL(/msgDetail/)
  await tapBackArrow(page)
  await expect(group.getByText('2', { exact: true })).toHaveCount(0)
  await page.getByText('工作团队').click()
  await expect(page).toHaveURL(/workTeam\/workTeam/)
  await tapBackArrow(page)
  await expect(page).toHaveURL(/workbench/)
  await page.getByText('店铺', { exact: true }).locator('visible=true').click()
  await expect(page).toHaveURL(/smallpage\/smallpage/)
})

test('a shop that the platform has closed opens neither by the button nor by its address until it is allowed again', async ({
  page,
}) => {
  shopsOfOwners.own[1003]!.storeStatus = 23
  await startAs(page, 'owner')
  await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
  await page.getByText('我的小店').locator('visible=true').click()
  await expect(page.getByText('您的店铺资格已被关停，请联系店长处理!')).toBeVisible()
  await page.getByText('已知悉').click()
  await expect(page).toHaveURL(/AllHomeIndex/)
  await page.goto('/#/pages_potential_stores/smallpage/smallpage')
  await expect(page.getByText('您的店铺资格已被关停，请联系店长处理!').locator('visible=true')).toBeVisible()
  await expect(page.getByText('待办数据')).toHaveCount(0)

  shopsOfOwners.own[1003]!.storeStatus = 1
  await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
  await page.getByText('我的小店').locator('visible=true').click()
  await expect(page.getByText('待办数据').locator('visible=true')).toBeVisible()
})

test('settings that failed to load cannot be saved, and changing one setting keeps the others', async ({
  page,
  sandbox,
}) => {
  page.on('filechooser', chooser => {
    const picture = '<svg xmlns="http://www.w3.org/2000/svg" width="300" height="300"><path d="M0 0h300v300H0z"/></svg>'
    chooser.setFiles({ name: 'shop.svg', mimeType: 'image/svg+xml', buffer: Buffer.from(picture) })
  })
  sandbox.next(queryStoreInfo, { code: 4001, message: '系统繁忙' })
  sandbox.next(listCategory, { code: 200 }, { http: 500 })
  await startAs(page, 'owner')
  await page.goto(SETTINGS)
  await expect(page.getByText('小店名称')).toHaveCount(0)
  await button(page, '重试').click()
  await page.getByText('行业分类').click() // only the list of industries has failed to load
  await button(page, '重试').click()
  await expect(page.getByText('财税', { exact: true })).toBeVisible()
  await button(page, '取消').click()
  await page.getByText('小店名称').click()
  const name = page.locator('input').locator('visible=true')
  await name.fill('青禾')
  await button(page, '取消').click()

  await page.getByText('店铺头像').click()
  await page.getByText('从相册选择').click()
  sandbox.next(queryStoreInfo, { http: 502 })
  await button(page, '完成').click()
  await expect(page.getByText('修改成功')).toBeVisible()
  await button(page, '重试').click() // The user loads the settings again, because his next change sends all of them, and the new picture must be among them.

  await page.getByText('行业分类').click()
  await page.getByText('财税', { exact: true }).click()
  sandbox.next(modifyStoreInfo, { code: 4002, message: '行业不符' })
  await button(page, '修改').click()
  await expect(page.getByText('行业不符')).toBeVisible()
  await button(page, '修改').click()
  await expect(page.getByText('法律 财税 更多...')).toBeVisible()

  await page.getByText('争议解决机制').click()
  await button(page, '修改').click() // The user has changed nothing, so this tap sends nothing.
  await expect(button(page, '修改')).toHaveCount(0)
  const headImg = expect.stringMatching(/^http.+jpe?g$/)
  const otherSettings = { name: '知衡法律服务', disputeType: 0, headImg }
  expect(sandbox.sent(modifyStoreInfo)).toEqual([
    { ...otherSettings, categoryIds: [11] },
    ...Array.from({ length: 2 }, () => ({ ...otherSettings, categoryIds: [11, 14] })),
  ])
})

test('helping a friend counts once and brings one red packet, and minutes later the page still reports the success', async ({
  page,
  sandbox,
}) => {
  await page.clock.install()
  await startAs(page)
  await page.goto('/#/pages_potential_stores/redPacket/redPacket?code=YD1003')
  await button(page, '立即邀请').click()
  await logIn(page, 'buyer')
  await expect(page.getByText('好友周慕云邀你帮TA助力')).toBeVisible()
  await button(page, '帮TA助力').dblclick()
  await expect(page.getByText('助力成功')).toBeVisible()
  const requestsBefore = sandbox.sent(userActivityHelp).length
  for (let minute = 0; minute < 2; minute++) await page.clock.runFor(60000)
  await expect.poll(() => sandbox.sent(userActivityHelp).length).toBeGreaterThan(requestsBefore)
  await expect(page.getByText('助力成功')).toBeVisible()
  expect(sandbox.sent(checkoutActivityAssist)).toHaveLength(1)
  expect(redPackets.of[1002]!.filter(({ name }) => name === '好友助力红包')).toHaveLength(1)
  await page.reload()
  await expect(page.getByText('您已为TA助力过')).toBeVisible()
})

test('a large sales figure is shown in full, also on a small phone', async ({ page, sandbox }) => {
  await page.setViewportSize({ width: 360, height: 740 })
  await startAs(page, 'owner')
  sandbox.next(getUserStoreData, { code: 200, data: { volumeBusiness: 21480512.35 } })
  await page.goto(HOME)
  const sales = page.getByText('21,480,512.35').locator('visible=true').last()
  await expect(sales).toBeVisible()
  const { width, needed } = await sales.evaluate(({ clientWidth, scrollWidth }) => ({
    width: clientWidth,
    needed: scrollWidth,
  }))
  expect(needed).toBeLessThanOrEqual(width)
})
