import { computed, ref, type Ref } from 'vue'

interface Option {
  id: string | number
  value: string
}
/**
 * A field of a `FilterPanel`. A `sort` takes effect with the tap, all others when the panel is closed. With `always`, the user can change
 * his choice but not remove it.
 */
export type FilterField<Key extends string = string> = { key: Key; label: string } & (
  | { kind: 'choice' | 'choices' | 'sort'; options: Option[]; always?: boolean }
  | { kind: 'text'; hint: string; number?: boolean; max?: number }
  | { kind: 'days'; startText: string; endText: string; minutes?: boolean }
)

const toJson = (value: unknown) => JSON.stringify(value)

/**
 * The conditions of a list, for its `FilterPanel`.
 * `start` returns the conditions with which the list opens, `none` those after 重置. `active` is true while other conditions are set than
 * those of `none` or `preset`; the keys in `sorts` don't count for this.
 * The list has to read its conditions with `take`. Only then can `changed` tell whether the user has changed them since the last request.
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
