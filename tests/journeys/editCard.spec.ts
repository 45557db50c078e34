import { tapBackArrow, button, visibleText } from './screen'
import type { Page } from '@playwright/test'
import { accountStore } from '../../sandbox/accounts'
import { businessCardContacts } from '../../sandbox/card/cards'
import { sendNotice } from '../../sandbox/messages/notices'
import { upload } from '../../sandbox/storage'
import {
  delCardById,
  generatePoster,
  getCardBackgroundList,
  getCardInfo,
  queryCardDraft,
  saveCardDraft,
  submitCard,
  updateCardInfo,
  type BusinessCard,
} from '../../src/api/card'
import { dragTile, videoFile, createPictureFile } from './album'
import { expect, startAs, test } from './fixture'
import { switchUser } from './friend'
import { logIn, loseNextAnswer } from './prepare'

const editor = '/#/pages_card/myCard/editCard/index'
const strengths = (page: Page) => page.locator('#field-strengths textarea').first()
/** The required fields of a card, except for the strengths and the labels. */
const requiredFields = {
  name: '新用户',
  mobile: '13800000001',
  email: 'new@example.com',
  detailAddress: '文华路88号',
  headImg: '/files/people/avatar1001.png',
}
const setVisibility = (page: Page, state: 'hidden' | 'visible') =>
  page.evaluate(state => {
    Object.defineProperty(document, 'visibilityState', { value: state, configurable: true })
    document.dispatchEvent(new Event('visibilitychange'))
  }, state)

test('a new card is saved when the app goes into the background; other users see the uploaded pictures in their order', async ({
  page,
  sandbox,
}) => {
  // A picture whose upload was interrupted, because the app was closed.
  const lost = { id: 'p', key: 'image', title: '作品', loading: true, files: [{ path: '/storage/photo.jpg' }] }
  businessCardContacts.drafts[1001] = { ...requiredFields, isHomePagePrivate: true, diyInfo: [lost] as never }
  await startAs(page, 'newcomer')
  await page.goto(editor)
  await button(page, '创建').click()
  await expect(page.getByText('请填写我的擅长/优势', { exact: true })).toBeVisible()
  await strengths(page).pressSequentially('写清楚每一件小事', { delay: 20 })
  await setVisibility(page, 'hidden')
  await expect.poll(() => sandbox.sent<BusinessCard>(saveCardDraft).at(-1)?.briefIntroduction).toBe('写清楚每一件小事')
  await setVisibility(page, 'visible')
  await page.reload()
  await expect(strengths(page)).toHaveValue('写清楚每一件小事')

  // The user types two labels of his own and chooses one from the app's list. Then he sorts the labels and deletes one. He doesn't tap
  // +添加标签 for the second label that he types: saving adds it.
  await button(page, '添加业务标签').click()
  for (const text of ['写作', '校对']) {
    await page
      .getByPlaceholder('请输入内容后确认键-创建自定义标签')
      .or(page.locator('input').locator('visible=true').first())
      .first()
      .fill(text)
    if (text === '写作') await button(page, '+添加标签').click()
  }
  await visibleText(page, '产品经理').click()
  await button(page, '排序标签').click()
  await page.waitForTimeout(400) // Wait until the sheet has opened.
  const tile = (text: string) => page.locator('uni-movable-view', { hasText: text })
  await dragTile(page, tile('产品经理'), tile('写作'))
  await page.waitForTimeout(300)
  await page.locator('.wd-popup uni-button', { hasText: '保存' }).locator('visible=true').click()
  await page.waitForTimeout(400)
  await button(page, '保存').click()
  await page.locator('#field-labels .i-lucide-x').last().click()
  await expect(page.locator('#field-labels')).toContainText('产品经理写作')

  // The upload of one of the three pictures fails.
  sandbox.next(upload, { http: 500 })
  await page.getByText('+添加图片').click()
  const chooser = page.waitForEvent('filechooser')
  await page.getByText('从相册选择').locator('visible=true').click()
  await (await chooser).setFiles([createPictureFile('red'), createPictureFile('green'), createPictureFile('blue')])
  await expect(page.getByText('上传失败: 服务异常')).toBeVisible()
  await button(page, '创建').dblclick()
  await expect(page).toHaveURL(/cardDetail/)

  const [sent, ...more] = sandbox.sent<BusinessCard>(submitCard)
  expect(more).toEqual([])
  expect(sent!.professionInfo.map(({ content, professionId }) => [content, professionId])).toEqual([
    ['产品经理', 1002],
    ['写作', -1],
  ])
  expect(sent!.diyInfo[0]!.files!.map(({ path }) => path.includes('/oss/'))).toEqual([true, true])
  expect(sandbox.sent(updateCardInfo)).toEqual([expect.objectContaining({ isHomePagePrivate: true })])

  await switchUser(page, 'buyer')
  await page.goto('/#/pages_card/myCard/cardDetail/index?userId=1001')
  await expect(page.getByText('写清楚每一件小事')).toBeVisible()
  await expect(page.getByText('13800000001')).toHaveCount(0)
})

