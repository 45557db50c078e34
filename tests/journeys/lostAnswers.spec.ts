import type { Page } from '@playwright/test'
import type { Endpoint } from '@/api/endpoint'
import { addFeedBackSuggestion } from '@/api/account/feedback'
import { updatePassword } from '@/api/account/login'
import { usableAmountCashOut } from '@/api/funds'
import { complaintAdd } from '@/api/messages/message'
import { productSave, productsAdd } from '@/api/shop/product'
import { createUserVideoWorks } from '@/api/studio/aiVideo'
import { paintingMixedlmage } from '@/api/studio/painting'
import { addWt } from '@/api/essays/essay'
import { addTask } from '@/api/team'
import { verifyRulesAdd } from '@/api/writing/proofreading'
import { createTask } from '@/api/writing/shortVideo'
import { PASSWORD } from '../../sandbox/accounts'
import { pickFromAlbum, createPictureFile } from './album'
import { expect, startAs, test } from './fixture'
import { loseNextAnswer } from './prepare'
import { button, field, visibleText } from './screen'

async function addPictures(page: Page, ...names: string[]) {
  for (const name of names) {
    await page.getByText('上传图片', { exact: true }).last().click()
    const chooser = page.waitForEvent('filechooser')
    await page.getByText('从相册选择').click()
    await (await chooser).setFiles({ name, mimeType: 'image/png', buffer: Buffer.from('89504e470d0a1a0a', 'hex') })
    await expect(page.getByText('从相册选择')).toBeHidden()
  }
}

interface Submission {
  name: string
  role?: string
  url: string
  fill: (page: Page) => Promise<unknown>
  /** Fills in the fields whose values the form doesn't keep when the app is restarted. */
  refill?: (page: Page) => Promise<unknown>
  action: string
  endpoint: Endpoint<never, unknown>
  lost?: string
}
async function describeFault(page: Page) {
  await page.locator('textarea').locator('visible=true').first().fill('首页打开后是白的')
  await pickFromAlbum(page, '选择图片', [createPictureFile('red')])
}
async function fillPasswords(page: Page) {
  for (const [index, text] of [PASSWORD, 'abc123', 'abc123'].entries())
    await page.locator('input').nth(index).fill(text)
}
const submissions: Submission[] = [
  {
    name: 'a new password',
    url: '/#/pages_first_one/changePasswordPage/changePasswordPage',
    fill: fillPasswords,
    refill: fillPasswords,
    action: '确认修改',
    endpoint: updatePassword,
  },
  {
    name: 'a video, though the restart has reset its model',
    url: '/#/pages_video/addVideo/addVideo?id=11',
    async fill(page) {
      await visibleText(page, '我要精绘').click()
      await page.locator('textarea').first().fill('海浪拍打礁石')
      await page.getByText('剪纸窗花').click()
    },
    refill: page => visibleText(page, '我要精绘').click(),
    action: '立即生成',
    endpoint: createUserVideoWorks,
  },
  {
    name: 'a blended picture, whose pictures are uploaded again',
    url: '/#/pages_draw/AIDraw/compositePicture?id=11',
    fill: page => addPictures(page, 'a.png', 'b.png'),
    refill: page => addPictures(page, 'a.png', 'b.png'),
    action: '立即生成',
    endpoint: paintingMixedlmage,
  },
  {
    name: 'a short video',
    url: '/#/pages_AIAid/VideoCreation/VideoCreation',
    async fill(page) {
      await page.locator('textarea').first().fill('本地小店')
      await page.locator('textarea').last().fill('本地小店的一天')
    },
    action: '一键成片',
    endpoint: createTask,
  },
  {
    name: 'a complaint about the assistant',
    url: '/#/pages_AIAid/informationAi/informationAi',
    async fill(page) {
      await visibleText(page, '投诉').click()
      await page.locator('.wd-popup textarea').fill('答非所问')
    },
    async refill(page) {
      await visibleText(page, '投诉').click()
      await expect(page.locator('.wd-popup textarea')).toHaveValue('答非所问')
    },
    action: '提交',
    endpoint: complaintAdd,
  },
  {
    name: 'a report of a fault, now under another kind',
    url: '/#/pages_general/survey/survey?type=1&functionExceptionType=6',
    fill: describeFault,
    async refill(page) {
      await page.goto('/#/pages_general/survey/survey?type=1&functionExceptionType=3')
      await expect(page.locator('textarea').locator('visible=true').first()).toHaveValue('') // the other fault has a draft of its own
      await describeFault(page)
    },
    action: '提交反馈',
    endpoint: addFeedBackSuggestion,
  },
  {
    name: 'a withdrawal, though the form offers the whole balance again',
    role: 'owner',
    url: '/#/pages_potential_stores/accountFunds/components/withdraw/withdraw?storeId=301&bankNameAndTailNumber=支付宝',
    async fill(page) {
      const amount = page.locator('input').locator('visible=true').first()
      await expect(amount).toHaveValue(/\d/)
      await amount.fill('30')
    },
    refill: page => page.getByText(/可提现金额\(元\)：\d/).waitFor(),
    action: '确认提现',
    endpoint: usableAmountCashOut,
  },
  {
    name: 'a task',
    role: 'owner',
    url: '/#/pages_potential_stores/addTask/addTask',
    async fill(page) {
      const sheet = page.locator('.wd-popup').locator('visible=true')
      await page.locator('textarea').first().fill('季度总结')
      await page.locator('#field-owner').click()
      await visibleText(page, '诉讼部(7)').click()
      await sheet.locator('.min-h-11', { hasText: '陈嘉树' }).locator('.i-lucide-circle').click()
      await button(page, '完成').click()
      await expect(sheet).toHaveCount(0)
    },
    action: '确定添加',
    endpoint: addTask,
  },
  {
    name: 'a product',
    role: 'owner',
    url: '/#/pages_shop/publish/publish',
    async fill(page) {
      await pickFromAlbum(page, '选择图片', [createPictureFile('red')])
      await page.locator('#field-publishName input').fill('公文写作')
      await page.locator('#field-describe textarea').fill('写得好')
      await page.getByText('服务分类').click()
      await page.getByText('其他服务').click()
      await button(page, '确定').click()
      await page.locator('#field-price input').fill('50')
    },
    action: '发布',
    endpoint: productsAdd,
  },
]
const question = /提交的.+没有收到结果，可能已经成功(，可在“.+”中查看)?。是否再次提交？$/
for (const { name, role = 'buyer', url, fill, refill, action, endpoint, lost = '网络错误' } of submissions)
  test(`after a lost answer, the app asks before it sends the same again, also after a restart: ${name}`, async ({
    page,
    sandbox,
  }) => {
    await startAs(page, role)
    await page.goto(url)
    await fill(page)
    await expect.poll(sandbox.quiet).toBe(true)
    await loseNextAnswer(page, endpoint)
    await button(page, action).click()
    await expect(page.getByText(lost).locator('visible=true').first()).toBeVisible()
    await page.reload()
    await refill?.(page)
    for (const [answer, sent] of [
      ['取消', 1],
      ['再次提交', 2],
    ] as const) {
      await button(page, action).waitFor()
      await expect.poll(sandbox.quiet).toBe(true)
      await button(page, action).click()
      await expect(visibleText(page, question)).toBeVisible()
      await visibleText(page, answer).click()
      await expect.poll(() => sandbox.sent(endpoint)).toHaveLength(sent)
    }
  })

