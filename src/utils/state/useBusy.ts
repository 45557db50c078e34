import { ref } from 'vue'
import { tellUser } from './toast'

/**
 * Grows when a tap has sent a request or begun to open a page. `PageLayer` watches it and ignores a second quick tap on the same spot.
 */
export const sentRequestCount = ref(0)
/**
 * Grows when an action puts other content on the screen, such as the next work. `PageLayer` then ignores taps for a moment, until the user
 * can have seen the change.
 */
export const screenChangeCount = ref(0)

/** A second tap within this time belongs to a double tap and is dropped without a message. */
const DOUBLE_TAP = 500

/**
 * Runs one action at a time and tells the user when it fails. `busy` is true until the action has ended: it disables the button.
 * Another tap meanwhile is ignored, and a message says that the first action is still running.
 */
export function useBusy() {
  const busy = ref(false)
  let startedAt = 0
  async function run<Result>(action: () => Promise<Result>) {
    if (busy.value) {
      if (Date.now() - startedAt > DOUBLE_TAP) tellUser('上一步还在进行，请稍候')
      return
    }
    busy.value = true
    startedAt = Date.now()
    // Counts only actions that send a request. An action that ends at once, such as a form that finds a mistake, isn't counted, because
    // `clearTimeout` below cancels this timer.
    const countSend = setTimeout(() => sentRequestCount.value++)
    try {
      return await action()
    } catch (failure) {
      tellUser(failure)
    } finally {
      clearTimeout(countSend)
      busy.value = false
    }
  }
  return { busy, run }
}
