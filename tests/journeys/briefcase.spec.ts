import { button } from './screen'
import type { Page } from '@playwright/test'
import { businessCardContacts } from '../../sandbox/card/cards'
import { briefcaseRecords } from '../../sandbox/writing/briefcase'
import { pointsBalanceOf } from '../../sandbox/studio/credits'
import { backgroundJobs } from '../../sandbox/backgroundJobs'
import { backendUploadEndpoints } from '../../sandbox/storage'
import { countPrepaidAiTexts, toolUses } from '../../sandbox/writing/toolUses'
import { wordsAndMember } from '@/api/shopping/platformOrder'
import {
  commonList,
  getDocumentResolution,
  getReferenceDetailsById,
  groupList,
  hotList,
  manuscriptPolishing,
  queryDepartLevel,
  queryEreaLevel,
} from '@/api/writing/briefcase'
import { pointsExchangeAiNum } from '@/api/writing/packUses'
import { createPictureFile } from './album'
import { expect, startAs, test } from './fixture'
import { logInByMobile } from './friend'
import { loseNextAnswer, fillStorage } from './prepare'

const HOME = '/#/pages_adhibition/AIBriefcase/AIBriefcase'
const lastVisible = (page: Page, text: string | RegExp) =>
  page
    .getByText(text, { exact: typeof text === 'string' })
    .locator('visible=true')
    .last()
const tab = (page: Page, name: string) => lastVisible(page, name).click()

test('an official document is written from a template and paid with points: a double tap and a refusal cost nothing extra', async ({
  page,
  sandbox,
}) => {
  test.slow()
  toolUses.packs['1:1002'] = 0
  backgroundJobs.next = 7002 // The sandbox writes a document in two versions if the id of its job is even.
  const points = pointsBalanceOf(1002)
  await startAs(page, 'buyer')
  await page.goto(HOME)
  await tab(page, '文稿起草')
  await expect(lastVisible(page, '办公厅')).toBeVisible()
  await lastVisible(page, '请输入搜索内容').click()
  await page.locator('input:visible').last().fill('会议通知')
  await lastVisible(page, '搜索').click()
  await lastVisible(page, '时间、地点、议程一次写全').click()

  await page.locator('input:visible').first().fill('年度工作部署会')
  await lastVisible(page, '视频会议').click()
  await page.locator('.wd-datetime-picker:visible').first().click()
  await page.waitForTimeout(500) // Wait until the wheels of the date picker have stopped.
  await lastVisible(page, '完成').click()
  await page.waitForTimeout(500) // Wait until the date picker has closed.

  // The user has no paid uses of the tool left. He buys one with points, and a double tap buys only one.
  await button(page, '点击一键生成').click()
  await button(page, '兑换').click()
  await expect(lastVisible(page, '您最多可兑换1次。')).toBeVisible()
  await page.waitForTimeout(400) // Wait until the dialog has opened.
  await lastVisible(page, '兑换').dblclick()
  await expect(lastVisible(page, '兑换成功')).toBeVisible()
  expect(sandbox.sent(pointsExchangeAiNum)).toEqual([{ type: 1, exchangeNum: 1 }])
  expect(pointsBalanceOf(1002)).toBe(points - 99)

  const begin = async () => {
    await button(page, '点击一键生成').click()
    await page.waitForTimeout(400)
    await lastVisible(page, '确定').click()
  }
  sandbox.next(getDocumentResolution, { code: 4010, message: '内容审核中，请稍后再试' })
  await begin()
  await expect(lastVisible(page, '内容审核中，请稍后再试')).toBeVisible()
  await expect(page.locator('input:visible').first()).toHaveValue('年度工作部署会')
  await loseNextAnswer(page, getReferenceDetailsById)
  await begin()
  await expect(lastVisible(page, '文稿起草生成中')).toBeVisible()
  await expect(lastVisible(page, '文稿起草生成成功')).toBeVisible({ timeout: 20000 })
  expect(sandbox.sent(getDocumentResolution)).toHaveLength(2)
  expect(sandbox.sent(getDocumentResolution)[1]).toMatchObject({
    areaId: 1,
    departId: 100,
    dataId: 1,
    id: 111,
    data: { name: '年度工作部署会', form: '2', length: '1', from: expect.any(String), remark: '', sign: '办公室' },
  })
  expect(countPrepaidAiTexts(1, 1002)).toBe(0)
  for (const version of ['清洁版', '溯源版']) await expect(button(page, version)).toBeVisible()

  // 重新生成 in the history opens the form with the values from which the old document was written.
  await page.goBack()
  await page.goBack()
  await page.goBack()
  await lastVisible(page, '历史记录').click()
  await page.locator('uni-button:visible', { hasText: '重新生成' }).first().click()
  await expect(button(page, '查看结果')).toBeVisible()
  await expect(page.locator('input:visible').first()).toHaveValue('年度工作部署会')
  expect(briefcaseRecords.drafts[0]).toMatchObject({ id: 7002, ossUrl: expect.stringContaining('.docx') })
})

