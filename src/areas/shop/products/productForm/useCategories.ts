import { ref } from 'vue'
import { type ProductCategory, getChildrenType, getTopLevel } from '@/api/shop/product'
import { reportFault } from '@/utils/calls/reportFault'
import { accepted } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

/** The categories of services, on two levels. Each list is requested only once. Both functions reject when their list can't be loaded. */
export function useCategories() {
  const typeList = ref<ProductCategory[]>([])
  const children = new Map<Id, Promise<ProductCategory[]>>()

  async function getTopLevelFun() {
    if (typeList.value.length) return typeList.value
    const categories = await accepted(getTopLevel())
    return (typeList.value = categories ?? [])
  }
  function getChildren({ id, haveChild }: ProductCategory) {
    if (!haveChild) return Promise.resolve([])
    const request =
      children.get(id) ??
      getChildrenType({ parentId: id }).then(answer => {
        if (answer.code !== 200) throw answer
        return answer.data ?? []
      })
    children.set(id, request)
    request.catch(failure => {
      reportFault(failure)
      children.delete(id) // forgets a failed request, so that the next call requests the categories again
    })
    return request
  }
  return { typeList, getTopLevelFun, getChildren }
}
export type Categories = ReturnType<typeof useCategories>
