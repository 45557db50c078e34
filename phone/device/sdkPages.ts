/**
 * Pages that the SDK draws without a web view: a list to choose from, the place picker, a map. Here they answer with
 * what the user has done.
 */
import { called } from './calls'
import { ask } from './dialogs'
import { app } from './events'
import { webview } from './webviews'

interface Opened {
  id: string
  extras: { from: string; runtime: string; data: { range?: string[]; name?: string } }
}
const place = {
  name: '西湖文化广场',
  address: '中山北路581号',
  latitude: 30.2741,
  longitude: 120.1551,
}

app.addEventListener('sdkPage', ({ id, extras: { from, runtime, data } }: Opened, path: string) => {
  called('sdkPage', path)
  if (path.includes('openlocation')) called('openPlace', data.name)
  const answer = (data: object) => {
    const message = { data: { __message: { __page: id, data } } }
    if (runtime !== 'webview') return app.fire('plusMessage', message)
    const asking = webview.getWebviewById(from)!.frame.contentWindow as unknown as {
      __plusMessage: (sent: object) => void
    }
    asking.__plusMessage(message)
  }
  if (data.range)
    return ask([], data.range, ({ index }) =>
      answer(index < 0 ? { event: 'cancel' } : { event: 'change', value: index }),
    )
  setTimeout(answer, 100, path.includes('chooselocation') ? { event: 'selected', detail: place } : {})
})
