import { computed, ref, type Ref } from 'vue'

interface Option {
  id: string | number
  value: string
}
/** What a panel asks for. A `sort` applies with the tap, everything else once the panel is closed. Of a choice with `always` one option stays chosen. */
export type FilterField<Key extends string = string> = { key: Key; label: string } & (
  | { kind: 'choice' | 'choices' | 'sort'; options: Option[]; always?: boolean }
  | { kind: 'text'; hint: string; number?: boolean; max?: number }
  | { kind: 'days'; startText: string; endText: string; minutes?: boolean }
)

const write = (value: unknown) => JSON.stringify(value)

/**
 * The conditions of a list. `start` gives those it opens with, `none` those that "重置" leaves. Its entry is marked while other conditions than
 * `none` or `preset` are set; the keys `sorts` never mark it. The list reads the conditions through `take`, so that the panel knows whether they have changed since.
 */
export function useFilter<Values extends object>(
  start: () => Values,
  none = start,
  sorts: (keyof Values)[] = [],
  preset = none,
) {
  const values = ref(start()) as Ref<Values>
  const taken = ref(write(values.value))
  const conditions = (all: Values) => write(Object.entries(all).filter(([key]) => !sorts.includes(key as keyof Values)))
  return {
    values,
    active: computed(() => ![none(), preset()].map(conditions).includes(conditions(values.value))),
    changed: computed(() => write(values.value) !== taken.value),
    take() {
      taken.value = write(values.value)
      return values.value
    },
    reset(again = none) {
      values.value = again()
    },
  }
}
/** What the panel needs of it. */
export interface Filter {
  values: Ref<object>
  changed: Readonly<Ref<boolean>>
  reset: () => void
}
