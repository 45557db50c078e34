import { ref } from 'vue'
import { reasonOf } from './text'

/** One action at a time, from the tap to its outcome; `busy` disables its button. What goes wrong is told to the user. */
export function useBusy() {
  const busy = ref(false)
  async function run<Result>(action: () => Promise<Result>) {
    if (busy.value) return
    busy.value = true
    try {
      return await action()
    } catch (failure) {
      const title = reasonOf(failure)
      if (title) uni.showToast({ title, icon: 'none' })
    } finally {
      busy.value = false
    }
  }
  return { busy, run }
}
