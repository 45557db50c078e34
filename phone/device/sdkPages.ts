/**
 * Pages that the SDK draws without a web view: a list to choose from, the place picker, a map. Here they answer with
 * what the user has done.
 */
import { ask } from './dialogs'
import { app } from './events'
import { calls } from './modules'
import { webview } from './webviews'

interface Opened {
  id: string
  extras: { from: string; runtime: string; data: { range?: string[] } }
}
const place = {
  name: '西湖文化广场',
  address: '中山北路581号',
  latitude: 30.2741,
  longitude: 120.1551,
}

app.addEventListener('sdkPage', ({ id, extras: { from, runtime, data } }: Opened, path: string) => {
  calls.push({ name: 'sdkPage', sent: [path] })
  const answer = (data: object) => {
    const message = { data: { __message: { __page: id, data } } }
    if (runtime !== 'webview') return app.fire('plusMessage', message)
    const asking = webview.getWebviewById(from)!.frame.contentWindow as unknown as {
      __plusMessage: (sent: object) => void
    }
    asking.__plusMessage(message)
  }
  if (data.range) return ask([], data.range, ({ index }) => answer({ event: 'change', value: index }))
  setTimeout(answer, 100, path.includes('chooselocation') ? { event: 'selected', detail: place } : {})
})
