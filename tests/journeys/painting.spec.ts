import { tapBackArrow, button, field, visibleText } from './screen'
import type { Page } from '@playwright/test'
import { getOssPolicy, orderPayment, payOrderQuery } from '@/api/basics'
import { wordsAndMember } from '@/api/shopping/platformOrder'
import { checkoutCodeIsValid } from '@/api/shopping/shopping'
import {
  createUserPaintingWorks,
  deleteMyPaintBatch,
  foundPaintingInfantOrder,
  getIndexData,
  getSceneSubjectPSubject,
  minePaintPageList,
  mjCallWord,
  paintingInfantIndex,
  paintingLexicon,
  pointsPay,
  publishWork,
} from '@/api/studio/painting'
import { getClickCreationWorkInfo } from '@/api/studio/wordArt'
import { accountStore, SMS_CODE } from '../../sandbox/accounts'
import { pointsAccountOf, addPoints, pointsLedger } from '../../sandbox/studio/credits'
import { startStudioWork } from '../../sandbox/studio/paintings'
import { setProgress, breakProgressConnections } from '../../sandbox/progress'
import { expect, startAs, test } from './fixture'
import { loseNextAnswer } from './prepare'

const acceptLogin = (page: Page) => page.locator('.uni-modal__btn_primary').click()
/** The works in the two columns of the page: first those of the left column, then those of the right one. */
const boardWorks = (page: Page) => page.locator('.grid .shadow-card')
const pay = (page: Page) => page.getByRole('dialog').getByRole('button', { name: '确认支付' }).click()

test('a user without enough points buys some, paints a picture with the chosen model and publishes it once', async ({
  page,
  sandbox,
}) => {
  pointsLedger.of[1002] = []
  addPoints(1002, 1, '注册赠送')
  await startAs(page, 'buyer')
  await page.goto('/#/pages_draw/AIDraw/aiPaint/aiPaint?id=11&pId=1&draw=true')
  await page.locator('textarea').first().fill('  雪后的山村  ')
  await page.getByText('日系动漫').click()
  await button(page, '立即生成').click()
  await expect(page.getByText('您的可用积分为:1,本次需要消耗积分为:2')).toBeVisible()
  await page.getByText('确认', { exact: true }).click()
  await page.getByText('售价 10 元').click()
  const unpaidAnswer = { code: 4002, message: '订单未支付' }
  sandbox.next(payOrderQuery, unpaidAnswer, unpaidAnswer, unpaidAnswer)
  await button(page, '立即充值').click()
  await pay(page)
  await expect(page.getByText('支付结果确认中，请在订单中查看')).toBeVisible()
  await expect(page.getByText('106 积分')).toBeVisible({ timeout: 15000 }) // the page notices the payment by itself
  expect(sandbox.sent(orderPayment)).toHaveLength(1)

  await page.getByText('更多', { exact: true }).first().click()
  await button(page, '确定').click() // this tap must not reach the button 立即生成 below the sheet
  await expect(button(page, '确定')).toBeHidden()
  expect(sandbox.sent(createUserPaintingWorks)).toEqual([])
  await button(page, '立即生成').click()
  await expect(page.getByText(/^\d+%$/).first()).toBeVisible()
  expect(sandbox.sent(createUserPaintingWorks)).toMatchObject([
    { presetWordKeywordOriginal: '雪后的山村', modelSubjectId: 302, price: 2 },
  ])
  expect(pointsAccountOf(1002).usableAccount).toBe(104)

  const newest = boardWorks(page).first().locator('img')
  await expect(newest).not.toHaveAttribute('src', (await newest.getAttribute('src'))!, { timeout: 15000 })
  await expect(page.getByText('正在生成中')).toHaveCount(1) // a work of the demo data that is never finished
  await newest.click()
  await expect(page.getByText('雪后的山村')).toBeVisible()
  await button(page, '分享作品').click()
  await button(page, '立即分享').click()
  await expect(page.getByText('请输入图文标题')).toBeVisible()
  await page.locator('input').first().fill('山村')
  await page.locator('textarea').fill('#一#二#三#四#五 好看#六')
  await expect(page.locator('textarea')).toHaveValue('#一#二#三#四#五')
  await button(page, '立即分享').dblclick()
  await expect(page).toHaveURL(/AllHomeIndex/)
  expect(sandbox.sent(publishWork)).toHaveLength(1)
})

