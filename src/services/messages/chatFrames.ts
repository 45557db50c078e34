import dayjs from 'dayjs'
import { type ChatMessage, ContentType, type NoticeContent, UserType } from '@/api/messages/message'
import { timeFormat2 } from '@/utils/text/time'
import { parseJson } from '@/utils/text/text'
import { sameId, type Id } from '@/utils/text/id'
import type { MessageSocketFrame } from './messageSocket'

type Time = string | number | Date

/** The other side of a message. For a shop's member who reads along, that is the customer. */
export function peerOf({ sender, receiver, fromUserType }: MessageSocketFrame, me: Id | null | undefined) {
  if (sameId(sender, me)) return receiver
  if (sameId(receiver, me)) return sender
  return fromUserType == UserType.shop ? receiver : sender
}

const KINDS: Record<string, string> = {
  [ContentType.picture]: '图片消息',
  [ContentType.product]: '服务消息',
  [ContentType.businessCard]: '店主名片',
  [ContentType.voice]: '语音消息',
  [ContentType.order]: '订单消息',
  [ContentType.video]: '视频消息',
  [ContentType.recommendedService]: '推荐服务',
  [ContentType.place]: '位置',
}
/** A message in one line; the chat and the lists name a product differently. */
export function contentLabel(
  { contentType, content }: Pick<MessageSocketFrame, 'contentType' | 'content'>,
  place: 'chat' | 'list' = 'list',
) {
  if (contentType == ContentType.text) return content ?? ''
  return place === 'chat' && contentType == ContentType.product ? '服务产品' : (KINDS[String(contentType)] ?? '')
}

/** What a notice says, a line each. */
export function noticeLines(content: unknown): string[] {
  const notice = parseJson<NoticeContent | undefined>(content, undefined)
  if (typeof notice !== 'object') return content ? [String(content)] : [] // it was plain text
  const { string, array } = notice
  if (string) return [String(string)]
  return (Array.isArray(array) ? array : []).map(({ dataKey, dataValue }) => `${dataKey ?? ''}:${dataValue ?? ''}`)
}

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
