import { onShow } from '@dcloudio/uni-app'
import { computed, ref } from 'vue'
import { PayType } from '@/api/orders/order'
import {
  AuditResult,
  type CityApplication,
  type DistrictChoice,
  RatesOf,
  RiseTo,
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
import { pay } from '@/services/payment/payOrder'
import { onChanged } from '@/store/changes'
import { usePurchase, type Purchase } from '@/services/payment/usePurchase'
import { officePage } from '@/services/pages/webViewer'
import { confirm } from '@/utils/pages/confirm'
import { stillHere } from '@/utils/pages/page'
import { problem, useProblems } from '@/utils/pages/useProblems'
import { silent } from '@/utils/calls/request'
import { storedUser } from '@/utils/calls/token'
import { addOnce } from '@/utils/state/sendOnce'
import { useBusy } from '@/utils/state/useBusy'
import { tell, toast } from '@/utils/state/toast'
import { covered } from '@/utils/state/loadingCover'
import { useRecord } from '@/services/pages/useRecord'
import { emptyRealName, realNameProblem } from '@/areas/partners/services/realName'

const emptySlots = (): CitySlot[] => [{}, {}]

const TRANSFER_CHANNEL = 2
export const byTransfer = ({ payChannel }: CityApplication) => Number(payChannel) === TRANSFER_CHANNEL
/** An online order without a payment. A paid one is pending, too: it waits for the administrators. */
export const unpaid = (row: CityApplication) =>
  !byTransfer(row) && row.auditResult === AuditResult.pending && !row.payTime
const unaudited = (row: CityApplication) => byTransfer(row) && row.auditResult === AuditResult.pending
/** A free promotion is filed as a transfer, too. */
export const owes = ({ amount }: CityApplication) => Number(amount ?? NaN) !== 0
const namesOf = (cities: string[] = []) => cities.join('').replace(/-/g, '')

export const AGREEMENT = { name: 'Yondrel合伙人协议', url: officePage('/partnershipAgreement', 'Yondrel合伙人协议') }

/** Buying a partnership for one or two cities: who buys, which cities, how it is paid, and what became of it. `onFiled`: the chosen cities have been applied for. */
export function useCityPurchase(onFiled: () => void) {
  const { userId, mobile = '' } = storedUser()
  const readApplications = () => getCityApplicationList({ limit: 100, page: 1, userId: userId! })
  const applications = useRecord(readApplications)
  applications.reload()
  onChanged('commentUpdata', applications.reload) // a payment was confirmed late
  onChanged('notice', applications.reload)

  const terms = useRecord(() => equityConfigData({ type: RatesOf.city }))
  terms.reload()
  const product = useRecord(() => queryFranchiseFeeProduct())
  product.reload()
  const promotion = useRecord(() => userRankPromotion({ type: RiseTo.city }, silent))
  promotion.reload()
  const free = computed(() => !!promotion.record.value?.promotion)
  /** Whether the user may rise for free is not known: he pays as always, and is told so. */
  const mayBeFree = computed(() => !promotion.record.value)

  // --- who buys ---
  const person = ref(emptyRealName())
  const identity = useRecord(async () => {
    const answer = await getUserRealName()
    const known = answer.code === 200 ? answer.data : null
    if (!known) person.value.mobileNumber ||= mobile
    return { ...answer, code: 200, data: { known } }
  })
  const known = computed(() => identity.record.value?.known)
  onShow(identity.reload)

  // --- which cities ---
  const slots = ref(emptySlots())
  const district = computed(() => slots.value.filter(({ text }) => text) as DistrictChoice[])
  /** Fee and cities, exact to the fen. */
  const price = computed(() => {
    const fen = Math.round(Number(terms.record.value?.franchiseFee) * 100)
    return fen ? (fen * (district.value.length || 1)) / 100 : ''
  })
  const agreed = ref(false)

  const paying = ref(false)
  const accountOpen = ref(false)
  const joined = ref(false)
  const { busy, run } = useBusy()
  const { busy: buying, confirming, buy } = usePurchase()
  /** The application stands among the user's own by now, where he can pay for it. */
  function filed() {
    onFiled()
    slots.value = emptySlots()
  }

  async function apply() {
    paying.value = false // what was sent stands on the page below, also where its answer is lost
    const body = { district: district.value, phoneNumber: known.value?.mobile || person.value.mobileNumber || mobile }
    const cities = namesOf(body.district.map(({ text }) => text))
    const listed = () =>
      (applications.record.value?.data ?? []).filter(row => unaudited(row) && namesOf(row.address) === cities)
    const send = () => covered(() => cityApplication(body))
    const answer = await addOnce('城市合伙人申请', body, send, listed().length).finally(applications.renew)
    if (answer.code !== 200) throw answer
    const [row] = listed()
    filed()
    const due = row?.amount == null ? promotion.record.value && !free.value : owes(row)
    if (due) accountOpen.value = true
    else toast(due === false ? '申请已提交，无需付款，请等待平台审核' : '申请已提交，应付金额以申请单为准')
  }
  const isComplete = useProblems(
    () =>
      (known.value ? undefined : realNameProblem(person.value)) ??
      (slots.value[0]?.text ? undefined : problem('cities', '请先选择城市')),
  )
  const join = () =>
    run(async () => {
      if (!isComplete()) return
      agreed.value ||= await confirm({
        title: AGREEMENT.name,
        message: '为保障你的合法权益，请阅读并同意',
        agreements: [AGREEMENT],
        confirmTxt: '同意',
      })
      if (!agreed.value) return
      if (!known.value) {
        const answer = await covered(() => addMarketingRealname(person.value).finally(identity.renew))
        if (answer.code !== 200) throw answer
      }
      if (!promotion.record.value) await covered(promotion.reload)
      if (free.value) await apply()
      else paying.value = true
    })
  const transfer = () => run(apply)

  // --- by WeChat ---
  async function offer() {
    if (!product.record.value) await product.reload()
    const found = product.record.value?.[0]
    const specification = found?.productSpecifications?.find(({ name }) => name === '城市合伙人')
    if (!found || !specification) throw new Error('接口异常,请稍后再试')
    return { productId: found.id, skuId: specification.id }
  }
  function ended(outcome: Purchase['outcome']) {
    if (outcome === 'paid') joined.value = true
  }
  const payOnline = () =>
    run(async () => {
      const mainCity = district.value[0]!.value
      const isHere = stillHere()
      const offered = await covered(offer)
      if (!isHere()) return
      const order = {
        district: district.value,
        ...offered,
        quantity: district.value.length,
        remark: '',
        payType: PayType.wechat,
        address: '',
      }
      paying.value = false
      const create = () => covered(() => wordsAndMember(order))
      const purchase = await buy(order, price.value || undefined, create, mainCity)
      applications.renew()
      if (purchase?.outcome === 'refused') tell(purchase.answer)
      else if (purchase) {
        filed()
        ended(purchase.outcome)
      }
    })
  const continuePayment = ({ orderId, amount }: CityApplication) =>
    run(async () => {
      ended(await pay(orderId!, { shown: amount }))
      applications.renew()
    })

  return {
    applications,
    terms,
    free,
    mayBeFree,
    identity,
    known,
    person,
    slots,
    cityNames: computed(() => district.value.map(({ text }) => text).join('、')),
    price,
    agreed,
    paying,
    accountOpen,
    joined,
    busy: computed(() => busy.value || buying.value),
    confirming,
    join,
    transfer,
    payOnline,
    continuePayment,
  }
}
