import { computed, ref } from 'vue'
import type { ModelTheme } from '@/api/studio/aiVideo'
import { usePagedList } from '@/components/pages/usePagedList'
import type { ApiResponse, PageQuery, PageResult } from '@/utils/calls/request'
import { sameId, type Id } from '@/utils/text/id'

/** In the data of a work that the user has created before, this id stands for the first AI model in the list. */
export const FIRST_AI_MODEL_ID = 0
/**
 * The AI models that can create a work with the given theme. The chosen model is kept as an id, so that the choice stays when the list
 * loads again.
 */
export function useAiModels(
  theme: () => Id,
  request: (query: PageQuery & { id: Id }) => Promise<ApiResponse<PageResult<ModelTheme>>>,
) {
  const model = ref<Id>()
  const list = usePagedList({
    key: ({ id }: ModelTheme) => id,
    limit: 11,
    query: theme,
    load: (page, limit, id) => request({ id, page, limit }),
  })
  const { rows, state } = list
  const has = (id: Id) => rows.value.some(row => sameId(row.id, id))

  /** The AI model of an earlier work that the user wants to create again. It is kept here until the list of AI models has loaded. */
  let pendingModel: Id | undefined

  /**
   * Loads the AI models and chooses one. `formerModel` is the model of an earlier work that the user wants to create again. It is chosen
   * even if the first page of the list doesn't contain it; if it no longer exists, none is chosen. Without `formerModel`, the present
   * choice stays if possible, otherwise `last` or the first model is chosen.
   */
  async function load(formerModel = pendingModel, last?: Id) {
    pendingModel = formerModel
    await list.reload()
    if (!rows.value.length) return // the request has failed, or a newer request has replaced it
    pendingModel = undefined
    if (formerModel !== undefined && Number(formerModel) !== FIRST_AI_MODEL_ID) {
      while (!has(formerModel) && state.value === 'ready') await list.more()
      model.value = has(formerModel) ? formerModel : undefined
    } else if (formerModel !== undefined) model.value = rows.value[0]?.id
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
