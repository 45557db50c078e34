import { computed, ref } from 'vue'
import type { ServiceListQuery } from '@/api/home'
import type { ScreenCondition } from '@/components/filters/FilterSheet.vue'
import { useStore } from '@/store'
import { useSort } from '@/components/filters/useSort'

type Range = Pick<ServiceListQuery, 'latitude' | 'longitude' | 'searchScope'>
const SORTS = [
  { id: 0, label: '综合' },
  { id: 1, label: '价格' },
  { id: 2, label: '新发布' },
  { id: 3, label: '热卖' },
]

/** What a list of services is asked for: sort, filter, distance, the city of all lists and a category. */
export function useServiceQuery(categoryId: () => string | number | undefined) {
  const store = useStore()
  const sort = useSort(SORTS, 1)
  const condition = ref<Partial<ScreenCondition>>({})
  const range = ref<{ item: Range; name: string }>({ item: {}, name: '附近' })

  const query = computed((): Omit<ServiceListQuery, 'page' | 'limit'> => {
    const city = store.positioningCity.code
    return {
      ...condition.value,
      ...(city && { ...range.value.item, city }), // the distance can only be seen and changed while a city is chosen
      ...(sort.active.value === 1 && { sidx: 'price', order: sort.direction.value === 1 ? 'asc' : 'desc' }),
      ...(sort.active.value === 2 && { newlyReleasedProduct: true }),
      ...(sort.active.value === 3 && { hotProduct: true }),
      ...(categoryId() && { categoryId: categoryId() }),
    }
  })
  return { query, sort, condition, range }
}
