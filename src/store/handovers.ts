import type { ShipAddress } from '@/api/account/address'
import type { TranscriptTask } from '@/api/calls/transcript'
import type { ScannedCard } from '@/api/card'
import type { DocumentHtml } from '@/api/messages/assistant'
import type { SharedCardClaim } from '@/api/orders/order'
import type { SpecificationDraft, StoredFile } from '@/api/shop/product'
import type { OrderRedPacket } from '@/api/shopping/shopping'
import type { PaintUserProfile } from '@/api/studio/wordArt'
import type { HighScoreJobResult } from '@/areas/essays/services/expansionResult'
import type { FundMovement } from '@/areas/funds/services/movement'
import type { ProductPreviewRecord } from '@/areas/shop/products/productForm/previewRecord'
import type { TeamSetup } from '@/areas/team/services/departments'
import type { OrderResultInfo } from '@/components/money/orderResult'
import type { SkuChoice } from '@/components/shopping/skuChoice'
import type { ChatPeer } from '@/services/messages/messageBanner'
import type { Id } from '@/utils/text/id'
import { keep, kept } from '@/utils/state/keep'
import { parseJson } from '@/utils/text/text'

/** Their keys: what a login between two pages must not lose, and what a sign-out forgets. */
export const handovers = { onTheWay: new Set<string>(), ofUser: new Set<string>() }

/** A record for another page, or for the next visit, kept as JSON text under a storage key; with `asText: false` as it is. `take` reads it once; `read` leaves it for a reload, until somebody drops it. */
export const handover = <T>(key: string, { onTheWay = true, ofUser = false, asText = true } = {}) => {
  if (onTheWay) handovers.onTheWay.add(key)
  if (ofUser) handovers.ofUser.add(key)
  const read = () => parseJson<T | undefined>(kept(key), undefined)
  const drop = () => keep(key)
  return {
    put: (record: T) => keep(key, asText ? JSON.stringify(record) : record),
    take() {
      const record = read()
      drop()
      return record
    },
    read,
    drop,
  }
}
export type Handover<T> = ReturnType<typeof handover<T>>
/** It belongs to the user. Such keys stand in this file, as a sign-out may come before their pages have been opened. */
const ofUser = { ofUser: true }
/** What he has typed before, offered again at his next visit. */
const habit = { ofUser: true, onTheWay: false }

// --- buying ---
/** The choice stays until the buyer has left checkout and the pages after it. */
export const skuChoice = handover<SkuChoice>('shopInfo')
export const lastContacts = handover<{ email?: string; phone?: string; offline?: string }>('contact', habit)
/** The addresses that were tapped in the two address books. */
export const pickedReceiver = handover<ShipAddress>('receiving_address', ofUser)
export const pickedSender = handover<ShipAddress>('issue_address', ofUser)
/** The id of an address that was deleted where one was to be picked: the page below may still show it. */
export const deletedSender = handover<Id>('refresh_address', ofUser)
/** What an order can be paid with, for the page that picks one. */
export const redPacketList = handover<OrderRedPacket[]>('redList')
/** The id of the red packet that the buyer has picked; an empty list when he wants to use none. */
export const pickedRedPacket = handover<[Id?]>('redPacketId', { ofUser: true, asText: false })
export const orderResult = handover<OrderResultInfo>('oderInfo')
/** The buyer wants to pay again: checkout sends the order once more when it shows. */
export const retry = handover<1>('evocation')
/** A card that a friend shared by link, until it is claimed. */
export const sharedCard = handover<SharedCardClaim>('shareData')

