import { Direction } from '@/components/filters/useSort'
import { computed, reactive, ref } from 'vue'

const labels = { time_sort: '时间', authoritative: '权威性', hot: '热度' }
type SortField = keyof typeof labels

/** By what a list of the library is sorted. Each key starts downwards and remembers its direction. */
export function useSort(...fields: SortField[]) {
  const active = ref(fields[0]!)
  const upwards = reactive<Partial<Record<SortField, boolean>>>({})
  return {
    active,
    keys: computed(() =>
      fields.map(id => ({ id, label: labels[id], direction: upwards[id] ? Direction.up : Direction.down })),
    ),
    choose(field: SortField) {
      if (field === active.value) upwards[field] = !upwards[field]
      active.value = field
    },
    order: () => ({ field: active.value, sort: upwards[active.value] ? ('ASC' as const) : ('DESC' as const) }),
  }
}
