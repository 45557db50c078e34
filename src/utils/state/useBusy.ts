import { ref } from 'vue'
import { reasonOf } from '@/utils/text/text'

let odd = 0
let told = { title: '', until: 0 }
/** Says something to the user for a moment. */
export function toast(title?: string, options: { duration?: number; mask?: boolean } = {}): undefined {
  if (!title) return
  odd = 1 - odd // in the browser a toast in place of another ends with that one, unless its duration differs
  const duration = (options.duration ?? 1500) + odd
  told = { title, until: Date.now() + duration }
  uni.showToast({ title, icon: 'none', ...options, duration })
}
/** For the way back, which closes a toast on the phone: what nobody can have read yet goes on over the page below. */
export function keepToast() {
  const duration = told.until - Date.now()
  if (duration > 600) toast(told.title, { duration })
}

/** Says why something failed, unless the user stopped it. `what` comes before the reason. */
export function tell(failure: unknown, what = '') {
  const reason = reasonOf(failure)
  toast(reason && what + reason)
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

let cover: { mask: boolean; left?: boolean } | undefined
/** Covers the page while something runs; without a `mask` one sees it, can go on, and leaves it behind with the page. A mask holds nobody for longer than 10 s. */
export function covered<Result>(work: () => Promise<Result>, title = '', mask = true) {
  const mine: typeof cover = (cover = { mask })
  uni.showLoading({ title, mask })
  const late = setTimeout(() => {
    if (!mine.mask || cover !== mine) return
    mine.mask = false
    uni.showLoading({ title, mask: false })
  }, 10000)
  return work().finally(() => {
    clearTimeout(late)
    if (mine.left || (cover && cover !== mine)) return // by now it is another's
    cover = undefined
    uni.hideLoading()
  })
}
/** For the page that is being left. */
export function leaveCover() {
  if (!cover || cover.mask) return
  cover.left = true
  cover = undefined
  uni.hideLoading()
}

/** Counts what taps have sent: the screen hears of it, and loses the second tap of a quick finger there, however soon the answer comes. */
export const sends = ref(0)
/** Counts what an answer has put in the place of something else: the screen takes no tap there before one can have looked. */
export const turns = ref(0)

/**
 * One action at a time, from the tap to its outcome; `busy` disables its button. What goes wrong is told to the user.
 * A double tap means one thing. Who wants something else while the action still runs hears of it.
 */
export function useBusy() {
  const busy = ref(false)
  let began = 0
  async function run<Result>(action: () => Promise<Result>) {
    if (busy.value) {
      if (Date.now() - began > 500) tell('上一步还在进行，请稍候')
      return
    }
    busy.value = true
    began = Date.now()
    const sent = setTimeout(() => sends.value++) // what a form refuses has ended by then
    try {
      return await action()
    } catch (failure) {
      tell(failure)
    } finally {
      clearTimeout(sent)
      busy.value = false
    }
  }
  return { busy, run }
}
