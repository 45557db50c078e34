import { getQuestionsMaterial } from '@/api/essays/essay'
import { finalExpansionResult, updateVerificationContent } from '@/api/essays/expansion'
import { type SelfQuestionRequest, saveTimu } from '@/api/essays/questions'
import { delEceData, getContentById, pageEceData, praise } from '@/api/essays/study'
import { homePraise } from '@/api/library/reader'
import { verifyPremiumDocument } from '@/api/writing/document'
import { studyMaterials } from '../../sandbox/essays/essayReading'
import { expect, startAs, test } from './fixture'
import { logIn, loseNextAnswer, restartAppAt } from './prepare'
import { tapBackArrow } from './screen'
import { swipe } from './swipe'

const word = {
  name: '题目.docx',
  mimeType: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  buffer: Buffer.from('PK'),
}

test('an answer is expanded for the chosen exam; accepted corrections and typed text are there again in the history', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_adhibition/essayModule/essayModule?nav_xz=2')

  // The user taps on a province but closes the sheet, so the exam must not change.
  await page.getByText('国考', { exact: true }).first().click()
  await page.getByText('省考', { exact: true }).click()
  await page.getByText('广西', { exact: false }).first().click()
  await page.getByText('关闭', { exact: true }).click()

  await page.locator('textarea').first().fill('基层治理要有温度。我们要按照部属解决难题，把服务按其做到位。')
  await page.locator('uni-button', { hasText: '点击开始高分拓展' }).click()
  await page.getByText('开始拓展', { exact: true }).click()
  await expect(page.getByText('以实干托起群众的幸福')).toBeVisible({ timeout: 15000 })
  expect(sandbox.sent(finalExpansionResult)).toMatchObject([{ areacode: 10 }])

  // When the platform refuses to apply a correction, the app offers this correction again. When the user accepts two corrections quickly,
  // both are applied.
  const result = page.locator('uni-page[data-page="pages_adhibition/highScoreHistoryDetail/highScoreHistoryDetail"]')
  const acceptButtons = result.locator('uni-button', { hasText: /^采用$/ })
  await result.getByText('内容核校(3)').click()
  sandbox.next(verifyPremiumDocument, { code: 500, message: '系统繁忙' })
  await acceptButtons.first().click()
  await expect(page.getByText('系统繁忙')).toBeVisible()
  await expect(acceptButtons).toHaveCount(3)
  await acceptButtons.nth(1).click()
  await acceptButtons.first().click()
  await expect(result.getByText('确认修改：3个')).toBeVisible()
  const box = result.locator('textarea')
  await expect(box).toHaveValue('基层治理要有温度。我们要按照部署解决难题，把服务按期做到位。')
  await box.fill('基层治理要有温度。我们要按照部署解决难题，把服务按期做到位。加一句。')
  await result.getByText('所有提示').click()
  await expect
    .poll(
      () =>
        sandbox.sent<Parameters<typeof updateVerificationContent>[0]>(updateVerificationContent).at(-1)
          ?.verificationContent,
    )
    .toContain('加一句。')

  await page.goBack()
  await page.getByText('历史记录').click()
  await page.getByText('查看详情').first().click()
  await result.getByText('内容核校(3)').click()
  await expect(result.getByText('确认修改：3个')).toBeVisible()
  await expect(result.locator('textarea')).toHaveValue(/把服务按期做到位。加一句。$/)
})

