import { computed, ref } from 'vue'

/** Which way a list is sorted by a key. */
export const Direction = { none: 0, up: 1, down: 2 } as const
export type Direction = (typeof Direction)[keyof typeof Direction]

/** What a list is sorted by, for `SortRow`. The key `twoWay` turns its direction with each tap: up, down, up. */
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
