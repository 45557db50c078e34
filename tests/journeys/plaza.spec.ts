import type { Page } from '@playwright/test'
import {
  createUserDislikeWorks,
  createWorkComment,
  getUserRecommendData,
  getWorkCommentById,
  recordUserAttention,
} from '@/api/studio/wordArt'
import { TargetKind } from '@/api/works/works'
import { AI_WORK, isMarked, PERSON, setMark } from '../../sandbox/marks'
import { catalogue } from '../../sandbox/shopping/catalogue'
import { commentsAbout } from '../../sandbox/shopping/comments'
import { aiWorksFor, plazaRow } from '../../sandbox/works/aiWorks'
import { expect, startAs, test } from './fixture'
import { logIn, startAt } from './prepare'
import { swipe } from './swipe'

const PLAZA = '/#/pages_draw/pages_drawIndex/pages_drawIndex?index=1'
const text = (page: Page, words: string) => page.getByText(words, { exact: true }).locator('visible=true')
/** The first one, as the plaza tells it. */
const firstWork = () => plazaRow(aiWorksFor(0)[0]!, 0)
/** Of the work on screen. */
const shown = (page: Page) => page.locator('.shown').locator('visible=true')
const button = (page: Page, icon: string) => shown(page).locator(`.i-solid-${icon}`)
const RED = /ff4d5e/
/** Nobody is followed yet. */
const alone = () => setMark('follow', 1002, PERSON, 1101, false)
const count = (page: Page, icon: string) => button(page, icon).locator('xpath=following-sibling::*[1]')

test('who logs in over a work keeps it, and what was liked before stays liked', async ({ page }) => {
  const work = firstWork()
  setMark('like', 1002, AI_WORK, work.id)
  await startAs(page)
  await page.goto(PLAZA)
  await expect(text(page, `@${work.nickName}`).first()).toBeVisible()
  await expect(button(page, 'heart')).not.toHaveClass(RED)
  await button(page, 'heart').click()
  await logIn(page, 'buyer')
  await expect(page).toHaveURL(/pages_drawIndex/)
  await expect(button(page, 'heart')).toHaveClass(RED)
  await expect(count(page, 'heart')).toHaveText('701')
  await button(page, 'heart').click()
  await expect.poll(() => isMarked('like', 1002, AI_WORK, work.id)).toBe(false)
  await expect(count(page, 'heart')).toHaveText('700')
})

test('who is followed has works under "关注"; "不感兴趣" down to the last work does not end the feed', async ({
  page,
  sandbox,
}) => {
  alone()
  await startAs(page, 'buyer')
  await page.goto(PLAZA)
  await text(page, '关注').click()
  await expect(text(page, '请去关注更多用户，方便我们推荐数据')).toBeVisible()
  await text(page, '去看推荐').click()
  await shown(page).locator('.follow').click()
  await text(page, '关注').click()
  await expect(text(page, `@${firstWork().nickName}`).first()).toBeVisible()

  // a tab of two works, of which none is wanted
  catalogue.works = aiWorksFor(0).slice(0, 2)
  await page.reload()
  await expect(text(page, '图文 1/2').first()).toBeVisible()
  const disliked = () => sandbox.sent(createUserDislikeWorks).length
  await button(page, 'forward').click()
  for (const count of [1, 2]) {
    await text(page, '不感兴趣').click()
    await expect.poll(disliked).toBe(count)
  }
  await expect(text(page, '暂无内容')).toBeVisible()
})

/** Stops the clock of the page, so that its swipes stand still, or sets it `ahead` by so many ms. */
const stopClock = (page: Page, ahead = 0) =>
  page.locator('.feed').evaluate((_, ahead) => {
    const now = Date.now() + ahead
    Date.now = () => now
  }, ahead)
const startClock = (page: Page) =>
  page.locator('.feed').evaluate(() => {
    Date.now = () => new Date().getTime()
  })

test('the feed gets more works once a swipe has ended, not while it moves', async ({ page, sandbox }) => {
  const data = aiWorksFor(0).map(work => plazaRow(work, 0))
  sandbox.next(getUserRecommendData, { code: 200, data: data.slice(0, 3) })
  await startAs(page, 'buyer')
  await page.goto(PLAZA)
  const works = page.locator('.feed uni-swiper-item:not(uni-swiper-item *)')
  await expect(works).toHaveCount(3)
  await expect.poll(() => sandbox.sent(getUserRecommendData).length).toBe(2)
  await stopClock(page)
  await swipe(page)
  await expect(works).toHaveCount(3)
  await startClock(page)
  await expect(works).not.toHaveCount(3)
  for (let swipes = 0; swipes < 3; swipes++) await swipe(page)
  await expect(shown(page)).toContainText(`@${data[4]!.nickName}`)
})

test('a tap right after a swipe does not hit the button that is just passing', async ({ page, sandbox }) => {
  alone()
  await startAs(page, 'buyer', { quick: false })
  await page.goto(PLAZA)
  await expect(text(page, `@${firstWork().nickName}`).first()).toBeVisible()
  const { x, y, width, height } = (await button(page, 'heart').boundingBox())!
  const tap = () => page.touchscreen.tap(x + width / 2, y + height / 2)
  await stopClock(page)
  await swipe(page)
  await stopClock(page, 300) // the button to follow the author is where the heart will be
  await page.waitForTimeout(100)
  await tap()
  await startClock(page)
  await page.waitForTimeout(1000)
  expect(sandbox.sent(recordUserAttention)).toEqual([])
  await tap()
  await expect(button(page, 'heart')).toHaveClass(RED)
})

