import { confirm } from '@/utils/pages/confirm'
import { goBack } from '@/utils/pages/page'

/** What the arrow of a page does that holds changes to something stored: it asks before they are lost. What is new is rather kept by `keepDraft`. */
export const askToLeave =
  (isChanged: () => boolean, leave: () => unknown = goBack) =>
  async () => {
    if (!isChanged() || (await confirm('修改还没有保存，确定离开吗？'))) leave()
  }
