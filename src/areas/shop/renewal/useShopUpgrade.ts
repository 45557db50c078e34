import { computed, markRaw, reactive, ref } from 'vue'
import { PayWay } from '@/areas/shop/services/payWay'
import { queryMyStore } from '@/api/basics'
import {
  ShopOpeningStatus,
  type StoreEditionInfo,
  type StoreEditionOffer,
  storeTransferred,
  storeUpperRenew,
  storeUpperRenewInfoV2,
} from '@/api/shop/shop'
import { accepted } from '@/utils/calls/request'
import { confirm } from '@/utils/pages/confirm'
import { goBackAfter, pageUrl, rememberCurrentPage } from '@/utils/pages/page'
import { findUnansweredRequest } from '@/utils/state/sendOnce'
import { useBusy } from '@/utils/state/useBusy'
import { useCertification } from '@/services/shops/certification'
import { useRecord } from '@/services/pages/useRecord'
import { usePurchase } from '@/services/payment/usePurchase'
import { sameId, type Id } from '@/utils/text/id'

/** The edition of the shop that the user wants to buy: his present one for another year, or a higher one. */
export interface EditionChoice {
  id: Id
  name: string
  price: number
  storeVersion: number
  renewal: boolean
}

export function useShopUpgrade() {
  /** Whether the user is only a member of the shop. Then the page tells him that only the owner can renew it, and closes. */
  const isMember = ref(false)
  let storeId: Id = ''
  const loaded = useRecord<StoreEditionInfo | undefined>(async () => {
    const isHere = rememberCurrentPage()
    const store = await queryMyStore()
    if (store.code !== 200) return { ...store, data: undefined }
    isMember.value = store.data?.shopkeeper !== 1
    if (isMember.value) {
      goBackAfter(1000, isHere)
      return { ...store, data: undefined }
    }
    storeId = store.data!.storeId
    return storeUpperRenewInfoV2()
  })
  const info = loaded.record
  const { certification, load: loadCertification, mayBuy } = useCertification('upgrade')
  const choice = ref<EditionChoice>()
  const way = ref<PayWay>(PayWay.wechat)
  /** Whether the sheet with the ways of payment is open. A free edition is ordered without it. */
  const isPayOpen = ref(false)
  const transferring = ref(false)
  /** The choice for which the user has tapped the button to pay. */
  let ordered: EditionChoice | undefined
  // If the sheet shows another edition by now, the user isn't asked to pay for the one before.
  const isOpen = () => sameId(choice.value?.id, ordered?.id) && (isPayOpen.value || !ordered?.price)
  const { busy, confirming, buy } = usePurchase({ reloadPrices: reloadPrice, isOpen })
  const { busy: reporting, run } = useBusy()

  const offers = computed(() => {
    const { storeVersion = 4, upperRenewList } = info.value ?? {}
    const [, personal, third, fourth] = upperRenewList ?? []
    const existing = (list: (StoreEditionOffer | undefined | false)[]) =>
      list.filter((offer): offer is StoreEditionOffer => !!offer)
    return {
      personal: existing([storeVersion < 2 && personal]),
      company: existing([storeVersion < 3 && third, storeVersion < 4 && fourth]),
    }
  })

  const statusPage = (status: ShopOpeningStatus, orderId?: Id) =>
    uni.redirectTo({ url: pageUrl('/pages_shop/openShop/shopStatus', { status, goUser: true, orderId, storeId }) })
  const home = () => uni.reLaunch({ url: pageUrl('/pages_potential_stores/smallpage/smallpage') })

  /** Loads the price of the chosen edition again, because it may have risen since the page showed it. */
  async function reloadPrice() {
    await loaded.reload()
    const editions = [info.value, ...(info.value?.upperRenewList ?? [])]
    const offer = editions.find(edition => edition && sameId(edition.id, choice.value?.id))
    if (offer) choice.value!.price = offer.price
  }

  /** The platform has refused the upgrade, because the user has ordered one before. Offers to open that order. */
  async function offerEarlierOrder(order?: { orderId: Id }): Promise<undefined> {
    const question = { title: '提示', message: '你的店铺正在升级申请中。', cancelTxt: '关闭', confirmTxt: '去处理' }
    if (!(await confirm(question))) return
    uni.redirectTo({ url: pageUrl('/pages_invoice/orderDetail/orderDetail', { orderId: order?.orderId }) })
  }

  async function purchase() {
    const wanted = choice.value!
    const { id, price, storeVersion } = wanted
    const isHere = rememberCurrentPage()
    if (!(await mayBuy(storeVersion)) || !sameId(choice.value?.id, id)) return
    if (!busy.value) ordered = wanted
    const publicTransfer = way.value === PayWay.transfer && price > 0
    const request = {
      client: 'XCX_VX' as const,
      delUserIds: [],
      idleAccountNum: 0,
      productSpecificationId: id,
      publicTransfer,
    }
    const thing = `upgrade/${id}`
    const create = async () => {
      const answer = await storeUpperRenew(request)
      if (answer.code === 6000) {
        findUnansweredRequest('订单', thing)?.forget() // the order has its answer, also if the user closes the app instead of the question
        return isHere() ? offerEarlierOrder(answer.data) : undefined
      }
      storeId = answer.data?.storeId ?? storeId
      // a user who pays by bank transfer pays nothing in the app, and reports the transfer afterwards
      return publicTransfer && answer.code === 200 ? { ...answer, data: { ...answer.data, goPay: false } } : answer
    }
    const result = await buy({ thing, body: request, price, create })
    if (!result || result.outcome === 'stopped' || result.outcome === 'unconfirmed') return
    if (publicTransfer && result.order.goPay === false) {
      isPayOpen.value = false
      transferring.value = true
      return
    }
    if (!isHere()) return
    if (result.outcome === 'paid') home()
    else statusPage(ShopOpeningStatus.unpaid, result.order.orderId)
  }
  const transferred = () =>
    run(async () => {
      const isHere = rememberCurrentPage()
      await accepted(storeTransferred({ storeId }))
      if (isHere()) statusPage(ShopOpeningStatus.inReview)
    })

  loaded.reload()
  return reactive({
    info,
    loaded: markRaw(loaded),
    member: isMember,
    certification,
    offers,
    choice,
    way,
    busy,
    confirming,
    reporting,
    isPayOpen,
    transferring,
    shown: loadCertification,
    purchase,
    transferred,
    statusPage,
  })
}
