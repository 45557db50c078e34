import { useBusy } from '@/utils/state/useBusy'

/** Starts one call at a time. `isStartingCall` is true from the user's tap until the call screen has opened. */
export const { busy: isStartingCall, run: startOneCall } = useBusy()
