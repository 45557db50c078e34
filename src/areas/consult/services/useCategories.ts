import { computed } from 'vue'
import { consultCategoryMore, type ConsultCategory } from '@/api/consult'
import { inBackground } from '@/utils/calls/request'
import { useRecord } from '@/services/pages/useRecord'
import { sameId } from '@/utils/text/id'

export interface CategoryGroup {
  /** The title of a group of categories. The first group has none. */
  title?: string
  categories: ConsultCategory[]
}

/** Loads the categories of consultations. `find` returns the category with the given id. */
export function useCategories() {
  const loaded = useRecord(() => consultCategoryMore(undefined, inBackground))
  const groups = computed((): CategoryGroup[] =>
    [
      { categories: loaded.record.value?.dataList ?? [] },
      ...(loaded.record.value?.classifyVOList ?? []).map(({ classifyTitle, dataList }) => ({
        title: classifyTitle,
        categories: dataList ?? [],
      })),
    ].filter(({ categories }) => categories.length),
  )
  const find = (id: string | number) =>
    groups.value.flatMap(({ categories }) => categories).find(category => sameId(category.id, id))
  loaded.reload()
  return { ...loaded, groups, find }
}
