import type { ConsultServiceInfo } from '@/api/consult'
import type { Endpoint, EndpointOptions } from '@/api/endpoint'
import { assumedPaths, market, shop } from '@/api/services'
import type { MyStoreInfo } from '@/api/shop/shop'
import type { RecommendedProduct } from '@/api/shopping/shopping'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

interface UserId {
  userId: Id
}

/**
 * `key` is the kind of contact: "mobile", "email", "qq", "diy" for a contact that the user has named himself, or another kind that
 * `getContactTypeList` returns.
 */
export interface CardContactEntry {
  id: Id
  key: string
  title: string
  content: string
  icon?: string
  cueWord?: string
}
/** A label on a business card, such as a profession. The user has chosen it from a list or typed it himself. */
export interface CardLabelEntry {
  id: Id
  content: string
  professionId?: Id
}
export interface CardFileRecord {
  path: string
  name?: string
  /** The path of this file on the phone that has opened it. Other phones can't use this path. */
  tempFilePath?: string
}
export interface CardCustomBlock {
  id: Id
  /** The kind of this part of a business card's introduction. "cloud" contains documents, "atlas" a place on the map. */
  key: 'text' | 'image' | 'cloud' | 'video' | 'atlas'
  title: string
  content: string
  files?: CardFileRecord[]
  address?: string
  latitude?: number
  longitude?: number
}

/** The value of `bgimgStyle` for a dark background. */
export const DARK_BACKGROUND_STYLE = 1
/** The layout of the header on a business card's home page. */
export const CardHomePageStyle = { classic: 1, business: 2, art: 3 } as const
/** The value of `exchangeStatus` when both people have each other's card. */
export const CARDS_EXCHANGED_STATUS = 1

export interface BusinessCard {
  /** The id of the business card. -1: the visitor has no card of his own and sees a sample. */
  id: Id
  userId: Id
  name: string
  headImg: string
  position: string
  workUnit: string
  mobile: string
  email: string
  detailAddress: string
  /** The longitude of the owner's address. When he has chosen no place, `longitude` and `latitude` are 0. */
  longitude: number
  latitude: number
  briefIntroduction: string
  contactInfo: CardContactEntry[]
  professionInfo: CardLabelEntry[]
  diyInfo: CardCustomBlock[]
  /** The layout of the card's front, 1 to 5. */
  layoutId: number
  /** The layout of the header on the card's home page: one of `CardHomePageStyle`. */
  styleId: number
  bgimgId: Id
  bgimg: string
  /** `DARK_BACKGROUND_STYLE` when the background of the card is dark, so that the text must be white. */
  bgimgStyle: number
  homepageBgImg: string
  posterBgimg: string
  wxQrCode: string
  welcomeText: string
  shareTemplateId: number
  /** Other users can find the business card by searching. */
  isPublicScoped: boolean
  // the following fields say which contact details are hidden, and on which pages
  isWeChatPrivate: boolean
  isPosterPrivate: boolean
  isHomePagePrivate: boolean
  isPhonePrivate?: boolean
  isEmailPrivate?: boolean
  isAddressPrivate?: boolean
  /** `CARDS_EXCHANGED_STATUS` when the visitor and the owner have exchanged cards. */
  exchangeStatus?: number
  /** 1: the visitor has saved the business card in his card folder. */
  isAddFolder?: number
  /** The credit score of the card's owner. */
  rank?: number
}

/** The fields that the backend recognised on the photo of a paper card. */
export type ScannedCard = Partial<
  Pick<BusinessCard, 'name' | 'position' | 'workUnit' | 'mobile' | 'email' | 'detailAddress' | 'briefIntroduction'>
>

/**
 * A kind of entry that a user can add to his business card: a contact, such as an email address, or a part of the introduction, such as a
 * video. `cueWord` is the hint in the empty field of a contact. `intro` describes a part of the introduction.
 */
export interface CardFieldType {
  id: Id
  key: string
  name: string
  icon: string
  cueWord?: string
  intro?: string
}
export interface Profession {
  id: Id
  name: string
  img?: string
  child?: Profession[]
}
/**
 * A picture for the background of a business card. `style` says whether the picture is dark. The app copies this value to the field
 * `bgimgStyle` of the card.
 */
