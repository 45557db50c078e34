import type { Page } from '@playwright/test'
import { essays, aiAnswerTestSettings } from '../../sandbox/essays/essays'
import { backgroundJobs } from '../../sandbox/backgroundJobs'
import { countPrepaidAiTexts, toolUses } from '../../sandbox/writing/toolUses'
import { getAuditSwitch } from '@/api/basics'
import {
  aiAnswerMulti,
  answersList,
  deleteAnswersjilu,
  queryAiAnswerMulti,
  saveDa,
  shareAnswers,
  stopAiAnswer,
} from '@/api/essays/essay'
import { myShenLunNum } from '@/api/writing/packUses'
import { expect, startAs, test } from './fixture'
import { logIn, loseNextAnswer } from './prepare'

const practice = '/#/pages_adhibition/practice/practice?id=4100&areaCode=10'
/** Finishes all answers that are being written: the app receives them with its next request. */
const finish = () => backgroundJobs.of.forEach(job => (job.rounds = 0))

const findersOf = (page: Page) => ({
  button: (text: string) => page.locator('uni-button', { hasText: text }).locator('visible=true'),
  text: (text: string) => page.getByText(text, { exact: true }).locator('visible=true'),
})

test('the AI answers the questions that the user has chosen; a stopped answer no longer counts as a use once the platform has accepted the stop', async ({
  page,
  sandbox,
}) => {
  backgroundJobs.rounds = 1000
  essays.answers = []
  const { button, text } = findersOf(page)
  const busyMessage = page.getByText('请等上一个AI专业作答完成')
  await startAs(page, 'buyer')
  await page.goto(practice)
  await button('去作答').click()
  for (const question of ['自拟问题甲', '自拟问题乙']) {
    await text('增加问题').first().click()
    await page.locator('textarea').nth(1).fill(`${question}\n（20分）`)
    await button('确定').click()
    await expect(text(`${question} （20分）`)).toBeVisible()
    expect(await text(`${question} （20分）`).innerText()).toContain('\n')
  }

  // The user orders AI answers to the second and the last question. His double tap must send only one order.
  await text('问题2').first().click()
  await text('AI专业作答').click()
  await button('AI专业作答').click()
  await text('问题4').nth(1).click()
  await button('开始作答').click()
  await expect(page.getByText('选择问题后，请选择对应问题的材料')).toBeVisible()
  await text('材料2').nth(1).click()
  await button('开始作答').click()
  await expect(page.getByText('扣除【AI申论90分提级包】2次权益')).toBeVisible()
  await text('确认').dblclick()
  await expect(text('AI专业作答中')).toBeVisible()
  await text('问题1').first().click()
  await text('AI专业作答').first().click() // Taps the first element with this text. The second one can be the title of the sheet that is still closing.
  await button('AI专业作答').click()
  await expect(busyMessage).toBeVisible()
  expect(sandbox.sent(aiAnswerMulti)).toHaveLength(1)

  // An earlier question can be deleted. The question that is being answered can't.
  await text('问题3').first().click()
  await page.locator('.i-lucide-trash-2').click()
  await text('确认').click()
  await expect(text('问题4')).toHaveCount(0)
  await text('问题3').first().click()
  await expect(text('自拟问题乙 （20分）')).toBeVisible()
  await page.locator('.i-lucide-trash-2').click()
  await text('确认').click()
  await expect(busyMessage).toBeVisible()

  sandbox.next(stopAiAnswer, { code: 500, message: '系统繁忙' })
  for (const outcome of [page.getByText('系统繁忙'), text('还没有AI作答')]) {
    await button('停止').click()
    await text('确认').click()
    await expect(outcome).toBeVisible()
  }
  expect(countPrepaidAiTexts(0, 1002)).toBe(3 - 2 + 1)

  // The app starts again.
  await page.reload()
  await expect(text('AI专业作答中')).toBeVisible()
  await expect(text('分析社区食堂面临的困难，并提出建议。（30分）')).toBeVisible()
  finish()
  await expect(text('把八元钱的午餐办下去')).toBeVisible({ timeout: 15000 })
  await button('保存').click()
  await expect(page.getByText('答案保存成功')).toBeVisible()
  expect(sandbox.sent(saveDa)).toMatchObject([{ qid: 41006, answersType: 1 }])
})

