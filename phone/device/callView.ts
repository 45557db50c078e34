/** The app package has a native view for video calls. The simulated phone shows the component of the web edition in its place. */
import { createApp } from 'vue'
import type { CallViewEvent, CallView } from '../../src/platform/callView'
import View from '../../src/platform/CallView.vue'

declare const CALL_STYLES: string

export function createCallView(element: HTMLElement): CallView {
  const report = (event: CallViewEvent) =>
    (element as unknown as { ononCallBack?: (event: CallViewEvent) => void }).ononCallBack?.(event)
  // Pages without a web view lay out all elements as columns. Inside the call view, elements look as in a browser again.
  element.appendChild(document.createElement('style')).textContent = `VideoCallView * { all: revert }${CALL_STYLES}`
  const call = createApp(View, { onOnCallBack: report })
  return call.mount(element.appendChild(document.createElement('div'))) as unknown as CallView
}
