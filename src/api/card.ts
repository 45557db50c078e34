import type { ConsultServiceInfo } from '@/api/consult'
import type { Endpoint, Flags } from '@/api/endpoint'
import { assumed, market, shop } from '@/api/services'
import type { MyStoreInfo } from '@/api/shop/shop'
import type { RecommendedProduct } from '@/api/shopping/shopping'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

interface UserId {
  userId: Id
}

/** `key` is the kind of contact: "mobile", "email", "qq", "diy" or another of the list of kinds. */
export interface CardContactEntry {
  id: Id
  key: string
  title: string
  content: string
  icon?: string
  cueWord?: string
}
/** A label, picked from the profession tree. */
export interface CardLabelEntry {
  id: Id
  content: string
  professionId?: Id
}
export interface CardFileRecord {
  path: string
  name?: string
  /** Means something only on the phone that wrote it. */
  tempFilePath?: string
}
export interface CardCustomBlock {
  id: Id
  /** "cloud" holds documents, "atlas" a place. */
  key: 'text' | 'image' | 'cloud' | 'video' | 'atlas'
  title: string
  content: string
  files?: CardFileRecord[]
  address?: string
  latitude?: number
  longitude?: number
}

/** The `bgimgStyle` of a dark background. */
export const DARK = 1
/** How the top of the home page looks. */
export const HomeStyle = { classic: 1, business: 2, art: 3 } as const
/** The `exchangeStatus` of two people who know each other's cards. */
export const EXCHANGED = 1

export interface BusinessCard {
  /** -1 for the card that a visitor without one sees. */
  id: Id
  userId: Id
  name: string
  headImg: string
  position: string
  workUnit: string
  mobile: string
  email: string
  detailAddress: string
  /** 0 when not set, like `latitude`. */
  longitude: number
  latitude: number
  briefIntroduction: string
  contactInfo: CardContactEntry[]
  professionInfo: CardLabelEntry[]
  diyInfo: CardCustomBlock[]
  /** How the face is laid out, 1 to 5. */
  layoutId: number
  /** The home page's header, one of `HomeStyle`. */
  styleId: number
  bgimgId: Id
  bgimg: string
  /** `DARK`, where the text on the background is white. */
  bgimgStyle: number
  homepageBgImg: string
  posterBgimg: string
  wxQrCode: string
  welcomeText: string
  shareTemplateId: number
  /** Others find the card. */
  isPublicScoped: boolean
  // what masks the mobile, the e-mail and the address, and where
  isWeChatPrivate: boolean
  isPosterPrivate: boolean
  isHomePagePrivate: boolean
  isPhonePrivate?: boolean
  isEmailPrivate?: boolean
  isAddressPrivate?: boolean
  /** `EXCHANGED` once the viewer and the owner have exchanged cards. */
  exchangeStatus?: number
  /** 1: the card lies in the viewer's card folder. */
  isAddFolder?: number
  /** Credit score. */
  rank?: number
}

/** What could be read from a paper card. */
export type ScannedCard = Partial<
  Pick<BusinessCard, 'name' | 'position' | 'workUnit' | 'mobile' | 'email' | 'detailAddress' | 'briefIntroduction'>
>

/** Contact kinds have a `cueWord`, kinds of introduction blocks an `intro`. */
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
/** `style` becomes the card's `bgimgStyle`. */
export interface CardBackground {
  id: Id
  url: string
  style: number
  name?: string
  parentId?: Id
}
/** Backgrounds of a card and of its home page, and pictures with a face to be replaced. */
export const BackgroundKind = { card: 1, homePage: 2, faceSwap: 3 } as const
export type BackgroundKind = (typeof BackgroundKind)[keyof typeof BackgroundKind]

export interface CardFolderCounts {
  folderCount: number
  /** Requests that the user sent, and answers to them that the user has not seen. */
  myExchangeCount: number
  myUnReadCount: number
  /** Requests to the user, and those not seen. */
  exchangeCount: number
  exchangeReadCount: number
}
/** A saved card; `id` is the folder's entry. */
export interface FolderCardEntry extends BusinessCard {
  cardUserId: Id
  createTime: string
}
/** `id` is the request; `status` 0 waits, 1 agreed, 2 refused. */
/** What has become of a request to exchange cards. */
export const ExchangeRequestStatus = { waiting: 0, agreed: 1, refused: 2 } as const
export type ExchangeRequestStatus = (typeof ExchangeRequestStatus)[keyof typeof ExchangeRequestStatus]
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
  /** 0: not pinned. */
  topId: Id
  /** `BusinessType.position`, or a product. */
  businessType: number
}
/** `universeType` 0 is a virtual showroom, any other a real one. */
export interface UniverseEntry {
  id: Id
  name: string
  imgUrl: string
  universeType: number
  universeUrl: string
}

