import { computed, ref, shallowRef, watch } from 'vue'
import {
  type ChatMessage,
  ContentType,
  HUMAN,
  ROBOT,
  TYPED,
  UserType,
  chatMsgRead,
  chatMsgSend,
  chatMsgUserList,
  findRobotByUserId,
} from '@/api/messages/message'
import type { TrainedAnswer } from '@/areas/messages/services/training'
import type { ChatPeer } from '@/services/messages/messageBanner'
import { sameMessage, toRecord } from '@/services/messages/chatRecords'
import { onReconnect, type MessageSocketFrame } from '@/services/messages/messageSocket'
import { refreshUnread } from '@/services/messages/unread'
import { useDialogue, type DialogueRow } from '@/areas/messages/services/useDialogue'
import { useStore } from '@/store'
import { silent } from '@/utils/calls/request'
import { timeFormat2 } from '@/utils/text/time'
import { debounce } from '@/utils/state/timing'
import { storedUser } from '@/utils/calls/token'
import { useRecord } from '@/services/pages/useRecord'
import { sameId } from '@/utils/text/id'

export interface RobotMessage extends ChatMessage, Pick<TrainedAnswer, 'trainType' | 'trainText'> {
  id?: string | number
  messageType?: string | number
  isshow?: boolean
  /** The assistant is thinking. */
  waiting?: boolean
}
export type RobotRow = DialogueRow<RobotMessage>
export type Peer = Partial<ChatPeer & { artificial: unknown }>

const THINKING: RobotRow = {
  key: 0,
  state: 'note',
  record: { mine: false, message: '', contentType: ContentType.text, waiting: true },
}

type Mode = typeof HUMAN | typeof ROBOT

/** A conversation with a professional and one with his assistant, where he has one. */
export function useRobotChat(peer: Peer) {
  const me = storedUser()
  const to = { toUserId: peer.userId ?? '', toUserType: peer.toUserType ?? UserType.person }

  /** A professional without an assistant answers himself. */
  const lookup = useRecord(async () => {
    const answer = await findRobotByUserId({ userId: to.toUserId })
    const has = answer.code === 200 && !!answer.data
    return { ...answer, code: 200, data: { has, greeting: (has && answer.data.welcomeMessage) || '' } }
  })
  const robot = computed(() => !!lookup.record.value?.has)
  const active = ref<Mode>(peer.artificial ? HUMAN : ROBOT)
  const unseen = ref({ [HUMAN]: 0, [ROBOT]: 0 })

  function startTalk(mode: Mode) {
    const dialogue = useDialogue<RobotMessage>({
      load: page => chatMsgUserList({ ...to, page, limit: 20, action: robot.value ? mode : null }),
      async send({ contentType, message }) {
        const answer = await chatMsgSend({ ...to, contentType, action: mode, message })
        if (answer.code !== 200) throw answer
      },
      same: sameMessage,
      place: `robotChat/${peer.userId}/${mode}`,
    })
    const last = () => dialogue.rows.value.at(-1)
    const asked = ref(false)
    const rows = computed(() => {
      const newest = last()
      const thinking = asked.value && newest?.record.mine && newest.state !== 'failed'
      return thinking ? [...dialogue.rows.value, THINKING] : dialogue.rows.value
    })
    dialogue.older()
    return {
      ...dialogue,
      rows,
      say(message: string) {
        asked.value = mode === ROBOT && robot.value
        const createTime = timeFormat2(Date.now())
        return dialogue.send({ mine: true, message, contentType: ContentType.text, messageType: TYPED, createTime })
      },
      /** An answer that comes twice in a row is shown once. */
      hear(record: RobotMessage) {
        const { mine, message, contentType } = last()?.record ?? {}
        const repeated = mine === false && message === record.message && contentType == record.contentType
        return !(repeated && !record.mine) && dialogue.take(record)
      },
    }
  }
  const talks = shallowRef<Partial<Record<Mode, ReturnType<typeof startTalk>>>>({})
  const talk = computed(() => talks.value[active.value])
  function change(mode: Mode) {
    active.value = mode
    unseen.value[mode] = 0
    const known = talks.value[mode]
    if (known) known.refresh()
    else talks.value = { ...talks.value, [mode]: startTalk(mode) }
  }

  async function markRead() {
    if (peer.id) await chatMsgRead({ id: peer.id }, silent).catch(() => {})
    refreshUnread()
  }
  const markSoon = debounce(markRead, 150)

  function take(frame: MessageSocketFrame) {
    const mine = sameId(frame.sender, me.userId)
    if (!sameId(mine ? frame.receiver : frame.sender, peer.userId)) return
    const mode = robot.value ? (Number(frame.action ?? HUMAN) as Mode) : active.value
    const isNew = talks.value[mode]?.hear(toRecord(frame, me.userId)) ?? true
    if (mine || !isNew) return
    if (mode === active.value) markSoon()
    else unseen.value[mode]++
  }
  watch(
    () => useStore().socketInfo.receiveData,
    frame => frame && take(frame),
    { flush: 'sync' },
  )
  onReconnect(() => {
    if (lookup.state.value === 'failed') start()
    Object.values(talks.value).forEach(({ catchUp }) => catchUp())
  })

  async function start() {
    const answer = await lookup.reload()
    if (lookup.state.value === 'ready') change(robot.value ? active.value : HUMAN)
    return answer
  }
  start()
  markRead()

  return {
    me,
    peer,
    loaded: { ...lookup, reload: start },
    robot,
    greeting: computed(() => lookup.record.value?.greeting ?? ''),
    active,
    unseen,
    change,
    talk,
    rows: computed(() => talk.value?.rows.value ?? []),
    state: computed(() => talk.value?.state.value ?? 'loading'),
    failure: computed(() => talk.value?.failure.value),
  }
}
