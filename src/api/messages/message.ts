import type { OrderItem } from '@/api/orders/order'
import { market, platform } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

/** The kinds of messages. The platform sends these values sometimes as numbers and sometimes as texts: compare them with `==`. */
export const ContentType = {
  text: 1,
  picture: 2,
  product: 3,
  businessCard: 4,
  voice: 5,
  order: 6,
  video: 7,
  recommendedService: 8,
  place: 9,
} as const
/** Whether a user takes part in a conversation for himself or for his shop. */
export const UserType = { person: 0, shop: 1 } as const

/** The value of `msgStatus` for a message that the other side has read. */
export const READ_MESSAGE_STATUS = 1
/** The value of `messageType` for a message that a person has written. */
export const PERSON_MESSAGE_TYPE = 1

// --- the records that a message can contain as JSON text ---

/** `contentType` 3: a product that the user has a question about. */
export interface ProductMessage {
  url: string
  productName: string
  minPrice: Id
  id: Id
}
/** `contentType` 5: a voice message. `size` is its length in seconds. */
export interface VoiceMessage {
  url: string
  size: number
}
/** `contentType` 6: an order between the two users of the conversation. */
export interface OrderMessage {
  orderId: Id
  orderDetail: Pick<OrderItem, 'productSkuImg' | 'productTitle' | 'skuTitle'>[]
  orderPrice: Id
  payPrice: Id
  orderNo: string
}
/** `contentType` 8: a service that the shop offers. */
export interface ServiceMessage {
  productImage: string
  productName: string
  price: Id
  id: Id
}
/** `contentType` 9: a place on the map. */
export interface PlaceMessage {
  longitude: number
  latitude: number
  detailAddress: string
  name: string
}

/** A message in a conversation. */
export interface ChatMessage {
  /** The id of the message. Missing until the platform has stored the message. */
  id?: Id
  /** Whether the signed-in user sent the message. */
  mine: boolean
  /** The content of the message: a text, the address of a file, or a record such as `OrderMessage` as JSON text. */
  message: string
  /** One of `ContentType`. */
  contentType: Id
  createTime?: string
  headImg?: string
  userName?: string
  fromUserId?: Id
  toUserType?: Id
  /** Whether the other side has read the message: `READ_MESSAGE_STATUS`, or any other number. */
  msgStatus?: number
  /** Whether the app shows the greeting of the shop's customer service above this message. */
  isKefu?: boolean
  /** Who wrote the message: `PERSON_MESSAGE_TYPE`, or any other value for an assistant. */
  messageType?: Id
  /** For an answer of an assistant: similar court cases (`caseList`) and the sources of the answer (`references`), both as JSON text. */
  caseList?: string
  references?: string
}

/** A conversation in the user's list of conversations. When he opens it, the chat page receives all these fields. */
export interface ConversationEntry {
  id: Id
  uuId: string
  userId: Id
  nickName: string
  headImg: string
  message: string
  /** The number of unread messages in the conversation. */
  msgNum: number
  createTime: string
  updateTime: string
  /** Whether the other side takes part as a person or for its shop, one of `UserType`. */
  fromUserType: Id
  /** Whether the signed-in user takes part in the conversation as a person or for his shop, one of `UserType`. */
  toUserType: Id
  storeId?: Id
  forceSendId?: string
}

/** The data of a shop that the chat page shows. */
export interface ShopProfile {
  id: Id
  name: string
  img: string
  shopkeeperUserId: Id
  /** The credit score of the shop. */
  rank?: Id
  position?: string
}

/** The values of the field `action`: whether a person or an assistant answers in a conversation. */
export const ANSWERED_BY_HUMAN = 0
export const ANSWERED_BY_ROBOT = 1

/** The other side of a conversation. */
interface Addressee {
  toUserId: Id
  toUserType: Id
  listId?: Id | null
}
type Asked = Addressee & { action: Id | null }

export const chatMsgList = platform.post<PageQuery, PageResult<ConversationEntry>>('userMessage/msgList')
/** Returns the messages of a conversation, the latest first. */
export const chatMsgUserList = platform.post<PageQuery & Addressee & { action?: Id | null }, PageResult<ChatMessage>>(
  'userMessage/msgUserList',
)
/**
 * Sends a chat message. When the platform refuses the message, the reason is in `data`. Send the next message only after the platform has
 * answered this request.
 */
export const chatMsgSend = platform.post<Asked & { contentType: Id; message: string }>('userMessage/send', {
  timeout: 20000,
})
export const chatMsgRead = platform.form<{ id: Id }>('userMessage/read')
export const readByUuId = platform.form<{ uuid: string }>('userMessage/readByUuId')
/** Returns the id that the platform uses for this conversation in the messages of the WebSocket. */
export const getMsgUuId = platform.post<PageQuery & Addressee, string>('userMessage/getMsgUuId')
/** Asks the shop's staff to answer instead of the assistant. */
export const callLabor = platform.post<{ userId: Id }>('airobot/callLabor')
/**
 * `findUserCard` makes the platform send the business card of the shop's owner into the conversation, `findUserProductsMessage` some
 * services of the shop.
 */
