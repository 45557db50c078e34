import { button, visibleText } from './screen'
import * as reader from '@/api/library/reader'
import { yxFullTextSearch } from '@/api/home/search'
import { cancelCollect, clickCollect, getCollectList } from '@/api/library/saved'
import { ReactionTargetKind, addCollect } from '@/api/works/works'
import { setInteraction } from '../../sandbox/interactions'
import { addPoints } from '../../sandbox/studio/credits'
import { workOf } from '../../sandbox/shopping/catalogue'
import { documentReaderRecords } from '../../sandbox/library/reader'
import { expect, startAs, test } from './fixture'
import { loseNextAnswer, fillStorage } from './prepare'

const PAGES = '/#/pages_invoice'
const documentUrl = (textMd5: string) => {
  const topic = JSON.stringify({ bizid: 0, textMd5, dataType: 'WK', topUserType: 1, tyxTopicId: 1 })
  return `${PAGES}/informationBaseDetails/informationBaseDetails?type=3&md5Label=${textMd5}&topicItem=${encodeURIComponent(topic)}`
}

test('a search finds all kinds of results, loads more of one kind, and is unchanged after the user has opened a result', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.addInitScript(() => {
    const words = JSON.stringify(Array.from({ length: 12 }, (_, index) => `词${index}`))
    localStorage.setItem(
      'keywordlist',
      localStorage.getItem('keywordlist') ?? JSON.stringify({ type: 'string', data: words }),
    )
  })
  await page.goto(`${PAGES}/searchPage/searchPage`)
  await expect(page.getByText('词9', { exact: true })).toBeVisible()
  await expect(page.getByText('词10')).toHaveCount(0)
  await page.locator('.i-lucide-trash-2').click()
  await page.getByText('词3', { exact: true }).click()
  await page.getByText('完成', { exact: true }).click()
  await page.locator('.i-lucide-chevron-down').click()
  await expect(page.getByText('词11')).toBeVisible() // deleting one search word keeps the others, even those that were not on the screen
  await expect(page.getByText('词3', { exact: true })).toHaveCount(0)

  sandbox.next(yxFullTextSearch, { http: 500 })
  await page.locator('input').fill('搜索全部')
  await page.locator('input').press('Enter')
  await page.getByText('重试', { exact: true }).click()
  await expect(page.getByText('人脉', { exact: true })).toBeVisible()
  const cards = page.getByText('认识TA')
  const cardsBefore = await cards.count()
  await page.locator('.i-lucide-chevron-down').locator('visible=true').first().click()
  await expect.poll(() => cards.count()).toBeGreaterThan(cardsBefore)
  expect(sandbox.sent(yxFullTextSearch).slice(-2)).toMatchObject([
    { keyWord: '搜索全部', type: 0, page: 1, limit: 5 },
    { type: 0, page: 2, limit: 5 },
  ])
  const cardsLoaded = await cards.count()
  await cards.first().click()
  await expect(page).toHaveURL(/cardDetail/)
  await page.goBack()
  await expect.poll(() => cards.count()).toBe(cardsLoaded)

  await page.getByText('服务', { exact: true }).first().click()
  await expect(page.getByText('付费咨询', { exact: true })).toBeVisible()
  await page.locator('input').locator('visible=true').fill('')
  await expect(page).toHaveURL(/searchPage/)
})

test('a document that costs points is paid for once, even if the download then fails', async ({ page, sandbox }) => {
  await startAs(page, 'newcomer')
  await page.goto(documentUrl('text6'))
  await page.getByText('下载', { exact: true }).click()
  await expect(page.getByText('积分不足')).toBeVisible()
  await page.getByText('充值积分', { exact: true }).click()
  await expect(page).toHaveURL(/topUp/)
  addPoints(1001, 500, '充值')
  await page.goBack()
  sandbox.next(reader.getMD5ToWord, { http: 500 }, { code: 4001, message: '文档正在转换' })
  await page.getByText('支付30积分').dblclick()
  await expect(page.getByText('下载失败，请重试')).toBeVisible()
  await page.getByText('下载', { exact: true }).click()
  await expect(page.getByText('文档正在转换')).toBeVisible() // the platform sends this message in place of the file
  expect(documentReaderRecords.payments).toMatchObject([{ textMd5: 'text6', amount: 30 }])
  expect(documentReaderRecords.downloads[1001]).toEqual(undefined)

  const checksBefore = sandbox.sent(reader.checkDownloadBenefits).length
  await page.goto(`${PAGES}/aboutUsPage/aboutUsPage`)
  await expect(page.getByText('AI绘画小程序')).toBeVisible() // the app must have left the document before the test opens it again
  await page.goto(documentUrl('text6'))
  await page.getByText('下载', { exact: true }).locator('visible=true').click()
  await expect.poll(() => documentReaderRecords.downloads[1001]?.length).toBe(1)
  expect(documentReaderRecords.payments).toHaveLength(1)
  expect(sandbox.sent(reader.checkDownloadBenefits)).toHaveLength(checksBefore)
})

