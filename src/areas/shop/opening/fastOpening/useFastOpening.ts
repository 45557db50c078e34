import { onShow } from '@dcloudio/uni-app'
import { computed, reactive, ref } from 'vue'
import { getCardInfo, queryStoreService } from '@/api/card'
import { queryMyStore } from '@/api/basics'
import { addRealname } from '@/api/user'
import { usePackages } from '@/areas/shop/opening/usePackages'
import { useCertification } from '@/services/shops/certification'
import { publishPlace } from '@/services/shops/publishPlace'
import { onUserChange } from '@/services/session/signals'
import { invitedBy, keepInvitation } from '@/utils/pages/invitation'
import { leaveAfter, pageUrl, stillHere } from '@/utils/pages/page'
import { useProblems } from '@/utils/pages/useProblems'
import { silent } from '@/utils/calls/request'
import { isMobile } from '@/utils/text/text'
import { storedUser } from '@/utils/calls/token'
import { toast, useBusy } from '@/utils/state/useBusy'
import { fastOpenStoreAddOrder } from '@/areas/shop/api/opening'
import { useShopOpening } from '@/areas/shop/opening/useShopOpening'
import { openingProblem, type ConsultForm, type ShopForm } from './openingProblem'

/** A shop and, if wanted, a consultation service from one form. */
export function useFastOpening(inviteCode?: string) {
  const form = reactive<ShopForm>({
    storeName: '',
    mobile: '',
    introductionText: '',
    currentLabelList: [],
    isAgree: false,
    name: '',
    reccode: '',
  })
  const isOpenConsul = ref(true)
  const formData = ref<ConsultForm>({
    detailedDescription: '',
    categoryId: '',
    categoryName: '',
    userName: '',
    price: 1,
    publishAddress: '',
    publishLongitude: '',
    publishLatitude: '',
    businessDays: [],
  })
  const offer = usePackages()
  const { certification, load: queryCertification } = useCertification('open')
  const { busy: openLoading, run } = useBusy()
  const { confirming, open } = useShopOpening(
    pageUrl('/pages_card/myCard/cardDetail/index', { userId: '', tab: 'consultancy' }),
  )

  /** What the user's business card does not say and the form asks for; nothing until that is known. */
  const lacks = ref<Record<'mobile' | 'introduction' | 'labels', boolean>>()
  async function queryHasCard() {
    const { userId } = storedUser()
    const known = userId && (await queryStoreService({ userId }, silent).catch(() => undefined))
    const answer =
      known && known.data?.hasBusinessCard && (await getCardInfo({ userId }, silent).catch(() => undefined))
    const card = answer && answer.code === 200 ? answer.data : undefined
    if (card?.mobile) form.mobile = card.mobile
    if (card?.briefIntroduction) form.introductionText = card.briefIntroduction
    if (card?.professionInfo?.length)
      form.currentLabelList = card.professionInfo.map(({ content, id, professionId }) => ({
        content,
        id,
        professionId,
      }))
    lacks.value = {
      mobile: !isMobile(card?.mobile ?? ''),
      introduction: !card?.briefIntroduction,
      labels: !card?.professionInfo?.length,
    }
  }

  /** Leaves the page if the user has a shop already, unless it is the one that he is just ordering here. */
  async function queryShop() {
    const isHere = stillHere()
    const answer = await queryMyStore(undefined, silent).catch(() => undefined)
    if (openLoading.value || answer?.code !== 200 || !answer.data || answer.data.storeStatus === -1) return
    if (isHere()) toast('您已开通小店')
    leaveAfter(1500, isHere)
  }

  if (inviteCode) keepInvitation({ inviteCode })
  offer.packages.reload()
  queryHasCard()
  publishPlace().then(place => Object.assign(formData.value, place))
  onUserChange(queryHasCard)
  onShow(() => {
    if (openLoading.value) return
    queryCertification()
    queryShop()
  })

  const verified = computed(() => certification.authenticationStatus === 1)
  async function verify() {
    const { name, reccode } = form
    const answer = await addRealname({ cardName: name.trim(), realnameType: 1, idNumber: reccode.trim() })
    if (answer.code !== 200) {
      queryCertification() // perhaps it is done already
      throw answer
    }
    certification.authenticationStatus = 1 // a second request would be refused
  }
  const isComplete = useProblems(() =>
    openingProblem(form, isOpenConsul.value ? formData.value : undefined, verified.value),
  )
  const toOpen = () =>
    run(async () => {
      if (!isComplete()) return
      if (!verified.value) await verify()
      const ordered = await open(
        fastOpenStoreAddOrder,
        {
          storeName: form.storeName.trim(),
          mobile: form.mobile.trim(),
          client: 'XCX_VX' as const,
          productSpecificationId: offer.cardId.value!,
          customInviteCode: invitedBy(),
          briefIntroduction: form.introductionText,
          professionInfo: form.currentLabelList,
          ...(isOpenConsul.value && { consultancyAddDTO: formData.value }),
        },
        offer.cardItem.value?.price ?? 0,
      )
      if (!ordered) queryCertification() // it may have changed meanwhile
    })

  return { form, lacks, isOpenConsul, formData, offer, verified, openLoading, confirming, toOpen }
}
