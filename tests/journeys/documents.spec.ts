import { button, visibleText } from './screen'
import type { Page } from '@playwright/test'
import { addFileUrls, addDocument, openDocument } from '../../sandbox/writing/documents'
import { sendToEditor } from '../../sandbox/sockets'
import { sendSignal } from '@/api/calls/call'
import { addorUpdateFolder, delFileById, getFolderBySubmitUserId, isCollect, wordUpdate } from '@/api/writing/document'
import { createPictureFile } from './album'
import { expect, startAs, test } from './fixture'
import { switchUser, readSharedLink } from './friend'
import { loseNextAnswer } from './prepare'

const WORKSPACE = '/#/pages_editor/editWord/editWord'
const HOME = '/#/pages_editor/home/home'
const row = (page: Page, name: string) =>
  page
    .locator('.rounded-card', { has: page.getByText(name, { exact: true }) })
    .locator('visible=true')
    .first()
const editor = (page: Page) => page.locator('iframe').last().contentFrame() // The editor of the page on the screen. The pages below it keep their own editors.
async function choose(page: Page, name: string, action: string) {
  // Wait until the previous dialog has closed.
  await expect(page.locator('.wd-popup input').locator('visible=true')).toHaveCount(0)
  await row(page, name).locator('.i-lucide-ellipsis').click()
  await visibleText(page, action).click()
}
async function rename(page: Page, name: string, to: string) {
  await choose(page, name, '重命名')
  const field = page.locator('.wd-popup input').locator('visible=true')
  await expect(field).toHaveValue(name)
  await field.fill(to)
  await visibleText(page, '确认').click()
}
const word = (name: string) => ({ name, mimeType: 'application/msword', buffer: Buffer.from('word') })

test('a document keeps its file type from the import to the editor, whatever name the user gives it', async ({
  page,
  sandbox,
}) => {
  test.slow()
  await startAs(page, 'buyer')
  await page.goto(WORKSPACE)
  const chooser = page.waitForEvent('filechooser')
  await visibleText(page, '本地文件').click()
  await (await chooser).setFiles(word('方案.doc'))
  await expect(editor(page).getByRole('heading')).toHaveText('方案.doc')
  expect(sandbox.sent(openDocument)).toHaveLength(1)

  await page.goBack()
  await rename(page, '方案', 'a.b')
  await expect(visibleText(page, '非法文件名称，请重新输入!')).toBeVisible()
  await rename(page, '方案', '新方案')
  await row(page, '新方案').locator('.i-lucide-star').click()
  await visibleText(page, '收藏文档').click()
  await rename(page, '新方案', '定稿#1')
  await expect(row(page, '定稿#1')).toBeVisible()
  expect(sandbox.sent<{ title: string }>(wordUpdate).map(({ title }) => title)).toEqual(['新方案.doc', '定稿#1.doc'])

  sandbox.next(isCollect, { code: 4001, message: '操作太频繁', data: '操作太频繁' })
  await row(page, '定稿#1').locator('.i-solid-star').click()
  await expect(visibleText(page, '操作太频繁')).toBeVisible()
  await expect(row(page, '定稿#1').locator('.i-solid-star')).toBeVisible()
  // The platform removes the document from the favourites, although its answer is lost. So the document must disappear from this list.
  await loseNextAnswer(page, isCollect)
  await row(page, '定稿#1').locator('.i-solid-star').click()
  await expect(visibleText(page, '定稿#1')).toHaveCount(0)

  await page.goto(HOME)
  await choose(page, '定稿#1', '复制文档')
  await expect(page.getByText('定稿#1', { exact: true }).locator('visible=true')).toHaveCount(2)
  await choose(page, '定稿#1', '删除')
  await expect(page.getByText('定稿#1', { exact: true }).locator('visible=true')).toHaveCount(1)
  await row(page, '定稿#1').click()
  await expect(editor(page).getByRole('heading')).toHaveText('定稿#1.doc')
})

test('the text of a new document is saved while the user types: it is there after a reload and when he opens it from the list', async ({
  page,
  edition,
}) => {
  await startAs(page, 'buyer')
  await page.goto(HOME)
  await page.goto('/#/pages_editor/caseMore/caseMore')
  await visibleText(page, '新建Word文档').click()
  const text = editor(page).getByRole('textbox', { name: '正文' })
  await text.pressSequentially('回访提纲\n先问近况')
  await expect(editor(page).getByText('已保存 · 8字')).toBeVisible()
  if (edition === 'web') {
    await page.reload()
    await expect(text).toHaveText(/回访提纲\s*先问近况/)
  }
  await page.goBack()
  await visibleText(page, '新建Word文档').click()
  await expect(text).toHaveText('')
  await page.goto(HOME)
  await row(page, '回访提纲').click()
  await expect(text).toHaveText(/回访提纲\s*先问近况/)
})

test('the editor receives photos and the text of the clipboard, also after its connection was lost', async ({
  page,
  context,
  sandbox,
  edition,
}) => {
  test.slow()
  if (edition === 'web') await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  addDocument(1002, '报告#2.docx')
  await startAs(page, 'buyer')
  await page.goto(WORKSPACE)
  await row(page, '报告#2').click()
  await expect(editor(page).getByRole('heading')).toHaveText('报告#2.docx')
  await expect.poll(() => sandbox.socketsOf('1002/1')).toEqual(['calls'])

  const answers = () => sandbox.sent<{ receiver: string }>(sendSignal).filter(({ receiver }) => receiver === '1002/2')
  // The app must ignore this request, because it comes from another user.
  sendToEditor('1002/1', { sender: '1003/2', content: '复制' })

  // A double tap asks for one photo only, which then appears in the document.
  const chooser = page.waitForEvent('filechooser')
  await editor(page).getByText('插入照片').dblclick()
  await visibleText(page, '从相册选择').click()
  await (await chooser).setFiles(createPictureFile('teal'))
  await expect(editor(page).getByAltText('照片')).toHaveCount(1)
  expect(answers()).toHaveLength(1)

  sandbox.dropSockets()
  await expect.poll(() => sandbox.socketsOf('1002/1')).toEqual(['calls'])
  // A phone can't read an empty clipboard.
  if (edition === 'phone') await page.evaluate("phone.uni.setClipboardData({ data: '近况', showToast: false })")
  await editor(page).getByText('粘贴').click()
  await expect.poll(answers).toHaveLength(2)
})