export interface CardBackground {
  id: Id
  url: string
  style: number
  name?: string
  parentId?: Id
}
/** The uses of a background picture: on a card, on the home page of a card, or as a picture into which the AI puts the user's face. */
export const BackgroundKind = { card: 1, homePage: 2, faceSwap: 3 } as const
export type BackgroundKind = (typeof BackgroundKind)[keyof typeof BackgroundKind]

export interface CardFolderCounts {
  folderCount: number
  /** The number of requests to exchange cards that the user has sent. */
  myExchangeCount: number
  /** The number of answers to the user's own requests to exchange cards that he hasn't seen yet. */
  myUnReadCount: number
  /** The number of received requests to exchange cards that wait for the user's answer. */
  exchangeCount: number
  /** The number of received requests that the user hasn't seen yet. */
  exchangeReadCount: number
}
/** A card in the user's card folder. `id` is the id of the folder's entry, not of the card. */
export interface FolderCardEntry extends BusinessCard {
  cardUserId: Id
  createTime: string
}
/** The state of a request to exchange cards. */
export const ExchangeRequestStatus = { waiting: 0, agreed: 1, refused: 2 } as const
export type ExchangeRequestStatus = (typeof ExchangeRequestStatus)[keyof typeof ExchangeRequestStatus]
/** A request to exchange cards. `id` is the id of the request, not of a card. */
export interface CardExchangeRequest extends FolderCardEntry {
  targetUserId: Id
  status: ExchangeRequestStatus
}
export interface CardVisitor {
  id: Id
  userId: Id
  businessCardId: Id
  headImg: string
  name: string
  exchangeStatus: number
  briefIntroduction: string
  relatesInfos: { content: string }[]
  createTime: string
}

export interface CardProductItem extends RecommendedProduct {
  /** 0 when the entry isn't pinned to the top of the list. */
  topId: Id
  /** The kind of the entry: `BusinessType.position` for a job offer, any other value for a product. */
  businessType: number
}
/** A showroom on the internet. `universeType` 0 is a virtual showroom, any other value shows a real one. */
export interface UniverseEntry {
  id: Id
  name: string
  imgUrl: string
  universeType: number
  universeUrl: string
}

export interface SoldServiceReview {
  nickName: string
  userId: Id
  star: number
  createTime: string
  content: string
}
export interface DynamicsEntry {
  /**
   * The state of the work or service. A work is published when the status is 0 or 5. A service can't be bought any more when the status is
   * 0.
   */
  status: number
  // these fields are set for a work, such as a picture that the user has published
  targetId?: Id
  content?: string
  workImg?: string[]
  // The fields of a service. They are missing when the entry is about a work.
  productId?: Id
  productName?: string
  productImage?: string
  description?: string
  minPrice?: number | string
  productResources?: string[]
  isDelete?: number
  // these fields are set when the news is that buyers have bought the service; `userId` is the id of the seller
  salesVolume?: number
  userId?: Id
  comment?: SoldServiceReview[]
}
/** The kinds of news about a user: new services or new works. Any other number means that he has sold services. */
export const UserNewsType = { newServices: 0, works: 3 } as const
/** The news about a user on one day, in groups. The `type` of each group is one of `UserNewsType`. */
export interface DynamicsDay {
  day: string | number
  mouth: string | number
  dynamics: { type: number; userDynamicsList: DynamicsEntry[] }[]
}

export interface ConsultServiceStep {
  title: string
  remark: string
  status: boolean | number
  bizType: string
}
/** The number of very good and of good reviews of a consultation service, and the share of good reviews as text. */
export interface ConsultStarSummary {
  highlyRecommend: number
  recommend: number
  starRate: string
}
export interface ConsultComment {
  id: Id
  headImg: string
  nickName: string
  star: number
  createTime: string
  content: string
}

export interface UserCertification {
  authenticationStatus: number
  enterpriseAuthenticationStatus: boolean | number
  /**
   * The state of the company's certification: one of `EnterpriseStatus`. When this field is missing, `enterpriseAuthenticationStatus`
   * contains the state.
   */
  enterpriseAuthenticationStatus2?: number
  /** 1 when the shop's deposit is paid. */
  marginStatus: number
  /** The user owns a shop. */
  shopkeeper?: boolean | number
}

