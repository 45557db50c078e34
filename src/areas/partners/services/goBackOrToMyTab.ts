import { goBack, openHome } from '@/utils/pages/page'

/** Goes back one page. When there is no page below, it opens the tab 我的 of the home page. */
export function goBackOrToMyTab() {
  if (getCurrentPages().length > 1) goBack()
  else openHome(4)
}
