/**
 * Replaces the native call view in the browser. `BrowserCallView` has the same operations as the native one, and `CallView.vue` shows its
 * fields on the screen.
 */
import type { CallType } from '@/api/calls/call'
import type { CallViewEvent, CallRoom, CallView } from './callView'
import { BrowserCallRoom, type RoomParticipant } from './room'
import { getRoomSocketAddress } from './getRoomSocketAddress'

const VIDEO: typeof CallType.video = 2

/** The buttons of the call view, with the action that a tap reports. */
export const CALL_BUTTONS = [
  { action: '3', label: '麦克风', state: 'mic' },
  { action: '5', label: '扬声器', state: 'speaker' },
  { action: '2', label: '录音', state: 'recording' },
  { action: '4', label: '摄像头', state: 'camera' },
  { action: '6', label: '翻转', state: 'front' },
  { action: '1', label: '挂断', state: 'hangup' },
] as const

export class BrowserCallView {
  name = ''
  icon = ''
  video = false
  duration = ''
  player?: RoomParticipant
  on = { mic: true, camera: true, front: true, speaker: true, recording: false, hangup: true }
  room?: BrowserCallRoom
  private ios = false
  private ended = false
  private reportedPlayers = '[]'

  constructor(
    private report: (event: CallViewEvent) => void,
    private draw: () => void,
  ) {}

  get buttons() {
    return CALL_BUTTONS.filter(({ state }) => this.video || (state !== 'camera' && state !== 'front'))
  }
  get status() {
    if (this.ended) return '通话已结束'
    if (this.player) return this.duration || '已接通'
    return this.duration ? `${this.duration} · 对方不在房间` : '等待对方加入…'
  }
  tap(action: string) {
    this.report({ detail: { action } })
  }

  readonly operations: CallView = {
    enterRoom: (...args) => {
      this.ios = args.length === 2
      if (args.length === 2) return this.enter(args[0], entered => args[1]({ value: entered ? '1' : '0' }))
      const [userId, icon, name, sdkAppID, userSig, roomId, type, reply] = args
      this.enter({ userId, icon, name, sdkAppID, userSig, roomId, type }, reply)
    },
    exitRoom: () => {
      this.ended = true
      this.room?.leave()
      this.room = undefined
      this.draw()
    },
    muteAudio: mic => {
      this.room?.publish({ mic })
      this.set('mic', mic)
    },
    muteVideo: camera => {
      this.room?.publish({ camera })
      this.set('camera', camera)
    },
    // Switches between the earpiece and the loudspeaker. Android and iOS use opposite values for the earpiece.
    audioRoute: isEarpiece => this.set('speaker', isEarpiece === this.ios),
    switchCamera: front => {
      this.room?.switchCamera(front).then(this.draw, this.draw)
      this.set('front', front)
    },
    setCallingTime: time => {
      this.duration = time
      this.draw()
    },
    setRecording: on => this.set('recording', on),
  }

  private set(state: keyof BrowserCallView['on'], on: boolean) {
    this.on[state] = on
    this.draw()
  }

  private enter(
    { userId, icon, name, userSig, roomId, type }: Record<keyof CallRoom, string | number>,
    reply: (entered: boolean) => void,
  ) {
    Object.assign(this, { name, icon, video: Number(type) === VIDEO })
    this.on.speaker = this.ios // a call begins with the loudspeaker on an iPhone and with the earpiece on Android, as the call screen assumes
    const room = (this.room = new BrowserCallRoom(String(userId), players => this.setPlayers(players)))
    this.draw()
    room.enter(getRoomSocketAddress(roomId, userId, String(userSig)), this.video).then(
      () => reply(true),
      () => reply(false),
    )
  }

  private setPlayers(players: RoomParticipant[]) {
    this.player = players[0]
    this.draw()
    const playerList = JSON.stringify(players.map(({ userID }) => ({ userID })))
    if (playerList === this.reportedPlayers) return
    this.reportedPlayers = playerList
    this.report({ detail: { action: '7', playerList } })
  }
}