const findCardInfo = market.postQuery<{ userId: Id }, BusinessCard>('/business/card/findCardInfo', {
  shows: ['cards', 'certification'],
})
/** Returns the business card of the user `userId`, or the signed-in user's own. Code -1: there is no card. */
export const getCardInfo: Endpoint<void | { userId?: Id }, BusinessCard> = Object.assign(
  (owner?: void | { userId?: Id }, flags?: EndpointOptions) => findCardInfo({ userId: owner?.userId ?? '' }, flags),
  findCardInfo,
)
/** Saves a business card and returns its id. Without an id in the body, the backend creates a new card. */
export const submitCard = market.post<Partial<BusinessCard>, Id>('/business/card/submit', { changes: 'cards' })
export const updateCardInfo = market.post<Partial<BusinessCard> & { id: Id }>('business/card/updateCardInfo', {
  changes: 'cards',
})
/** Returns the draft of the user's business card. The code is only 200 when there is a draft. */
export const queryCardDraft = market.form<void, BusinessCard>('business/card/findCardDraft')
export const saveCardDraft = market.post<Partial<BusinessCard>>('business/card/addCardDraft')
/** The parts that a user can add to his business card. */
export const CardPart = { contact: 1, introduction: 2 } as const
export type CardPart = (typeof CardPart)[keyof typeof CardPart]
export const getContactTypeList = market.postQuery<{ type: CardPart }, CardFieldType[]>(
  '/business/card/contactTypeList',
)
export const getProfessionList = market.form<void, Profession[]>('/business/card/professionList', { shows: 'cards' })
/** Makes the AI write a text about the strengths of a card's owner, or an introduction of a shop. */
export const generateAdvantage = market.post<{ text: string }, string>('business/card/aiCopywriting')
export const getCardBackgroundTypeList = market.form<{ type: BackgroundKind }, { id: Id; name: string }[]>(
  '/business/card/backgroundType',
)
export const getCardBackgroundList = market.post<
  PageQuery & { parentId?: Id; type: BackgroundKind },
  PageResult<CardBackground>
>('/business/card/backgroundPageList')
export const setHomepageBgImg = market.form<{ id: Id; url: string }>('/business/card/setHomepageBgImg', {
  changes: 'cards',
})

export const getShareUrl = market.form<{ cardId: Id }, { welcomeText?: string; cardUrl: string }>(
  '/business/card/getShareUrl',
)
export const saveCard = market.form<{ cardId: Id }, { cardUrl: string }>('/business/card/saveCard')
/** The layout of a card's poster. */
export const PosterLayout = { upright: 1, simple: 2 } as const
/** Creates a poster of the user's business card and returns the address of the picture. */
export const generatePoster = market.post<{ posterLayout: (typeof PosterLayout)[keyof typeof PosterLayout] }, string>(
  'business/card/generatePoster',
)
/** Returns the QR code of the user's business card. The backend refuses this request without a body, so send an empty object. */
export const getCardQrCode = market.post<Record<string, never>, { cardQrCodeUrl: string }>(
  'business/card/getCardWxQrCode',
)
export const getCardQrCodeWithAvatar = market.post<UserId & { isWhite: true }, { cardQrCodeUrl: string }>(
  'business/card/getUserWxQrCode',
)
export const getRecentVisitList = market.post<void, { date: string; num: number }[]>('business/card/recentVisitList')
export const getVisitPageList = market.post<PageQuery, PageResult<CardVisitor>>('business/card/visitPageList', {
  shows: 'cards',
})

export const cardFolderCount = market.form<void, CardFolderCounts>('/card-folder/cardFolderCount', { shows: 'cards' })
/** Returns the groups of the user's card folder. The first group is the default one. */
export const folderList = market.form<void, { id: Id; name: string }[]>('/card-folder/folderList')
/** Returns the business cards in a group of the card folder. A search for `key` must be sent with page 1 and limit -1. */
export const cardFolderList = market.post<PageQuery & { folderId: Id; key?: string }, PageResult<FolderCardEntry>>(
  '/card-folder/pageList',
  { shows: 'cards' },
)
/** Saves a business card in the user's card folder. Code 5002: the card is already there. */
export const addCardFolder = market.post<{ businessCardId: Id; folderId: Id }, { cardUserId: Id }>(
  '/card-folder/addCardFolder',
  { changes: 'cards' },
)
export const delCardById = market.form<{ id: Id }>('/card-folder/delCardById', { changes: 'cards' })
export const folderMove = market.form<{ id: Id; folderId: Id }>('/card-folder/move', { changes: 'cards' })
/** Asks another user to exchange business cards. Code 5001: the cards have already been exchanged. */
export const exchange = market.post<{ targetUserId: Id }>('/card-folder/exchange', { changes: 'cards' })
/** Returns requests to exchange business cards: with `target` 0 those that the user has sent, with 1 those that he has received. */
export const exchangePageList = market.post<
  PageQuery & { status: '' | ExchangeRequestStatus; target?: 0 | 1 },
  PageResult<CardExchangeRequest>
