import type { Page } from '@playwright/test'
import { getVideoSceneSubjectClass, videoPiazza } from '@/api/studio/aiVideo'
import { getWorkByID, paintingCommentSubmit } from '@/api/studio/painting'
import { commonBehaviorSave, recordUserAttention } from '@/api/studio/wordArt'
import { paintingPiazza, paintingTrample, searchWork } from '@/api/works/plaza'
import { PERSON_TARGET_KIND, setInteraction } from '../../sandbox/interactions'
import { catalogue, workOf } from '../../sandbox/shopping/catalogue'
import { expect, startAs, test } from './fixture'
import { swipe } from './swipe'

/** The viewer holds several works: this is the one that the user sees. */
const workOnScreen = (page: Page) => page.locator('.shown').locator('visible=true')
const visibleTexts = (page: Page, words: string) => page.getByText(words, { exact: true }).locator('visible=true')
/** Searches for works and opens the one with this title. The search finds only the works with these ids. */
async function openWork(page: Page, ids: number[], title: string) {
  catalogue.works = catalogue.works.filter(({ id }) => ids.includes(Number(id)))
  await startAs(page, 'buyer')
  await page.goto('/#/pages_draw/search/search?keyword=AI')
  await visibleTexts(page, title).click()
  await expect(workOnScreen(page)).toContainText(title)
}

test('swiping through found works skips a deleted one and loads one whose answer was lost, and going back returns to the same place', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_draw/search/search?keyword=AI')
  await visibleTexts(page, '筛选').click()
  await visibleTexts(page, '最新分享').click()
  const tiles = page.locator('.shadow-card', { has: page.locator('.i-lucide-heart') }).locator('visible=true')
  await expect(tiles.first()).toContainText('云海之上') // The list begins with the newest work.
  const forWork = (work: string) => ({ when: ({ id }: { id: string }) => id === work })
  sandbox.next(getWorkByID, { code: 500, message: '作品不存在', ...forWork('7108') }, { http: 502, ...forWork('7110') })
  sandbox.next(searchWork, { http: 502, when: ({ page }: { page: number }) => page === 2 }) // page 2 fails, so the list stays at ten works
  const tile = tiles.nth(9) // The tile of work 7109, which lies in the right column.
  await tile.scrollIntoViewIfNeeded()
  await page.waitForTimeout(300) // a list that is still scrolling when the user leaves it forgets its position
  await tile.click()
  await expect(workOnScreen(page)).toContainText('中秋灯会')

  await expect(page.locator('.feed').getByText('未来')).toBeAttached() // Wait until the app has loaded the previous work, too.
  await swipe(page, 1) // swipes to the newer work
  await expect(workOnScreen(page)).toContainText('未来') // This is the text of work 7107.
  await workOnScreen(page).locator('.i-solid-heart').click()
  await expect(workOnScreen(page).locator('.i-solid-heart')).toHaveClass(/ff4d5e/)
  await swipe(page)
  await expect(workOnScreen(page)).toContainText('中秋灯会')
  await expect(async () => {
    await swipe(page) // touching the screen requests work 7110 again
    await expect(workOnScreen(page)).toContainText('拆开一份礼物', { timeout: 100 }) // This is the title of work 7110.
  }).toPass()

  await workOnScreen(page).getByText('#AI绘画').click()
  await expect(page.locator('input').locator('visible=true')).toHaveValue('AI绘画')
  await tiles.first().click()
  await expect(workOnScreen(page)).toContainText('云海之上')
  await page.goBack()
  await page.goBack()
  await expect(workOnScreen(page)).toContainText('拆开一份礼物')
  await swipe(page, 1)
  await expect(workOnScreen(page)).toContainText('中秋灯会')
  await page.goBack()
  await expect(tiles.filter({ hasText: '628' })).toBeInViewport()
  const liked = page.locator('.shadow-card', { has: page.locator('.i-solid-heart') }).locator('visible=true')
  await expect(liked).toHaveText(/未来.*645/)
  expect(sandbox.sent(searchWork)).toContainEqual(expect.objectContaining({ searchContent: 'AI绘画', type: 0 }))
  const records = sandbox.sent<{ type: number; worksId?: number }>(commonBehaviorSave)
  expect(records).toContainEqual(expect.objectContaining({ type: 6, worksId: 7107 }))
  expect(records.filter(({ type }) => type === 10).map(({ worksId }) => worksId)).toEqual([
    7109, 7107, 7109, 7110, 7100, 7109,
  ])
})

