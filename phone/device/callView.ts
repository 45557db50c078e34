/** The app package's own view of a call: what it says, and its buttons. */
import { CallStandIn } from '../../src/platform/callStandIn'
import type { CallReport, CallView } from '../../src/platform/callView'

export function callView(element: HTMLElement): CallView {
  const report = (event: CallReport) =>
    (element as unknown as { ononCallBack?: (event: CallReport) => void }).ononCallBack?.(event)
  const call: CallStandIn = new CallStandIn(report, draw)

  function add(text: string, action = '') {
    const line = element.appendChild(document.createElement(action ? 'button' : 'span'))
    line.textContent = text
    if (action) line.onclick = () => call.tap(action)
  }
  function draw() {
    element.replaceChildren()
    add(call.name)
    add(call.status)
    if (call.on.recording) add('通话录音中')
    call.buttons.forEach(({ label, action }) => add(label, action))
  }
  draw()
  return call.operations
}
