import { getFailureReason } from '@/utils/text/refusals'

let parity = 0
let shownToast = { title: '', until: 0 }

/** Shows a short message over the page. Without a title it does nothing. */
export function toast(title?: string, options: { duration?: number; mask?: boolean } = {}): undefined {
  if (!title) return
  // Two toasts in a row get different durations. Otherwise the web runtime would close the new toast together with the old one.
  parity = 1 - parity
  const duration = (options.duration ?? 1500) + parity
  shownToast = { title, until: Date.now() + duration }
  uni.showToast({ title, icon: 'none', ...options, duration })
}

/**
 * Shows the last toast again after the app has gone back, because the phone closes a toast together with its page. A toast that would end
 * within 600 ms isn't repeated.
 */
export function repeatToast() {
  const remainingTime = shownToast.until - Date.now()
  if (remainingTime > 600) toast(shownToast.title, { duration: remainingTime })
}

/** Tells the user why something failed, unless he cancelled it himself. `prefix` is put before the reason. */
export function tellUser(failure: unknown, prefix = '') {
  const reason = getFailureReason(failure)
  const message = reason && prefix + reason
  toast(message, message.length > 20 ? { duration: 3000 } : {})
}

/** Tells the user when loading failed. `noAnswer` is the message for a lost connection. Returns the answer unchanged. */
export async function showLoadFailure<Answer extends { code?: number }>(answer: Promise<Answer>, noAnswer = '') {
  try {
    const { code } = await answer
    if (code !== 200) tellUser(await answer)
  } catch (failure) {
    if ((failure as { code?: number }).code !== 401) tellUser(noAnswer)
  }
  return answer
}
