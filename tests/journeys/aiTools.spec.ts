import type { Page } from '@playwright/test'
import { checkBatch, checks, gptkit } from '@/api/writing/document'
import { batchScan, documentImageProcessing, pdfocrConversion } from '@/api/writing/documentTools'
import { estimate } from '@/api/writing/legal'
import { wordTypeSettingBatch } from '@/api/writing/typesetting'
import { answer as solve, urlMerge } from '@/api/writing/vision'
import { WORD_MIME_TYPE, makeWordFile } from '../../sandbox/drawings/documents'
import { documentToolRecords, shortVideoRecords } from '../../sandbox/writing/aiTools'
import { backgroundJobs } from '../../sandbox/backgroundJobs'
import { backendUploadEndpoints } from '../../sandbox/storage'
import { toolUses } from '../../sandbox/writing/toolUses'
import { createPictureFile } from './album'
import { expect, startAs, test } from './fixture'
import { button } from './screen'
import { loseNextAnswer } from './prepare'

const onePixelPicture = {
  name: 'dot.png',
  mimeType: 'image/png',
  buffer: Buffer.from(
    'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
    'base64',
  ),
}
/** Calls `tap`, which taps on the button that asks for a photo, and then picks a photo from the album. */
async function photograph(page: Page, tap: () => Promise<unknown>) {
  await tap()
  const chooser = page.waitForEvent('filechooser')
  await page.getByText('从相册选择').locator('visible=true').click()
  await (await chooser).setFiles(onePixelPicture)
}
const photoPage = (tool: object) =>
  `/pages_invoice/quick_tools/photoPage?text=${encodeURIComponent(JSON.stringify(tool))}`
const addPhoto = (page: Page) => photograph(page, () => button(page, '添加照片').click())

const tools = [
  {
    name: 'converting a file',
    route: '/pages_invoice/quick_tools/uploadPage?idxs=0&idx=4',
    call: pdfocrConversion,
    begin: (page: Page) => button(page, '转换').click(),
    says: { refused: '转换失败', lost: '网络错误', done: '转换记录' },
  },
  {
    name: 'scanning a photo',
    route: photoPage({ name: '文件扫描', icon: 'i-lucide-scan-line', type: 'FILE_SCAN' }),
    call: batchScan,
    prepare: addPhoto,
    begin: (page: Page) => button(page, '立即识别').click(),
    says: { refused: '识别失败', lost: '网络错误', done: '转换记录' },
  },
  {
    name: 'removing the handwriting from a photo',
    route: photoPage({ name: '图片去手写', icon: 'i-lucide-eraser', fun: '2' }),
    call: documentImageProcessing,
    prepare: addPhoto,
    begin: (page: Page) => button(page, '立即识别').click(),
    says: { refused: '不行', lost: '网络错误', done: '保存至相册' },
    async then(page: Page) {
      await button(page, '保存至相册').click()
      await expect(page.getByText('图片保存成功，请到手机相册查看')).toBeVisible()
    },
  },
  {
    name: 'answering a photographed question',
    route: '/pages_AIAid/photoAnswer/photoAnswer',
    call: solve,
    async begin(page: Page) {
      await page.getByText('文本类题型').click()
      await photograph(page, () => page.getByText('立即体验').click())
      await page.getByText('完成', { exact: true }).click()
    },
    says: { refused: '不行', lost: '网络错误', done: '板块运动' },
    async then(page: Page) {
      await button(page, '预览图片').click()
      await expect(page.getByText('长按图片可进行保存或分享')).toBeVisible()
      await page.goto('/#/pages_AIAid/subjectHistory/subjectHistory') // The user finds the answer again in the history.
      await expect(page.getByText('板块运动').locator('visible=true')).toHaveCount(1)
    },
  },
  {
    name: 'formatting a document',
    route: '/pages_AIAid/typeSetting/typeSetting',
    call: wordTypeSettingBatch,
    gate: checkBatch,
    async begin(page: Page) {
      await button(page, '立即体验').first().click()
      const chooser = page.waitForEvent('filechooser')
      await page.getByText('本地文件', { exact: true }).click()
      await (await chooser).setFiles({ name: '通知.docx', mimeType: WORD_MIME_TYPE, buffer: makeWordFile(['通知']) })
    },
    says: { refused: '不行', lost: '排版失败', done: '状态: 排版完成' },
  },
  {
    name: 'checking whether an AI has written a text',
    route: '/pages_editor/textAnalyze/textAnalyze',
    call: gptkit,
    prepare: (page: Page) => page.locator('textarea').fill('人工智能正在改变生活'.repeat(10)),
    begin: (page: Page) => button(page, '开始').click(),
    says: { refused: '不行', lost: '网络错误', done: '全文总字数 : 100' },
  },
]
for (const { name, route, call, gate = checks, prepare, begin, says, then } of tools)
  test(`${name}: after a refusal and a lost answer the user can try again, and all attempts together cost one use`, async ({
    page,
    sandbox,
  }) => {
    await startAs(page, 'buyer')
    await page.goto(`/#${route}`)
    await prepare?.(page)
    const expectFinished = async (text: string) => {
      await expect(page.getByText(text).locator('visible=true').first()).toBeVisible()
      await expect(page.locator('.i-lucide-loader-circle, .wd-progress').locator('visible=true')).toHaveCount(0)
    }
    sandbox.next(call, { code: 4001, message: '不行', data: '' })
    await begin(page)
    await expectFinished(says.refused)
    await loseNextAnswer(page, call)
    await begin(page)
    await expectFinished(says.lost)
    await begin(page)
    await expectFinished(says.done)
    await then?.(page)
    expect(sandbox.sent(call)).toHaveLength(3)
    expect(sandbox.sent(gate)).toHaveLength(1)
  })

