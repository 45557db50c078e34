import { ref, shallowRef, type Ref } from 'vue'
import { onLogin } from '@/services/session/signals'
import type { ApiResponse } from '@/utils/calls/request'

/** Loads figures for a choice, such as a period. The former figures stay until the new ones are there, and go when these cannot be loaded. */
export function useFigures<Data, Choice = undefined>(
  load: (choice: Choice) => Promise<ApiResponse<Data>>,
  first: NoInfer<Choice>,
) {
  const choice = ref<unknown>(first) as Ref<Choice>
  const figures = ref() as Ref<Data | undefined>
  const state = ref<'loading' | 'ready' | 'failed'>('loading')
  const failure = shallowRef<unknown>()
  let shown: string | undefined
  let turn = 0

  async function choose(next: Choice) {
    const mine = ++turn
    const key = JSON.stringify(next ?? null)
    choice.value = next
    state.value = 'loading'
    const answer = await load(next).catch((lost: unknown) => void (failure.value = lost))
    if (mine !== turn) return
    if (answer) failure.value = answer
    if (answer?.code === 200) {
      figures.value = answer.data
      shown = key
    }
    state.value = shown === key ? 'ready' : 'failed'
    return answer
  }
  const reload = () => choose(choice.value)
  reload()
  onLogin(reload)
  return { choice, figures, state, failure, choose, reload }
}
