import type { ShipAddress } from '@/api/account/address'
import type { TranscriptTask } from '@/api/calls/transcript'
import type { BusinessCard, CardBackground, CardLabelEntry, ScannedCard } from '@/api/card'
import type { DocumentHtml } from '@/api/messages/assistant'
import type { SharedMinutesCard } from '@/api/orders/order'
import type { SpecificationDraft, StoredFile } from '@/api/shop/product'
import type { WorksQuery } from '@/api/shop/showroom'
import type { OrderRedPacket } from '@/api/shopping/shopping'
import type { PaintUserProfile } from '@/api/studio/wordArt'
import type { HighScoreJobResult } from '@/areas/essays/services/expansionResult'
import type { FundMovement } from '@/areas/funds/services/fundMovement'
import type { ProductPreviewRecord } from '@/areas/shop/products/productForm/previewRecord'
import type { TeamFormEntry } from '@/areas/team/services/departments'
import type { OrderResultInfo } from '@/components/money/orderResult'
import type { SkuChoice } from '@/components/shopping/skuChoice'
import type { ChatPeer } from '@/services/messages/messageBanner'
import type { Id } from '@/utils/text/id'
import type { createDefaultShareTemplate } from './card'
import { onScopeDispose } from 'vue'
import { writeStorage, readStorage } from '@/platform/phoneStorage'
import { parseJson } from '@/utils/text/text'

/**
 * The storage keys of all records that pages pass to each other. `keptAtLogin`: the keys that a login doesn't delete. `ofUser`: the keys
 * that are deleted when the user signs out.
 */
export const handoverKeys = { keptAtLogin: new Set<string>(), ofUser: new Set<string>() }

/**
 * Creates a place on the phone for a record that a page passes to the next one, or keeps for the user's next visit. The record is stored as
 * JSON text, or unchanged with `asText: false`. `take` returns the record and deletes it. `read` only returns it, so that the page finds it
 * again after a reload.
 */
export const createHandover = <T>(key: string, { keptAtLogin = true, ofUser = false, asText = true } = {}) => {
  if (keptAtLogin) handoverKeys.keptAtLogin.add(key)
  if (ofUser) handoverKeys.ofUser.add(key)
  const read = () => parseJson<T | undefined>(readStorage(key), undefined)
  const drop = () => writeStorage(key)
  const receivers = new Set<(record: T) => void>()
  return {
    put(record: T) {
      writeStorage(key, asText ? JSON.stringify(record) : record)
      receivers.forEach(receive => receive(record))
    },
    /**
     * Calls `receive` as soon as another page puts a record here, until the component is closed. For a page that opens another one for a
     * choice. Unlike with `take`, the page also gets a choice that was still being saved when the user came back.
     */
    onPut(receive: (record: T) => void) {
      receivers.add(receive)
      onScopeDispose(() => receivers.delete(receive))
    },
    take() {
      const record = read()
      drop()
      return record
    },
    read,
    drop,
  }
}
export type Handover<T> = ReturnType<typeof createHandover<T>>
/**
 * The option for records that belong to the user: they are deleted when he signs out. Declare such records in this file, because he may
 * sign out before the code of their pages is loaded.
 */
const ofUser = { ofUser: true }
/** The storage options for texts that the user has typed, such as search words. The app offers him these texts again at his next visit. */
const typedBefore = { ofUser: true, keptAtLogin: false }

// --- buying ---
/**
 * The product, options and quantity that the buyer has chosen on a product's page, for the checkout. They are deleted when he leaves the
 * page with the result of the payment, unless he wants to pay again.
 */
export const skuChoice = createHandover<SkuChoice>('shopInfo')
export const lastContactDetails = createHandover<{ email?: string; phone?: string; offline?: string }>(
  'contact',
  typedBefore,
)
/** The delivery address that the buyer has selected in his address book. */
export const pickedReceiverAddress = createHandover<ShipAddress>('receiving_address', ofUser)
/** The sender's address that a seller has selected in his address book. */
export const pickedSenderAddress = createHandover<ShipAddress>('issue_address', ofUser)
/**
 * The id of a sender's address that the user has deleted in his address book. The page that has opened the address book may still show it.
 */
