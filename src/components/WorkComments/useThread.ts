import { computed, ref } from 'vue'
import type { WorkComment } from '@/api/works'
import type { ApiResponse, PageResult } from '@/utils/request'
import { useBusy } from '@/utils/useBusy'

export type Load = (page: number, limit: number) => Promise<ApiResponse<PageResult<WorkComment>>>

/** The comment just posted: the last one, as the backend lists the oldest first. `known` is how many there were when one last looked. */
export async function lastRow(load: Load, known: number, limit: number) {
  const guess = Math.floor(known / limit) + 1
  const answer = await load(guess, limit)
  if (answer.code !== 200) return
  const last = Math.ceil((answer.data?.total ?? 0) / limit) || 1
  return (last === guess ? answer : await load(last, limit)).data?.data?.at(-1)
}

const LIMIT = 3

/** The replies under a comment, three at a time. */
export function useThread(comment: WorkComment, load: Load) {
  const replies = ref<WorkComment[]>([])
  const total = ref(comment.childNum ?? 0)
  const state = ref<'new' | 'open' | 'folded'>('new')
  const { run } = useBusy()
  let page = 1

  const open = computed(() => state.value === 'open')
  const shown = computed(() => replies.value.length)
  return {
    replies,
    total,
    state,
    hasMore: computed(() => open.value && total.value > LIMIT && total.value > shown.value),
    canFold: computed(() => open.value && shown.value > (total.value > LIMIT ? LIMIT : 0)),
    canOpen: computed(() => !open.value && total.value > 0),
    fold() {
      state.value = 'folded'
    },
    /** Shows what a fold has hidden, or the next replies. */
    more: () =>
      run(async () => {
        if (state.value === 'folded') return void (state.value = 'open')
        const { code, data } = await load(page, LIMIT)
        if (code !== 200) return
        page++
        replies.value = [...new Map([...replies.value, ...data.data].map(reply => [String(reply.id), reply])).values()]
        total.value = data.total
        state.value = 'open'
      }),
    /** Puts the reply that was just posted on top. */
    async addPosted() {
      const reply = await lastRow(load, total.value, LIMIT)
      total.value++
      if (!reply) return
      replies.value.unshift(reply)
      if (state.value === 'folded' || shown.value === total.value) state.value = 'open'
      return reply
    },
  }
}
export type Thread = ReturnType<typeof useThread>