export interface DynamicsReview {
  nickName: string
  userId: Id
  star: number
  createTime: string
  content: string
}
export interface DynamicsEntry {
  /** Of a work: 0 and 5 are live. Of a service: 0 is gone. */
  status: number
  // a work
  targetId?: Id
  content?: string
  workImg?: string[]
  // a service
  productId?: Id
  productName?: string
  productImage?: string
  description?: string
  minPrice?: number | string
  productResources?: string[]
  isDelete?: number
  // a sold service; `userId` is the seller
  salesVolume?: number
  userId?: Id
  comment?: DynamicsReview[]
}
/** What a group of one day holds; all else are services that were sold. */
export const DynamicsType = { newServices: 0, works: 3 } as const
/** One day. A group's `type` is a `DynamicsType`. */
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
/** Numbers of reviews, and the rate as text. */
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

export interface Authentication {
  authenticationStatus: number
  enterpriseAuthenticationStatus: boolean | number
  /** 1 in review, 2 certified, else open. */
  enterpriseAuthenticationStatus2?: number
  /** The performance bond is paid. */
  marginStatus: number
  /** The user owns a shop. */
  shopkeeper?: boolean | number
}

const findCardInfo = market.postQuery<{ userId: Id }, BusinessCard>('/business/card/findCardInfo')
/** Without a user the signed-in user's own card. Code -1: there is none. */
export const getCardInfo: Endpoint<void | { userId?: Id }, BusinessCard> = Object.assign(
  (owner?: void | { userId?: Id }, flags?: Flags) => findCardInfo({ userId: owner?.userId ?? '' }, flags),
  findCardInfo,
)
/** Answers the card's id; without one in the body a new card is made. */
export const submitCard = market.post<Partial<BusinessCard>, Id>('/business/card/submit')
export const updateCardInfo = market.post<Partial<BusinessCard> & { id: Id }>('business/card/updateCardInfo')
/** Code 200 only when there is a draft. */
export const queryCardDraft = market.form<void, BusinessCard>('business/card/findCardDraft')
export const saveCardDraft = market.post<Partial<BusinessCard>>('business/card/addCardDraft')
/** What one can add to a card. */
export const CardPart = { contact: 1, introduction: 2 } as const
export type CardPart = (typeof CardPart)[keyof typeof CardPart]
export const getContactTypeList = market.postQuery<{ type: CardPart }, CardFieldType[]>(
  '/business/card/contactTypeList',
)
export const getProfessionList = market.form<void, Profession[]>('/business/card/professionList')
/** Writes the owner's strengths or a shop's introduction. */
export const generateAdvantage = market.post<{ text: string }, string>('business/card/aiCopywriting')
export const getCardBackgroundTypeList = market.form<{ type: BackgroundKind }, { id: Id; name: string }[]>(
  '/business/card/backgroundType',
)
export const getCardBackgroundList = market.post<
  PageQuery & { parentId?: Id; type: BackgroundKind },
  PageResult<CardBackground>
>('/business/card/backgroundPageList')
export const setHomepageBgImg = market.form<{ id: Id; url: string }>('/business/card/setHomepageBgImg')

export const getShareUrl = market.form<{ cardId: Id }, { welcomeText?: string; cardUrl: string }>(
  '/business/card/getShareUrl',
)
export const saveCard = market.form<{ cardId: Id }, { cardUrl: string }>('/business/card/saveCard')
/** How the poster of a card is laid out. */
export const PosterLayout = { upright: 1, simple: 2 } as const
/** Answers the picture. */
export const generatePoster = market.post<{ posterLayout: (typeof PosterLayout)[keyof typeof PosterLayout] }, string>(
  'business/card/generatePoster',
)
/** Wants an empty record. */
export const getCardQrCode = market.post<Record<string, never>, { cardQrCodeUrl: string }>(
  'business/card/getCardWxQrCode',
)
export const getCardQrCodeWithAvatar = market.post<UserId & { isWhite: true }, { cardQrCodeUrl: string }>(
  'business/card/getUserWxQrCode',
)
export const getRecentVisitList = market.post<void, { date: string; num: number }[]>('business/card/recentVisitList')
export const getVisitPageList = market.post<PageQuery, PageResult<CardVisitor>>('business/card/visitPageList')

