// Conversations between two users, one of whom may speak for his shop
import { readByUserId } from '@/api/basics'
import { airobottrainAiRobot } from '@/api/messages/assistant'
import * as calls from '@/api/messages/message'
import type { Endpoint } from '@/api/endpoint'
import { getMessageLabel } from '@/services/messages/chatFrames'
import type { MessageSocketFrame } from '@/services/messages/messageSocket'
import { sameId, type Id } from '@/utils/text/id'
import { hasClosedAccount, userOf } from '../accounts'
import { answer, answerPage, requireFound, Refusal, type RequestSender } from '../answers'
import {
  catalogue,
  nameAndPortraitOf as personFace,
  personOf,
  shopOf,
  type Service,
  type Shop,
} from '../shopping/catalogue'
import { businessCardOf } from '../shopping/products'
import { isRobotOnDuty, robotOf } from './robots'
import { sendToPhones } from '../sockets'
import { rewardTask } from '../studio/credits'
import { teachAssistant, assistantAnswerTo, type AssistantAnswer } from './training'
import { createSandboxData } from '../sandboxData'
import { formatTime } from '../clock'

interface Message {
  id: number
  from: number
  contentType: number
  message: string
  time: number
  read: boolean
  /** 1 for a message to a shop's AI assistant, and for the assistant's answers. */
  action?: number
  /** For an assistant's answer: the fields that say on which source the answer is based. */
  answer?: Omit<AssistantAnswer, 'text'>
  /** How the assistant's owner has judged or corrected the answer. */
  training?: { trainType?: number; trainText?: string }
}
interface Talk {
  listId: number
  uuId: string
  sides: [number, number]
  /** The shop for which the second user in `sides` speaks. Undefined if both users speak for themselves. */
  storeId?: number
  /** Until this time, a person answers the customer instead of the shop's assistant. */
  human?: number
  messages: Message[]
}

let count = 0
const message = (from: number, text: string | object, minutesAgo = 0, contentType = 1, read = true): Message => {
  const written = typeof text === 'string' ? text : JSON.stringify(text)
  return { id: ++count, from, contentType, message: written, time: Date.now() - minutesAgo * 60000, read }
}
type Sides = [one: number, other: number, storeId?: number]
const talk = (listId: number, [one, other, storeId]: Sides, ...messages: Message[]): Talk => {
  return { listId, uuId: `talk-${listId}`, sides: [one, other], storeId, messages }
}
const offer = ({ image, name, price, productId }: Service) => {
  return { productImage: image, productName: name, price, id: productId }
}

const DAY = 1440
const place = { longitude: 120.2126, latitude: 30.2448, detailAddress: '浙江省杭州市上城区富春路', name: '钱江新城' }
function talks(): Talk[] {
  count = 0
  const [contract, poster] = catalogue.services as [Service, Service]
  const sharedProduct = {
    url: contract.image,
    productName: contract.name,
    minPrice: contract.price,
    id: contract.productId,
  }
  return [
    talk(
      41,
      [1002, 1003, 301],
      message(1002, '周律师，上次的租赁合同房东已经签了，谢谢。', 6 * DAY),
      message(1003, '不客气。押金条款留好书面记录，退租时用得上。', 6 * DAY - 25),
      message(1003, '您好，在线客服很高兴为您服务！', 14),
      message(1002, sharedProduct, 13, 3),
      message(1002, '想请律师看一份买卖合同，今天能出结果吗？', 13),
      message(1003, '可以的。您先把合同发过来，加急的话四小时内给您书面意见。', 6, 1, false),
      message(1003, '收到后我先看付款和违约条款，这两处最容易出问题。', 5, 1, false),
    ),
    talk(
      42,
      [1002, 1004],
      message(1004, '年报的资料清单我整理好发你。', 190),
      message(1002, place, 189, 9),
      message(1004, { url: '/files/media/ringtone.mp3', size: 3 }, 188, 5),
    ),
    talk(43, [1002, 1101, 303], message(1101, '/files/works/0-0.jpg', 1500, 2)),
    talk(44, [1002, 1102, 304], message(1102, offer(poster), 3 * DAY, 8)),
    talk(45, [1002, 1104, 305], message(1104, '大作文批改好了，先看第二段的论证。', 4 * DAY)),
    talk(46, [1002, 1005], message(1002, '周五的见面改到下午三点可以吗？', 5 * DAY)),
    talk(47, [1002, 1103], message(1103, '不着急，我们下周再聊。', 9 * DAY)),
    talk(48, [1002, 1105], message(1105, '/files/works/clip.mp4', 10 * DAY, 7)),
    talk(49, [1002, 1106], message(1106, '早餐先加一个鸡蛋，坚持一周看看。', 11 * DAY)),
    talk(50, [1006, 1002], message(1006, '您的反馈已转给产品团队，感谢支持。', 12 * DAY)),
    talk(51, [1005, 1003, 301], message(1005, '代理合同的初稿什么时候方便看？', 40, 1, false)),
    talk(52, [1004, 1003], message(1003, '税务那部分还得请你把关。', 2000)),
  ]
}
/** For an hour, a person answers the customer instead of the shop's assistant. */
const switchToPerson = (talk: Talk) => (talk.human = Date.now() + 3600000)
export const chats = createSandboxData<{ talks: Talk[] }>(() => ({ talks: talks() }))

