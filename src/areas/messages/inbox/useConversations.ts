import { watch } from 'vue'
import { ContentType, type ConversationEntry, UserType, chatMsgList, findStoreById } from '@/api/messages/message'
import { usePagedList } from '@/components/pages/usePagedList'
import { contentLabel, peerOf } from '@/services/messages/chatFrames'
import type { MessageSocketFrame } from '@/services/messages/messageSocket'
import { refreshUnread } from '@/services/messages/unread'
import { useStore } from '@/store'
import { silent } from '@/utils/calls/request'
import { timeFormat2 } from '@/utils/text/time'
import { sameId } from '@/utils/text/id'
import { keepFresh } from './keepFresh'

/** The user's conversations, the latest first. What arrives for the one that is `opened` is being read. */
export function useConversations() {
  const store = useStore()
  const list = usePagedList({
    load: (page, limit) => chatMsgList({ page, limit }),
    key: ({ id }) => id,
  })
  const { rows } = list
  const { refresh, hear } = keepFresh(list)
  let opened: ConversationEntry | undefined

  const lift = (row: ConversationEntry) => {
    rows.value = [row, ...rows.value.filter(other => other !== row)]
  }
  const said = (uuId?: string) => rows.value.find(row => !!uuId && row.uuId === uuId)

  async function begin(frame: MessageSocketFrame, peer: unknown) {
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
        ? await findStoreById({ storeId }, silent).catch(() => undefined)
        : undefined
    const known = said(uuId)
    if (known) return take(frame)
    const { name = frame.userName ?? '', img = frame.img ?? '' } = (shop?.code === 200 && shop.data) || {}
    const time = timeFormat2(frame.sendTime ?? Date.now())
    lift({
      id: msgListId,
      uuId,
      userId: Number(peer),
      nickName: name,
      headImg: img,
      message: contentLabel(frame),
      msgNum: 1,
      createTime: time,
      updateTime: time,
      fromUserType,
      toUserType,
      storeId,
      forceSendId,
    })
  }

  function take(frame: MessageSocketFrame) {
    hear()
    if (frame.contentType == ContentType.recommendedService) refreshUnread() // for all other kinds the banner does it
    const me = store.userInfo.userId
    const own = sameId(frame.sender, me)
    const row = said(frame.uuId)
    if (!row) return own ? void refresh() : void begin(frame, peerOf(frame, me)) // the user's own words do not name the other side
    row.message = contentLabel(frame)
    row.updateTime = timeFormat2(frame.sendTime ?? Date.now())
    if (!own && !sameId(row.id, opened?.id)) row.msgNum++
    lift(row)
  }
  watch(
    () => store.socketInfo.receiveData,
    frame => frame && take(frame),
    { flush: 'sync' },
  )
  watch(
    () => store.textNew,
    news => {
      const row = news && said(news.uuId)
      if (!row) return
      row.message = news.text
      row.updateTime = timeFormat2(Date.now())
      lift(row)
    },
    { flush: 'sync' },
  )

  return {
    list,
    refresh,
    open(row: ConversationEntry) {
      row.msgNum = 0
      opened = row
    },
    /** The user is back on the list. */
    close() {
      opened = undefined
    },
  }
}