test('merging files goes on after the user has closed its window, and is paid once; a deleted file is not merged', async ({
  page,
  sandbox,
}) => {
  toolUses.tools['DOC_TOOL:1002'] = 0
  backgroundJobs.rounds = 20 // Makes the merge of the files a long job: it must still be running when the user closes the window, even on a slow machine.
  await startAs(page, 'buyer')
  await page.goto('/#/pages_invoice/quick_tools/uploadPage?idxs=2&idx=0')
  await page.getByText('租赁合同（正文）.pdf').click()
  await button(page, '合并').click()
  await expect(page.getByText('请至少选择两个文件')).toBeVisible()
  await page.getByText('补充协议.pdf').click()
  await page.getByText('更多', { exact: true }).last().click()
  await page.getByText('删除', { exact: true }).click()
  await expect(page.getByText('补充协议.pdf').locator('visible=true')).toHaveCount(0)
  await button(page, '合并').click()
  await expect(page.getByText('请至少选择两个文件')).toBeVisible()
  await page.getByText('租赁合同附件一').click()
  await button(page, '合并').click()
  await button(page, '支付10积分').dblclick()
  await expect(page.getByText('合并中', { exact: true })).toBeVisible()
  await expect(button(page, '支付10积分')).toBeHidden()
  await page.locator('.wd-popup .i-lucide-x').locator('visible=true').click()
  await expect(page.getByText('合并中', { exact: true })).toBeHidden()
  await page.waitForTimeout(1500)
  await expect(button(page, '合并')).toBeVisible()
  expect(toolUses.paid).toEqual({ DOC_TOOL: 1 })
  expect(documentToolRecords.records[0]).toMatchObject({ conversion: 'PDF_MERGE', fileName: '租赁合同（正文）.pdf' })
  expect(sandbox.sent(checks)).toHaveLength(1)
})

for (const { name, route, ask, call, done } of [
  {
    name: 'the answer to a photographed question',
    route: '/pages_AIAid/photoAnswer/photoAnswer',
    ask: tools[3]!.begin,
    call: solve,
    done: '板块运动',
  },
  {
    name: 'the result of an AI check',
    route: '/pages_editor/textAnalyze/textAnalyze',
    async ask(page: Page) {
      await tools[5]!.prepare!(page)
      await tools[5]!.begin(page)
    },
    call: gptkit,
    done: '全文总字数 : 100',
  },
])
  for (const moment of ['after', 'just as'])
    test(`${name} was paid for: the user finds it when he returns, though it arrived ${moment} he left the page`, async ({
      page,
      sandbox,
    }) => {
      await startAs(page, 'buyer')
      await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
      await page.goto(`/#${route}`)
      const release = sandbox.hold(call)
      await ask(page)
      await expect.poll(() => sandbox.sent(call).length).toBe(1)
      if (moment === 'just as') release()
      await page.goBack()
      release()
      await page.waitForTimeout(500)
      await page.goto(`/#${route}`)
      await expect(page.getByText(done).locator('visible=true').first()).toBeVisible()
      expect(sandbox.sent(call)).toHaveLength(1)
    })

test('a diary from photos: after a failed upload the user tries again with the same photos and pays only once', async ({
  page,
  sandbox,
}) => {
  toolUses.tools['PHOTO_SOLUTION:1002'] = 0
  page.on('filechooser', chooser => {
    chooser.setFiles([createPictureFile('red'), createPictureFile('green')])
  })
  await startAs(page, 'buyer')
  await page.goto('/#/pages_AIAid/photoAnswer/photoAnswer')
  const open = async () => {
    await page.getByText('拍景写日记').click()
    await page.getByText('立即体验').click()
  }
  await open()
  await button(page, '开始生成').click()
  await expect(page.getByText('最少上传一张图片!')).toBeVisible()
  await page.getByText('上传图片', { exact: true }).click()
  await page.getByText('从相册选择').locator('visible=true').click()
  // The four close buttons belong to the two photos, the notice and the sheet.
  await expect(page.locator('.wd-popup .i-lucide-x').locator('visible=true')).toHaveCount(4)
  await button(page, '开始生成').click()
  sandbox.next(backendUploadEndpoints[0]!, { code: 4001 })
  await button(page, '支付10积分').click()
  await expect(page.getByText('上传图片失败')).toBeVisible()
  await open()
  await button(page, '开始生成').click()
  await expect(page.getByText('我拍下了2张照片')).toBeVisible()
  expect(toolUses.paid).toEqual({ PHOTO_SOLUTION: 1 })
})

