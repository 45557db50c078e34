import { ContentType } from '@/api/messages/message'
import { onScopeDispose, ref } from 'vue'
import { env } from '@/env'
import { useStore } from '@/store'
import { getToken } from '@/utils/calls/token'
import { createLastingSocket } from '@/utils/calls/socket'
import { reportNotice } from '@/utils/calls/subjects'
import { parseJson } from '@/utils/text/text'
import type { Id } from '@/utils/text/id'
import { refreshUnreadCounts } from './unread'

/** The `action` of a message which says that the other side has read the chat. */
const READ = '-2'
/** The `classType` of a notice. */
export const NOTICE_CLASS_TYPE = 1

/** A chat message, notice or read receipt as the backend pushes it. */
export interface MessageSocketFrame {
  id?: Id
  /**
   * For a read receipt: `READ`. In a chat with an assistant: `ANSWERED_BY_HUMAN` or `ANSWERED_BY_ROBOT`, depending on who has answered.
   */
  action?: Id
  /** Whether this is a notice: `NOTICE_CLASS_TYPE`. Any other value is a chat message. */
  classType?: Id
  /** One of `ContentType`. */
  contentType?: Id
  /** The text of the message, or its content as JSON text, depending on `contentType`. */
  content?: string
  title?: string
  userName?: string
  img?: string
  sender?: Id
  receiver?: Id
  userId?: Id
  storeId?: Id
  msgListId?: Id
  /** The type of the sender. When it is a shop, the conversation belongs to the shop, and the other party is the `receiver`. */
  fromUserType?: Id
  toUserType?: Id
  forceSendId?: string
  uuId?: string
  sendTime?: number
  openPageUrl?: string
  typeId?: Id
  labelId?: string
  isRead?: number
  extra?: unknown
  references?: unknown
  source?: unknown
}

/**
 * Whether the open page hides the message banner. Pages with `messages: false` in their route do so, because they show messages themselves
 * or are the login page.
 */
export const isMessageBannerHidden = ref(false)

let hideTimer: ReturnType<typeof setTimeout> | undefined

function allowBanner({ contentType }: MessageSocketFrame) {
  const store = useStore()
  if (contentType == ContentType.businessCard || contentType == ContentType.recommendedService) {
    clearTimeout(hideTimer)
    hideTimer = setTimeout(() => store.setmessageShwo(false), 4000)
  } else {
    store.setmessageShwo(!isMessageBannerHidden.value)
  }
}

function receive(data: string) {
  const frame = parseJson<MessageSocketFrame | undefined>(data, undefined)
  if (!frame || typeof frame !== 'object') return
  if (frame.action != READ) allowBanner(frame)
  const store = useStore()
  if (frame.classType == NOTICE_CLASS_TYPE) store.setsocketInfo({ messageData: frame })
  else if (frame.action == READ) store.setActionSetsocket({ actionSetsocket: frame })
  else store.setsocketInfo({ receiveData: frame })
}

const reconnectActions = new Set<() => void>()
/**
 * Calls `run` each time the message socket has connected, so that a page can load the messages that were sent in the meantime. After the
 * component is closed, `run` isn't called any more.
 */
export function onMessageSocketConnected(run: () => void) {
  reconnectActions.add(run)
  onScopeDispose(() => reconnectActions.delete(run))
}

let hasConnected = false
const socket = createLastingSocket({
  url: () => `${env.WS_URL}/inkvaleapi/websocket/${getToken()}`,
  isWanted: () => getToken() !== '',
  heartbeat: '{"action":"-1"}',
  onOpen: () => {
    refreshUnreadCounts()
    if (hasConnected) reportNotice() // notices may have been sent while there was no connection
    hasConnected = true
    // These actions also run at the first connection, because a page may have loaded its messages before that.
    reconnectActions.forEach(run => run())
  },
  onMessage: receive,
})

/**
 * Opens the message socket for the signed-in user and closes the previous one. The socket writes each message into the store. Watchers of
 * these messages need `flush: 'sync'`, because two messages can arrive before the next tick.
 */
export const connectWebSockets = socket.open
