import { watch } from 'vue'
import { onNextOwner } from '@/services/session/signals'
import { draftKey } from '@/utils/calls/token'
import { parseJson } from '@/utils/text/text'

/** Keeps on the phone what one writes, for its writer alone. `value` is nothing where there is nothing to keep; `take` gets what was kept, and nothing begins anew. */
export function keepDraft<Value>(name: string, value: () => Value | undefined, take: (draft?: Value) => void) {
  const restore = () => take(parseJson<Value | undefined>(uni.getStorageSync(draftKey(name)), undefined))
  restore()
  watch(
    value,
    now =>
      now === undefined
        ? uni.removeStorageSync(draftKey(name))
        : uni.setStorageSync(draftKey(name), JSON.stringify(now)),
    { deep: true },
  )
  onNextOwner(restore)
}
