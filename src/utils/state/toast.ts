import { failureReason } from '@/utils/text/refusals'

let parity = 0
let shownToast = { title: '', until: 0 }

/** Shows a short message over the page. Without a title it does nothing. */
export function toast(title?: string, options: { duration?: number; mask?: boolean } = {}): undefined {
  if (!title) return
  // The web runtime closes a new toast together with the one it replaces if both have the same duration.
  parity = 1 - parity
  const duration = (options.duration ?? 1500) + parity
  shownToast = { title, until: Date.now() + duration }
  uni.showToast({ title, icon: 'none', ...options, duration })
}

/** Going back closes a toast on the phone. This shows it again on the page below if it had more than 600 ms left. */
export function repeatToast() {
  const remainingTime = shownToast.until - Date.now()
  if (remainingTime > 600) toast(shownToast.title, { duration: remainingTime })
}

/** Tells the user why something failed, unless he cancelled it himself. `prefix` is put before the reason. */
export function tellUser(failure: unknown, prefix = '') {
  const reason = failureReason(failure)
  const message = reason && prefix + reason
  toast(message, message.length > 20 ? { duration: 3000 } : {})
}

/** Tells the user when loading failed. `noAnswer` is the message for a lost connection. Returns the answer unchanged. */
export async function tellLoadFailure<Answer extends { code?: number }>(answer: Promise<Answer>, noAnswer = '') {
  try {
    const { code } = await answer
    if (code !== 200) tellUser(await answer)
  } catch (failure) {
    if ((failure as { code?: number }).code !== 401) tellUser(noAnswer)
  }
  return answer
}
