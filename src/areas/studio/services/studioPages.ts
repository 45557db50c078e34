import { SearchTab } from '@/api/home/search'
import { PaintType, type PaintWork } from '@/api/studio/painting'
import { workAgain } from '@/store/handovers'
import { officePage } from '@/services/pages/webViewer'
import { openHome, openPage, pageUrl, stillHere } from '@/utils/pages/page'
import { tell } from '@/utils/state/toast'

/** From a studio's tab bar to that tab of the home shell. */
export function toShell(index: number) {
  uni.navigateTo({
    url: pageUrl('/pages_first_one/AllHomeIndex/AllHomeIndex', { index }),
    fail: () => openHome(),
  })
}

/** People who draw, for whom a machine's picture is not enough. */
export const openPainters = () =>
  openPage(pageUrl('/pages_invoice/searchResult/searchResult', { keyWord: '画师', type: SearchTab.people }))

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

const terms = {
  AIagreement: 'AI创作服务协议',
  agreement2D: '二次元模型AI创作服务协议',
  potentialAI: '积分充值协议',
}
export const readTerms = (document: keyof typeof terms) => openPage(officePage(`/${document}`, terms[document]))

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
