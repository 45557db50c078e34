import { computed, ref } from 'vue'

/** How a list is sorted by a key: not at all, ascending or descending. */
export const SortDirection = { none: 0, up: 1, down: 2 } as const
export type SortDirection = (typeof SortDirection)[keyof typeof SortDirection]

/**
 * The keys by which a list can be sorted, for `SortRow`. Each tap on the key with the id `twoWay` reverses its direction: up, down, up.
 */
export function useSort(labels: { id: number; label: string }[], twoWay: number) {
  const active = ref(0)
  const direction = ref<SortDirection>(SortDirection.none)
  const keys = computed(() => labels.map(key => (key.id === twoWay ? { ...key, direction: direction.value } : key)))
  function choose(id: number) {
    if (id !== twoWay) direction.value = SortDirection.none
    else direction.value = direction.value === SortDirection.up ? SortDirection.down : SortDirection.up
    active.value = id
  }
  return { active, direction, keys, choose }
}