test("a visitor's text is still there after his login; an expansion whose answer was lost is not paid twice", async ({
  page,
  sandbox,
}) => {
  const text = '基层治理要有温度。'.repeat(9)
  const box = page.locator('textarea').locator('visible=true')
  const start = page.locator('uni-button', { hasText: '点击开始高分拓展' })
  await startAs(page)
  await page.goto('/#/pages_adhibition/essayModule/essayModule?nav_xz=2')
  await box.fill(text)
  await start.click()
  await logIn(page, 'buyer')
  await page.getByText('推荐', { exact: true }).first().click()
  await page.getByText('高分拓展', { exact: true }).first().click()
  await expect(box).toHaveValue(text)

  await loseNextAnswer(page, finalExpansionResult)
  await start.click()
  await page.getByText('开始拓展', { exact: true }).click()
  await expect(page.getByText('网络异常，请先查看历史记录')).toBeVisible({ timeout: 15000 })
  await restartAppAt(page, '/#/pages_adhibition/essayModule/essayModule?nav_xz=2')
  await start.click()
  await page.getByText('开始拓展', { exact: true }).click()
  await expect(page.getByText('提交的高分拓展没有收到结果')).toBeVisible({ timeout: 15000 })
  await page.getByText('取消', { exact: true }).locator('visible=true').click()
  await expect.poll(sandbox.quiet).toBe(true)
  expect(sandbox.sent(finalExpansionResult)).toHaveLength(1)

  // When the page is opened with another text, the app first asks whether to replace the text that is already there.
  await page.goto('/#/pages_adhibition/essayModule/essayModule?daan=另一篇')
  await page.getByText('继续上次的').click()
  await expect(box).toHaveValue(text)
})

test("a question of the user's own keeps its whole text, and saving it again changes it", async ({ page, sandbox }) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
  await page.goto(
    `/#/pages_adhibition/selfTeaching/selfTeaching?data=${encodeURIComponent('{"typeId":2,"areaCode":45,"city":"广西"}')}`,
  )
  page.on('filechooser', chooser => chooser.setFiles(word))
  // This text is longer than a user may type.
  const materialList = [
    `<p>${'社区食堂办起来之后，老人们不再为一日三餐发愁。'.repeat(140)}</p><p>第二段。</p>`,
    '<p>材料二</p>',
  ]
  const imported = { question: '关于社区养老的调研', materialList, questionList: ['<p>请概括三点经验。（20分）</p>'] }
  sandbox.next(
    { method: 'POST', path: '/inkvaleapi/yxShenLun/shenLun/uploadFile' },
    { code: 200, data: { data: imported } },
  )
  await page.getByText('导入题目').click()
  await page.getByText('本地文件').click()
  const material = page.locator('textarea').first()
  await expect(material).toHaveValue(/第二段。\n$/)
  await material.press('End')
  await material.press('Backspace')

  // The request that returns the ids of the saved entries fails.
  sandbox.next(getQuestionsMaterial, { code: 500, message: '系统繁忙' })
  const save = page
    .locator('uni-page[data-page="pages_adhibition/selfTeaching/selfTeaching"]')
    .locator('uni-button', { hasText: /确定上传|确认修改/ })
  await save.click()
  const home = page.locator('uni-page[data-page="pages_adhibition/essayModule/essayModule"]')
  // The question is saved, and the page shows its exam.
  await expect(home.getByText('广西', { exact: true })).toBeVisible()
  await page.goBack()
  await expect(page).toHaveURL(/selfTeaching/)
  await expect(save).toHaveText('确认修改')
  await save.click()
  await home.waitFor()
  await page.goBack()
  await expect(page).toHaveURL(/selfTeaching/)
  await material.fill('后来补写的材料')
  const question = page.getByText('修改还没有保存')
  await tapBackArrow(page)
  await expect(question).toBeVisible()
  await page.goBack()
  await expect(question).toBeHidden()
  await expect(material).toHaveValue('后来补写的材料')
  await page.goBack()
  await expect(question).toBeVisible()

  const [first, second, third] = sandbox.sent<SelfQuestionRequest>(saveTimu)
  expect(third).toBeUndefined()
  expect(first!.material[0]!.content.length).toBeGreaterThan(3000)
  expect(second!.id).toBeTruthy()
  expect([...second!.material.map(({ mid }) => mid), ...second!.question.map(({ qid }) => qid)].every(Boolean)).toBe(
    true,
  )
})

