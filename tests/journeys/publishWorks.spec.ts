import type { Page } from '@playwright/test'
import { type WorkDraft, uploadOriginalWorks } from '@/api/works/works'
import { catalogue } from '../../sandbox/shopping/catalogue'
import { storedFiles } from '../../sandbox/files'
import { originalWorks, type OriginalWork } from '../../sandbox/works/originals'
import { upload } from '../../sandbox/storage'
import { dragTile, videoFile, pickFromAlbum, createPictureFile } from './album'
import { expect, startAs, test } from './fixture'
import { tapBackArrow, button, visibleText } from './screen'

const colours = ['red', 'green', 'gold', 'blue']
const colourOf = (src: string) => {
  const { bytes } = storedFiles.get(new URL(src).pathname.replace('/oss/', ''))!
  return colours.find(colour => bytes.includes(colour))
}
const editor = (page: Page) => page.locator('.ql-editor')
const publish = (page: Page) => button(page, '发布')
/** Whether the work belongs to the owner of the shop (user 1003) and is visible to other users. */
const isShown = ({ userId, state }: OriginalWork) => userId === 1003 && !state
const manager = '/#/pages_potential_stores/manageWorks/manageWorks'

test('a published work has the uploaded pictures in the chosen order, the text as typed, and a product only if the user confirmed it', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'owner')
  await page.goto(manager)
  const shownBefore = originalWorks.rows.filter(isShown).length
  await button(page, '发布新作品').click()
  const releaseUpload: Record<string, () => void> = {}
  const delayed = (name: string) => ({
    when: ({ file }: { file: { bytes: Buffer } }) => file.bytes.includes(name),
    after: new Promise<void>(done => (releaseUpload[name] = done)),
  })
  sandbox.next(upload, delayed('red'), delayed('green'), delayed('gold'), { ...delayed('blue'), http: 500 })
  await pickFromAlbum(page, '选择图片', colours.map(createPictureFile))
  const tiles = page.locator('uni-movable-view')
  await expect(tiles).toHaveCount(4)
  await page.getByText('+添加作品').click()
  await page.getByText('选择视频').click()
  await expect(page.getByText('不能同时选择视频和图片')).toBeVisible()

  await editor(page).click()
  await page.keyboard.type('5<6 <b>')
  await page.keyboard.press('Enter')
  await page.keyboard.type('第二行')
  await page.getByText('#西湖', { exact: true }).click()
  await expect(editor(page).locator('span')).toHaveText('#西湖')
  await page.getByText('添加商品').click()
  await page.getByText('劳动仲裁全程代理').click()
  await page.locator('.i-lucide-x').locator('visible=true').last().click()

  await publish(page).click()
  await expect(page.getByText('图片正在上传中，请稍等~')).toBeVisible()
  releaseUpload.blue!()
  await expect(tiles).toHaveCount(3)
  await dragTile(page, tiles.nth(2), tiles.nth(0)) // moves the gold picture to the front
  await tiles.nth(1).locator('.i-lucide-x').click() // removes the red picture
  releaseUpload.gold!()
  releaseUpload.red!()
  releaseUpload.green!()
  await expect(page.locator('uni-movable-view .h-1')).toHaveCount(0)
  await publish(page).evaluate((element: HTMLElement) => {
    element.click()
    element.click()
  })
  await expect(page.getByText('发布成功')).toBeVisible()
  await publish(page).click({ force: true })
  await expect(page.getByText(`展示中(${shownBefore + 1})`)).toBeVisible()

  const sent = sandbox.sent<WorkDraft>(uploadOriginalWorks)
  expect(sent).toMatchObject([
    { content: '5<6 <b>\n第二行 #西湖', fileType: 2, privilege: 1, tsmProductId: '', upAndDownShelfStatus: 0 },
  ])
  expect(sent[0]!.img!.split(',').map(colourOf)).toEqual(['gold', 'green'])
  expect(catalogue.works[0]).toMatchObject({ userId: 1003, images: sent[0]!.img!.split(',') })

  // The user opens the published work again and saves it as a draft: without text, with a product, and visible only to himself.
  await page.locator('.i-lucide-search').locator('visible=true').click()
  await page.locator('input').locator('visible=true').first().fill('第二行')
  await page.keyboard.press('Enter')
  await expect(page.locator('uni-button', { hasText: '编辑' })).toHaveCount(1)
  await page.locator('uni-button', { hasText: '编辑' }).first().click()
  await expect(editor(page)).toContainText('5<6 <b>')
  await expect(tiles).toHaveCount(2)
  await editor(page).fill('')
  await page.getByText('添加商品').click()
  await page.getByText('劳动仲裁全程代理').click()
  await button(page, '确定').click()
  await page.getByText('公开可见').click()
  await page.getByText('仅自己可见').click()
  await button(page, '存草稿').click()
  await expect(page.getByText('草稿(3)')).toBeVisible()
  await expect(page.getByText('未填写正文')).toHaveCount(2)
  const { id } = originalWorks.rows[0]!
  const changed = {
    id: String(id),
    content: '',
    tsmProductId: 505,
    privilege: 0,
    upAndDownShelfStatus: 5,
    img: sent[0]!.img,
  }
  expect(sandbox.sent(uploadOriginalWorks)[1]).toMatchObject(changed)
})