test('after a failed AI answer the user exchanges points for another one; an iPhone that must hide sales does not offer to buy', async ({
  page,
  sandbox,
  system,
}) => {
  const { button, text } = findersOf(page)
  sandbox.next(getAuditSwitch, { code: 200, data: [{ id: 1, text: 'IOS', value: 0, values: 0 }] })
  backgroundJobs.rounds = 0
  essays.answers = []
  aiAnswerTestSettings.fail = 41005
  toolUses.packs['0:1002'] = 1
  await startAs(page, 'buyer')
  await page.goto(practice)
  await button('去作答').click()
  await text('AI专业作答').click()
  await button('AI专业作答').click()
  await expect(page.getByText('剩余1次')).toBeVisible()
  sandbox.next(myShenLunNum, { http: 502 })
  await button('开始作答').click()
  // A failed request must not look as if the user had no AI answers left.
  await expect(page.getByText('剩余次数查询失败，请重试')).toBeVisible()
  await button('开始作答').click()
  await text('确认').click()
  await button('重新作答').click()
  await text('材料1').click()
  await button('开始作答').click()
  await expect(button('兑换')).toBeVisible()
  await expect(button('购买')).toHaveCount(system === 'iphone' ? 0 : 1)

  await button('兑换').click()
  await expect(page.getByText('兑换比例：1次=50积分')).toBeVisible()
  await text('兑换').last().click()
  await expect(page.getByText('兑换成功')).toBeVisible()
  expect(countPrepaidAiTexts(0, 1002)).toBe(1)

  sandbox.next(myShenLunNum, { http: 401 })
  await button('开始作答').click()
  await expect(text('去登录')).toBeVisible()
})

test("an AI answer is not paid twice when the platform's reply to the order is lost, and 刷新 shows it when it is written", async ({
  page,
  sandbox,
}) => {
  const { button, text } = findersOf(page)
  backgroundJobs.rounds = 1000
  essays.answers = []
  await startAs(page, 'buyer')
  await page.goto(practice)
  await button('去作答').click()
  await text('AI专业作答').click()
  await loseNextAnswer(page, aiAnswerMulti)
  await button('AI专业作答').click()
  await button('开始作答').click()
  await text('确认').click()
  await expect(text('作答可能已经开始')).toBeVisible()

  // The platform's reply to the first request was lost. So the app asks the user before it requests an AI answer to the same question
  // again.
  await button('AI专业作答').click()
  await button('开始作答').click()
  await text('确认').click()
  await expect(page.getByText('提交的AI专业作答没有收到结果')).toBeVisible()
  await text('取消').click()
  await page.locator('.i-lucide-x').locator('visible=true').click() // The sheet stays open with the user's choice until the user closes it.
  expect(countPrepaidAiTexts(0, 1002)).toBe(3 - 1)
  expect(sandbox.sent(aiAnswerMulti)).toHaveLength(1)

  // When the user orders an AI answer to another question, the app doesn't ask him about the first order, whose reply was lost.
  await text('问题2').first().click()
  await text('AI专业作答').click()
  await button('AI专业作答').click()
  await button('开始作答').click()
  await text('确认').click()
  await expect(button('停止')).toBeVisible()
  expect(countPrepaidAiTexts(0, 1002)).toBe(3 - 2)

  await text('问题1').first().click()
  await text('AI专业作答').click()
  backgroundJobs.of.forEach(job => job.result()) // The platform finishes the answer.
  await button('刷新').click()
  await expect(text('让社区食堂飘出长久的香')).toBeVisible()
})

test('when the AI answers cannot be loaded, the page offers a retry and no new order', async ({ page, sandbox }) => {
  const { button, text } = findersOf(page)
  await startAs(page, 'buyer')
  sandbox.next(answersList, { http: 502 })
  await page.goto(practice)
  await button('去作答').click()
  await text('AI专业作答').click()
  await expect(text('加载失败')).toBeVisible()
  await expect(button('AI专业作答')).toHaveCount(0)
  await button('重试').click()
  await expect(text('让社区食堂飘出长久的香')).toBeVisible()
})

