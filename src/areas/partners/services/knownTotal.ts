import { computed, type Ref } from 'vue'

/** How many there are, once the platform has said so. */
export const knownTotal = ({ rows, state, total }: { rows: Ref<unknown[]>; state: Ref<string>; total: Ref<number> }) =>
  computed(() => (rows.value.length || state.value === 'ended' ? total.value : undefined))
