import { onShow } from '@dcloudio/uni-app'
import { openPage, rememberCurrentPage } from '@/utils/pages/page'

/**
 * For a long action that ends with opening another page. Call the returned function when the action begins. It returns a function that
 * opens the page at the end: at once, or when the user comes back to this page. When he has closed this page, nothing opens.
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
