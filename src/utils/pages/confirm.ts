import { nextTick, reactive, watch } from 'vue'

export interface Agreement {
  name: string
  url: string
}
export interface Question {
  title?: string
  /** Of several lines, it is a list. */
  message: string
  /** What one agrees to, to be read from here; named behind the message. */
  agreements?: Agreement[]
  confirmTxt?: string
  cancelTxt?: string
  confirmTxtColor?: string
  cancelTxtColor?: string
  /** A text to take note of has one button. */
  showCancel?: boolean
  width?: string
}

/** What lies over an open page and can ask there. */
export interface Host {
  shows: boolean
  /** The phone draws something above the page. */
  covered?: boolean
  ask: (question: Question) => Promise<boolean>
  offer?: (choices: UniApp.ShowActionSheetOptions) => void
}
export const hosts = reactive<Host[]>([])
/** None where a web view or a native page covers what its page draws. */
function hostOnTop() {
  const host = hosts.findLast(({ shows }) => shows)
  return host?.covered ? undefined : host
}
/** For a page with a camera: the phone draws that above the page, so that it has to ask by itself meanwhile. */
export function coverWhile(covers: () => boolean) {
  // #ifdef APP-PLUS
  watch(covers, covered => {
    const host = hosts.findLast(({ shows }) => shows)
    if (host) host.covered = covered
  })
  // #endif
}

/** Offers choices over the page that shows. Ends only where the runtime has to do it. */
export async function offer(choices: UniApp.ShowActionSheetOptions) {
  await nextTick() // a page that is just opening lies over nothing yet
  const host = hostOnTop()
  if (!host?.offer) return choices
  host.offer(choices)
  return new Promise<never>(() => {})
}

/** Asks over the page that shows, and tells whether the user agrees. */
export async function confirm(asked: Question | string) {
  const question = typeof asked === 'string' ? { title: '提示', message: asked } : asked
  await nextTick() // a page that is just opening has none yet
  const host = hostOnTop()
  if (host) return host.ask(question)
  const { title, message, confirmTxt, cancelTxt, showCancel } = question
  return new Promise<boolean>(resolve =>
    uni.showModal({
      title,
      content: message,
      showCancel,
      ...(confirmTxt && { confirmText: confirmTxt }),
      ...(cancelTxt && { cancelText: cancelTxt }),
      success: answer => resolve(answer.confirm),
      fail: () => resolve(false),
    }),
  )
}
