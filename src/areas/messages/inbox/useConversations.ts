import { watch } from 'vue'
import { ContentType, type ConversationEntry, UserType, chatMsgList, findStoreById } from '@/api/messages/message'
import { usePagedList } from '@/components/pages/usePagedList'
import { getMessageLabel, getMessagePeerId } from '@/services/messages/chatFrames'
import type { MessageSocketFrame } from '@/services/messages/messageSocket'
import { refreshUnreadCounts } from '@/services/messages/unread'
import { useStore } from '@/store'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { inBackground } from '@/utils/calls/request'
import { timeFormat2 } from '@/utils/text/time'
import { platformTime } from '@/utils/text/platformTime'
import { sameId } from '@/utils/text/id'

/** The user's conversations, the latest first. New messages in the conversation that he has open don't count as unread. */
export function useConversations() {
  const store = useStore()
  const list = usePagedList({
    load: (page, limit) => chatMsgList({ page, limit }),
    key: ({ id }) => id,
  })
  const { rows } = list
  let opened: ConversationEntry | undefined

  const moveToTop = (row: ConversationEntry) => {
    rows.value = [row, ...rows.value.filter(other => other !== row)]
  }
  const findRow = (uuId?: string) => rows.value.find(row => !!uuId && row.uuId === uuId)

  async function addConversation(frame: MessageSocketFrame, peer: unknown) {
    const {
      storeId,
      forceSendId,
      fromUserType = UserType.person,
      toUserType = UserType.person,
      uuId = '',
      msgListId = '',
    } = frame
    const shop =
      fromUserType == UserType.shop && storeId
        ? await findStoreById({ storeId }, inBackground).catch(ignoreFailure)
        : undefined
    const isListed = findRow(uuId)
    if (isListed) return receive(frame)
    const { name = frame.userName ?? '', img = frame.img ?? '' } = (shop?.code === 200 && shop.data) || {}
    const time = timeFormat2(platformTime(frame.sendTime))
    moveToTop({
      id: msgListId,
      uuId,
      userId: Number(peer),
      nickName: name,
      headImg: img,
      message: getMessageLabel(frame),
      msgNum: 1,
      createTime: time,
      updateTime: time,
      fromUserType,
      toUserType,
      storeId,
      forceSendId,
    })
  }

  function receive(frame: MessageSocketFrame) {
    list.noteChange()
    // for a recommended service, the unread count must be updated here; for all other messages, the banner that announces them does this
    if (frame.contentType == ContentType.recommendedService) refreshUnreadCounts()
    const me = store.userInfo.userId
    const isOwn = sameId(frame.sender, me)
    const row = findRow(frame.uuId)
    // The user has sent this message from another device. The pushed message doesn't say who receives it, so the whole list loads again.
    if (!row) return isOwn ? void list.reload() : void addConversation(frame, getMessagePeerId(frame, me))
    row.message = getMessageLabel(frame)
    row.updateTime = timeFormat2(platformTime(frame.sendTime))
    if (!isOwn && !sameId(row.id, opened?.id)) row.msgNum++
    moveToTop(row)
  }
  watch(
    () => store.socketInfo.receiveData,
    frame => frame && receive(frame),
    { flush: 'sync' },
  )
  watch(
    () => store.textNew,
    latest => {
      const row = latest && findRow(latest.uuId)
      if (!row) return
      row.message = latest.text
      row.updateTime = timeFormat2(platformTime())
      moveToTop(row)
    },
    { flush: 'sync' },
  )

  return {
    list,
    open(row: ConversationEntry) {
      row.msgNum = 0
      opened = row
    },
    /**
     * Ends the open conversation, so that its new messages count as unread again. To be called when the user has come back from a chat to
     * the list of conversations.
     */
    close() {
      opened = undefined
    },
  }
}