test('a card continued from a draft keeps the privacy that its owner has set, and a lost answer does not create a second card', async ({
  page,
  sandbox,
}) => {
  const labels = [{ id: 'w', content: '写作', professionId: -1 }]
  businessCardContacts.drafts[1001] = {
    ...requiredFields,
    id: 10001,
    briefIntroduction: '写清楚',
    professionInfo: labels,
  }
  await startAs(page, 'newcomer')
  await page.goto(editor)
  await visibleText(page, '分享设置').click()
  await visibleText(page, '隐私设置').click()
  await page.locator('.cell', { hasText: '名片主页信息加密' }).locator('.wd-switch').click()
  await tapBackArrow(page)
  await loseNextAnswer(page, submitCard)
  await button(page, '创建').click()
  await expect(page.getByText('网络错误')).toBeVisible()
  await button(page, '创建').click()
  await expect(page).toHaveURL(/cardDetail/)
  expect(sandbox.sent<BusinessCard>(submitCard).map(({ id }) => id)).toEqual([undefined, 9001])
  expect(sandbox.sent(updateCardInfo)).toEqual([expect.objectContaining({ id: 9001, isHomePagePrivate: true })])
})

test('a user adds a photo, a place, a video and a file to his card and continues after a reload; another user sees all of them', async ({
  page,
  sandbox,
}) => {
  await page.context().grantPermissions(['geolocation'])
  await page.context().setGeolocation({ latitude: 30.25, longitude: 120.2 })
  const about = { id: 't', key: 'text', title: '关于我' } // A text block that has only a title: the platform leaves out empty fields, so `content` is missing.
  const labels = [{ id: 'w', content: '写作', professionId: -1 }]
  const begun = { ...requiredFields, headImg: '', layoutId: 1, briefIntroduction: '写清楚', professionInfo: labels }
  businessCardContacts.drafts[1001] = { ...begun, diyInfo: [about] as never }
  await startAs(page, 'newcomer')
  await page.goto(editor)
  const tap = (text: string) => visibleText(page, text).click()
  const title = (kind: string) => page.locator('uni-input', { hasText: `请输入${kind}段落标题` }).locator('input')
  const add = async (kind: string) => {
    await button(page, '添加介绍、图片、视频、地图等').click()
    await visibleText(page, kind).click()
    await title(kind).fill(`我的${kind}`)
  }

  // The photo is cropped to the shape that the layout of the card needs.
  page.once('filechooser', chooser => void chooser.setFiles(createPictureFile('red')))
  await tap('上传照片')
  await tap('从相册选择')
  const frame = page.locator('.frame').locator('visible=true')
  await expect.poll(() => frame.boundingBox().then(box => box && (box.width / box.height).toFixed(2))).toBe('0.80')
  sandbox.next(upload, { http: 500 })
  await button(page, '完成').click()
  await expect(page.getByText('服务异常')).toBeVisible()
  await button(page, '完成').dblclick()
  await expect(visibleText(page, '名片版式')).toBeVisible()
  await expect(visibleText(page, '上传照片')).toHaveCount(0)

  await page.locator('uni-textarea', { hasText: '请输入段落内容' }).locator('textarea').fill('写了十年')
  await add('地图')
  const place = (name: string) => page.getByRole('dialog').getByRole('button', { name }).click()
  await tap('添加地图')
  await place('西湖文化广场')
  await expect(page.getByText(/中山北路581号$/)).toBeVisible()
  // A tap anywhere on the map changes the place.
  await page.locator('uni-view.mt-3', { hasText: '更换位置' }).last().click()
  await place('人民广场')
  const address = '上海市黄浦区人民大道'
  await expect(visibleText(page, address)).toBeVisible()
  await expect(title('地图')).toHaveValue('我的地图')

  await add('视频')
  let finishUpload = sandbox.hold(upload)
  page.once('filechooser', chooser => void chooser.setFiles(videoFile))
  await page.getByText('+添加视频').click()
  await tap('从相册选择')
  await button(page, '创建').click()
  await expect(page.getByText('文件正在上传中,请稍后再提交')).toBeVisible()
  finishUpload()

  await add('文件')
  const send = async (name: string) => {
    page.once('filechooser', chooser => void chooser.setFiles({ ...videoFile, name }))
    await button(page, '上传文件').click()
    await visibleText(page, name).waitFor()
  }
  await send('报价单.pdf')
  await expect(visibleText(page, '完成')).toBeVisible()
  finishUpload = sandbox.hold(upload)
  await send('旧报价单.pdf')
  const close = page.locator('.i-lucide-x').locator('visible=true').last()
  await close.click()
  await expect(page.getByText('当前文件正在上传中，是否取消上传')).toBeVisible()
  await tap('取消上传')
  await expect(visibleText(page, '旧报价单.pdf')).toHaveCount(0)
  finishUpload()
  await page.locator('.i-lucide-arrow-up').last().click()
  await setVisibility(page, 'hidden')
  await expect
    .poll(() =>
      sandbox
        .sent<BusinessCard>(saveCardDraft)
        .at(-1)
        ?.diyInfo.map(({ key }) => key),
    )
    .toEqual(['text', 'atlas', 'cloud', 'video'])

  await page.reload()
  await button(page, '创建').click()
  await expect(page).toHaveURL(/cardDetail/)
  await switchUser(page, 'buyer')
  await page.goto('/#/pages_card/myCard/cardDetail/index?userId=1001')
  for (const text of ['写了十年', '我的地图', address, '报价单.pdf', '我的视频'])
    await expect(visibleText(page, text)).toBeVisible()
})