export const cardFolderCount = market.form<void, CardFolderCounts>('/card-folder/cardFolderCount')
/** The first group is the default. */
export const folderList = market.form<void, { id: Id; name: string }[]>('/card-folder/folderList')
/** A search takes page 1 and limit -1. */
export const cardFolderList = market.post<PageQuery & { folderId: Id; key?: string }, PageResult<FolderCardEntry>>(
  '/card-folder/pageList',
)
/** Code 5002: already saved. */
export const addCardFolder = market.post<{ businessCardId: Id; folderId: Id }, { cardUserId: Id }>(
  '/card-folder/addCardFolder',
)
export const delCardById = market.form<{ id: Id }>('/card-folder/delCardById')
export const folderMove = market.form<{ id: Id; folderId: Id }>('/card-folder/move')
/** Code 5001: already exchanged. */
export const exchange = market.post<{ targetUserId: Id }>('/card-folder/exchange')
/** `target` 0 for requests that the user sent, 1 for those to the user. */
export const exchangePageList = market.post<
  PageQuery & { status: '' | ExchangeRequestStatus; target?: 0 | 1 },
  PageResult<CardExchangeRequest>
>('/card-folder/exchangePageList')
export const manageExchange = market.post<{ id: Id; status: ExchangeRequestStatus }>('/card-folder/manageExchange')

export const getPersonalStoreProductList = market.post<PageQuery & UserId, PageResult<CardProductItem>>(
  '/products/personalStoreProductList',
)
export const topGoodsInfo = market.postQuery<{ productId: Id; isTop: boolean }>('products/productTop')
export const getPageMountUniverse = shop.post<PageQuery & UserId, PageResult<UniverseEntry>>(
  '/smstore/tsm-universe/pageMountUniverse',
)
export const getUserDynamicsPageList = shop.post<PageQuery & UserId, PageResult<DynamicsDay>>(
  '/smdynamics/dynamicsDetail/getUserDynamicsPageList',
)
export {
  addUsedLog as addAppUsedLog,
  disAppuserSubscribe as unSubscribeApp,
  packageSubscript as unSubscribeDataDram,
  packageSubscriptList as getSubscriptPackageList,
  pageUserSubscribeList as getSubscriptAppList,
} from '@/api/home/apps'

/** Without `itemVO` the user offers no consultations. */
export const consultServiceInfo = shop.get<UserId, ConsultServiceInfo>('yxorder/tsm-consult-card/consultServiceInfo')
// the backend knows this one with a blank at the end
export const myConsultServiceStaus = shop.post<void, ConsultServiceStep[]>(
  'yxorder/tsm-consult-card/myConsultServiceStaus ',
)
export const consultServiceCountStar = shop.post<UserId, ConsultStarSummary>(
  'yxorder/tsm-consult-card/consultServiceCountStar',
)
/** `score` is empty for all reviews, 1 for the best, 2 for the good ones. */
export const pageConsultServiceComment = shop.post<
  PageQuery & UserId & { score: '' | 1 | 2 },
  PageResult<ConsultComment>
>('yxorder/tsm-consult-card/pageConsultServiceComment')
/** These two answer a picture. */
export const shareConsultCard2 = shop.postQuery<UserId, string>('yxorder/tsm-consult-card/shareConsultCard2')
export const shareConsultPlacard2 = shop.postQuery<UserId, string>('yxorder/tsm-consult-card/shareConsultPlacard2')

/** `sameStore`: the user and the caller belong to one shop. */
export const queryStoreService = shop.get<UserId, { hasBusinessCard: boolean; hasStore: boolean; sameStore: boolean }>(
  'smstore/tsm-store/queryUserCardAndStore',
)
export const queryUserStoreInfo = shop.get<UserId, Partial<MyStoreInfo> & { foundingStore?: number }>(
  'smstore/tsm-store/queryUserStore',
)
export const queryAuthentication = shop.get<UserId, Authentication>('smstore/tsm-store/queryAuthentication')
/** The owner of the platform's own shop. */
export const ownStoreUser = shop.get<void, UserId>('user/OwnStoreUser')
/** Whose card it is. */
export const businessCardInfo = assumed.shop.post<{ businessCardId: Id; userType?: Id }, { userId: Id }>(
  'yx/my-business-card/businessCardInfo',
)
