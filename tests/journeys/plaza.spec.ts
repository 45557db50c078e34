import type { Page } from '@playwright/test'
import {
  createUserDislikeWorks,
  createWorkComment,
  getUserRecommendData,
  getWorkCommentById,
  recordUserAttention,
} from '@/api/studio/wordArt'
import { ReactionTargetKind } from '@/api/works/works'
import { WORK_TARGET_KIND, hasInteracted, PERSON_TARGET_KIND, setInteraction } from '../../sandbox/interactions'
import { catalogue } from '../../sandbox/shopping/catalogue'
import { commentsAbout } from '../../sandbox/shopping/comments'
import { aiWorksVisibleTo, plazaRowOf } from '../../sandbox/works/aiWorks'
import { expect, startAs, test } from './fixture'
import { logIn, restartAppAt } from './prepare'
import { swipe } from './swipe'

const PLAZA = '/#/pages_draw/pages_drawIndex/pages_drawIndex?index=1'
const visibleTexts = (page: Page, words: string) => page.getByText(words, { exact: true }).locator('visible=true')
/** The first work, in the form in which the platform returns it for the plaza. */
const firstWork = () => plazaRowOf(aiWorksVisibleTo(0)[0]!, 0)
/** The feed holds several works: this is the one that the user sees. */
const workOnScreen = (page: Page) => page.locator('.shown').locator('visible=true')
const workButton = (page: Page, icon: string) => workOnScreen(page).locator(`.i-solid-${icon}`)
const RED = /ff4d5e/
/** In the demo data the buyer follows one author. This removes that author, so that the buyer follows nobody. */
const followNobody = () => setInteraction('follow', 1002, PERSON_TARGET_KIND, 1101, false)
const countBeside = (page: Page, icon: string) => workButton(page, icon).locator('xpath=following-sibling::*[1]')

test('a visitor who logs in to like a work returns to the same work, and a like from earlier is still there', async ({
  page,
}) => {
  const work = firstWork()
  setInteraction('like', 1002, WORK_TARGET_KIND, work.id)
  await startAs(page)
  await page.goto(PLAZA)
  await expect(visibleTexts(page, `@${work.nickName}`).first()).toBeVisible()
  await expect(workButton(page, 'heart')).not.toHaveClass(RED)
  await workButton(page, 'heart').click()
  await logIn(page, 'buyer')
  await expect(page).toHaveURL(/pages_drawIndex/)
  await expect(workButton(page, 'heart')).toHaveClass(RED)
  await expect(countBeside(page, 'heart')).toHaveText('701')
  await workButton(page, 'heart').click()
  await expect.poll(() => hasInteracted('like', 1002, WORK_TARGET_KIND, work.id)).toBe(false)
  await expect(countBeside(page, 'heart')).toHaveText('700')
})

test('the tab 关注 shows the works of followed authors, and after hiding the last work with 不感兴趣 the feed says 暂无内容', async ({
  page,
  sandbox,
}) => {
  followNobody()
  await startAs(page, 'buyer')
  await page.goto(PLAZA)
  await visibleTexts(page, '关注').click()
  await expect(visibleTexts(page, '请去关注更多用户，方便我们推荐数据')).toBeVisible()
  await visibleTexts(page, '去看推荐').click()
  await workOnScreen(page).locator('.follow').click()
  await visibleTexts(page, '关注').click()
  await expect(visibleTexts(page, `@${firstWork().nickName}`).first()).toBeVisible()

  // The tab has only two works, and the user hides both.
  catalogue.works = aiWorksVisibleTo(0).slice(0, 2)
  await page.reload()
  await expect(visibleTexts(page, '图文 1/2').first()).toBeVisible()
  const disliked = () => sandbox.sent(createUserDislikeWorks).length
  await workButton(page, 'forward').click()
  for (const count of [1, 2]) {
    await visibleTexts(page, '不感兴趣').click()
    await expect.poll(disliked).toBe(count)
  }
  await expect(visibleTexts(page, '暂无内容')).toBeVisible()
})

/** Stops the clock of the page so that a running swipe stands still. With `ahead`, the clock stands that many ms later than now. */
const stopClock = (page: Page, ahead = 0) =>
  page.locator('.feed').evaluate((_, ahead) => {
    const now = Date.now() + ahead
    Date.now = () => now
  }, ahead)
const startClock = (page: Page) =>
  page.locator('.feed').evaluate(() => {
    Date.now = () => new Date().getTime()
  })

test('the feed adds more works when a swipe has ended, not while it moves', async ({ page, sandbox }) => {
  const data = aiWorksVisibleTo(0).map(work => plazaRowOf(work, 0))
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
  for (const { nickName } of data.slice(2, 5)) {
    await swipe(page)
    await expect(workOnScreen(page)).toContainText(`@${nickName}`)
  }
})

test('a tap right after a swipe does not press a button that is still moving past the finger', async ({
  page,
  sandbox,
}) => {
  followNobody()
  await startAs(page, 'buyer', { quick: false })
  await page.goto(PLAZA)
  await expect(visibleTexts(page, `@${firstWork().nickName}`).first()).toBeVisible()
  const { x, y, width, height } = (await workButton(page, 'heart').boundingBox())!
  const tap = () => page.touchscreen.tap(x + width / 2, y + height / 2)
  await stopClock(page)
  await swipe(page)
  await stopClock(page, 300) // Halfway through the swipe, the moving follow button is at the place where the like button will stop.
  await page.waitForTimeout(100)
  await tap()
  await startClock(page)
  await page.waitForTimeout(1000)
  expect(sandbox.sent(recordUserAttention)).toEqual([])
  await tap()
  await expect(workButton(page, 'heart')).toHaveClass(RED)
})

