import type { Page } from '@playwright/test'
import { backgroundJobs } from '../../sandbox/backgroundJobs'
import { toolUses } from '../../sandbox/writing/toolUses'
import { getQuestionList } from '@/api/essays/essay'
import { wordsAndMember } from '@/api/shopping/platformOrder'
import { expect, startAs, test } from './fixture'
import { button, field } from './screen'

const training = '/#/pages_adhibition/essayModule/essayModule?nav_xz=1'
const seen = (page: Page, text: string | RegExp) =>
  page.getByText(text, { exact: true }).locator('visible=true').first()

test('a locked exam paper leads to the pack that opens it: after a cancelled payment the user pays the same order', async ({
  page,
  sandbox,
}) => {
  toolUses.packs['0:1002'] = 0
  await startAs(page, 'buyer')
  await page.goto(training)
  await expect(seen(page, '0次')).toBeVisible()
  await seen(page, '模拟/密卷').click()
  await seen(page, '基层减负与数字治理').click()
  await expect(seen(page, '购买解锁')).toBeVisible()
  await button(page, '购买').last().click()

  await page.locator('.i-lucide-circle').locator('visible=true').click()
  await seen(page, '领取纸质版').click()
  await expect(button(page, '确认支付')).toHaveText('确认支付￥308')
  await seen(page, '领取电子版').click()
  await button(page, '确认支付￥298').click()
  await expect(page.getByText('请填写电子邮箱')).toBeVisible()
  await page.locator('uni-input', { hasText: '请输入电子邮箱' }).locator('input').fill('shen@example.com')
  for (const choice of ['取消支付', '确认支付']) {
    await button(page, '确认支付￥298').click()
    await page.getByRole('dialog').getByRole('button', { name: choice }).click()
    await expect(page.getByRole('dialog')).toBeHidden()
  }

  await expect(seen(page, '100次')).toBeVisible()
  expect(sandbox.sent(wordsAndMember)).toMatchObject([{ skuId: 9603, address: '{"mail":"shen@example.com"}' }])
  await expect(page.locator('.i-lucide-lock').locator('visible=true')).toHaveCount(0)
  await seen(page, '基层减负与数字治理').click()
  await expect(button(page, '去作答')).toBeVisible()
})

test("today's exercise keeps the user's own answer, and other lists lead to an AI answer that is being written", async ({
  page,
}) => {
  backgroundJobs.rounds = 1000
  await startAs(page, 'buyer')
  await page.goto(training)
  await seen(page, '自行作答').click()
  await page.locator('textarea').locator('visible=true').fill('办食堂、降门槛、引企业。')
  await button(page, '保存').click()
  await expect(page.getByText('答案保存成功')).toBeVisible()
  await seen(page, '真题').click()
  await seen(page, '今日练笔').click()
  await seen(page, '自行作答').click()
  await expect(page.locator('textarea').locator('visible=true')).toHaveValue('办食堂、降门槛、引企业。')
  await seen(page, 'AI专业作答').click()
  await button(page, 'AI专业作答').click()
  await button(page, '开始作答').click()
  await seen(page, '确认').click()
  await expect(seen(page, 'AI专业作答中')).toBeVisible()

  await seen(page, '作答记录').click()
  await expect(seen(page, '已作答')).toBeVisible()
  await seen(page, '有1道题目正在专业AI作答中').click()
  await expect(seen(page, 'AI专业作答中')).toBeVisible()
  backgroundJobs.of.forEach(job => (job.rounds = 0))
  await expect(seen(page, '让社区食堂飘出长久的香')).toBeVisible({ timeout: 15000 })
  await page.goBack()
  await expect(seen(page, '社区养老服务调研')).toBeVisible()
  await expect(seen(page, '有1道题目正在专业AI作答中')).toBeHidden()

  await seen(page, '今日练笔').click()
  await expect(seen(page, '让社区食堂飘出长久的香')).toBeVisible()

  // The platform has no exercise for the exams of cities today, so the page says 今日暂无练笔题目.
  await seen(page, '国考').click()
  await seen(page, '市考').click()
  await seen(page, '广州市').click()
  await seen(page, '确定').click()
  await expect(seen(page, '今日暂无练笔题目')).toBeVisible()
})

test('the list shows the questions of the exam that the bar names, and a search from any tab finds questions', async ({
  page,
  sandbox,
}) => {
  const lastRequest = () => sandbox.sent<Parameters<typeof getQuestionList>[0]>(getQuestionList).at(-1)
  await startAs(page, 'buyer')
  // The app opens the page with this address after the user has uploaded questions for a city.
  await page.goto('/#/pages_adhibition/essayModule/essayModule?nav=1&areaCode=4401')
  await expect(seen(page, '广州')).toBeVisible()
  await expect.poll(lastRequest).toMatchObject({ type: 4, examType: 3 })

  await seen(page, '作答记录').click()
  await page.locator('input').locator('visible=true').first().fill('乡村')
  await page.locator('input').locator('visible=true').first().press('Enter')
  await expect(seen(page, /国考申论：乡村特色产业发展/)).toBeVisible()
  expect(lastRequest()).toMatchObject({ type: 1, question: '乡村' })
})

test('questions that the user has uploaded appear in the list', async ({ page }) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_adhibition/essayModule/essayModule?nav=1')
  await button(page, '上传题目').click()
  await field(page, '请给本次传题指定一个标题').fill('社区食堂')
  for (const [place, text] of ['一段材料', '请概括。'].entries())
    await page.locator('textarea').locator('visible=true').nth(place).fill(text)
  await button(page, '确定上传').click()
  await expect(seen(page, '社区食堂')).toBeVisible()
  await page.goBack()
  await expect(button(page, '确认修改')).toBeVisible()
  await page.goBack()
  await expect(seen(page, '社区食堂')).toBeVisible()
})
