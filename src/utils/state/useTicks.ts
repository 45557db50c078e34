import { computed, ref, type Ref } from 'vue'

/** The rows of a list that the user has ticked. A tick no longer counts when its row has left the list. */
export function useTickedRows<Row>(rows: Ref<Row[]>, key: (row: Row) => string | number) {
  const keys = ref(new Set<string>())
  const isTicked = (row: Row) => keys.value.has(String(key(row)))
  const ticked = computed(() => rows.value.filter(isTicked))
  return {
    ticked,
    isTicked,
    toggle(row: Row) {
      if (!keys.value.delete(String(key(row)))) keys.value.add(String(key(row)))
    },
    /** Whether every row is ticked; setting it ticks all or none. */
    all: computed({
      get: () => rows.value.length > 0 && ticked.value.length === rows.value.length,
      set(on) {
        keys.value = new Set(on ? rows.value.map(row => String(key(row))) : [])
      },
    }),
    clear: () => keys.value.clear(),
  }
}
