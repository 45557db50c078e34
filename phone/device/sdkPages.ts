/**
 * Pages that the SDK draws without a web view: a list to choose from, the place picker, a map. Here a dialog replaces the list and the
 * place picker, and no map opens.
 */
import { PLACES } from '../../src/platform/samplePlaces'
import { logFunctionCall } from './calls'
import { addDialogStyles, askUser } from './dialogs'
import { appEvents } from './events'
import { webview } from './webviews'

interface OpenedPage {
  id: string
  frame: HTMLIFrameElement
  extras: { from: string; runtime: string; data: { range?: string[]; name?: string } }
}

appEvents.addEventListener('sdkPage', ({ id, frame, extras: { from, runtime, data } }: OpenedPage, path: string) => {
  logFunctionCall('sdkPage', path)
  addDialogStyles(frame.contentDocument!)
  if (path.includes('openlocation')) logFunctionCall('openPlace', data.name)
  const answer = (data: object) => {
    const message = { data: { __message: { __page: id, data } } }
    if (runtime !== 'webview') return appEvents.fire('plusMessage', message)
    const requestingWindow = webview.getWebviewById(from)!.frame.contentWindow as unknown as {
      __plusMessage: (sent: object) => void
    }
    requestingWindow.__plusMessage(message)
  }
  if (data.range)
    return askUser([], data.range, ({ index }) =>
      answer(index < 0 ? { event: 'cancel' } : { event: 'change', value: index }),
    )
  if (path.includes('chooselocation'))
    return askUser(['选择位置'], [...PLACES.map(({ name }) => name), '取消'], ({ index }) =>
      answer(PLACES[index] ? { event: 'selected', detail: PLACES[index] } : {}),
    )
  setTimeout(answer, 100, {})
})
