import { computed, ref } from 'vue'
import { PayType } from '@/api/orders/order'
import {
  AuditResult,
  type CityApplication,
  type DistrictChoice,
  PartnerRateType,
  PartnerUpgradeLevel,
  addMarketingRealname,
  equityConfigData,
  getCityApplicationList,
  getUserRealName,
  queryFranchiseFeeProduct,
  userRankPromotion,
} from '@/api/partners/programme'
import { cityApplication } from '@/api/partners/statistics'
import { wordsAndMember } from '@/api/shopping/platformOrder'
import type { CitySlot } from '@/areas/partners/components/CitySlots/citySlot'
import { payForOrder, type PaymentOutcome } from '@/services/payment/payOrder'
import { usePurchase } from '@/services/payment/usePurchase'
import { agreementPageUrl } from '@/services/pages/webViewer'
import { confirm } from '@/utils/pages/confirm'
import { whileHere } from '@/utils/pages/page'
import { fieldProblem, useFormCheck } from '@/utils/pages/useFormCheck'
import { accepted, inBackground } from '@/utils/calls/request'
import { storedUser } from '@/utils/calls/token'
import { multiplyYuan } from '@/utils/text/money'
import { addEntryOnce } from '@/utils/state/sendOnce'
import { useBusy } from '@/utils/state/useBusy'
import { toast } from '@/utils/state/toast'
import { withLoadingCover } from '@/utils/state/loadingCover'
import { useRecord } from '@/services/pages/useRecord'
import { createEmptyRealNameForm, findRealNameFormProblem } from '@/areas/partners/services/realName'

const emptySlots = (): CitySlot[] => [{}, {}]

const TRANSFER_CHANNEL = 2
export const isPaidByTransfer = ({ payChannel }: CityApplication) => Number(payChannel) === TRANSFER_CHANNEL
/**
 * Whether the user still has to pay an online order. `auditResult` alone doesn't say so: it's also pending when a paid order waits for the
 * administrators.
 */
export const isOnlineOrderUnpaid = (row: CityApplication) =>
  !isPaidByTransfer(row) && row.auditResult === AuditResult.pending && !row.payTime
const isPendingTransfer = (row: CityApplication) => isPaidByTransfer(row) && row.auditResult === AuditResult.pending
/**
 * Whether the user has to pay for an application. When he can become a city partner for free, the platform stores the application as a bank
 * transfer of 0 yuan.
 */
export const hasAmountDue = ({ amount }: CityApplication) => Number(amount ?? NaN) !== 0
const namesOf = (cities: string[] = []) => cities.join('').replace(/-/g, '')

export const PARTNER_AGREEMENT = {
  name: 'Yondrel合伙人协议',
  url: agreementPageUrl('/partnershipAgreement', 'Yondrel合伙人协议'),
}

/**
 * Buys a partnership for one or two cities: the data of the buyer, the cities, the payment, and the list of the user's applications.
 * @param onApplied Called when the platform has received an application for the selected cities.
 */
