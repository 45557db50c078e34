import { useStore } from '@/store'
import { showLoginModalSync } from '@/utils/pages/loginGate'
import { openPage, pageUrl } from '@/utils/pages/page'

/** Opens the editor for the user's first business card. */
export const openCardEditor = () =>
  useStore().isLogin ? openPage(pageUrl('/pages_card/myCard/editCard/index', { newCard: true })) : showLoginModalSync()