test("a poster shows the user's own picture once the platform has accepted it, and is saved to the album", async ({
  page,
  sandbox,
}) => {
  page.on('filechooser', chooser => void chooser.setFiles(createPictureFile('red')))
  await startAs(page, 'buyer')
  await page.goto('/#/pages_card/posterSetting/posterSetting')
  await visibleText(page, '替换背景图').click()
  const replace = async () => {
    await visibleText(page, '本地图片').click()
    await page.getByText('从相册选择', { exact: true }).locator('visible=true').click()
    await expect(page.getByText('图片加载中...')).toBeHidden()
    await button(page, '完成').click()
  }
  sandbox.next(updateCardInfo, { code: 4005, message: '稍后再试' })
  await replace()
  await expect(page.getByText('设置海报图片失败，请稍后再试')).toBeVisible()
  await replace()
  await expect(visibleText(page, '本地图片')).toHaveCount(0)
  await visibleText(page, '简约').click()
  await button(page, '下载海报').click()
  await expect(page.getByText('已保存到相册')).toBeVisible()
  expect(sandbox.sent(generatePoster)).toEqual([{ posterLayout: 2 }])
})

test('a card that could not be loaded is not overwritten, and changes survive an expired login', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'newcomer')
  sandbox.next(queryCardDraft, { code: 500, message: '系统错误' })
  await page.goto(editor)
  await expect(page.getByText('加载失败')).toBeVisible()
  expect(sandbox.sent(saveCardDraft)).toEqual([])

  await switchUser(page, 'buyer')
  sandbox.next(getCardInfo, { http: 502 })
  sandbox.next(getCardBackgroundList, { code: 200, data: { data: [], total: 0 } })
  await page.goto(editor)
  await button(page, '重试').click()
  await strengths(page).fill('换一句话介绍自己')
  accountStore.tokens.delete('buyer')
  await button(page, '保存').click()
  await logIn(page, 'buyer')
  await page.waitForTimeout(1000) // Wait, because no user logs in as fast as a test.
  await expect(strengths(page)).toHaveValue('换一句话介绍自己')
  sandbox.next(submitCard, { code: 4005, message: '名片含有敏感词' })
  await button(page, '保存').click()
  await expect(page.getByText('名片含有敏感词')).toBeVisible()
  await button(page, '保存').click()
  await expect(page.getByText('保存成功')).toBeVisible()
  const { bgimg, briefIntroduction, professionInfo } = sandbox.sent<BusinessCard>(submitCard).at(-1)!
  expect([bgimg, briefIntroduction, professionInfo.length]).toEqual([
    `${sandbox.origin}/files/card/dark_card1.png`,
    '换一句话介绍自己',
    2,
  ])
  expect(sandbox.sent(saveCardDraft)).toEqual([])
})

test('a background and a style chosen on other pages are saved with the card, and the preview shows unsaved changes', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_card/myCard/cardDetail/index')
  await visibleText(page, '编辑名片').click()
  await visibleText(page, '更多背景').click()
  await visibleText(page, '选择名片背景').waitFor()
  await page.locator('uni-image').locator('visible=true').nth(2).click()
  await visibleText(page, '设置主页').click()
  await visibleText(page, '艺术风格').click()
  await button(page, '设置风格').click()
  expect(sandbox.sent(updateCardInfo)).toEqual([])
  await strengths(page).fill('新的介绍')
  await visibleText(page, '预览样式').click()
  await expect(visibleText(page, '新的介绍')).toBeVisible()
  await tapBackArrow(page)
  await button(page, '保存').click()
  await expect(page.getByText('保存成功')).toBeVisible()
  expect(sandbox.sent(submitCard)).toEqual([expect.objectContaining({ styleId: 3, bgimgId: 106 })])
  await expect(visibleText(page, '新的介绍')).toBeVisible() // The previous page has loaded the business card again, so it shows the new introduction.
})

