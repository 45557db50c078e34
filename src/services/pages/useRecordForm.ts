import { ref, toValue, watch, type MaybeRefOrGetter, type Ref } from 'vue'
import type { ApiResponse } from '@/utils/calls/request'
import { askToLeave } from '@/utils/pages/layers'
import { storedUser } from '@/utils/calls/token'
import { useBusy } from '@/utils/state/useBusy'
import { keepDraft } from './keepDraft'
import { useRecord } from './useRecord'

interface Options<Form> {
  /** Answers what the form begins with; a new record begins with `{ code: 200, data: … }`. */
  load: () => Promise<ApiResponse<Form>>
  /** Sends a copy of the form, and throws what refuses it, which the user is then told. */
  save: (form: Form) => Promise<unknown>
  /** For a new record: what one types is kept on the phone under this name until it is saved; `true` where, and while, the caller keeps it himself. Changes to a stored record are asked for when one leaves the page. */
  draft?: MaybeRefOrGetter<string | boolean | undefined>
}
const copy = <Value>(value: Value): Value => (value === undefined ? value : JSON.parse(JSON.stringify(value)))
const same = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)

/**
 * A form that edits a record. Nothing is saved before the record is there, so that no field is sent empty only because it was not loaded yet.
 * `retry` loads, also the first time; `PageFrame :of` and `Loading :of` take the whole and show how that goes.
 */
export function useRecordForm<Form extends object>({ load, save, draft }: Options<Form>) {
  const form = ref({}) as Ref<Form>
  let known: Partial<Form> = {} // as it was filled in
  let owner = storedUser().userId
  let sent: Form | undefined // while it is being saved
  const { record, state, failure, reload, renew } = useRecord(() => {
    takeOver() // not only once the new record is there
    return load()
  })
  const { busy, run } = useBusy()

  /** Clears the entries of another user. After a logout they stay, for the same user's return. */
  function takeOver() {
    const { userId = owner } = storedUser()
    if (owner && userId !== owner) {
      form.value = {} as Form
      known = {}
    }
    owner = userId
  }
  /** What was sent no longer counts as a change. */
  function accept() {
    known = sent ?? known
    sent = undefined
  }

  const isChanged = () => (Object.keys(form.value) as (keyof Form)[]).some(key => !same(form.value[key], known[key]))
  const kept =
    typeof draft === 'string' &&
    keepDraft(
      draft,
      () => (isChanged() ? form.value : undefined),
      typed => Object.assign(form.value, typed),
    )
  askToLeave(() => state.value === 'ready' && !toValue(draft) && isChanged())

  /** Puts in what has become known; a field that the person has changed keeps his value. */
  function fill(values: Partial<Form>) {
    for (const key of Object.keys(values) as (keyof Form)[]) {
      if (same(form.value[key], known[key])) form.value[key] = copy(values[key]) as Form[keyof Form]
      known[key] = copy(values[key])
    }
  }
  watch(
    record,
    loaded => {
      takeOver()
      if (loaded) fill(loaded)
    },
    { flush: 'sync' },
  )

  return {
    form,
    state,
    failure,
    busy,
    fill,
    retry: reload,
    reload,
    /** After an accepted change, also within `save`: the form waits for the record as the platform has it now. */
    renew() {
      accept()
      return renew()
    },
    /** One at a time, and not before the record is there. Gives what `save` gives. */
    submit: async () => {
      if (state.value !== 'ready') return
      return run(async () => {
        sent = copy(form.value)
        try {
          const outcome = await save(sent)
          accept()
          if (kept) kept.drop()
          return outcome
        } finally {
          sent = undefined
        }
      })
    },
  }
}