const otherOf = ({ sides }: Talk, me: Id) => (sameId(sides[0], me) ? sides[1] : sides[0])
const shopSide = (talk: Talk, userId: Id) => (sameId(talk.sides[1], userId) ? shopOf(talk.storeId) : undefined)
/** Returns the name and picture of a user in a conversation: his own, or those of the shop for which he speaks. */
function faceOf(talk: Talk, userId: Id) {
  const shop = shopSide(talk, userId)
  return shop ? { nickName: shop.name, headImg: shop.img } : personFace(userId)
}
/**
 * Returns the id of the customer if this user speaks for the shop, and otherwise undefined. Without this id, the app shows the user the
 * buttons of a customer.
 */
const customerOf = (talk: Talk, userId: Id) => (shopSide(talk, userId) ? String(talk.sides[0]) : undefined)
const shopBy = (userId: Id) => catalogue.shops.find(shop => sameId(shop.userId, userId))
const talksOf = (userId: Id) => chats.talks.filter(({ sides }) => sides.some(side => sameId(side, userId)))
const unreadIn = ({ messages }: Talk, me: Id) => messages.filter(({ from, read }) => !read && !sameId(from, me)).length
export const countUnreadMessages = (userId: Id) =>
  talksOf(userId).reduce((sum, talk) => sum + unreadIn(talk, userId), 0)

interface TalkQuery {
  toUserId: Id
  toUserType?: Id
  listId?: Id | null
}
const FROM_ORDER = -1
/**
 * Returns the shop for which one side of the conversation speaks. Two users can have a private conversation, and another one about each
 * user's shop. A seller who writes to the buyer of an order speaks for his shop.
 */
const shopIn = ({ toUserId, toUserType, listId }: TalkQuery, { user }: RequestSender) =>
  Number(toUserType) === 1 ? shopBy(toUserId) : sameId(listId, FROM_ORDER) ? shopBy(user.userId) : undefined
const findTalk = (query: TalkQuery, caller: RequestSender) => {
  const ownTalks = talksOf(caller.user.userId)
  const storeId = shopIn(query, caller)?.storeId
  return (
    ownTalks.find(talk => sameId(talk.listId, query.listId)) ??
    ownTalks.find(talk => sameId(otherOf(talk, caller.user.userId), query.toUserId) && talk.storeId === storeId)
  )
}