test('不感兴趣 removes one work after the other, and after the last one the viewer says 暂无内容', async ({ page }) => {
  await openWork(page, [7100, 7101, 7104], '晚风与海')
  await workOnScreen(page).locator('.i-solid-forward').click()
  for (const next of ['花开时节', '云海之上']) {
    await visibleTexts(page, '不感兴趣').click()
    await expect(workOnScreen(page)).toContainText(next)
  }
  await visibleTexts(page, '不感兴趣').click()
  await expect(visibleTexts(page, '暂无内容')).toBeVisible()
})

test('the viewer shows the other works of the author, and following the author shows on all of them', async ({
  page,
  sandbox,
}) => {
  workOf(7115)!.label = '' // Removes the label of work 7115, so that the search doesn't find this work.
  setInteraction('follow', 1002, PERSON_TARGET_KIND, 1101, false)
  await openWork(page, [7100, 7101, 7105, 7115], '云海之上')
  await workOnScreen(page).locator('.i-lucide-chevron-left').click()
  await expect(visibleTexts(page, '他的作品')).toBeVisible()
  await page.locator('uni-scroll-view .aspect-square').locator('visible=true').nth(2).click()
  await expect(workOnScreen(page)).toContainText('静') // the viewer now shows work 7115 instead of work 7100
  await workOnScreen(page).dblclick({ position: { x: 60, y: 200 } }) // likes the work: the like must still show on return
  await page.locator('uni-scroll-view .aspect-square').locator('visible=true').first().click()
  await expect(workOnScreen(page)).not.toContainText('静')
  await page.locator('uni-scroll-view .aspect-square').locator('visible=true').nth(2).click()
  await page.locator('.i-lucide-x').locator('visible=true').first().click()
  await expect(workOnScreen(page).locator('.i-solid-heart')).toHaveClass(/ff4d5e/)
  await workOnScreen(page).locator('.follow').click()
  await swipe(page)
  await expect(workOnScreen(page)).toContainText('花开时节')
  await expect(workOnScreen(page).locator('.follow .i-lucide-plus')).toBeVisible()
  await swipe(page)
  await expect(workOnScreen(page)).not.toContainText('花开时节')
  await expect(workOnScreen(page).locator('.i-solid-heart')).toBeVisible()
  await expect(workOnScreen(page).locator('.follow')).toHaveCount(0)
  expect(sandbox.sent(recordUserAttention)).toEqual([{ userId: 1102 }])
})

test('an author whom the user follows on the page 一键创作 is also followed in the viewer below; a refusal changes nothing', async ({
  page,
  sandbox,
}) => {
  setInteraction('follow', 1002, PERSON_TARGET_KIND, workOf(7100)!.userId, false)
  await openWork(page, [7100], '云海之上')
  await workOnScreen(page).locator('.i-lucide-wand-sparkles').click()
  sandbox.next(recordUserAttention, { code: 4001, message: '操作太频繁' })
  await visibleTexts(page, '关注').click()
  await expect(page.getByText('操作太频繁')).toBeVisible()
  await visibleTexts(page, '关注').click()
  await expect(visibleTexts(page, '已关注')).toBeVisible()
  await page.goBack()
  await expect(workOnScreen(page)).toContainText('云海之上')
  await expect(workOnScreen(page).locator('.follow')).toHaveCount(0)
})

test('after quick changes of tab and sort order, the square shows each work of the last chosen tab once', async ({
  page,
  sandbox,
}) => {
  await startAs(page)
  sandbox.next(getVideoSceneSubjectClass, { code: 500, message: '系统繁忙' })
  await page.goto('/#/pages_draw/square/square')
  await expect(visibleTexts(page, '国风')).toBeVisible()
  const releaseAnswer = sandbox.hold(paintingPiazza)
  await visibleTexts(page, '最热').click()
  await visibleTexts(page, '短视频').click()
  await visibleTexts(page, '重试').click()
  const tiles = page.locator('.shadow-card', { has: page.locator('.i-lucide-eye') })
  await expect(tiles).toHaveCount(4)
  releaseAnswer()
  await page.waitForTimeout(200)
  await expect(tiles).toHaveCount(4)
  await expect(page.getByText('{')).toHaveCount(0)
  expect(sandbox.sent(videoPiazza)).toMatchObject([{ subjectId: 1, type: 1, keyWord: '' }])
})