test('golden sentences: the last search wins, a refused deletion keeps the row, and a star given on another page shows in the list', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_adhibition/essayModule/essayModule?nav_xz=0')
  const list = page.locator('uni-page[data-page="pages_adhibition/essayModule/essayModule"]')
  await expect(list.getByText('基础不牢').first()).toBeVisible()

  const sendAnswer = sandbox.hold(pageEceData)
  await list.getByText('热度', { exact: true }).click()
  await list.locator('input').first().fill('科技创新')
  await list.locator('input').first().press('Enter')
  await expect(list.getByText('#科技创新').first()).toBeVisible()
  await expect(list.getByText('#乡村振兴')).toHaveCount(0)
  sendAnswer()
  await page.waitForTimeout(300)
  await expect(list.getByText('#乡村振兴')).toHaveCount(0)

  const rows = list.locator('uni-view.shadow-card', { hasText: '#科技创新' })
  const count = await rows.count()
  sandbox.next(delEceData, { code: 500, message: '系统繁忙' })
  await rows.first().locator('.i-lucide-trash-2').click()
  await page.getByText('确认', { exact: true }).click()
  await expect(page.getByText('系统繁忙')).toBeVisible()
  await expect(rows).toHaveCount(count)

  // A sentence that the user collects on its own page is marked in the list, too.
  await rows.nth(1).getByText('坐得住冷板凳').click()
  const sentencePage = page.locator('uni-page[data-page="pages_adhibition/materialDetails/materialDetails"]')
  const stars = await rows.locator('.i-solid-star').count()
  await sentencePage.locator('.i-lucide-star').click()
  await expect(page.getByText('收藏成功')).toBeVisible()
  await loseNextAnswer(page, homePraise) // The platform has stored the like, though its answer is lost. Another tap would remove the like.
  await sentencePage.locator('.i-lucide-heart').click()
  await expect(page.getByText('网络').last()).toBeVisible()
  await expect(sentencePage.locator('.i-solid-heart')).toBeVisible()
  await page.goBack()
  await expect(rows.locator('.i-solid-star')).toHaveCount(stars + 1)

  // The page of the sentence also shows when the user removes the sentence from his collection in the list of a topic.
  await rows.nth(1).getByText('坐得住冷板凳').click()
  await sentencePage.getByText('#科技创新').first().click()
  const topicPage = page.locator('uni-page[data-page="pages_adhibition/moreMaterial/moreMaterial"]')
  await topicPage
    .locator('uni-view.shadow-card', { hasText: '坐得住冷板凳' })
    .first()
    .getByText('收藏', { exact: true })
    .click()
  await expect(page.getByText('取消收藏成功')).toBeVisible()
  await page.goBack()
  await expect(sentencePage.locator('.i-lucide-star')).toBeVisible()
})

test('the feed goes on past a video that could not be loaded, up to both ends; a like counts for the video on the screen', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  sandbox.next(getContentById, {}, { code: 500, message: '系统繁忙' })
  await page.goto('/#/pages_adhibition/videoList/videoList?id=105&type=video&commonTopicId=0')
  const caption = (text: string) => page.getByText(text, { exact: true }).locator('visible=true')
  const [first, second, ...others] = studyMaterials.contents
    .filter(({ contentType, category }) => contentType === 2 && category !== undefined)
    .map(({ title }) => title)
  await expect(caption(second!)).toBeInViewport()
  await swipe(page, 1)
  await swipe(page, 1)
  await expect(caption(first!)).toBeInViewport()
  await Promise.all([swipe(page, 1), expect(page.getByText('已经是第一条视频了')).toBeVisible()])
  for (const title of [second!, ...others]) {
    await swipe(page)
    await expect(caption(title)).toBeInViewport()
  }
  await page.locator('.i-solid-heart').locator('visible=true').last().click()
  await expect.poll(() => sandbox.sent(praise)).toMatchObject([{ targetId: '405' }])
  await Promise.all([swipe(page), expect(page.getByText('已经是最后一条视频了')).toBeVisible()])
})

test('a video that no longer exists shows the reason and a button that leads back', async ({ page, sandbox }) => {
  await startAs(page, 'buyer')
  sandbox.next(getContentById, { code: 500, message: '该视频已下线' })
  await page.goto('/#/pages_adhibition/videoList/videoList?id=105&type=video&commonTopicId=0')
  await expect(page.getByText('该视频已下线').last()).toBeVisible()
  await expect(page.getByText('返回', { exact: true })).toBeVisible()
})