test('in two columns a card opens its own work, and going back returns to the same place in the list', async ({
  page,
}) => {
  await startAs(page, 'buyer')
  await page.goto(`${PLAZA}&showList=true`)
  const cards = page.locator('.card')
  await expect(cards).toHaveCount(10)
  await cards.nth(4).scrollIntoViewIfNeeded()
  await expect.poll(() => cards.count()).toBeGreaterThan(10)
  const card = cards.nth(7)
  await card.scrollIntoViewIfNeeded()
  await page.waitForTimeout(500) // a list that is still scrolling when the user leaves it forgets its position
  const title = await card.innerText()
  await card.click()
  await expect(page).toHaveURL(/searchList/)
  await expect(visibleTexts(page, `@${title.split('\n')[1]}`).first()).toBeVisible()
  await workButton(page, 'heart').click()
  await page.goBack()
  await expect(card.locator('.i-solid-heart')).toBeInViewport()
})

test('all comments of a work can be read, and a reply appears below its comment exactly as it was typed', async ({
  page,
  sandbox,
}) => {
  const work = firstWork()
  await startAs(page, 'buyer')
  await page.goto(PLAZA)
  await expect(visibleTexts(page, `@${work.nickName}`).first()).toBeVisible()
  await workButton(page, 'message-circle').click()
  await visibleTexts(page, '展开25条回复').click()
  await expect(visibleTexts(page, '回复')).toHaveCount(20)
  await visibleTexts(page, '回复').nth(1).click()
  await page.locator('textarea').fill('5<6 ')
  await page.locator('uni-button', { hasText: '发送' }).click()
  await expect(visibleTexts(page, '51条评论')).toBeVisible()
  await expect(visibleTexts(page, '5<6')).toBeVisible()
  const [first, reply] = commentsAbout({ type: ReactionTargetKind.work, target: work.id }).map(({ id }) => id)
  expect(sandbox.sent(createWorkComment)).toMatchObject([
    { workId: work.id, content: '<p>5&lt;6</p>', rootId: first, pid: reply },
  ])
  await expect(async () => {
    await visibleTexts(page, '回复').last().scrollIntoViewIfNeeded()
    await expect(visibleTexts(page, '暂时没有更多了')).toBeVisible({ timeout: 500 })
  }).toPass()

  // Some comments contain a picture.
  const content = '<p><img src="/files/works/office.jpg"></p>'
  const pictureComment = { id: 1, userId: 1101, nickName: '', headImg: '', createTime: '', content }
  sandbox.next(getWorkCommentById, { code: 200, data: { data: [pictureComment], total: 1 } })
  await page.locator('.i-lucide-x').locator('visible=true').first().click()
  await expect(visibleTexts(page, '51条评论')).toBeHidden()
  await swipe(page)
  await workButton(page, 'message-circle').click()
  await expect(page.locator('uni-rich-text img')).toBeVisible()
})

test('answers and fields that are missing break neither the feed nor the two columns', async ({ page, sandbox }) => {
  const errors: string[] = []
  page.on('pageerror', error => errors.push(String(error)))
  page.on('console', line => {
    // the simulated phone has no music files, which the browser reports as an error
    if (line.type() === 'error' && !/^(Failed to load|Not allowed to load local) resource/.test(line.text()))
      errors.push(line.text())
  })
  await startAs(page, 'buyer')
  for (const gap of ['answers', 'fields'] as const) {
    sandbox.leaveOut(gap)
    await restartAppAt(page, PLAZA)
    await visibleTexts(page, '推荐').click()
    await expect(gap === 'answers' ? visibleTexts(page, '暂无内容') : page.locator('.card').first()).toBeVisible()
  }
  expect(errors).toEqual([])
})

test('a long press on a work opens a menu that stays open, and authors whom the user follows from the search appear under 关注', async ({
  page,
  sandbox,
}) => {
  const work = firstWork()
  followNobody()
  await startAs(page, 'buyer')
  await page.goto(PLAZA)
  const devTools = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchEnd') =>
    devTools.send('Input.dispatchTouchEvent', { type, touchPoints: type === 'touchEnd' ? [] : [{ x: 120, y: 300 }] })
  await expect(visibleTexts(page, `@${work.nickName}`).first()).toBeVisible()
  await page.waitForTimeout(500) // a long press counts only when the work no longer moves
  await touch('touchStart')
  await expect(visibleTexts(page, '分享给朋友')).toBeVisible()
  await touch('touchEnd')
  await page.waitForTimeout(600)
  await expect(visibleTexts(page, '不感兴趣')).toBeVisible()
  await page.locator('.i-lucide-x').locator('visible=true').last().click()
  await expect(visibleTexts(page, '分享给朋友')).toBeHidden()

  await visibleTexts(page, '关注').click()
  await expect(visibleTexts(page, '请去关注更多用户，方便我们推荐数据')).toBeVisible()
  await page.locator('.i-lucide-search').locator('visible=true').click()
  await page.locator('input').locator('visible=true').fill(work.nickName)
  await visibleTexts(page, '搜索').click()
  await visibleTexts(page, '用户').click()
  const sendAnswer = sandbox.hold(recordUserAttention) // he goes back before the platform has answered
  await page.locator('uni-button', { hasText: '关注' }).locator('visible=true').first().click()
  await expect(page.locator('uni-button', { hasText: '已关注' })).toBeVisible()
  await page.goBack()
  await expect(page).toHaveURL(/pages_drawIndex/)
  sendAnswer()
  await expect(visibleTexts(page, `@${work.nickName}`).first()).toBeVisible()
})
