import { onShow } from '@dcloudio/uni-app'
import { openPage, stillHere } from '@/utils/pages/page'

/**
 * The page that a long action leads to. Asked when the action begins, `outcome()` gives what opens it at the end: at once,
 * or when the user comes back to this page; once he has left it for good, never.
 */
export function useOutcome() {
  let waiting = ''
  onShow(() => {
    if (waiting) openPage(waiting)
    waiting = ''
  })
  return () => {
    const here = stillHere()
    return async (url: string) => {
      if (here()) await openPage(url)
      else waiting = url
    }
  }
}