export const findUserCard = market.post<Asked>('message/findUserCard')
export const findUserProductsMessage = market.post<Asked>('message/findUserProductsMessage')
export const findStoreById = market.postQuery<{ storeId: Id }, ShopProfile>('store/findStoreById')
export const findUserStore = market.postQuery<{ userId: Id }, ShopProfile>('store/findUserStore')

// --- notices ---

/** A tab of the message centre. */
export interface MessageTypeEntry {
  id: Id
  fullName: string
  img: string
  selectImg: string
  unreadCount: number
}
/** The content of a notice: either a text in `string`, or rows with names and values in `array`. */
export interface NoticeContent {
  string?: string
  array?: { dataKey?: string; dataValue?: string }[]
}
export interface NoticeCategory {
  id: Id
  labelId: Id
  title: string
  img: string
  /** The `NoticeContent` of the latest notice, as JSON text. */
  content: string
  unreadCount: number
  createTime: string
  updateTime: string
}
export interface NoticeMessage {
  id: Id
  typeId: Id
  labelId: Id
  title: string
  img: string
  createTime: string
  /** `NoticeContent` as JSON text. */
  content: string
  isRead: number
  /** The page of the app that the notice is about. */
  openPageUrl?: string
  userId: Id
}

/** Returns the tabs of the message centre. `msgType` is 1 for users who have a shop. */
export const messageTypeList = market.post<{ msgType: 0 | 1 }, MessageTypeEntry[]>('message/typeList')
export const childMessageList = market.post<{ typeId: Id }, NoticeCategory[]>('message/childMessageList')
export const messagePageList = market.post<PageQuery & { typeId: Id }, PageResult<NoticeMessage>>('message/pageList')
/** Marks all notices as read. */
export const batchRead = market.post('message/batchRead')

// --- the user's own assistant, which answers for him ---

export interface AiRobotInfo {
  robotNumber: string
  /** Whether the assistant is switched on. */
  control: boolean
  welcomeMessage: string
  /** When the assistant answers: 0 all day, 1 only between `startTime` and the end time. */
  openSetting: number
  /** The time from which the assistant answers, as "HH:mm:ss". */
  startTime: string
  endTime: string
  /**
   * Whether the assistant uses the data of its owner (`userData`), the data about his profession (`officialQaData`) and the general data of
   * the platform (`officialModelData`): 1 when it does.
   */
  userData: number
  officialQaData: number
  officialModelData: number
  /** The user ids of the shop's members who share the assistant, joined by ",". */
  customerUserIds: string
}
export type RobotSettingsUpdate = Pick<AiRobotInfo, 'robotNumber'> & Partial<AiRobotInfo>

/** Returns the assistant of another user. With any code but 200, that user has no assistant. */
export const findRobotByUserId = platform.get<{ userId: Id }, AiRobotInfo>('airobot/findRobotByUserId', {
  shows: 'assistant',
})
/** Returns the signed-in user's own assistant. */
export const AssistantInfo = platform.get<void, AiRobotInfo>('airobot/findRobot')
export const robotAnswerSet = platform.post<RobotSettingsUpdate>('airobot/robotSet', { changes: 'assistant' })

// --- complaints about an answer, and the skills of the writing assistant ---

export interface DialoguePlugin {
  id: Id
  name: string
  info: string
  icon: string
  /** The text that the AI gets. The words between "###" are replaced by what the user enters. */
  userMsg: string
}
export interface DialogueCategory {
  catName: string
  pluginList: DialoguePlugin[]
}
export const dialogue_catList = platform.post<void, DialogueCategory[]>('ai/dialogue-cat/list')
/** Sends a complaint about an answer of the assistant. `imgUrl`: the addresses of pictures, joined by ",". */
export const complaintAdd = platform.post<{ content: string; imgUrl: string; type: 2 }>('complaint/add')

// --- requests that no screen uses yet ---

/** Returns the platform's messages to the user as texts. */
export const userMessageList = platform.get<PageQuery, PageResult<{ content: string }>>('tyx-user-message/pageList')
export const findTotalUnread = platform.post<void, unknown>('userMessage/findTotalUnread')
export const adoptAssistant = platform.post<object, unknown>('airobot/adopt')
export interface ProfessionalQuery extends PageQuery {
  practiceAddress: string
  practiceTypeId: Id
  sort: 'ASC' | 'DESC'
  sortType: Id
}
/** Returns professionals. `practices` contains the fields in which a professional works, joined by ",". */
export const serviceProfessionalList = platform.form<ProfessionalQuery, PageResult<{ practices: string }>>(
  'yxtask/tyx-professional-services-task/professionalList',
)
export const queryAIRobotProfessionalList = platform.form<object, unknown>(
  'yxtask/tyx-professional-services-task/queryAIRobotProfessionalList',
)
const FORM = { header: { 'content-type': 'application/x-www-form-urlencoded' } }
export const clickInterest = platform.get<{ userId: Id }>('userAttention/add/{userId}', FORM)
export const clickCancelInterest = platform.get<{ userId: Id }>('userAttention/cancel/{userId}', FORM)
export const attentionServiceUser = platform.post<object, unknown>('userAttention/attentionServiceUser')
