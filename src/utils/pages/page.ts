import { last } from 'es-toolkit'
import type { Routes } from '@/routes'
import { reportFault } from '@/utils/calls/reportFault'
import { repeatToast } from '@/utils/state/toast'
import { screenChangeCount, sentRequestCount } from '@/utils/state/useBusy'
import { buildURL } from './buildURL'

interface PageStyle {
  enablePullDownRefresh?: boolean
  disableScroll?: boolean
  /**
   * Set for a page with an embedded web page, which would cover the bar that pages draw themselves. So such a page needs the runtime's
   * navigation bar.
   */
  navigationStyle?: 'default'
  /** The colour of the time and the battery in the phone's status bar, for a page that is black up to the upper edge. */
  navigationBarTextStyle?: 'white'
}
interface Options<Query> {
  /** A sample query, with which the page shows data of the sandbox. Its type is also the type of the page's query. */
  sample?: Query
  /**
   * The records that the previous page normally stores for this page, by their storage keys. They must be stored before the page is opened
   * with `sample`.
   */
  stored?: Record<string, object>
  style?: PageStyle
  /** Only signed-in users can use the page. If `login` is a text, it tells a visitor why he has to log in. */
  login?: true | string
  /** Only administrators of the partner programme can use the page. */
  admin?: true
  /**
   * The page is opened with data of one user. Every page starts again when another user signs in, but this one would show him the same
   * data, so he can't see it. If only some addresses of the page contain such data, `ofUser` is the name of the field in their query.
   */
  ofUser?: true | (keyof Query & string)
  /** The page signs users in. It stays as it is when another user signs in, because he has done so on this page. */
  signsIn?: true
  /** `false` hides the banner for new messages on this page. */
  messages?: false
  /** Props for the component. They are needed when several addresses open the same component with different contents. */
  props?: Record<string, string | number | boolean>
}
export interface Page<Query> extends Options<Query> {
  /** The path of the component, relative to the folder of its area, such as `src/areas/card`. */
  file: string
  title: string
}

/** Declares a page in the `routes.ts` of an area. A component with the prop `query` gets the query of the address. */
export const page = <Query extends object = object>(
  file: string,
  title = '',
  options: Options<Query> = {},
): Page<Query> => ({ file, title, ...options })

/** Declares a page that isn't built yet, although other pages open it already. It shows `NotYet`. */
export const unbuiltPage = (file: string) => page<Record<string, string | number | boolean | null | undefined>>(file)

export type RoutesOf<Pages> = {
  [P in keyof Pages & string as `/${P}`]: Pages[P] extends Page<infer Query> ? Query : never
}

/** Returns the address of a page. A wrong route or query is a compile error. */
export function pageUrl<R extends keyof Routes & string>(
  route: R,
  ...[query]: Partial<Routes[R]> extends Routes[R] ? [query?: Routes[R]] : [query: Routes[R]]
) {
  return buildURL(route, query)
}

interface OpenPage {
  route?: string
  $page?: { id: number; fullPath: string; statusBarStyle?: string }
}
/** Returns the page on the screen. `route` has no slash at the beginning and no query; `fullPath` has both. */
export function currentPage() {
  const page = last(getCurrentPages()) as OpenPage | undefined
  return { page, route: page?.route ?? '', fullPath: page?.$page?.fullPath ?? '' }
}
/** Returns the route of the page to which going back leads, without a slash at the beginning. It is '' if no other page is open. */
export function previousRoute() {
  const pages = getCurrentPages()
  return pages[pages.length - 2]?.route ?? ''
}

/** The pages that are opening at this moment, by their addresses. */
const opening = new Map<string, Promise<void>>()

/**
 * Opens a page. Resolves when the page is open or can't be opened. If the user taps again meanwhile, the page still opens only once.
 */
export function openPage(url: string) {
  sentRequestCount.value++ // `PageLayer` then ignores the second tap of a double tap
  const opened =
    opening.get(url) ??
    new Promise<void>(resolve => {
      uni.navigateTo({ url, complete: () => resolve() })
      setTimeout(resolve, 3000) // allows another try after this time, in case the page never opens
    }).finally(() => opening.delete(url))
  opening.set(url, opened)
  return opened
}

/**
 * Opens the app's main page in one of its tabs: 0 home, 1 apps, 3 discover, 4 the user's own. It replaces the current page. "alone" also
 * closes the pages below. "above" leaves the current page open, so that the user can go back to it.
 */
export function openHome(tab: 0 | 1 | 3 | 4 = 0, where?: 'alone' | 'above') {
  const url = pageUrl('/pages_first_one/AllHomeIndex/AllHomeIndex', { index: tab || undefined })
  if (where === 'above') openPage(url)
  else if (where === 'alone') uni.reLaunch({ url })
  else uni.redirectTo({ url })
}

/** The pages from which the phone's back key leaves the app. */
const FIRST_PAGES = ['pages/index/index', 'pages_first_one/AllHomeIndex/AllHomeIndex']
/** Whether going back from this page opens the app's main page, because no other page is open. */
export const backOpensHome = () => getCurrentPages().length < 2 && !FIRST_PAGES.includes(currentPage().route)

let leavingPage: unknown

/** Whether the browser has reloaded this page while other pages were open below it. Those pages are now only in the browser's history. */
function isReloaded() {
  // #ifdef H5
  return (history.state as { __type__?: string } | null)?.__type__ === 'navigateTo'
  // #endif
  // #ifndef H5
  return false
  // #endif
}

/**
 * Goes back by one page. If no other page is open, it opens the app's main page. If it is called twice for a page, such as by a timer and
 * by the user, it doesn't close the page below as well.
 */
export function goBack() {
  const { page } = currentPage()
  const isAlone = getCurrentPages().length < 2
  if (isAlone && !isReloaded()) return openHome()
  if (leavingPage === page) return
  leavingPage = page
  const allowNext = () => {
    if (leavingPage === page) leavingPage = undefined
  }
  setTimeout(allowNext, 1000)
  screenChangeCount.value++ // `PageLayer` then ignores taps on the page while it is closing
  if (isAlone) history.go(-1)
  // If the runtime refuses to go back, `allowNext` lets the user try again at once.
  else uni.navigateBack({ success: repeatToast, fail: allowNext })
}

/**
 * Call this before a request. It returns a function that tells whether the user is still on the same page. As soon as he goes back, it
 * returns false, although a slow browser still shows the page.
 */
export function rememberCurrentPage() {
  const { page } = currentPage()
  return () => currentPage().page === page && (!page || page !== leavingPage)
}

/**
 * Waits for what an action has to know before it orders, charges, asks or opens something: `await whileHere(loadPrice())`. If the user has
 * left the page meanwhile, the whole action ends without a message, because it rejects with "cancel", which `run` doesn't show.
 */
export async function whileHere<Result>(loading: Result | Promise<Result>) {
  const isHere = rememberCurrentPage()
  await Promise.resolve(loading).catch(reportFault)
  if (!isHere()) throw new Error('cancel')
  return loading
}

/** Goes back when the user has had `ms` to read a toast, unless he has left the page by then. */
export const goBackAfter = (ms: number, isHere = rememberCurrentPage()) =>
  void setTimeout(() => {
    if (isHere()) goBack()
  }, ms)
