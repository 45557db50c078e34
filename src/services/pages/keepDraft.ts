import { ref, shallowRef, watch } from 'vue'
import { usePageUserId } from '@/services/session/signals'
import { getUserStorageKey } from '@/utils/calls/token'
import { confirm } from '@/utils/pages/confirm'
import { writeStorage, readStorage, sendToOtherWindows } from '@/platform/phoneStorage'
import { parseJson } from '@/utils/text/text'

/**
 * Returns a draft as JSON text. Files that are still uploading are left out, because their upload ends when the user leaves the app. An
 * uploaded file is complete when its `progress` is 100.
 */
const toText = (draft: unknown): string | undefined =>
  JSON.stringify(draft, (_, value) =>
    Array.isArray(value) ? value.filter(item => !(item?.abort && item.progress < 100)) : value,
  )

/** The draft that was sent last. `restore` is missing when another window of the browser has sent it. */
const lastSent = shallowRef<{ key: string; text?: string; restore?: unknown }>()
/** Clears the text on the pages of this window when another window of the browser has sent it. `draft` comes from the event `sentDraft`. */
export function handleDraftSentElsewhere(draft: string) {
  lastSent.value = JSON.parse(draft)
}

/**
 * Stores what the user is writing on the phone, so that he finds it again after he has left the page or the app. Each user has drafts of
 * his own; a draft that a visitor has written passes to the account that he signs in with.
 *
 * @param name The name of the draft.
 * @param current Returns what is to be stored now; undefined when there is nothing.
 * @param restore Puts a stored draft into the page; without one it clears the page. Runs at once, and when a visitor signs in.
 */
export function keepDraft<Value>(name: string, current: () => Value | undefined, restore: (draft?: Value) => void) {
  const owner = usePageUserId()
  const read = (key: string) => parseJson<Value | undefined>(readStorage(key), undefined)
  const keyOfOwner = () => getUserStorageKey(name, owner.value)
  const store = (text?: string) => writeStorage(keyOfOwner(), text)

  /** Replaces the draft with another text. If the draft has a different content, the user is asked first. */
  async function replace(text: Value) {
    const draft = current()
    const isOther = draft !== undefined && toText(draft) !== toText(text)
    const question = { title: '提示', message: '上次写的内容还在，要换成这次的吗？', cancelTxt: '继续上次的' }
    if (!isOther || (await confirm({ ...question, confirmTxt: '换成这次的' }))) restore(text)
  }

  async function restoreStored() {
    const ownDraft = read(keyOfOwner())
    const visitorKey = getUserStorageKey(name, '')
    const visitorDraft = owner.value ? read(visitorKey) : undefined
    restore(ownDraft ?? visitorDraft)
    if (visitorDraft === undefined) return
    if (ownDraft === undefined) store(toText(visitorDraft))
    else await replace(visitorDraft)
    writeStorage(visitorKey)
  }

  // This page can still show a text that was sent from another one: the user has left that page while it was sending, or it is in another
  // window of the browser. Without this, he could send the text twice.
  watch(lastSent, sent => {
    const isSame = sent?.text && sent.key === keyOfOwner() && sent.text === toText(current())
    if (isSame && sent.restore !== restore) restore()
  })
  let sentDraft: string | undefined // a draft that was sent isn't stored again until the user changes it
  restoreStored()
  watch(
    () => toText(current()),
    text => store(text === sentDraft ? undefined : text),
  )
  watch(owner, restoreStored)
  return {
    replace,
    /** Deletes the draft. To be called when the text was sent. */
    drop() {
      sentDraft = toText(current())
      const stored = toText(read(keyOfOwner()))
      if (stored === sentDraft) store() // otherwise, the user has opened the form again and has begun another text
      lastSent.value = { key: keyOfOwner(), text: sentDraft, restore }
      sendToOtherWindows('sentDraft', JSON.stringify(lastSent.value))
    },
  }
}

/** Stores a single text that the user is writing, as `keepDraft` does. */
export function keepTextDraft(name: string, text = ref('')) {
  const draft = keepDraft(
    name,
    () => text.value || undefined,
    // An older version of the app has also stored other data under the name of a draft.
    stored => {
      text.value = typeof stored === 'string' ? stored : ''
    },
  )
  return { text, ...draft }
}
