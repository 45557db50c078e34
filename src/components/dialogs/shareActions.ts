import { useStore } from '@/store'
import { useCardStore } from '@/store/card'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { showLoginModalSync } from '@/utils/pages/loginGate'

/** A way to share the content of a page, such as a poster. `event` is the event that `ShareSheet` emits when the user chooses this way. */
export interface ShareAction {
  event: 'shareWechat' | 'showPlacard' | 'showQrCode' | 'saveCard' | 'openSetting'
  label: string
  icon: string
  /** The user must be logged in to share in this way. */
  login?: boolean
}

export const shareActions: ShareAction[] = [
  { event: 'shareWechat', label: '微信分享', icon: 'i-lucide-message-circle' },
  { event: 'showPlacard', label: '生成海报', icon: 'i-lucide-image', login: true },
  { event: 'showQrCode', label: '二维码下载', icon: 'i-lucide-qr-code', login: true },
]

/**
 * Returns whether the user may share the page now. A visitor who has to log in first is asked to do so. In the preview of a business card,
 * nothing can be shared.
 */
export function canShare({ login }: ShareAction) {
  if (useCardStore().preview) return false
  if (!login || useStore().isLogin) return true
  showLoginModalSync().catch(ignoreFailure)
  return false
}