test('a linked page of another site receives neither the login nor a connection to the app', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  const foreign = encodeURIComponent('https://foreign.example/toolHome')
  await page.goto(`/#/pages_editor/webView/webView?webUrl=${foreign}&id=1&flieName=x`)
  await expect(page.locator('iframe')).toHaveAttribute('src', /^https:\/\/foreign\.example\/toolHome\?.*token=$/)
  await expect.poll(() => sandbox.socketsOf(1002)).toEqual(['calls', 'messages'])
  expect(sandbox.socketsOf('1002/1')).toEqual([])
})

test('the link for collecting files contains only the id of the folder; a refused file is sent again without the others', async ({
  page,
  context,
  sandbox,
  edition,
}) => {
  test.slow()
  if (edition === 'web') await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  await startAs(page, 'buyer')
  await page.goto('/#/pages_editor/setTerm/setTerm')
  await page.locator('input').locator('visible=true').first().fill('报名表&照片')
  await page.locator('.wd-switch').click()
  await button(page, '开始收集').click()
  await expect(visibleText(page, '请选择截止时间')).toBeVisible()
  // Choosing another year keeps the day and the hour.
  const day = (await visibleText(page, /^\d{4}-\d\d-\d\d$/).textContent())!.trim().slice(4)
  const clock = page.locator('.flex-1', { has: page.locator('.i-lucide-clock') }).last()
  const hour = (await clock.textContent())!.trim().slice(0, 3)
  const nextYear = String(new Date().getFullYear() + 1)
  await expect(async () => {
    await clock.click()
    await page.waitForTimeout(1000) // Wait until the picker has opened.
    await visibleText(page, nextYear).click()
    await page.waitForTimeout(1000) // Wait until the wheels of the picker have stopped.
    await visibleText(page, '完成').click()
    await expect(clock).toContainText(hour)
    await expect(visibleText(page, `${nextYear}${day}`)).toBeVisible({ timeout: 1000 })
  }).toPass()
  await page.locator('.wd-switch').click()
  await button(page, '开始收集').dblclick()
  await expect(visibleText(page, '「报名表&照片」已创建')).toBeVisible()
  expect(sandbox.sent(addorUpdateFolder)).toMatchObject([{ id: '', fileTitle: '报名表&照片', endTime: '' }])
  await button(page, '邀请微信好友提交').click()
  await expect(visibleText(page, /分享成功|链接已复制/)).toBeVisible()
  const link = new URL(await readSharedLink(page))
  const data = new URLSearchParams(link.hash.split('?')[1]).get('data')!
  expect(Object.keys(JSON.parse(data) as object)).toEqual(['id'])

  // A user submits three files. The platform refuses one of them, which stays in the list, and only this file is sent again. The platform
  // accepts another one, but its answer is lost. That file must not be sent again.
  await switchUser(page, 'newcomer')
  await page.goto(`/${link.hash}`)
  for (const [index, name] of ['一.docx', '二.docx', '三.png'].entries()) {
    const chooser = page.waitForEvent('filechooser')
    await button(page, index ? '添加文件' : '选择文件提交').click()
    await (await chooser).setFiles(word(name))
    await expect(visibleText(page, name)).toBeVisible()
  }
  sandbox.next(addFileUrls, {
    code: 500,
    message: '文件过大',
    when: ({ fileTitle }: { fileTitle: string }) => fileTitle === '二.docx',
  })
  await loseNextAnswer(page, addFileUrls)
  await button(page, '确认提交').dblclick()
  await expect(visibleText(page, '1个文件上传失败: 文件过大')).toBeVisible()
  await expect(visibleText(page, '一.docx')).toHaveCount(0)
  await button(page, '确认提交').click()
  await expect(visibleText(page, '3 份文件已经提交')).toBeVisible()
  await visibleText(page, '三.png').click()
  // A picture opens over the whole screen, and a tap closes it.
  await page.locator('img[src*=collected]').dispatchEvent('click')
  expect(
    sandbox
      .sent<{ fileTitle: string }>(addFileUrls)
      .map(({ fileTitle }) => fileTitle)
      .sort(),
  ).toEqual(['一.docx', '二.docx', '二.docx', '三.png'].sort())

  sandbox.next(delFileById, { code: 4001, message: '收集已截止', data: '收集已截止' })
  const bin = page
    .locator('.items-center', { has: page.getByText('一.docx') })
    .locator('.i-lucide-trash-2')
    .last()
  await bin.click()
  await expect(visibleText(page, '收集已截止')).toBeVisible()
  await expect(visibleText(page, '一.docx')).toBeVisible()
  expect(sandbox.sent(getFolderBySubmitUserId).length).toBeGreaterThan(0)

  await switchUser(page, 'buyer')
  await page.goto('/#/pages_editor/setTerm/setTerm')
  await visibleText(page, '报名表&照片').click()
  await expect(visibleText(page, '3份')).toBeVisible()
  await visibleText(page, '二.docx').click()
  await expect(editor(page).getByRole('heading')).toHaveText('二.docx')
})
