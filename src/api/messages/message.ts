import type { OrderItem } from '@/api/orders/order'
import { market, platform } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

/** What a message carries. The platform sends these as numbers and as texts: compare them with `==`. */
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
/** Each side of a conversation is a person or a shop. */
export const UserType = { person: 0, shop: 1 } as const

/** The `msgStatus` of a message that the other side has read. */
export const READ = 1
/** The `messageType` of a message that a person has typed. */
export const TYPED = 1

// --- what a message carries, as JSON text, for each `contentType` that is no plain text or address ---

/** 3, a product that the user asks about. */
export interface ProductMessage {
  url: string
  productName: string
  minPrice: Id
  id: Id
}
/** 5; `size` in seconds. */
export interface VoiceMessage {
  url: string
  size: number
}
/** 6 */
export interface OrderMessage {
  orderId: Id
  orderDetail: Pick<OrderItem, 'productSkuImg' | 'productTitle' | 'skuTitle'>[]
  orderPrice: Id
  payPrice: Id
  orderNo: string
}
/** 8 */
export interface ServiceMessage {
  productImage: string
  productName: string
  price: Id
  id: Id
}
/** 9 */
export interface PlaceMessage {
  longitude: number
  latitude: number
  detailAddress: string
  name: string
}

/** One message, as a conversation's history lists it. */
export interface ChatMessage {
  /** Missing until the platform has told it. */
  id?: Id
  /** Sent by the user. */
  mine: boolean
  /** A text, an address, or JSON text of one of the records above. */
  message: string
  /** One of `ContentType`. */
  contentType: Id
  createTime?: string
  headImg?: string
  userName?: string
  fromUserId?: Id
  toUserType?: Id
  /** `READ`, or not yet. */
  msgStatus?: number
  /** A shop's customer service begins here. */
  isKefu?: boolean
  /** `TYPED`, or written by an assistant. */
  messageType?: Id
  /** Related cases and sources of an assistant's answer, JSON text. */
  caseList?: string
  references?: string
}

/** One conversation. The whole row goes to the chat page. */
export interface ConversationEntry {
  id: Id
  uuId: string
  userId: Id
  nickName: string
  headImg: string
  message: string
  /** Not yet read. */
  msgNum: number
  createTime: string
  updateTime: string
  /** As whom the other side speaks, one of `UserType`. */
  fromUserType: Id
  /** Whom the conversation is addressed to. */
  toUserType: Id
  storeId?: Id
  forceSendId?: string
}

/** A shop as the chat shows it. */
export interface ShopFace {
  id: Id
  name: string
  img: string
  shopkeeperUserId: Id
  /** Credit score. */
  rank?: Id
  position?: string
}

/** Who may answer: only a person, or the assistant too. Requests call it `action`. */
export const HUMAN = 0
export const ROBOT = 1

/** Whom a conversation is with. */
interface Addressee {
  toUserId: Id
  toUserType: Id
  listId?: Id | null
}
type Asked = Addressee & { action: Id | null }

export const chatMsgList = platform.post<PageQuery, PageResult<ConversationEntry>>('userMessage/msgList')
/** The newest message first. */
export const chatMsgUserList = platform.post<PageQuery & Addressee & { action?: Id | null }, PageResult<ChatMessage>>(
  'userMessage/msgUserList',
)
/** A refusal has its reason in `data`. The next message waits for this one. */
export const chatMsgSend = platform.post<Asked & { contentType: Id; message: string }>('userMessage/send', {
  timeout: 20000,
})
export const chatMsgRead = platform.form<{ id: Id }>('userMessage/read')
export const readByUuId = platform.form<{ uuid: string }>('userMessage/readByUuId')
/** The key that frames of the message socket name the conversation by. */
export const getMsgUuId = platform.post<PageQuery & Addressee, string>('userMessage/getMsgUuId')
/** From now on people answer in place of the shop's robot. */
export const callLabor = platform.post<{ userId: Id }>('airobot/callLabor')
/** The platform posts the owner's card into the conversation, or some services of the shop. */
export const findUserCard = market.post<Asked>('message/findUserCard')
export const findUserProductsMessage = market.post<Asked>('message/findUserProductsMessage')
export const findStoreById = market.postQuery<{ storeId: Id }, ShopFace>('store/findStoreById')
export const findUserStore = market.postQuery<{ userId: Id }, ShopFace>('store/findUserStore')

// --- notices ---

/** A tab of the message centre. */
export interface MessageTypeEntry {
  id: Id
  fullName: string
  img: string
  selectImg: string
  unreadCount: number
}
/** What a notice says: a text, or rows. */
export interface NoticeContent {
  string?: string
  array?: { dataKey?: string; dataValue?: string }[]
}
export interface NoticeCategory {
  id: Id
  labelId: Id
  title: string
  img: string
  /** `NoticeContent` of the latest notice, as JSON text. */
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
  /** Where the notice's subject is. */
  openPageUrl?: string
  userId: Id
}

/** `msgType` 1 for users with a shop. */
export const messageTypeList = market.post<{ msgType: 0 | 1 }, MessageTypeEntry[]>('message/typeList')
export const childMessageList = market.post<{ typeId: Id }, NoticeCategory[]>('message/childMessageList')
export const messagePageList = market.post<PageQuery & { typeId: Id }, PageResult<NoticeMessage>>('message/pageList')
/** Marks everything read. */
export const batchRead = market.post('message/batchRead')

// --- the user's own assistant, which answers in the user's place ---

export interface AiRobotInfo {
  robotNumber: string
  /** It answers at all. */
  control: boolean
  welcomeMessage: string
  /** 0 all day, 1 only within the hours. */
  openSetting: number
  /** "HH:mm:ss" */
  startTime: string
  endTime: string
  /** 1: it answers from the owner's training, from the profession's questions, from the platform's model. */
  userData: number
  officialQaData: number
  officialModelData: number
  /** Member accounts of the shop, joined by commas. */
  customerUserIds: string
}
export type RobotSettingsUpdate = Pick<AiRobotInfo, 'robotNumber'> & Partial<AiRobotInfo>

/** Any other code than 200: that user has none. */
export const findRobotByUserId = platform.get<{ userId: Id }, AiRobotInfo>('airobot/findRobotByUserId')
/** The signed-in user's own. */
export const AssistantInfo = platform.get<void, AiRobotInfo>('airobot/findRobot')
export const robotAnswerSet = platform.post<RobotSettingsUpdate>('airobot/robotSet')

// --- complaints about an answer, and the skills of the writing assistant ---

export interface DialoguePlugin {
  id: Id
  name: string
  info: string
  icon: string
  /** The prompt's template; what the user fills in stands between "###". */
  userMsg: string
}
export interface DialogueCategory {
  catName: string
  pluginList: DialoguePlugin[]
}
export const dialogue_catList = platform.post<void, DialogueCategory[]>('ai/dialogue-cat/list')
/** `imgUrl`: pictures joined by commas. */
export const complaintAdd = platform.post<{ content: string; imgUrl: string; type: 2 }>('complaint/add')

// --- calls that no screen uses yet ---

/** The platform's messages to the user, a text each. */
export const userMessageList = platform.get<PageQuery, PageResult<{ content: string }>>('tyx-user-message/pageList')
export const findTotalUnread = platform.post<void, unknown>('userMessage/findTotalUnread')
export const adoptAssistant = platform.post<object, unknown>('airobot/adopt')
export interface ProfessionalQuery extends PageQuery {
  practiceAddress: string
  practiceTypeId: Id
  sort: 'ASC' | 'DESC'
  sortType: Id
}
/** `practices` are joined by commas. */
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
