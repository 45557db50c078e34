import { goBack, openHome } from '@/utils/pages/page'

/** One page back; from the only page, the user's own tab of the home shell. */
export function backToMe() {
  if (getCurrentPages().length > 1) goBack()
  else openHome(4)
}
