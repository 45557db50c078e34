import type { Page } from '@playwright/test'
import { getVideoSceneSubjectClass, videoPiazza } from '@/api/studio/aiVideo'
import { getWorkByID, paintingCommentSubmit } from '@/api/studio/painting'
import { commonBehaviorSave, recordUserAttention } from '@/api/studio/wordArt'
import { paintingPiazza, paintingTrample, searchWork } from '@/api/works/plaza'
import { PERSON, setMark } from '../../sandbox/marks'
import { catalogue, workOf } from '../../sandbox/shopping/catalogue'
import { expect, startAs, test } from './fixture'
import { swipe } from './swipe'

/** The work on screen. */
const shown = (page: Page) => page.locator('.shown').locator('visible=true')
const text = (page: Page, words: string) => page.getByText(words, { exact: true }).locator('visible=true')
/** The viewer, on the work of this title among these. */
async function open(page: Page, ids: number[], title: string) {
  catalogue.works = catalogue.works.filter(({ id }) => ids.includes(Number(id)))
  await startAs(page, 'buyer')
  await page.goto('/#/pages_draw/search/search?keyword=AI')
  await text(page, title).click()
  await expect(shown(page)).toContainText(title)
}

test('from the last of ten past a deleted work and a lost answer; every way out leads back to the same place', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_draw/search/search?keyword=AI')
  await text(page, '筛选').click()
  await text(page, '最新分享').click()
  const tiles = page.locator('.shadow-card', { has: page.locator('.i-lucide-heart') }).locator('visible=true')
  await expect(tiles.first()).toContainText('云海之上') // the newest
  const about = (work: string) => ({ when: ({ id }: { id: string }) => id === work })
  sandbox.next(getWorkByID, { code: 500, message: '作品不存在', ...about('7108') }, { http: 502, ...about('7110') })
  sandbox.next(searchWork, { http: 502, when: ({ page }: { page: number }) => page === 2 }) // the list stays at ten
  const tile = tiles.nth(9) // 7109 is in the right column
  await tile.scrollIntoViewIfNeeded()
  await page.waitForTimeout(300) // a list that is left while it still moves forgets its place
  await tile.click()
  await expect(shown(page)).toContainText('中秋灯会')

  await expect(page.locator('.feed').getByText('未来')).toBeAttached() // the one above is there
  await swipe(page, 1) // towards the newer ones
  await expect(shown(page)).toContainText('未来') // 7107
  await shown(page).locator('.i-solid-heart').click()
  await expect(shown(page).locator('.i-solid-heart')).toHaveClass(/ff4d5e/)
  await swipe(page)
  await expect(shown(page)).toContainText('中秋灯会')
  await expect(async () => {
    await swipe(page) // the touch asks for the lost one again
    await expect(shown(page)).toContainText('拆开一份礼物', { timeout: 100 }) // 7110
  }).toPass()

  await shown(page).getByText('#AI绘画').click()
  await expect(page.locator('input').locator('visible=true')).toHaveValue('AI绘画')
  await tiles.first().click()
  await expect(shown(page)).toContainText('云海之上')
  await page.goBack()
  await page.goBack()
  await expect(shown(page)).toContainText('拆开一份礼物')
  await swipe(page, 1)
  await expect(shown(page)).toContainText('中秋灯会')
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

test('works that are of no interest leave, down to the last', async ({ page }) => {
  await open(page, [7100, 7101, 7104], '晚风与海')
  await shown(page).locator('.i-solid-forward').click()
  for (const next of ['花开时节', '云海之上']) {
    await text(page, '不感兴趣').click()
    await expect(shown(page)).toContainText(next)
  }
  await text(page, '不感兴趣').click()
  await expect(text(page, '暂无内容')).toBeVisible()
})

test("the author's works beside the one on screen; his follower is marked everywhere", async ({ page, sandbox }) => {
  workOf(7115)!.label = '' // the search does not find it
  setMark('follow', 1002, PERSON, 1101, false)
  await open(page, [7100, 7101, 7105, 7115], '云海之上')
  await shown(page).locator('.i-lucide-chevron-left').click()
  await expect(text(page, '他的作品')).toBeVisible()
  await page.locator('uni-scroll-view .aspect-square').locator('visible=true').nth(2).click()
  await expect(shown(page)).toContainText('静') // 7115 in the place of 7100
  await shown(page).dblclick({ position: { x: 60, y: 200 } }) // a like, which is still there on return
  await page.locator('uni-scroll-view .aspect-square').locator('visible=true').first().click()
  await expect(shown(page)).not.toContainText('静')
  await page.locator('uni-scroll-view .aspect-square').locator('visible=true').nth(2).click()
  await page.locator('.i-lucide-x').locator('visible=true').first().click()
  await expect(shown(page).locator('.i-solid-heart')).toHaveClass(/ff4d5e/)
  await shown(page).locator('.follow').click()
  await swipe(page)
  await expect(shown(page)).toContainText('花开时节')
  await expect(shown(page).locator('.follow .i-lucide-plus')).toBeVisible()
  await swipe(page)
  await expect(shown(page)).not.toContainText('花开时节')
  await expect(shown(page).locator('.i-solid-heart')).toBeVisible()
  await expect(shown(page).locator('.follow')).toHaveCount(0)
  expect(sandbox.sent(recordUserAttention)).toEqual([{ userId: 1102 }])
})

test('the square under restless fingers: the kind that is marked, each work once, videos by their words', async ({
  page,
  sandbox,
}) => {
  await startAs(page)
  sandbox.next(getVideoSceneSubjectClass, { code: 500, message: '系统繁忙' })
  await page.goto('/#/pages_draw/square/square')
  await expect(text(page, '国风')).toBeVisible()
  const answer = sandbox.hold(paintingPiazza)
  await text(page, '最热').click()
  await text(page, '短视频').click()
  await text(page, '重试').click()
  const tiles = page.locator('.shadow-card', { has: page.locator('.i-lucide-eye') })
  await expect(tiles).toHaveCount(4)
  answer()
  await page.waitForTimeout(200)
  await expect(tiles).toHaveCount(4)
  await expect(page.getByText('{')).toHaveCount(0)
  expect(sandbox.sent(videoPiazza)).toMatchObject([{ subjectId: 1, type: 1, keyWord: '' }])
})

test('a comment belongs to the work it was written for, and a refused one comes back', async ({ page, sandbox }) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_draw/drawSquareInfo/drawSquareInfo?id=7100&type=paint')
  const field = page.locator('textarea').locator('visible=true')
  const send = page.locator('uni-button', { hasText: '发送' })
  await text(page, '回复').first().click()
  await field.fill('这是违规的话')
  await send.click()
  await expect(text(page, '内容含有敏感信息')).toBeVisible()
  await expect(field).toHaveValue('这是违规的话')
  await page.mouse.click(200, 60) // beside the editor

  await text(page, '水墨山水，春山可望，柔和的光线，细腻的笔触').first().click() // 7119
  await expect(text(page, '2条评论')).toBeVisible()
  await text(page, '这是违规的话').click()
  await field.fill('好看')
  await send.click()
  await expect(text(page, '3条评论')).toBeVisible()
  expect(sandbox.sent(paintingCommentSubmit).at(-1)).toMatchObject({ paintingId: 7119, pid: 0, rootId: 0 })

  sandbox.next(paintingTrample, { code: 4001, message: '操作太频繁' })
  await text(page, '踩').click()
  await expect(text(page, '操作太频繁')).toBeVisible()
  await expect(page.locator('.i-solid-thumbs-down')).toBeHidden()
})

