import { ref, shallowRef, watch, type Ref } from 'vue'
import { type ContentItem, getContentById } from '@/api/essays/study'
import { onLogin } from '@/services/session/signals'
import { silent } from '@/utils/calls/request'
import { sameId } from '@/utils/text/id'
import type { ContentPageQuery } from './contentRoutes'

/** The contents feed, beginning with one piece. Each piece names the one before and the one after it, which are loaded ahead. */
export function useContentChain({ id = '', commonTopicId }: ContentPageQuery, current: Ref<number>) {
  const rows = ref<ContentItem[]>([])
  const state = ref<'loading' | 'ready' | 'failed'>('loading')
  /** The answer that refused the first piece, or what its call ended with. */
  const failure = shallowRef<unknown>()
  const load = async (id: ContentItem['id'], flags?: typeof silent) => {
    const answer = await getContentById({ id, commonTopicId }, flags).catch(
      (lost: unknown) => void (failure.value = lost),
    )
    if (answer?.code === 200 && answer.data) return answer.data
    if (answer) failure.value = answer
  }
  async function reload() {
    state.value = 'loading'
    const item = await load(id)
    rows.value = item ? [item] : []
    state.value = item ? 'ready' : 'failed'
  }

  onLogin(() => {
    if (state.value === 'failed') reload()
  })

  const asking = new Set<string>()
  async function extend(side: 'preId' | 'nextId') {
    const next = (side === 'preId' ? rows.value[0] : rows.value.at(-1))?.[side]
    if (!next || asking.has(side)) return
    asking.add(side)
    const item = await load(next, silent)
    asking.delete(side)
    // a piece that couldn't be loaded is asked for again with the next touch
    if (!item || rows.value.some(({ id }) => sameId(id, item.id))) return
    rows.value = side === 'preId' ? [item, ...rows.value] : [...rows.value, item]
  }
  function lookAhead() {
    if (current.value < 2) extend('preId')
    if (current.value > rows.value.length - 3) extend('nextId')
  }
  watch([current, () => rows.value.length], lookAhead)

  return { rows, state, failure, reload, more: reload, lookAhead }
}
