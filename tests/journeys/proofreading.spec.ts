import { WORD_MIME_TYPE, makeWordFile } from '../../sandbox/drawings/documents'
import { backgroundJobs } from '../../sandbox/backgroundJobs'
import { addPoints } from '../../sandbox/studio/credits'
import { storedFiles } from '../../sandbox/files'
import { proofreadingData } from '../../sandbox/writing/proofreading'
import { toolUses } from '../../sandbox/writing/toolUses'
import { verifyPremium, verifyPremiumDocument } from '@/api/writing/document'
import { expect, startAs, test } from './fixture'
import { loseNextAnswer, restartAppAt } from './prepare'
import { button, field, visibleText } from './screen'

const DOCUMENT =
  '各单位要认真贯彻落实会议精神，按照部属做好各项工作，确保按其完成。要加强沟通的的协调，形成工作合力。会议由张主任主持。'

test('accepted corrections appear in the text and in the downloaded document, and a correction that failed is not counted', async ({
  page,
  sandbox,
}) => {
  test.slow()
  addPoints(1002, 1000, '积分充值')
  toolUses.tools['TEXT_CHECK:1002'] = 0
  await startAs(page, 'buyer')
  await page.goto('/#/pages_AIAid/textCheck/textCheck')
  await page.getByText('祖国统一', { exact: true }).click()
  await page.locator('uni-button', { hasText: '开始' }).click()
  await page.locator('uni-button:visible', { hasText: '支付10积分' }).dblclick()
  await expect(page.getByText(/^所有提示/)).toBeInViewport()
  const accept = page.getByText('采用', { exact: true })
  await accept.first().click()
  expect(toolUses.paid.TEXT_CHECK).toBe(1)
  await expect(page.getByText('共同心愿，也是民族复兴的必燃要求')).toBeVisible()
  await accept.nth(1).click() // this correction replaces the whole sentence
  await expect(page.getByText('确认修改：2个')).toBeVisible()
  await expect(page.getByText(/共同心愿，也是民族复兴的必然要求。有了/)).toBeVisible()

  toolUses.tools['TEXT_CHECK:1002'] = 1
  await page.getByText('上传文件', { exact: true }).click()
  const chooser = page.waitForEvent('filechooser')
  await page.getByText('本地文件', { exact: true }).click()
  await (await chooser).setFiles({ name: '计划.docx', mimeType: WORD_MIME_TYPE, buffer: makeWordFile([DOCUMENT]) })
  await page.getByText('状态: 核校成功').waitFor()
  sandbox.next(verifyPremiumDocument, { code: 4001, message: '文档正忙' })
  const findings = await accept.count()
  await accept.first().click()
  await expect(page.getByText('文档正忙')).toBeVisible()
  await expect(page.getByText('已修改0项')).toBeVisible()
  await expect(accept).toHaveCount(findings)
  await loseNextAnswer(page, verifyPremiumDocument)
  await accept.first().click()
  await expect(page.getByText('网络错误')).toBeVisible()
  await page.getByText('全部采用', { exact: true }).click()
  await expect(page.getByText('已修改3项')).toBeVisible()
  await page.locator('.i-lucide-download').last().click()
  const corrected = () => storedFiles.get(proofreadingData.checks.at(-1)!.file?.replace('/oss/', '') ?? '')
  await expect.poll(() => String(corrected()?.bytes)).toContain('按照部署做好各项工作，确保按期完成。要加强沟通协调')
})

test('a user who goes back during a check finds its result on return, without a second check', async ({
  page,
  sandbox,
}) => {
  backgroundJobs.rounds = 6
  await startAs(page, 'buyer')
  await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
  await page.goto('/#/pages_AIAid/textCheck/textCheck')
  await visibleText(page, '祖国统一').click()
  await button(page, '开始').click()
  await expect(visibleText(page, 'AI核校中')).toBeVisible()
  await expect.poll(() => sandbox.sent(verifyPremium).length).toBe(1)
  await page.goBack()
  await expect(page).toHaveURL(/AllHomeIndex/)
  await page.goto('/#/pages_AIAid/textCheck/textCheck')
  await expect(page.getByText(/^所有提示/)).toBeVisible({ timeout: 20000 })
  expect(sandbox.sent(verifyPremium)).toHaveLength(1)
})

test('a link to a document that opens during another check lets the user decide which of the two goes on', async ({
  page,
  sandbox,
}) => {
  backgroundJobs.rounds = 1000
  await startAs(page, 'buyer')
  const route = '/#/pages_AIAid/textCheck/textCheck'
  await page.goto(route)
  await visibleText(page, '祖国统一').click()
  await button(page, '开始').click()
  await expect(visibleText(page, 'AI核校中')).toBeVisible()
  await expect.poll(() => sandbox.sent(verifyPremium)).toHaveLength(1)
  const link = `${route}?url=https%3A%2F%2Fexample.com%2Ffiles%2Fword%2Fplan.docx&fileName=plan.docx`
  for (const [answer, checks] of [
    ['继续等待', 1],
    ['核校文件', 2],
  ] as const) {
    await restartAppAt(page, link)
    await visibleText(page, answer).click()
    await expect(visibleText(page, 'AI核校中')).toBeVisible()
    await expect.poll(() => sandbox.sent(verifyPremium)).toHaveLength(checks)
  }
  expect(sandbox.sent(verifyPremium)[1]).toMatchObject({ content: 'https://example.com/files/word/plan.docx' })

  // Opening the link again follows the check of its document, without a question.
  await restartAppAt(page, link)
  await expect(visibleText(page, 'AI核校中')).toBeVisible()
  await expect(page.getByText('核校文件', { exact: true })).toBeHidden()
})

test('a correction rule that the user adds appears in the list', async ({ page }) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_AIAid/customCheck/customCheck')
  await button(page, '添加规则').click()
  await field(page, '2到10个字').fill('帐户')
  await field(page, '请填写替换词').fill('账户')
  await button(page, '添加').click()
  await expect(visibleText(page, '添加成功')).toBeVisible()
  await expect(visibleText(page, /帐户$/)).toBeVisible()
})