test('a user who goes back while his work is being published, and opens the form again, cannot publish it twice', async ({
  page,
  sandbox,
}) => {
  const openForm = () =>
    page.evaluate(() => {
      location.hash = '/pages_first_one/publishingWorks/publishingWorks'
    })
  await startAs(page, 'buyer')
  await page.goto('/#/pages_first_one/AllHomeIndex/AllHomeIndex')
  await page.getByText('首页').first().waitFor()
  await openForm()
  await pickFromAlbum(page, '选择图片', [createPictureFile('red')])
  await editor(page).fill('春山')
  await expect.poll(sandbox.quiet).toBe(true)
  const sendAnswer = sandbox.hold(uploadOriginalWorks)
  await publish(page).click()
  await expect.poll(() => sandbox.sent(uploadOriginalWorks)).toHaveLength(1)
  await tapBackArrow(page)
  await expect(editor(page)).toHaveCount(0)
  await openForm()
  await expect(editor(page)).toHaveText('春山')
  sendAnswer()
  await expect(page.getByText('发布成功')).toBeVisible()
  await expect(editor(page)).toHaveText('')
  await publish(page).click()
  await expect(page.getByText('请上传作品')).toBeVisible()
})

test('a video is published with its first frame as the cover, and a refused work stays in the form', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_first_one/publishingWorks/publishingWorks')
  await publish(page).click()
  await expect(page.getByText('请上传作品')).toBeVisible()
  await page.getByText('添加商品').click()
  await expect(page.getByText('您当前未开通小店，请开通小店后再选择挂载商品')).toBeVisible()
  await page.getByText('取消', { exact: true }).locator('visible=true').click()
  await pickFromAlbum(page, '选择视频', [videoFile])
  await expect(page.getByText('+添加作品')).toBeHidden()
  await editor(page).fill('违规')
  await expect(page.locator('uni-movable-view .i-solid-play')).toBeVisible()
  await publish(page).click()
  await expect(page.getByText('内容含有敏感信息，请修改后再发布')).toBeVisible()
  await editor(page).fill('好看')
  await page.getByText('#西湖', { exact: true }).click()
  await page.getByText('# 话题', { exact: true }).click()
  await expect(editor(page)).toHaveText('好看 #西湖  #')
  await page.keyboard.type('夜景') // Types the name of a topic.
  await publish(page).click()
  await expect(page.getByText('发布成功')).toBeVisible()
  const { content, fileUrl, masterImgUrl, fileName, fileType } = sandbox.sent<WorkDraft>(uploadOriginalWorks)[1]!
  expect(content).toBe('好看 #西湖  #夜景')
  expect([fileName, fileType, masterImgUrl.replace(fileUrl!, '')]).toEqual([
    'video',
    3,
    '?x-oss-process=video/snapshot,t_0,f_png,w_0,h_0,m_fast',
  ])
})

