/** What the phone draws itself. It lies in the document of the page on top, where a test looks, and moves on with the user. */
import { urlOf } from './files'
import { onTop } from './webviews'

type Picked = (event: { index: number; value?: string }) => void

function cover(className: string) {
  const element = document.createElement('div')
  element.className = `cover ${className}`
  return { element, close: onTop(element) }
}

function note(text: string, milliseconds?: number) {
  const { element, close } = cover('note')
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
 * A question with its buttons; with a placeholder or a type it takes a text too. The back key answers it with the index -1.
 * Returns a function that closes it unanswered.
 */
export function ask(
  texts: string[],
  buttons: string[],
  picked: Picked,
  field?: { placeholder?: string; type?: string },
) {
  const { element, close } = cover('')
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

let waiting: ReturnType<typeof note> | undefined
let toast: ReturnType<typeof note> | undefined
let closePreview = () => {}

interface Sheet {
  title?: string
  cancel?: string
  buttons: { title: string }[]
}

export const nativeUI = {
  toast(text: string) {
    toast = note(text, 4000) // longer than on a phone: a busy machine looks seldom
  },
  closeToast: () => toast?.close(),
  showWaiting: (text = '') => (waiting = note(text)),
  closeWaiting: () => waiting?.close(),
  // the first button of the phone's sheet is number 1, leaving it is 0
  actionSheet: ({ title = '', cancel = '取消', buttons }: Sheet, picked: Picked) =>
    ask([title], [...buttons.map(button => button.title), cancel], ({ index }) =>
      picked({ index: (index + 1) % (buttons.length + 1) }),
    ),
  confirm: (text: string, picked: Picked, title = '', buttons = ['确定', '取消']) =>
    ask([title, text], buttons, picked),
  prompt: (text: string, picked: Picked, title = '', placeholder = '', buttons = ['确定', '取消']) =>
    ask([title, text], buttons, picked, { placeholder }),
  pickDate(picked: (event: { date: Date }) => void, cancel: () => void, { date = new Date() }: { date?: Date }) {
    ask(
      [],
      ['完成', '取消'],
      ({ index, value }) => (index ? cancel() : picked({ date: value ? new Date(value) : date })),
      { type: 'date' },
    )
  },
  previewImage(urls: string[], { current = 0 }: { current?: number }) {
    const { element, close } = cover('picture')
    element.appendChild(document.createElement('img')).src = urlOf(urls[current]!)
    element.onclick = closePreview = close
    element.addEventListener('cancel', close)
  },
  closePreviewImage: () => closePreview(),
}
