/** The native plugins in the app package, as far as the app uses them. */
import { readStorage } from './phoneStorage'
// #ifdef H5
import * as web from './plugins.web'
// #endif

type Reply<Answer> = (answer: Answer) => void
type Ios<Sent, Answer = unknown> = (sent: Sent, reply: Reply<Answer>) => void
interface Bearer {
  token: string
}
interface FileAnswer {
  code: number | string
  data: { filepath: string }
}

export interface IosPlugin {
  PVNotificationServiceData: Ios<Bearer, { data: string }>
  checkAppVersionIsNeedUpdate: Ios<Bearer & { type: string; url: string }>
  exitApplication: Ios<Bearer>
  showCallingDialog: Ios<{ name: string; icon: string; type: string }, { value: string }>
  dismissCallingDialog: Ios<object>

  yxCanOneKeyLogin: Ios<object, { value: string }>
  yxGetOneKeyLoginToken: Ios<object, { code: string; token: string; appKey: string }>
  quitLoginPage: Ios<object>
  PVDeviceIdentification: Ios<Bearer, { data: { uuid: string } }>
  PVNotificationDeviceTokenData: Ios<Bearer, { data: string }>

  PVisWXAppInstalled: Ios<Bearer, { data: { statu: number } }>
  yxOpWechatCustomerService: Ios<{ url: string; corpid: string }>

  yxGetLocationData: Ios<Bearer, { value: string }>
  yxGetCoordinate: Ios<
    { latitude: number; longitude: number; type: string },
    { data: { latitude: number; longitude: number } }
  >
  yxCanInstallMapApp: Ios<
    { latitudeEnd: number; longitudeEnd: number },
    Record<'iosamap' | 'applemap' | 'baidumap' | 'qqmap', { isInstallApp: string; url: string } | undefined>
  >
  yxJumpIosMapApp: Ios<{ mapUrl: string }, { value: string }>

  PVVideoAuthAction: Ios<Bearer, { status: number }>
  /** Asks for the microphone. `value` is "1" when the app may use it. */
  yxGetMicrophonePermission: Ios<object, { value: string }>
  /** Lets the user select a file. With a `url`, the file is also uploaded. */
  showSelectDefferentFileData: Ios<
    { suffix: string[]; fileDirectory?: string; url?: string; token?: string },
    {
      code?: number | string
      data: { filepath?: string; code?: number | string; data?: string; filename?: string; errorMsg?: string }
    }
  >
  yxuniAppDownloadFileData: Ios<{ fileDirectory: string; filename: string; fileUrlString: string }, FileAnswer>
  PVUniMoveFileToDir: Ios<{ originalFileDirectory: string; goalFileDirectory: string }, FileAnswer>

  openPVZBZhuBoWith: Ios<Record<string, string>>
  openPVZBDemanWith: Ios<Record<string, string>>
}

export interface AndroidPlugins {
  BaseModule: {
    getMessageBody: (reply: Reply<string>) => void
    showCallingDialog: (name: string, icon: string, type: number, reply: Reply<boolean>) => void
    dismissCallingDialog: () => void
    setAgreedPolicy: (agreed: boolean) => void
    canOneKeyLogin: (reply: Reply<boolean>) => void
    getLoginToken: (reply: Reply<string>) => void
    quitLoginPage: () => void
    loginSuccess: (token: string) => void
    openWXKefu: () => void
  }
  UpgradeModule: { checkUpgrade: (token: string) => void }
  PermissionModule: {
    checkCamera: (reply: Reply<boolean>) => void
    checkSaveAndRead: (reply: Reply<boolean>) => void
    checkLocation: (reply: Reply<boolean>) => void
    checkNotification: (reply: Reply<boolean>) => void
    checkRecordeAudio: (reply: Reply<boolean>) => void
    notificationSettings: () => void
    requestPermissions: (kind: 'camera' | 'file' | 'location' | 'record', reply: Reply<boolean>) => void
    checkOrRequestStoragePermission: (reply: Reply<boolean>) => void
  }
  FilePickerModule: Record<
    'pickWord' | 'pickPdf' | 'pickAutocad' | 'pickExcel' | 'pickPPT' | 'pickFile',
    (reply: Reply<string>) => void
  >
}

export interface Plugins extends AndroidPlugins {
  DCTestUniPlugin: IosPlugin
}

/** Returns a native plugin of the app package. */
export function getNativePlugin<Name extends keyof Plugins>(name: Name): Plugins[Name] {
  // #ifdef H5
  return web.plugins[name] as unknown as Plugins[Name]
  // #endif
  // #ifndef H5
  return uni.requireNativePlugin(name) as unknown as Plugins[Name]
  // #endif
}

type IosSent<Name extends keyof IosPlugin> = Parameters<IosPlugin[Name]>[0]
type IosAnswer<Name extends keyof IosPlugin> = Parameters<Parameters<IosPlugin[Name]>[1]>[0]

/** Calls an operation of the iOS plugin and returns its answer. */
export const callIosPlugin = <Name extends keyof IosPlugin>(operation: Name, sent: IosSent<Name>) =>
  new Promise<IosAnswer<Name>>(resolve => {
    // The operation is called as a method of the plugin, because the runtime needs the plugin as `this`.
    const ios = getNativePlugin('DCTestUniPlugin') as unknown as Record<
      Name,
      (sent: IosSent<Name>, reply: typeof resolve) => void
    >
    ios[operation](sent, resolve)
  })

export const getTokenParameter = () => ({ token: `bearer ${readStorage('token')}` })

/** Opens the app package's own screen for a live broadcast. For Android. */
export function openBroadcastScreen(room: object) {
  // #ifdef H5
  web.tellToUsePhoneApp()
  // #endif
  // #ifndef H5
  const activity = plus.android.runtimeMainActivity()
  const helper = plus.android.importClass(`${plus.android.invoke(activity, 'getPackageName')}.Helper`) as unknown as {
    jump: (...values: unknown[]) => void
  }
  helper.jump(activity, JSON.stringify(room), readStorage('token'), readStorage('userinfo'))
  // #endif
}
