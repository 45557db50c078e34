import { callIosPlugin, getNativePlugin } from './plugins'
import { isIos } from './system'

const checks = {
  camera: 'checkCamera',
  file: 'checkSaveAndRead',
  location: 'checkLocation',
  notification: 'checkNotification',
  record: 'checkRecordeAudio',
} as const

/** Whether the user has already given the app a permission on Android. This never asks the user. */
export const hasPermission = (kind: keyof typeof checks) =>
  new Promise<boolean>(resolve => getNativePlugin('PermissionModule')[checks[kind]](resolve))

/** Asks the user for a permission on Android, unless he has given it already. Returns whether the app has it. */
export const requestPermission = async (kind: Exclude<keyof typeof checks, 'notification'>) =>
  (await hasPermission(kind)) ||
  new Promise<boolean>(resolve => getNativePlugin('PermissionModule').requestPermissions(kind, resolve))

/** Returns whether the app may use the microphone. If the user hasn't decided yet, he is asked. */
export const requestMicrophone = async () =>
  isIos() ? (await callIosPlugin('yxGetMicrophonePermission', {})).value === '1' : requestPermission('record')

/**
 * Returns whether the app may read the documents on the phone. On Android, the user is asked if necessary. An iPhone needs no permission
 * for this.
 */
export const requestDocumentAccess = async () =>
  isIos() ||
  new Promise<boolean>(resolve => getNativePlugin('PermissionModule').checkOrRequestStoragePermission(resolve))

/** Opens the phone's settings for this app, where the user can change its permissions. */
export function openAppSettings() {
  // #ifndef H5
  uni.openAppAuthorizeSetting({})
  // #endif
}
