import type { Page } from '@playwright/test'
import { getAllBrowsingHistory } from '@/api/library/kept'
import { type NewComment, addCollect, createWorkComment, discoveryPageWorksList } from '@/api/works/works'
import { expect, startAs, test } from './fixture'
import { logIn } from './prepare'
import { swipe } from './swipe'

const TAB = '/#/pages_first_one/AllHomeIndex/AllHomeIndex?index=3'
const PAGE = '/#/pages_first_one/videoList/videoList'
/** Returns the element of the work that is on the screen. The page also contains the works before and after it. */
const findOnScreen = async (page: Page, what: string) => {
  const found = page.locator(what)
  for (const element of await found.all()) {
    const box = await element.boundingBox()
    if (box && box.y > 0 && box.y < 800) return element
  }
  throw new Error(`${what} is not in sight`)
}
const button = (page: Page, icon: string) => findOnScreen(page, `.i-solid-${icon}`)
const countOf = async (page: Page, icon: string) => (await button(page, icon)).locator('xpath=following-sibling::*[1]')
const GOLD = /ffc53d/
const text = (page: Page, words: string) => page.getByText(words, { exact: true })

test('a card opens its work, and a like that is given there also shows on the card', async ({ page }) => {
  await startAs(page, 'buyer')
  await page.goto(TAB)
  await text(page, '周末市集，我们的摊位在第三排').click()
  await expect(text(page, '@顾南乔').locator('visible=true').first()).toBeInViewport()
  expect(await (await countOf(page, 'heart')).innerText()).toBe('277')
  await (await button(page, 'heart')).click()
  await expect(await countOf(page, 'heart')).toHaveText('278')
  await page.goBack()
  const card = page.locator('.card', { hasText: '周末市集，我们的摊位在第三排' })
  await expect(card.locator('.i-solid-heart')).toBeVisible()
  await expect(card).toContainText('278')
})

test('after quick taps and swipes the right work is collected, no work is left out, and nothing plays while it cannot be seen', async ({
  page,
  sandbox,
}) => {
  // The element that plays music is not part of the page, so the test remembers every element that was started.
  await page.context().addInitScript(() => {
    const startedPlayers = new Set<HTMLMediaElement>()
    const { play } = HTMLMediaElement.prototype
    HTMLMediaElement.prototype.play = function () {
      startedPlayers.add(this)
      return play.call(this)
    }
    Object.assign(self, { playing: () => [...startedPlayers].filter(({ paused }) => !paused).length })
  })
  const countPlaying = async () => {
    const counts = await Promise.all(page.frames().map(frame => frame.evaluate<number>('playing()')))
    return counts.reduce((sum, count) => sum + count, 0)
  }
  let sendAnswer = () => {}
  const lateAnswer = () => ({
    after: new Promise<void>(resolve => {
      sendAnswer = resolve
    }),
  })
  await startAs(page, 'buyer')
  await page.goto(TAB)
  await text(page, '视频').click()
  await expect(text(page, '一周读完的三本书')).toBeVisible()

  // The user leaves before the first work has loaded. The work must not start to play after that.
  sandbox.next(discoveryPageWorksList, lateAnswer())
  await page.locator('.i-lucide-gallery-vertical').click()
  await text(page, '首页').click()
  sendAnswer()
  await expect.poll(sandbox.quiet).toBe(true)
  await page.waitForTimeout(500)
  expect(await countPlaying()).toBe(0)
  await text(page, '发现').click()
  await expect.poll(countPlaying).toBe(1)

  // The user swipes on before the platform has answered his tap on the star. The second page of works fails until he tries to swipe past
  // the last work.
  const lost = { http: 502, when: ({ page }: { page: number }) => page === 2 }
  sandbox.next(discoveryPageWorksList, lost, lost)
  sandbox.next(addCollect, lateAnswer())
  await (await button(page, 'star')).click()
  await swipe(page)
  sendAnswer()
  await expect.poll(sandbox.quiet).toBe(true)
  await expect(await button(page, 'star')).not.toHaveClass(GOLD)
  await swipe(page, 1)
  await expect(await button(page, 'star')).toHaveClass(GOLD)
  const names = new Set<string>()
  for (let swipes = 0; swipes < 9; swipes++) {
    names.add(await (await findOnScreen(page, '.whole')).innerText())
    await swipe(page)
  }
  expect(names.size).toBeGreaterThan(7)
  expect(await countPlaying()).toBe(1)
})

