import { computed, reactive, ref } from 'vue'
import { generateUserSig } from '@/api/calls/call'
import type { Player } from '@/platform/room'
import { roomAddress } from '@/platform/roomAddress'
import { mayBegin } from '@/services/pages/mayBegin'
import { useRecord } from '@/services/pages/useRecord'
import { toast } from '@/utils/state/toast'
import type { RoomNews, RoomOrder } from './pictures'

export interface RemotePlayer extends Player {
  /** Not heard on this phone. */
  muteAudio: boolean
  /** Not seen on this phone. */
  muteVideo: boolean
}

export interface RoomQuery {
  roomId: string | number
  userId: string | number
  enableMic?: boolean | string
  enableCamera?: boolean | string
}

/** A room in which everybody hears and sees everybody. */
export function useMeetingRoom(query: RoomQuery) {
  const { roomId = '', userId = '', enableMic, enableCamera } = query
  const pageOptions = { roomId: String(roomId), userId: String(userId) }
  const pusher = reactive({
    enableMic: String(enableMic) !== 'false',
    enableCamera: String(enableCamera) !== 'false',
    beautyLevel: 9,
  })
  const playerList = ref<RemotePlayer[]>([])
  const volumes = ref<Record<string, number>>({})

  // without this signature the room refuses the user
  const signature = useRecord(() => generateUserSig({ userId: pageOptions.userId }))
  const refused = ref(false)
  const page = {
    state: computed(() => (refused.value ? 'failed' : signature.state.value)),
    failure: signature.failure,
    reload() {
      refused.value = false
      return signature.reload()
    },
  }
  const entered = ref(false)
  function enter() {
    entered.value = true
    void signature.reload()
  }
  if (mayBegin(query)) enter()

  const order = computed((): RoomOrder => {
    const { roomId, userId } = pageOptions
    const userSig = signature.record.value
    const ids = (muted: 'muteAudio' | 'muteVideo') =>
      playerList.value.filter(player => player[muted]).map(({ userID }) => userID)
    return {
      address: userSig && !refused.value ? roomAddress(roomId, userId, userSig) : '',
      userId,
      mic: pusher.enableMic,
      camera: pusher.enableCamera,
      beauty: pusher.beautyLevel > 0,
      silent: ids('muteAudio'),
      hidden: ids('muteVideo'),
    }
  })

  function takePlayers(players: Player[]) {
    const before = playerList.value
    const idsOf = (list: Player[]) => list.map(({ userID }) => userID)
    playerList.value = players.map(player => {
      const old = before.find(({ userID }) => userID === player.userID)
      return {
        ...player,
        // what was chosen on this phone holds until the player himself switches his microphone or camera
        muteAudio: old && old.mic === player.mic ? old.muteAudio : !player.mic,
        muteVideo: old && old.camera === player.camera ? old.muteVideo : !player.camera,
      }
    })
    const came = idsOf(players).filter(id => !idsOf(before).includes(id))
    const left = idsOf(before).filter(id => !idsOf(players).includes(id))
    came.forEach(id => toast(`${id} 进入了房间`))
    left.forEach(id => toast(`${id} 离开了房间`))
  }
  function onNews(news: RoomNews) {
    if (news.name === 'players') takePlayers(news.players)
    else if (news.name === 'volumes') volumes.value = news.volumes
    else refused.value = true
  }

  return {
    pageOptions,
    entered,
    enter,
    page,
    pusher,
    playerList,
    volumes,
    order,
    onNews,
    pusherAudioHandler: () => void (pusher.enableMic = !pusher.enableMic),
    pusherCameraHandler: () => void (pusher.enableCamera = !pusher.enableCamera),
    pusherBeautyHandler: () => void (pusher.beautyLevel = pusher.beautyLevel ? 0 : 9),
    mutePlayerHandle: (player: RemotePlayer, what: 'muteAudio' | 'muteVideo') => void (player[what] = !player[what]),
  }
}
