/** The app package's own view of a call: it draws the call with its buttons and reports each tap. */
import { isIos } from './native'

export interface CallRoom {
  userId: string
  /** Of the other side. */
  icon: string
  name: string
  sdkAppID: string | number
  userSig: string
  roomId: string
  /** 1 voice, 2 video. */
  type: number
}
type AndroidRoom = [
  userId: string,
  icon: string,
  name: string,
  sdkAppID: string | number,
  userSig: string,
  roomId: string,
  type: number,
  reply: (entered: boolean) => void,
]
type IosRoom = [room: Omit<CallRoom, 'type'> & { type: string }, reply: (answer: { value: string }) => void]
export type EnterRoom = AndroidRoom | IosRoom

export interface CallView {
  enterRoom: (...room: EnterRoom) => void
  exitRoom: () => unknown
  muteAudio: (on: boolean) => void
  muteVideo: (on: boolean) => void
  audioRoute: (isEarpiece: boolean) => void
  switchCamera: (isFront: boolean) => void
  setCallingTime: (time: string) => void
  setRecording: (on: boolean) => void
}

/** "1" hang up, "2" record, "3" microphone, "4" camera, "5" sound route, "6" other camera, "7" the list of the others, as JSON. */
export interface CallReport {
  detail: { action: string; playerList?: string }
}

/** Resolves with whether the user is in; not when microphone or camera are refused. */
export const enterRoom = (view: CallView, { userId, icon, name, sdkAppID, userSig, roomId, type }: CallRoom) =>
  new Promise<boolean>(resolve => {
    if (isIos())
      view.enterRoom({ userId, icon, name, sdkAppID, userSig, roomId, type: String(type) }, ({ value }) =>
        resolve(value === '1'),
      )
    else view.enterRoom(userId, icon, name, sdkAppID, userSig, roomId, type, resolve)
  })
