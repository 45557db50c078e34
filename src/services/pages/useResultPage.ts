import { onShow } from '@dcloudio/uni-app'
import { openPage, rememberCurrentPage } from '@/utils/pages/page'

/**
 * Opens a page with the result of a long action. Call the returned function when the action begins. That call returns a second function:
 * call it when the action has ended, with the address of the result page, or with a function that leaves this page in another way. The
 * result opens at once, or when the user comes back to this page. When he has closed this page, nothing opens.
 * @param onShown Called each time this page is shown and no result opens.
 */
export function useResultPage(onShown?: () => unknown) {
  let openWaiting: (() => unknown) | undefined
  onShow(() => {
    const action = openWaiting ?? onShown
    openWaiting = undefined
    action?.()
  })
  return () => {
    const isHere = rememberCurrentPage()
    return async (result: string | (() => unknown)) => {
      const open = typeof result === 'string' ? () => openPage(result) : result
      if (isHere()) await open()
      else openWaiting = open
    }
  }
}
