import { useBusy } from '@/utils/state/useBusy'

/** A call is on its way out; it ends when the call screen is there. */
export const { busy: consulting, run: consult } = useBusy()
