import { SortDirection } from '@/components/filters/useSort'
import { computed, reactive, ref } from 'vue'

const labels = { time_sort: '时间', authoritative: '权威性', hot: '热度' }
type SortField = keyof typeof labels

/** The sort keys of a list in the library. Each key first sorts in descending order, and remembers its direction. */
export function useSort(...fields: SortField[]) {
  const active = ref(fields[0]!)
  const isAscending = reactive<Partial<Record<SortField, boolean>>>({})
  return {
    active,
    keys: computed(() =>
      fields.map(id => ({ id, label: labels[id], direction: isAscending[id] ? SortDirection.up : SortDirection.down })),
    ),
    choose(field: SortField) {
      if (field === active.value) isAscending[field] = !isAscending[field]
      active.value = field
    },
    order: () => ({ field: active.value, sort: isAscending[active.value] ? ('ASC' as const) : ('DESC' as const) }),
  }
}
