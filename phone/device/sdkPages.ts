/**
 * Pages that the SDK draws without a web view: a list to choose from, the place picker, a map. Here a dialog replaces the list, the place
 * picker always returns the same place, and no map opens.
 */
import { logFunctionCall } from './calls'
import { askUser } from './dialogs'
import { appEvents } from './events'
import { webview } from './webviews'

interface OpenedPage {
  id: string
  extras: { from: string; runtime: string; data: { range?: string[]; name?: string } }
}
const place = {
  name: '西湖文化广场',
  address: '中山北路581号',
  latitude: 30.2741,
  longitude: 120.1551,
}

appEvents.addEventListener('sdkPage', ({ id, extras: { from, runtime, data } }: OpenedPage, path: string) => {
  logFunctionCall('sdkPage', path)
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
  setTimeout(answer, 100, path.includes('chooselocation') ? { event: 'selected', detail: place } : {})
})
