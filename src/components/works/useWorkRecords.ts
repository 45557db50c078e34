import { watch } from 'vue'
import { commonBehaviorSave, type WorkBehavior } from '@/api/wordArt'
import type { FeedWork } from '@/services/works/feedWork'
import { silent } from '@/utils/calls/request'
import { storedUser } from '@/utils/calls/token'

/** What a user looks at, for how long and to which picture, so that the platform recommends better. Gives the function for all else that he does. */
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
        if (!ended) record(11, before, { playEnd: false })
        record(9, before, { stayTime: Date.now() - since })
      }
      since = Date.now()
      ended = false
      if (id !== undefined) record(10, id)
    },
    { immediate: true, flush: 'post' }, // a work that comes in above moves the place of this one
  )
  watch(picture, number => {
    const shown = work()
    if (ended || !number || number !== (shown?.pictures.length ?? 0) - 1) return
    ended = true
    record(11, shown!.id, { playEnd: true })
  })
  return record
}
