import { env } from '@/env'
import { openPage, pageUrl } from '@/utils/pages/page'

/** From a studio's tab bar to that tab of the home shell. */
export function toShell(index: number) {
  uni.setStorageSync('lookForPainter', 1)
  uni.navigateTo({
    url: pageUrl('/pages_first_one/AllHomeIndex/AllHomeIndex', { index }),
    fail: () => uni.redirectTo({ url: pageUrl('/pages_first_one/AllHomeIndex/AllHomeIndex', { index: 0 }) }),
  })
}

/** The board with the works in the making. `tabCurrent`: 1 word art, 2 videos. */
export const openBoard = (tabCurrent?: number) =>
  openPage(pageUrl('/pages_draw/pages_drawIndex/pages_drawIndex', { index: 3, tabCurrent }))

export const readTerms = (document: 'AIagreement' | 'agreement2D' | 'potentialAI') =>
  openPage(pageUrl('/pages_adhibition/agreement/agreement', { url: `${env.OFFICE_URL}/${document}` }))
