import { computed, ref, shallowRef, type Ref } from 'vue'
import { reloadAfterLogin } from '@/services/session/signals'
import { reportFault } from '@/utils/calls/reportFault'
import { isAnswerLost, type ApiResponse } from '@/utils/calls/request'
import { storedUser } from '@/utils/calls/token'
import { trackLatestRequest } from '@/utils/state/trackLatestRequest'
import { reloadAfterChanges, shownFailures } from './reloadAfterChanges'

/**
 * Loads one record for a page. The page calls `reload()` to load it, also the first time. The previous record stays on the screen while the
 * record loads again, and when loading fails. The record loads again by itself when a visitor signs in, and when a request has changed what
 * it shows.
 */
export function useRecord<Data>(load: () => Promise<ApiResponse<Data>>) {
  const record = ref() as Ref<Data | undefined>
  const state = ref<'loading' | 'ready' | 'failed'>('loading')
  const failure = shallowRef<unknown>()
  const startRequest = trackLatestRequest()
  const userLoad = reloadAfterLogin(() => reload())
  const send = reloadAfterChanges(reload, () => {
    const reason = failure.value as Partial<ApiResponse> | undefined
    const mayBeOver = !!reason && (isAnswerLost(reason) || reason.code === 500) // 500: a fault of the platform, not a refusal
    return state.value === 'failed' && mayBeOver && !shownFailures.has(reason)
  })
  let recordUser: unknown // the id of the user whose record is shown
  let loadedRecord: Data | undefined // a record with which the page has replaced this one isn't outdated

  /**
   * Loads the record and returns the answer. Returns undefined when there was no answer, or when a newer request has replaced this one.
   *
   * @param hasChanged Whether the shown record is outdated. If loading fails then, it is removed from the screen.
   */
  async function reload(hasChanged = false) {
    const isLatest = startRequest()
    const { userId } = storedUser()
    userLoad.started()
    if (!record.value) state.value = 'loading'
    let error: unknown
    const request = async () => send(load)
    /** An outdated record disappears when it can't be loaded again. So when an answer is lost, the record is requested once more. */
    const tryAgain = (reason: unknown) => (hasChanged && isLatest() ? request() : Promise.reject(reason))
    const answer = await request()
      .catch(tryAgain)
      .catch((reason: unknown) => void (error = reason))
    reportFault(error)
    if (!isLatest()) return
    if (answer?.code === 200 && answer.data) {
      record.value = answer.data
      loadedRecord = record.value
      recordUser = userId
    } else {
      userLoad.failed()
      failure.value = answer || error
      if (hasChanged || userId !== recordUser) record.value = undefined
    }
    state.value = record.value ? 'ready' : 'failed'
    return answer
  }

  /**
   * Loads the record again, but removes the previous one from the screen at once. For use after a change, when the previous record may be
   * outdated.
   */
  function renew() {
    record.value = undefined
    return reload()
  }

  return {
    record,
    state,
    /** The platform's answer when it has refused the request, or the error when the connection was lost. */
    failure,
    /** Whether the platform has answered that there is no such record. Then trying again is useless. */
    gone: computed(() => state.value === 'failed' && (failure.value as ApiResponse | undefined)?.code === 200),
    reload: () => reload(send.hasChanged() && record.value === loadedRecord),
    renew,
    /** To be called right after a request of the user, when the record shows its result already. Otherwise, it would load again by itself. */
    keepRecord: () => send(() => {}),
  }
}

/** The loading state of a record, for the prop `of` of `PageFrame` and `Loading`. */
export type LoadingState = Pick<ReturnType<typeof useRecord>, 'state'> & {
  reload: () => Promise<unknown>
  /** Why loading failed. When the reason is a missing login, the page offers to sign in. */
  failure: Ref<unknown>
  gone?: Ref<boolean>
}
