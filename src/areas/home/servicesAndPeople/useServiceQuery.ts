import { computed, ref } from 'vue'
import type { ServiceListQuery } from '@/api/home/home'
import type { ScreenCondition } from '@/components/filters/FilterSheet.vue'
import { useStore } from '@/store'
import { SortDirection, useSort } from '@/components/filters/useSort'

type Range = Pick<ServiceListQuery, 'latitude' | 'longitude' | 'searchScope'>
const Sort = { overall: 0, price: 1, newest: 2, bestSelling: 3 }
const SORTS = [
  { id: Sort.overall, label: '综合' },
  { id: Sort.price, label: '价格' },
  { id: Sort.newest, label: '新发布' },
  { id: Sort.bestSelling, label: '热卖' },
]

/** The query for a list of services: sort key, filter, distance, the chosen city and a category. */
export function useServiceQuery(categoryId: () => string | number | undefined) {
  const store = useStore()
  const sort = useSort(SORTS, Sort.price)
  const condition = ref<Partial<ScreenCondition>>({})
  const range = ref<{ item: Range; name: string }>({ item: {}, name: '附近' })

  const query = computed((): Omit<ServiceListQuery, 'page' | 'limit'> => {
    const city = store.positioningCity.code
    return {
      ...condition.value,
      ...(city && { ...range.value.item, city }), // without a chosen city, the page doesn't show the choice of a distance, so the distance must not limit the list
      ...(sort.active.value === Sort.price && {
        sidx: 'price',
        order: sort.direction.value === SortDirection.up ? 'asc' : 'desc',
      }),
      ...(sort.active.value === Sort.newest && { newlyReleasedProduct: true }),
      ...(sort.active.value === Sort.bestSelling && { hotProduct: true }),
      ...(categoryId() && { categoryId: categoryId() }),
    }
  })
  return { query, sort, condition, range }
}