test('closing the preview of a video also unloads the video', async ({ page }) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_first_one/publishingWorks/publishingWorks')
  await pickFromAlbum(page, '选择视频', [videoFile])
  await page.locator('uni-movable-view .i-solid-play').click()
  const video = await page.locator('video').last().elementHandle()
  await page.locator('.z-100 .i-lucide-x').click()
  await expect(page.locator('.z-100 .i-lucide-x')).toHaveCount(0)
  await expect.poll(() => video!.evaluate(closed => closed.hasAttribute('src'))).toBe(false)
})

test("the list shows each work once while works are withdrawn, and a colleague's work can be added to the shop and removed again", async ({
  page,
}) => {
  const ownWork = originalWorks.rows.find(isShown)
  originalWorks.rows = originalWorks.rows.filter(row => row === ownWork || !isShown(row))
  for (let n = 1; n < 13; n++)
    originalWorks.rows.push({
      ...(ownWork as OriginalWork),
      id: 1900 + n,
      content: `第${n}篇`,
      fileName: `第${n}篇`,
      bizType: 2,
    })
  await startAs(page, 'owner')
  await page.goto(manager)
  const confirm = async (text: string) => {
    await page.getByText('确认', { exact: true }).locator('visible=true').click()
    await expect(page.getByText(text)).toBeVisible()
  }
  await button(page, '下架').first().waitFor()
  for (const count of [12, 11]) {
    await page.locator('uni-button', { hasText: '下架' }).first().click()
    await confirm('下架成功')
    await expect(page.getByText(`展示中(${count})`)).toBeVisible()
  }
  await page.getByText('展开更多').click()
  await expect(page.getByText(/^第\d+篇$/).locator('visible=true')).toHaveText(
    Array.from({ length: 11 }, (_, n) => `第${n + 2}篇`),
  )

  await page.getByText('查看全部').click()
  await page.getByText('合同里最容易漏掉的一行').locator('visible=true').first().waitFor()
  await button(page, '一键挂载').first().click()
  await expect(page.getByText('挂载成功')).toBeVisible()
  await page.goBack()
  await expect(page.getByText('挂载中')).toBeVisible()
  await expect(page.getByText('展示中(12)')).toBeVisible()
  await page.locator('uni-button', { hasText: '下架' }).first().click()
  await confirm('下架成功')
  await page.getByText('已下架(6)').click()
  await button(page, '取消挂载').click()
  await confirm('删除成功')
  await expect(page.getByText('已下架(5)')).toBeVisible()
})

test('photos taken with the camera go on to cropping, and together with the earlier ones they are at most nine', async ({
  page,
  system,
}) => {
  await startAs(page, 'owner')
  await page.goto('/#/pages_potential_stores/camera/camera?imgLength=8&video=false')
  if (system === 'android') await page.getByText('拍摄', { exact: true }).click()
  await expect(page.getByText('拍视频')).toHaveCount(0)
  const shutter = page.locator('.border-4')
  const photos = page.locator('uni-scroll-view .i-lucide-x')
  await expect(async () => {
    await shutter.click()
    await expect(photos).toHaveCount(1, { timeout: 1000 })
  }).toPass()
  await page.waitForTimeout(300) // Wait, because the app treats two quick taps as one.
  await shutter.click()
  await expect(page.getByText('服务最多只能上传9张哦~')).toBeVisible()
  await tapBackArrow(page)
  await expect(visibleText(page, '修改还没有保存，确定离开吗？')).toBeVisible()
  await visibleText(page, '取消').click()
  await button(page, '下一步').click()
  await expect(page).toHaveURL(/imageTailor/)
  await expect(page.getByText('1/1')).toBeVisible()
})
