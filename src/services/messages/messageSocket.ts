import { ContentType } from '@/api/messages/message'
import { onScopeDispose, ref } from 'vue'
import { env } from '@/env'
import { useStore } from '@/store'
import { getToken } from '@/utils/calls/token'
import { longSocket } from '@/utils/calls/socket'
import { parseJson } from '@/utils/text/text'
import type { Id } from '@/utils/text/id'
import { refreshUnread } from './unread'

/** The `action` of a read receipt. */
const READ = '-2'
/** The `classType` of a notice. */
export const NOTICE = 1

/** A chat message, notice or read receipt as the backend pushes it. */
export interface MessageSocketFrame {
  id?: Id
  /** `READ`, or in chats with an assistant who has answered: `HUMAN` or `ROBOT`. */
  action?: Id
  /** `NOTICE`, or a chat message. */
  classType?: Id
  /** One of `ContentType`. */
  contentType?: Id
  /** A text, or the kind's payload as JSON text. */
  content?: string
  title?: string
  userName?: string
  img?: string
  sender?: Id
  receiver?: Id
  userId?: Id
  storeId?: Id
  msgListId?: Id
  /** Of a shop: held on its side; the peer is the `receiver`. */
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

/** One is on a page whose route says `messages: false`: it shows messages itself, or is the login. */
export const isQuiet = ref(false)

let hideTimer: ReturnType<typeof setTimeout> | undefined

function allowBanner({ contentType }: MessageSocketFrame) {
  const store = useStore()
  if (contentType == ContentType.businessCard || contentType == ContentType.recommendedService) {
    clearTimeout(hideTimer)
    hideTimer = setTimeout(() => store.setmessageShwo(false), 4000)
  } else {
    store.setmessageShwo(!isQuiet.value)
  }
}

function receive(data: string) {
  const frame = parseJson<MessageSocketFrame | undefined>(data, undefined)
  if (!frame || typeof frame !== 'object') return
  if (frame.action != READ) allowBanner(frame)
  const store = useStore()
  if (frame.classType == NOTICE) store.setsocketInfo({ messageData: frame })
  else if (frame.action == READ) store.setActionSetsocket({ actionSetsocket: frame })
  else store.setsocketInfo({ receiveData: frame })
}

const missed = new Set<() => void>()
/** Runs with each new connection, to load what was sent in between. Ends with the component. */
export function onReconnect(run: () => void) {
  missed.add(run)
  onScopeDispose(() => missed.delete(run))
}

const socket = longSocket({
  url: () => `${env.WS_URL}/inkvaleapi/websocket/${getToken()}`,
  isWanted: () => getToken() !== '',
  heartbeat: '{"action":"-1"}',
  onOpen: () => {
    refreshUnread()
    missed.forEach(run => run()) // a page that the app begins with may be faster than its connection
  },
  onMessage: receive,
})

/** Opens the one message socket for the signed-in user, closing a former one. Watch its store fields with `flush: 'sync'`: two frames may come in one tick. */
export const connectWebSockets = socket.open
