import { type AppSummary, USED_APP_STATUS, UrlType, addUsedLog } from '@/api/home/apps'
import { ReactionTargetKind } from '@/api/works/works'
import { isIos } from '@/platform/system'
import { useStore } from '@/store'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { confirm } from '@/utils/pages/confirm'
import { showLoginModalSync } from '@/utils/pages/loginGate'
import { pageUrl } from '@/utils/pages/page'
import { storedUser } from '@/utils/calls/token'
import { trustWebAddress } from '@/utils/pages/webAddress'
import { toast } from '@/utils/state/toast'

export const showAppNotBuiltToast = () => toast('该功能还未开发')

/**
 * Tells the user that the content of the application is made by AI, and waits until he has confirmed. On an iPhone, it does nothing,
 * because the App Store already says so.
 */
export async function showAiNotice() {
  const message = '内容由AI生成，禁止利用功能从事违法活动'
  if (!isIos()) await confirm({ title: '提示', message, confirmTxt: '确定', showCancel: false })
}

/** Opens the web page of an application, where the user is signed in. */
function openWebApp(
  { appUrl: webUrl, title }: Partial<Pick<AppSummary, 'appUrl' | 'title'>>,
  page: '/pages_AIAid/webView/webView' | '/pages_editor/webView/webView' = '/pages_AIAid/webView/webView',
) {
  if (!webUrl) return showAppNotBuiltToast()
  trustWebAddress(webUrl)
  uni.navigateTo({ url: pageUrl(page, { webUrl, title, uid: storedUser().userId }) })
}

interface Options {
  /** Whether the user is first told that the content is made by AI. This only happens if the name of the application contains "AI". */
  notice?: boolean
  /**
   * Set when the user opens the application from the page with its details. If the application is a website, `onlineEditor.vue` then shows
   * it, not `webPage.vue`.
   */
  detail?: boolean
}

/** Opens an application of the app centre and records its use. Returns true if it was opened. */
export async function openAppCentreEntry(app: AppSummary, { notice, detail }: Options = {}) {
  const { id, title, appUrl, urlType } = app
  if (detail && !appUrl) return showAppNotBuiltToast()
  if (!useStore().isLogin) return showLoginModalSync().catch(ignoreFailure)
  if (!detail && String(id) === '-91')
    return void uni.navigateTo({ url: pageUrl('/pages_invoice/moreFunction/moreFunction') })
  if (!appUrl) return showAppNotBuiltToast()
  if (notice && title.includes('AI')) await showAiNotice()

  if (Number(urlType) === UrlType.web) openWebApp(app, detail ? '/pages_editor/webView/webView' : undefined)
  else if (Number(urlType) === UrlType.page) uni.navigateTo({ url: appUrl, fail: showAppNotBuiltToast })
  else showAppNotBuiltToast()
  addUsedLog({ target: id, type: ReactionTargetKind.app }).then(
    ({ code }) => {
      if (code === 200) app.isUsed = USED_APP_STATUS
    },
    () => {},
  )
  return true
}
