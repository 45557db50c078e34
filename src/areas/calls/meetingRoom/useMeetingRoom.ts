import { computed, reactive, ref } from 'vue'
import { generateUserSig } from '@/api/calls/call'
import type { RoomParticipant } from '@/platform/room'
import { getRoomSocketAddress } from '@/platform/getRoomSocketAddress'
import { canStartWithoutTap } from '@/services/pages/pageAutoStart'
import { useRecord } from '@/services/pages/useRecord'
import { toast } from '@/utils/state/toast'
import type { RoomEvent, RoomSettings } from './pictures'

export interface RemoteParticipant extends RoomParticipant {
  /** The user has muted this person on his own phone. */
  muteAudio: boolean
  /** The user has hidden this person's video on his own phone. */
  muteVideo: boolean
}

export interface RoomQuery {
  roomId: string | number
  userId: string | number
  enableMic?: boolean | string
  enableCamera?: boolean | string
}

/** A meeting in which all people hear and see each other. */
export function useMeetingRoom(query: RoomQuery) {
  const { roomId = '', userId = '', enableMic, enableCamera } = query
  const pageOptions = { roomId: String(roomId), userId: String(userId) }
  const pusher = reactive({
    enableMic: String(enableMic) !== 'false',
    enableCamera: String(enableCamera) !== 'false',
    beautyLevel: 9,
  })
  const playerList = ref<RemoteParticipant[]>([])
  const volumes = ref<Record<string, number>>({})

  // the meeting room only admits users with this signature
  const signature = useRecord(() => generateUserSig({ userId: pageOptions.userId }))
  const isRefused = ref(false)
  const page = {
    state: computed(() => (isRefused.value ? 'failed' : signature.state.value)),
    failure: signature.failure,
    reload() {
      isRefused.value = false
      return signature.reload()
    },
  }
  const hasEntered = ref(false)
  function enter() {
    hasEntered.value = true
    void signature.reload()
  }
  if (canStartWithoutTap(query)) enter()

  const settings = computed((): RoomSettings => {
    const { roomId, userId } = pageOptions
    const userSig = signature.record.value
    const ids = (muted: 'muteAudio' | 'muteVideo') =>
      playerList.value.filter(player => player[muted]).map(({ userID }) => userID)
    return {
      address: userSig && !isRefused.value ? getRoomSocketAddress(roomId, userId, userSig) : '',
      userId,
      mic: pusher.enableMic,
      camera: pusher.enableCamera,
      beauty: pusher.beautyLevel > 0,
      silent: ids('muteAudio'),
      hidden: ids('muteVideo'),
    }
  })

  function updatePlayers(players: RoomParticipant[]) {
    const playersBefore = playerList.value
    const idsOf = (list: RoomParticipant[]) => list.map(({ userID }) => userID)
    playerList.value = players.map(player => {
      const playerBefore = playersBefore.find(({ userID }) => userID === player.userID)
      return {
        ...player,
        // if the user has muted or unmuted a person, this stays so until that person switches his own microphone on or off
        muteAudio: playerBefore && playerBefore.mic === player.mic ? playerBefore.muteAudio : !player.mic,
        muteVideo: playerBefore && playerBefore.camera === player.camera ? playerBefore.muteVideo : !player.camera,
      }
    })
    const enteredIds = idsOf(players).filter(id => !idsOf(playersBefore).includes(id))
    const leftIds = idsOf(playersBefore).filter(id => !idsOf(players).includes(id))
    enteredIds.forEach(id => toast(`${id} 进入了房间`))
    leftIds.forEach(id => toast(`${id} 离开了房间`))
  }
  function onRoomEvent(news: RoomEvent) {
    if (news.name === 'players') updatePlayers(news.players)
    else if (news.name === 'volumes') volumes.value = news.volumes
    else isRefused.value = true
  }

  return {
    pageOptions,
    hasEntered,
    enter,
    page,
    pusher,
    playerList,
    volumes,
    settings,
    onRoomEvent,
    pusherAudioHandler: () => void (pusher.enableMic = !pusher.enableMic),
    pusherCameraHandler: () => void (pusher.enableCamera = !pusher.enableCamera),
    pusherBeautyHandler: () => void (pusher.beautyLevel = pusher.beautyLevel ? 0 : 9),
    mutePlayerHandle: (player: RemoteParticipant, what: 'muteAudio' | 'muteVideo') =>
      void (player[what] = !player[what]),
  }
}
