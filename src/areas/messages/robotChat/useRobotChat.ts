import { last } from 'es-toolkit'
import { computed, ref, shallowRef, watch } from 'vue'
import {
  type ChatMessage,
  ContentType,
  ANSWERED_BY_HUMAN,
  ANSWERED_BY_ROBOT,
  PERSON_MESSAGE_TYPE,
  UserType,
  chatMsgRead,
  chatMsgSend,
  chatMsgUserList,
  findRobotByUserId,
} from '@/api/messages/message'
import type { TrainedAnswer } from '@/areas/messages/services/training'
import type { ChatPeer } from '@/services/messages/messageBanner'
import { isSameMessage, toChatMessage } from '@/services/messages/chatRecords'
import { onMessageSocketConnected, type MessageSocketFrame } from '@/services/messages/messageSocket'
import { refreshUnreadCounts } from '@/services/messages/unread'
import { useDialogue, type DialogueRow } from '@/areas/messages/services/useDialogue'
import { useStore } from '@/store'
import { accepted, inBackground } from '@/utils/calls/request'
import { timeFormat2 } from '@/utils/text/time'
import { platformTime } from '@/utils/text/platformTime'
import { debounce } from '@/utils/state/timing'
import { storedUser } from '@/utils/calls/token'
import { useRecord } from '@/services/pages/useRecord'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { sameId } from '@/utils/text/id'

export interface RobotMessage extends ChatMessage, Pick<TrainedAnswer, 'trainType' | 'trainText'> {
  id?: string | number
  messageType?: string | number
  /** Whether the time is shown above the message. */
  isshow?: boolean
  /** Whether this row stands for an answer that hasn't arrived yet. The row then shows that the assistant is thinking. */
  waiting?: boolean
}
export type RobotRow = DialogueRow<RobotMessage>
export type RobotChatPeer = Partial<ChatPeer & { artificial: unknown }>

const THINKING: RobotRow = {
  key: 0,
  state: 'note',
  record: { mine: false, message: '', contentType: ContentType.text, waiting: true },
}

type Mode = typeof ANSWERED_BY_HUMAN | typeof ANSWERED_BY_ROBOT

/** Two conversations with a professional: one with himself and one with his assistant, if he has one. */
export function useRobotChat(peer: RobotChatPeer) {
  const me = storedUser()
  const receiver = { toUserId: peer.userId ?? '', toUserType: peer.toUserType ?? UserType.person }

  /** Loads the professional's assistant. If he has none, that isn't an error: he answers himself. */
  const robotLookup = useRecord(async () => {
    const answer = await findRobotByUserId({ userId: receiver.toUserId })
    const hasRobot = answer.code === 200 && !!answer.data
    return { ...answer, code: 200, data: { hasRobot, greeting: (hasRobot && answer.data.welcomeMessage) || '' } }
  })
  const hasRobot = computed(() => !!robotLookup.record.value?.hasRobot)
  const active = ref<Mode>(peer.artificial ? ANSWERED_BY_HUMAN : ANSWERED_BY_ROBOT)
  const unreadCounts = ref({ [ANSWERED_BY_HUMAN]: 0, [ANSWERED_BY_ROBOT]: 0 })

  function startTalk(mode: Mode) {
    const dialogue = useDialogue<RobotMessage>({
      load: page => chatMsgUserList({ ...receiver, page, limit: 20, action: hasRobot.value ? mode : null }),
      async send({ contentType, message }) {
        await accepted(chatMsgSend({ ...receiver, contentType, action: mode, message }))
      },
      same: isSameMessage,
      place: `robotChat/${peer.userId}/${mode}`,
    })
    const lastRow = () => last(dialogue.rows.value)
    const isRobotAsked = ref(false)
    const rows = computed(() => {
      const newestRow = lastRow()
      const isThinking = isRobotAsked.value && newestRow?.record.mine && newestRow.state !== 'failed'
      return isThinking ? [...dialogue.rows.value, THINKING] : dialogue.rows.value
    })
    dialogue.older()
    return {
      ...dialogue,
      rows,
      sendText(message: string) {
        isRobotAsked.value = mode === ANSWERED_BY_ROBOT && hasRobot.value
        const createTime = timeFormat2(platformTime())
        return dialogue.send({
          mine: true,
          message,
          contentType: ContentType.text,
          messageType: PERSON_MESSAGE_TYPE,
          createTime,
        })
      },
      /**
       * Adds a received message to the chat. Returns false if the chat contains the message already, or if the same answer has come twice
       * in a row.
       */
      receive(record: RobotMessage) {
        const { mine, message, contentType } = lastRow()?.record ?? {}
        const isRepeated = mine === false && message === record.message && contentType == record.contentType
        return !(isRepeated && !record.mine) && dialogue.take(record)
      },
    }
  }
  const talks = shallowRef<Partial<Record<Mode, ReturnType<typeof startTalk>>>>({})
  const talk = computed(() => talks.value[active.value])
  function showTalk(mode: Mode) {
    active.value = mode
    unreadCounts.value[mode] = 0
    const openTalk = talks.value[mode]
    if (openTalk) openTalk.refresh()
    else talks.value = { ...talks.value, [mode]: startTalk(mode) }
  }

  async function markRead() {
    if (peer.id) await chatMsgRead({ id: peer.id }, inBackground).catch(ignoreFailure)
    refreshUnreadCounts()
  }
  const markSoon = debounce(markRead, 150)

  function receiveFrame(frame: MessageSocketFrame) {
    const isOwn = sameId(frame.sender, me.userId)
    if (!sameId(isOwn ? frame.receiver : frame.sender, peer.userId)) return
    const mode = hasRobot.value ? (Number(frame.action ?? ANSWERED_BY_HUMAN) as Mode) : active.value
    const isNew = talks.value[mode]?.receive(toChatMessage(frame, me.userId)) ?? true
    if (isOwn || !isNew) return
    if (mode === active.value) markSoon()
    else unreadCounts.value[mode]++
  }
  watch(
    () => useStore().socketInfo.receiveData,
    frame => frame && receiveFrame(frame),
    { flush: 'sync' },
  )
  onMessageSocketConnected(() => {
    if (robotLookup.state.value === 'failed') start()
    Object.values(talks.value).forEach(({ catchUp }) => catchUp())
  })

  async function start() {
    const answer = await robotLookup.reload()
    if (robotLookup.state.value === 'ready') showTalk(hasRobot.value ? active.value : ANSWERED_BY_HUMAN)
    return answer
  }
  start()
  markRead()

  return {
    me,
    peer,
    loaded: { ...robotLookup, reload: start },
    hasRobot,
    greeting: computed(() => robotLookup.record.value?.greeting ?? ''),
    active,
    unreadCounts,
    showTalk,
    talk,
    rows: computed(() => talk.value?.rows.value ?? []),
    state: computed(() => talk.value?.state.value ?? 'loading'),
    failure: computed(() => talk.value?.failure.value),
  }
}
