import { getAuditSwitch, getTencentId, queryMyStore } from '@/api/basics'
import { CallType } from '@/api/calls/call'
import { env } from '@/env'
import { askIos, bearer, isIos, launchPath, plugin } from '@/platform/native'
import { useStore } from '@/store'
import { useTrtcStore } from '@/store/call'
import { silent } from '@/utils/calls/request'
import { takeInvitation, type CallPushPayload } from '@/services/calls/callPush'
import { getToken, login, storedUser } from '@/utils/calls/token'
import { openHome } from '@/utils/pages/page'
import { parseJson } from '@/utils/text/text'
import { forgetUser } from './session'
import { userInfo } from './userInfo'

let askingCallApp: Promise<void> | undefined
/** The id under which calls enter the real-time service. The app and its home shell ask for it at the same moment: that is one request. */
export const loadCallApp = () =>
  (askingCallApp ??= getTencentId(undefined, silent)
    .then(
      ({ code, data }) => {
        if (code === 200 && data?.sdkAppID) useTrtcStore().setSdkAppID(data.sdkAppID)
      },
      () => {},
    )
    .finally(() => {
      askingCallApp = undefined
    }))

async function loadSwitches() {
  const answer = await getAuditSwitch(undefined, silent).catch(() => undefined)
  if (answer?.code !== 200) return
  const store = useStore()
  const switches = answer.data ?? []
  store.setAuditSwitch(switches)
  const ios = switches.find(({ text }) => text === 'IOS')
  if (ios) store.setIOSSubmit(Number(ios.values) !== 0)
}

const { yxUrl, xdUrl } = env.ALI_CLOUD.OSS
const fonts = new Map([
  ['PingFang SC', `${yxUrl}OPPOSansRegular.ttf`],
  ['Medium PingFang SC', `${yxUrl}OPPOSansMedium.ttf`],
  ['ZhenyanGB', `${xdUrl}yxxdztb.ttf`],
])
/** Once per process; a font that failed is tried again at the next foreground. */
const loadFonts = () =>
  fonts.forEach((source, family) =>
    uni.loadFontFace({
      global: true,
      family,
      source: `url("${source}")`,
      success: () => void fonts.delete(family),
      fail() {},
    }),
  )

async function readInvitation() {
  if (isIos()) {
    const { data } = await askIos('PVNotificationServiceData', bearer())
    const payload = (data?.length ?? 0) < 10 ? {} : parseJson<CallPushPayload>(data, {})
    if (payload.roomId) takeInvitation(payload, 700)
  } else {
    plugin('BaseModule').getMessageBody(text => {
      const { extra } = parseJson<{ extra?: CallPushPayload }>(text, {})
      if (extra?.type == CallType.voice || extra?.type == CallType.video) takeInvitation(extra)
    })
  }
}

function followLaunchPath() {
  const url = launchPath()
  if (url) uni.navigateTo({ url })
}

function checkVersion() {
  if (isIos())
    askIos('checkAppVersionIsNeedUpdate', {
      ...bearer(),
      type: '5',
      url: `${env.API_URL}/inkvaleapi/common/checkUserVersion`,
    })
  else plugin('UpgradeModule').checkUpgrade(getToken())
}

/** Once per process. */
export async function launched() {
  // a stored login counts until the backend refuses it: a reload does not ask signed-in users to log in
  useStore().setIsLogin(getToken() !== '')
  useStore().setUserInfo(storedUser())
  if (!getToken()) return // a refusal would ask for a login over the agreement gate
  const answer = await queryMyStore(undefined, silent).catch(() => undefined)
  if (answer?.code === 200) useStore().setMyStoreInfo(answer.data)
}

/** At each return to the foreground; the first one follows the launch. */
export function shown() {
  loadCallApp()
  if (isIos()) setTimeout(readInvitation, 600)
  if (getToken()) userInfo().catch(() => {})
  else useStore().setIsLogin(false)
  loadSwitches()
  if (fonts.size) setTimeout(loadFonts, 3000)
  if (isIos()) {
    setTimeout(followLaunchPath, 1000)
  } else {
    followLaunchPath()
    readInvitation()
  }
  checkVersion()
}

/** Somebody has signed out or in, or his login has expired, in another window of this browser; `before` is null where a sign-out or a login has emptied the storage. */
export function tokenChanged(token: string, before: string | null) {
  const { isLogin } = useStore()
  forgetUser()
  if (token) return void userInfo().catch(() => {})
  if (before !== null) login.refused = before
  else if (isLogin) openHome(0, 'alone')
}
