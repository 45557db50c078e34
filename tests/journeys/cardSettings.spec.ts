import { tapBackArrow, button, visibleText } from './screen'
import type { Page } from '@playwright/test'
import { personOf } from '../../sandbox/shopping/catalogue'
import {
  delCardById,
  getCardBackgroundTypeList,
  manageExchange,
  setHomepageBgImg,
  updateCardInfo,
  type BusinessCard,
} from '../../src/api/card'
import { expect, startAs, test } from './fixture'
import { loseNextAnswer } from './prepare'

const flip = (page: Page, name: string) =>
  page.locator('.cell', { hasText: name }).locator('visible=true').locator('.wd-switch').click()

test('a privacy setting that is still being saved when the user leaves is kept when he changes the next setting', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_card/myCard/cardDetail/index')
  await visibleText(page, '名片设置').click()
  const sendAnswer = sandbox.hold(updateCardInfo)
  await flip(page, '名片主页信息加密')
  await expect.poll(() => sandbox.sent(updateCardInfo)).toHaveLength(1)
  await tapBackArrow(page)
  await visibleText(page, '发名片').waitFor()
  const answered = page.waitForResponse(/updateCardInfo/)
  sendAnswer()
  await answered
  await visibleText(page, '名片设置').click()
  await flip(page, '微信分享加密')
  await expect.poll(() => sandbox.sent(updateCardInfo)).toHaveLength(2)
  expect(sandbox.sent<BusinessCard>(updateCardInfo)[1]).toMatchObject({
    isHomePagePrivate: true,
    isWeChatPrivate: true,
  })
})

test('a number that the user hides while the greeting is being saved is hidden afterwards', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_card/shareSetting/shareSetting?cardId=9002&isWeChatPrivate=false')
  const sendAnswer = sandbox.hold(updateCardInfo)
  await button(page, '立即保存').click()
  await visibleText(page, '隐私设置').click()
  await flip(page, '微信分享加密')
  sendAnswer()
  await expect.poll(() => sandbox.sent(updateCardInfo)).toHaveLength(2)
  await expect.poll(sandbox.quiet).toBe(true)
  expect(personOf(1002)!.card!.isWeChatPrivate).toBe(true)
})

test('the user can answer the next exchange request before the platform has answered the first', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'owner')
  await page.goto('/#/pages_card/swapCard/swapCard?target=1')
  const sendAnswer = sandbox.hold(manageExchange)
  const request = (index: number) => page.locator('.shadow-card').locator('visible=true').nth(index)
  await request(0).getByText('同意', { exact: true }).click()
  await request(1).getByText('拒绝', { exact: true }).click()
  await expect(request(1)).toContainText('已拒绝交换')
  expect(sandbox.sent(manageExchange)).toHaveLength(2)
  sendAnswer()
  await expect(request(0)).not.toContainText('*******')
  await expect(request(0)).toContainText('已同意交换')
})

test('when the answer to deleting a card is lost, the card still disappears from the list', async ({ page }) => {
  await startAs(page, 'owner')
  await page.goto('/#/pages_card/cardFolder/cardFolder')
  await expect(visibleText(page, '林知远')).toBeVisible()
  await loseNextAnswer(page, delCardById)
  await page.locator('.i-lucide-ellipsis').locator('visible=true').nth(1).click()
  await page.getByText('从名片夹中删除').click()
  await page.getByText('确认', { exact: true }).click()
  await expect(page.getByText('删除成功')).toBeVisible()
  await expect(visibleText(page, '林知远')).toHaveCount(0)
})

test('a picture of the library becomes the background of a card once the platform has accepted it', async ({
  page,
  sandbox,
  edition,
  system,
}) => {
  test.skip(edition === 'phone' && system === 'iphone', 'the iPhone of the tests draws no downloaded picture')
  await startAs(page, 'professional')
  await page.goto('/#/pages_card/myCard/cardDetail/index')
  await visibleText(page, '替换背景图').click()
  await visibleText(page, '背景图库').click()
  await visibleText(page, '背景中心').waitFor()
  sandbox.next(setHomepageBgImg, { code: 4005, message: '稍后再试' })
  const take = async () => {
    await page.locator('uni-image').locator('visible=true').nth(1).click()
    await page.locator('.frame').locator('visible=true').waitFor()
    await button(page, '完成').click()
  }
  await take()
  await expect(page.getByText('设置背景图片失败，请稍后再试')).toBeVisible()
  await take()
  await expect(visibleText(page, '发名片')).toBeVisible()
  expect(personOf(1004)!.card!.homepageBgImg).toContain('/oss/')
})

test('a picture library without categories shows 暂无数据 and no error', async ({ page, sandbox }) => {
  sandbox.next(getCardBackgroundTypeList, { code: 200 })
  await startAs(page, 'buyer')
  await page.goto('/#/pages_card/backgroundSetting')
  await expect(visibleText(page, '暂无数据')).toBeVisible()
})
