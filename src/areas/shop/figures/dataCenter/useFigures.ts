import { ref, shallowRef, type Ref } from 'vue'
import { onLogin } from '@/services/session/signals'
import type { ApiResponse } from '@/utils/calls/request'
import { trackLatestRequest } from '@/utils/state/trackLatestRequest'

/**
 * Loads figures for a choice, such as a period. The old figures stay until the new ones have loaded. When loading fails, the old figures
 * stay only if the user hasn't changed the choice. Otherwise `state` becomes "failed".
 */
export function useFigures<Data, Choice = undefined>(
  load: (choice: Choice) => Promise<ApiResponse<Data>>,
  initialChoice: NoInfer<Choice>,
) {
  const choice = ref<unknown>(initialChoice) as Ref<Choice>
  const figures = ref() as Ref<Data | undefined>
  const state = ref<'loading' | 'ready' | 'failed'>('loading')
  const failure = shallowRef<unknown>()
  let loadedKey: string | undefined
  const startRequest = trackLatestRequest()

  async function choose(next: Choice) {
    const isLatest = startRequest()
    const key = JSON.stringify(next ?? null)
    choice.value = next
    state.value = 'loading'
    const answer = await load(next).catch((reason: unknown) => void (failure.value = reason))
    if (!isLatest()) return
    if (answer) failure.value = answer
    if (answer?.code === 200) {
      figures.value = answer.data
      loadedKey = key
    }
    state.value = loadedKey === key ? 'ready' : 'failed'
    return answer
  }
  const reload = () => choose(choice.value)
  reload()
  onLogin(reload)
  return { choice, figures, state, failure, choose, reload }
}
