import { last } from 'es-toolkit'
import { ref, shallowRef, watch, type Ref } from 'vue'
import { type StudyContentItem, getContentById } from '@/api/essays/study'
import { onLogin } from '@/services/session/signals'
import { inBackground } from '@/utils/calls/request'
import { sameId } from '@/utils/text/id'
import type { ContentPageQuery } from './contentRoutes'

/**
 * A feed of videos or sets of pictures. It begins with the item that has this `id`. Each item contains the ids of the items before and
 * after it, so that these can be loaded in advance.
 */
export function useContentFeed({ id = '', commonTopicId }: ContentPageQuery, current: Ref<number>) {
  const rows = ref<StudyContentItem[]>([])
  const state = ref<'loading' | 'ready' | 'failed'>('loading')
  /** Why the first video or set of pictures couldn't be loaded: the platform's answer, or the error. */
  const failure = shallowRef<unknown>()
  const load = async (id: StudyContentItem['id'], flags?: typeof inBackground) => {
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

  const sidesLoading = new Set<string>()
  async function extend(side: 'preId' | 'nextId') {
    const next = (side === 'preId' ? rows.value[0] : last(rows.value))?.[side]
    if (!next || sidesLoading.has(side)) return
    sidesLoading.add(side)
    const item = await load(next, inBackground)
    sidesLoading.delete(side)
    // if the item couldn't be loaded, the next touch requests it again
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
