import { onShow } from '@dcloudio/uni-app'
import { openPage, rememberCurrentPage } from '@/utils/pages/page'

/**
 * Opens a page with the result of a long action. Call the returned function when the action begins. That call returns a second function:
 * call it with the address of the result page when the action has ended. The page opens at once, or when the user comes back to this page.
 * When he has closed this page, nothing opens.
 */
export function useResultPage() {
  let waitingUrl = ''
  onShow(() => {
    if (waitingUrl) openPage(waitingUrl)
    waitingUrl = ''
  })
  return () => {
    const isHere = rememberCurrentPage()
    return async (url: string) => {
      if (isHere()) await openPage(url)
      else waitingUrl = url
    }
  }
}
