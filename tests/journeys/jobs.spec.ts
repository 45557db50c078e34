import { tapBackArrow, button, tapPaymentButton } from './screen'
import type { Page } from '@playwright/test'
import { orderPayment, payOrderQuery } from '@/api/basics'
import { autoAddressCode } from '@/api/home/home'
import { type JobPosting, jobAdd, jobList, recommendJob } from '@/api/jobs'
import { offSale, productDraftsDetail, storeInfo } from '@/api/shop/product'
import { productAddSmOrder } from '@/api/shopping/shopping'
import { wrapPhonePage } from '../../phone/webPage'
import { userOf } from '../../sandbox/accounts'
import { storedFiles } from '../../sandbox/files'
import { approvePosition, positions } from '../../sandbox/jobs/positions'
import { upload } from '../../sandbox/storage'
import { dragTile, pickFromAlbum, createPictureFile } from './album'
import { expect, startAs, test } from './fixture'
import { logIn, loseNextAnswer, fillStorage } from './prepare'

const shown = (page: Page, text: string | RegExp) => page.getByText(text, { exact: true }).locator('visible=true')
const tap = (page: Page, text: string | RegExp) => shown(page, text).last().click()
const signInAs = (page: Page, role: string) => page.evaluate(role => localStorage.setItem('token', role), role)
const colourOf = (src: string) =>
  ['red', 'green', 'gold'].find(colour =>
    storedFiles.get(new URL(src).pathname.replace('/oss/', ''))?.bytes.includes(colour),
  )

test('a position is saved as a draft, reviewed, seen by a visitor, closed and opened again', async ({
  page,
  browser,
  edition,
  sandbox,
}) => {
  await startAs(page, 'owner')
  await page.goto('/#/pages_invoice/professional/publishWork/publishWork?back=true')
  await page.locator('#field-jobName input').fill('茶艺师!')
  await page.locator('#field-jobDescription textarea').fill('泡茶，也讲茶')
  const finishUpload: Record<string, () => void> = {}
  const lateUpload = (name: string) => ({
    when: ({ file }: { file: { bytes: Buffer } }) => file.bytes.includes(name),
    after: new Promise<void>(done => (finishUpload[name] = done)),
  })
  sandbox.next(upload, lateUpload('red'), lateUpload('green'), { ...lateUpload('gold'), http: 500 })
  await pickFromAlbum(page, '选择图片', ['red', 'green', 'gold'].map(createPictureFile))
  const tiles = page.locator('uni-movable-view')
  await expect(tiles).toHaveCount(3)
  await page.getByText('存草稿').click()
  await expect(shown(page, '图片或视频上传中，请稍候')).toBeVisible()
  finishUpload.gold!()
  await expect(tiles).toHaveCount(2)
  // Wait until these messages have disappeared, because they lie over the pictures and would receive the touch.
  await expect(page.getByText(/请稍候|上传失败/).locator('visible=true')).toHaveCount(0)
  await dragTile(page, tiles.nth(1), tiles.nth(0)) // Moves the green picture before the red one.
  finishUpload.green!()
  finishUpload.red!()
  await page.waitForTimeout(500)

  // The app can't find out where the phone is.
  sandbox.next(autoAddressCode, { http: 502 })
  await page.locator('#field-place').click()
  await tap(page, '西湖文化广场')
  await expect(page.locator('#field-place')).toContainText('中山北路581号')
  await page.getByText('存草稿').click()
  await expect(page).toHaveURL(/AllHomeIndex|professional\/index/)

  // A draft that could not be loaded must not be overwritten.
  sandbox.next(productDraftsDetail, { http: 502 })
  await page.goto('/#/pages_invoice/professional/index/index?tabIndex=3&index=3')
  await button(page, '编辑').click()
  await expect(button(page, '提交审核')).toHaveCount(0)
  await tap(page, /重试|重新加载/)
  await expect(page.locator('#field-jobName input')).toHaveValue('茶艺师')

  await button(page, '提交审核').click()
  await expect(shown(page, '请选择职位分类').first()).toBeVisible()
  await page.locator('#field-category').click()
  await tap(page, '香港职位')
  await tap(page, '生活服务')
  await button(page, '确定').click()
  // The user has tapped on two categories but has chosen no subcategory, so the app asks him to choose one.
  await expect(shown(page, '请选择职位分类').last()).toBeVisible()
  await tap(page, '咖啡师')
  await button(page, '确定').click()
  await page.locator('#field-workNature').click()
  await tap(page, '兼职')
  await button(page, '确定').click()
  await page.locator('#field-companyName input').fill('一盏茶')
  await expect(shown(page, '请输入招工单位名称')).toHaveCount(0) // The message disappears when the field is filled in.
  await page.locator('#field-price input').fill('0.015')
  await page.locator('#field-jobNumber input').fill('1')
  await button(page, '提交审核').click()
  await expect(shown(page, '请输入推荐费').first()).toBeVisible()
  await page.locator('#field-price input').fill('66')
  await button(page, '提交审核').click()
  await expect(shown(page, '请先同意并勾选最下方发布条件')).toBeVisible()
  await page.getByText('同意推荐入职不成功').click()
  sandbox.next(autoAddressCode, { http: 502 })
  await button(page, '提交审核').click()
  await expect(shown(page, '系统错误')).toBeVisible() // The app has failed to find the region of the workplace, so it has not sent the form.
  await button(page, '提交审核').click()
  await expect(page.locator('.rounded-card', { hasText: '茶艺师' })).toContainText('审核中')
  const [sent] = sandbox.sent<JobPosting>(jobAdd)
  expect(sent).toMatchObject({ workNature: 2, price: '66', workProvince: '330000', workCity: '330100' })
  expect(sent!.images.map(({ src }) => colourOf(src))).toEqual(['green', 'red'])

  const { productId } = positions.rows[0]!
  approvePosition(productId)
  const other = await (await browser.newContext({ locale: 'zh-CN' })).newPage()
  await startAs(other)
  const stranger = edition === 'web' ? other : wrapPhonePage(other)
  await other.goto(`${sandbox.origin}/#/pages_invoice/professional/typePage/index?id=15&title=生活服务`)
  await tap(stranger, '茶艺师')
  await expect(stranger.getByText('泡茶，也讲茶').first()).toBeVisible()

  await tap(page, '开放')
  await tap(page, '茶艺师')
  await button(page, '关闭职位').click()
  await tap(page, '确认')
  await expect(button(page, '开放职位')).toBeVisible()
  await stranger.reload()
  await expect(shown(stranger, '抱歉,该职位已关闭')).toBeVisible()
  await button(page, '开放职位').click()
  await expect(button(page, '关闭职位')).toBeVisible()
  await stranger.reload()
  await expect(stranger.getByText('泡茶，也讲茶').first()).toBeVisible()
})

