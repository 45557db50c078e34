import { env } from '@/env'
import { PaintType, type PaintWork } from '@/api/studio/painting'
import { workAgain } from '@/store/handovers'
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

/** To be called before a work is ordered. The function that it returns shows the work on the board, or, when the user has left the page by then, tells him where to find it. */
export function boardAfter(tabCurrent?: number) {
  const isHere = stillHere()
  return async () => {
    if (isHere()) await openBoard(tabCurrent)
    else tell('作品生成中，可在“我的创作”中查看')
  }
}

export const readTerms = (document: 'AIagreement' | 'agreement2D' | 'potentialAI') =>
  openPage(pageUrl('/pages_adhibition/agreement/agreement', { url: `${env.OFFICE_URL}/${document}` }))

/** Hands one of the user's works to the form that it was made in, and gives the form's address. */
export function againUrl(
  { id, paintType, sceneSubjectId }: Pick<PaintWork, 'id' | 'paintType' | 'sceneSubjectId'>,
  isVideo: boolean,
) {
  workAgain.put({ id, paintType })
  const form = { id: sceneSubjectId, draw: true }
  if (isVideo) return pageUrl('/pages_video/addVideo/addVideo', form)
  if (!paintType || paintType === PaintType.painting) return pageUrl('/pages_draw/AIDraw/aiPaint/aiPaint', form)
  if (paintType === PaintType.blended) return pageUrl('/pages_draw/AIDraw/compositePicture')
  return pageUrl('/pages_AIfont/AIFont/aiPaint/aiPaint', { id: sceneSubjectId })
}
