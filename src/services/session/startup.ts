import { nextTick } from 'vue'
import { getAuditSwitch, getTencentId, queryMyStore } from '@/api/basics'
import { CallType } from '@/api/calls/call'
import { env } from '@/env'
import { callIosPlugin, getNativePlugin, getTokenParameter } from '@/platform/plugins'
import { closeStartPicture, getRequestedPage, isIos, onOpenedByOtherApp } from '@/platform/system'
import { useStore } from '@/store'
import { useCallStore } from '@/store/call'
import { inBackground } from '@/utils/calls/request'
import { ringForPushedCall, type CallPushPayload } from '@/services/calls/callPush'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { getToken, loginExpiry, storedUser } from '@/utils/calls/token'
import { currentPage, openHome, openPage } from '@/utils/pages/page'
import { parseJson } from '@/utils/text/text'
import { mainPageShown } from './firstPage'
import { clearUserState } from './session'
import { userInfo } from './userInfo'

let loadingCallApp: Promise<void> | undefined
/** Loads the app's id for the Tencent service that transmits phone calls. If the id is loading already, no second request is sent. */
export const loadCallAppId = () =>
  (loadingCallApp ??= getTencentId(undefined, inBackground)
    .then(
      ({ code, data }) => {
        if (code === 200 && data?.sdkAppID) useCallStore().setSdkAppID(data.sdkAppID)
      },
      () => {},
    )
    .finally(() => {
      loadingCallApp = undefined
    }))

async function loadSwitches() {
  const answer = await getAuditSwitch(undefined, inBackground).catch(ignoreFailure)
  if (answer?.code !== 200) return
  const store = useStore()
  const switches = answer.data ?? []
  store.setAuditSwitch(switches)
  const ios = switches.find(({ text }) => text === 'IOS')
  if (ios) store.setIOSSubmit(Number(ios.values) !== 0)
}

async function handlePushedCall() {
  if (isIos()) {
    const { data } = await callIosPlugin('PVNotificationServiceData', getTokenParameter())
    const payload = (data?.length ?? 0) < 10 ? {} : parseJson<CallPushPayload>(data, {})
    if (payload.roomId) ringForPushedCall(payload, 700)
  } else {
    getNativePlugin('BaseModule').getMessageBody(text => {
      const { extra } = parseJson<{ extra?: CallPushPayload }>(text, {})
      if (extra?.type == CallType.voice || extra?.type == CallType.video) ringForPushedCall(extra)
    })
  }
}

/** Opens the page for which a mini program of WeChat has opened the app. */
async function openRequestedPage() {
  await mainPageShown
  const url = getRequestedPage()
  if (url && url !== currentPage().fullPath) openPage(url)
}

function checkVersion() {
  if (isIos())
    callIosPlugin('checkAppVersionIsNeedUpdate', {
      ...getTokenParameter(),
      type: '5',
      url: `${env.API_URL}/inkvaleapi/common/checkUserVersion`,
    })
  else getNativePlugin('UpgradeModule').checkUpgrade(getToken())
}

/** To be called once, when the app starts. */
export async function handleLaunch() {
  setTimeout(closeStartPicture, 10000) // in case the first page fails to open
  setTimeout(openRequestedPage, isIos() ? 1000 : 0) // an iPhone reports the address a moment after the start
  onOpenedByOtherApp(openRequestedPage)
  // The user counts as signed in until the backend refuses his token. So he isn't asked to log in after each reload.
  useStore().setIsLogin(getToken() !== '')
  useStore().setUserInfo(storedUser())
  if (!getToken()) return // without a token, the next request would fail, and the login dialog would cover the agreements
  const answer = await queryMyStore(undefined, inBackground).catch(ignoreFailure)
  if (answer?.code === 200) useStore().setMyStoreInfo(answer.data)
}

/** To be called each time the app comes to the foreground, also after its start. */
export function handleForeground() {
  loadCallAppId()
  if (isIos()) setTimeout(handlePushedCall, 600)
  if (getToken()) userInfo().catch(ignoreFailure)
  else useStore().setIsLogin(false)
  loadSwitches()
  if (!isIos()) handlePushedCall()
  checkVersion()
}

/**
 * To be called when the user has signed in or out in another window of this browser, or his login has expired there. `formerToken` is the
 * token that was stored before. It is null after a sign-out, because signing out empties the storage first.
 */
export async function handleTokenChange(token: string, formerToken: string | null) {
  const store = useStore()
  const { isLogin } = store
  clearUserState()
  if (token) {
    await nextTick() // lets the pages react to the sign-out
    store.setIsLogin(true)
    store.setUserInfo(storedUser())
    return void userInfo().catch(ignoreFailure)
  }
  if (formerToken !== null) loginExpiry.refused = formerToken
  else if (isLogin) openHome(0, 'alone')
}
