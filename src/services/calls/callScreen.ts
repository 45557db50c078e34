import { useStore } from '@/store'
import { useCallStore } from '@/store/call'
import { pageUrl, openPage } from '@/utils/pages/page'
import { sleep } from '@/utils/state/timing'
import { useBusy } from '@/utils/state/useBusy'
import { allowStartWithoutTap } from '@/services/pages/pageAutoStart'
import type { Routes } from '@/routes'

const CALL_SCREEN = '/pages_video/video-call/video-call'

/** Starts one call at a time. `isStartingCall` is true from the user's tap until the call screen has opened. */
export const { busy: isStartingCall, run: startOneCall } = useBusy()

/** Whether the call screen is open, also while another page lies over it. */
export const isCallScreenOpen = () => getCurrentPages().some(({ route }) => `/${route}` === CALL_SCREEN)

let isOpening = false
/** How long the call screen may take to open, in ms. */
const LONGEST_OPENING = 10000

/** Opens the call screen, which begins the call by itself. */
export async function openCallScreen(query: Routes[typeof CALL_SCREEN]) {
  const url = pageUrl(CALL_SCREEN, query)
  allowStartWithoutTap(url)
  isOpening = true
  await openPage(url)
  // in a browser, the code of the page can still be loading
  for (let time = 0; time < LONGEST_OPENING && !isCallScreenOpen(); time += 50) await sleep(50)
  isOpening = false
}

/** Whether the user is in a call or is starting one. He isn't if a browser couldn't load the call screen: then `begun` is still set. */
export const isInCall = () => isStartingCall.value || isOpening || (useCallStore().isRunning && !useStore().begun)

/** The name under which each window of this browser announces that the user is in a call, see `announceRunningCall`. */
export const ANY_CALL = 'any call'