test.describe('paying the fee for a recommendation', () => {
  const LAST_PLACE = '/#/pages_invoice/preview/preview?productId=602'

  test('the page orders nothing when it opens, even if the storage says that the user wants to pay again; after a cancelled payment the same order is paid', async ({
    page,
    sandbox,
  }) => {
    await startAs(page, 'buyer')
    // Only in the main window, because the script also runs in each page of the phone.
    await page.addInitScript(() => self === top && localStorage.setItem('evocation', '1'))
    await page.goto(LAST_PLACE)
    await button(page, '支付推荐费').waitFor()
    await page.waitForTimeout(500)
    expect(sandbox.sent(productAddSmOrder)).toHaveLength(0)
    await button(page, '支付推荐费').click()
    await tapPaymentButton(page, '取消支付')
    await expect(page.getByText('由于您的微信余额不足或其他原因支付失败')).toBeVisible()
    await button(page, '返回').click()
    await page.reload()
    await button(page, '支付推荐费').click()
    await tapPaymentButton(page, '取消支付')
    await button(page, '重新支付').click()
    await tapPaymentButton(page, '确认支付')
    await expect(page).toHaveURL(/flag=true/)
    await expect(page.getByText('￥800.00')).toBeVisible()
    expect(sandbox.sent(productAddSmOrder)).toHaveLength(1)
  })

  test('after a refused payment, the next tap pays the same order', async ({ page, sandbox }) => {
    await startAs(page, 'buyer')
    await page.goto(LAST_PLACE)
    sandbox.next(storeInfo, { code: 4013, message: '您还没有小店' }) // A user without a shop may pay the fee for a recommendation.
    sandbox.next(orderPayment, { code: 5000, message: '支付通道繁忙' })
    await button(page, '支付推荐费').click()
    await expect(page.getByText('支付通道繁忙')).toBeVisible()
    await button(page, '支付推荐费').click()
    await tapPaymentButton(page, '确认支付')
    await expect(page).toHaveURL(/flag=true/)
    expect(sandbox.sent(productAddSmOrder)).toHaveLength(1)
  })

  test('the button says when the payment is still being confirmed; the order leads back to the position', async ({
    page,
    sandbox,
  }) => {
    await startAs(page, 'buyer')
    await page.goto(LAST_PLACE)
    sandbox.next(payOrderQuery, ...Array(4).fill({ code: 4001, message: '未支付' }))
    await button(page, '支付推荐费').click()
    await tapPaymentButton(page, '确认支付')
    await expect(button(page, '支付结果确认中')).toBeVisible()
    await expect(page).toHaveURL(/flag=true/)
    await button(page, '查看详情').click()
    await expect(page).toHaveURL(/orderDetail/)
    await tap(page, '审计助理')
    await expect(page).toHaveURL(/pages_invoice\/preview\/preview\?productId=602/)
  })

  test('the owner of a shop cannot pay a fee to it, also when his shop could not be loaded', async ({
    page,
    sandbox,
  }) => {
    await startAs(page)
    await page.goto('/#/pages_invoice/preview/preview?productId=605')
    await button(page, '支付推荐费').click()
    await signInAs(page, 'owner')
    await fillStorage(page, { userinfo: userOf(1003)! })
    sandbox.next(storeInfo, { http: 502 }, { http: 502 })
    await page.reload()
    await button(page, '支付推荐费').click()
    await expect(page.getByText(/网络错误|系统错误|服务异常/)).toBeVisible()
    await button(page, '支付推荐费').click()
    await expect(page.getByText('不可购买自己店铺的商品')).toBeVisible()
    expect(sandbox.sent(productAddSmOrder)).toHaveLength(0)
  })
})

