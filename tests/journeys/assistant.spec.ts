import type { Page } from '@playwright/test'
import { AssistantAdd, addPlatformFiles, getResult, send, trainAiRobot } from '@/api/messages/assistant'
import { chatMsgSend, findRobotByUserId, robotAnswerSet } from '@/api/messages/message'
import { expect, startAs, test } from './fixture'
import { logIn, loseNextAnswer, fillStorage, restartAppAt } from './prepare'
import { button, tapBackArrow } from './screen'

async function say(page: Page, text: string) {
  await page.locator('textarea').locator('visible=true').first().fill(text)
  await button(page, '发送').click()
}
async function talkTo(page: Page, peer: object) {
  await fillStorage(page, { vals: { id: 41, ...peer } })
  await page.goto('/#/pages_AIAid/informationAi/dialogue')
}
const expectOnce = (page: Page, text: string) => expect(page.getByText(text, { exact: true })).toHaveCount(1)

test('a question that waits for its answer is still there when the user comes back, also after a restart', async ({
  page,
  sandbox,
}) => {
  const open = () =>
    page.evaluate(() => {
      location.hash = '/pages_AIAid/informationAi/informationAi'
    })
  await startAs(page, 'buyer')
  await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
  await page.getByText('首页').first().waitFor()
  await open()
  await expect(page.getByText('周报怎么写开头？')).toBeVisible()
  const sendAnswer = sandbox.hold(send)
  await say(page, '周末去哪里')
  await expect.poll(() => sandbox.sent(send)).toHaveLength(1)
  await tapBackArrow(page)
  await expect(page.getByText('周报怎么写开头？')).toHaveCount(0)
  await open()
  await expectOnce(page, '周末去哪里')
  await expect(page.locator('.animate-pulse')).not.toHaveCount(0)
  sendAnswer()
  await expect(page.getByText('关于“周末去哪里”')).toBeVisible()
  expect(sandbox.sent(send)).toHaveLength(1)

  // After a restart, the app still waits for the answer.
  const sendSecondAnswer = sandbox.hold(send)
  await say(page, '后天做什么')
  await expect.poll(() => sandbox.sent(send)).toHaveLength(2)
  await restartAppAt(page, '/#/pages_AIAid/informationAi/informationAi')
  await expectOnce(page, '后天做什么')
  await expect(page.getByText('周报怎么写开头？')).toBeVisible()
  await expect(page.getByText('发送失败')).toHaveCount(0)
  sendSecondAnswer()
  await expect(page.getByText('关于“后天做什么”')).toBeVisible()
  await expect(page.locator('.animate-pulse')).toHaveCount(0)

  // A question whose answer was lost is marked, and a tap finds the answer.
  await loseNextAnswer(page, send)
  await say(page, '明天吃什么')
  await expect(page.getByText('发送失败')).toBeVisible()
  await page.getByText('发送失败').click()
  await expect(page.getByText('关于“明天吃什么”')).toBeVisible()
  await expectOnce(page, '明天吃什么')
  expect(sandbox.sent(send)).toHaveLength(3)
})

test('the AI assistant answers every question, also after a failure; a command applies to one question, a skill to all that follow', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_AIAid/informationAi/informationAi')
  await expect(page.getByText('周报怎么写开头？')).toBeVisible()

  // The user sends two questions, and the answer to the first one arrives last.
  const answer = sandbox.hold(send)
  await say(page, '写一篇演讲稿')
  await say(page, '周末去哪里')
  await expect(page.getByText('关于“周末去哪里”')).toBeVisible()
  answer()
  await expect(page.getByText('各位来宾，大家上午好！')).toBeVisible()
  await expect(page.locator('.animate-pulse')).toHaveCount(0)

  // A question that could not be sent shows 发送失败, and a tap sends it again.
  sandbox.next(send, { code: 500, message: '服务繁忙' })
  await say(page, '再问一次')
  await page.getByText('发送失败').click()
  await expect(page.getByText('关于“再问一次”')).toBeVisible()
  await expect(page.getByText('发送失败')).toHaveCount(0)

  // The button "AI" writes a "/" to open the list of commands. Closing the list deletes the "/".
  const text = page.locator('textarea').first()
  for (const close of [() => page.getByText('关于“再问一次”').click(), () => page.goBack()]) {
    await page.getByText('AI', { exact: true }).click()
    await expect(text).toHaveValue('/')
    await close()
    await expect(text).toHaveValue('')
  }

  // A command applies only to the next question.
  await page.locator('textarea').first().fill('/')
  await page.getByText('翻译', { exact: true }).click()
  await expect(page.getByText('当前选中：翻译')).toBeVisible()
  await say(page, '早上好')
  await expect(page.getByText('Translation: 早上好')).toBeVisible()
  await expect(page.getByText('当前选中')).toHaveCount(0)

  // A skill stays selected until the user taps 关闭.
  await page.getByText('助手', { exact: true }).click()
  await page.getByText('工作总结', { exact: true }).click()
  await page.getByText('销售主管的年度总结').click()
  await expect(page.getByText('回顾销售主管的年度工作')).toBeVisible()
  await expect(page.getByText('当前选中：工作总结')).toBeVisible()
  expect(sandbox.sent<object>(send).slice(-2)).toMatchObject([
    { key: 'TRANSLATE', query: '早上好' },
    { catId: 1, query: '销售主管的年度总结' },
  ])
  await page.getByText('关闭', { exact: true }).click()

  // 清空对话 deletes the conversation.
  await page.locator('textarea').first().fill('/')
  await page.getByText('清空对话', { exact: true }).click()
  await page.getByText('确认', { exact: true }).click()
  await expect(page.getByText('各位来宾，大家上午好！')).toHaveCount(0)
  await page.getByText('定制写一篇演讲稿').click()
  await expect(page.getByText('各位来宾，大家上午好！')).toBeVisible()
  await page.getByText('下载', { exact: true }).click()
  await expect(page.getByText('文字文档.docx')).toBeVisible()
  await button(page, '下载文件').click()
  await expect(page.getByText('文件已下载到手机')).toBeVisible()
})

