import { computed, ref, shallowRef, type Ref } from 'vue'
import { forEachUser } from '@/services/session/signals'
import type { ApiResponse } from '@/utils/calls/request'
import { storedUser } from '@/utils/calls/token'

/**
 * One record that a page shows; an answer without one says that it is `gone`. While it loads again, and when that fails, the former record stays, unless another
 * user is signed in. Late answers to former loads are dropped.
 * Once asked for, it loads again for another user and after a login.
 */
export function useRecord<Data>(load: () => Promise<ApiResponse<Data>>) {
  const record = ref() as Ref<Data | undefined>
  const state = ref<'loading' | 'ready' | 'failed'>('loading')
  const failure = shallowRef<unknown>()
  let turn = 0
  let reader: unknown
  const asked = forEachUser(() => reload())

  /** Gives the answer, or nothing when it is lost or no longer asked for. */
  async function reload() {
    const mine = ++turn
    const { userId } = storedUser()
    asked()
    if (reader && userId && userId !== reader) record.value = undefined
    if (!record.value) state.value = 'loading'
    let lost: unknown
    const answer = await (async () => load())().catch((reason: unknown) => void (lost = reason))
    if (mine !== turn) return
    if (answer?.code === 200 && answer.data) {
      record.value = answer.data
      reader = userId
    } else {
      asked(false)
      failure.value = answer || lost
      if (userId !== reader) record.value = undefined
    }
    state.value = record.value ? 'ready' : 'failed'
    return answer
  }
  /** Loads it after a change that was accepted, or may have been: the former record goes also when the new one cannot be loaded. */
  function renew() {
    record.value = undefined
    return reload()
  }
  return {
    record,
    state,
    /** The answer that refused, or what the call ended with. */
    failure,
    /** The platform has answered, and there is no such record: asking again does not help. */
    gone: computed(() => state.value === 'failed' && (failure.value as ApiResponse | undefined)?.code === 200),
    reload,
    renew,
  }
}
export type Loaded = Pick<ReturnType<typeof useRecord>, 'state'> & {
  reload: () => Promise<unknown>
  /** Why it could not be loaded: a visitor is offered the login by it. */
  failure: Ref<unknown>
  gone?: Ref<boolean>
}
