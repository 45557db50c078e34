import type { CallType } from '@/api/calls/call'
import { env } from '@/env'
import { showDialog } from './dialog.web'
import { toGcj } from './location.web'
import type { Plugins } from './plugins'
import { openWindow } from './websites.web'

/**
 * Returns what the simulated phone lacks: WeChat, or permissions that the user has denied. To try this out, store for example
 * `{"noWechat":true}` under "phone" in the session storage.
 */
const simulatedPhone = () =>
  JSON.parse(sessionStorage.getItem('phone') ?? '{}') as { noWechat?: boolean; denied?: string[] }
const allowed = (kind: string) => !simulatedPhone().denied?.includes(kind)

const VOICE: typeof CallType.voice = 1
let ringing: ReturnType<typeof showDialog> | undefined
async function callingDialog(name: string, icon: string, type: number, reply: (accepted: boolean) => void) {
  const callDialog = (ringing = showDialog(
    name,
    type === VOICE ? '邀请你语音通话' : '邀请你视频通话',
    ['接听', '拒绝'],
    icon,
  ))
  const answer = await callDialog.answer
  if (answer) reply(answer === '接听')
}
const dismiss = () => ringing?.close()

/**
 * Returns the call invitation that a push notification would deliver. To try out calls, store an invitation as JSON text under
 * "pushPayload" in the session storage.
 */
function pushPayload() {
  const payload = sessionStorage.getItem('pushPayload') ?? ''
  sessionStorage.removeItem('pushPayload')
  return payload
}

const doNothing = () => {}

export const tellToUsePhoneApp = () => uni.showModal({ title: '提示', content: '请在手机App中打开', showCancel: false })
/** Opens the platform's customer service, which is a web page of WeChat. */
const customerService = () => (env.CUSTOMER_URL ? openWindow(env.CUSTOMER_URL) : tellToUsePhoneApp())
const check = (kind: string) => (reply: (yes: boolean) => void) => reply(allowed(kind))

/**
 * The operations of the native plugins that a browser can replace. Screens call the other operations only after asking whether the phone
 * supports them.
 */
export const plugins = {
  DCTestUniPlugin: {
    PVNotificationServiceData: (_, reply) => reply({ data: pushPayload() }),
    checkAppVersionIsNeedUpdate: doNothing,
    showCallingDialog: ({ name, icon, type }, reply) =>
      callingDialog(name, icon, Number(type), accepted => reply({ value: accepted ? '1' : '0' })),
    dismissCallingDialog: dismiss,
    yxCanOneKeyLogin: (_, reply) => reply({ value: '0' }),
    PVNotificationDeviceTokenData: doNothing,
    PVisWXAppInstalled: (_, reply) => reply({ data: { statu: simulatedPhone().noWechat ? 0 : 1 } }),
    yxOpWechatCustomerService: customerService,
    yxCanInstallMapApp: (_, reply) =>
      reply({ iosamap: undefined, applemap: undefined, baidumap: undefined, qqmap: undefined }),
    PVVideoAuthAction: (_, reply) => reply({ status: allowed('camera') ? 1 : 0 }),
    yxGetMicrophonePermission: (_, reply) => reply({ value: allowed('record') ? '1' : '0' }),
    yxGetLocationData: (_, reply) => reply({ value: allowed('location') ? '1' : '0' }),
    yxGetCoordinate: (place, reply) => void toGcj(place).then(data => reply({ data })),
    openPVZBZhuBoWith: (_, reply) => {
      tellToUsePhoneApp()
      reply({})
    },
    openPVZBDemanWith: (_, reply) => {
      tellToUsePhoneApp()
      reply({})
    },
    yxuniAppDownloadFileData: ({ fileUrlString: url }, reply) =>
      uni.downloadFile({
        url,
        success: ({ statusCode: code, tempFilePath: filepath }) => reply({ code, data: { filepath } }),
        fail: () => reply({ code: 500, data: { filepath: '' } }),
      }),
    PVUniMoveFileToDir: ({ originalFileDirectory: filepath }, reply) => reply({ code: 200, data: { filepath } }),
  } satisfies Partial<Plugins['DCTestUniPlugin']>,
  BaseModule: {
    getMessageBody: reply => reply(pushPayload()),
    showCallingDialog: callingDialog,
    dismissCallingDialog: dismiss,
    openWXKefu: customerService,
    setAgreedPolicy: doNothing,
    canOneKeyLogin: reply => reply(false),
    loginSuccess: doNothing,
  } satisfies Partial<Plugins['BaseModule']>,
  UpgradeModule: { checkUpgrade: doNothing },
  PermissionModule: {
    checkCamera: check('camera'),
    checkSaveAndRead: check('file'),
    checkLocation: check('location'),
    checkNotification: check('notification'),
    checkRecordeAudio: check('record'),
    notificationSettings: tellToUsePhoneApp,
    requestPermissions: (kind, reply) => reply(allowed(kind)),
    checkOrRequestStoragePermission: check('file'),
  } satisfies Plugins['PermissionModule'],
  FilePickerModule: {},
}
