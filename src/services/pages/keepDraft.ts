import { ref, watch } from 'vue'
import { pageOwner } from '@/services/session/signals'
import { draftKey } from '@/utils/calls/token'
import { confirm } from '@/utils/pages/confirm'
import { parseJson } from '@/utils/text/text'

/**
 * Keeps on the phone what the user writes, for him alone; what a visitor has written is his after the login.
 * `value` gives what to keep, or nothing. `take` gets what was kept, or nothing to begin anew.
 */
export function keepDraft<Value>(name: string, value: () => Value | undefined, take: (draft?: Value) => void) {
  const owner = pageOwner()
  const read = (key: string) => parseJson<Value | undefined>(uni.getStorageSync(key), undefined)
  function store(draft?: Value) {
    const key = draftKey(name, owner.value)
    if (draft === undefined) uni.removeStorageSync(key)
    else uni.setStorageSync(key, JSON.stringify(draft))
  }
  async function replace(draft: Value) {
    const kept = value()
    const asks = kept !== undefined && JSON.stringify(kept) !== JSON.stringify(draft)
    const question = { title: '提示', message: '上次写的内容还在，要换成这次的吗？', cancelTxt: '继续上次的' }
    if (!asks || (await confirm({ ...question, confirmTxt: '换成这次的' }))) take(draft)
  }
  async function restore() {
    const own = read(draftKey(name, owner.value))
    const visitors = owner.value ? read(draftKey(name, '')) : undefined
    take(own ?? visitors)
    if (visitors === undefined) return
    if (own === undefined) store(visitors)
    else await replace(visitors)
    uni.removeStorageSync(draftKey(name, ''))
  }
  restore()
  let served: string | undefined
  watch(value, now => store(JSON.stringify(now) === served ? undefined : now), { deep: true })
  watch(owner, restore)
  return {
    /** Asks, and then puts something else in its place. */
    replace,
    /** It has been sent: only what changes from now on is kept. */
    drop() {
      served = JSON.stringify(value())
      store()
    },
  }
}

/** A text that `keepDraft` keeps. */
export function keptText(name: string, text = ref('')) {
  const draft = keepDraft(
    name,
    () => text.value || undefined,
    (kept = '') => {
      text.value = kept
    },
  )
  return { text, ...draft }
}
