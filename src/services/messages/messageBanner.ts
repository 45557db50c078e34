import { chatPeer } from '@/store/handovers'
import { messageRead, readByUserId } from '@/api/basics'
import { ContentType, UserType } from '@/api/messages/message'
import { effectScope, reactive, watch } from 'vue'
import { useStore } from '@/store'
import { contentLabel, peerOf } from './chatFrames'
import { isQuiet, NOTICE, type MessageSocketFrame } from './messageSocket'
import { pageUrl } from '@/utils/pages/page'
import { parseJson } from '@/utils/text/text'
import { debounce } from '@/utils/state/timing'
import { sameId } from '@/utils/text/id'
import { refreshUnread } from './unread'

/** The conversation that the chat page opens. */
export interface ChatPeer {
  userName?: string
  nickName?: string
  name?: string
  userId: number
  headImg?: string
  storeId?: string | number
  id?: string | number
  fromUserType?: string | number
  toUserType?: string | number
  /** Messages go to this user's conversation, not to the shop's owner. */
  forceSendId?: string
}
/** For a chat that was reloaded in the browser, and no longer knows whom it is with. */
export const toConversations = () => uni.redirectTo({ url: pageUrl('/pages_AIAid/centerMessage/centerMessage') })

/** What a message says in one line; empty when it cannot be read. `label` stands before a bare order number. */
export function frameText({ classType, contentType, content }: MessageSocketFrame, label = '') {
  if (classType != NOTICE) return contentLabel({ contentType, content })
  const { string, array } = parseJson<{ string?: string; array?: { dataValue?: string }[] }>(content, {})
  if (string) return String(string)
  const order = Array.isArray(array) && array[0]?.dataValue
  return order ? label + order : ''
}

/** One banner for the whole app; every page draws it. */
export const banner = reactive({
  /** At most three, oldest first. They stay for a while after the banner has gone, and show again with the next message. */
  stack: [] as MessageSocketFrame[],
  shown: false,
  /** It has just come: a tap there is meant for the page beneath. */
  fresh: false,
  /** Newest first. */
  panel: [] as MessageSocketFrame[],
  open: false,
})

let hideTimer: ReturnType<typeof setTimeout> | undefined
let clearTimer: ReturnType<typeof setTimeout> | undefined

export function clearBanner() {
  clearTimeout(hideTimer)
  clearTimeout(clearTimer)
  Object.assign(banner, { stack: [], shown: false, panel: [], open: false })
}

/** A conversation that is open marks what arrives as read first: else it would count as unread for a moment, and every list that follows the counts would load twice. */
const countSoon = debounce(refreshUnread, 600)

const ripen = debounce(() => {
  banner.fresh = false
}, 500)

function take(frame: MessageSocketFrame) {
  if (frame.classType == NOTICE) useStore().setUpdateText('notice')
  banner.panel.unshift(frame)
  if (banner.open) return
  banner.stack = [...banner.stack, frame].slice(-3)
  banner.shown = banner.fresh = true
  ripen()
  if (frame.classType == NOTICE || frame.contentType != ContentType.recommendedService) countSoon()
  clearTimeout(hideTimer)
  clearTimeout(clearTimer)
  hideTimer = setTimeout(() => {
    banner.shown = false
  }, 5000)
  clearTimer = setTimeout(clearBanner, 20000)
}

/** Several messages open the panel, a single one its conversation. */
export function tapCard() {
  clearTimeout(hideTimer)
  if (banner.stack.length > 1) Object.assign(banner, { shown: false, open: true })
  else openFrame(banner.stack[0]!)
}

export function openFrame(frame: MessageSocketFrame) {
  clearBanner()
  const { id, sender, fromUserType, storeId, msgListId } = frame
  if (frame.openPageUrl) {
    messageRead({ msgId: id ?? '' }).catch(() => {})
    return uni.navigateTo({ url: frame.openPageUrl })
  }
  if (frame.classType == NOTICE) return uni.navigateTo({ url: pageUrl('/pages_AIAid/centerMessage/centerMessage') })
  readByUserId({ userId: sender ?? '' }).catch(() => {})
  chatPeer.put({
    userName: frame.userName,
    userId: Number(peerOf(frame, useStore().userInfo.userId)),
    headImg: frame.img,
    storeId,
    id: msgListId,
    fromUserType,
    forceSendId: frame.forceSendId ?? '',
  })
  uni.navigateTo({
    url: pageUrl('/pages_AIAid/centerMessage/msgdialogue', {
      listId: msgListId,
      fromUserType: fromUserType == UserType.shop || storeId ? 1 : undefined,
    }),
  })
}

// listens as long as the app runs, and `sync`, because two messages may come in one tick
effectScope(true).run(() => {
  const store = useStore()
  const me = (id: unknown) => sameId(id, store.userInfo.userId)
  watch(
    () => store.socketInfo,
    ({ receiveData, messageData }) => {
      if (receiveData && !me(receiveData.sender ?? receiveData.userId)) take(receiveData)
      if (messageData && me(messageData.userId)) take(messageData)
    },
    { flush: 'sync' },
  )
  watch([() => store.userInfo.userId, isQuiet], clearBanner)
})
