import { ref, toValue, type MaybeRefOrGetter, type Ref } from 'vue'
import { askToLeave } from '@/utils/pages/layers'
import { storedUser } from '@/utils/calls/token'
import { keepDraft } from './keepDraft'

interface Options<Form> {
  /** What a new form begins with. */
  begin?: Form
  /** For what is new: what one types is kept on the phone under this name until it is sent; `true` where, and while, the caller sees to that himself. Without it one is asked before one leaves changes. */
  draft?: MaybeRefOrGetter<string | boolean | undefined>
  /** Who somebody is, or his bank account: that is never kept, and always asked for. */
  secret?: (keyof Form)[]
}
export const copy = <Value>(value: Value): Value => (value === undefined ? value : JSON.parse(JSON.stringify(value)))
const same = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)

/** The fields of a form. What a person has typed survives late answers, and isn't lost when he leaves; what the form fills in by itself is no change. */
export function useFields<Form extends object>({ begin, draft, secret = [] }: Options<Form>) {
  const form = ref(copy(begin ?? {})) as Ref<Form>
  let known: Partial<Form> = copy(begin ?? {}) // as it was filled in
  let owner = storedUser().userId

  const isTyped = (key: keyof Form) => !same(form.value[key], known[key])
  function typed(counts: (key: keyof Form) => boolean = () => true) {
    const keys = (Object.keys(form.value) as (keyof Form)[]).filter(key => isTyped(key) && counts(key))
    return keys.length ? (Object.fromEntries(keys.map(key => [key, form.value[key]])) as Partial<Form>) : undefined
  }
  const isSecret = (key: keyof Form) => secret.includes(key)
  /** After a logout the entries stay, for the same user's return. */
  const isAnothers = () => !!owner && (storedUser().userId ?? owner) !== owner

  const kept =
    typeof draft === 'string' &&
    keepDraft<Partial<Form>>(
      draft,
      () => typed(key => !isSecret(key)),
      found => {
        form.value = { ...copy(known), ...(!isAnothers() && typed(isSecret)), ...found } as Form
        owner = storedUser().userId ?? owner
      },
    )
  askToLeave(() => toValue(draft) !== true && !!typed(key => !kept || isSecret(key)))

  return {
    form,
    isChanged: () => !!typed(),
    /** Puts in what has become known; a field that the person has changed keeps his value. */
    fill(values: Partial<Form>) {
      for (const key of Object.keys(values) as (keyof Form)[]) {
        if (!isTyped(key)) form.value[key] = copy(values[key]) as Form[keyof Form]
        known[key] = copy(values[key])
      }
    },
    /** It has been sent: only what changes from now on counts. */
    accept(sent = copy(form.value)) {
      known = sent
      if (kept) kept.drop()
    },
    /** Clears the entries of another user. */
    takeOver() {
      if (isAnothers()) {
        form.value = {} as Form
        known = {}
      }
      owner = storedUser().userId ?? owner
    },
  }
}
