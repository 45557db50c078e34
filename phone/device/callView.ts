/** The app package's own view of a call: here the one of the web edition. */
import { createApp } from 'vue'
import type { CallReport, CallView } from '../../src/platform/callView'
import View from '../../src/platform/CallView.vue'

declare const CALL_LOOKS: string

export function callView(element: HTMLElement): CallView {
  const report = (event: CallReport) =>
    (element as unknown as { ononCallBack?: (event: CallReport) => void }).ononCallBack?.(event)
  // inside it, elements are those of a browser again
  element.appendChild(document.createElement('style')).textContent = `VideoCallView * { all: revert }${CALL_LOOKS}`
  const call = createApp(View, { onOnCallBack: report })
  return call.mount(element.appendChild(document.createElement('div'))) as unknown as CallView
}