const frameOf = (talk: Talk, { id, from, contentType, message, time, action, answer }: Message): MessageSocketFrame => {
  const { nickName, headImg } = faceOf(talk, from)
  return {
    id,
    classType: 0,
    contentType,
    content: message,
    sender: from,
    receiver: otherOf(talk, from),
    userName: nickName,
    img: headImg,
    uuId: talk.uuId,
    msgListId: talk.listId,
    storeId: talk.storeId,
    sendTime: time,
    fromUserType: shopSide(talk, from) ? 1 : 0,
    toUserType: shopSide(talk, otherOf(talk, from)) ? 1 : 0,
    action,
    source: 1,
    ...answer,
  }
}
/** Adds a message and sends it to all phones of both users. */
function post(talk: Talk, from: number, contentType: number, text: string | object, more?: Partial<Message>) {
  const sent = { ...message(from, text, 0, contentType, false), ...more }
  talk.messages.push(sent)
  talk.sides.forEach(side => sendToPhones(side, { ...frameOf(talk, sent), forceSendId: customerOf(talk, side) }))
}

answerPage(calls.chatMsgList, (_, { user }) =>
  talksOf(user.userId)
    .filter(({ messages }) => messages.length)
    .sort((a, b) => b.messages.at(-1)!.time - a.messages.at(-1)!.time)
    .map(talk => {
      const peer = otherOf(talk, user.userId)
      const { contentType, message: content, time } = talk.messages.at(-1)!
      return {
        id: talk.listId,
        uuId: talk.uuId,
        userId: peer,
        ...faceOf(talk, peer),
        message: getMessageLabel({ contentType, content }),
        msgNum: unreadIn(talk, user.userId),
        createTime: formatTime(time),
        updateTime: formatTime(time),
        fromUserType: shopSide(talk, peer) ? 1 : 0,
        toUserType: shopSide(talk, user.userId) ? 1 : 0,
        storeId: talk.storeId,
      }
    }),
)
answerPage(calls.chatMsgUserList, (query, caller) => {
  const talk = findTalk(query, caller)
  const selected = (talk?.messages ?? []).filter(
    ({ action = 0 }) => query.action == null || action === Number(query.action),
  )
  return selected
    .reverse()
    .map(({ id, from, message, contentType, time, read, answer, training }): calls.ChatMessage => {
      const { nickName, headImg } = faceOf(talk!, from)
      return {
        id,
        mine: sameId(from, caller.user.userId),
        message,
        contentType,
        createTime: formatTime(time),
        headImg,
        userName: nickName,
        fromUserId: from,
        msgStatus: read ? 1 : 0,
        messageType: answer?.source ?? 1,
        caseList: answer?.extra,
        references: answer?.references,
        ...training,
      }
    })
})
answer(calls.getMsgUuId, (query, caller) => findTalk(query, caller)?.uuId ?? (null as never))

