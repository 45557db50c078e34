import { computed, ref, type Ref } from 'vue'

interface Option {
  id: string | number
  value: string
}
/**
 * A field of a `FilterPanel`. A field of the kind `sort` takes effect as soon as the user taps an option, all other fields when the panel
 * is closed. With `always`, the user can change his choice but not remove it.
 */
export type FilterField<Key extends string = string> = { key: Key; label: string } & (
  | { kind: 'choice' | 'choices' | 'sort'; options: Option[]; always?: boolean }
  | { kind: 'text'; hint: string; number?: boolean; max?: number }
  | { kind: 'days'; startText: string; endText: string; minutes?: boolean }
)

const toJson = (value: unknown) => JSON.stringify(value)

/**
 * The filter of a list, for its `FilterPanel`. `start` returns the values with which the list opens, `none` the values after a tap on 重置.
 * `preset` returns values that the page has set itself, so they don't count as a filter of the user.
 * `active` is true while the user has set a filter: the values then differ from those of `none` and from those of `preset`. The fields in
 * `sorts` aren't compared.
 * The list has to read the values with `take()`, because `changed` tells whether the values have changed since the last `take()`.
 */
export function useFilter<Values extends object>(
  start: () => Values,
  none = start,
  sorts: (keyof Values)[] = [],
  preset = none,
) {
  const values = ref(start()) as Ref<Values>
  const taken = ref(toJson(values.value))
  const conditions = (all: Values) =>
    toJson(Object.entries(all).filter(([key]) => !sorts.includes(key as keyof Values)))
  return {
    values,
    active: computed(() => ![none(), preset()].map(conditions).includes(conditions(values.value))),
    changed: computed(() => toJson(values.value) !== taken.value),
    take() {
      taken.value = toJson(values.value)
      return values.value
    },
    reset(again = none) {
      values.value = again()
    },
  }
}
/** The part of a list's filter that `FilterPanel` uses. */
export interface Filter {
  values: Ref<object>
  changed: Readonly<Ref<boolean>>
  reset: () => void
}
