import { onHide, onShow } from '@dcloudio/uni-app'
import { last } from 'es-toolkit'
import { computed, onUnmounted, ref, watch } from 'vue'
import { getCardInfo } from '@/api/card'
import {
  type ChatMessage,
  ContentType,
  ANSWERED_BY_HUMAN,
  READ_MESSAGE_STATUS,
  ANSWERED_BY_ROBOT,
  PERSON_MESSAGE_TYPE,
  UserType,
  callLabor,
  chatMsgRead,
  chatMsgSend,
  chatMsgUserList,
  findStoreById,
  findUserCard,
  findUserProductsMessage,
  findUserStore,
  getMsgUuId,
  readByUuId,
} from '@/api/messages/message'
import type { ChatPeer } from '@/services/messages/messageBanner'
import { getMessageLabel } from '@/services/messages/chatFrames'
import {
  areMessagesMinuteApart as isLongAfter,
  isSameMessage,
  formatSentTime,
  toChatMessage,
} from '@/services/messages/chatRecords'
import { onMessageSocketConnected, type MessageSocketFrame } from '@/services/messages/messageSocket'
import { refreshUnreadCounts } from '@/services/messages/unread'
import { useDialogue } from '@/areas/messages/services/useDialogue'
import { useStore } from '@/store'
import { accepted, inBackground } from '@/utils/calls/request'
import { timeFormat2 } from '@/utils/text/time'
import { platformTime } from '@/utils/text/platformTime'
import { debounce } from '@/utils/state/timing'
import { storedUser } from '@/utils/calls/token'
import { useRecord } from '@/services/pages/useRecord'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { sameId, type Id } from '@/utils/text/id'
import { toast } from '@/utils/state/toast'

export interface ChatQuery {
  /** The id of the conversation in the user's list of conversations. For a new conversation it's -1 or undefined. */
  listId?: Id
  /** With `UserType.shop`, the user is talking to the customer service of a shop, whose owner receives the messages. */
  fromUserType?: Id
  /** With `UserType.shop`, the user is talking to a shop, not to a person. */
  toUserType?: Id
  /** An order that the user wants to ask about. */
  orderId?: Id
  /** A product that the user wants to ask about, as JSON text. */
  isPreciew?: string
}

export interface ChatRecord extends ChatMessage {
  /** The time that is shown above the message. */
  time?: string
  /** Whether the picture or video of this message is still being uploaded. */
  uploading?: boolean
  /** Whether this message contains the product that the user asks about. The shop's automatic replies then follow the message. */
  istimes?: boolean
  /**
   * Whether this message is a common question that the user has tapped. Such a question always goes to a person, never to the assistant.
   */
  asked?: boolean
}

/** When the user sends one of these texts, the platform also sends a card of the shop or the shop's recommended services into the chat. */
const CARD_REQUESTS = new Map([
  ['店主名片', findUserCard],
  ['推荐服务', findUserProductsMessage],
])

