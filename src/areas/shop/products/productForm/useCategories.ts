import { ref } from 'vue'
import { type ProductCategory, getChildrenType, getTopLevel } from '@/api/shop/product'
import type { Id } from '@/utils/text/id'

/** The categories of services: the top level, and what stands below each, asked for once. Both reject with why they cannot be had. */
export function useCategories() {
  const typeList = ref<ProductCategory[]>([])
  const below = new Map<Id, Promise<ProductCategory[]>>()

  async function getTopLevelFun() {
    if (typeList.value.length) return typeList.value
    const answer = await getTopLevel()
    if (answer.code !== 200) throw answer
    return (typeList.value = answer.data ?? [])
  }
  function getChildren({ id, haveChild }: ProductCategory) {
    if (!haveChild) return Promise.resolve([])
    const asked =
      below.get(id) ??
      getChildrenType({ parentId: id }).then(answer => {
        if (answer.code !== 200) throw answer
        return answer.data ?? []
      })
    below.set(id, asked)
    asked.catch(() => below.delete(id)) // to be asked for again
    return asked
  }
  return { typeList, getTopLevelFun, getChildren }
}
export type Categories = ReturnType<typeof useCategories>
