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
import { balanceOf, earn, spend } from '../../sandbox/studio/credits'
import { picture } from './album'
import { expect, startAs, test } from './fixture'

const BUYER = 1002
const leave = (points: number) => spend(BUYER, balanceOf(BUYER) - points, '测试')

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
  test(`${name} is made as the form stood, also after a look at the points`, async ({ page, sandbox }) => {
    await startAs(page, 'buyer')
    leave(5)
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
    earn(BUYER, 20, '充值')
    await page.goBack()
    await expect(page.getByText('25 积分')).toBeVisible()
    await button(page, '立即生成').dblclick()
    await expect(page).toHaveURL(/pages_drawIndex/)
    expect(sandbox.sent(endpoint as typeof generateAIArtWord)).toMatchObject([order])
    expect(balanceOf(BUYER)).toBe(19)
  })

test('another’s work is made again once, for its price, and the star tells who has collected it', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  leave(20)
  for (const [url, endpoint, rest] of [
    ['/#/pages_AIfont/firstOneKeyCreate/firstOneKeyCreate?id=7103&userId=1004', generateAIArtWord, 14],
    ['/#/pages_video/firstOneKeyCreate/firstOneKeyCreate?id=7106&userId=1101', createOneClickAuthoringVideo, 11],
  ] as const) {
    const arrive = sandbox.hold(getClickCreationWorkInfo)
    await page.goto(url)
    await expect(page.getByText('一键创作', { exact: true }).last()).toBeVisible()
    await expect(button(page, '一键创作')).toHaveCount(0) // no work, no price
    arrive()
    await button(page, '一键创作').dblclick()
    await expect(page).toHaveURL(/pages_drawIndex/)
    expect(sandbox.sent(endpoint as typeof generateAIArtWord)).toHaveLength(1)
    expect(balanceOf(BUYER)).toBe(rest)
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
  test(`nobody pays for ${name} before its price has been there`, async ({ page, sandbox }) => {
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

test('a video waits for its reference picture, and its engine stays', async ({ page, sandbox }) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_video/addVideo/addVideo?id=11&draw=true')
  await page.locator('textarea').first().fill('海浪拍打礁石')
  await page.getByText('Sora').click()
  await expect(page.getByText('即将开放，敬请期待！')).toBeVisible()
  await expect(page.getByText('Pika')).toHaveClass(/font-600/)

  const store = sandbox.hold(getOssPolicy)
  await page.getByText('上传图片').click()
  const chooser = page.waitForEvent('filechooser')
  await page.getByText('从相册选择').locator('visible=true').click()
  await (await chooser).setFiles([picture('teal')])
  await expect(page.getByText('上传中', { exact: true })).toBeVisible()
  await button(page, '立即生成').click()
  await expect(page.getByText('文件正在上传中')).toBeVisible()
  store()
  await page.getByText('换一张').waitFor()
  await button(page, '立即生成').click()
  await expect(page).toHaveURL(/pages_drawIndex/)
  expect(sandbox.sent(createUserVideoWorks)).toMatchObject([{ videoParams: { mediaUrl: /^http/ } }])
})

test('a style that was collected before is not taken back while its star is unknown', async ({ page, sandbox }) => {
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
  test(`the works of a theme can be asked for again: ${url.split('/')[2]}`, async ({ page, sandbox }) => {
    await startAs(page, 'buyer')
    await page.goto('/') // what is told while the app starts has gone before a busy machine looks
    sandbox.next(endpoint, { http: 500, when: ({ pid }: { pid: unknown }) => Number(pid) === 1 })
    await page.goto(url)
    await expect(page.getByText('接口异常')).toBeVisible()
    await button(page, '重试').click()
    await expect(page.getByText('工笔花鸟')).toHaveClass(/chosen/)
    await expect(page.getByText(title, { exact: true }).first()).toBeVisible()
  })

test('who leaves while his work is being ordered stays where he is, and hears of it', async ({ page, sandbox }) => {
  const told = page.getByText('作品生成中，可在“我的创作”中查看')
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
  await expect(told).toBeVisible()

  await page.getByText('我要精绘', { exact: true }).click()
  await page.locator('textarea').first().fill('海浪拍打礁石')
  const video = sandbox.hold(createUserVideoWorks)
  await button(page, '消耗6积分').click()
  await expect.poll(() => sandbox.sent(createUserVideoWorks)).toHaveLength(1)
  await page.goBack()
  await expect(page).toHaveURL(/pages_video\/index/)
  await expect(told).toBeHidden()
  video()
  await expect(told).toBeVisible()
})

test('with many categories the themes of the last ones stand beside them', async ({ page, sandbox }) => {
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