test('in two columns: a card opens its own work, and one comes back to the same place', async ({ page }) => {
  await startAs(page, 'buyer')
  await page.goto(`${PLAZA}&showList=true`)
  const cards = page.locator('.card')
  await expect(cards).toHaveCount(10)
  await cards.nth(4).scrollIntoViewIfNeeded()
  await expect.poll(() => cards.count()).toBeGreaterThan(10)
  const card = cards.nth(7)
  await card.scrollIntoViewIfNeeded()
  await page.waitForTimeout(500) // a list that is left while it still moves forgets its place
  const title = await card.innerText()
  await card.click()
  await expect(page).toHaveURL(/searchList/)
  await expect(text(page, `@${title.split('\n')[1]}`).first()).toBeVisible()
  await button(page, 'heart').click()
  await page.goBack()
  await expect(card.locator('.i-solid-heart')).toBeInViewport()
})

test('all comments can be read, and an answer stands in its thread as it was typed', async ({ page, sandbox }) => {
  const work = firstWork()
  await startAs(page, 'buyer')
  await page.goto(PLAZA)
  await expect(text(page, `@${work.nickName}`).first()).toBeVisible()
  await button(page, 'message-circle').click()
  await text(page, '展开25条回复').click()
  await expect(text(page, '回复')).toHaveCount(20)
  await text(page, '回复').nth(1).click()
  await page.locator('textarea').fill('5<6 ')
  await page.locator('uni-button', { hasText: '发送' }).click()
  await expect(text(page, '51条评论')).toBeVisible()
  await expect(text(page, '5<6')).toBeVisible()
  const [first, reply] = commentsAbout({ type: TargetKind.work, target: work.id }).map(({ id }) => id)
  expect(sandbox.sent(createWorkComment)).toMatchObject([
    { workId: work.id, content: '<p>5&lt;6</p>', rootId: first, pid: reply },
  ])
  await expect(async () => {
    await text(page, '回复').last().scrollIntoViewIfNeeded()
    await expect(text(page, '暂时没有更多了')).toBeVisible({ timeout: 500 })
  }).toPass()

  // some have a picture among their words
  const content = '<p><img src="/files/works/office.jpg"></p>'
  const drawn = { id: 1, userId: 1101, nickName: '', headImg: '', createTime: '', content }
  sandbox.next(getWorkCommentById, { code: 200, data: { data: [drawn], total: 1 } })
  await page.locator('.i-lucide-x').locator('visible=true').first().click()
  await expect(text(page, '51条评论')).toBeHidden()
  await swipe(page)
  await button(page, 'message-circle').click()
  await expect(page.locator('uni-rich-text img')).toBeVisible()
})

test('what the platform leaves out breaks neither the feed nor the columns', async ({ page, sandbox }) => {
  const errors: string[] = []
  page.on('pageerror', error => errors.push(String(error)))
  page.on('console', line => {
    // a phone finds no music beside its own files
    if (line.type() === 'error' && !/^(Failed to load|Not allowed to load local) resource/.test(line.text()))
      errors.push(line.text())
  })
  await startAs(page, 'buyer')
  for (const gap of ['answers', 'fields'] as const) {
    sandbox.leaveOut(gap)
    await startAt(page, PLAZA)
    await text(page, '推荐').click()
    await expect(gap === 'answers' ? text(page, '暂无内容') : page.locator('.card').first()).toBeVisible()
  }
  expect(errors).toEqual([])
})

test('who has followed somebody from the empty "关注" finds his works on return; a long press opens the sheet, which stays', async ({
  page,
}) => {
  const work = firstWork()
  alone()
  await startAs(page, 'buyer')
  await page.goto(PLAZA)
  const finger = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchEnd') =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints: type === 'touchEnd' ? [] : [{ x: 120, y: 300 }] })
  await expect(text(page, `@${work.nickName}`).first()).toBeVisible()
  await page.waitForTimeout(500) // a press counts once the work rests
  await touch('touchStart')
  await expect(text(page, '分享给朋友')).toBeVisible()
  await touch('touchEnd')
  await page.waitForTimeout(600)
  await expect(text(page, '不感兴趣')).toBeVisible()
  await page.locator('.i-lucide-x').locator('visible=true').last().click()
  await expect(text(page, '分享给朋友')).toBeHidden()

  await text(page, '关注').click()
  await expect(text(page, '请去关注更多用户，方便我们推荐数据')).toBeVisible()
  await page.locator('.i-lucide-search').locator('visible=true').click()
  await page.locator('input').locator('visible=true').fill(work.nickName)
  await text(page, '搜索').click()
  await text(page, '用户').click()
  await page.locator('uni-button', { hasText: '关注' }).locator('visible=true').first().click()
  await expect(page.locator('uni-button', { hasText: '已关注' })).toBeVisible()
  await page.goBack()
  await expect(text(page, `@${work.nickName}`).first()).toBeVisible()
})