test('a comment belongs to the work for which it was written, and a refused comment stays in the field', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_draw/drawSquareInfo/drawSquareInfo?id=7100&type=paint')
  const field = page.locator('textarea').locator('visible=true')
  const send = page.locator('uni-button', { hasText: '发送' })
  await visibleTexts(page, '回复').first().click()
  await field.fill('这是违规的话')
  await send.click()
  await expect(visibleTexts(page, '内容含有敏感信息')).toBeVisible()
  await expect(field).toHaveValue('这是违规的话')
  await page.mouse.click(200, 60) // a tap beside the editor closes it

  await visibleTexts(page, '水墨山水，春山可望，柔和的光线，细腻的笔触').first().click() // Opens work 7119.
  await expect(visibleTexts(page, '2条评论')).toBeVisible()
  await visibleTexts(page, '这是违规的话').click()
  await field.fill('好看')
  await send.click()
  await expect(visibleTexts(page, '3条评论')).toBeVisible()
  expect(sandbox.sent(paintingCommentSubmit).at(-1)).toMatchObject({ paintingId: 7119, pid: 0, rootId: 0 })

  sandbox.next(paintingTrample, { code: 4001, message: '操作太频繁' })
  await visibleTexts(page, '踩').click()
  await expect(visibleTexts(page, '操作太频繁')).toBeVisible()
  await expect(page.locator('.i-solid-thumbs-down')).toBeHidden()
})

test('when a later page of a search is refused, the found works stay; when the first page is refused, the suggestions return', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_draw/search/search')
  const refused = (refusedPage: number) => ({
    code: 4001,
    message: '搜索过于频繁',
    when: ({ page: number }: { page: number }) => number === refusedPage,
  })
  sandbox.next(searchWork, refused(2))
  await page.locator('input').fill(' AI ')
  await visibleTexts(page, '搜索').click()
  const tiles = page.locator('.shadow-card', { has: page.locator('.i-lucide-heart') })
  await expect(tiles).toHaveCount(10)
  await tiles.last().scrollIntoViewIfNeeded()
  await expect(visibleTexts(page, '搜索过于频繁')).toBeVisible()
  await page.waitForTimeout(1200)
  await visibleTexts(page, '加载失败，点此重试').click()
  await expect(tiles).toHaveCount(20)

  const releaseAnswer = sandbox.hold(searchWork, { code: 4001, message: '排序失败' })
  for (const order of ['最新分享', '最多点赞']) {
    await visibleTexts(page, '筛选').click()
    await visibleTexts(page, order).click()
  }
  await expect(tiles.first()).toContainText('云海之上')
  releaseAnswer() // the answer for the previous sort order arrives after the user has chosen another one
  await page.waitForTimeout(1500)
  await expect(tiles.first()).toBeVisible()

  await page.locator('input').locator('visible=true').fill('顾')
  await visibleTexts(page, '用户').click()
  await visibleTexts(page, '关注').click() // this tap must not open the card around the button
  await expect(visibleTexts(page, '已关注')).toBeVisible()
  await page.waitForTimeout(500)
  await expect(page).toHaveURL(/search\/search/)
  await visibleTexts(page, '综合').click()
  await expect.poll(() => sandbox.sent(searchWork).at(-1)).toMatchObject({ searchContent: '顾', type: 0 })
  await expect.poll(sandbox.quiet).toBe(true)

  sandbox.next(searchWork, refused(1))
  await visibleTexts(page, '搜索').click()
  await expect(visibleTexts(page, '热搜榜')).toBeVisible()
  await expect(visibleTexts(page, 'AI')).toBeVisible() // the word "AI" now appears in the list of recent searches
})

test('the video of a topic can be started again from its beginning, and keeps playing after full screen', async ({
  page,
}) => {
  await startAs(page)
  const item = JSON.stringify({ id: 9301, topUserType: 1, content: '/files/clip.mp4', titleName: '山间晨雾' })
  await page.goto(`/#/pages_draw/searchListVideo/searchListVideo?videoItem=${encodeURIComponent(item)}`)
  const video = page.locator('video')
  const state = () => video.evaluate(({ paused, currentTime }: HTMLVideoElement) => ({ paused, currentTime }))
  const time = async () => (await state()).currentTime
  for (let n = 0; n < 2; n++) {
    await expect.poll(time).toBeGreaterThan(0.5)
    await video.evaluate((player: HTMLVideoElement) => player.pause())
    await expect(page.locator('.i-solid-play')).toBeVisible()
    await page.locator('.rail').click({ position: { x: 1, y: 1 } })
    await expect.poll(time).toBeLessThan(0.1)
    await video.click()
    await expect.poll(state).toMatchObject({ paused: false })
  }

  // Full screen shows the whole picture, and leaving it does not stop the video.
  const objectFit = () => video.evaluate(({ style }: HTMLVideoElement) => style.objectFit)
  await page.getByText('全屏').click()
  await expect.poll(objectFit).toBe('contain')
  await video.evaluate((player: HTMLVideoElement) => player.ownerDocument.exitFullscreen())
  await expect.poll(objectFit).toBe('cover')
  await page.waitForTimeout(400)
  expect(await state()).toMatchObject({ paused: false })
})
