import type { Routes } from '@/routes'
import { keepToast } from '@/utils/state/toast'
import { buildURL } from './buildURL'

interface PageStyle {
  enablePullDownRefresh?: boolean
  disableScroll?: boolean
  /** Pages draw their own bar; an embedded web page covers it and needs the runtime's. */
  navigationStyle?: 'default'
  /** The letters of the phone's status bar, over a page that is black up to its edge. */
  navigationBarTextStyle?: 'white'
}
interface Options<Query> {
  /** A query that shows the page in the full sandbox; its type is the page's query. */
  sample?: Query
  /** What the page before hands over, by its storage key: the sample needs it. */
  stored?: Record<string, object>
  style?: PageStyle
  /** The page begins once somebody is signed in, and anew for another user; a text says what the login is for. */
  login?: true | string
  /** Only administrators of the partner programme may see it. */
  admin?: true
  /** `false`: new messages do not show over it. */
  messages?: false
  /** What this address says to a page that several share. */
  props?: Record<string, string | number | boolean>
}
export interface Page<Query> extends Options<Query> {
  /** Where in the area it is drawn. */
  file: string
  title: string
}

/** One page of an area's routes.ts. A page with the prop `query` gets what its address says; it begins once that is known. */
export const page = <Query extends object = object>(
  file: string,
  title = '',
  options: Options<Query> = {},
): Page<Query> => ({ file, title, ...options })

/** A page that other pages lead to already and that shows `NotYet` until it is built; then it gets a title and a query of its own. */
export const later = (file: string) => page<Record<string, string | number | boolean | null | undefined>>(file)

export type RoutesOf<Pages> = {
  [P in keyof Pages & string as `/${P}`]: Pages[P] extends Page<infer Query> ? Query : never
}

/** The address of a page; a wrong route or query is a compile error. */
export function pageUrl<R extends keyof Routes & string>(
  route: R,
  ...[query]: Partial<Routes[R]> extends Routes[R] ? [query?: Routes[R]] : [query: Routes[R]]
) {
  return buildURL(route, query)
}

/** The page one sees: its route without a leading slash and without its query, and the address with both. */
export function topPage() {
  const page = getCurrentPages().at(-1) as { route?: string; $page?: { fullPath: string } } | undefined
  return { page, route: page?.route ?? '', fullPath: page?.$page?.fullPath ?? '' }
}

/** The pages that are just being opened, by their addresses. */
const opening = new Map<string, Promise<void>>()

/** Opens a page and ends when it is there, or cannot be opened. Two quick taps open it once. */
export function openPage(url: string) {
  const opened =
    opening.get(url) ??
    new Promise<void>(resolve => {
      uni.navigateTo({ url, complete: () => resolve() })
      setTimeout(resolve, 3000) // a page that never comes may be asked for again
    }).finally(() => opening.delete(url))
  opening.set(url, opened)
  return opened
}

/**
 * Opens the home shell in one of its tabs: 0 home, 1 apps, 3 discover, 4 the user's own. It takes the place of this page;
 * "alone" closes the pages below too, "above" leaves a way back.
 */
export function openHome(tab: 0 | 1 | 3 | 4 = 0, where?: 'alone' | 'above') {
  const url = pageUrl('/pages_first_one/AllHomeIndex/AllHomeIndex', { index: tab || undefined })
  if (where === 'above') openPage(url)
  else if (where === 'alone') uni.reLaunch({ url })
  else uni.redirectTo({ url })
}

/** From these pages the phone's back key leaves the app. */
const FIRST_PAGES = ['pages/index/index', 'pages_first_one/AllHomeIndex/AllHomeIndex']
/** Whether going back from this page opens the home shell, because no other page is open. */
export const leadsHome = () => getCurrentPages().length < 2 && !FIRST_PAGES.includes(topPage().route)

let leaving: unknown

/** A page that was opened over others has none below it after a reload: they are in the browser's history alone. */
function isReloaded() {
  // #ifdef H5
  return (history.state as { __type__?: string } | null)?.__type__ === 'navigateTo'
  // #endif
  // #ifndef H5
  return false
  // #endif
}

/** One page back; from the only page, the home shell. A second tap does not take the page below along. */
export function goBack() {
  const { page } = topPage()
  const isAlone = getCurrentPages().length < 2
  if (isAlone && !isReloaded()) return openHome()
  if (leaving === page) return
  leaving = page
  const end = () => {
    if (leaving === page) leaving = undefined
  }
  setTimeout(end, 1000)
  if (isAlone) history.go(-1)
  else uni.navigateBack({ success: keepToast, fail: end }) // a page with something unsaved may stay
}

/** Asked now, before a request: tells later whether the user is still on this page. */
export function stillHere() {
  const { page } = topPage()
  return () => topPage().page === page
}

/** Goes back once a toast has been read, unless the user has left by then. */
export const leaveAfter = (ms: number, isHere = stillHere()) =>
  void setTimeout(() => {
    if (isHere()) goBack()
  }, ms)
