import { watch } from 'vue'
import { Behavior, type WorkBehavior, commonBehaviorSave } from '@/api/studio/wordArt'
import type { FeedWork } from '@/services/works/feedWork'
import { silent } from '@/utils/calls/request'
import { storedUser } from '@/utils/calls/token'

/** What a user looks at, for how long and to which picture, so that the platform recommends better. Returns the function that records everything else he does. */
export function useWorkRecords(work: () => FeedWork | undefined, picture: () => number) {
  let since = 0
  /** The end of the work on screen is recorded. */
  let ended = false

  function record(type: number, worksId: string | number, more: Partial<WorkBehavior> = {}) {
    const { userId } = storedUser()
    if (userId) commonBehaviorSave({ type, userId, worksId, ...more }, silent).catch(() => {})
  }
  watch(
    () => work()?.id,
    (id, before) => {
      if (before !== undefined) {
        if (!ended) record(Behavior.end, before, { playEnd: false })
        record(Behavior.stay, before, { stayTime: Date.now() - since })
      }
      since = Date.now()
      ended = false
      if (id !== undefined) record(Behavior.view, id)
    },
    { immediate: true, flush: 'post' }, // when works come in above, the place of this one is right only after the list has been drawn
  )
  watch(picture, number => {
    const shown = work()
    if (ended || !number || number !== (shown?.pictures.length ?? 0) - 1) return
    ended = true
    record(Behavior.end, shown!.id, { playEnd: true })
  })
  return record
}