test("on a slow network, late answers neither hide the list of areas, nor replace the user's choice, nor open a page above the one that he has opened since", async ({
  page,
  sandbox,
}) => {
  test.slow()
  const areas = sandbox.hold(queryEreaLevel)
  const departments = sandbox.hold(queryDepartLevel)
  await startAs(page, 'buyer')
  await page.goto(HOME)
  await tab(page, '文稿起草')
  await tab(page, '导航')
  areas()
  await page.waitForTimeout(300)
  await tab(page, '文稿起草')
  await expect(lastVisible(page, '全国')).toBeVisible()
  await lastVisible(page, '全国').click()
  await page.waitForTimeout(500)
  await lastVisible(page, '完成').click()
  departments()
  await page.waitForTimeout(500)
  await expect(lastVisible(page, '办公厅')).toBeHidden()

  await tab(page, '文稿辅助')
  await expect(lastVisible(page, '办公厅')).toBeVisible()
  await page.locator('textarea:visible').fill('各部门要把重点工作抓细抓实。')
  await button(page, '点击开始文稿润色').click()
  await page.waitForTimeout(400)
  await lastVisible(page, '开始润色').click()
  await expect(lastVisible(page, /拓展点睛之笔/)).toBeVisible()
  await page.goto('/#/pages_adhibition/buyBriefcase/buyBriefcase')
  await expect(lastVisible(page, '性价比最高')).toBeVisible()
  await expect.poll(() => briefcaseRecords.polished[0]!.originalContent, { timeout: 20000 }).toContain('抓细抓实。')
  await page.waitForTimeout(500)
  await expect(lastVisible(page, '性价比最高')).toBeVisible()
  await page.goBack()
  await expect(page).toHaveURL(/highScoreHistoryDetail/)
  expect(sandbox.sent(manuscriptPolishing)).toHaveLength(1)
})

test('a user who leaves while the AI polishes his text finds the job running when he returns, and then its result', async ({
  page,
  sandbox,
}) => {
  test.slow()
  backgroundJobs.rounds = 4
  await startAs(page, 'buyer')
  await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
  await page.goto(HOME)
  await tab(page, '文稿辅助')
  await page.locator('textarea:visible').fill('各部门要把重点工作抓细抓实。')
  await button(page, '点击开始文稿润色').click()
  await lastVisible(page, '开始润色').click()
  await expect(lastVisible(page, /拓展点睛之笔/)).toBeVisible()
  await page.goBack()
  await expect(page).toHaveURL(/AllHomeIndex/)
  await page.goto(HOME)
  await tab(page, '文稿辅助')
  await expect(lastVisible(page, /拓展点睛之笔/)).toBeVisible()
  await expect(page).toHaveURL(/highScoreHistoryDetail/, { timeout: 30000 })
  await page.goBack()
  await expect(button(page, '点击开始文稿润色')).toBeVisible()
  await page.waitForTimeout(1000)
  await expect(lastVisible(page, /拓展点睛之笔/)).toHaveCount(0)
  expect(sandbox.sent(manuscriptPolishing)).toHaveLength(1)
})