export function useCityPurchase(onApplied: () => void) {
  const { userId, mobile = '' } = storedUser()
  const readApplications = () => getCityApplicationList({ limit: 100, page: 1, userId: userId! })
  const applications = useRecord(readApplications)
  applications.reload()

  const rates = useRecord(() => equityConfigData({ type: PartnerRateType.city }))
  rates.reload()
  const product = useRecord(() => queryFranchiseFeeProduct())
  product.reload()
  const promotion = useRecord(() => userRankPromotion({ type: PartnerUpgradeLevel.city }, inBackground))
  promotion.reload()
  const isFree = computed(() => !!promotion.record.value?.promotion)
  /**
   * Whether the app doesn't know yet if the user can become a city partner for free. Until the platform has answered, he sees the price,
   * with a note that he may not have to pay it.
   */
  const mayBeFree = computed(() => !promotion.record.value)

  // --- the buyer's name and contact ---
  const person = ref(createEmptyRealNameForm())
  const identity = useRecord(async () => {
    const answer = await getUserRealName()
    const realName = answer.code === 200 ? answer.data : null
    if (!realName) person.value.mobileNumber ||= mobile
    return { ...answer, code: 200, data: { realName } }
  })
  const realName = computed(() => identity.record.value?.realName)
  void identity.reload()

  // --- the cities that the user buys ---
  const slots = ref(emptySlots())
  const district = computed(() => slots.value.filter(({ text }) => text) as DistrictChoice[])
  /** The fee for all selected cities; for one city before any is selected. It's an empty text while the fee is unknown. */
  const price = computed(() => {
    const cityCount = district.value.length || 1
    return multiplyYuan(rates.record.value?.franchiseFee, cityCount) || ''
  })
  const agreed = ref(false)

  const isPaymentOpen = ref(false)
  const isAccountOpen = ref(false)
  const hasJoined = ref(false)
  const { busy, run } = useBusy()
  const { busy: buying, confirming, buy } = usePurchase({ reloadPrices: rates.reload })
  /** Clears the form. The new application is now in the list below, where the user can also pay for it. */
  function finishApplication() {
    onApplied()
    slots.value = emptySlots()
  }

  /** Returns the user's applications for these cities that `isOpen` accepts. */
  function findApplications(selected: DistrictChoice[], isOpen: (row: CityApplication) => boolean) {
    const cities = namesOf(selected.map(({ text }) => text))
    return (applications.record.value?.data ?? []).filter(row => isOpen(row) && namesOf(row.address) === cities)
  }

  async function apply() {
    // closes the sheet with the ways of payment at once: even if the platform's answer is lost, the user finds his application on the page
    isPaymentOpen.value = false
    const body = {
      district: district.value,
      phoneNumber: realName.value?.mobile || person.value.mobileNumber || mobile,
    }
    const send = () => withLoadingCover(() => cityApplication(body))
    const listed = findApplications(body.district, isPendingTransfer).length
    await accepted(addEntryOnce('城市合伙人申请', body, send, listed).finally(applications.renew))
    const [row] = findApplications(body.district, isPendingTransfer)
    finishApplication()
    const isPaymentDue = row?.amount == null ? promotion.record.value && !isFree.value : hasAmountDue(row)
    if (isPaymentDue) isAccountOpen.value = true
    else toast(isPaymentDue === false ? '申请已提交，无需付款，请等待平台审核' : '申请已提交，应付金额以申请单为准')
  }
  const isComplete = useFormCheck(
    () =>
      (realName.value ? undefined : findRealNameFormProblem(person.value)) ??
      (slots.value[0]?.text ? undefined : fieldProblem('cities', '请先选择城市')),
  )
  const join = () =>
    run(async () => {
      if (!isComplete()) return
      agreed.value ||= await confirm({
        title: PARTNER_AGREEMENT.name,
        message: '为保障你的合法权益，请阅读并同意',
        agreements: [PARTNER_AGREEMENT],
        confirmTxt: '同意',
      })
      if (!agreed.value) return
      if (!realName.value) await whileHere(accepted(withLoadingCover(() => addMarketingRealname(person.value))))
      if (!promotion.record.value) await whileHere(withLoadingCover(promotion.reload))
      if (isFree.value) await apply()
      else isPaymentOpen.value = true
    })
  const transfer = () => run(apply)

  // --- the payment by WeChat ---
  async function findProduct() {
    if (!product.record.value) await product.reload()
    const franchise = product.record.value?.[0]
    const specification = franchise?.productSpecifications?.find(({ name }) => name === '城市合伙人')
    if (!franchise || !specification) throw new Error('接口异常,请稍后再试')
    return { productId: franchise.id, skuId: specification.id }
  }
  function finishPayment(outcome: PaymentOutcome) {
    if (outcome === 'paid') hasJoined.value = true
  }
  const payOnline = () =>
    run(async () => {
      const mainCity = district.value[0]!.value
      const productIds = await whileHere(withLoadingCover(findProduct))
      const order = {
        district: district.value,
        ...productIds,
        quantity: district.value.length,
        remark: '',
        payType: PayType.wechat,
        address: '',
      }
      isPaymentOpen.value = false
      async function create() {
        const send = () => withLoadingCover(() => wordsAndMember(order))
        const listed = findApplications(order.district, isOnlineOrderUnpaid).length
        const answer = await addEntryOnce('城市合伙人申请', order, send, listed)
        // without `data`, an earlier request has succeeded whose answer was lost: the user pays that order
        const orderId = answer.data ?? findApplications(order.district, isOnlineOrderUnpaid)[0]?.orderId
        return answer.code === 200 && orderId ? { ...answer, data: orderId } : Promise.reject(answer)
      }
      const purchase = await buy({ thing: mainCity, body: order, price: price.value || undefined, create })
      if (!purchase) return
      finishApplication()
      finishPayment(purchase.outcome)
    })
  const continuePayment = ({ orderId, amount }: CityApplication) =>
    run(async () => finishPayment(await payForOrder(orderId!, { shown: amount })))

  return {
    applications,
    rates,
    isFree,
    mayBeFree,
    identity,
    realName,
    person,
    slots,
    cityNames: computed(() => district.value.map(({ text }) => text).join('、')),
    price,
    agreed,
    isPaymentOpen,
    isAccountOpen,
    hasJoined,
    busy: computed(() => busy.value || buying.value),
    confirming,
    join,
    transfer,
    payOnline,
    continuePayment,
  }
}
