import { closeStartPicture, waitUntilPageIsDrawn } from '@/platform/system'
import { currentPage } from '@/utils/pages/page'

let isMainPageShown = false
let reportMainPage = () => {}
/**
 * Resolves when the user sees a page of the app, after he has accepted the agreements. To be awaited before the app opens another page by
 * itself, because the runtime loses such a page while the first one is still opening.
 */
export const mainPageShown = new Promise<void>(resolve => {
  reportMainPage = resolve
})

/** To be called by each page when it is ready. The first page closes the picture that a phone shows during the start. */
export async function handlePageReady() {
  if (isMainPageShown) return
  await waitUntilPageIsDrawn()
  closeStartPicture()
  if (currentPage().route === 'pages/index/index') return // the page with the agreements
  isMainPageShown = true
  reportMainPage()
}
