import { chatPeer } from '@/store/handovers'
import { computed, markRaw, reactive, ref, watch } from 'vue'
import { behaviorFun1 } from '@/api/basics'
import { type BusinessCard, getCardInfo } from '@/api/card'
import { UserType } from '@/api/messages/message'
import { OfferType, type ShareTarget, ShareTargetType, type ShopProduct, detail, storeInfo } from '@/api/shop/product'
import { selectCollectStatusById } from '@/api/shopping/shopping'
import { addCollect } from '@/api/works/works'
import type { QueryOf } from '@/routes'
import { usePageUserId } from '@/services/session/signals'
import { useStore } from '@/store'
import { storeInvitation } from '@/utils/pages/invitation'
import { showLoginModalSync } from '@/utils/pages/loginGate'
import { pageUrl } from '@/utils/pages/page'
import { accepted, inBackground } from '@/utils/calls/request'
import { getToken, storedUser } from '@/utils/calls/token'
import { tellUser, toast } from '@/utils/state/toast'
import { useRecord } from '@/services/pages/useRecord'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { useMarks } from '@/utils/state/marks'
import { useToggle } from '@/utils/state/useToggle'
import { sameId, type Id } from '@/utils/text/id'

export interface ProductOffer {
  productId: Id
  /** Whether the shop sells its own product or that of another shop: one of `OfferType`. */
  type: number
  shareId?: Id
  shopType?: Id
}
export interface ProductQuery {
  buyId?: Id
  type?: number
  shareId?: Id | null
  shopType?: Id
  skuId?: Id
  quantity?: number
  /** The invitation code of the user who has shared the link. */
  code?: string
  /** Whether the page opens the selection of a SKU at once. */
  isBuyShop?: boolean
  scene?: string
}

const isSameId = (a?: Id, b?: Id) => a !== '' && sameId(a, b)

const REASONS_GONE: Record<number, string | undefined> = { 4001: '该商品不存在', 4005: '该商品已下架' }

export function useProduct() {
  const store = useStore()
  const offer = ref<ProductOffer>({ productId: '', type: OfferType.own })
  /** The message that the page shows instead of a product which can't be shown. */
  const gone = ref('')
  const loaded = useRecord<ShopProduct | undefined>(async () => {
    const { productId, type, shareId = '', shopType } = offer.value
    const answer = await detail({ ...(type === OfferType.own ? { productId } : { sharedId: shareId }), type: shopType })
    gone.value = REASONS_GONE[answer.code ?? 0] ?? REASONS_GONE[4001]!
    if (answer.code! in REASONS_GONE) return { ...answer, code: 200, data: undefined }
    if (answer.code !== 200) tellUser(answer)
    else if (answer.data) loadAround(answer.data)
    return answer
  })
  const product = loaded.record
  const myStoreId = ref<Id>('')
  const card = ref<BusinessCard>()
  /** Whether the product is in the user's collection (收藏). */
  const star = ref({ isOn: false })
  useMarks(star, () => ({ isOn: `service/${offer.value.productId}` }))
  const cover = computed(() => product.value?.productImages?.[0]?.url ?? '')
  const isMine = computed(() => isSameId(myStoreId.value, product.value?.user?.storeId))

  const record = (actionName: string, actionKey: string, withShare = true) =>
    behaviorFun1({
      actionName,
      actionKey,
      targetId: offer.value.productId,
      ...(withShare && { subsidiaryId: offer.value.shareId ?? '' }),
    })
  const target = () => ({ target: offer.value.productId, type: offer.value.type })
  /** The product in the form that the sharing functions need. */
  const shared = computed<ShareTarget>(() => {
    const { productId, type, shareId, shopType } = offer.value
    return { productId, type: ShareTargetType.product, agencyType: shopType, shareType: type, sharedId: shareId ?? '' }
  })
  const link = computed(() => {
    const { productId: buyId, type, shareId, shopType } = offer.value
    return {
      title: product.value?.productName,
      summary: product.value?.detailedDescription,
      imageUrl: cover.value.replace(' ', '%20'),
      href: '/pages_potential_stores/preview/preview',
      query: { buyId, type, shareId, shopType },
    }
  })

  function open({ buyId = '', type, shareId, shopType, code }: QueryOf<'/pages_potential_stores/preview/preview'>) {
    offer.value = {
      productId: buyId,
      type: Number(type) || OfferType.own,
      shareId: Number(shareId) ? shareId! : undefined,
      shopType,
    }
    star.value = { isOn: false }
    if (code) storeInvitation({ inviteCode: code, timestamp: Date.now() })
    if (offer.value.type === OfferType.own) record('服务详情浏览', 'ServiceDetail-001', false)
    else record('服务详情浏览-代理', 'ServiceDetailAgent-001')
    return loaded.reload()
  }

  async function isCollected() {
    return (await accepted(selectCollectStatusById(target(), inBackground))) === true
  }
  function loadAround({ user }: ShopProduct) {
    if (getToken()) {
      isCollected().then(
        isOn => {
          star.value = { isOn }
        },
        () => {},
      )
      storeInfo(undefined, inBackground).then(
        ({ code, data }) => {
          if (code === 200) myStoreId.value = data?.id ?? ''
        },
        () => {},
      )
    }
    if (user)
      getCardInfo({ userId: user.userId }, inBackground).then(
        ({ code, data }) => {
          if (code === 200) card.value = data
        },
        () => {},
      )
  }
  watch(usePageUserId(), () => {
    star.value = { isOn: false }
    myStoreId.value = ''
    if (product.value) loadAround(product.value)
  })

  const toggle = useToggle()
  /**
   * Adds the product to the user's collection, or removes it. The star changes at once, on this page and in the lists on the pages below.
   * It changes back when the platform refuses the change.
   */
  async function collect() {
    if (!store.isLogin) return void showLoginModalSync().catch(ignoreFailure)
    const wasCollected = star.value.isOn
    await toggle(
      'star',
      () => addCollect({ ...target(), status: wasCollected ? 1 : 0, subsidiaryId: offer.value.shareId ?? '' }),
      async () => {
        star.value.isOn = await isCollected()
        return star.value.isOn !== wasCollected
      },
      [star.value, { isOn: !wasCollected }],
    )
  }

  function consult() {
    if (!store.isLogin) return void showLoginModalSync().catch(ignoreFailure)
    record('服务详情咨询服务', 'ServiceDetailAgent-004')
    const { executor, productName, minPrice, id, detailedDescription } = product.value!
    if (isMine.value || isSameId(executor?.executorId, storedUser().userId))
      return uni.navigateTo({ url: pageUrl('/pages_AIAid/centerMessage/centerMessage') })
    if (!executor) return toast('未找到用户')
    chatPeer.put({
      headImg: executor.executorAvatar,
      id: card.value?.id,
      userId: Number(executor.executorId),
      userName: executor.executorName,
      forceSendId: '',
    })
    const isPreciew = JSON.stringify({ url: cover.value, productName, minPrice, id, detailedDescription })
    uni.navigateTo({ url: pageUrl('/pages_AIAid/centerMessage/msgdialogue', { toUserType: UserType.shop, isPreciew }) })
  }

  return reactive({
    offer,
    product,
    loaded: markRaw(loaded),
    gone,
    card,
    collected: computed(() => star.value.isOn),
    isMine,
    shared,
    link,
    record,
    open,
    collect,
    consult,
  })
}
