import type { Page } from '@playwright/test'

const finders = ['locator', 'getByText', 'getByRole', 'getByPlaceholder', 'getByLabel']
/** The web edition's names for what lies around the screen, and for what the phone draws on it. */
const around: Record<string, string> = {
  'uni-page': 'section[data-page]',
  'uni-page-head': 'section.top > header',
  iframe: 'section.top > section > iframe',
}
const drawn: Record<string, string> = {
  'uni-page:visible': 'body',
  '.uni-modal__btn_primary': '[role=dialog] > button:last-of-type',
}

/** Nothing moves: there is a page that takes taps. */
const rest = (page: Page) => page.locator('section.top').waitFor({ state: 'attached' })

/**
 * The first address starts the app, which takes longer on a busy machine than a test waits for its words. Once it shows a page it is asked
 * itself: an address that one sets can be lost to that of a page just shown.
 */
async function open(page: Page, address: string) {
  const starts = !address.startsWith('/#/') || page.url() === 'about:blank'
  if (starts) await page.goto(address)
  if (address === 'about:blank') return
  await rest(page)
  if (!starts) await page.evaluate(`phone.uni.navigateTo({ url: ${JSON.stringify(address.slice(2))} })`)
}

/** As in the browser, the page before is there then; one that asks first stays. */
async function goBack(page: Page) {
  await rest(page)
  const here = page.url()
  await page.evaluate('phone.key.fire("backbutton")')
  await page.waitForURL(({ href }) => href !== here, { timeout: 500 }).catch(() => {})
  await rest(page)
}

/** The phone as a page of the web edition: journeys find their texts on its screen, its pages by their routes, and "back" is its key. */
export const webPage = (page: Page): Page =>
  new Proxy(page, {
    get(_, name: keyof Page) {
      if (name === 'goBack') return () => goBack(page)
      if (name === 'goto') return (address: string) => open(page, address)
      const found = Reflect.get(page, name, page) as unknown
      if (typeof found !== 'function') return found
      if (!finders.includes(String(name))) return found.bind(page) as unknown
      return (what: string, ...more: never[]) => {
        if (around[what]) return page.locator(around[what])
        const [, route] = /^uni-page(\[.+\])$/.exec(what) ?? []
        if (route) return page.frameLocator(`section.shown${route} > iframe`).locator('body')
        return page.frameLocator('section.top > iframe')[name as 'getByText'](drawn[what] ?? what, ...more)
      }
    },
  })
