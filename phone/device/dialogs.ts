/**
 * The simulated phone's own dialogs, toasts and pictures, which lie above the pages of the app. Tests search for them in the document of the
 * page on the screen. So they are added there, and move to the next document when the user goes to another page.
 */
import { toBrowserUrl } from './files'
import { reportRefusal } from './refusals'
import { showAbovePages } from './webviews'

/** Adds the styles of the dialogs to a page without a web view. Other pages load them by themselves. */
export const addDialogStyles = ({ head }: Document) =>
  Object.assign(head.appendChild(document.createElement('link')), { rel: 'stylesheet', href: 'dialogs.css' })

type Picked = (event: { index: number; value?: string }) => void

function showCover(className: string) {
  const element = document.createElement('div')
  element.className = `cover ${className}`
  return { element, close: showAbovePages(element) }
}

function showNote(text: string, milliseconds?: number) {
  if (typeof text !== 'string') reportRefusal(`the message ${String(text)}, which is no text`)
  const { element, close } = showCover('note')
  element.setAttribute('role', 'status')
  element.appendChild(document.createElement('div')).textContent = text
  if (milliseconds) setTimeout(close, milliseconds)
  return {
    close,
    setTitle: (title: string) => {
      element.firstChild!.textContent = title
    },
  }
}

/**
 * Shows a question with buttons. With `field`, the user can also type a text. `picked` gets the index of the tapped button, or -1 when the
 * back key closes the question. Returns a function that closes the question without an answer.
 */
export function askUser(
  texts: string[],
  buttons: string[],
  picked: Picked,
  field?: { placeholder?: string; type?: string },
) {
  const { element, close } = showCover('')
  const dialog = element.appendChild(document.createElement('div'))
  dialog.setAttribute('role', 'dialog')
  texts
    .filter(text => text.trim())
    .forEach(text => {
      dialog.appendChild(document.createElement('p')).textContent = text
    })
  const input = field && Object.assign(dialog.appendChild(document.createElement('input')), field)
  const answer = (index: number) => {
    close()
    picked({ index, value: input?.value })
  }
  buttons.forEach((label, index) => {
    const button = dialog.appendChild(document.createElement('button'))
    button.textContent = label
    button.onclick = () => answer(index)
  })
  element.addEventListener('cancel', () => answer(-1))
  return close
}

let waitingNote: ReturnType<typeof showNote> | undefined
let toast: ReturnType<typeof showNote> | undefined
let closePreview = () => {}

const LONG_PRESS = 500 // in ms
const SWIPE_DISTANCE = 40 // in px
interface Preview {
  current?: number
  onLongPress?: (pressed: { index: number; url: string }) => void
}
interface Sheet {
  title?: string
  cancel?: string
  buttons: { title: string }[]
}

export const nativeUI = {
  toast(text: string) {
    toast = showNote(text, 4000) // The toast stays longer than on a real phone, because on a busy machine a test looks at the screen less often.
  },
  closeToast: () => toast?.close(),
  showWaiting: (text = '') => (waitingNote = showNote(text)),
  closeWaiting: () => waitingNote?.close(),
  // The phone counts the buttons of a sheet from 1. 0 means that the user has cancelled.
  actionSheet: ({ title = '', cancel = '取消', buttons }: Sheet, picked: Picked) =>
    askUser([title], [...buttons.map(button => button.title), cancel], ({ index }) =>
      picked({ index: (index + 1) % (buttons.length + 1) }),
    ),
  confirm: (text: string, picked: Picked, title = '', buttons = ['确定', '取消']) =>
    askUser([title, text], buttons, picked),
  prompt: (text: string, picked: Picked, title = '', placeholder = '', buttons = ['确定', '取消']) =>
    askUser([title, text], buttons, picked, { placeholder }),
  pickDate(picked: (event: { date: Date }) => void, cancel: () => void, { date = new Date() }: { date?: Date }) {
    askUser(
      [],
      ['完成', '取消'],
      ({ index, value }) => (index ? cancel() : picked({ date: value ? new Date(value) : date })),
      { type: 'date' },
    )
  },
  /** Shows pictures one at a time. A swipe shows the next one, a long press offers to save it, a tap closes the preview. */
  previewImage(urls: string[], { current = 0, onLongPress }: Preview) {
    const { element, close } = showCover('picture')
    const picture = element.appendChild(document.createElement('img'))
    const position = element.appendChild(document.createElement('p'))
    let index = current
    function show(next: number) {
      if (!urls[next]) return
      index = next
      picture.src = toBrowserUrl(urls[index]!)
      position.textContent = urls.length > 1 ? `${index + 1} / ${urls.length}` : ''
    }
    show(current)

    let pressedAt = 0
    let isTap = true
    let holdTimer: ReturnType<typeof setTimeout>
    element.onpointerdown = ({ clientX }) => {
      pressedAt = clientX
      isTap = true
      holdTimer = setTimeout(() => {
        isTap = false
        onLongPress?.({ index, url: urls[index]! })
      }, LONG_PRESS)
    }
    element.onpointermove = ({ clientX }) => {
      if (Math.abs(clientX - pressedAt) > SWIPE_DISTANCE) clearTimeout(holdTimer)
    }
    element.onpointerup = ({ clientX }) => {
      clearTimeout(holdTimer)
      const distance = clientX - pressedAt
      if (!isTap || Math.abs(distance) <= SWIPE_DISTANCE) return
      isTap = false
      show(index - Math.sign(distance))
    }
    element.onclick = () => isTap && close()
    closePreview = close
    element.addEventListener('cancel', close)
  },
  closePreviewImage: () => closePreview(),
}
