import { computed, ref } from 'vue'

/** What a list is sorted by, for `SortRow`. The key `twoWay` turns its direction with each tap: up, down, up. */
export function useSort(labels: { id: number; label: string }[], twoWay: number) {
  const active = ref(0)
  const direction = ref<0 | 1 | 2>(0)
  const keys = computed(() => labels.map(key => (key.id === twoWay ? { ...key, direction: direction.value } : key)))
  function choose(id: number) {
    direction.value = id !== twoWay ? 0 : direction.value === 1 ? 2 : 1
    active.value = id
  }
  return { active, direction, keys, choose }
}
