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
import { onUserChange } from '@/services/session/signals'
import { useStore } from '@/store'
import { useCardStore } from '@/store/card'
import { silent } from '@/utils/calls/request'
import { reasonOf } from '@/utils/text/text'
import { sameId, type Id } from '@/utils/text/id'
import { toast } from '@/utils/state/toast'

/** What one load finds out about the owner of a card, the card itself first; it is never mixed with another owner's. */
interface CardHome {
  card: BusinessCard
  /** The owner's shop; none: there is no tab for it. */
  shop?: Partial<MyStoreInfo> & { foundingStore?: number }
  /** The viewer and the owner belong to one shop. */
  sameStore: boolean
  /** The consultations that the owner sells. */
  service?: ConsultServiceInfo
  /** The viewer has a card too. */
  hasCard: boolean
}

/** The user has not made one. */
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

/** Missing texts and lists are empty ones; a path on the phone that opened a file means nothing here. */
export function cleanCard(card: Partial<BusinessCard>) {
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

/** A card page and its parts know their card by this. The page makes it, its parts call `useCard()`. */
export function provideCard() {
  const store = useStore()
  const flags = useCardStore()
  const noCard = (): CardHome => ({
    card: cleanCard(flags.defaultCardInfo as object),
    sameStore: false,
    hasCard: false,
  })

  /** Whose card was asked for; empty for that of whoever is signed in. */
  const asked = ref<Id>('')
  /** Who looks at the card; nobody while signed out. */
  const viewer = computed(() => (store.isLogin ? store.userInfo.userId : undefined))
  const userId = computed(() => asked.value || viewer.value)
  const own = computed(() => !!viewer.value && sameId(viewer.value, userId.value))
  const home = shallowRef(noCard())
  const state = ref<'loading' | 'ready' | 'failed'>('loading')
  const failure = shallowRef<unknown>()
  /** What belongs to the card is known too. */
  const complete = ref(false)

  /** This page shows the editor's unsaved copy. Card pages below it still show the stored card. */
  const isPreview = ref(false)

  const card = ref(home.value.card)
  const show = (next: CardHome, as: typeof state.value) => {
    home.value = next
    card.value = next.card
    state.value = as
  }

  async function around(owner: Id, how?: typeof silent) {
    const about = (userId: Id) => queryStoreService({ userId }, silent).catch(() => undefined)
    const [known, shop, service, mine] = await Promise.all([
      about(owner),
      queryUserStoreInfo({ userId: owner }, how).catch(() => undefined),
      consultServiceInfo({ userId: owner }, silent).catch(() => undefined),
      viewer.value && !own.value ? about(viewer.value) : undefined,
    ])
    return {
      hasCard: !!mine?.data?.hasBusinessCard,
      shop: known?.data?.hasStore && shop ? (shop.data ?? {}) : undefined,
      sameStore: !!known?.data?.sameStore,
      service: service?.data?.itemVO ? service.data : undefined,
    }
  }

  let turn = 0
  let last: { reader?: Id; owner?: Id } = {}
  /** Reads the card of a user, of the same as before when none is named, of the viewer for "". Only the newest load is shown. `outside`: the user has asked for nothing yet: neither for a login, nor to hear that what he has read stays as it is. */
  async function load(next = asked.value, outside = false) {
    const asking = ++turn
    asked.value = next
    const isOther = !sameId(userId.value ?? '', last.owner ?? '')
    const isReader = sameId(viewer.value ?? '', last.reader ?? '')
    last = { reader: viewer.value, owner: userId.value }
    if (isPreview.value && flags.cardInfo) {
      complete.value = true
      return show({ ...noCard(), card: cleanCard({ userId: userId.value, ...flags.cardInfo }) }, 'ready')
    }
    if (isOther || state.value === 'failed') {
      complete.value = false
      show(noCard(), 'loading')
    }
    const how = outside ? silent : undefined
    const more = userId.value ? around(userId.value, how) : undefined
    try {
      const answer = await getCardInfo({ userId: userId.value }, how)
      if (turn !== asking) return
      const { code, data } = answer
      if (code !== 200 && code !== NO_CARD) throw answer
      const known = isReader ? home.value : noCard()
      show(data ? { ...known, card: cleanCard(data) } : noCard(), 'ready')
      const found = await more
      if (turn !== asking) return
      if (data) home.value = { ...home.value, ...found }
      complete.value = true
    } catch (reason) {
      if (turn !== asking) return
      failure.value = reason
      if (card.value.id === NO_CARD || !isReader) show(noCard(), 'failed') // what he has read, he keeps
      if (reasonOf(reason) && (!outside || state.value === 'failed')) toast('获取名片详情失败')
    }
  }
  onUserChange(() => {
    if (viewer.value !== last.reader) load()
  })

  const context = {
    isPreview,
    /** Whose page it is, also when he has no card. */
    userId,
    viewer,
    /** `id` -1: there is none. Parts may write what they have changed into it. */
    card,
    shop: computed(() => home.value.shop),
    sameStore: computed(() => home.value.sameStore),
    service: computed(() => home.value.service),
    /** The viewer looks at the own card, in whatever mode. */
    own,
    /** `readonly`: the owner looks through a visitor's eyes. `preview`: the editor's unsaved copy, on which nothing reacts. */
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
/** The card of the page, its owner and how it is looked at. */
export const useCard = () => inject(KEY)!
