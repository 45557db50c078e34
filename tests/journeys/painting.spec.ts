import type { Page } from '@playwright/test'
import { orderPayment } from '../../src/api/common'
import {
  createUserPaintingWorks,
  deleteMyPaintBatch,
  foundPaintingInfantOrder,
  minePaintPageList,
  publishWork,
} from '../../src/api/painting'
import { accountOf, earn, ledger } from '../../sandbox/credits'
import { paint } from '../../sandbox/paintings'
import { advance } from '../../sandbox/progress'
import { expect, startAs, test } from './fixture'

const button = (page: Page, text: string) =>
  page.locator('uni-button', { hasText: text }).locator('visible=true').last()
const agree = (page: Page) => page.locator('.uni-modal__btn_primary').click()
const pay = (page: Page) => page.getByRole('dialog').getByRole('button', { name: '确认支付' }).click()

test('a first picture: top up, paint with the chosen model, follow it, publish it once', async ({ page, sandbox }) => {
  ledger.of[1002] = []
  earn(1002, 1, '注册赠送')
  await startAs(page, 'buyer')
  await page.goto('/#/pages_draw/AIDraw/aiPaint/aiPaint?id=11&pId=1&draw=true')
  await page.locator('textarea').first().fill('  雪后的山村  ')
  await page.getByText('日系动漫').click()
  await button(page, '立即生成').click()
  await expect(page.getByText('您的可用积分为:1,本次需要消耗积分为:2')).toBeVisible()
  await agree(page)
  await page.getByText('售价 10 元').click()
  await button(page, '立即充值').click()
  await pay(page)

  await expect(page.getByText('106 积分')).toBeVisible()
  await button(page, '立即生成').click()
  await expect(page.getByText(/^\d+%$/).first()).toBeVisible()
  expect(sandbox.sent(createUserPaintingWorks)).toMatchObject([
    { presetWordKeywordOriginal: '雪后的山村', modelSubjectId: 302, price: 2 },
  ])
  expect(accountOf(1002).usableAccount).toBe(104)

  await expect(page.getByText('正在生成中')).toHaveCount(1, { timeout: 8000 }) // the one that never ends
  await page.locator('.grid > .aspect-square').first().click()
  await expect(page.getByText('雪后的山村')).toBeVisible()
  await button(page, '分享作品').click()
  await button(page, '立即分享').click()
  await expect(page.getByText('请输入图文标题')).toBeVisible()
  await page.locator('input').first().fill('山村')
  await page.locator('textarea').fill('#一#二#三#四#五 好看#六')
  await expect(page.locator('textarea')).toHaveValue('#一#二#三#四#五')
  await button(page, '立即分享').dblclick()
  await expect(page).toHaveURL(/AllHomeIndex/)
  expect(sandbox.sent(publishWork)).toHaveLength(1)
})

test('the board keeps each work under its tab, takes a finished one in, and deletes what is marked', async ({
  page,
  sandbox,
}) => {
  const { id } = paint(1002)
  await startAs(page, 'buyer')
  let answer = () => {}
  await page.goto('/#/pages_draw/pages_drawIndex/pages_drawIndex?index=3')
  const works = page.locator('.grid > .aspect-square')
  await expect(works).toHaveCount(10)
  advance(String(id), 100)
  await expect(page.getByText('正在生成中')).toHaveCount(1)

  sandbox.next(minePaintPageList, {
    after: new Promise<void>(resolve => {
      answer = resolve
    }),
  })
  await page.getByText('艺术字').click()
  await page.getByText('短视频').click()
  await expect(works).toHaveCount(2)
  answer()
  await page.waitForTimeout(300)
  await expect(works).toHaveCount(2) // a late answer does not mix in

  await page.getByText('图文').click()
  await expect(works).toHaveCount(10)
  await page.getByText('管理').click()
  await works.nth(1).click()
  await works.nth(2).click()
  await button(page, '删除(2)').click()
  await page.getByText('删除', { exact: true }).last().click()
  await expect(page.getByText('删除成功')).toBeVisible()
  expect(sandbox.sent(deleteMyPaintBatch)).toEqual([{ ids: '8001,8002' }])
})

test('nothing is paid for a prediction that is refused; an accepted one shows in the album', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_draw/AIDraw/cuteBaby')
  await button(page, '立即预测').click()
  await expect(page.getByText('请先上传图片')).toBeVisible()
  await page.getByText('上传图片', { exact: true }).last().click()
  const chooser = page.waitForEvent('filechooser')
  await page.getByText('点击上传宝宝正面的3D/4D彩超').click()
  await page.getByText('从相册选择').click()
  await (
    await chooser
  ).setFiles({ name: 'scan.png', mimeType: 'image/png', buffer: Buffer.from('89504e470d0a1a0a', 'hex') })
  await expect(page.getByText('换一张')).toBeVisible()

  sandbox.next(foundPaintingInfantOrder, { code: 4001, message: '图片不清晰' })
  await button(page, '立即预测').click()
  await expect(page.getByText('图片不清晰')).toBeVisible()
  expect(sandbox.sent(orderPayment)).toHaveLength(0)

  await button(page, '立即预测').click()
  await pay(page)
  await expect(page.getByText('提交成功')).toBeVisible()
  await agree(page)
  await expect(page.getByText('审核通过，正在绘画')).toHaveCount(2)
  expect(sandbox.sent(orderPayment)).toMatchObject([{ wayCode: 'WX_LITE' }])
})

async function addPicture(page: Page, name: string) {
  await page.getByText('上传图片', { exact: true }).last().click()
  const chooser = page.waitForEvent('filechooser')
  await page.getByText('从相册选择').click()
  await (await chooser).setFiles({ name, mimeType: 'image/png', buffer: Buffer.from('89504e470d0a1a0a', 'hex') })
}

test("pictures become one, a picture becomes prompts, and another's work is made again for points", async ({
  page,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_draw/AIDraw/compositePicture?id=11')
  await addPicture(page, 'a.png')
  await button(page, '立即生成').click()
  await expect(page.getByText('请上传2张以上图片')).toBeVisible()
  await addPicture(page, 'b.png')
  await button(page, '立即生成').click()
  await expect(page.getByText('正在生成中')).toHaveCount(2)

  await page.goto('/#/pages_draw/AIDraw/lexicon?id=11')
  await addPicture(page, 'c.png')
  await expect(page.getByText('换一张')).toBeVisible()
  await button(page, '立即识别').click()
  await expect(page.getByText('努力识别中')).toBeVisible()
  await expect(page.getByText('画面描述')).toBeVisible({ timeout: 8000 })

  await page.goto('/#/pages_draw/firstOneKeyCreate/firstOneKeyCreate?id=7101&userId=1102')
  const before = accountOf(1002).usableAccount
  await button(page, '一键创作').dblclick()
  await expect(page).toHaveURL(/pages_drawIndex/)
  expect(before - accountOf(1002).usableAccount).toBe(3)
})
