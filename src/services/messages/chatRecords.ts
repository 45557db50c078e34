import dayjs from 'dayjs'
import { type ChatMessage, ContentType } from '@/api/messages/message'
import { timeFormat2 } from '@/utils/text/time'
import { sameId, type Id } from '@/utils/text/id'
import type { MessageSocketFrame } from './messageSocket'

type Time = string | number | Date

const WEEKDAYS = ['星期天', '星期一', '星期二', '星期三', '星期四', '星期五', '星期六']
/** When a message was sent. `bare`: without the clock on other days, as lists show it. In a chat older times stay as the backend wrote them. */
export function timeLabel(time: Time, now: Time = Date.now(), bare = false) {
  const sent = dayjs(time)
  const clock = sent.format('HH:mm')
  if (sent.isSame(now, 'day')) return clock
  const ago = dayjs(now).diff(sent)
  if (ago < 86400000) return `昨天 ${clock}`
  if (!sent.isValid()) return String(time)
  if (ago >= 604800000) return bare ? sent.format(sent.isSame(now, 'year') ? 'MM-DD' : 'YYYY-MM-DD') : String(time)
  const day = WEEKDAYS[sent.day()]!
  return bare ? day : `${day} ${clock}`
}

/** Whether more than a minute lies between two messages: then the later one shows its time. */
export const apart = (a: Time, b: Time) => Math.abs(dayjs(a).diff(b)) > 60000

/** A pushed message as the chats keep it. Its time is now, as the phone's clock can differ from the platform's. */
export const toRecord = (frame: MessageSocketFrame, me: Id | null | undefined): ChatMessage => ({
  id: frame.id,
  mine: sameId(frame.sender, me),
  message: frame.content ?? '',
  contentType: frame.contentType ?? ContentType.text,
  createTime: timeFormat2(Date.now()),
  headImg: frame.img,
  userName: frame.userName,
  fromUserId: frame.sender,
  toUserType: frame.toUserType,
  messageType: frame.source as string,
  caseList: frame.extra as string,
  references: frame.references as string,
})

/** Whether an arriving message is the one that the user has just sent. */
export const sameMessage = (mine: ChatMessage, arrived: ChatMessage) =>
  arrived.mine &&
  mine.contentType == arrived.contentType &&
  mine.message === arrived.message &&
  Math.abs(dayjs(mine.createTime).diff(arrived.createTime)) < 600000