for (const { name, role, url, fill, endpoint, action, found } of [
  {
    name: 'a task',
    role: 'owner',
    url: '/#/pages_potential_stores/taskManager/taskManager',
    async fill(page: Page) {
      await page.locator('.i-lucide-plus').locator('visible=true').click()
      await page.locator('#field-title textarea').fill('季度总结')
    },
    endpoint: addTask,
    action: '确定添加',
    found: '1.季度总结',
  },
  {
    name: 'a question that the user has added',
    role: 'buyer',
    url: '/#/pages_adhibition/practice/practice?id=4100&areaCode=10',
    async fill(page: Page) {
      await button(page, '去作答').click()
      await visibleText(page, '增加问题').click()
      await page.locator('.wd-popup textarea').locator('visible=true').fill('请概括（20分）')
    },
    endpoint: addWt,
    action: '确定',
    found: '问题3',
  },
])
  test(`an entry is in its list when the user goes back, although the answer to its request was lost: ${name}`, async ({
    page,
  }) => {
    await startAs(page, role)
    await page.goto(url)
    await fill(page)
    await loseNextAnswer(page, endpoint)
    await button(page, action).click()
    await expect(page.getByText('可能已经提交')).toBeVisible()
    await page.goBack()
    await expect(visibleText(page, found)).toBeVisible()
  })

for (const { name, url, input } of [
  { name: 'a product', url: '/#/pages_shop/publish/publish', input: '#field-publishName input' },
  { name: 'a position', url: '/#/pages_invoice/professional/publishWork/publishWork', input: '#field-jobName input' },
])
  test(`after a lost answer, the user is asked before a second draft of ${name} is stored`, async ({
    page,
    sandbox,
  }) => {
    await startAs(page, 'owner')
    await page.goto(url)
    await page.locator(input).fill('茶艺师')
    await loseNextAnswer(page, productSave)
    await visibleText(page, '存草稿').click()
    await expect(page.getByText('草稿可能已经提交')).toBeVisible()
    await visibleText(page, '存草稿').click()
    await expect(visibleText(page, question)).toBeVisible()
    await visibleText(page, '取消').click()
    expect(sandbox.sent(productSave)).toHaveLength(1)
  })

test('the app asks nothing when the first try never left the phone, when the list shows its success, or when the user sends something else', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_AIAid/customCheck/customCheck')
  await button(page, '添加规则').click()
  await field(page, '2到10个字').fill('帐户')
  await field(page, '请填写替换词').fill('账户')
  await page.context().setOffline(true)
  await button(page, '添加').click()
  await expect(visibleText(page, '没有网络，请检查网络后重试')).toBeVisible()
  await page.context().setOffline(false)

  await loseNextAnswer(page, verifyRulesAdd)
  await button(page, '添加').click()
  await expect(visibleText(page, '网络错误，核校规则可能已经提交')).toBeVisible()
  await expect(visibleText(page, /帐户$/)).toBeVisible()
  await button(page, '添加').click()
  await expect(visibleText(page, '核校规则已提交成功，无需再次提交')).toBeVisible()
  await expect(page.locator('.wd-popup input').locator('visible=true')).toHaveCount(0)

  await loseNextAnswer(page, verifyRulesAdd)
  await button(page, '添加规则').click()
  await field(page, '2到10个字').fill('帐号')
  await field(page, '请填写替换词').fill('账号')
  await button(page, '添加').click()
  await expect(visibleText(page, '网络错误，核校规则可能已经提交')).toBeVisible()
  await page.locator('.wd-popup input').locator('visible=true').first().fill('帐目')
  await button(page, '添加').click()
  await expect(visibleText(page, '添加成功')).toBeVisible()
  expect(sandbox.sent(verifyRulesAdd)).toHaveLength(3)
})
