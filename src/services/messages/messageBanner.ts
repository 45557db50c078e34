import { chatPeer } from '@/store/handovers'
import { messageRead, readByUserId } from '@/api/basics'
import { ContentType, UserType } from '@/api/messages/message'
import { effectScope, nextTick, reactive, watch } from 'vue'
import { useStore } from '@/store'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { getMessageLabel, getMessagePeerId } from './chatFrames'
import { isMessageBannerHidden, NOTICE_CLASS_TYPE, type MessageSocketFrame } from './messageSocket'
import { pageUrl } from '@/utils/pages/page'
import { reportNotice } from '@/utils/calls/subjects'
import { parseJson } from '@/utils/text/text'
import { debounce } from '@/utils/state/timing'
import { sameId } from '@/utils/text/id'
import { refreshUnreadCounts } from './unread'

/** The other party of the conversation that the chat page opens. */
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
  /** The id of the user who gets the messages instead of the shop's owner. */
  forceSendId?: string
}
/**
 * Opens the list of conversations instead of a chat that no longer knows the other party: after a reload in the browser, and when another
 * user has signed in.
 */
export const redirectToConversations = () =>
  // waits until the page is created, because on a phone a redirection destroys it at once
  nextTick(() => uni.redirectTo({ url: pageUrl('/pages_AIAid/centerMessage/centerMessage') }))

/**
 * Returns a message in one line, or an empty text when it can't be read. If a notice contains only an order number, `label` is put before
 * the number.
 */
export function summarizeMessage({ classType, contentType, content }: MessageSocketFrame, label = '') {
  if (classType != NOTICE_CLASS_TYPE) return getMessageLabel({ contentType, content })
  const { string, array } = parseJson<{ string?: string; array?: { dataValue?: string }[] }>(content, {})
  if (string) return String(string)
  const order = Array.isArray(array) && array[0]?.dataValue
  return order ? label + order : ''
}

/** The message banner. There is one for the whole app, and every page shows it. */
export const newMessageBanner = reactive({
  /**
   * The latest three messages, the oldest first. They stay for a while after the banner was hidden, and appear again with the next message.
   */
  stack: [] as MessageSocketFrame[],
  shown: false,
  /** Whether the banner has just appeared. Then a tap on it reaches the page below, because the user wanted to tap the page. */
  fresh: false,
  /** All new messages for the panel that opens from the banner, the newest first. */
  panel: [] as MessageSocketFrame[],
  open: false,
})

let hideTimer: ReturnType<typeof setTimeout> | undefined
let clearTimer: ReturnType<typeof setTimeout> | undefined

export function clearMessageBanner() {
  clearTimeout(hideTimer)
  clearTimeout(clearTimer)
  Object.assign(newMessageBanner, { stack: [], shown: false, panel: [], open: false })
}

/**
 * Loads the unread counts a moment later. By then, an open conversation has marked its new message as read. Otherwise the message would be
 * counted for a moment, and all lists that follow the counts would load twice.
 */
const refreshUnreadSoon = debounce(refreshUnreadCounts, 600)

const acceptTaps = debounce(() => {
  newMessageBanner.fresh = false
}, 500)

function showMessage(frame: MessageSocketFrame) {
  if (frame.classType == NOTICE_CLASS_TYPE) reportNotice()
  newMessageBanner.panel.unshift(frame)
  if (newMessageBanner.open) return
  newMessageBanner.stack = [...newMessageBanner.stack, frame].slice(-3)
  newMessageBanner.shown = newMessageBanner.fresh = true
  acceptTaps()
  if (frame.classType == NOTICE_CLASS_TYPE || frame.contentType != ContentType.recommendedService) refreshUnreadSoon()
  clearTimeout(hideTimer)
  clearTimeout(clearTimer)
  hideTimer = setTimeout(() => {
    newMessageBanner.shown = false
  }, 5000)
  clearTimer = setTimeout(clearMessageBanner, 20000)
}

/** Opens the conversation of a single message, or a panel when there are several. */
export function openMessageBanner() {
  clearTimeout(hideTimer)
  if (newMessageBanner.stack.length > 1) Object.assign(newMessageBanner, { shown: false, open: true })
  else openMessage(newMessageBanner.stack[0]!)
}

export function openMessage(frame: MessageSocketFrame) {
  clearMessageBanner()
  const { id, sender, fromUserType, storeId, msgListId } = frame
  if (frame.openPageUrl) {
    messageRead({ msgId: id ?? '' }).catch(ignoreFailure)
    return uni.navigateTo({ url: frame.openPageUrl })
  }
  if (frame.classType == NOTICE_CLASS_TYPE)
    return uni.navigateTo({ url: pageUrl('/pages_AIAid/centerMessage/centerMessage') })
  readByUserId({ userId: sender ?? '' }).catch(ignoreFailure)
  chatPeer.put({
    userName: frame.userName,
    userId: Number(getMessagePeerId(frame, useStore().userInfo.userId)),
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

// shows the banner when a message arrives, as long as the app runs
effectScope(true).run(() => {
  const store = useStore()
  const isUser = (id: unknown) => sameId(id, store.userInfo.userId)
  watch(
    () => store.socketInfo,
    ({ receiveData, messageData }) => {
      if (receiveData && !isUser(receiveData.sender ?? receiveData.userId)) showMessage(receiveData)
      if (messageData && isUser(messageData.userId)) showMessage(messageData)
    },
    // two messages can arrive before the next tick, and each of them must be shown
    { flush: 'sync' },
  )
  watch([() => store.userInfo.userId, isMessageBannerHidden], clearMessageBanner)
})