test('the chosen pack stays chosen when the user must log in again, but another user must accept the agreement himself', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_adhibition/buyBriefcase/buyBriefcase')
  await lastVisible(page, '1次').click()
  // The tap must hit the checkbox and not the link to the agreement.
  await page.getByText('购买即视为同意').click({ position: { x: 8, y: 8 } })
  sandbox.next(wordsAndMember, { http: 401 })
  await button(page, '确认支付￥9.90').click()
  await logInByMobile(page, '13800000002')
  await expect(page).toHaveURL(/buyBriefcase/)
  await expect(button(page, '确认支付￥9.90')).toBeVisible()

  // The login expires, and another user logs in. He has not accepted the agreement.
  sandbox.next(wordsAndMember, { http: 401 })
  await button(page, '确认支付￥9.90').click()
  await logInByMobile(page, '13800000001')
  await expect(page).toHaveURL(/buyBriefcase/)
  await button(page, /确认支付￥[^9]/).click() // the page was created again for this user, so another pack is selected
  await expect(page.getByText('需要您先阅读并同意')).toBeVisible()
  expect(sandbox.sent(wordsAndMember)).toHaveLength(2)
})

test('after choosing 浙江省 the user can reopen the picker and finds the cities of that province, also after 取消', async ({
  page,
}) => {
  await startAs(page, 'buyer')
  await page.goto(HOME)
  await tab(page, '文稿起草')
  await lastVisible(page, '全国').click()
  await page.waitForTimeout(500) // Wait until the picker has opened.
  await lastVisible(page, '浙江省').click()
  await expect(lastVisible(page, '杭州市')).toBeVisible()
  await page.waitForTimeout(500) // Wait until the wheels of the picker have stopped.
  await lastVisible(page, '完成').click()
  for (const answer of ['取消', '完成']) {
    await page.waitForTimeout(500)
    await lastVisible(page, '浙江').click()
    await expect(lastVisible(page, '杭州市')).toBeVisible()
    await page.waitForTimeout(500)
    await lastVisible(page, answer).click()
  }
})

test('不限 selects the whole department again; a category that fails to load shows no themes of another one; a draft opens only when it has been written', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto(HOME)
  await tab(page, '文稿起草')
  await lastVisible(page, '办公厅').click()
  await page.waitForTimeout(500) // Wait until the picker has opened.
  await lastVisible(page, '秘书处').click()
  await page.waitForTimeout(500)
  await lastVisible(page, '完成').click()
  await page.waitForTimeout(500)
  await lastVisible(page, '秘书').click()
  await page.waitForTimeout(500)
  await lastVisible(page, '不限').click()
  await page.waitForTimeout(500)
  await lastVisible(page, '完成').click()
  await expect(lastVisible(page, '办公')).toBeVisible()

  for (const list of [hotList, commonList, groupList]) sandbox.next(list, { http: 500 })
  await lastVisible(page, '国标文书').click()
  await expect(lastVisible(page, '加载失败')).toBeVisible()
  await expect(page.getByText('会议通知').locator('visible=true')).toHaveCount(0)

  briefcaseRecords.drafts[0]!.ossUrl = ''
  await lastVisible(page, '历史记录').click()
  await page.getByText('查看详情').first().waitFor()
  await page.waitForTimeout(500)
  await page.getByText('查看详情').first().click()
  await expect(lastVisible(page, '文稿尚未生成')).toBeVisible()
  briefcaseRecords.drafts[0]!.ossUrl = `${sandbox.origin}/files/word/draft.docx`
  const opened = page.waitForRequest(/draft\.docx/)
  await page.getByText('查看详情').first().click()
  await opened
})

