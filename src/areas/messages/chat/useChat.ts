import { computed, onUnmounted, ref, watch } from 'vue'
import { getCardInfo } from '@/api/card'
import {
  type ChatMessage,
  ContentType,
  HUMAN,
  READ,
  ROBOT,
  TYPED,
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
import { contentLabel } from '@/services/messages/chatFrames'
import { apart, sameMessage, timeLabel, toRecord } from '@/services/messages/chatRecords'
import { onReconnect, type MessageSocketFrame } from '@/services/messages/messageSocket'
import { refreshUnread } from '@/services/messages/unread'
import { useDialogue } from '@/areas/messages/services/useDialogue'
import { useStore } from '@/store'
import { silent } from '@/utils/calls/request'
import { timeFormat2 } from '@/utils/text/time'
import { debounce } from '@/utils/state/timing'
import { storedUser } from '@/utils/calls/token'
import { useRecord } from '@/services/pages/useRecord'
import { sameId, type Id } from '@/utils/text/id'
import { toast } from '@/utils/state/toast'

/** `fromUserType` of a shop: with its customer service, which its owner reads. `toUserType` of a shop: about it. `orderId`, `isPreciew`: an order or a product to ask about. */
export interface ChatQuery {
  listId?: Id
  fromUserType?: Id
  toUserType?: Id
  orderId?: Id
  isPreciew?: string
}

export interface ChatRecord extends ChatMessage {
  /** Stands above the message. */
  time?: string
  /** On its way to the storage. */
  uploading?: boolean
  /** The product that the conversation began with. */
  istimes?: boolean
  /** A question that a person is to answer. */
  asked?: boolean
}

/** What the platform answers with records of the shop, by the words that ask for it. */
const ASKED = new Map([
  ['店主名片', findUserCard],
  ['推荐服务', findUserProductsMessage],
])

/** One conversation: who is in it, what is said, and who has read it. */
export function useChat(query: ChatQuery, peer: Partial<ChatPeer>) {
  const store = useStore()
  const me = storedUser()
  const listId = query.listId ?? null
  const toUserType = query.toUserType ?? UserType.person
  /** Messages go to the owner of the shop. */
  const toShop = query.fromUserType == UserType.shop && !peer.forceSendId
  /** Who may answer. */
  let action: number = ROBOT

  const { record: card, reload: loadCard } = useRecord(() => getCardInfo({ userId: me.userId }, silent))
  loadCard()

  // --- the shop, and whom messages go to ---
  const { record: shop, reload: loadShop } = useRecord(() =>
    listId !== null && query.fromUserType && peer.storeId
      ? findStoreById({ storeId: peer.storeId }, silent)
      : findUserStore({ userId: peer.userId ?? '' }, silent),
  )
  const aboutShop = query.fromUserType ? !!(peer.storeId || toShop) : toUserType == UserType.shop || !!query.orderId
  /** Undefined for the people of the shop itself. */
  const theirShop = computed(() => {
    const own =
      sameId(shop.value?.shopkeeperUserId, me.userId) ||
      (peer.toUserType == UserType.shop && peer.fromUserType != UserType.shop)
    return own ? undefined : shop.value
  })
  let shopAsked: Promise<unknown> = aboutShop ? loadShop() : Promise.resolve()

  async function target() {
    let toUserId: Id | undefined = peer.userId
    if (toShop) {
      await shopAsked
      if (!shop.value) await (shopAsked = loadShop())
      const owner = shop.value?.shopkeeperUserId
      if (!owner) throw new Error('暂时联系不上商家，请稍后重试')
      if (!sameId(owner, me.userId)) toUserId = owner
    }
    if (!toUserId || sameId(toUserId, me.userId)) throw new Error('找不到聊天对象')
    return { toUserId, toUserType, listId }
  }

  // --- the key that names the conversation on the socket ---
  const uuId = ref('')
  let waiting: MessageSocketFrame[] = []
  async function findKey() {
    if (uuId.value) return
    const answer = await getMsgUuId({ ...(await target()), page: 1, limit: 20 }, silent)
    if (answer.code !== 200 || !answer.data) return
    uuId.value = answer.data
    const held = waiting
    waiting = []
    held.forEach(take)
    markRead()
  }
  findKey().catch(() => {})

  async function markRead() {
    await Promise.allSettled([
      peer.id && chatMsgRead({ id: peer.id }, silent),
      uuId.value && readByUuId({ uuid: uuId.value }, silent),
    ])
    refreshUnread()
  }
  const markSoon = debounce(markRead, 150)

  // --- what is said ---
  /** One can talk with somebody about himself, and about his shop: what one writes waits under this name. */
  const place = `chat/${peer.userId}/${query.fromUserType || toUserType == UserType.shop ? 'shop' : 'person'}`
  const dialogue = useDialogue<ChatRecord>({
    async load(page, how) {
      const answer = await chatMsgUserList({ toUserId: peer.userId ?? '', toUserType, page, listId, limit: 20 }, how)
      if (answer.code !== 200) return answer
      if (page === 1) markRead()
      const rows = answer.data?.data ?? []
      const labelled = rows.map((row, place): ChatRecord => {
        const before = rows[place + 1]?.createTime
        const { createTime } = row
        return createTime && before && apart(createTime, before) ? { ...row, time: timeLabel(createTime) } : row
      })
      return { ...answer, data: { data: labelled, total: answer.data?.total ?? 0 } }
    },
    async send(record) {
      const to = await target()
      record.createTime = timeFormat2(Date.now())
      const { contentType, message } = record
      const answer = await chatMsgSend({ ...to, contentType, action: record.asked ? HUMAN : action, message })
      if (answer.code !== 200) throw answer
      findKey().catch(() => {})
      const ask = contentType == ContentType.text && ASKED.get(message)
      if (ask) ask({ ...to, toUserId: shop.value?.shopkeeperUserId ?? to.toUserId, action: HUMAN }).catch(() => {})
    },
    same: sameMessage,
    place,
  })
  const { rows } = dialogue

  /** The time, when the newest message is a while ago. */
  function labelNow() {
    const last = rows.value.at(-1)?.record.createTime
    return last && apart(last, Date.now()) ? timeLabel(Date.now()) : undefined
  }
  /** The list of conversations shows the latest words. */
  const publish = ({ contentType, message: content }: ChatRecord) =>
    store.settextNew({
      text: contentLabel({ contentType, content }, 'chat'),
      time: timeLabel(Date.now()),
      uuId: uuId.value,
    })
  const own = (contentType: number, content: string | object, more: Partial<ChatRecord> = {}): ChatRecord => ({
    mine: true,
    contentType,
    message: typeof content === 'string' ? content : JSON.stringify(content),
    messageType: TYPED,
    fromUserId: me.userId,
    createTime: timeFormat2(Date.now()),
    time: labelNow(),
    ...more,
  })
  function send(contentType: number, content: string | object, more?: Partial<ChatRecord>) {
    const record = own(contentType, content, more)
    publish(record)
    return dialogue.send(record)
  }

  // --- what arrives ---
  let last: MessageSocketFrame | undefined
  let heard = false
  const repeats = (frame: MessageSocketFrame) =>
    !!last &&
    last.sendTime === frame.sendTime &&
    last.contentType == frame.contentType &&
    last.content === frame.content
  const isPeer = (id: unknown) => sameId(id, peer.userId) || (toShop && sameId(id, shop.value?.shopkeeperUserId))

  function take(frame: MessageSocketFrame) {
    const mine = sameId(frame.sender, me.userId)
    if (uuId.value && frame.uuId ? frame.uuId !== uuId.value : !isPeer(mine ? frame.receiver : frame.sender)) return
    if (!mine && !uuId.value) {
      waiting.push(frame)
      return void findKey().catch(() => {}) // the other side has begun this conversation: its key is new
    }
    if (!mine && repeats(frame)) return
    const record: ChatRecord = toRecord(frame, me.userId)
    if (!mine) {
      last = frame
      if (!heard) record.time = rows.value.length ? labelNow() : timeLabel(Date.now())
      heard = true
      markSoon()
    }
    if (dialogue.take(record)) publish(record)
  }
  watch(
    () => store.socketInfo.receiveData,
    frame => frame && take(frame),
    { flush: 'sync' },
  )
  watch(
    () => store.actionSetsocket,
    receipt => {
      if (!receipt || !uuId.value || receipt.actionSetsocket.uuId !== uuId.value) return
      for (const { record, state } of rows.value) if (state === 'sent') record.msgStatus = READ
    },
    { flush: 'sync' },
  )
  onReconnect(dialogue.catchUp)
  dialogue.older()

  onUnmounted(markRead)

  return {
    me,
    peer,
    shop: theirShop,
    toUserType,
    place,
    ...dialogue,
    own,
    send,
    /** The face on the user's own messages. */
    myFace: computed(() => card.value?.headImg || me.headImg),
    /** From now on a person answers. */
    async callPerson() {
      action = HUMAN // also when the call is refused: the user has had enough of the assistant
      const answer = await callLabor({ userId: peer.userId ?? '' })
      if (answer.code !== 200) throw answer
      toast('呼叫成功，请稍等')
      const time = timeLabel(Date.now())
      dialogue.put(
        { ...own(ContentType.text, '已为您呼叫人工客服，请稍等！'), mine: false, fromUserId: peer.userId, time },
        'note',
      )
    },
  }
}
export type Chat = ReturnType<typeof useChat>