test('the list of viewed works is up to date when the user opens its tab, but does not load again at each swipe', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto(TAB.replace('3', '4'))
  await text(page, '历史').click()
  await text(page, '编辑').waitFor()
  await text(page, '发现').click()
  await page.locator('.i-lucide-gallery-vertical').click()
  await page.locator('.whole').first().waitFor()
  const requests = sandbox.sent(getAllBrowsingHistory).length
  for (let swipes = 0; swipes < 3; swipes++) await swipe(page)
  await expect.poll(sandbox.quiet).toBe(true)
  expect(sandbox.sent(getAllBrowsingHistory)).toHaveLength(requests)
  await text(page, '我的').click()
  await expect.poll(() => sandbox.sent(getAllBrowsingHistory).length).toBe(requests + 1)
})

test('a refused comment keeps its text; at another work it is a new comment and no longer a reply', async ({
  page,
  sandbox,
}) => {
  const field = page.locator('textarea')
  const send = page.locator('uni-button', { hasText: '发送' })
  const comment = async () => (await button(page, 'message-circle')).click()
  await startAs(page, 'buyer')
  await page.goto(`${PAGE}?id=762&firstLevelTab=1&secondLevelTab=3`)
  await expect(text(page, '#开店日记').first()).toBeVisible()
  await comment()
  await text(page, '回复').first().click()
  await expect(page.getByText('回复 @')).toBeVisible()
  await field.fill('违规的话')
  await send.click()
  await expect(page.getByText('评论含有敏感信息')).toBeVisible()
  await expect(field).toHaveValue('违规的话')
  await expect(page.getByText('12条评论')).toBeVisible()

  await page
    .locator('.wd-overlay')
    .locator('visible=true')
    .last()
    .click({ position: { x: 100, y: 60 } })
  await page.waitForTimeout(500)
  await page.locator('.i-lucide-x').locator('visible=true').first().click()
  await page.waitForTimeout(500)
  await swipe(page)
  await comment()
  await text(page, '违规的话').locator('visible=true').first().click()
  await field.fill('说得好')
  await send.click()
  await expect(text(page, '发送成功')).toBeVisible()
  await expect(text(page, '说得好').first()).toBeVisible()
  const { target, parentId, rootId } = sandbox.sent<NewComment>(createWorkComment).at(-1)!
  expect([target, parentId, rootId]).toEqual([765, '', ''])
})

test('a visitor who taps on the star of a work and signs in finds the work collected', async ({ page }) => {
  await startAs(page)
  await page.goto(TAB)
  await page.locator('.i-lucide-gallery-vertical').click()
  await expect(text(page, '@陆时安')).toBeVisible()
  await expect(await button(page, 'star')).not.toHaveClass(GOLD)
  await (await button(page, 'star')).click()
  await logIn(page, 'buyer')
  await expect(text(page, '@陆时安').locator('visible=true').first()).toBeVisible()
  // After the login, the page replaces the elements of the works. So each attempt looks for the visible star again.
  await expect(async () => expect(await button(page, 'star')).toHaveClass(GOLD, { timeout: 100 })).toPass({
    timeout: 10000,
  })
})

test('a picture that cannot be loaded is replaced by a sign', async ({ page }) => {
  await startAs(page, 'buyer')
  await page.route(/\/files\/|\/oss\//, async route =>
    route.request().resourceType() === 'image' ? route.abort() : route.fallback(),
  )
  await page.goto(`${PAGE}?id=763&firstLevelTab=1&secondLevelTab=3`)
  await expect(() => findOnScreen(page, '.i-lucide-image-off')).toPass()
})
