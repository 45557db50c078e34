import { button, visibleText } from './screen'
import { myAddressPageList } from '@/api/account/address'
import { addRealname } from '@/api/account/user'
import { accountStore } from '../../sandbox/accounts'
import { addressBooks } from '../../sandbox/account/addresses'
import { expect, startAs, test } from './fixture'
import { logIn } from './prepare'

test('the user adds an address with its province, city, district and street, and a tap hands it to the page that asked for an address', async ({
  page,
  context,
}) => {
  await context.grantPermissions(['geolocation'])
  await context.setGeolocation({ latitude: 30.25, longitude: 120.2 })
  addressBooks.of[1002] = []
  await startAs(page, 'buyer')
  await page.goto('/#/pages_potential_stores/deliveryAddress/deliveryAddress')
  await expect(page.getByText('一个地址也没有')).toBeVisible()
  await button(page, '添加收货地址').click()
  await button(page, '保存').click()
  await expect(page.getByText('请输入收件人')).toBeVisible()
  const fields = page.locator('input').locator('visible=true')
  await fields.nth(0).fill('沈青禾')
  await fields.nth(1).fill('13800000002')
  await page.getByText('省、市、区、街道').click()
  await expect(page.getByText('文华街道')).toBeVisible() // The app has found this street by the phone's location.
  await page.getByText('江苏省').click()
  await page.getByText('南京市').click()
  await button(page, '选择地址').click()
  await expect(page.getByText('请选择区/县')).toBeVisible()
  await page.getByText('玄武区').click()
  await page.getByText('东湖镇').click()
  await button(page, '选择地址').click()
  await page.locator('textarea').fill('中山路8号')
  await button(page, '保存').click()
  await expect(page.getByText('江苏省 南京市 玄武区 东湖镇')).toBeVisible()
  expect(addressBooks.of[1002]).toMatchObject([
    { addressCityId: '320100', addressStreet: '东湖镇', addressDetail: '中山路8号' },
  ])
  await page.getByText('管理', { exact: true }).click()
  await page.getByText('删除', { exact: true }).click()
  await expect(page.getByText('是否删除该收货地址？')).toBeVisible()
  await visibleText(page, '取消').click()

  // The app starts again. Otherwise the router would keep the open page, because only the query of its address changes.
  await page.goto('about:blank')
  await page.goto('/#/pages_potential_stores/deliveryAddress/deliveryAddress?getAddress=true')
  await page.getByText('中山路8号').click()
  await expect(page).not.toHaveURL(/deliveryAddress/)
  expect(await page.evaluate(() => localStorage.getItem('receiving_address'))).toContain('中山路8号')
})

test('after switching between 收货地址 and 发货地址 only the last page is open, and it loads again when another user signs in', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
  await page.goto('/#/pages_potential_stores/deliveryAddress/deliveryAddress')
  for (const name of ['发货地址', '收货地址', '发货地址', '收货地址']) {
    if (name === '收货地址') await expect(visibleText(page, '我的发货地址')).toBeVisible()
    else await expect(visibleText(page, '我的收货地址')).toBeVisible()
    await expect.poll(sandbox.quiet).toBe(true)
    await visibleText(page, name).click()
  }
  await expect(visibleText(page, '我的收货地址')).toBeVisible()
  await expect.poll(sandbox.quiet).toBe(true)
  sandbox.next(myAddressPageList, { http: 401 })
  await visibleText(page, '发货地址').click()
  await expect(visibleText(page, '去登录')).toBeVisible()
  const before = sandbox.sent(myAddressPageList).length
  await logIn(page, 'owner')
  await expect(visibleText(page, '我的发货地址')).toBeVisible()
  await page.waitForTimeout(1000)
  expect(sandbox.sent(myAddressPageList).length - before).toBe(1)
})

test('a wrong ID number is refused, a double tap sends the right one once, and the page then shows 实名认证已完成', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'newcomer')
  await page.goto('/#/pages_first_one/certificationPage/certificationPage')
  await page.getByText('去认证').first().click()
  const fields = page.locator('input').locator('visible=true')
  await fields.nth(0).fill('顾明')
  await fields.nth(1).fill('110105194912310021')
  await button(page, '立即认证').click()
  await expect(page.getByText('您输入的身份证号有误')).toBeVisible()
  await fields.nth(1).fill('11010519491231002X')
  await button(page, '立即认证').dblclick()
  await expect(page.getByText('实名认证已完成')).toBeVisible()
  expect(sandbox.sent(addRealname)).toHaveLength(1)
  await page.getByText('实名认证已完成').click()
  await expect(fields.nth(0)).toHaveValue('顾明')
  // The address must not contain the name or the ID number, because the browser's history keeps it.
  await expect(page).toHaveURL(/realNameVerification\?isView=true$/)
})

test('an unsent form of the company certification is restored for the same user, and another user does not see it', async ({
  page,
}) => {
  const form = '/#/pages_first_one/enterpriseCertification/enterpriseCertification?isPractice=1'
  await startAs(page, 'newcomer')
  await page.goto(form)
  await page.locator('textarea').first().fill('杭州青禾设计有限公司')
  await page.locator('.i-lucide-chevron-left').locator('visible=true').first().click()
  await expect(page).not.toHaveURL(/enterpriseCertification/)
  for (const [role, name] of [
    ['buyer', ''],
    ['newcomer', '杭州青禾设计有限公司'],
  ] as const) {
    await page.evaluate(
      ([token, user]) => {
        localStorage.setItem('token', token!)
        localStorage.setItem('userinfo', user!)
      },
      [role, JSON.stringify(accountStore.users.find(user => user.role === role))],
    )
    await page.goto('about:blank')
    await page.goto(form)
    await expect(page.locator('textarea').first()).toHaveValue(name)
  }
})
