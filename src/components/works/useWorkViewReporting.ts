import { watch } from 'vue'
import { UserActionType, type UserActionReport, commonBehaviorSave } from '@/api/studio/wordArt'
import type { FeedWork } from '@/services/works/feedWork'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { inBackground } from '@/utils/calls/request'
import { storedUser } from '@/utils/calls/token'

/**
 * Reports to the platform which works the user looks at, how long, and whether he reaches the last picture. With this, the platform
 * recommends other works. Returns a function that reports the user's other actions.
 */
export function useWorkViewReporting(work: () => FeedWork | undefined, picture: () => number) {
  let since = 0
  /** Whether the platform was told that the user has reached the end of the current work. */
  let ended = false

  function record(type: number, worksId: string | number, more: Partial<UserActionReport> = {}) {
    const { userId } = storedUser()
    if (userId) commonBehaviorSave({ type, userId, worksId, ...more }, inBackground).catch(ignoreFailure)
  }
  watch(
    () => work()?.id,
    (id, before) => {
      if (before !== undefined) {
        if (!ended) record(UserActionType.end, before, { playEnd: false })
        record(UserActionType.stay, before, { stayTime: Date.now() - since })
      }
      since = Date.now()
      ended = false
      if (id !== undefined) record(UserActionType.view, id)
    },
    { immediate: true, flush: 'post' }, // `post`: when works are added above the current one, its index is only right once the list is drawn
  )
  watch(picture, number => {
    const shown = work()
    if (ended || !number || number !== (shown?.pictures.length ?? 0) - 1) return
    ended = true
    record(UserActionType.end, shown!.id, { playEnd: true })
  })
  return record
}
