import { computed, ref } from 'vue'
import type { ModelTheme } from '@/api/studio/aiVideo'
import { usePagedList } from '@/components/pages/usePagedList'
import type { ApiResponse, PageQuery, PageResult } from '@/utils/calls/request'
import { sameId, type Id } from '@/utils/text/id'

/** The model themes of a theme. The choice is kept by id, whatever loads again; `FREE` stands for the first one. */
export const FREE = 0
export function useModels(
  theme: () => Id,
  ask: (query: PageQuery & { id: Id }) => Promise<ApiResponse<PageResult<ModelTheme>>>,
) {
  const model = ref<Id>()
  const list = usePagedList({
    key: ({ id }: ModelTheme) => id,
    limit: 11,
    query: theme,
    load: (page, limit, id) => ask({ id, page, limit }),
  })
  const { rows, state } = list
  const has = (id: Id) => rows.value.some(row => sameId(row.id, id))

  /** The model of a former work, until the list is there. */
  let sought: Id | undefined

  /** Loads the models and chooses one: `wanted`, that of a former work, which may be on a later page (when it is gone, none is chosen); without it `last`, else the first. */
  async function load(wanted = sought, last?: Id) {
    sought = wanted
    await list.reload()
    if (!rows.value.length) return // it failed, or another load has taken over
    sought = undefined
    if (wanted !== undefined && Number(wanted) !== FREE) {
      while (!has(wanted) && state.value === 'ready') await list.more()
      model.value = has(wanted) ? wanted : undefined
    } else if (wanted !== undefined) model.value = rows.value[0]?.id
    else if (model.value === undefined || !has(model.value))
      model.value = last !== undefined && has(last) ? last : rows.value[0]?.id
  }
  return {
    model,
    list,
    load,
    isFirst: computed(() => model.value !== undefined && sameId(rows.value[0]?.id, model.value)),
  }
}
