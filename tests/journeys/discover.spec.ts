import type { Page } from '@playwright/test'
import { type NewComment, addCollect, createWorkComment, discoveryPageWorksList } from '@/api/works/works'
import { expect, startAs, test } from './fixture'
import { logIn } from './prepare'
import { swipe } from './swipe'

const TAB = '/#/pages_first_one/AllHomeIndex/AllHomeIndex?index=3'
const PAGE = '/#/pages_first_one/videoList/videoList'
/** The shown work and its neighbours are drawn: this is the one in the middle. */
const inSight = async (page: Page, what: string) => {
  const found = page.locator(what)
  for (const one of await found.all()) {
    const box = await one.boundingBox()
    if (box && box.y > 0 && box.y < 800) return one
  }
  throw new Error(`${what} is not in sight`)
}
const button = (page: Page, icon: string) => inSight(page, `.i-solid-${icon}`)
const countOf = async (page: Page, icon: string) => (await button(page, icon)).locator('xpath=following-sibling::*[1]')
const GOLD = /ffc53d/
const text = (page: Page, words: string) => page.getByText(words, { exact: true })

test('a card opens its own work; what one does there shows in the grid below', async ({ page }) => {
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

test('restless fingers: the right work is collected, no work is missed, and nothing plays unseen', async ({
  page,
  sandbox,
}) => {
  // the music player is in no page: whatever was told to play counts
  await page.context().addInitScript(() => {
    const told = new Set<HTMLMediaElement>()
    const { play } = HTMLMediaElement.prototype
    HTMLMediaElement.prototype.play = function () {
      told.add(this)
      return play.call(this)
    }
    Object.assign(self, { playing: () => [...told].filter(({ paused }) => !paused).length })
  })
  const playing = async () => {
    const counts = await Promise.all(page.frames().map(frame => frame.evaluate<number>('playing()')))
    return counts.reduce((sum, count) => sum + count, 0)
  }
  let arrive = () => {}
  const late = () => ({
    after: new Promise<void>(resolve => {
      arrive = resolve
    }),
  })
  await startAs(page, 'buyer')
  await page.goto(TAB)
  await text(page, '视频').click()
  await expect(text(page, '一周读完的三本书')).toBeVisible()

  // away before the first work has come
  sandbox.next(discoveryPageWorksList, late())
  await page.locator('.i-lucide-gallery-vertical').click()
  await text(page, '首页').click()
  arrive()
  await expect.poll(sandbox.quiet).toBe(true)
  await page.waitForTimeout(500)
  expect(await playing()).toBe(0)
  await text(page, '发现').click()
  await expect.poll(playing).toBe(1)

  // on before the answer; the second page fails until one tries to swipe on from the last work
  const lost = { http: 502, when: ({ page }: { page: number }) => page === 2 }
  sandbox.next(discoveryPageWorksList, lost, lost)
  sandbox.next(addCollect, late())
  await (await button(page, 'star')).click()
  await swipe(page)
  arrive()
  await expect.poll(sandbox.quiet).toBe(true)
  await expect(await button(page, 'star')).not.toHaveClass(GOLD)
  await swipe(page, 1)
  await expect(await button(page, 'star')).toHaveClass(GOLD)
  const names = new Set<string>()
  for (let swipes = 0; swipes < 9; swipes++) {
    names.add(await (await inSight(page, '.whole')).innerText())
    await swipe(page)
  }
  expect(names.size).toBeGreaterThan(7)
  expect(await playing()).toBe(1)
})

test('a comment belongs to its work: an answer ends with it, a refused one can be mended', async ({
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

test('a visitor who signs in finds what he did before', async ({ page }) => {
  await startAs(page)
  await page.goto(TAB)
  await page.locator('.i-lucide-gallery-vertical').click()
  await expect(text(page, '@陆时安')).toBeVisible()
  await expect(await button(page, 'star')).not.toHaveClass(GOLD)
  await (await button(page, 'star')).click()
  await logIn(page, 'buyer')
  await expect(text(page, '@陆时安').locator('visible=true').first()).toBeVisible()
  // the works are drawn again meanwhile: the star in sight is looked for anew each time
  await expect(async () => expect(await button(page, 'star')).toHaveClass(GOLD, { timeout: 100 })).toPass({
    timeout: 10000,
  })
})

test('a picture of the feed that does not come says so', async ({ page }) => {
  await startAs(page, 'buyer')
  await page.route(/\/files\/|\/oss\//, async route =>
    route.request().resourceType() === 'image' ? route.abort() : route.fallback(),
  )
  await page.goto(`${PAGE}?id=763&firstLevelTab=1&secondLevelTab=3`)
  await expect(() => inSight(page, '.i-lucide-image-off')).toPass()
})
