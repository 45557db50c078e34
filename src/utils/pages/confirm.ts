import { nextTick, onMounted, reactive, watch } from 'vue'

export interface Agreement {
  name: string
  url: string
}
export interface Question {
  title?: string
  /** The text of the question. A message of several lines is shown as a list. */
  message: string
  /** The name of the thing that the user is asked about, such as an entry that he deletes. The dialog shows it below the question. */
  about?: string
  /** The documents that the user agrees to. Their names are shown after the message, and a tap opens them. */
  agreements?: Agreement[]
  confirmTxt?: string
  cancelTxt?: string
  confirmTxtColor?: string
  cancelTxtColor?: string
  /** `false` for a message that the user only has to read. It then has one button. */
  showCancel?: boolean
  width?: string
}

/** Shows questions and action sheets over an open page. The `PageLayer` of each page creates one such object. */
export interface PageDialogs {
  shows: boolean
  /** Whether the phone draws something above the page, such as a camera or a web page, which would cover a question. */
  covered?: boolean
  ask: (question: Question) => Promise<boolean>
  offer?: (choices: UniApp.ShowActionSheetOptions) => void
}
export const dialogsOfOpenPages = reactive<PageDialogs[]>([])
/** Returns the dialogs of the page on the screen. */
const findShownDialogs = () => dialogsOfOpenPages.filter(({ shows }) => shows).pop()
/**
 * Returns the object that shows questions over the page on the screen. Returns undefined if a native page, a camera or a web page covers
 * what the app's pages draw.
 */
function hostOnTop() {
  const host = findShownDialogs()
  return host?.covered ? undefined : host
}
/**
 * To be called by a page with a camera or a web page. The phone draws both above the app's page, where they would cover a question. So
 * questions use the phone's own dialogs while `covers` returns true.
 */
export function useNativeDialogsWhile(covers: () => boolean) {
  // #ifdef APP-PLUS
  // before the page is mounted, it has no object for its questions yet
  onMounted(() =>
    watch(
      covers,
      covered => {
        const host = findShownDialogs()
        if (host) host.covered = covered
      },
      { immediate: true },
    ),
  )
  // #endif
}

/**
 * Replaces the runtime's action sheet (`uni.showActionSheet`) with the app's own one, which lies over the page on the screen. The promise
 * then never resolves, because the runtime would show its sheet, too. It only resolves with `choices` if the page can't show the app's
 * sheet.
 */
export async function offerChoices(choices: UniApp.ShowActionSheetOptions) {
  await nextTick() // waits, because a page that is just opening can't show a sheet yet
  const host = hostOnTop()
  if (!host?.offer) return choices
  host.offer(choices)
  return new Promise<never>(() => {})
}

/** Asks the user a question over the page on the screen. Returns whether he agrees. */
export async function confirm(questionOrMessage: Question | string) {
  const question =
    typeof questionOrMessage === 'string' ? { title: '提示', message: questionOrMessage } : questionOrMessage
  await nextTick() // waits, because a page that is just opening can't show a question yet
  const host = hostOnTop()
  if (host) return host.ask(question)
  const { title, message, about, confirmTxt, cancelTxt, showCancel } = question
  return new Promise<boolean>(resolve =>
    uni.showModal({
      title,
      content: about ? `${message}\n${about}` : message,
      showCancel,
      ...(confirmTxt && { confirmText: confirmTxt }),
      ...(cancelTxt && { cancelText: cancelTxt }),
      success: answer => resolve(answer.confirm),
      fail: () => resolve(false),
    }),
  )
}
