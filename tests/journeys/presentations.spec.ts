import type { Page } from '@playwright/test'
import { WORD_MIME_TYPE, makeWordFile } from '../../sandbox/drawings/documents'
import { backgroundJobs, startJob } from '../../sandbox/backgroundJobs'
import { presentations } from '../../sandbox/writing/ppt'
import { toolUses } from '../../sandbox/writing/toolUses'
import { useEquity } from '@/api/writing/document'
import {
  buildOriginPPT,
  buildPPT,
  createPPTTask,
  deletePPTRecord,
  getDocxFontCount,
  repeatPPTByAIText,
} from '@/api/writing/ppt'
import { expect, startAs, test } from './fixture'
import { loseNextAnswer } from './prepare'
import { button } from './screen'

/** The button that answers a question with yes. */
const confirmButton = (page: Page) => page.getByText('确认', { exact: true }).locator('visible=true').last()
const card = (page: Page, name: string) =>
  page
    .locator('.rounded-card:visible')
    .filter({ has: page.getByText(name, { exact: true }) })
    .last()

test('a presentation from a short document is paid for and generated once, even after an error and a lost answer', async ({
  page,
  sandbox,
}) => {
  test.slow()
  toolUses.tools['AI_PPT:1002'] = 0
  const countBefore = presentations.rows.length
  await startAs(page, 'buyer')
  await page.goto('/#/pages_ppt/generate/new')
  // the file has the type that the phone's file picker reports
  page.on('filechooser', chooser =>
    chooser.setFiles({ name: '文档.docx', mimeType: WORD_MIME_TYPE, buffer: makeWordFile(['文档']) }),
  )
  const upload = page.locator('.border-dashed:visible')
  await upload.click()
  await upload.getByText('文档.docx').waitFor()
  await page.getByText('保留原文生成').first().click()
  await page.getByText('更多', { exact: true }).click()
  await page.getByText('简约', { exact: true }).click()
  await page.getByText('使用此模板').nth(1).click()
  await button(page, '确认').click()
  await expect(page.locator('uni-scroll-view .border-brand:visible').first()).toBeInViewport()

  // Opening the history and going back keeps the chosen file and template.
  await page.getByText('历史记录', { exact: true }).click()
  await page.getByText('第三季度经营分析').waitFor()
  await page.goBack()

  await button(page, '立即生成').click()
  await page.getByText('文字过短').waitFor()
  await page.getByText('保留原文生成', { exact: true }).last().click()
  await confirmButton(page).click()
  const pay = button(page, '支付10积分')
  await pay.waitFor()
  await page.waitForTimeout(400) // wait until the dialog has opened
  sandbox.next(buildOriginPPT, { code: 500, message: '服务繁忙' })
  await pay.dblclick()
  await expect(page.getByText('生成失败: 服务繁忙')).toBeVisible()
  await loseNextAnswer(page, buildOriginPPT) // the platform starts the work, although its answer is lost
  await button(page, '立即生成').click()
  await expect(page.getByText('网络错误，PPT可能已经提交')).toBeVisible()
  await button(page, '立即生成').click()
  await expect(page.getByText(/可在“历史记录”中查看。是否再次提交？/)).toBeVisible()
  await page.getByText('取消', { exact: true }).locator('visible=true').click()
  await page.getByText('历史记录', { exact: true }).click()
  await expect(card(page, '文档').getByText('生成成功')).toBeVisible({ timeout: 20000 })
  expect(toolUses.paid.AI_PPT).toBe(1)
  expect(presentations.rows).toHaveLength(countBefore + 1)
  expect(sandbox.sent(buildOriginPPT)).toMatchObject([{}, { name: '文档', template_id: 3021 }])

  // While the platform counts the characters of the next document, 立即生成 must generate nothing, not even from the first document.
  await page.goBack()
  const releaseAnswer = sandbox.hold(getDocxFontCount)
  await upload.click()
  await upload.getByText('上传中').waitFor()
  await button(page, '立即生成').click()
  await expect(page.getByText('文件正在上传，请稍后')).toBeVisible()
  releaseAnswer()
  await upload.getByText('文档.docx').waitFor()
  expect(sandbox.sent(buildOriginPPT)).toHaveLength(2)
  expect(sandbox.sent(buildPPT)).toEqual([])
})

test('a user who leaves the page while the remaining uses are being checked orders no presentation', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_ppt/generate/new')
  await page.getByText('标题', { exact: true }).click()
  await page.getByText('读书报告', { exact: true }).click()
  const releaseAnswer = sandbox.hold(useEquity)
  await button(page, '立即生成').click()
  await page.getByText('历史记录', { exact: true }).click()
  await page.getByText('第三季度经营分析').waitFor()
  releaseAnswer()
  await page.goBack()
  await expect(button(page, '立即生成')).toBeVisible()
  expect(sandbox.sent(createPPTTask)).toEqual([])
})

