/** The types of the native plugins in the app package, as far as the app uses them. */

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

/** The data of an order for WeChat's payment in the app. */
export type WechatOrder = Record<
  'appid' | 'partnerid' | 'prepayid' | 'package' | 'noncestr' | 'timestamp' | 'sign',
  string
>

/** The types of a shared message: a link with a title, a text and a picture, or only a picture. */
export const ShareType = { link: 0, picture: 2 } as const
export interface SharedMessage {
  provider?: string
  scene?: string
  /** One of `ShareType`. */
  type?: number
  title?: string
  summary?: string
  imageUrl?: string
  href?: string
}

/** For each kind of documents: the function that opens Android's picker, and the file types that the iPhone's picker offers. */
export const DOCUMENT_PICKERS = {
  word: { pick: 'pickWord', types: ['com.microsoft.word.doc', 'org.openxmlformats.wordprocessingml.document'] },
  pdf: { pick: 'pickPdf', types: ['com.adobe.pdf'] },
  cad: { pick: 'pickAutocad', types: [] },
  excel: { pick: 'pickExcel', types: ['com.microsoft.excel.xls', 'org.openxmlformats.spreadsheetml.sheet'] },
  ppt: { pick: 'pickPPT', types: ['com.microsoft.powerpoint.ppt', 'org.openxmlformats.presentationml.presentation'] },
  any: { pick: 'pickFile', types: [] },
} as const
export type DocumentKind = keyof typeof DOCUMENT_PICKERS

export interface PickedFile {
  path: string
  name: string
  size: number
}