test('when the answer to 开始润色 is lost, the text is in the history, and the same text is polished again only after the user confirms', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto(HOME)
  await tab(page, '文稿辅助')
  await expect(lastVisible(page, '办公厅')).toBeVisible()
  await page.locator('textarea:visible').fill('各部门要把重点工作抓细抓实。')
  const start = async () => {
    await button(page, '点击开始文稿润色').click()
    await lastVisible(page, '开始润色').click()
  }
  await loseNextAnswer(page, manuscriptPolishing)
  await start()
  await expect(lastVisible(page, '网络异常，请先查看历史记录')).toBeVisible()
  backgroundJobs.of.forEach(job => job.result()) // The platform finishes polishing the user's text.
  await lastVisible(page, '历史记录').click()
  await expect(lastVisible(page, '各部门要把重点工作抓细抓实。')).toBeVisible()
  await page.goBack()
  await start()
  await lastVisible(page, '再次提交').waitFor()
  await lastVisible(page, '取消').click()
  await page.locator('textarea:visible').fill('这是另一篇文稿。')
  await start()
  await expect.poll(() => sandbox.sent(manuscriptPolishing)).toHaveLength(2)
})

test('the photo of a paper card shows 上传中 during its upload, and 图片上传失败 when that fails', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_adhibition/ElectronicHome/ElectronicHome')
  const take = async () => {
    await page.getByText('上传名片正面').click()
    const chooser = page.waitForEvent('filechooser')
    await page.getByText('从相册选择').locator('visible=true').click()
    await (await chooser).setFiles(createPictureFile('teal'))
  }
  sandbox.next(backendUploadEndpoints[0]!, { code: 4001 })
  await take()
  await expect(lastVisible(page, '图片上传失败')).toBeVisible()
  const release = sandbox.hold(backendUploadEndpoints[0]!)
  await take()
  await expect(lastVisible(page, '上传中')).toBeVisible()
  release()
  await expect(page.getByText('上传名片正面')).toHaveCount(0)
})

test('scanning a paper card adds its texts to the card that the user has begun to write, and keeps the others', async ({
  page,
}) => {
  businessCardContacts.drafts[1001] = { name: '新用户', position: '编辑', briefIntroduction: '写清楚每一件小事' }
  await startAs(page, 'newcomer')
  await page.goto('/#/pages_adhibition/ElectronicHome/ElectronicHome')
  await fillStorage(page, {
    identifyBusinessCardInfo: { name: '顾明远', mobile: '13900000088', briefIntroduction: '名片背面' },
  })
  await page.goto('/#/pages_three_level/ElectronicBusinessCard/ElectronicBusinessCard')
  await button(page, '创建电子名片').click()
  await expect(page.locator('#field-strengths textarea').first()).toHaveValue('写清楚每一件小事')
  expect(businessCardContacts.drafts[1001]).toMatchObject({
    name: '顾明远',
    mobile: '13900000088',
    position: '编辑',
    briefIntroduction: '写清楚每一件小事',
  })
})

test('a visitor who wants to write a document is asked to sign in', async ({ page }) => {
  await startAs(page)
  await page.goto(HOME)
  await lastVisible(page, '取消').click() // Declines the offer to sign in.
  await tab(page, '文稿起草')
  await expect(lastVisible(page, '登录后即可查看')).toBeVisible()
})

test('a corrected text of a photo is kept only when the user saves it', async ({ page }) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_adhibition/photographicRecord/photographicRecord')
  const first = page.getByText('各处室要按照分工抓好落实').first()
  await first.click()
  await expect(page.locator('textarea:visible')).toHaveValue(/各处室/)
  await page.locator('textarea:visible').fill('改过的文字')
  await expect(page.getByText('5 / 5000')).toBeVisible()
  await button(page, '关闭').click()
  await lastVisible(page, '确认').click() // The user confirms that he leaves without saving his correction.
  await expect(first).toBeVisible()
  await page.waitForTimeout(400)
  await first.click()
  await expect(page.locator('textarea:visible')).toHaveValue(/各处室/)
  await page.locator('textarea:visible').fill('改过的文字')
  await button(page, '保存').click()
  await expect(page.getByText('保存修改成功')).toBeVisible()
  await button(page, '关闭').click()
  await expect(lastVisible(page, '改过的文字')).toBeVisible()
  expect(briefcaseRecords.photos[0]!.characterContent).toBe('改过的文字')
})
