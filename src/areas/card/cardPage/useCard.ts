import { computed, inject, provide, ref, shallowRef, type InjectionKey } from 'vue'
import {
  type BusinessCard,
  type CardCustomBlock,
  consultServiceInfo,
  getCardInfo,
  queryStoreService,
  queryUserStoreInfo,
} from '@/api/card'
import type { ConsultServiceInfo } from '@/api/consult'
import type { MyStoreInfo } from '@/api/shop/shop'
import { reloadAfterChanges } from '@/services/pages/reloadAfterChanges'
import { onUserChange } from '@/services/session/signals'
import { useStore } from '@/store'
import { useCardStore } from '@/store/card'
import { savedCardFields } from '@/store/handovers'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { inBackground } from '@/utils/calls/request'
import { trackLatestRequest } from '@/utils/state/trackLatestRequest'
import { getFailureReason } from '@/utils/text/refusals'
import { sameId, type Id } from '@/utils/text/id'
import { toast } from '@/utils/state/toast'

/**
 * A business card with the shop and the consultations of its owner. All fields are replaced at once, so that data of two owners is never
 * mixed.
 */
interface CardHome {
  card: BusinessCard
  /** The shop of the card's owner. Without a shop, the card page has no tab for products. */
  shop?: Partial<MyStoreInfo> & { foundingStore?: number }
  /** Whether the user who looks at the card belongs to the same shop as the card's owner. */
  sameStore: boolean
  /** The consultations that the card's owner sells. */
  service?: ConsultServiceInfo
  /** Whether the user who looks at the card has a card himself. */
  hasCard: boolean
}

/** If a user has no card, the code of the platform's answer and the `id` of the empty card have this value. */
const NO_CARD = -1

const TEXTS = [
  'headImg',
  'name',
  'position',
  'workUnit',
  'mobile',
  'email',
  'detailAddress',
  'briefIntroduction',
  'posterBgimg',
  'welcomeText',
  'wxQrCode',
] as const

/**
 * Replaces missing texts and lists of a business card by empty ones. Paths of opened files are removed, because these files only exist on
 * the phone that has opened them.
 */
export function fillMissingFields(card: Partial<BusinessCard>) {
  const texts = Object.fromEntries(TEXTS.map(field => [field, card[field] ?? '']))
  const withoutPaths = (block: CardCustomBlock) => ({
    ...block,
    files: (block.files ?? []).map(({ tempFilePath: _, ...file }) => file),
  })
  return {
    ...card,
    ...texts,
    contactInfo: card.contactInfo ?? [],
    professionInfo: card.professionInfo ?? [],
    diyInfo: (card.diyInfo ?? []).map(withoutPaths),
  } as BusinessCard
}

