import type { App } from 'vue'
import { env } from '@/env'
import { $addRecordFunction } from '@/services/session/behaviour'
import { goBack, currentPage } from '@/utils/pages/page'
import { storedUser } from '@/utils/calls/token'

const HOME = '/pages_first_one/AllHomeIndex/AllHomeIndex?index=0'

/** Adds the user's promotion code to a path that he shares. */
export function addInviteCode(path: string) {
  const { promotionCode } = storedUser()
  return promotionCode
    ? `${path}${path.includes('?') ? '&' : '?'}inviteCode=${encodeURIComponent(promotionCode)}`
    : path
}

/**
 * Returns the path that is shared for the current page. Some pages can't be opened by other users. For these, it returns the path of the
 * app's main page.
 */
export function isNavPathIndex() {
  const { fullPath } = currentPage()
  return addInviteCode(
    /login|liveWeb|webView|preview|agreement/.test(fullPath)
      ? HOME
      : fullPath.replace(/([?&])inviteCode=[^&]*&?/, '$1').replace(/[?&]$/, ''),
  )
}

const ICONS: Record<string, string> = {
  jpg: 'jpg',
  jpeg: 'jpg',
  png: 'png',
  ppt: 'ppt',
  pptx: 'ppt',
  text: 'text',
  txt: 'text',
  pdf: 'pdf',
  xlsx: 'excel',
  xls: 'excel',
  doc: 'word',
  docx: 'word',
}
/** Returns the address of the icon for a type of files. The extension must be in lower case. */
export const getFileTypeIcon = (extension: string) =>
  `${env.ALI_CLOUD.OSS.cardUrl}${ICONS[extension] ?? 'other'}-file-icon.png`

export const $bus = {
  emit: (name: string, ...values: unknown[]) => uni.$emit(name, ...values),
  on: (name: string, listener: (...values: never[]) => void) => uni.$on(name, listener as never),
  off: (name: string, listener?: (...values: never[]) => void) => uni.$off(name, listener as never),
}

function metrics() {
  const { statusBarHeight = 0, screenHeight } = uni.getSystemInfoSync()
  const navBarHeight = 44
  return {
    statusBarHeight,
    screenHeight,
    navBarHeight,
    bottomSafeArea: 0,
    /** The place of the menu button. All values are zero, because only a mini-program has a menu button beside its navigation bar. */
    menuButton: { top: 0, right: 0, height: 0, width: 0 },
    customNavPaddingTop: `${statusBarHeight + navBarHeight}px`,
    customNavWithoutMenuWidth: '100vw',
  }
}

/** Shows pictures full screen, beginning with `current`. The code of the picture viewer is loaded at the first use. */
export const $previewPictures = async (urls: string[], current: string) =>
  (await import('@/utils/files/previewPictures')).previewPictures(urls, current)

const helpers = { goBack, getFileTypeIcon, $previewPictures, $bus, $addRecordFunction, ...env }
type Globals = typeof helpers & ReturnType<typeof metrics>

declare module 'vue' {
  interface ComponentCustomProperties extends Globals {}
}

interface Share {
  title: string
  imageUrl: string
}
const shareOf = (page: { share?: Partial<Share> }) => ({ title: '服务美好生活', imageUrl: '', ...page.share })

/** Adds the functions and values that every template can use without an import, and the sharing functions of every page. */
export function installGlobals(app: App) {
  // the sizes of the screen are measured once, because the app can't be rotated
  Object.assign(app.config.globalProperties, helpers, metrics())
  app.mixin({
    onUnload: () => uni.hideLoading(),
    onShareAppMessage(this: { share?: Partial<Share> }) {
      return { ...shareOf(this), path: isNavPathIndex() }
    },
    onShareTimeline(this: { share?: Partial<Share> }) {
      const { promotionCode } = storedUser()
      return { ...shareOf(this), query: promotionCode ? `inviteCode=${encodeURIComponent(promotionCode)}` : '' }
    },
  })
}
