/**
 * The native call view, which is part of the app package, shows a phone call with its buttons and reports each tap. This file contains its
 * types and the function that enters a call.
 */
import { isIos } from './system'

export interface CallRoom {
  userId: string
  /** The picture of the other party. */
  icon: string
  name: string
  sdkAppID: string | number
  userSig: string
  roomId: string
  /** The kind of the phone call, one of `CallType`: 1 voice, 2 video. */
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
export type EnterRoomArguments = AndroidRoom | IosRoom

export interface CallView {
  enterRoom: (...room: EnterRoomArguments) => void
  exitRoom: () => unknown
  muteAudio: (on: boolean) => void
  muteVideo: (on: boolean) => void
  audioRoute: (isEarpiece: boolean) => void
  switchCamera: (isFront: boolean) => void
  setCallingTime: (time: string) => void
  setRecording: (on: boolean) => void
}

/**
 * A tap or a change in the call view. `action`: "1" hang up, "2" record, "3" microphone, "4" camera, "5" loudspeaker or earpiece, "6" other
 * camera, "7" other people have entered or left; `playerList` is then the list of them as JSON text.
 */
export interface CallViewEvent {
  detail: { action: string; playerList?: string }
}

/** Enters the room of a call. Returns false when the user doesn't allow the microphone or camera. */
export const enterRoom = (view: CallView, { userId, icon, name, sdkAppID, userSig, roomId, type }: CallRoom) =>
  new Promise<boolean>(resolve => {
    if (isIos())
      view.enterRoom({ userId, icon, name, sdkAppID, userSig, roomId, type: String(type) }, ({ value }) =>
        resolve(value === '1'),
      )
    else view.enterRoom(userId, icon, name, sdkAppID, userSig, roomId, type, resolve)
  })
