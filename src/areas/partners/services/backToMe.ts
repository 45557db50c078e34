import { goBack, pageUrl } from '@/utils/pages/page'

/** One page back; from the only page, the user's own tab of the home shell. */
export function backToMe() {
  if (getCurrentPages().length > 1) goBack()
  else uni.redirectTo({ url: pageUrl('/pages_first_one/AllHomeIndex/AllHomeIndex', { index: 4 }) })
}