test('a visitor who must log in before he can ask keeps his question and the professional he was writing to', async ({
  page,
  other: customer,
  sandbox,
}) => {
  await startAs(page)
  await page.goto('/#/pages_AIAid/informationAi/informationAi')
  await page.getByText('取消', { exact: true }).click() // The visitor declines the offer to log in.
  await page.waitForTimeout(300) // Nobody writes faster. What the page requests at once after 取消 doesn't open the question again.
  await say(page, '请写一封长信')
  await logIn(page, 'buyer')
  await page.getByText('发送失败').click()
  await expect(page.getByText('一直想给您写这封长信')).toBeVisible()

  await startAs(customer)
  await customer.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
  await talkTo(customer, { userId: 1003, nickName: '周慕云' })
  const found = sandbox.hold(findRobotByUserId)
  await logIn(customer, 'buyer')
  await customer.locator('textarea').fill('请问在吗')
  // The app is still loading the data of the professional's assistant, so it can't send the question yet.
  await customer.locator('textarea').press('Enter')
  await expect(customer.locator('textarea')).toHaveValue('请问在吗')
  found()
  await button(customer, '发送').click()
  await expectOnce(customer, '请问在吗')
  expect(sandbox.sent(chatMsgSend)).toMatchObject([{ toUserId: 1003, message: '请问在吗' }])
})

test('the assistant finds documents on the web, and only those that the user selects are compiled into one', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_AIAid/informationAi/informationAi')
  await say(page, '创业政策')
  await page.getByText('为您找到“创业政策”').click()
  await page.getByText('全选').click()
  await page.locator('.i-lucide-x').locator('visible=true').click()

  await say(page, '就业政策')
  await page.getByText('为您找到“就业政策”').click()
  await page.getByText('添加汇编').click()
  // The selection is empty again, because the documents that the user selected before belong to another search.
  await expect(page.getByText('请选择内容')).toBeVisible()
  sandbox.next(getResult, { code: 500, message: '服务繁忙' })
  await page.getByText('查看更多').click()
  await page.getByText('查看更多').click()
  await page.getByText('就业政策实施办法（续）').waitFor()
  await page.getByText('查看更多').click()
  await expect(page.getByText('查看更多')).toHaveCount(0)

  await page.locator('.i-lucide-circle').locator('visible=true').nth(1).click()
  await page.getByText('添加汇编').click()
  await expect(page.getByText('将当前1个文档汇编成为1个自带目录的文档')).toBeVisible()
  await page.getByText('确认', { exact: true }).locator('visible=true').click()
  await expect(page.getByText('待汇编列表(1)')).toBeVisible()
  expect(sandbox.sent<{ docInfoDTOList: object[] }>(addPlatformFiles)[0]!.docInfoDTOList).toMatchObject([
    { docName: '就业政策实施办法' },
  ])
  await button(page, '汇编成册').click()
  await page.getByText('确认', { exact: true }).locator('visible=true').click()
  await page.getByText('汇编中').click() // The compiled document isn't ready, so this tap opens nothing.
  await page.getByText('汇编记录', { exact: true }).click()
  await expect(page.getByText('汇编中')).toHaveCount(0)
  await page.getByText('汇编文档', { exact: true }).click()
  await expect(page.getByText('文件下载', { exact: true })).toBeVisible()
})

