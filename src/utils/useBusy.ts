import { ref } from 'vue'
import { reasonOf } from './text'

/** Says why something failed, unless the user stopped it. */
export function tell(failure: unknown) {
  const title = reasonOf(failure)
  if (title) uni.showToast({ title, icon: 'none' })
}

/** One action at a time, from the tap to its outcome; `busy` disables its button. What goes wrong is told to the user. */
export function useBusy() {
  const busy = ref(false)
  async function run<Result>(action: () => Promise<Result>) {
    if (busy.value) return
    busy.value = true
    try {
      return await action()
    } catch (failure) {
      tell(failure)
    } finally {
      busy.value = false
    }
  }
  return { busy, run }
}