export const deletedSenderAddressId = createHandover<Id>('refresh_address', ofUser)
/** The red packets that can be used for an order, for the page where the buyer selects one. */
export const usableRedPackets = createHandover<OrderRedPacket[]>('redList')
/** A list with the id of the red packet that the buyer has selected. The list is empty when he doesn't want to use a red packet. */
export const pickedRedPacket = createHandover<[Id?]>('redPacketId', { ofUser: true, asText: false })
export const orderResult = createHandover<OrderResultInfo>('oderInfo')
/** Set when the buyer wants to try a failed payment again. The checkout page then sends the order once more. */
export const paymentRetry = createHandover<1>('evocation')
/** A card with minutes for consultations that a friend has shared by a link. It is stored until the user has claimed it. */
export const sharedMinutesCard = createHandover<SharedMinutesCard>('shareData')

// --- a shop and its products ---
/** The title that the seller has typed into the publishing form. */
export const typedProductName = createHandover<string>('publishName')
/** The seller's email address. It is filled in for his next product. */
export const sellerEmail = createHandover<string>('publishiEmail', ofUser)
export const newSpecifications = createHandover<SpecificationDraft>('specifications')
export const draftSpecifications = createHandover<SpecificationDraft>('draftIdSpecifications')
export const editedSpecifications = createHandover<SpecificationDraft>('editIdSpecifications')
/** The pictures that the user has taken with the camera for a product. They are uploaded after he has cropped them. */
export const cameraPictures = createHandover<StoredFile[]>('shopingImg')
export interface CameraVideo extends StoredFile {
  videoImg: string
  videoSrc: string
}
export const cameraVideo = createHandover<CameraVideo | StoredFile[]>('shopingVideo')
/** The product in the publishing form, for the page that shows the seller a preview of it. */
export const previewedProduct = createHandover<ProductPreviewRecord>('dataInfo')
/** The index of the tab that the seller's list of products opens with. */
export const productListTab = createHandover<number>('changeNav')
/** The products whose prices the seller is editing. */
export const productsWithNewPrice = createHandover<Id[]>('changePriceIds')
/** The products whose stocks the seller is editing. */
export const productsWithNewStock = createHandover<Id[]>('changeInventoryIds')
/**
 * Set when the user goes back to the commission market (佣金市场) from the list of products that he already sells for other shops. The page of
 * the market then opens its first tab, where he finds more products.
 */
export const hasReturnedToCommissionMarket = createHandover<number>('mySalesBack')
/**
 * The top-up or withdrawal that the user has opened in the list. The list passes it to the page with the details, because the backend has
 * no request for a single top-up or withdrawal.
 */
export const openedFundMovement = createHandover<FundMovement>('fundMovement', ofUser)
/**
 * The person or department that the user edits on the next screen of the team setup. It isn't part of the address, because a changed
 * address could show one person and edit another.
 */
export const editedTeamEntry = createHandover<TeamFormEntry>('teamSetup', ofUser)
/**
 * The ids of the project and the professional that the user has selected for a service in his promotion cart. The cart passes them to the
 * page of this service.
 */
export const openedPromotionCartEntry = createHandover<{ sonServicetype?: Id; sonUserId?: Id }>('shopCarData')

// --- partners ---
/**
 * Set when the form for joining the partner programme was opened with `isjoin=1`. Until the user opens the marketing centre, the page 推广产品
 * hides the navigation bar, because the other pages there are only for members.
 */
export const programmeInvitation = createHandover<1>('isjoin', ofUser)

// --- people, positions, recordings ---
export const chatPeer = createHandover<ChatPeer>('vals')
/** The picture that the user crops for his business card. */
export const pictureToCrop = createHandover<{ imageUrl: string; ratio: number; uploadToast: string }>('cropperConfig')
/** The address of the cropped picture. */
export const croppedPicture = createHandover<string>('croppedPicture', ofUser)
/**
 * What the user has just saved for his business card on another page. The page with the card shows it at once, because his next change there
 * must not be based on the old values while the card loads again.
 */
