/**
 * This file runs in the view layer. It connects to the meeting room, puts the video of each person into the frame that the page has drawn
 * for it, and measures how loud each person speaks.
 */
import { BrowserCallRoom, type RoomParticipant } from '@/platform/room'
import { reportFault } from '@/utils/calls/reportFault'

export interface RoomSettings {
  /** The address of the meeting room. It is empty until the user may enter. */
  address: string
  userId: string
  mic: boolean
  camera: boolean
  beauty: boolean
  /** The ids of people whom the user has muted on this phone. */
  silent: string[]
  /** The ids of people whose video the user has hidden on this phone. */
  hidden: string[]
}
export type RoomEvent =
  | { name: 'players'; players: RoomParticipant[] }
  | { name: 'volumes'; volumes: Record<string, number> }
  | { name: 'failed' }

/** Returns the id of the page element that holds a person's video. */
export const getVideoElementId = (userId: string) => `picture-${userId}`

interface Picture {
  video: HTMLVideoElement
  volume: () => number
}

/**
 * Connects this phone with the meeting room. Returns two functions: `follow` applies new settings, and enters or leaves the room if
 * necessary; `leave` leaves the room at once.
 */
export function connectToMeetingRoom(tell: (news: RoomEvent) => void) {
  const pictures = new Map<string, Picture>()
  let order: RoomSettings
  let room: BrowserCallRoom | undefined
  let audioContext: AudioContext | undefined
  let drawTimer: ReturnType<typeof setInterval> | undefined

  /** Returns a function that measures how loud a person speaks, from 0 to 100. */
  function createMeter(stream: MediaStream) {
    const analyser = audioContext!.createAnalyser()
    audioContext!.createMediaStreamSource(stream).connect(analyser)
    const samples = new Uint8Array(analyser.fftSize)
    return () => {
      analyser.getByteTimeDomainData(samples)
      return Math.min(100, Math.round((Math.max(...samples) - 128) * 1.5))
    }
  }

  function showVideo({ userID, stream, beauty }: Pick<RoomParticipant, 'userID' | 'stream' | 'beauty'>) {
    const frame = document.getElementById(getVideoElementId(userID))
    if (!frame || !stream) return
    let picture = pictures.get(userID)
    if (picture?.video.srcObject !== stream) {
      picture?.video.remove()
      const video = document.createElement('video')
      Object.assign(video, { srcObject: stream, autoplay: true, playsInline: true })
      picture = { video, volume: createMeter(stream) }
      pictures.set(userID, picture)
    }
    const { video } = picture
    if (video.parentNode !== frame) frame.append(video)
    video.muted = userID === order.userId || order.silent.includes(userID)
    video.style.cssText = 'width:100%;height:100%;object-fit:cover'
    video.style.visibility = order.hidden.includes(userID) ? 'hidden' : ''
    video.style.filter = beauty ? 'brightness(1.08) contrast(0.94) saturate(1.06)' : ''
  }
  function updateVideos() {
    if (!room) return
    showVideo({ userID: order.userId, stream: room.stream, beauty: order.beauty })
    room.players.forEach(showVideo)
    for (const [id, { video }] of pictures)
      if (id !== order.userId && !room.players.some(({ userID }) => userID === id)) {
        video.remove()
        pictures.delete(id)
      }
    tell({ name: 'volumes', volumes: Object.fromEntries([...pictures].map(([id, { volume }]) => [id, volume()])) })
  }

  function leave() {
    clearInterval(drawTimer)
    const formerRoom = room
    room = undefined
    formerRoom?.leave()
    void audioContext?.close()
    audioContext = undefined
    pictures.clear()
  }
  async function enter() {
    const newRoom = (room = new BrowserCallRoom(order.userId, players => {
      if (newRoom === room) tell({ name: 'players', players: players.map(({ stream: _stream, ...player }) => player) })
    }))
    try {
      // before iOS 14.5, the class has the second name
      const { AudioContext, webkitAudioContext } = window as typeof window & { webkitAudioContext: typeof AudioContext }
      audioContext = new (AudioContext || webkitAudioContext)()
      await newRoom.enter(order.address, true)
      const { mic, camera, beauty } = order
      newRoom.publish({ mic, camera, beauty })
      drawTimer = setInterval(updateVideos, 300)
    } catch (failure) {
      reportFault(failure)
      if (newRoom !== room) return
      leave()
      tell({ name: 'failed' })
    }
  }

  return {
    follow(nextOrder: RoomSettings) {
      const orderBefore = order
      order = nextOrder
      if (!nextOrder.address) return leave()
      if (nextOrder.address !== orderBefore?.address || !room) return void enter()
      const { mic, camera, beauty } = nextOrder
      if (mic !== orderBefore.mic || camera !== orderBefore.camera || beauty !== orderBefore.beauty)
        room.publish({ mic, camera, beauty })
    },
    leave,
  }
}
