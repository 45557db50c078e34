import { pointsBalanceOf, addPoints } from '../../sandbox/studio/credits'
import { generateArticle } from '@/api/writing/thesis'
import { expect, startAs, test } from './fixture'
import { loseNextAnswer } from './prepare'
import { button, visibleText } from './screen'

test('ordering a thesis costs points only if the platform accepts the order, even when it is refused, cancelled or its answer lost', async ({
  page,
  sandbox,
}) => {
  test.slow()
  addPoints(1002, 1000, '积分充值')
  const points = pointsBalanceOf(1002)
  await startAs(page, 'buyer')
  await page.goto('/#/pages_AIThesis/home/home')
  await page.locator('input:visible').fill('综述')
  await page.keyboard.press('Enter')
  // The selector names the page, because the page below contains the same text.
  await page.locator('uni-page[data-page="pages_AIThesis/search/search"]').getByText('文献综述').first().click()
  await page.locator('textarea:visible').fill('城市更新中的社区参与')
  const slider = page.locator('uni-slider:visible')
  await slider.tap({ position: { x: 100, y: 10 } })
  const length = page.locator('uni-input:visible', { hasText: '' }).locator('input[type=number]')
  await expect(length).toHaveValue(/^[1-9]\d*00$/)
  await length.fill('3120')
  await length.blur()
  await expect(length).toHaveValue('3200')
  const cost = 32

  sandbox.next(generateArticle, { code: 4001, message: '题目含有敏感词' })
  await button(page, '一键生成').click()
  await expect(page.getByText('题目含有敏感词')).toBeVisible()
  await expect(page.locator('textarea:visible')).toHaveValue('城市更新中的社区参与')

  sandbox.next(generateArticle, { http: 500 })
  await button(page, '一键生成').click()
  await expect(page.getByText('系统错误')).toBeVisible()

  await loseNextAnswer(page, generateArticle)
  await button(page, '一键生成').click()
  await visibleText(page, '再次提交').click()
  // The platform has accepted the order whose answer was lost: the points have become fewer.
  await expect(page.getByText(`现有积分：${points - cost}`)).toBeVisible()
  await button(page, '一键生成').click()
  await visibleText(page, '取消').click()
  await expect(page.locator('textarea:visible')).toHaveValue('城市更新中的社区参与')
  await page.locator('textarea:visible').fill('城市更新')
  await length.fill('3200')
  const releaseAnswer = sandbox.hold(generateArticle, { code: 500 })
  await button(page, '一键生成').click()
  await visibleText(page, '再次提交').click()
  await page.locator('.i-lucide-x:visible').last().click()
  await page.getByText('文本内容正在生成中，是否取消生成').waitFor()
  await page.getByText('取消生成', { exact: true }).locator('visible=true').last().click()
  await expect(page.getByText('若论文已开始生成，可在历史记录中查看')).toBeVisible()
  await expect(page.locator('textarea:visible')).toHaveCount(0)
  releaseAnswer()

  await page.getByText('文献综述').first().click()
  await page.locator('textarea:visible').fill('老旧小区加装电梯')
  await length.fill('3200')
  await button(page, '一键生成').dblclick()
  await visibleText(page, '再次提交').click()
  await page.getByText('老旧小区加装电梯').waitFor()
  expect(sandbox.sent(generateArticle)).toHaveLength(5)
  expect(pointsBalanceOf(1002)).toBe(points - 2 * cost)

  await page.getByText('刷新', { exact: true }).click()
  await page.getByText('刷新', { exact: true }).click()
  await expect(page.getByText('生成中')).toHaveCount(0)
})
