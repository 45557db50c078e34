import { computed, ref } from 'vue'

/** How a list is sorted by a key: not at all, ascending or descending. */
export const Direction = { none: 0, up: 1, down: 2 } as const
export type Direction = (typeof Direction)[keyof typeof Direction]

/** The keys by which a list can be sorted, for `SortRow`. Each tap on the key `twoWay` reverses its direction: up, down, up. */
export function useSort(labels: { id: number; label: string }[], twoWay: number) {
  const active = ref(0)
  const direction = ref<Direction>(Direction.none)
  const keys = computed(() => labels.map(key => (key.id === twoWay ? { ...key, direction: direction.value } : key)))
  function choose(id: number) {
    if (id !== twoWay) direction.value = Direction.none
    else direction.value = direction.value === Direction.up ? Direction.down : Direction.up
    active.value = id
  }
  return { active, direction, keys, choose }
}