>('/card-folder/exchangePageList', { shows: 'cards' })
/** Accepts or refuses a request to exchange cards. The caller must report the change of `cards` when it has answered all requests. */
export const manageExchange = market.post<{ id: Id; status: ExchangeRequestStatus }>('/card-folder/manageExchange')

export const getPersonalStoreProductList = market.post<PageQuery & UserId, PageResult<CardProductItem>>(
  '/products/personalStoreProductList',
  { shows: 'products' },
)
export const topGoodsInfo = market.postQuery<{ productId: Id; isTop: boolean }>('products/productTop', {
  changes: 'products',
})
export const getPageMountUniverse = shop.post<PageQuery & UserId, PageResult<UniverseEntry>>(
  '/smstore/tsm-universe/pageMountUniverse',
)
export const getUserDynamicsPageList = shop.post<PageQuery & UserId, PageResult<DynamicsDay>>(
  '/smdynamics/dynamicsDetail/getUserDynamicsPageList',
  { shows: ['products', 'works'] },
)
export {
  addUsedLog as addAppUsedLog,
  disAppuserSubscribe as unSubscribeApp,
  packageSubscript as unSubscribeDataDram,
  packageSubscriptList as getSubscriptPackageList,
  pageUserSubscribeList as getSubscriptAppList,
} from '@/api/home/apps'

/** Returns the consultation service of a user. When `itemVO` is missing, he offers no consultations. */
export const consultServiceInfo = shop.get<UserId, ConsultServiceInfo>('yxorder/tsm-consult-card/consultServiceInfo', {
  shows: ['products', 'calls'],
})
// The path of this request ends with a blank. Don't delete the blank: the backend expects it.
export const myConsultServiceStaus = shop.post<void, ConsultServiceStep[]>(
  'yxorder/tsm-consult-card/myConsultServiceStaus ',
  { shows: ['cards', 'products'] },
)
export const consultServiceCountStar = shop.post<UserId, ConsultStarSummary>(
  'yxorder/tsm-consult-card/consultServiceCountStar',
)
/** Returns the reviews of a consultation service. `score` is empty for all reviews, 1 for the best ones, 2 for the good ones. */
export const pageConsultServiceComment = shop.post<
  PageQuery & UserId & { score: '' | 1 | 2 },
  PageResult<ConsultComment>
>('yxorder/tsm-consult-card/pageConsultServiceComment')
/** Creates a cover picture for sharing a user's consultation service, and returns its URL. */
export const shareConsultCard2 = shop.postQuery<UserId, string>('yxorder/tsm-consult-card/shareConsultCard2')
/** Creates a poster of a user's consultation service, and returns its URL. */
export const shareConsultPlacard2 = shop.postQuery<UserId, string>('yxorder/tsm-consult-card/shareConsultPlacard2')

/** Returns whether a user has a business card and a shop. `sameStore` is true when he and the signed-in user belong to the same shop. */
export const queryStoreService = shop.get<UserId, { hasBusinessCard: boolean; hasStore: boolean; sameStore: boolean }>(
  'smstore/tsm-store/queryUserCardAndStore',
  { shows: ['shop', 'cards'] },
)
export const queryUserStoreInfo = shop.get<UserId, Partial<MyStoreInfo> & { foundingStore?: number }>(
  'smstore/tsm-store/queryUserStore',
)
export const queryAuthentication = shop.get<UserId, UserCertification>('smstore/tsm-store/queryAuthentication', {
  shows: ['certification', 'money'],
})
/** Returns the owner of the platform's own shop. */
export const ownStoreUser = shop.get<void, UserId>('user/OwnStoreUser')
/** Returns the owner of a business card. */
export const businessCardInfo = assumedPaths.shop.post<{ businessCardId: Id; userType?: Id }, { userId: Id }>(
  'yx/my-business-card/businessCardInfo',
)