test('after a notice during a preview, the page below still shows the stored card without the unsaved changes', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_card/myCard/cardDetail/index')
  await visibleText(page, '编辑名片').click()
  await strengths(page).fill('新的介绍')
  await visibleText(page, '预览样式').click()
  await expect(visibleText(page, '新的介绍')).toBeVisible()
  const before = sandbox.sent(getCardInfo).length
  await expect.poll(() => sandbox.socketsOf(1002)).toContain('messages')
  sendNotice(1002, 1, '系统通知', '今晚维护')
  await tapBackArrow(page)
  await button(page, '保存').waitFor()
  await tapBackArrow(page)
  await visibleText(page, '确认').click()
  // Because of the notice, the page with the business card loads it again when the user comes back.
  await expect.poll(() => sandbox.sent(getCardInfo).length).toBeGreaterThan(before)
  await expect(visibleText(page, '切换风格')).toBeVisible()
  await expect(page.getByText('新的介绍')).toHaveCount(0)
})

test('the editor of a member without a card shows 该成员暂无名片', async ({ page, sandbox }) => {
  await startAs(page, 'owner')
  await page.goto(`${editor}?userId=1001`)
  await expect(page.getByText('该成员暂无名片')).toBeVisible()
  expect(sandbox.sent(queryCardDraft)).toEqual([])
})

test('every privacy switch shows what is saved, also when the platform refuses one of several quick changes', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_card/shareSetting/shareSetting?cardId=9002&isPublicScoped=true&tab=2')
  const flip = (name: string) => page.locator('.cell', { hasText: name }).locator('.wd-switch').click()
  const switchStates = () =>
    page.locator('.wd-switch').evaluateAll(all => all.map(({ className }) => className.includes('is-checked')))
  let sendAnswer = () => {}
  sandbox.next(
    updateCardInfo,
    { after: new Promise<void>(done => (sendAnswer = done)) },
    { code: 4005, message: '稍后再试' },
  )
  await flip('微信分享加密')
  await flip('生成海报加密')
  await flip('名片主页信息加密')
  sendAnswer()
  await expect(page.getByText('设置风格失败，请稍后再试')).toBeVisible()
  await expect.poll(switchStates).toEqual([true, true, false, true])
  const last = sandbox.sent<BusinessCard>(updateCardInfo).at(-1)!
  expect(last).toMatchObject({ isPublicScoped: true, isWeChatPrivate: true, isHomePagePrivate: true })
  // The platform has sent no value for this field, so the app must not send one either.
  expect(last).not.toHaveProperty('isPosterPrivate')
  await visibleText(page, '分享设置').click()
  await page.locator('input').locator('visible=true').fill('  ')
  await button(page, '立即保存').click()
  await expect(page.getByText('欢迎语不能为空')).toBeVisible()
  expect(sandbox.sent(updateCardInfo)).toHaveLength(3)
})

test("a saved card can be found, opened and deleted; a user who agrees to an exchange sees the other one's number", async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'owner')
  await page.goto('/#/pages_card/cardFolder/cardFolder')
  await page.locator('input').locator('visible=true').fill('林知远')
  await page.keyboard.press('Enter')
  await expect(visibleText(page, '欧阳若曦')).toHaveCount(0)
  await visibleText(page, '注册会计师').click()
  await expect(page).toHaveURL(/cardDetail/)
  await tapBackArrow(page)
  await expect(visibleText(page, '欧阳若曦')).toHaveCount(0) // The list is still filtered by the search text.
  await page.locator('.i-lucide-ellipsis').locator('visible=true').click()
  await page.getByText('从名片夹中删除').click()
  await page.getByText('确认', { exact: true }).click()
  await expect(page.getByText('没有找到数据')).toBeVisible()
  expect(sandbox.sent(delCardById)).toEqual([{ id: '51004' }])

  await visibleText(page, '待处理申请').click()
  await visibleText(page, '交换名片').waitFor()
  const first = page.locator('.shadow-card').locator('visible=true').first()
  await expect(first).toContainText('*******')
  await first.getByText('同意', { exact: true }).click()
  await expect(first).toContainText('已同意交换')
  await expect(first).not.toContainText('*******')
})