test('a user who leaves a document while he pays for it can download it later without paying again', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
  await page.goto(documentUrl('text6'))
  await page.getByText('下载', { exact: true }).click()
  const sendAnswer = sandbox.hold(reader.downloadOrder)
  await page.getByText('支付30积分').click()
  await expect(async () => {
    await page.goBack() // the first time, this closes the dialog
    await expect(page).toHaveURL(/AllHomeIndex/, { timeout: 1000 })
  }).toPass()
  sendAnswer()
  await expect.poll(sandbox.quiet).toBe(true)
  await page.waitForTimeout(500) // Wait long enough for a download to begin, which must not happen.
  const latestDownload = () => documentReaderRecords.downloads[1002]![0]!.textMd5
  expect(latestDownload()).not.toBe('text6')
  await page.goto(documentUrl('text6'))
  await page.getByText('下载', { exact: true }).locator('visible=true').click()
  await expect.poll(latestDownload).toBe('text6')
  expect(documentReaderRecords.payments).toHaveLength(1)
})

test('when the answer to a payment is lost, the document can be downloaded without paying again', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto(documentUrl('text6'))
  const pay = page.getByText('支付30积分')
  const download = async () => {
    await expect(pay).toBeHidden()
    await page.getByText('下载', { exact: true }).click()
  }
  await download()
  await loseNextAnswer(page, reader.downloadOrder)
  await pay.click()
  await expect(page.getByText('网络错误')).toBeVisible()
  // The platform has not confirmed the payment yet.
  sandbox.next(reader.checkDownloadBenefits, { code: 200, data: { checkStatus: 20, amount: 30 } })
  await download()
  await pay.click()
  await visibleText(page, /提交的文档积分支付没有收到结果/).waitFor()
  await visibleText(page, '取消').click()
  await download()
  await expect.poll(() => documentReaderRecords.downloads[1002]?.[0]?.textMd5).toBe('text6')
  expect(documentReaderRecords.payments).toHaveLength(1)
})

test('a refused comment stays in the editor, and likes and summaries show what the platform has saved', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  // More comments make the page longer than the screen.
  documentReaderRecords.comments.push(
    ...documentReaderRecords.comments.map((row, index) => ({ ...row, id: 8700 + index })),
  )
  sandbox.next(reader.yxhomeTopicContent, { http: 500 })
  await page.goto(documentUrl('text0'))
  await expect(page.getByText('条理清楚').first()).toBeVisible()
  // The buttons at the side move away while the user scrolls.
  const side = page.locator('.side', { has: page.locator('.i-lucide-heart') })
  await expect(async () => {
    await page.mouse.wheel(0, 30)
    await expect(side).toHaveClass(/away/, { timeout: 300 })
  }).toPass()
  await expect(side).not.toHaveClass(/away/)
  // The button 评论 scrolls until the comments lie just below the bar.
  await page.getByText('评论', { exact: true }).last().click()
  const heading = page.getByText('评论', { exact: true }).first()
  const distanceToBar = async () => {
    const [text, bar] = [await heading.boundingBox(), await page.locator('.page-top').last().boundingBox()]
    return text!.y - bar!.y - bar!.height
  }
  await expect.poll(distanceToBar).toBeLessThan(40)
  expect(await distanceToBar()).toBeGreaterThan(0)
  await page.getByText('写评论').click()
  await page.locator('textarea').fill('这里有违规内容')
  await button(page, '发表').click()
  await expect(page.getByText('评论内容含有违规信息')).toBeVisible()
  await expect(page.locator('textarea')).toHaveValue('这里有违规内容')
  await page.locator('textarea').fill('写得真好')
  await button(page, '发表').click()
  await expect(page.getByText('发表成功')).toBeVisible()
  expect(documentReaderRecords.comments.filter(({ content }) => content === '写得真好')).toHaveLength(1)

  const heart = page.locator('.i-lucide-heart')
  sandbox.next(reader.homePraise, { code: 500, message: '系统繁忙' })
  await heart.click()
  await expect(page.getByText('系统').first()).toBeVisible()
  await expect(page.getByText('12', { exact: true })).toBeVisible()
  await loseNextAnswer(page, reader.homePraise)
  await heart.click()
  await expect(page.getByText('13', { exact: true })).toBeVisible() // the platform has counted the like, although its answer was lost

  sandbox.next(reader.topicAiSummary, { code: 500 })
  await page.getByText('AI', { exact: true }).click()
  await page.getByText('AI文本摘要', { exact: true }).click()
  await expect(page.getByText('AI文本摘要生成失败')).toBeVisible()
  await page.getByText('重新生成').click()
  await expect(page.getByText('《关于进一步规范合同管理工作的通知》：各部门应当')).toBeVisible({ timeout: 15000 })
})

