import { env } from '@/env'
import { openHome, openPage, pageUrl, stillHere } from '@/utils/pages/page'
import { tell } from '@/utils/state/useBusy'

/** From a studio's tab bar to that tab of the home shell. */
export function toShell(index: number) {
  uni.setStorageSync('lookForPainter', 1)
  uni.navigateTo({
    url: pageUrl('/pages_first_one/AllHomeIndex/AllHomeIndex', { index }),
    fail: () => openHome(),
  })
}

/** The board with the works in the making. `tabCurrent`: 1 word art, 2 videos. */
export const openBoard = (tabCurrent?: number) =>
  openPage(pageUrl('/pages_draw/pages_drawIndex/pages_drawIndex', { index: 3, tabCurrent }))

/** Asked when a work is ordered: shows it on the board once it is being made. Who has gone on meanwhile is told instead. */
export function boardAfter(tabCurrent?: number) {
  const isHere = stillHere()
  return async () => {
    if (isHere()) await openBoard(tabCurrent)
    else tell('作品生成中，可在“我的创作”中查看')
  }
}

export const readTerms = (document: 'AIagreement' | 'agreement2D' | 'potentialAI') =>
  openPage(pageUrl('/pages_adhibition/agreement/agreement', { url: `${env.OFFICE_URL}/${document}` }))
