import { ref } from 'vue'
import { reasonOf } from '@/utils/text/text'

/** Says why something failed, unless the user stopped it. `what` comes before the reason. */
export function tell(failure: unknown, what = '') {
  const reason = reasonOf(failure)
  if (reason) uni.showToast({ title: what + reason, icon: 'none' })
}

/** A load whose failure is told besides the state that it leaves; `lost` says that no answer came. */
export async function toldLoad<Answer extends { code?: number }>(answer: Promise<Answer>, lost = '') {
  try {
    const { code } = await answer
    if (code !== 200) tell(await answer)
  } catch (failure) {
    if ((failure as { code?: number }).code !== 401) tell(lost)
  }
  return answer
}

/** Covers the page while something runs; without a `mask` one sees it, and can go on. */
export function covered<Result>(work: () => Promise<Result>, title = '', mask = true) {
  uni.showLoading({ title, mask })
  return work().finally(() => uni.hideLoading())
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
