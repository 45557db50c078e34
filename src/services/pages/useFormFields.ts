import { ref, toValue, type MaybeRefOrGetter, type Ref } from 'vue'
import { askBeforeLeaving } from '@/utils/pages/layers'
import { keepDraft } from './keepDraft'

interface Options<Form> {
  /** The first values of a new form. */
  begin?: Form
  /**
   * How the user's entries are protected when he leaves the page:
   * - a name: they are stored on the phone under this name until `accept()` is called. For new records.
   * - `true`: not at all, because the page protects them itself. The value can change while the page is open.
   * - undefined: the user is asked whether to discard them. For changes to a stored record.
   */
  draft?: MaybeRefOrGetter<string | boolean | undefined>
  /**
   * Fields that must not be stored on the phone, such as an identity or a bank account. When they are filled in, the user is always asked
   * before he leaves the page.
   */
  secret?: (keyof Form)[]
}
export const deepCopy = <Value>(value: Value): Value =>
  value === undefined ? value : JSON.parse(JSON.stringify(value))
const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)

/**
 * The fields of a form. Loaded values never overwrite a field that the user has changed. Changed fields are stored as a draft, or the user
 * is asked before he leaves the page and loses them.
 */
export function useFormFields<Form extends object>({ begin, draft, secret = [] }: Options<Form>) {
  const form = ref(deepCopy(begin ?? {})) as Ref<Form>
  /** The values that the app has filled in itself. */
  let filled: Partial<Form> = deepCopy(begin ?? {})

  const isChangedField = (key: keyof Form) => !isSame(form.value[key], filled[key])
  const isSecret = (key: keyof Form) => secret.includes(key)
  /** The fields that the user has changed; undefined when there are none. */
  function changes(counts: (key: keyof Form) => boolean = () => true) {
    const keys = (Object.keys(form.value) as (keyof Form)[]).filter(key => isChangedField(key) && counts(key))
    return keys.length ? (Object.fromEntries(keys.map(key => [key, form.value[key]])) as Partial<Form>) : undefined
  }

  const storedDraft =
    typeof draft === 'string' &&
    keepDraft<Partial<Form>>(
      draft,
      () => changes(key => !isSecret(key)),
      stored => {
        form.value = { ...deepCopy(filled), ...changes(isSecret), ...stored } as Form
      },
    )
  askBeforeLeaving(() => toValue(draft) !== true && !!changes(key => !storedDraft || isSecret(key)))

  return {
    form,
    isChanged: () => !!changes(),
    /** Fills in loaded values, except where the user has entered something already. */
    fill(values: Partial<Form>) {
      for (const key of Object.keys(values) as (keyof Form)[]) {
        if (!isChangedField(key)) form.value[key] = deepCopy(values[key]) as Form[keyof Form]
        filled[key] = deepCopy(values[key])
      }
    },
    /** To be called when the form was sent: the sent values no longer count as changed. */
    accept(sent = deepCopy(form.value)) {
      if (storedDraft) storedDraft.drop() // before the next line, because it compares the sent values with the same draft on other pages
      filled = sent
    },
  }
}