/** Loads the card of a page. The page calls this function; all components inside the page get the same card by `useCard()`. */
export function provideCard() {
  const store = useStore()
  const flags = useCardStore()
  const noCard = (): CardHome => ({
    card: fillMissingFields(flags.defaultCardInfo as object),
    sameStore: false,
    hasCard: false,
  })

  /** The user whose card the page shows. Empty means the user who is signed in. */
  const requestedId = ref<Id>('')
  /** The user who looks at the card; undefined if nobody is signed in. */
  const viewer = computed(() => (store.isLogin ? store.userInfo.userId : undefined))
  const userId = computed(() => requestedId.value || viewer.value)
  const own = computed(() => !!viewer.value && sameId(viewer.value, userId.value))
  const home = shallowRef(noCard())
  const state = ref<'loading' | 'ready' | 'failed'>('loading')
  const failure = shallowRef<unknown>()
  /** Whether the shop and the consultations of the card's owner are loaded, too. */
  const complete = ref(false)

  /**
   * Whether this page shows the unsaved card from the editor. Other card pages, which are open below this one, still show the stored card.
   */
  const isPreview = ref(false)

  const card = ref(home.value.card)
  const show = (next: CardHome, as: typeof state.value) => {
    home.value = next
    card.value = next.card
    state.value = as
  }

  async function loadOwner(owner: Id, requestFlags?: typeof inBackground) {
    const loadStatus = (userId: Id) => queryStoreService({ userId }, inBackground).catch(ignoreFailure)
    const [ownerStatus, shop, service, viewerStatus] = await Promise.all([
      loadStatus(owner),
      queryUserStoreInfo({ userId: owner }, requestFlags).catch(ignoreFailure),
      consultServiceInfo({ userId: owner }, inBackground).catch(ignoreFailure),
      viewer.value && !own.value ? loadStatus(viewer.value) : undefined,
    ])
    return {
      hasCard: !!viewerStatus?.data?.hasBusinessCard,
      shop: ownerStatus?.data?.hasStore && shop ? (shop.data ?? {}) : undefined,
      sameStore: !!ownerStatus?.data?.sameStore,
      service: service?.data?.itemVO ? service.data : undefined,
    }
  }

  const startRequest = trackLatestRequest()
  // after a notice, the card loads again, too, because the notice may say that the owner has agreed to exchange cards
  const send = reloadAfterChanges(hasChanged => load(undefined, !hasChanged))
  let lastLoad: { viewer?: Id; owner?: Id } = {}
  /**
   * Loads a card. Only the latest call counts.
   * @param next The owner of the card: the same as before if it is missing, the user who is signed in if it is ''.
   * @param isAutomatic True if the user hasn't asked for this load. Then no login is requested, and he doesn't get a message when it fails
   * while a card is on the screen.
   */
  async function load(next = requestedId.value, isAutomatic = false) {
    const isLatest = startRequest()
    requestedId.value = next
    const isOther = !sameId(userId.value ?? '', lastLoad.owner ?? '')
    const isSameViewer = sameId(viewer.value ?? '', lastLoad.viewer ?? '')
    lastLoad = { viewer: viewer.value, owner: userId.value }
    if (isPreview.value && flags.cardInfo) {
      complete.value = true
      return show({ ...noCard(), card: fillMissingFields({ userId: userId.value, ...flags.cardInfo }) }, 'ready')
    }
    if (isOther || state.value === 'failed') {
      complete.value = false
      show(noCard(), 'loading')
    }
    const requestFlags = isAutomatic ? inBackground : undefined
    const ownerLoad = userId.value ? send(() => loadOwner(userId.value!, requestFlags)) : undefined
    try {
      const answer = await send(() => getCardInfo({ userId: userId.value }, requestFlags))
      if (!isLatest()) return
      const { code, data } = answer
      if (code !== 200 && code !== NO_CARD) throw answer
      const homeBefore = isSameViewer ? home.value : noCard()
      show(data ? { ...homeBefore, card: fillMissingFields(data) } : noCard(), 'ready')
      const ownerData = await ownerLoad
      if (!isLatest()) return
      if (data) home.value = { ...home.value, ...ownerData }
      complete.value = true
    } catch (reason) {
      if (!isLatest()) return
      failure.value = reason
      // if a card is already on the screen, it stays there although this load has failed, unless another user has logged in
      if (card.value.id === NO_CARD || !isSameViewer) show(noCard(), 'failed')
      if (getFailureReason(reason) && (!isAutomatic || state.value === 'failed')) toast('获取名片详情失败')
    }
  }
  onUserChange(() => {
    if (viewer.value !== lastLoad.viewer) load()
  })
  savedCardFields.onPut(saved => {
    if (sameId(saved.id, card.value.id)) Object.assign(card.value, saved)
  })

  const context = {
    isPreview,
    /** The user to whom the card page belongs, even if he has no card. */
    userId,
    viewer,
    /**
     * The business card that the page shows. Its `id` is -1 if there is no card. Components of the page write their changes into this
     * object.
     */
    card,
    shop: computed(() => home.value.shop),
    sameStore: computed(() => home.value.sameStore),
    service: computed(() => home.value.service),
    /** Whether the user is looking at his own card, even if he sees it as visitors do. */
    own,
    /**
     * How the card is shown. `readonly`: the owner sees his card as visitors do. `preview`: this is the unsaved card from the editor, on
     * which buttons do nothing.
     */
    mode: computed(() => ({ readonly: flags.readonly, preview: isPreview.value })),
    hasCard: computed(() => home.value.hasCard),
    complete,
    state,
    failure,
    load,
  }
  provide(KEY, context)
  return context
}

const KEY: InjectionKey<ReturnType<typeof provideCard>> = Symbol('card')
/** Returns the card of the current page, with its owner and the way in which it is shown. */
export const useCard = () => inject(KEY)!
