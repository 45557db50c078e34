import { watch, type MaybeRefOrGetter } from 'vue'
import type { ApiResponse } from '@/utils/calls/request'
import { ignoreChanges } from '@/utils/calls/subjects'
import { useBusy } from '@/utils/state/useBusy'
import { deepCopy, useFormFields } from './useFormFields'
import { useRecord } from './useRecord'

interface Options<Form> {
  /** Loads the record to edit. For a new record, return `{ code: 200, data: … }` with its first values. */
  load: () => Promise<ApiResponse<Form>>
  /** Sends the form. If the platform refuses it, throw its answer. Then the user reads the reason, and his changes stay unsaved. */
  save: (form: Form) => Promise<unknown>
  /** For a new record: the name under which the entries are stored until it is saved; see `useFormFields`. */
  draft?: MaybeRefOrGetter<string | boolean | undefined>
}

/**
 * A form that edits a stored record. Call `reload()` to load the record, also the first time. Pass the returned object to the prop `of` of
 * `PageFrame` or `Loading`, which show how the record is loading.
 * The form can't be saved before the record is loaded: fields that are still empty would overwrite the stored ones.
 */
export function useRecordForm<Form extends object>({ load, save, draft }: Options<Form>) {
  const { form, fill, isChanged, accept } = useFormFields<Form>({ draft })
  const { record, state, failure, reload, renew } = useRecord(
    () => ignoreChanges(load), // a form never loads again by itself, because this would overwrite what the user has entered
  )
  const { busy, run } = useBusy()
  watch(
    record,
    loaded => {
      if (loaded) fill(loaded)
    },
    { flush: 'sync' },
  )

  let sending: Form | undefined
  /** Marks the sent values as saved. `submit` does this after `save`. If `save` leaves the page, it must call this function before. */
  function accepted() {
    if (sending) accept(sending)
    sending = undefined
  }

  return {
    form,
    state,
    failure,
    busy,
    fill,
    isChanged,
    accepted,
    reload,
    /**
     * Loads the record again after a change was saved, and shows the form when the record has arrived. The function `save` may also call
     * `renew`.
     */
    renew() {
      accepted()
      return renew()
    },
    /** Saves the form and returns what `save` returns. Does nothing while it is being saved, or before the record is loaded. */
    submit: async () => {
      if (state.value !== 'ready') return
      return run(async () => {
        sending = deepCopy(form.value)
        try {
          const result = await save(deepCopy(form.value))
          accepted()
          return result
        } finally {
          sending = undefined
        }
      })
    },
  }
}