test('the user describes a legal case and receives an estimate; he can retry after a lost answer, and leave the page while he waits', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_AIAid/evaluate/evaluate')
  await page.getByText('劳动争议').click()
  await page.getByText('补缴社会保险').click()
  await button(page, '下一步').click()
  await page.getByText('考勤记录').click()
  await page.getByText('工资流水').click()
  await page.locator('textarea').last().fill('100%属实 & 有录音')
  sandbox.next(estimate, { code: 4001, message: '内容不完整' })
  await button(page, '获取评估结果').click()
  await expect(page.getByText('内容不完整')).toBeVisible()
  await expect(button(page, '获取评估结果')).toBeVisible()
  await loseNextAnswer(page, estimate)
  await button(page, '获取评估结果').click()
  await button(page, '重试').click()
  await expect(page.getByText('案情分析')).toBeVisible()
  // The address must not contain the facts of the case, because the browser's history keeps it.
  await expect(page).toHaveURL(/evaluateResult$/)
  expect(sandbox.sent(estimate).at(-1)).toEqual({
    content:
      '劳动合同：签订了书面合同\n现有证据：1.工资流水,2.考勤记录\n单位称其严重违反规章制度而解除合同\n100%属实 & 有录音',
  })
  await page.getByText('某科技公司与张某').first().click()
  await expect(page.getByText('法院经审理认为')).toBeVisible()

  // A user who leaves while the estimate is being made finds it when he returns.
  await page.goBack()
  await page.goBack()
  await page.locator('textarea').locator('visible=true').last().fill('有录音')
  const release = sandbox.hold(estimate)
  await button(page, '获取评估结果').click()
  await expect(page.getByText('AI生成时间预计1分钟')).toBeVisible()
  for (let pages = 0; pages < 3; pages++) await page.goBack()
  await page.getByText('您的评估结果').click()
  await expect(page.getByText('AI生成时间预计1分钟')).toBeVisible()
  release()
  await expect(page.getByText('案情分析')).toBeVisible()
  expect(sandbox.sent(estimate)).toHaveLength(4)
})

test('合成图片 merges two faces: the user can try again after a lost answer, and make another picture after a success', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_AIAid/compositeImage/compositeImage')
  await button(page, '合成图片').click()
  await expect(page.getByText('请上传模板图或目标图！')).toBeVisible()
  await photograph(page, () => page.locator('.i-lucide-plus').last().click())
  await page.getByText('使用官方模板').click()
  await page.locator('.wd-popup uni-image').first().click()
  await expect(page.locator('.i-lucide-plus')).toHaveCount(0)
  await loseNextAnswer(page, urlMerge)
  await button(page, '合成图片').click()
  await expect(page.getByText('网络错误')).toBeVisible()
  await button(page, '合成图片').dblclick()
  await button(page, '重新生成').click()
  await expect(page.getByText('合成成功')).toBeVisible()
  await expect(button(page, '下载')).toBeVisible()
  expect(sandbox.sent(urlMerge)).toHaveLength(3)
})

test('the order of a short video contains the materials, the text and the voice that the user has chosen', async ({
  page,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_AIAid/VideoCreation/VideoCreation')
  await button(page, '一键成片').click()
  await expect(page.getByText('请输入视频标题或广告文案')).toBeVisible()
  await page.getByText('选择热点').click()
  await page.getByText('小店老板的一天有多忙').click()
  await expect(page.locator('textarea').last()).toHaveValue(/小店老板的一天有多忙/)
  const sheet = page.locator('.wd-popup').locator('visible=true')
  await page.getByText('选择素材', { exact: true }).last().click()
  await sheet.locator('uni-image').nth(1).click()
  await sheet.locator('uni-image').first().click()
  await sheet.locator('.i-lucide-x').click()
  await page.getByText('音频设置', { exact: true }).first().click()
  await page.getByText('情感', { exact: true }).click()
  await page.getByText('严肃', { exact: true }).click()
  await page.getByText('语音', { exact: true }).click()
  await page.getByText('云扬', { exact: true }).click()
  await expect(page.getByText('情感', { exact: true })).toHaveCount(0)
  await sheet.locator('.i-lucide-x').click()
  await page.locator('textarea').first().fill('本地小店')
  await button(page, '一键成片').click()
  await expect(page.getByText('创建成功，请前往我的作品查看')).toBeVisible()
  expect(shortVideoRecords.tasks).toMatchObject([
    {
      adContent: '本地小店',
      title: '小店老板的一天有多忙',
      adMaterials: [],
      videoMaterials: [502, 500],
      language: 'zh-CN',
      voice: 'zh-CN-Yunyang',
      style: 'style-2',
      musicVolume: 20,
    },
  ])
})
