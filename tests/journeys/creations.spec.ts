import { button } from './screen'
import type { Page } from '@playwright/test'
import { getOssPolicy } from '@/api/basics'
import { createOneClickAuthoringVideo, createUserVideoWorks, getVideoSceneSubjectClass } from '@/api/studio/aiVideo'
import { getIndexData, getSceneSonSubject, getWordArtSceneSubjectClass, getWorkByID } from '@/api/studio/painting'
import {
  commonWorkDataSave,
  generateAIArtWord,
  getClickCreationWorkInfo,
  getWordArtSceneSubjectList,
} from '@/api/studio/wordArt'
import { pointsBalanceOf, addPoints, spendPoints } from '../../sandbox/studio/credits'
import { createPictureFile } from './album'
import { expect, startAs, test } from './fixture'

const BUYER = 1002
const setBalance = (points: number) => spendPoints(BUYER, pointsBalanceOf(BUYER) - points, '测试')

const forms = [
  {
    name: 'word art',
    url: '/#/pages_AIfont/AIFont/aiPaint/aiPaint?id=11&pId=1',
    mode: '我要定制',
    fill: async (page: Page) => {
      await page.locator('input').locator('visible=true').first().fill('世界和平万岁啊')
    },
    endpoint: generateAIArtWord,
    order: { textContent: '世界和平万岁', modelSubjectId: 513, outputImageRatio: '3:4', price: 6 },
  },
  {
    name: 'a video',
    url: '/#/pages_video/addVideo/addVideo?id=11',
    mode: '我要精绘',
    fill: async (page: Page) => {
      await page.locator('textarea').first().fill('海浪拍打礁石')
    },
    endpoint: createUserVideoWorks,
    order: { modelSubjectId: 505, videoParams: { prompt: '海浪拍打礁石', aspectRatio: '3:4' } },
  },
]
for (const { name, url, mode, fill, endpoint, order } of forms)
  test(`ordering ${name}: the form is unchanged after the user has bought points, and a double tap orders once`, async ({
    page,
    sandbox,
  }) => {
    await startAs(page, 'buyer')
    setBalance(5)
    await page.goto(url)
    await page.getByText(mode, { exact: true }).click()
    await fill(page)
    if (name === 'word art') {
      await page.getByText('更多', { exact: true }).locator('visible=true').last().click()
      await page.getByText('水墨', { exact: true }).locator('visible=true').last().click()
      await button(page, '确定').click()
    } else await page.getByText('剪纸窗花').click()
    await page.getByText('3:4', { exact: true }).click()
    await button(page, '立即生成').click()
    await expect(page.getByText('积分不足')).toBeVisible()
    expect(sandbox.sent(endpoint as typeof generateAIArtWord)).toEqual([])
    await page.getByText('确认', { exact: true }).click()
    await expect(page).toHaveURL(/topUp/)
    addPoints(BUYER, 20, '充值')
    await page.goBack()
    await expect(page.getByText('25 积分')).toBeVisible()
    await button(page, '立即生成').dblclick()
    await expect(page).toHaveURL(/pages_drawIndex/)
    expect(sandbox.sent(endpoint as typeof generateAIArtWord)).toMatchObject([order])
    expect(pointsBalanceOf(BUYER)).toBe(19)
  })

test("一键创作 orders a copy of another user's work once, for its price; the star shows whether its style is collected", async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  setBalance(20)
  for (const [url, endpoint, pointsLeft] of [
    ['/#/pages_AIfont/firstOneKeyCreate/firstOneKeyCreate?id=7103&userId=1004', generateAIArtWord, 14],
    ['/#/pages_video/firstOneKeyCreate/firstOneKeyCreate?id=7106&userId=1101', createOneClickAuthoringVideo, 11],
  ] as const) {
    const sendAnswer = sandbox.hold(getClickCreationWorkInfo)
    await page.goto(url)
    await expect(page.getByText('一键创作', { exact: true }).last()).toBeVisible()
    // Nothing can be ordered before the work and its price have loaded.
    await expect(button(page, '一键创作')).toHaveCount(0)
    sendAnswer()
    await button(page, '一键创作').dblclick()
    await expect(page).toHaveURL(/pages_drawIndex/)
    expect(sandbox.sent(endpoint as typeof generateAIArtWord)).toHaveLength(1)
    expect(pointsBalanceOf(BUYER)).toBe(pointsLeft)
  }
  await page.goBack()
  sandbox.next(commonWorkDataSave, { code: 500, message: '收藏失败' })
  await page.getByText('收藏风格').click()
  await expect(page.getByText('收藏失败')).toBeVisible()
  await expect(page.locator('.i-solid-star')).toHaveCount(0)
  await page.getByText('收藏风格').click()
  await expect(page.locator('.i-solid-star')).toHaveCount(1)
  await page.reload()
  await expect(page.locator('.i-solid-star')).toHaveCount(1)
})

for (const { name, url, mode, fill, endpoint } of forms)
  test(`ordering ${name}: the user pays nothing before he has seen the price`, async ({ page, sandbox }) => {
    await startAs(page, 'buyer')
    await page.goto(url)
    await page.getByText('优秀作品', { exact: true }).waitFor()
    sandbox.next(getIndexData, { code: 4001, message: '暂时没有报价' })
    await page.getByText(mode, { exact: true }).click()
    await expect(page.getByText('暂时没有报价')).toBeVisible()
    await fill(page)
    await page.getByText('自由风格').waitFor()
    await button(page, '立即生成').click()
    await expect(page.getByText('本次消耗6积分')).toBeVisible()
    expect(sandbox.sent(endpoint as typeof generateAIArtWord)).toEqual([])
    await button(page, '消耗6积分').click()
    await expect(page).toHaveURL(/pages_drawIndex/)
  })