test('an AI answer that is being written is there again after its user has logged in again, and another user does not see it', async ({
  page,
  sandbox,
}) => {
  backgroundJobs.rounds = 1000
  essays.answers = []
  const { button, text } = findersOf(page)
  await startAs(page, 'buyer')
  await page.goto(practice)
  await button('去作答').click()
  await text('AI专业作答').click()
  await button('AI专业作答').click()
  await button('开始作答').click()
  await text('确认').click()
  await expect(button('停止')).toBeVisible()
  sandbox.next(queryAiAnswerMulti, { http: 401 })
  await expect(button('停止')).toHaveCount(0)
  await text('答案记录').click()
  await logIn(page, 'buyer')
  await expect(button('停止')).toBeVisible()
  expect(sandbox.sent(aiAnswerMulti)).toHaveLength(1)

  await page.goto('/#/pages_first_one/settingsPage/settingsPage')
  await button('退出登录').click()
  await text('确认').click()
  await expect(text('首页').first()).toBeVisible()

  await page.goto(practice)
  await logIn(page, 'owner')
  await button('去作答').click()
  await text('AI专业作答').click()
  await expect(text('还没有AI作答')).toBeVisible()
  await button('AI专业作答').click()
  await expect(button('开始作答')).toBeVisible()
})

test("the user's own answer is saved once, shared once, and listed in the records", async ({ page, sandbox }) => {
  const { button, text } = findersOf(page)
  essays.notice = true
  await startAs(page, 'buyer')
  await page.goto('/#/pages_adhibition/practice/practice?id=4101&areaCode=10')
  await button('去作答').click()
  await button('保存').click()
  await expect(page.getByText('答案不能为空')).toBeVisible()
  const written = '统一标准，统一品牌。'.repeat(8)
  await page.locator('textarea').first().fill(written)
  await expect.poll(() => page.evaluate(() => Object.values({ ...localStorage }).join())).toContain(written)
  await page.reload() // As if the phone had closed the app.
  await button('去作答').click()
  await expect(page.locator('textarea').first()).toHaveValue(written)
  await button('保存').dblclick()
  await expect(page.getByText('答案保存成功')).toBeVisible()
  await text('分享答案').click()
  await text('确认').click()
  await text('我知道了').click()
  await text('分享答案').click()
  await expect(page.getByText('不能重复分享')).toBeVisible()
  expect(sandbox.sent(shareAnswers)).toHaveLength(1)
  expect(essays.answers.filter(({ answers }) => answers === written)).toHaveLength(1)

  // Deletes the drafts on the phone, so that the text comes from the platform, as on another day. Saving the text again must not add a
  // second answer.
  await page.evaluate(() =>
    Object.keys(localStorage).forEach(key => key.startsWith('draft:') && localStorage.removeItem(key)),
  )
  await page.reload()
  await button('去作答').click()
  await expect(page.locator('textarea').first()).toHaveValue(written)
  await page.locator('textarea').first().fill(`${written}完`)
  await button('保存').click()
  await expect(page.getByText('答案保存成功')).toBeVisible()
  expect(essays.answers.filter(({ answers }) => answers?.startsWith(written))).toMatchObject([
    { answers: `${written}完` },
  ])

  await text('答案记录').click()
  const row = page.getByText(`${written.slice(0, 60)}...`)
  sandbox.next(deleteAnswersjilu, { code: 500, message: '系统繁忙' })
  await text('删除').click()
  await text('确认').click()
  await expect(page.getByText('系统繁忙')).toBeVisible()
  await row.click()
  await expect(text(`${written}完`)).toBeVisible()
  await expect(button('分享到社区')).toHaveCount(0)
  await page.goBack()
  await text('删除').click()
  await text('确认').click()
  await expect(row).toHaveCount(0)
})

test("an AI answer that was written meanwhile is shown; the user's own answer goes to 高分拓展 together with its exam, and stays there", async ({
  page,
}) => {
  const { button, text } = findersOf(page)
  const { material } = essays.sets.find(({ id }) => id === 4100)!
  for (const materialPart of material) materialPart.material = `<p>开头</p>${'<p>一段话</p>'.repeat(40)}<p>结尾</p>`
  await startAs(page, 'buyer')
  await page.goto('/#/pages_adhibition/practice/practice?id=4100&areaCode=45')
  await text('结尾').scrollIntoViewIfNeeded()
  await text('材料2').first().click()
  await expect(text('开头')).toBeInViewport()
  await button('去作答').click()
  const written = '办食堂、降门槛、引企业。'
  await page.locator('textarea').first().fill(written)
  await text('AI专业作答').click()
  await expect(text('让社区食堂飘出长久的香')).toBeVisible()
  await expect(button('再次作答')).toBeVisible()
  await text('自行作答').click()
  await text('高分拓展').click()
  await expect(text('广西')).toBeVisible()
  await text('推荐').click()
  await text('高分拓展').click()
  await expect(page.locator('textarea').locator('visible=true')).toHaveValue(written)
})
