import { queryCardAndStore } from '@/api/basics'
import { callRecordList } from '@/api/consult'
import { autoAddressCode, getAllCity, getNewUserActivity, homeIndexList } from '@/api/home/home'
import { addCollect } from '@/api/works/works'
import { accountStore, SMS_CODE } from '../../sandbox/accounts'
import { redPackets } from '../../sandbox/shopping/products'
import { expect, startAs, test } from './fixture'
import { loseNextAnswer } from './prepare'

const HOME = '/#/pages_first_one/AllHomeIndex/AllHomeIndex'

test("the home page shows the services of the phone's city; a location that arrives late does not replace the user's choice", async ({
  page,
  context,
  sandbox,
}) => {
  await context.grantPermissions(['geolocation'])
  await context.setGeolocation({ latitude: 31.23, longitude: 121.47 })
  await startAs(page)
  await page.goto(HOME)
  await expect(page.getByText('上海市')).toBeVisible()
  await expect(page.getByText('小规模公司代理记账')).toBeVisible()
  expect(sandbox.sent<{ cityCode?: string }>(homeIndexList).map(({ cityCode }) => cityCode)).not.toContain(undefined)

  const sendAnswers = [1, 2].map(() => sandbox.hold(autoAddressCode))
  await page.reload()
  // After three seconds without a location, the page shows services of the whole country.
  await expect(page.getByText('合同审查与修改')).toBeVisible()
  await page.getByText('全国').click()
  const search = page.locator('uni-button', { hasText: '搜索' }).locator('visible=true')
  await search.click()
  await expect(page.getByText('请输入关键词！')).toBeVisible()
  await page.locator('input').fill('nanj')
  await search.click()
  await page.getByText('南京市').click()
  await expect(page.getByText('申论大作文逐句批改')).toBeVisible()
  expect(sandbox.sent<{ key?: string }>(getAllCity).filter(({ key }) => key)).toEqual([{ key: 'nanj' }])

  sendAnswers.forEach(answer => answer())
  await expect.poll(sandbox.quiet).toBe(true)
  await page.waitForTimeout(200)
  await expect(page.getByText('南京市')).toBeVisible()
  await page.getByText('南京市').click()
  await page.getByText('全国').locator('visible=true').last().click()
  await expect(page.getByText('合同审查与修改')).toBeVisible()
  expect(sandbox.sent<{ cityCode?: string }>(homeIndexList).at(-1)).not.toHaveProperty('cityCode')
})

test('a double tap on the star collects a service once, and a lost answer still shows it as collected; scrolling adds each service once', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto(HOME)
  const cardOf = (name: string) =>
    page.getByText(name).locator('xpath=ancestor::uni-view[contains(@class,"shadow-card")]')
  const card = cardOf('合同审查与修改')
  await card.locator('.i-lucide-star').dblclick()
  await expect(card.locator('.i-solid-star')).toBeVisible()
  expect(sandbox.sent(addCollect)).toEqual([{ subsidiaryId: null, target: 501, type: 21 }])
  // A tap on the star must not open the service.
  await expect(page.locator('uni-page[data-page*=preview]')).toHaveCount(0)

  await page.getByText('更多服务').hover()
  await expect(async () => {
    await page.mouse.wheel(0, 3000)
    await expect(page.getByText('品牌标志设计')).toBeVisible({ timeout: 300 })
  }).toPass()
  await expect(page.getByText('产品包装设计')).toHaveCount(1)

  await loseNextAnswer(page, addCollect)
  await cardOf('品牌标志设计').locator('.i-lucide-star').click()
  await expect(cardOf('品牌标志设计').locator('.i-solid-star')).toBeVisible()
})

test('when the app was opened without a network, 重试 also brings back the card and the shop of the user', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'owner')
  for (const endpoint of [queryCardAndStore, homeIndexList]) sandbox.next(endpoint, { http: 504 })
  await page.goto(HOME)
  await page.getByText('重试', { exact: true }).dispatchEvent('click') // `click` may scroll first, and scrolling loads the list again, too
  await expect(page.getByText('查看名片')).toBeVisible()
  await expect(page.getByText('我的小店')).toBeVisible()
})

test('a new user who has claimed his red packets on one page is not offered them on another', async ({ page }) => {
  await startAs(page, 'newcomer')
  await page.goto(HOME)
  await page.locator('.i-lucide-circle-x').click()
  await page.getByText('更多服务').click()
  await page.getByText('立即领取').locator('visible=true').click()
  await expect(page.getByText('满199可用')).toBeVisible()
  await page.getByText('开心收下').click()
  await expect(page.getByText('开心收下')).toBeHidden()
  await page.goBack()
  await expect(page.getByText('立即领取')).toBeHidden()
  await expect(page.getByText('待使用')).toContainText('35')
  for (const packet of redPackets.of[1001]!) packet.status = 1 // Marks the red packets of the user as used.
  await page.getByText('找工作').click()
  // Waits until the page with the jobs has opened, so that going back really returns to the home page.
  await page.getByText('推荐费：').first().waitFor()
  await page.goBack()
  await expect(page.getByText('待使用')).toHaveCount(0)
})

test('when the answer to claiming the red packets is lost, they are there and not offered again', async ({ page }) => {
  await startAs(page, 'newcomer')
  await page.goto(HOME)
  await loseNextAnswer(page, getNewUserActivity)
  await page.getByText('立即领取').click()
  await expect(page.getByText('待使用')).toContainText('35')
  await expect(page.getByText('立即领取')).toBeHidden()
})

test('after the login, the app opens the page that the visitor wanted to open before', async ({ page, sandbox }) => {
  await startAs(page)
  await page.goto(HOME)
  await page.getByText('付费咨询').click()
  await page.getByText('去登录').click()
  await page
    .locator('input')
    .first()
    .fill(accountStore.users.find(user => user.role === 'buyer')!.mobile)
  await page.locator('input').nth(1).fill(SMS_CODE)
  await page.getByText('我已阅读并同意').click({ position: { x: 8, y: 8 } })
  await page.locator('uni-button', { hasText: '手机号登录' }).click()
  await expect(
    page.locator('uni-page[data-page="pages_first_one/ConsultationRecordsPage/ConsultationRecordsPage"]'),
  ).toBeVisible()
  // The tap on 付费咨询 requests 10 phone calls, and must do so only once. The page that opens requests 20 at a time, so its requests aren't
  // counted here.
  expect(sandbox.sent<{ limit: number }>(callRecordList).filter(({ limit }) => limit === 10)).toHaveLength(1)
})

test('reading the text of a photo: the user picks and crops a photo, and the page with its text opens', async ({
  page,
}) => {
  page.on('filechooser', chooser => {
    chooser.setFiles({
      name: 'page.png',
      mimeType: 'image/svg+xml',
      buffer: Buffer.from('<svg xmlns="http://www.w3.org/2000/svg" width="300" height="300"/>'),
    })
  })
  await startAs(page, 'buyer')
  await page.goto(HOME)
  await page.locator('.i-lucide-camera').click()
  await page.getByText('拍照取字，是将拍照内容通过OCR').click()
  await page.getByText('从相册选择').click()
  await expect(page.locator('.corner')).toHaveCSS('width', '24px') // Wait until the crop frame has its styles.
  await page.locator('uni-button', { hasText: '完成' }).click()
  await expect(page.locator('uni-page[data-page="pages_adhibition/cameraTakingChar/cameraTakingChar"]')).toBeVisible()
  await page.goBack()
  await expect(page.getByText('拍照取字记录')).toBeHidden()
})