test('a video can be ordered only when its reference picture has been uploaded; an engine that is not open yet cannot be chosen', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_video/addVideo/addVideo?id=11&draw=true')
  await page.locator('textarea').first().fill('海浪拍打礁石')
  await page.getByText('Sora').click()
  await expect(page.getByText('即将开放，敬请期待！')).toBeVisible()
  await expect(page.getByText('Pika')).toHaveClass(/font-600/)

  const finishUpload = sandbox.hold(getOssPolicy)
  await page.getByText('上传图片').click()
  const chooser = page.waitForEvent('filechooser')
  await page.getByText('从相册选择').locator('visible=true').click()
  await (await chooser).setFiles([createPictureFile('teal')])
  await expect(page.getByText('上传中', { exact: true })).toBeVisible()
  await button(page, '立即生成').click()
  await expect(page.getByText('文件正在上传中')).toBeVisible()
  finishUpload()
  await page.getByText('换一张').waitFor()
  await button(page, '立即生成').click()
  await expect(page).toHaveURL(/pages_drawIndex/)
  expect(sandbox.sent(createUserVideoWorks)).toMatchObject([{ videoParams: { mediaUrl: /^http/ } }])
})

test('when the star of a collected style could not be loaded, a tap on it does not remove the style', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  const url = '/#/pages_video/firstOneKeyCreate/firstOneKeyCreate?id=7106&userId=1101'
  await page.goto(url)
  await page.getByText('收藏风格').click()
  await expect(page.locator('.i-solid-star')).toHaveCount(1)
  sandbox.next(getWorkByID, { code: 4001 })
  await page.reload()
  await page.getByText('收藏风格').click()
  await expect(page.locator('.i-solid-star')).toHaveCount(1)
  expect(sandbox.sent(commonWorkDataSave)).toHaveLength(1)
})

for (const [url, endpoint, title] of [
  ['/#/pages_AIfont/AIFont/aiPaint/components/moreWorks?subjectId=12&pId=1', getWordArtSceneSubjectClass, '花鸟'],
  ['/#/pages_video/addVideo/components/moreWorks?subjectId=12&pId=1', getVideoSceneSubjectClass, '一只鸟飞过'],
] as const)
  test(`when the works of a theme cannot be loaded, 重试 loads them: ${url.split('/')[2]}`, async ({
    page,
    sandbox,
  }) => {
    await startAs(page, 'buyer')
    // Start the app first. A message that appears during the start could disappear before a slow machine looks for it.
    await page.goto('/')
    sandbox.next(endpoint, { http: 500, when: ({ pid }: { pid: unknown }) => Number(pid) === 1 })
    await page.goto(url)
    await expect(page.getByText('接口异常')).toBeVisible()
    await button(page, '重试').click()
    await expect(page.getByText('工笔花鸟')).toHaveClass(/chosen/)
    await expect(page.getByText(title, { exact: true }).first()).toBeVisible()
  })

test('a user who leaves while his work is being ordered stays on the page he has opened, and is told that the work is being made', async ({
  page,
  sandbox,
}) => {
  const message = page.getByText('作品生成中，可在“我的创作”中查看')
  await startAs(page, 'buyer')
  await page.goto('/#/pages_video/index/index')
  await page.getByText('水墨山水').last().click()
  await page.getByText('一键创作', { exact: true }).locator('visible=true').first().click()
  const oneKey = sandbox.hold(createOneClickAuthoringVideo)
  await button(page, '一键创作').click()
  await expect.poll(() => sandbox.sent(createOneClickAuthoringVideo)).toHaveLength(1)
  await page.goBack()
  await expect(page).toHaveURL(/addVideo/)
  oneKey()
  await expect(message).toBeVisible()

  await page.getByText('我要精绘', { exact: true }).click()
  await page.locator('textarea').first().fill('海浪拍打礁石')
  const video = sandbox.hold(createUserVideoWorks)
  await button(page, '消耗6积分').click()
  await expect.poll(() => sandbox.sent(createUserVideoWorks)).toHaveLength(1)
  await page.goBack()
  await expect(page).toHaveURL(/pages_video\/index/)
  await expect(message).toBeHidden()
  video()
  await expect(message).toBeVisible()
})

test('in a long list of categories, the themes of the chosen category appear beside it', async ({ page, sandbox }) => {
  const topic = { id: 1, pid: 1, title: '山水', content: '', coverImg: '', useNumber: 1 }
  const subjectList = Array.from({ length: 24 }, (_, index) => ({ id: index + 1, title: `分类${index + 1}` }))
  const home = { hotTopicList: [], commonTopicList: [], subjectList, hotCreativetopicList: [topic] }
  sandbox.next(getWordArtSceneSubjectList, { code: 200, data: home })
  await startAs(page, 'buyer')
  await page.goto('/#/pages_AIfont/AIFont/AIFont')
  sandbox.next(getSceneSonSubject, { code: 200, data: [{ ...topic, id: 2, title: '青绿长卷' }] })
  await page.getByText('分类22', { exact: true }).click()
  await expect(page.getByText('青绿长卷')).toBeInViewport()
})