export const savedCardFields = createHandover<Partial<BusinessCard> & Pick<BusinessCard, 'id'>>('savedCard', ofUser)
// The user chooses the background, the style and the sharing settings of his business card on pages of their own. These pages store his choice
// here, and the page where he edits the card saves it with the card.
export const pickedCardBackground = createHandover<CardBackground>('cardBackground', ofUser)
export const pickedCardStyle = createHandover<BusinessCard['styleId']>('cardStyle', ofUser)
export const pickedCardSharing = createHandover<Partial<ReturnType<typeof createDefaultShareTemplate>>>(
  'cardSharing',
  ofUser,
)
/** The labels of a business card or a shop, for the page where the user changes them, and back. */
export const editedLabels = createHandover<CardLabelEntry[]>('labels', ofUser)
/**
 * The user's job positions are divided into several lists. This is the index of the list with the position that he has just saved, so that
 * the app can open this list.
 */
export const listIndexOfSavedJob = createHandover<number>('publishWork')
/** Set when the user has left the form for a new job position without saving it. The app then shows the tab 职位中心. */
export const hasLeftPositionForm = createHandover<1>('navIndex')
/** The transcript that the user has opened in the history. */
export const openedTranscript = createHandover<TranscriptTask>('currentRecord', ofUser)

// --- texts and photos ---
/** The address of a web page. The web viewer shows this page when it is opened with the query field `isBook`. */
export const webViewerAddress = createHandover<string>('openUrl')
export const openedLibraryText = createHandover<DocumentHtml>('textvalue')
/** The address of the photo whose text is being recognised. */
export const photoToRecognise = createHandover<string>('takeCameraUrl', ofUser)
export const scannedCard = createHandover<ScannedCard>('identifyBusinessCardInfo', ofUser)
/**
 * The facts of a legal case, for the page that estimates its outcome. They aren't part of the page's address, because the address stays in
 * the browser's history.
 */
export const caseFactsForEstimate = createHandover<{ content: string }>('caseFacts', ofUser)
export const lastExpandedEssay = createHandover<HighScoreJobResult>('highScoreObj', ofUser)
export const lastEssayTab = createHandover<{ navXz: number; userId: unknown }>('shenlunNavXz')

// --- works ---
/**
 * The tab of the user's portfolio (作品集) with the work that he has just saved. The portfolio then opens this tab.
 */
export const savedWorkTab = createHandover<WorksQuery['tab']>('savedWorkTab')
/**
 * The ids of the works in the full-screen viewer. `viewerStartIndex` is the index of the work that it shows first. `moreWorksQuery` contains the
 * query for more works.
 */
export const viewerWorks = createHandover<{ id: Id }[]>('searchData')
export const viewerStartIndex = createHandover<number>('searchDataIndex')
export const moreWorksQuery = createHandover<{ page?: number; type?: number; keyword?: string }>('pageInfo')
/** The work that the user wants to create again. The form is filled in with the data of this work. */
export const workToRepeat = createHandover<{ id: Id; paintType?: number | null }>('againOrder-aiPaint')
/** The settings of the last word art. The size is stored as its index in the list of sizes. */
export const lastWordArtSettings = createHandover<{
  now_select_proportion: number
  now_select_num: 0
  againOrder_modelSubjectId: ''
  modelId?: Id
}>('aiFontformInfo')
export const ownStudioProfile = createHandover<PaintUserProfile>('paintUserInfo', ofUser)

// --- what the user has searched for ---
export const searchedWords = createHandover<string[]>('keywordlist', typedBefore)
export const peopleSearchWords = createHandover<string[]>('searchHistory20240510', typedBefore)
export const jobSearchWords = createHandover<string[]>('workSearchHistory', typedBefore)
