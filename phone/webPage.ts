import type { Page } from '@playwright/test'

const finders = ['locator', 'getByText', 'getByRole', 'getByPlaceholder', 'getByLabel']
/**
 * Left: selectors that the tests use in the web edition. Right: the selectors of the same elements on the simulated phone. These elements
 * lie outside the page's own document.
 */
const selectorsOutsidePage: Record<string, string> = {
  'uni-page': 'section[data-page]',
  'uni-page-head': 'section.top > header',
  iframe: 'section.top > section > iframe',
}
/**
 * Selectors for elements inside the document of the page on the screen. Left: those of the web edition. Right: those of the simulated
 * phone.
 */
const selectorsInPage: Record<string, string> = {
  'uni-page:visible': 'body',
  '.uni-modal__btn_primary': '[role=dialog] > button:last-of-type',
}

/** Waits until the phone has finished changing pages: before, no page reacts to taps. */
const waitForPage = (page: Page) => page.locator('section.top').waitFor({ state: 'attached' })

/**
 * Opens an address. The first call starts the app and waits for its first page, because on a busy machine the start takes longer than a
 * test waits for a text. Later calls open the page by `uni.navigateTo`. Changing the browser's address wouldn't be reliable, because a page
 * that has just appeared writes its own address there.
 */
async function open(page: Page, address: string) {
  const startsApp = !address.startsWith('/#/') || page.url() === 'about:blank'
  if (startsApp) await page.goto(address)
  if (address === 'about:blank') return
  await waitForPage(page)
  if (!startsApp) await page.evaluate(`phone.uni.navigateTo({ url: ${JSON.stringify(address.slice(2))} })`)
}

/**
 * Presses the back key, and waits until the previous page is on the screen. If the page asks a question first, the address stays the same,
 * and this function returns after half a second.
 */
async function goBack(page: Page) {
  await waitForPage(page)
  const urlBefore = page.url()
  await page.evaluate('phone.key.fire("backbutton")')
  await page.waitForURL(({ href }) => href !== urlBefore, { timeout: 500 }).catch(() => {})
  await waitForPage(page)
}

/**
 * Lets the browser tests of the web edition run on the simulated phone. The returned object finds texts on the phone's screen and pages by
 * their routes, and its `goBack` presses the phone's back key.
 */
export const wrapPhonePage = (page: Page): Page =>
  new Proxy(page, {
    get(_, name: keyof Page) {
      if (name === 'goBack') return () => goBack(page)
      if (name === 'goto') return (address: string) => open(page, address)
      const member = Reflect.get(page, name, page) as unknown
      if (typeof member !== 'function') return member
      if (!finders.includes(String(name))) return member.bind(page) as unknown
      return (selector: string, ...options: never[]) => {
        if (selectorsOutsidePage[selector]) return page.locator(selectorsOutsidePage[selector])
        const [, route] = /^uni-page(\[.+\])$/.exec(selector) ?? []
        if (route) return page.frameLocator(`section.shown${route} > iframe`).locator('body')
        return page
          .frameLocator('section.top > iframe')
          [name as 'getByText'](selectorsInPage[selector] ?? selector, ...options)
      }
    },
  })