answer(calls.chatMsgSend, (sent, caller) => {
  const { user } = caller
  const account = userOf(sent.toUserId)
  if (hasClosedAccount(account) || (!account && !personOf(sent.toUserId)))
    return new Refusal(4001, '', '对方账号不存在')
  if (sameId(sent.toUserId, user.userId)) return new Refusal(4002, '', '不能给自己发消息')
  if (sent.message.includes('违禁')) return new Refusal(415, '', '内容包含敏感词')
  let conversation = findTalk(sent, caller)
  if (!conversation) {
    const shop = shopIn(sent, caller)
    const sides = [Number(user.userId), Number(sent.toUserId)]
    if (sameId(shop?.userId, user.userId)) sides.reverse()
    conversation = talk(60 + chats.talks.length, [...(sides as [number, number]), shop?.storeId])
    chats.talks.push(conversation)
  }
  if (shopSide(conversation, user.userId)) switchToPerson(conversation) // a seller who writes a message himself takes over from his assistant
  // The shop's assistant answers a customer, unless it is off duty or a person has taken over the conversation.
  const isServed =
    shopSide(conversation, sent.toUserId) && isRobotOnDuty(sent.toUserId) && !(Date.now() < (conversation.human ?? 0))
  /**
   * Messages from the assistant's own chat page have no `listId`. On that page, the user himself chooses whether the assistant or a person
   * answers.
   */
  const isForAssistant = isServed || (sent.listId === undefined && robotOf(sent.toUserId))
  const action = isForAssistant ? Number(sent.action) : calls.ANSWERED_BY_HUMAN
  post(conversation, Number(user.userId), Number(sent.contentType), sent.message, { action })
  if (personOf(sent.toUserId)?.field === '设计') rewardTask(user, '找画师')
  if (Number(sent.contentType) === 1 && action === calls.ANSWERED_BY_ROBOT)
    reply(conversation, sent.message, user.userId)
})
const OFF_DUTY: AssistantAnswer = { text: '现在不是AI助理的服务时间，请在“人工对话”中给我留言。', source: 3 }
/** Sends the assistant's answer to a customer's question. Outside its service hours, the assistant only answers that it is off duty. */
function reply(talk: Talk, question: string, customer: Id) {
  const owner = otherOf(talk, customer)
  const { contentType = 1, text, ...answer } = isRobotOnDuty(owner) ? assistantAnswerTo(owner, question) : OFF_DUTY
  post(talk, owner, contentType, text, { action: 1, answer })
}
/** The owner rates or corrects an answer of his assistant. From now on, the assistant gives the corrected answer to the same question. */
answer(airobottrainAiRobot, ({ messageId, trainType, trainText }, { user }) => {
  for (const { messages } of talksOf(user.userId)) {
    const place = messages.findIndex(({ id, from }) => sameId(id, messageId) && sameId(from, user.userId))
    if (place < 0) continue
    const row = messages[place]!
    row.training = { ...row.training, ...(trainType === 2 ? { trainText } : { trainType }) }
    const question = messages.slice(0, place).findLast(({ from }) => !sameId(from, user.userId))
    if (trainType === 2 && question) teachAssistant(user.userId, question.message, trainText)
    return null
  }
  return new Refusal(4001, '消息不存在')
})
answer(calls.callLabor, ({ userId }, { user }) => {
  for (const talk of talksOf(user.userId)) if (sameId(otherOf(talk, user.userId), userId)) switchToPerson(talk)
})

function faceOfShop(shop?: Shop): calls.ShopProfile {
  const { storeId: id, name, img, userId: shopkeeperUserId } = requireFound(shop, '店铺不存在')
  const { score: rank, position } = personOf(shopkeeperUserId) ?? {}
  return { id, name, img, shopkeeperUserId, rank, position }
}
answer(calls.findStoreById, ({ storeId }) => faceOfShop(shopOf(storeId)))
answer(calls.findUserStore, ({ userId }) => faceOfShop(shopBy(userId)))
answer(calls.findUserCard, (sent, caller) => {
  const conversation = requireFound(personOf(sent.toUserId) && findTalk(sent, caller), '暂无名片信息')
  post(conversation, Number(sent.toUserId), 4, businessCardOf(sent.toUserId))
})
answer(calls.findUserProductsMessage, (sent, caller) => {
  const conversation = findTalk(sent, caller)
  const shop = shopBy(sent.toUserId)
  if (!conversation || !shop) return new Refusal(4001, '暂无推荐服务')
  const time = Date.now() // the recommended services are sent together, so their messages have the same time
  for (const service of catalogue.services.filter(({ storeId }) => storeId === shop.storeId).slice(0, 3))
    post(conversation, shop.userId, 8, offer(service), { time })
})

/** Marks the messages to this user as read, and informs the other side of the conversation. */
function markRead(talk: Talk, me: Id) {
  if (!unreadIn(talk, me)) return
  for (const message of talk.messages) if (!sameId(message.from, me)) message.read = true
  sendToPhones(otherOf(talk, me), { action: '-2', uuId: talk.uuId })
}
export const markAllRead = (userId: Id) => talksOf(userId).forEach(talk => markRead(talk, userId))
const answerReading = <Body>(endpoint: Endpoint<Body, null>, isChosen: (talk: Talk, body: Body, me: Id) => boolean) =>
  answer(endpoint, (body, { user }) => {
    for (const talk of talksOf(user.userId)) if (isChosen(talk, body, user.userId)) markRead(talk, user.userId)
  })
answerReading(calls.readByUuId, ({ uuId }, { uuid }) => uuId === uuid)
answerReading(calls.chatMsgRead, ({ listId }, { id }) => sameId(listId, id))
answerReading(readByUserId, (talk, { userId }, me) => sameId(otherOf(talk, me), userId))