test('a user who leaves the page while the referral code is being checked is not asked to pay', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_draw/pages_drawIndex/pages_drawIndex')
  await page.goto('/#/pages_draw/topUp/topUp')
  await field(page, '输入专属推荐码').fill('A1')
  const releaseAnswer = sandbox.hold(checkoutCodeIsValid, { code: 200 })
  await button(page, '立即充值').click()
  await tapBackArrow(page)
  await expect(page).not.toHaveURL(/topUp/)
  releaseAnswer()
  await expect.poll(sandbox.quiet).toBe(true)
  await page.waitForTimeout(500) // Wait long enough for the app to send an order, which it must not do.
  expect(sandbox.sent(wordsAndMember)).toEqual([])
})

test('the board shows each work under its tab, updates a work that is finished, and deletes only the selected ones', async ({
  page,
  sandbox,
}) => {
  const { id } = startStudioWork(1002, {}, 600)
  await startAs(page, 'buyer')
  await page.goto('/#/pages_draw/pages_drawIndex/pages_drawIndex?index=3')
  const works = boardWorks(page)
  await expect(works).toHaveCount(10)
  await expect(page.getByText('正在生成中')).toHaveCount(2)
  breakProgressConnections(String(id))
  setProgress(String(id), 100) // the work is finished while the app has no connection
  await expect(page.getByText('正在生成中')).toHaveCount(1, { timeout: 15000 })

  const releaseAnswer = sandbox.hold(minePaintPageList)
  await page.getByText('艺术字').click()
  await page.getByText('短视频').click()
  await expect(works).toHaveCount(2)
  releaseAnswer()
  await page.waitForTimeout(300)
  await expect(works).toHaveCount(2) // The late answer for the previous tab adds no works to this tab.
  await expect(works.nth(1).locator('img')).toHaveAttribute('src', /\.mp4\?.*snapshot/) // a video without a cover shows one of its frames

  await page.getByText('图文').click()
  await expect(works).toHaveCount(10)
  await page.getByText('管理').click()
  await works.nth(1).click()
  await works.nth(2).click()
  await button(page, '删除(2)').click()
  await expect(page.getByText('确定删除选中的2个作品？')).toBeVisible()
  await expect(page.getByText('全选').click({ trial: true, timeout: 500 })).rejects.toThrow() // The open dialog covers the button 全选, so a tap can't reach the button.
  await page.getByText('删除', { exact: true }).last().click()
  await expect(page.getByText('删除成功')).toBeVisible()
  expect(sandbox.sent(deleteMyPaintBatch)).toEqual([{ ids: '8002,8004' }])
})

test('the board of the word-art studio shows running, finished and failed works, and what the saved ones cost', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_AIfont/pages_AIfontIndex/pages_AIfontIndex?index=3')
  const works = boardWorks(page)
  await expect(page.getByText(/^预计在\d\d:\d\d完成绘画，离开不影响获取绘画结果$/)).toBeVisible()
  await expect(works.first()).toHaveText('')
  const { id } = startStudioWork(1002, { kind: 'YSZ', paintType: 2, type: 3 })
  await page.getByText('全部', { exact: true }).click() // This tap loads the list of works again.
  await expect(works.first()).toHaveText('VIP')
  const failed = works.filter({ hasText: '描述中含有不支持的内容' })
  await failed.click() // a failed work does not open
  await failed.getByText('修改描述').click()
  await expect(page.locator('textarea').locator('visible=true').first()).toHaveValue(/./)
  await page.goBack()

  await page.getByText('收藏', { exact: true }).click()
  await expect(works).toHaveText(['付费', 'VIP', '免费'])
  await expect(page.getByText('没有更多数据')).toBeHidden() // three works fit on the screen, so the list doesn't show 没有更多数据
  await page.getByText('发现', { exact: true }).click()
  await expect(page).toHaveURL(/square/)
  await page.goBack()
  await expect(page.getByText('正在生成中')).toBeVisible()
  await works.first().click()
  await expect(page).toHaveURL(new RegExp(`generatorResult\\?id=${id}$`))
  expect(sandbox.sent(minePaintPageList)[0]).toEqual({ page: 1, limit: 10 })
})