test("the first request for jobs already names the phone's city", async ({ page, context, sandbox }) => {
  await context.grantPermissions(['geolocation'])
  await context.setGeolocation({ latitude: 30.25, longitude: 120.2 })
  await startAs(page)
  for (const [count, address] of ['index/index', 'typePage/index?id=15&title=生活服务'].entries()) {
    await page.goto(`/#/pages_invoice/professional/${address}`)
    await expect(shown(page, '杭州市').first()).toBeVisible()
    await expect(page.getByText('推荐费：').locator('visible=true').first()).toBeVisible()
    expect(sandbox.sent(recommendJob)).toHaveLength(count + 1)
  }
})

test('the title of a position is white over its video, and dark after scrolling', async ({ page }) => {
  positions.rows.find(({ productId }) => productId === 602)!.posting.video = {
    id: 1,
    name: 'clip.mp4',
    src: '/files/works/clip.mp4',
  }
  await startAs(page)
  await page.goto('/#/pages_invoice/preview/preview?productId=602')
  const title = shown(page, '职位信息')
  await expect(title).toHaveClass(/text-white/)
  // Until the browser has drawn a new page, the wheel still scrolls what was on the screen before. So the test may have to turn it again.
  await expect(async () => {
    await page.mouse.wheel(0, 400)
    await expect(title).not.toHaveClass(/text-white/, { timeout: 1000 })
  }).toPass()
})

test('a visitor keeps his filters when he opens another tab and logs in', async ({ page }) => {
  await startAs(page)
  await page.goto('/#/pages_invoice/professional/index/index')
  const rows = page.locator('.rounded-card', { hasText: '推荐费：' })
  await expect(rows).toHaveCount(10) // The location isn't known, so the list contains jobs of all places.
  await expect(page.getByText('去登录')).toHaveCount(0)
  await tap(page, '筛选')
  await expect(shown(page, '学历要求（单选）')).toBeVisible()
  await tap(page, '硕士')
  await button(page, '确定').click()
  await expect(shown(page, '筛选·1')).toBeVisible()
  await expect(rows).toHaveCount(6)
  await tap(page, '我的推荐')
  await logIn(page, 'owner')
  await expect(shown(page, '筛选·1')).toBeVisible()
  await expect(rows).toHaveCount(6)
  await tap(page, '我的推荐')
  await expect(shown(page, '全部职位')).toBeVisible()
  await expect(button(page, '编辑')).toBeVisible()

  await page.goto('/#/pages_invoice/releasePage/middle')
  await tap(page, '付费咨询')
  // The user has a consultation service already, so the app doesn't offer to create another one.
  await expect(page).toHaveURL(/myConsultationPage/)
})

