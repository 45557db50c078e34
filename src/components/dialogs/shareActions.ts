import { useStore } from '@/store'
import { useCardStore } from '@/store/card'
import { showLoginModalSync } from '@/utils/pages/loginGate'

/** A way to pass on what a page shows: an event of the sheet. */
export interface ShareAction {
  event: 'shareWechat' | 'showPlacard' | 'showQrCode' | 'saveCard' | 'openSetting'
  label: string
  icon: string
  /** Only for who is signed in. */
  login?: boolean
}

export const shareActions: ShareAction[] = [
  { event: 'shareWechat', label: '微信分享', icon: 'i-lucide-message-circle' },
  { event: 'showPlacard', label: '生成海报', icon: 'i-lucide-image', login: true },
  { event: 'showQrCode', label: '二维码下载', icon: 'i-lucide-qr-code', login: true },
]

/** Whether the user may do that now; a visitor is asked to log in. A card in preview cannot be shared. */
export function mayShare({ login }: ShareAction) {
  if (useCardStore().preview) return false
  if (!login || useStore().isLogin) return true
  showLoginModalSync().catch(() => {})
  return false
}