test("a visitor logs in and orders a baby's portrait from an ultrasound picture: a refused order costs nothing, an accepted one appears in the album", async ({
  page,
  sandbox,
}) => {
  await startAs(page)
  await page.goto('/#/pages_draw/AIDraw/cuteBaby')
  await button(page, '立即预测').click()
  await acceptLogin(page)
  await page
    .locator('input')
    .first()
    .fill(accountStore.users.find(({ role }) => role === 'buyer')!.mobile)
  await page.getByText('获取验证码').click()
  await page.locator('input').nth(1).fill(SMS_CODE)
  await page.getByText('我已阅读并同意').click({ position: { x: 8, y: 8 } })
  const kind = { code: 3, remark: '限时特惠', explain: '' }
  const offer = { id: 961, productId: 96, originalPrice: '19.90', amountReceivable: '5.00', type: [kind] }
  sandbox.next(paintingInfantIndex, { code: 200, data: offer })
  await button(page, '手机号登录').click()
  await expect(page.getByText('￥5.00')).toBeVisible()
  await button(page, '立即预测').click()
  await expect(page.getByText('请先上传图片')).toBeVisible()
  await page.getByText('上传图片', { exact: true }).last().click()
  const chooser = page.waitForEvent('filechooser')
  await page.getByText('点击上传宝宝正面的3D/4D彩超').click()
  await page.getByText('从相册选择').click()
  await (
    await chooser
  ).setFiles({ name: 'scan.png', mimeType: 'image/png', buffer: Buffer.from('89504e470d0a1a0a', 'hex') })
  await expect(page.getByText('换一张')).toBeVisible()

  sandbox.next(foundPaintingInfantOrder, { code: 4001, message: '图片不清晰' })
  await button(page, '立即预测').click()
  await expect(page.getByText('图片不清晰')).toBeVisible()
  expect(sandbox.sent(orderPayment)).toHaveLength(0)

  // The price has risen since the page has loaded it. After 暂不支付, the page shows the new price.
  await button(page, '立即预测').click()
  await expect(page.getByText('订单金额为￥9.90，页面显示为￥5.00，是否继续支付？')).toBeVisible()
  await page.getByText('暂不支付', { exact: true }).click()
  await expect(page.getByText('￥9.90', { exact: true })).toBeVisible()
  await button(page, '立即预测').click()
  await pay(page)
  await expect(page.getByText('提交成功')).toBeVisible()
  await page.getByText('确认', { exact: true }).last().click()
  await expect(page.getByText('审核通过，正在绘画')).toHaveCount(2)
  expect(sandbox.sent(orderPayment)).toMatchObject([{ wayCode: 'WX_LITE' }])
  expect(sandbox.sent(wordsAndMember)).toMatchObject([{}, { productId: 96, skuId: 961 }]) // The platform has received two orders: it has refused the first one, and the user has paid the second one.
  expect(sandbox.sent(foundPaintingInfantOrder)).toHaveLength(2)
})

async function addPicture(page: Page, name: string) {
  await page.getByText('上传图片', { exact: true }).last().click()
  const chooser = page.waitForEvent('filechooser')
  await page.getByText('从相册选择').click()
  await (await chooser).setFiles({ name, mimeType: 'image/png', buffer: Buffer.from('89504e470d0a1a0a', 'hex') })
}

test('a picture is ordered with the chosen theme and size, but not before its photo and its price have loaded', async ({
  page,
  sandbox,
}) => {
  sandbox.next(getSceneSubjectPSubject, { http: 502 })
  sandbox.next(getIndexData, { http: 502 })
  await startAs(page, 'buyer')
  await page.goto('/#/pages_draw/AIDraw/aiPaint/aiPaint?id=12&pId=1&draw=true')
  await button(page, '重试').click()
  await page.locator('textarea').first().fill('雨后')
  await expect(page.getByText('加载失败，点此重试')).toBeVisible() // the sizes and the price have failed to load
  const releaseUpload = sandbox.hold(getOssPolicy)
  await addPicture(page, 'a.png')
  await button(page, '立即生成').click()
  await expect(page.getByText('文件正在上传中')).toBeVisible()
  releaseUpload()
  await page.getByText('换一张').waitFor()
  await button(page, '立即生成').click()
  await expect(page.getByText('本次消耗2积分')).toBeVisible()
  expect(sandbox.sent(createUserPaintingWorks)).toEqual([])
  await button(page, '立即生成').click()
  await expect(page).toHaveURL(/pages_drawIndex/)
  expect(sandbox.sent(createUserPaintingWorks)).toMatchObject([
    { sceneSubjectId: 12, pictureSize: '9:16', price: 2, imgUrl: /^http/ },
  ])
})

