import { confirm } from '@/utils/pages/confirm'
import { goBack } from '@/utils/pages/page'

/** Asks before the user leaves changes to a stored record: for the `back` of a page. New texts are rather kept by `keepDraft`. */
export const askToLeave =
  (isChanged: () => boolean, leave: () => unknown = goBack) =>
  async () => {
    if (!isChanged() || (await confirm('修改还没有保存，确定离开吗？'))) leave()
  }