// --- a shop and its products ---
/** The title that was typed into the publishing form. */
export const publishName = handover<string>('publishName')
/** The seller's mailbox, which the next product begins with. */
export const publishiEmail = handover<string>('publishiEmail', ofUser)
export const newSpecifications = handover<SpecificationDraft>('specifications')
export const draftSpecifications = handover<SpecificationDraft>('draftIdSpecifications')
export const editedSpecifications = handover<SpecificationDraft>('editIdSpecifications')
/** The pictures that the camera has taken; once they are cropped, they are stored. */
export const shopingImg = handover<StoredFile[]>('shopingImg')
export interface ShotVideo extends StoredFile {
  videoImg: string
  videoSrc: string
}
export const shopingVideo = handover<ShotVideo | StoredFile[]>('shopingVideo')
/** Read once by the preview. */
export const dataInfo = handover<ProductPreviewRecord>('dataInfo')
/** The tab that the seller's products open with. */
export const changeNav = handover<number>('changeNav')
/** The products whose prices or stocks are edited. */
export const changePriceIds = handover<Id[]>('changePriceIds')
export const changeInventoryIds = handover<Id[]>('changeInventoryIds')
/** The product whose price or stock has just been changed, for the list below. */
export const editedListing = handover<Id>('changePrice')
/** Set by the list of carried products when it leads back to the market. */
export const mySalesBack = handover<number>('mySalesBack')
/** One top-up or withdrawal, on its way from the list to its own page: no call gives a single one. */
export const movement = handover<FundMovement>('fundMovement', ofUser)
/** Goes from one screen to the next in memory: an address could show one person and change another. */
export const teamSetup = handover<TeamSetup>('teamSetup', ofUser)
/** The project and the practitioner that an entry of the promotion cart was chosen with. */
export const chosenParts = handover<{ sonServicetype?: Id; sonUserId?: Id }>('shopCarData')

// --- partners ---
/** The user has been invited to join the programme: the list of products has no bar for members until he is one. */
export const isJoining = handover<1>('isjoin', ofUser)

// --- people, positions, recordings ---
export const chatPeer = handover<ChatPeer>('vals')
/** The picture that is cut for a card. The editor hears of the stored cut by `onChanged('cardAvatarUploaded')`. */
export const cropperConfig = handover<{ imageUrl: string; ratio: number; uploadToast: string }>('cropperConfig')
/** The list of one's own positions that shows what has just been saved. */
export const savedIn = handover<number>('publishWork')
/** A new position was given up. */
export const givenUp = handover<1>('navIndex')
/** The transcript that the history opens. */
export const currentRecord = handover<TranscriptTask>('currentRecord', ofUser)

// --- texts and photos ---
/** The address shown by the web viewer that is opened with `isBook`. */
export const openUrl = handover<string>('openUrl')
export const textvalue = handover<DocumentHtml>('textvalue')
/** The photo whose text is read. */
export const takeCameraUrl = handover<string>('takeCameraUrl', ofUser)
export const scannedCard = handover<ScannedCard>('identifyBusinessCardInfo')
/** Hands the facts of a case to the estimate. They aren't part of its address, which would stay in the browser's history. */
export const facts = handover<{ content: string }>('caseFacts', ofUser)
export const lastResult = handover<HighScoreJobResult>('highScoreObj', ofUser)
export const lastEssayTab = handover<{ navXz: number; userId: unknown }>('shenlunNavXz')

// --- works ---
/** The list that the viewer was opened from, the place in it, and how it goes on. */
export const searchData = handover<{ id: Id }[]>('searchData')
export const searchDataIndex = handover<number>('searchDataIndex')
export const pageInfo = handover<{ page?: number; type?: number; keyword?: string }>('pageInfo')
/** One of the user's works, for the form that makes it once more. */
export const workAgain = handover<{ id: Id; paintType?: number | null }>('againOrder-aiPaint')
/** The last word art. The size is kept by its place. */
export const lastWordArt = handover<{
  now_select_proportion: number
  now_select_num: 0
  againOrder_modelSubjectId: ''
  modelId?: Id
}>('aiFontformInfo')
export const paintUserInfo = handover<PaintUserProfile>('paintUserInfo', ofUser)

// --- what one has searched for ---
export const searchedWords = handover<string[]>('keywordlist', habit)
export const searchedPeople = handover<string[]>('searchHistory20240510', habit)
export const searchedJobs = handover<string[]>('workSearchHistory', habit)
