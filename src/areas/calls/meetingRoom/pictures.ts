/** In the view layer: the room itself, its pictures in the frames that the page has drawn for them, and how loud everybody is. */
import { Room, type Player } from '@/platform/room'

export interface RoomOrder {
  /** Empty until the user may enter. */
  address: string
  userId: string
  mic: boolean
  camera: boolean
  beauty: boolean
  /** Whom one does not want to hear, or see, on this phone. */
  silent: string[]
  hidden: string[]
}
export type RoomNews =
  { name: 'players'; players: Player[] } | { name: 'volumes'; volumes: Record<string, number> } | { name: 'failed' }

export const frameOf = (userId: string) => `picture-${userId}`

interface Picture {
  video: HTMLVideoElement
  volume: () => number
}

export function roomPictures(tell: (news: RoomNews) => void) {
  const pictures = new Map<string, Picture>()
  let order: RoomOrder
  let room: Room | undefined
  let sound: AudioContext | undefined
  let clock: ReturnType<typeof setInterval> | undefined

  /** Per cent. */
  function meter(stream: MediaStream) {
    const analyser = sound!.createAnalyser()
    sound!.createMediaStreamSource(stream).connect(analyser)
    const samples = new Uint8Array(analyser.fftSize)
    return () => {
      analyser.getByteTimeDomainData(samples)
      return Math.min(100, Math.round((Math.max(...samples) - 128) * 1.5))
    }
  }

  function draw({ userID, stream, beauty }: Pick<Player, 'userID' | 'stream' | 'beauty'>) {
    const frame = document.getElementById(frameOf(userID))
    if (!frame || !stream) return
    let picture = pictures.get(userID)
    if (picture?.video.srcObject !== stream) {
      picture?.video.remove()
      const video = document.createElement('video')
      Object.assign(video, { srcObject: stream, autoplay: true, playsInline: true })
      picture = { video, volume: meter(stream) }
      pictures.set(userID, picture)
    }
    const { video } = picture
    if (video.parentNode !== frame) frame.append(video)
    video.muted = userID === order.userId || order.silent.includes(userID)
    video.style.cssText = 'width:100%;height:100%;object-fit:cover'
    video.style.visibility = order.hidden.includes(userID) ? 'hidden' : ''
    video.style.filter = beauty ? 'brightness(1.08) contrast(0.94) saturate(1.06)' : ''
  }
  function drawAll() {
    if (!room) return
    draw({ userID: order.userId, stream: room.stream, beauty: order.beauty })
    room.players.forEach(draw)
    for (const [id, { video }] of pictures)
      if (id !== order.userId && !room.players.some(({ userID }) => userID === id)) {
        video.remove()
        pictures.delete(id)
      }
    tell({ name: 'volumes', volumes: Object.fromEntries([...pictures].map(([id, { volume }]) => [id, volume()])) })
  }

  function leave() {
    clearInterval(clock)
    const left = room
    room = undefined
    left?.leave()
    void sound?.close()
    sound = undefined
    pictures.clear()
  }
  async function enter() {
    const mine = (room = new Room(order.userId, players => {
      if (mine === room) tell({ name: 'players', players: players.map(({ stream: _stream, ...player }) => player) })
    }))
    sound = new AudioContext()
    try {
      await mine.enter(order.address, true)
      const { mic, camera, beauty } = order
      mine.publish({ mic, camera, beauty })
      clock = setInterval(drawAll, 300)
    } catch {
      if (mine !== room) return
      leave()
      tell({ name: 'failed' })
    }
  }

  return {
    follow(next: RoomOrder) {
      const before = order
      order = next
      if (!next.address) return leave()
      if (next.address !== before?.address || !room) return void enter()
      const { mic, camera, beauty } = next
      if (mic !== before.mic || camera !== before.camera || beauty !== before.beauty)
        room.publish({ mic, camera, beauty })
    },
    leave,
  }
}
