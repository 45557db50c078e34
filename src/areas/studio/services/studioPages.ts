import { SearchTab } from '@/api/home/search'
import { PaintType, type PaintWork } from '@/api/studio/painting'
import { workToRepeat } from '@/store/handovers'
import { agreementPageUrl } from '@/services/pages/webViewer'
import { openHome, openPage, pageUrl, rememberCurrentPage } from '@/utils/pages/page'
import { tellUser } from '@/utils/state/toast'

/** Opens a tab of the home shell, which is the app's main page. For the tab bar of a studio. */
export function openHomeShellTab(index: number) {
  uni.navigateTo({
    url: pageUrl('/pages_first_one/AllHomeIndex/AllHomeIndex', { index }),
    fail: () => openHome(),
  })
}

/** Searches for professional painters, for users who aren't satisfied with generated pictures. */
export const openPainterSearch = () =>
  openPage(pageUrl('/pages_invoice/searchResult/searchResult', { keyWord: '画师', type: SearchTab.people }))

/** Opens the board, which shows the user's works that are being generated. `tabCurrent` is the tab: 1 for word art, 2 for videos. */
export const openOwnWorksBoard = (tabCurrent?: number) =>
  openPage(pageUrl('/pages_draw/pages_drawIndex/pages_drawIndex', { index: 3, tabCurrent }))

/**
 * To be called before the request that creates a work is sent. Returns a function that opens the page with the user's works that are being
 * generated. If the user has left the current page meanwhile, that function only tells him where to find the new work.
 */
export function createOwnWorksBoardOpener(tabCurrent?: number) {
  const isHere = rememberCurrentPage()
  return async () => {
    if (isHere()) await openOwnWorksBoard(tabCurrent)
    else tellUser('作品生成中，可在“我的创作”中查看')
  }
}

const terms = {
  AIagreement: 'AI创作服务协议',
  agreement2D: '二次元模型AI创作服务协议',
  potentialAI: '积分充值协议',
}
export const openStudioTerms = (document: keyof typeof terms) =>
  openPage(agreementPageUrl(`/${document}`, terms[document]))

/** Returns the address of the form with which a work was created. The form will be filled in with the data of this work. */
export function getUrlToRepeatWork(
  { id, paintType, sceneSubjectId }: Pick<PaintWork, 'id' | 'paintType' | 'sceneSubjectId'>,
  isVideo: boolean,
) {
  workToRepeat.put({ id, paintType })
  const form = { id: sceneSubjectId, draw: true }
  if (isVideo) return pageUrl('/pages_video/addVideo/addVideo', form)
  if (!paintType || paintType === PaintType.painting) return pageUrl('/pages_draw/AIDraw/aiPaint/aiPaint', form)
  if (paintType === PaintType.blended) return pageUrl('/pages_draw/AIDraw/compositePicture')
  return pageUrl('/pages_AIfont/AIFont/aiPaint/aiPaint', { id: sceneSubjectId })
}