test('a user who returns while his presentation is being made finds it; when it fails, the next one costs nothing; a deleted one no longer counts as running', async ({
  page,
  sandbox,
}) => {
  backgroundJobs.rounds = 1000
  await startAs(page, 'buyer')
  await page.goto('/#/pages_ppt/generate/new')
  const order = async () => {
    await page.getByText('标题', { exact: true }).click()
    await page.getByText('读书报告', { exact: true }).click()
    await button(page, '立即生成').click()
    await expect(page).toHaveURL(/generating/)
  }
  await order()
  await page.goBack()
  await page.getByText('有PPT正在生成中').click()
  await expect(page).toHaveURL(/generating/)
  Object.assign(presentations.rows[0]!, { status: 4, job: undefined })
  await expect(page.getByText('生成失败')).toBeVisible()
  await page.goBack()
  await expect(page.getByText('有PPT正在生成中')).toBeHidden()
  await order()
  expect(sandbox.sent(createPPTTask)).toHaveLength(2)
  expect(sandbox.sent(useEquity)).toHaveLength(1)

  presentations.rows.shift() // the user deletes the running presentation on another phone
  await expect(page.getByText('记录不存在')).toBeVisible()
  await page.goBack()
  await expect(page.getByText('有PPT正在生成中')).toBeHidden()
})

test('the history shows a presentation in progress, replaces a template, keeps an entry that could not be deleted, and explains each failure', async ({
  page,
  sandbox,
}) => {
  test.slow()
  presentations.rows[3]!.record_name = ''
  Object.assign(presentations.rows[4]!, { status: 2, progress_num: 30, job: startJob(1002, 'ppt', () => null) })
  await startAs(page, 'buyer')
  await page.goto('/#/pages_ppt/history/index')
  const running = card(page, '供应商合作方案')
  await expect(running.getByText('生成中')).toBeVisible()
  await expect(running.getByText('生成成功')).toBeVisible({ timeout: 15000 })

  const first = card(page, '第三季度经营分析')
  const replaceTemplate = async () => {
    await page.getByText('使用此模板').first().click()
    await button(page, '确认').click()
  }
  await first.getByText('更换模板').click()
  await page.getByText('使用此模板').first().waitFor()
  await button(page, '确认').click()
  await expect(page.getByText('请选择模板进行生成')).toBeVisible()

  sandbox.next(repeatPPTByAIText, { code: 500, message: '模板已下架' })
  await replaceTemplate()
  await expect(page.getByText('替换失败：模板已下架')).toBeVisible()
  const progress = page.getByText('PPT模版替换中')
  await progress.waitFor()
  await progress.waitFor({ state: 'hidden' })

  const releaseAnswer = sandbox.hold(repeatPPTByAIText)
  await button(page, '确认').click()
  await progress.waitFor()
  await page.waitForTimeout(400)
  await page.locator('.i-lucide-x:visible').last().click()
  await page.getByText('是否取消替换').waitFor()
  // The platform continues to replace the template, although the user cancels.
  Object.assign(presentations.rows[0]!, { status: 2, job: startJob(1002, 'ppt', () => null) })
  await page.getByText('取消替换', { exact: true }).click()
  await expect(first.getByText('生成中')).toBeVisible()
  releaseAnswer()
  await expect(first.getByText('生成成功')).toBeVisible({ timeout: 15000 })

  await button(page, '确认').click()
  await expect(button(page, '确认')).toHaveCount(0, { timeout: 10000 })
  await expect(first.getByText('生成成功')).toBeVisible()
  expect(sandbox.sent(repeatPPTByAIText)).toHaveLength(3)

  sandbox.next(deletePPTRecord, { code: 500, message: '正在使用' })
  await first.getByText('删除').click()
  await confirmButton(page).click()
  await expect(page.getByText('删除失败：正在使用')).toBeVisible()
  await expect(first).toBeVisible()

  await card(page, '年终总结').getByText('说明').click()
  await expect(page.getByText('请换个主题进行重新生成')).toBeVisible()
  await page.waitForTimeout(400)
  await page.locator('.i-lucide-x:visible').last().click()
  await page.getByText('标题生成').waitFor({ state: 'hidden' })
  await card(page, '生成记录（3）').getByText('说明').click()
  await expect(page.getByText('门店七月客流')).toBeVisible()
  await expect(page.getByText('请换个内容进行重新生成')).toBeVisible()
})
