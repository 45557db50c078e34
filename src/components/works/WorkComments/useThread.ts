import { computed, reactive, ref } from 'vue'
import type { WorkComment } from '@/api/works/works'
import type { ApiResponse, PageResult } from '@/utils/calls/request'
import { useBusy } from '@/utils/state/useBusy'
import { storedUser } from '@/utils/calls/token'
import { sameId, type Id } from '@/utils/text/id'

export type Load = (page: number, limit: number) => Promise<ApiResponse<PageResult<WorkComment>>>

const OWN = 'own'
/** A comment that the platform has taken and not listed yet. */
export const isNew = ({ id }: WorkComment) => String(id).startsWith(OWN)
/** Not every service tells who wrote a comment. */
export const isSame = (listed: { content: string; userId?: Id }, sent: Pick<WorkComment, 'content' | 'userId'>) =>
  listed.content === sent.content && (!listed.userId || sameId(listed.userId, sent.userId))
/** How many of these comments the user has written with this text: for `addOnce`. */
export const countOwn = (comments: { content: string; userId?: Id }[], content: string) =>
  comments.filter(comment => isSame(comment, { content, userId: storedUser().userId ?? '' })).length
/** A listed comment takes the place of the new one. */
export const withoutEchoes = (rows: WorkComment[]) =>
  rows.filter(row => !isNew(row) || !rows.some(other => !isNew(other) && isSame(other, row)))

/** Loads the newest comments, which come last. `known` is how many there were before. */
export async function lastPage(load: Load, known: number, limit: number) {
  const guess = Math.floor(known / limit) + 1
  const answer = await load(guess, limit)
  const last = Math.ceil((answer.data?.total ?? 0) / limit) || 1
  return last === guess ? answer : load(last, limit)
}
/** The comment just posted, as the platform lists it. */
export async function findPosted(load: Load, known: number, limit: number, sent: WorkComment) {
  const answer = await lastPage(load, known, limit).catch(() => undefined)
  return answer?.data?.data?.findLast(row => isSame(row, sent)) ?? { ...sent, id: `${OWN}${Date.now()}` }
}

/** A thread that shows no more than these, and has others, is short enough to stay open. */
const FEW = 3

/** The replies under a comment, `limit` at a time. They are kept in the comment: its row is drawn anew each time the comments open. */
export function useThread(comment: WorkComment, load: Load, limit = 3) {
  const root = reactive(comment)
  const replies = computed(() => withoutEchoes(root.childList ?? []))
  const total = computed(() => root.childNum ?? 0)
  const state = ref<'new' | 'open' | 'folded'>(replies.value.length ? 'open' : 'new')
  const { run } = useBusy()
  let page = Math.floor(replies.value.length / limit) + 1

  const open = computed(() => state.value === 'open')
  const shown = computed(() => replies.value.length)
  return {
    replies,
    total,
    state,
    hasMore: computed(() => open.value && total.value > shown.value),
    canFold: computed(() => open.value && shown.value > (total.value > FEW ? FEW : 0)),
    canOpen: computed(() => !open.value && total.value > 0),
    fold() {
      state.value = 'folded'
    },
    /** Shows what a fold has hidden, or the next replies. */
    more: () =>
      run(async () => {
        if (state.value === 'folded') return void (state.value = 'open')
        const answer = await load(page, limit)
        if (answer.code !== 200) throw answer
        page++
        const next = answer.data?.data ?? []
        const rows = [...(root.childList ?? []), ...next]
        root.childList = [...new Map(rows.map(reply => [String(reply.id), reply])).values()]
        root.childNum = next.length ? (answer.data?.total ?? 0) : shown.value // some that are counted may be gone
        state.value = 'open'
      }),
    /** Puts the reply that was just posted on top. */
    async addPosted(sent: WorkComment) {
      const reply = await findPosted(load, total.value, limit, sent)
      root.childNum = total.value + 1
      root.childList = [reply, ...(root.childList ?? [])]
      if (state.value === 'folded' || shown.value === total.value) state.value = 'open'
      return reply
    },
  }
}
export type Thread = ReturnType<typeof useThread>