test('再来一张 opens the form with the settings of the earlier work, for a painted and for a blended picture', async ({
  page,
  sandbox,
}) => {
  sandbox.next(getIndexData, { http: 502 }) // the request for the sizes and the price fails
  await startAs(page, 'buyer')
  await page.goto('/#/pages_draw/generatorResult/generatorResult?id=8002')
  await page.getByText('再来一张').click()
  await expect(page.locator('textarea').first()).toHaveValue(/晨光穿过薄雾/)
  await page.getByText('加载失败，点此重试').click()
  await button(page, '消耗2积分').click()
  await expect(page).toHaveURL(/pages_drawIndex/)
  expect(sandbox.sent(createUserPaintingWorks)).toMatchObject([{ modelSubjectId: 301, pictureSize: '3:4', price: 2 }])

  const { id } = startStudioWork(1002, { paintType: 3, sceneSubjectId: 21 })
  await page.goto(`/#/pages_draw/generatorResult/generatorResult?id=${id}`)
  await page.getByText('再来一张').click()
  await expect(page.getByText('治愈风景')).toBeVisible()
  await addPicture(page, 'a.png') // Adding a picture works only if no sheet covers the form.

  await page.goto('/#/pages_draw/generatorResult/generatorResult?id=1') // there is no work with this id
  await expect(page.getByText('作品不存在', { exact: true }).first()).toBeVisible()
  await expect(page.getByText('请检查网络后重试')).toHaveCount(0)
})

test("photos are blended into one, a photo is turned into prompts, and another user's work is made again for points", async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_draw/AIDraw/compositePicture?id=11')
  await addPicture(page, 'a.png')
  await button(page, '立即生成').click()
  await expect(page.getByText('请上传2张以上图片')).toBeVisible()
  await addPicture(page, 'b.png')
  await button(page, '立即生成').click()
  await expect(page.getByText('正在生成中')).toHaveCount(2)

  await page.goto('/#/pages_draw/AIDraw/lexicon?id=11')
  await addPicture(page, 'c.png')
  await expect(page.getByText('换一张')).toBeVisible()
  // A user who leaves the page finds his order again when he returns, and doesn't pay for another one.
  const releaseAnswer = sandbox.hold(paintingLexicon)
  await button(page, '立即识别').click()
  await expect(page.getByText('努力识别中')).toBeVisible()
  await tapBackArrow(page)
  await page.goto('/#/pages_draw/AIDraw/lexicon?id=11')
  await expect(page.getByText('努力识别中')).toBeVisible()
  releaseAnswer()
  await expect(page.getByText('画面描述')).toBeVisible({ timeout: 15000 })

  await page.goto('/#/pages_draw/firstOneKeyCreate/firstOneKeyCreate?id=7101&userId=1102')
  await expect(page.getByText('消耗3积分')).toBeVisible()
  sandbox.next(getClickCreationWorkInfo, { code: 200, data: { totalPoints: 9 } })
  await button(page, '一键创作').click()
  await expect(page.getByText('本次消耗9积分，请确认后再生成')).toBeVisible()
  const pointsBefore = pointsAccountOf(1002).usableAccount
  await loseNextAnswer(page, pointsPay)
  await button(page, '一键创作').dblclick()
  await expect(page.getByText('网络错误')).toBeVisible()
  expect(pointsBefore - pointsAccountOf(1002).usableAccount).toBe(3)
  await page.reload()
  await button(page, '一键创作').click()
  await visibleText(page, '再次提交').click()
  await expect(page).toHaveURL(/pages_drawIndex/)
  expect(pointsBefore - pointsAccountOf(1002).usableAccount).toBe(6)
})

test('points that were spent although the answer was lost are also subtracted on the page', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_draw/AIDraw/aiPaint/aiPaint?id=11&pId=1&draw=true')
  await page.locator('textarea').first().fill('雪后的山村')
  const pointsBefore = pointsAccountOf(1002).usableAccount
  await expect(page.getByText(`${pointsBefore} 积分`)).toBeVisible()
  await loseNextAnswer(page, mjCallWord)
  await button(page, '关键词扩写').click()
  await expect(page.getByText('网络错误')).toBeVisible()
  await expect(page.getByText(`${pointsBefore - 2} 积分`)).toBeVisible()
  await button(page, '关键词扩写').click()
  await visibleText(page, '取消').click()
  expect(pointsAccountOf(1002).usableAccount).toBe(pointsBefore - 2)

  // A user who leaves while the text is being written has paid for it, and finds it on return.
  await page.locator('textarea').first().fill('雨后的山村')
  const releaseAnswer = sandbox.hold(mjCallWord)
  await button(page, '关键词扩写').click()
  await visibleText(page, '再次提交').click()
  await expect.poll(() => sandbox.sent(mjCallWord)).toHaveLength(2)
  await tapBackArrow(page)
  releaseAnswer()
  await expect.poll(sandbox.quiet).toBe(true)
  await page.goto('/#/pages_draw/AIDraw/aiPaint/aiPaint?id=11&pId=1&draw=true')
  await page.locator('textarea').locator('visible=true').first().fill('雨后的山村')
  await button(page, '关键词扩写').click()
  await expect(button(page, '重新生成')).toBeVisible()
  expect(pointsAccountOf(1002).usableAccount).toBe(pointsBefore - 4)
})
