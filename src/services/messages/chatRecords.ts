import dayjs from 'dayjs'
import { type ChatMessage, ContentType } from '@/api/messages/message'
import { timeFormat2 } from '@/utils/text/time'
import { platformTime } from '@/utils/text/platformTime'
import { sameId, type Id } from '@/utils/text/id'
import type { MessageSocketFrame } from './messageSocket'

type Time = string | number | Date

const WEEKDAYS = ['星期天', '星期一', '星期二', '星期三', '星期四', '星期五', '星期六']
/**
 * Returns the text that shows when a message was sent. Lists use `bare`, which leaves out the clock time if the message is older than a
 * day. In a chat, times older than a week are shown as the backend has written them.
 */
export function formatSentTime(time: Time, now: Time = platformTime(), bare = false) {
  const sentAt = dayjs(time)
  const clock = sentAt.format('HH:mm')
  if (sentAt.isSame(now, 'day')) return clock
  const age = dayjs(now).diff(sentAt)
  if (age < 86400000) return `昨天 ${clock}`
  if (!sentAt.isValid()) return String(time)
  if (age >= 604800000) return bare ? sentAt.format(sentAt.isSame(now, 'year') ? 'MM-DD' : 'YYYY-MM-DD') : String(time)
  const day = WEEKDAYS[sentAt.day()]!
  return bare ? day : `${day} ${clock}`
}

/** Whether there is more than a minute between two messages. Then the chat shows the time of the later one. */
export const areMessagesMinuteApart = (a: Time, b: Time) => Math.abs(dayjs(a).diff(b)) > 60000

/**
 * Converts a message from the socket into a message of the chat. Its time is read from this phone's clock, because it is compared with the
 * times of the user's own messages, and the platform's clock can differ.
 */
export const toChatMessage = (frame: MessageSocketFrame, me: Id | null | undefined): ChatMessage => ({
  id: frame.id,
  mine: sameId(frame.sender, me),
  message: frame.content ?? '',
  contentType: frame.contentType ?? ContentType.text,
  createTime: timeFormat2(platformTime()),
  headImg: frame.img,
  userName: frame.userName,
  fromUserId: frame.sender,
  toUserType: frame.toUserType,
  messageType: frame.source as string,
  caseList: frame.extra as string,
  references: frame.references as string,
})

/** Whether a message from the socket is the one that the user has just sent. */
export const isSameMessage = (ownMessage: ChatMessage, arrived: ChatMessage) =>
  arrived.mine &&
  ownMessage.contentType == arrived.contentType &&
  ownMessage.message === arrived.message &&
  Math.abs(dayjs(ownMessage.createTime).diff(arrived.createTime)) < 600000