test('a professional teaches his AI assistant an answer, and the assistant gives it to a customer', async ({
  page,
  other: customer,
  sandbox,
}) => {
  test.setTimeout(60000)
  await startAs(page, 'owner')
  await page.goto('/#/pages_AIAid/informationAi/informationAi?index=2')

  // The professional uploads a file.
  await page.getByText('执业信息', { exact: true }).click()
  page.on('filechooser', chooser =>
    chooser.setFiles({ name: '文档.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') }),
  )
  await button(page, '上传docx/pdf文档').click()
  await page.getByText('上传文件等待解析中,请稍后查看').waitFor()
  await page.getByText('确认', { exact: true }).click()
  await expect(page.getByText(/^文档\.(pdf|docx)$/)).toHaveCount(1)
  await page.goBack()

  // The professional corrects an answer of his assistant.
  await page.getByText('同自己助理').click()
  const question = '周末可以见面吗？'
  await say(page, question)
  await page.getByText(`关于“${question}”`).waitFor()
  await page.getByText('教AI说').last().click()
  await page.locator('.wd-popup textarea').fill('周六上午可以，请先预约。')
  sandbox.next(trainAiRobot, { code: 500, message: '服务繁忙' })
  await button(page, '确定').click()
  await expect(page.getByText('服务繁忙')).toBeVisible()
  await button(page, '确定').click()
  await expectOnce(page, '周六上午可以，请先预约。')

  // A customer asks the assistant, and types his next question while the assistant answers.
  await startAs(customer, 'buyer')
  await customer.goto('/#/pages_AIAid/informationAi/informationAi')
  await customer.getByText('HI 我是AI助理').waitFor()
  await talkTo(customer, { userId: 1003, nickName: '周慕云' })
  await customer.getByText('他的AI助理').waitFor()
  await expect.poll(() => sandbox.socketsOf(1002)).toContain('messages')
  sandbox.next(chatMsgSend, { code: 415, message: '', data: '内容包含敏感词' })
  await say(customer, '这句被拒绝')
  await expect(customer.getByText('发送失败')).toBeVisible()
  const answer = sandbox.hold(chatMsgSend)
  await say(customer, question)
  await customer.locator('textarea').first().fill('还想问')
  answer()
  await expectOnce(customer, '周六上午可以，请先预约。')
  await expect(customer.locator('textarea').first()).toHaveValue('还想问')
  await expect(customer.getByText('发送失败')).toHaveCount(1)
  await expect(customer.locator('.animate-pulse')).toHaveCount(0)

  // 人工对话 opens a separate conversation with the professional himself.
  await customer.getByText('人工对话').click()
  await say(customer, '想请您本人看一下')
  await expectOnce(customer, '想请您本人看一下')
  await expect(customer.getByText(question)).toHaveCount(0)

  // The professional reads what his assistant has answered.
  await talkTo(page, { userId: 1002, nickName: '沈青禾' })
  await expect(page.getByText('个人QA', { exact: true })).toBeVisible()
  await page.getByText('赞', { exact: true }).click()
  await expect(page.getByText('点赞成功')).toBeVisible()
  await expect(page.locator('.i-solid-thumbs-up')).toHaveCount(1)
})

test('when the platform refuses a setting of the assistant, the page shows the saved setting again', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'owner')
  await page.goto('/#/pages_AIAid/feedData/feedData?type=3')
  const ticks = page.locator('.i-lucide-circle-check')
  await expect(ticks).toHaveCount(3)
  await page.getByText('官方模型的通用数据').click()
  sandbox.next(robotAnswerSet, { code: 500, message: '服务繁忙' })
  await button(page, '保存设置').click()
  await expect(page.getByText('服务繁忙')).toBeVisible()
  await expect(ticks).toHaveCount(3)
  await page.getByText('官方模型的通用数据').click()
  await button(page, '保存设置').click()
  await expect(page.getByText('保存成功')).toBeVisible()
  expect(sandbox.sent(robotAnswerSet).at(-1)).toMatchObject({ robotNumber: 'R1003', officialModelData: 0, userData: 1 })
})

test('an appointment is marked in the calendar until it is deleted; a failed upload shows 上传失败', async ({
  page,
  sandbox,
}) => {
  sandbox.reset('empty')
  await startAs(page, 'buyer')
  await page.goto('/#/pages_AIAid/feedData/feedData?type=0')
  const dots = page.locator('.h-1.w-1')
  await page.locator('[data-day$="-08"]').click()
  await page.locator('[data-day$="-11"]').click()
  await button(page, '添加日程').click()
  await expect(page.getByText(/-08 至 .+-11$/)).toBeVisible()
  await page.locator('.wd-popup input').fill('出差')
  await page.locator('.wd-popup textarea').fill('去上海见客户')
  await loseNextAnswer(page, AssistantAdd)
  await button(page, '确定').click()
  // The app reports a network error, although the platform has stored the appointment: only the answer was lost.
  await expect(page.getByText('网络').last()).toBeVisible()
  await page.getByText('出差', { exact: true }).waitFor()
  await button(page, '取消').click()
  const [sent] = sandbox.sent<Record<string, string>>(AssistantAdd)
  expect([sent!.startDate!.slice(-2), sent!.endDate!.slice(-2), sent!.scheduleTime!.slice(-2)]).toEqual([
    '08',
    '11',
    '11',
  ])

  await page.locator('[data-day$="-15"]').click()
  await expect(dots).toHaveCount(1)
  await page.locator('.i-lucide-trash-2').click()
  await page.getByText('确认', { exact: true }).click()
  await expect(page.getByText('删除成功')).toBeVisible()
  await expect(dots).toHaveCount(0)

  await page.getByText('执业信息', { exact: true }).click()
  await page.context().route('**/airobot/upload', route => route.abort())
  page.on('filechooser', chooser =>
    chooser.setFiles({ name: '文档.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') }),
  )
  await button(page, '上传docx/pdf文档').click()
  await expect(page.getByText('上传失败')).toBeVisible()
})
