import { computed, ref } from 'vue'
import { type StorePackage, querySmStoreProduct } from '@/api/orders/order'
import { useRecord } from '@/services/pages/useRecord'
import { sameId } from '@/utils/text/id'

/**
 * The packages from which the user chooses one when he opens a shop of his own. The first package is chosen until he chooses another. With
 * `only`, the list contains only the package with this id.
 */
export function useShopPackages(only?: StorePackage['id']) {
  const packages = useRecord(async () => {
    const answer = await querySmStoreProduct()
    const all = answer.data?.[0]?.productSpecifications ?? []
    const data = only === undefined ? all : all.filter(({ id }) => sameId(id, only))
    // without a package there is nothing to choose from, which counts as a failure
    return { ...answer, code: data.length ? answer.code : undefined, data }
  })
  const openList = computed(() => packages.record.value ?? [])
  const picked = ref<StorePackage['id']>()
  const cardItem = computed(() => openList.value.find(({ id }) => id === picked.value) ?? openList.value[0])
  const cardId = computed({
    get: () => cardItem.value?.id,
    set(id) {
      picked.value = id
    },
  })
  return { packages, openList, cardId, cardItem }
}