test("the list of the user's own positions has every row once, also after late answers, searches and closing positions", async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'owner')
  await page.goto('/#/pages_invoice/professional/index/index?tabIndex=3')
  const closing = page.locator('uni-button', { hasText: '关闭' })
  await expect(closing).toHaveCount(10)
  await page.locator('.i-lucide-search').click()
  const field = page.locator('input').locator('visible=true').first()
  const slow = { after: new Promise(done => setTimeout(done, 900)) }
  sandbox.next(jobList, { ...slow, when: ({ keyword }: { keyword: string }) => keyword === '专员' } as never)
  await field.fill('专员')
  await field.press('Enter')
  await page.locator('.i-lucide-search').first().click()
  await field.fill('金融')
  await field.press('Enter')
  await expect(closing).toHaveCount(1)
  await page.waitForTimeout(1000)
  await expect(closing).toHaveCount(1)
  await field.fill('')
  await field.press('Enter')
  await expect(closing).toHaveCount(10)

  sandbox.next(jobList, slow as never)
  await tap(page, '待审核')
  await tap(page, '开放')
  await expect(closing).toHaveCount(10)
  for (const closedCount of [1, 2, 3]) {
    // The platform closes the second position, although its answer is lost. So the list must not show this position as open any more.
    if (closedCount === 2) await loseNextAnswer(page, offSale)
    await closing.first().click()
    await tap(page, '确认')
    await expect.poll(() => positions.rows.filter(({ state }) => state === 'closed').length).toBe(2 + closedCount)
    await page.waitForTimeout(300)
  }
  await expect(page.getByText('暂无')).toHaveCount(0)
  await expect(async () => {
    await closing.last().scrollIntoViewIfNeeded()
    await expect(closing).toHaveCount(23, { timeout: 500 })
  }).toPass()
})

test('a consultation service is published after its missing fields are filled in', async ({ page, sandbox }) => {
  await startAs(page, 'buyer')
  sandbox.next(autoAddressCode, { http: 502 })
  await page.goto('/#/pages_invoice/publishConsultation/publishConsultation')
  await button(page, '发布').click()
  await expect(shown(page, '服务简介不能为空!')).toBeVisible()
  await page.locator('textarea').fill('十年产品经验，帮您把想法变成能落地的方案，从需求到上线逐步讲清楚。')
  await button(page, '增加工作时段').click()
  await button(page, '知道了').click()
  await tap(page, '仅服务时间内接听')
  await tap(page, '确认设置')
  await page.locator('input').locator('visible=true').last().fill('0.5')
  await button(page, '发布').click()
  await expect(page.getByText('付费咨询最低1元/分').last()).toBeVisible()
  await page.locator('input').locator('visible=true').last().fill('5')
  await button(page, '发布').click()
  await expect(page).toHaveURL(/cardDetail\/index\?userId=1002&tab=consultancy/)
})

test('the owner of a shop with several members must say who takes the calls', async ({ page }) => {
  await startAs(page, 'owner')
  await page.goto('/#/pages_invoice/publishConsultation/publishConsultation')
  await page.locator('textarea').fill('合同审查、劳动争议与公司设立，先听清楚问题，再给出能照着做的建议和步骤。')
  await button(page, '发布').click()
  await expect(shown(page, '服务商不能为空')).toBeVisible()
  await tap(page, '未添加')
  await expect(shown(page, '服务商列表')).toBeVisible()
})

test('the text of a new position is kept when the user goes back', async ({ page }) => {
  await startAs(page, 'owner')
  await page.goto('/#/pages_invoice/professional/index/index?tabIndex=3')
  const open = () => page.goto('/#/pages_invoice/professional/publishWork/publishWork?back=true')
  await open()
  await page.locator('#field-jobDescription textarea').fill('泡茶，也讲茶')
  await tapBackArrow(page)
  await expect(page.locator('#field-jobDescription')).toHaveCount(0)
  await open()
  await expect(page.locator('#field-jobDescription textarea')).toHaveValue('泡茶，也讲茶')
})