test('a visitor reads a shared document without signing in', async ({ page }) => {
  await startAs(page)
  await page.goto(`${documentUrl('text0')}&isshare=1`)
  await expect(page.getByText('金额在五万元以上的合同，须经法务书面审查')).toBeVisible()
  await expect(page.getByText('去登录')).toHaveCount(0)
})

test('HTML that another user has written is shown to its end, and its scripts do not run', async ({ page }) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
  const html = String.raw`<img src=x'y onerror=alert(1)><img src="https://a.cn/n" alt="x\" height="/ onerror=alert(1) ">由2x-1<5得<b>x<3</b>`
  await fillStorage(page, { textvalue: { html } })
  const alerts: string[] = []
  page.on('dialog', dialog => {
    alerts.push(dialog.message())
    dialog.dismiss()
  })
  await page.goto('/#/pages_AIAid/informationAi/casePage')
  await expect(page.getByText('由2x-1<5得x<3')).toBeVisible()
  await expect(page.locator('uni-rich-text img')).toHaveCount(2)
  await expect(page.locator('uni-rich-text [onerror]')).toHaveCount(0)
  expect(alerts).toEqual([])
})

test('a saved service shows a filled heart, and the first tap on it removes the service from 收藏', async ({
  page,
  sandbox,
}) => {
  const service = { servicesId: 71, servicesName: '合同审查（标准版）', minPrice: 199, star: 4.9 }
  setInteraction('keep', 1002, 'BZFW', 71, true, JSON.stringify(service))
  await startAs(page, 'buyer')
  await page.goto(`${PAGES}/collectCenter/collectCenter`)
  await page.getByText('服务', { exact: true }).first().click()
  const card = page.locator('.rounded-card', { hasText: service.servicesName })
  await card.locator('.i-solid-heart').click()
  await expect(page.getByText('取消收藏成功')).toBeVisible()
  expect(sandbox.sent(cancelCollect)).toMatchObject([{ bizId: '71', bizType: 'BZFW' }])
  expect(sandbox.sent(clickCollect)).toEqual([])
  await page.getByText('模板', { exact: true }).first().click()
  await expect(page.getByText('房屋租赁合同').first()).toBeVisible()
  expect(sandbox.sent(getCollectList).at(-1)).toMatchObject({ bizType: 'MB' })

  // The filter stays chosen after a look at the history.
  await page.getByText('历史', { exact: true }).click()
  await expect(page.getByText('浏览历史')).toBeVisible()
  await page.getByText('收藏', { exact: true }).click()
  await expect(page.locator('.chosen', { hasText: '模板' }).first()).toBeInViewport()
})

test('a work that the user removes from 收藏 on its own page leaves the list, even if he returns before the platform has answered', async ({
  page,
  sandbox,
}) => {
  setInteraction('keep', 1002, ReactionTargetKind.work, 705, true)
  await startAs(page, 'buyer')
  await page.goto(`${PAGES}/collectCenter/collectCenter`)
  const work = page.locator('.rounded-card', { hasText: workOf(705)!.content }).first()
  await work.click()
  const answer = sandbox.hold(addCollect)
  await page.locator('.shown .i-solid-star').locator('visible=true').click()
  await page.goBack()
  await expect(work).toBeInViewport()
  answer()
  await expect(work).not.toBeInViewport() // the list beside this one shows it now, because the user has viewed it
})

test('when the platform refuses to save a setting for recommendations, its switch returns to the previous position', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  sandbox.next(reader.getUserRecommendSettings, { http: 500 })
  await page.goto(`${PAGES}/recommendSetting/recommendSetting`)
  await expect(page.getByText('个性化推荐', { exact: true })).toHaveCount(0)
  await page.getByText('重试', { exact: true }).click()
  const switches = page.locator('.wd-switch.is-checked')
  await expect(switches).toHaveCount(3)
  sandbox.next(reader.setUserRecommendSettings, { code: 500, message: '保存失败' })
  await page.getByText('基于搜索记录个性化推荐').click()
  await expect(switches).toHaveCount(3)
  await page.getByText('基于搜索记录个性化推荐').click()
  await expect(switches).toHaveCount(4)
  await expect.poll(() => documentReaderRecords.settings[1002]).toMatchObject({ isOpen: 1, search: 1, richness: 1 })
})