/** One conversation: loads, sends and receives its messages, and marks them as read. */
export function useChat(query: ChatQuery, peer: Partial<ChatPeer>) {
  const store = useStore()
  const me = storedUser()
  const listId = query.listId ?? null
  const toUserType = query.toUserType ?? UserType.person
  /** Whether messages go to the owner of the shop. */
  const isToShopOwner = query.fromUserType == UserType.shop && !peer.forceSendId
  /** Says who answers the user: at first the assistant; a human agent once the user has asked for one. */
  let answeredBy: number = ANSWERED_BY_ROBOT

  const { record: card, reload: loadCard } = useRecord(() => getCardInfo({ userId: me.userId }, inBackground))
  loadCard()

  // --- the shop, and who receives the messages ---
  const { record: shop, reload: loadShop } = useRecord(() =>
    listId !== null && query.fromUserType && peer.storeId
      ? findStoreById({ storeId: peer.storeId }, inBackground)
      : findUserStore({ userId: peer.userId ?? '' }, inBackground),
  )
  const isAboutShop = query.fromUserType
    ? !!(peer.storeId || isToShopOwner)
    : toUserType == UserType.shop || !!query.orderId
  /** The shop that the user is talking to; undefined if he belongs to that shop himself. */
  const theirShop = computed(() => {
    const isOwnShop =
      sameId(shop.value?.shopkeeperUserId, me.userId) ||
      (peer.toUserType == UserType.shop && peer.fromUserType != UserType.shop)
    return isOwnShop ? undefined : shop.value
  })
  let shopLoad: Promise<unknown> = isAboutShop ? loadShop() : Promise.resolve()

  async function findReceiver() {
    let toUserId: Id | undefined = peer.userId
    if (isToShopOwner) {
      await shopLoad
      if (!shop.value) await (shopLoad = loadShop())
      const owner = shop.value?.shopkeeperUserId
      if (!owner) throw new Error('暂时联系不上商家，请稍后重试')
      if (!sameId(owner, me.userId)) toUserId = owner
    }
    if (!toUserId || sameId(toUserId, me.userId)) throw new Error('找不到聊天对象')
    return { toUserId, toUserType, listId }
  }

  // --- the id that the socket uses for this conversation ---
  const uuId = ref('')
  let earlyFrames: MessageSocketFrame[] = []
  async function findUuId() {
    if (uuId.value) return
    const answer = await getMsgUuId({ ...(await findReceiver()), page: 1, limit: 20 }, inBackground)
    if (answer.code !== 200 || !answer.data) return
    uuId.value = answer.data
    const frames = earlyFrames
    earlyFrames = []
    frames.forEach(receive)
    markShownAsRead()
  }
  findUuId().catch(ignoreFailure)

  let isShown = true
  /** Whether messages have arrived while another page, such as a call, lay over the chat. */
  let hasUnseen = false
  async function markRead() {
    // another user who has signed in meanwhile must not mark the messages of the former one
    if (hasUnseen || !sameId(storedUser().userId, me.userId)) return
    await Promise.allSettled([
      peer.id && chatMsgRead({ id: peer.id }, inBackground),
      uuId.value && readByUuId({ uuid: uuId.value }, inBackground),
    ])
    refreshUnreadCounts()
  }
  const markSoon = debounce(markRead, 150)
  function markShownAsRead(mark: () => unknown = markRead) {
    if (isShown) mark()
    else hasUnseen = true
  }
  onHide(() => {
    isShown = false
  })
  onShow(() => {
    isShown = true
    if (!hasUnseen) return
    hasUnseen = false
    markRead()
  })

  // --- sending and loading messages ---
  /**
   * The name under which drafts and unsent messages are kept on the phone. The chat with a person and the chat with his shop are kept
   * apart.
   */
  const draftName = `chat/${peer.userId}/${query.fromUserType || toUserType == UserType.shop ? 'shop' : 'person'}`
  const dialogue = useDialogue<ChatRecord>({
    async load(page, flags) {
      const answer = await chatMsgUserList({ toUserId: peer.userId ?? '', toUserType, page, listId, limit: 20 }, flags)
      if (answer.code !== 200) return answer
      if (page === 1) markShownAsRead()
      const rows = answer.data?.data ?? []
      const labelled = rows.map((row, index): ChatRecord => {
        const previousTime = rows[index + 1]?.createTime
        const { createTime } = row
        return createTime && previousTime && isLongAfter(createTime, previousTime)
          ? { ...row, time: formatSentTime(createTime) }
          : row
      })
      return { ...answer, data: { data: labelled, total: answer.data?.total ?? 0 } }
    },
    async send(record) {
      const to = await findReceiver()
      record.createTime = timeFormat2(platformTime())
      const { contentType, message } = record
      const action = record.asked ? ANSWERED_BY_HUMAN : answeredBy
      await accepted(chatMsgSend({ ...to, contentType, action, message }))
      findUuId().catch(ignoreFailure)
      const requestCard = contentType == ContentType.text && CARD_REQUESTS.get(message)
      if (requestCard)
        requestCard({ ...to, toUserId: shop.value?.shopkeeperUserId ?? to.toUserId, action: ANSWERED_BY_HUMAN }).catch(
          ignoreFailure,
        )
    },
    same: isSameMessage,
    place: draftName,
  })
  const { rows } = dialogue

  /** Returns the time to show above a new message; undefined when the previous message was sent a short time ago. */
  function newTimeLabel() {
    const lastTime = last(rows.value)?.record.createTime
    return lastTime && isLongAfter(lastTime, platformTime()) ? formatSentTime(platformTime()) : undefined
  }
  /** Shows a message as the latest one of this chat in the user's list of conversations. */
  const updateConversations = ({ contentType, message: content }: ChatRecord) =>
    store.settextNew({
      text: getMessageLabel({ contentType, content }, 'chat'),
      time: formatSentTime(platformTime()),
      uuId: uuId.value,
    })
  const newRecord = (contentType: number, content: string | object, more: Partial<ChatRecord> = {}): ChatRecord => ({
    mine: true,
    contentType,
    message: typeof content === 'string' ? content : JSON.stringify(content),
    messageType: PERSON_MESSAGE_TYPE,
    fromUserId: me.userId,
    createTime: timeFormat2(platformTime()),
    time: newTimeLabel(),
    ...more,
  })
  function send(contentType: number, content: string | object, more?: Partial<ChatRecord>) {
    const record = newRecord(contentType, content, more)
    updateConversations(record)
    return dialogue.send(record)
  }

  // --- receiving messages ---
  let lastFrame: MessageSocketFrame | undefined
  let hasReceived = false
  const isRepeated = (frame: MessageSocketFrame) =>
    !!lastFrame &&
    lastFrame.sendTime === frame.sendTime &&
    lastFrame.contentType == frame.contentType &&
    lastFrame.content === frame.content
  const isPeer = (id: unknown) => sameId(id, peer.userId) || (isToShopOwner && sameId(id, shop.value?.shopkeeperUserId))

  function receive(frame: MessageSocketFrame) {
    const isOwn = sameId(frame.sender, me.userId)
    if (uuId.value && frame.uuId ? frame.uuId !== uuId.value : !isPeer(isOwn ? frame.receiver : frame.sender)) return
    if (!isOwn && !uuId.value) {
      earlyFrames.push(frame)
      return void findUuId().catch(ignoreFailure) // the other person has begun this conversation, so the app doesn't know its id yet
    }
    if (!isOwn && isRepeated(frame)) return
    const record: ChatRecord = toChatMessage(frame, me.userId)
    if (!isOwn) {
      lastFrame = frame
      if (!hasReceived) record.time = rows.value.length ? newTimeLabel() : formatSentTime(platformTime())
      hasReceived = true
      markShownAsRead(markSoon)
    }
    if (dialogue.take(record)) updateConversations(record)
  }
  watch(
    () => store.socketInfo.receiveData,
    frame => frame && receive(frame),
    { flush: 'sync' },
  )
  watch(
    () => store.actionSetsocket,
    readReceipt => {
      if (!readReceipt || !uuId.value || readReceipt.actionSetsocket.uuId !== uuId.value) return
      for (const { record, state } of rows.value) if (state === 'sent') record.msgStatus = READ_MESSAGE_STATUS
    },
    { flush: 'sync' },
  )
  onMessageSocketConnected(dialogue.catchUp)
  dialogue.older()

  onUnmounted(markRead)

  return {
    me,
    peer,
    shop: theirShop,
    toUserType,
    draftName,
    ...dialogue,
    newRecord,
    send,
    /** The picture beside the user's own messages. */
    myFace: computed(() => card.value?.headImg || me.headImg),
    /** Asks for a human agent, who answers the user from then on. */
    async callPerson() {
      // the chat counts as answered by a person even if the platform refuses the request, because the user doesn't want the assistant's
      // answers any more
      answeredBy = ANSWERED_BY_HUMAN
      await accepted(callLabor({ userId: peer.userId ?? '' }))
      toast('呼叫成功，请稍等')
      const time = formatSentTime(platformTime())
      dialogue.put(
        { ...newRecord(ContentType.text, '已为您呼叫人工客服，请稍等！'), mine: false, fromUserId: peer.userId, time },
        'note',
      )
    },
  }
}
export type Chat = ReturnType<typeof useChat>
