import { onBackPress } from '@dcloudio/uni-app'
import { confirm } from '@/utils/pages/confirm'

/** Asks before the user leaves changes to a stored record, by the arrow or by the phone's own button. New texts are rather kept by `keepDraft`. Gives what the arrow does. */
export function askToLeave(isChanged: () => boolean, leave: () => unknown) {
  async function back() {
    if (!isChanged() || (await confirm('修改还没有保存，确定离开吗？'))) leave()
  }
  onBackPress(({ from }) => {
    if (from === 'navigateBack' || !isChanged()) return false
    back()
    return true
  })
  return back
}
