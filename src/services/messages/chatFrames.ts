import { ContentType, type NoticeContent, UserType } from '@/api/messages/message'
import { parseJson } from '@/utils/text/text'
import { sameId, type Id } from '@/utils/text/id'
import type { MessageSocketFrame } from './messageSocket'

/**
 * Returns the id of the other party of a message. If the signed-in user reads the messages of a shop as one of its members, the other party
 * is the customer.
 */
export function getMessagePeerId({ sender, receiver, fromUserType }: MessageSocketFrame, me: Id | null | undefined) {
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
/**
 * Returns the text of a message, or the name of its kind, such as "图片消息". A message with a product is called 服务产品 in the chat, but 服务消息 in
 * lists.
 */
export function getMessageLabel(
  { contentType, content }: Pick<MessageSocketFrame, 'contentType' | 'content'>,
  place: 'chat' | 'list' = 'list',
) {
  if (contentType == ContentType.text) return content ?? ''
  return place === 'chat' && contentType == ContentType.product ? '服务产品' : (KINDS[String(contentType)] ?? '')
}

/** Returns the lines of a notice. */
export function getNoticeLines(content: unknown): string[] {
  const notice = parseJson<NoticeContent | undefined>(content, undefined)
  if (typeof notice !== 'object') return content ? [String(content)] : [] // the notice is plain text, not JSON
  const { string, array } = notice
  if (string) return [String(string)]
  return (Array.isArray(array) ? array : []).map(({ dataKey, dataValue }) => `${dataKey ?? ''}:${dataValue ?? ''}`)
}