test('a search: a refused later page keeps what is there, a refused first one leads back', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_draw/search/search')
  const refused = (asked: number) => ({
    code: 4001,
    message: '搜索过于频繁',
    when: ({ page: number }: { page: number }) => number === asked,
  })
  sandbox.next(searchWork, refused(2))
  await page.locator('input').fill(' AI ')
  await text(page, '搜索').click()
  const tiles = page.locator('.shadow-card', { has: page.locator('.i-lucide-heart') })
  await expect(tiles).toHaveCount(10)
  await tiles.last().scrollIntoViewIfNeeded()
  await expect(text(page, '搜索过于频繁')).toBeVisible()
  await page.waitForTimeout(1200)
  await text(page, '加载失败，点此重试').click()
  await expect(tiles).toHaveCount(20)

  const refuse = sandbox.hold(searchWork, { code: 4001, message: '排序失败' })
  for (const order of ['最新分享', '最多点赞']) {
    await text(page, '筛选').click()
    await text(page, order).click()
  }
  await expect(tiles.first()).toContainText('云海之上')
  refuse() // what nobody waits for any more
  await page.waitForTimeout(1500)
  await expect(tiles.first()).toBeVisible()

  await page.locator('input').locator('visible=true').fill('顾')
  await text(page, '用户').click()
  await text(page, '关注').click() // the card around it stays closed
  await expect(text(page, '已关注')).toBeVisible()
  await page.waitForTimeout(500)
  await expect(page).toHaveURL(/search\/search/)
  await text(page, '综合').click()
  await expect.poll(() => sandbox.sent(searchWork).at(-1)).toMatchObject({ searchContent: '顾', type: 0 })
  await expect.poll(sandbox.quiet).toBe(true)

  sandbox.next(searchWork, refused(1))
  await text(page, '搜索').click()
  await expect(text(page, '热搜榜')).toBeVisible()
  await expect(text(page, 'AI')).toBeVisible() // among the recent ones
})

test('a topic video goes to the same place again, and on after each pause that nobody tapped', async ({ page }) => {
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

  // the whole picture over the whole screen, and on it goes
  const fit = () => video.evaluate(({ style }: HTMLVideoElement) => style.objectFit)
  await page.getByText('全屏').click()
  await expect.poll(fit).toBe('contain')
  await video.evaluate((player: HTMLVideoElement) => player.ownerDocument.exitFullscreen())
  await expect.poll(fit).toBe('cover')
  await page.waitForTimeout(400)
  expect(await state()).toMatchObject({ paused: false })
})
