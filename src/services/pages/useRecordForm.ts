import { watch, type MaybeRefOrGetter } from 'vue'
import type { ApiResponse } from '@/utils/calls/request'
import { useBusy } from '@/utils/state/useBusy'
import { copy, useFields } from './useFields'
import { useRecord } from './useRecord'

interface Options<Form> {
  /** Answers what the form begins with; a new record begins with `{ code: 200, data: … }`. */
  load: () => Promise<ApiResponse<Form>>
  /** Sends a copy of the form, and throws what refuses it, which the user is then told. What it gives back counts as saved. */
  save: (form: Form) => Promise<unknown>
  /** For a new record: what one types is kept on the phone under this name until it is saved; `true` where, and while, the caller sees to that himself. Changes to a stored record are asked for when one leaves the page. */
  draft?: MaybeRefOrGetter<string | boolean | undefined>
}

/**
 * A form that edits a record. Nothing is saved before the record is there, so that no field is sent empty only because it was not loaded yet.
 * `retry` loads, also the first time; `PageFrame :of` and `Loading :of` take the whole and show how that goes.
 */
export function useRecordForm<Form extends object>({ load, save, draft }: Options<Form>) {
  const { form, fill, isChanged, accept, takeOver } = useFields<Form>({ draft })
  let sent: Form | undefined // while it is being saved
  const { record, state, failure, reload, renew } = useRecord(() => {
    takeOver() // not only once the new record is there
    return load()
  })
  const { busy, run } = useBusy()
  watch(
    record,
    loaded => {
      takeOver()
      if (loaded) fill(loaded)
    },
    { flush: 'sync' },
  )
  /** Within `save`, where the page is left before it ends: what was sent is stored. */
  function accepted() {
    if (sent) accept(sent)
    sent = undefined
  }

  return {
    form,
    state,
    failure,
    busy,
    fill,
    isChanged,
    accepted,
    retry: reload,
    reload,
    /** After an accepted change, also within `save`: the form waits for the record as the platform has it now. */
    renew() {
      accepted()
      return renew()
    },
    /** One at a time, and not before the record is there. Gives what `save` gives. */
    submit: async () => {
      if (state.value !== 'ready') return
      return run(async () => {
        sent = copy(form.value)
        try {
          const outcome = await save(copy(form.value))
          accepted()
          return outcome
        } finally {
          sent = undefined
        }
      })
    },
  }
}
