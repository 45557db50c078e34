import { expect, test } from 'vitest'
import { readMessageContent } from '@/areas/messages/components/MessageBody/bodies'
import { getMessageLabel, getNoticeLines, getMessagePeerId } from '@/services/messages/chatFrames'
import { isSameMessage, formatSentTime, toChatMessage } from '@/services/messages/chatRecords'

test.each([
  ['another user writes', { sender: 2, receiver: 1 }, 2],
  ['the user’s own message is sent back to his phone', { sender: '1', receiver: 2 }, 2],
  ['a customer writes to the user’s shop', { sender: 2, receiver: 1, fromUserType: 1 }, 2],
  ['a colleague answers a customer', { sender: 3, receiver: 2, fromUserType: 1 }, 2],
  ['a customer writes to a colleague', { sender: 2, receiver: 3 }, 2],
])('a message belongs to the conversation with the right person when %s', (_, frame, peer) =>
  expect(getMessagePeerId(frame, 1)).toBe(peer),
)

const now = '2026-12-23 10:00:00'
test.each([
  ['2026-12-23 00:00:00', '00:00', '00:00'],
  ['2026-12-22 23:59:59', '昨天 23:59', '昨天 23:59'],
  ['2026-12-22 10:00:01', '昨天 10:00', '昨天 10:00'],
  ['2026-12-22 09:59:00', '星期二 09:59', '星期二'],
  ['2026-12-20 08:05:00', '星期天 08:05', '星期天'],
  ['2026-12-16 10:00:00', '2026-12-16 10:00:00', '12-16'],
  ['2025-12-16 10:00:00', '2025-12-16 10:00:00', '2025-12-16'],
])('the time %s is shown as "%s" in a chat and as "%s" in a list', (time, chat, list) => {
  expect(formatSentTime(time, now)).toBe(chat)
  expect(formatSentTime(time, now, true)).toBe(list)
})

test('messages get labels for their types, notices get their lines, and a message that the platform sends back is recognised', () => {
  expect(getMessageLabel({ contentType: '3' }, 'chat')).toBe('服务产品')
  expect(getMessageLabel({ contentType: 3 })).toBe('服务消息')
  expect(getNoticeLines('{"array":[{"dataKey":"订单","dataValue":"7"},{"dataKey":"服务"}]}')).toEqual([
    '订单:7',
    '服务:',
  ])
  expect(['系统将于今晚升级', '20261224', '', null].map(getNoticeLines)).toEqual([
    ['系统将于今晚升级'],
    ['20261224'],
    [],
    [],
  ])
  const ownMessage = toChatMessage({ sender: 1, contentType: 1, content: '好' }, 1)
  const echo = toChatMessage({ sender: 1, contentType: 1, content: '好', sendTime: Date.now() - 9e6 }, 1) // the clocks of the phone and of the platform differ
  expect(isSameMessage(ownMessage, echo)).toBe(true)
  expect(isSameMessage(ownMessage, { ...echo, createTime: '2026-01-01 10:00:00' })).toBe(false) // the same text from months ago is another message
  expect(isSameMessage(ownMessage, toChatMessage({ sender: 2, contentType: 1, content: '好' }, 1))).toBe(false)
})

test.each([
  [1, { a: 1 }, { text: '' }],
  [3, { id: 7, productName: ['x'], url: {}, minPrice: {} }, { product: { id: '7', name: '', src: '', price: '0' } }],
  [3, { product_type: 2, product: { id: 7, price: 30, selectPrice: 20 } }, { product: { id: '7', price: '20' } }],
  [4, { mobile: 13800000000, workUnit: {} }, { card: expect.stringContaining('"mobile":"13800000000","workUnit":""') }],
  [5, { url: {}, size: {} }, { voice: { url: '', size: 0 } }],
  [6, { orderId: 7, orderDetail: 30000000 }, { order: { orderId: '7', orderDetail: [] } }],
  [6, { orderDetail: [null, 3, { productTitle: {} }] }, { order: { orderDetail: [{ productTitle: '' }] } }],
  [6, { orderDetail: Array(60).fill({}) }, { order: { orderDetail: { length: 50 } } }],
  [6, [1], { kind: 'unknown' }],
  [9, { name: {}, latitude: '30.2', longitude: {} }, { place: { name: '', latitude: 30.2, longitude: 0 } }],
])(
  'in a message of type %i with wrong data, every text is still a text, and long lists are cut',
  (contentType, sent, body) => {
    const message = contentType === 1 ? (sent as unknown as string) : JSON.stringify(sent)
    expect(readMessageContent({ contentType, message })).toMatchObject(body)
  },
)
