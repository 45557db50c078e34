/**
 * What the user allows the app: everything, unless the session storage says otherwise under "phone". `{"denied":["camera"]}` means that he
 * has refused the camera for good, as in the web edition. With `{"undecided":["camera"]}`, the phone asks him when the app needs the
 * camera.
 */
import { askUser } from './dialogs'
import { isIphone } from './system'

const names = { camera: '相机', record: '麦克风', file: '照片和文件', location: '位置', notification: '通知' }
export type Permission = keyof typeof names

interface State {
  denied?: Permission[]
  undecided?: Permission[]
  /** Another app is using the camera, so this app gets no picture. */
  cameraInUse?: boolean
}
export const readState = () => JSON.parse(sessionStorage.getItem('phone') ?? '{}') as State

export function hasPermission(permission: Permission) {
  const { denied = [], undecided = [] } = readState()
  return ![...denied, ...undecided].includes(permission)
}

const refusedOnce = new Set<Permission>()
/** Returns whether the app has the permission. An iPhone asks the user only once, Android asks him again after his first refusal. */
export async function requestPermission(permission: Permission) {
  const state = readState()
  if (!state.undecided?.includes(permission)) return hasPermission(permission)
  const isAllowed = await new Promise<boolean>(resolve =>
    askUser([`允许应用使用${names[permission]}吗？`], ['允许', '不允许'], ({ index }) => resolve(index === 0)),
  )
  const isFinal = isAllowed || isIphone || refusedOnce.has(permission)
  refusedOnce.add(permission)
  if (isFinal) {
    state.undecided = state.undecided.filter(name => name !== permission)
    if (!isAllowed) state.denied = [...(state.denied ?? []), permission]
    sessionStorage.setItem('phone', JSON.stringify(state))
  }
  return isAllowed
}
